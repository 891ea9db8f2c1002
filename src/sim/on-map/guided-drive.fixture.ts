// Drives on the map for tests, and a driver who does only what the guidance tells him.
import type { StartSpot } from '../../map/network/types'
import { roadFrom } from '../../map/road/drives.fixture'
import { C } from '../../world/constants'
import type { Direction, Intersection } from '../../world/junction'
import { FRONT } from '../contact/boxes'
import { MapSim } from '../map-drive'
import type { MapDriver } from '../map-state'
import type { SimOptions } from '../sim'
import { dayShift, testOptions } from '../test-drive.fixture'
import { bringMap } from './city-map'

const MODERN = {
  bridgeVersion: 1,
  tunnelVersion: 4,
  energyVersion: 1,
  energyStationVersion: 1,
  taxiStationLayoutVersion: 2,
}

/** Alone on the road, without orders. */
class QuietMapSim extends MapSim {
  override fillRoad(): void {}
  override traffic(): void {}
  override orders(): void {}

  override step(...[dt, driver]: Parameters<MapSim['step']>): void {
    super.step(dt, driver)
    this.navStep(dt)
    this.cityStep()
    this.spotTick(dt)
  }
}

/** The drive, and all its toasts and entries into cities. */
export function driveFrom(start: StartSpot, more: Partial<SimOptions> = {}) {
  bringMap()
  const told: string[] = []
  const emit: SimOptions['emit'] = (type, ...[first]) => {
    if (type === 'toast') told.push(first as string)
    if (type === 'map-city') told.push(`[${(first as { city: string }).city}]`)
  }
  const sim = new QuietMapSim(
    testOptions(1, { world: roadFrom(start), shift: dayShift({ end: 1e6, ...MODERN }), emit, ...more }),
  )
  sim.world.ensure(60)
  return { sim, told }
}

/** m and s of one glide */
const GLIDE = { metres: 4, seconds: 0.25 }

/**
 * Moves the car a little, as on rails: whole journeys take no time.
 * @param choose may go another way than the one that the driver was told
 */
export function glide(sim: MapDriver, choose: (told: Direction, it: Intersection) => Direction = told => told): void {
  const { world, p } = sim
  const guide = sim.navGuide()
  const isNow = guide && guide.d < 20
  p.z += GLIDE.metres
  const it = world.inters.find(({ dir, zStop }) => !dir && zStop <= p.z + FRONT)
  if (it) world.turn(it, choose(isNow && guide.dir ? guide.dir : it.noS ? sim.teeDir(it) : 'S', it))
  const fork = world.gores.find(({ dir, z }) => !dir && z + 30 <= p.z)
  if (fork && isNow && guide.dir === 'R') fork.dir = 'R'
  else if (fork) world.goreMiss(fork)
  world.ensure(Math.floor(p.z / C.SEG) + 70)
  world.trim(p.z - 200)
  sim.navStep(GLIDE.seconds)
  sim.cityStep()
}
