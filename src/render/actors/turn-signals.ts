// Which way cars signal, and the amber lamps that say so.
import { BoxGeometry, MeshBasicMaterial } from 'three'
import { clamp } from '../../core/math'
import { memo } from '../../core/memo'
import type { Intersection } from '../../world/junction'
import type { JunctionPath } from '../../world/junction-path'
import { Attachments, spot } from './attachments'
import type { Conditions, PlacedVehicle, SignalDirection, VehicleAddition } from './placed-vehicle'
import { CARDEF, type VehicleDef } from './vehicles/table'

/** Any car of the drive, and whatever stands on the road. */
export interface Signalling {
  kind?: string
  z: number
  x: number
  len: number
  type?: string
  v?: number
  tx?: number
  parked?: boolean
  hit?: boolean
  hazardUntil?: number
  hazardAlways?: boolean
  /** the car that a passenger wants followed */
  target?: boolean
  it?: object | null
  P?: Pick<JunctionPath, 'parts' | 'len'> | null
  s?: number
}

interface Roads {
  inters: readonly Pick<Intersection, 'dir' | 'zStart' | 'zEnd'>[]
}

/** The first rule that fits decides. Nobody signals a bend of the road. */
export function signalDirection(car: Signalling, world?: Roads, t = Number.POSITIVE_INFINITY): SignalDirection {
  const { kind, x, tx, type, target } = car
  if (car.hazardAlways) return 2
  if (car.parked) return kind === 'car' ? 2 : 0
  if ((car.hazardUntil ?? 0) > t) return 2
  if (kind === 'work' || car.hit) return 0
  const lead = clamp(1.5 * (car.v ?? 0), 8, 25)
  if (car.it && car.P) return turnOnPath(car.P, car.s ?? 0, car.len, lead)
  if (tx === undefined || !Number.isFinite(tx)) return 0
  if (Math.abs(tx - x) > 0.01) return tx > x ? 1 : -1
  // Long vehicles go straight on where the player turns.
  if (!world || ((type === 'bus' || type === 'semi') && !target)) return 0
  return turnWithPlayer(car, world, lead)
}

function turnOnPath({ parts, len }: Pick<JunctionPath, 'parts' | 'len'>, s: number, length: number, lead: number) {
  for (let i = 0; i < parts.length; i++) {
    const { k, s0 } = parts[i]
    const end = parts[i + 1]?.s0 ?? len
    if (k && s >= s0 - lead && s - length < end) return k > 0 ? 1 : -1
  }
  return 0
}

/** The road ahead has been bent into the player's turn, and the traffic on it follows. */
function turnWithPlayer({ z, len }: Signalling, { inters }: Roads, lead: number): SignalDirection {
  for (let i = 0; i < inters.length; i++) {
    const { dir, zStart, zEnd } = inters[i]
    if ((dir === 'L' || dir === 'R') && z + len >= zStart - lead && z < zEnd) return dir === 'R' ? 1 : -1
  }
  return 0
}

/** All signals of the street blink together. */
export const signalLit = (t = 0): boolean => Math.floor(t * 2.5) % 2 === 0

/** At the front corner, at the rear corner, and one for those who drive alongside. */
const lampsAt = (side: 1 | -1, { L, W, head, brake }: VehicleDef) => [
  spot(side * (W / 2 - 0.13), head, -L / 2 - 0.023, 0.2, 0.13, 0.032),
  spot(side * (W / 2 - 0.13), brake + 0.07, L / 2 + 0.023, 0.2, 0.14, 0.032),
  spot(side * (W / 2 + 0.023), head + 0.2, 1.05 - L / 2, 0.032, 0.1, 0.2),
]
const lampsOf = memo((def: VehicleDef) => ({ left: lampsAt(-1, def), right: lampsAt(1, def) }))

const PER_SIDE = 3
const CAPACITY = Object.values(CARDEF).reduce((sum, { cap }) => sum + cap * 2 * PER_SIDE, 0)

export class TurnSignals implements VehicleAddition {
  // Transparent only to be drawn after the glow of headlights, which would wash the amber out.
  private readonly lamps = new Attachments(
    new BoxGeometry(1, 1, 1),
    new MeshBasicMaterial({ color: '#ffaf24', transparent: true, depthWrite: false }),
    CAPACITY,
    { renderOrder: 3 },
  )
  readonly objects = [this.lamps.mesh]
  readonly mirrored = [this.lamps]
  private isLit = false

  begin({ t }: Conditions): void {
    this.lamps.clear()
    this.isLit = signalLit(t)
  }

  add({ transform, def, signal }: PlacedVehicle): void {
    if (!signal || !this.isLit) return
    const isBoth = signal === 2
    if (this.lamps.room < (isBoth ? 2 : 1) * PER_SIDE) return
    const { left, right } = lampsOf(def)
    if (isBoth || signal < 0) for (const lamp of left) this.lamps.hang(transform, lamp)
    if (isBoth || signal > 0) for (const lamp of right) this.lamps.hang(transform, lamp)
  }

  finish(): void {
    this.lamps.upload()
  }
}
