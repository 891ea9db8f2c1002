// A careful driver for tests and pictures. He has pedals, a wheel and the door button, and looks only out of the window.
import type { Save } from '../../career/record'
import { clone } from '../../core/plain-data'
import type { SimEvent } from '../../sim/events'
import { newCompany, veteranCompany } from '../company.fixture'
import { selectRoute } from '../depot'
import { start } from '../start-run'
import { BusSim } from './sim'

export interface Habits {
  /** drives past stops, and through red lights */
  skips?: boolean
  runsRed?: boolean
  /** leaves the doors alone */
  waits?: boolean
  /** from `z0` on he makes for lateral position `u`, and stops with his front at `z1` */
  aside?: { z0: number; z1: number; u: number }
}

/** One step. Pages are handed its text, so it uses nothing from outside itself. */
export function driveBus(sim: BusSim, { skips, runsRed, waits, aside }: Habits = {}): void {
  const { p, run, world, body } = sim
  const front = sim.frontZ()
  const ahead = (run.stations[run.nextStopIndex]?.z ?? 0) - sim.doorZ()
  const isParked = world.obst.some(o => Math.abs(o.x - 3.5) < 1 && o.z - front < 45 && o.z + o.len > p.z - 4)
  const wanted = isParked ? 0 : 3.5
  const isFree = Math.abs(p.x - wanted) < 2.5 || sim.clearForPlayer(wanted, p.z - 12, front + 4)
  const lane = aside && p.z > aside.z0 ? aside.u : isFree ? wanted : 3.5 - wanted

  const look = 5 + 0.7 * p.v
  const [here, there] = [sim.playerPose(), sim.poseAt({ z: p.z + look, x: lane, psi: 0 })]
  const [dx, dz] = [there.x - here.x, there.z - here.z]
  const curve = (2 * (dx * Math.cos(here.th) + dz * Math.sin(here.th))) / (dx * dx + dz * dz)
  const angle = Math.min(1, Math.abs(Math.atan(curve * (body.wheelbase + 0.004 * p.v * p.v))) / 0.6)
  const steer = (Math.sign(curve) * (Math.sqrt(0.1225 + 2.6 * angle) - 0.35)) / 1.3

  const within = (metres: number, v = 0) => Math.sqrt(v * v + 2 * 1.3 * Math.max(0, metres))
  const limits = [sim.limit() / 3.6 - 0.5]
  if (!skips) limits.push(within(ahead - 0.5))
  if (aside) limits.push(within(aside.z0 - front, 4), within(aside.z1 - front))
  if (!runsRed) limits.push(within(sim.lightGap(front, p.v)))
  const turn = sim.nextTurn()
  if (turn) limits.push(within(turn.d - 5, turn.junction ? 4 : 11))
  for (const o of [...sim.cars, ...world.obst]) {
    const isInWay = o.z + o.len > front && Math.min(Math.abs(o.x - p.x), Math.abs(o.x - lane)) < 2.3
    const room = 'v' in o && !o.parked ? 5 : Math.abs(o.x - lane) < 2.3 ? 18 : -20
    if (isInWay) limits.push(within(o.z - front - room, 0.8 * ((o as { v?: number }).v ?? 0)))
  }
  const speed = Math.min(...limits)
  if (!waits && (run.door.phase === 'readyToClose' || (!p.v && sim.service.eligibility().ok))) sim.requestDoor()
  const gas = !sim.isDriveLocked() && p.v < speed - 0.4
  sim.step(1 / 60, { steer, gas, brake: (p.v > speed + 0.2 && p.brk < 0.45) || (speed < 0.3 && p.v > 0) })
}

interface RunOptions {
  line?: string
  kind?: string
  large?: boolean
  real?: boolean
  seed?: number
}

/** A save whose run is about to begin. */
export function saveWithRun({ line = '101', kind = 'peak', large, real, seed }: RunOptions = {}): Save {
  const save = line === '101' && !large ? newCompany() : veteranCompany()
  selectRoute(save, line)
  save.career.steerReal = !!real
  if (large) save.career.bus!.ownedVehicles.push('bus_large')
  start(save, kind, { vehicleId: large ? 'bus_large' : 'bus_short', seed })
  return save
}

/** The drive of a save's run, and all that it says. */
export class TestRide {
  readonly sim: BusSim
  readonly events: [SimEvent, ...unknown[]][] = []
  onCheckpoint = (): void => {}

  constructor(readonly save: Save = saveWithRun()) {
    this.sim = new BusSim({
      shift: save.shift as BusSim['shift'],
      career: save.career,
      emit: (type, ...values) => {
        this.events.push([type, ...values])
        if (type === 'bus-checkpoint') this.onCheckpoint()
      },
    })
  }

  told(type: SimEvent = 'toast'): unknown[] {
    return this.events.filter(event => event[0] === type).map(event => event[1])
  }

  until(isThere: (sim: BusSim) => unknown, habits?: Habits): this {
    const { sim } = this
    for (const end = sim.t + 1500; !isThere(sim) && !sim.over; driveBus(sim, habits)) {
      if (sim.t > end || (sim.energyActive() && sim.energy!.session?.phase !== 'running')) {
        throw new Error(`Stuck at ${JSON.stringify(sim.p)}: ${this.told().slice(-4)}`)
      }
    }
    return this
  }

  /** As a reload finds it. */
  reloaded(): TestRide {
    this.sim.snapshot()
    return new TestRide(clone(this.save))
  }
}
