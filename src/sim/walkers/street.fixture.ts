// People around a drive as the renderer would move them, seen from the driver's seat.
import { memo } from '../../core/memo'
import type { Intersection } from '../../world/junction'
import { overlapDepth } from '../contact/boxes'
import type { Sim } from '../sim'
import { TICK } from '../test-drive.fixture'
import { vehicles } from '../traffic/city-tour.fixture'
import { pastKerb, sceneryBoxes } from './bands'
import { Blocks } from './lanes'
import { staticObs } from './roadside'
import { createStreetWalkers, type Walkers } from './set'
import type { Walker } from './walker'

/** s of one picture */
export const FRAME = 2 * TICK

export function peopleAround(sim: Sim, seed = 7) {
  const set = createStreetWalkers(seed)
  const sceneOf = memo((it: Intersection) => sim.world.interScene(it))
  const view = { x: 0, z: 0, fx: 0, fz: -1, cos: Math.cos(0.8) }
  // The same `view` object is refilled from the player's pose each time, so call this after the
  // simulation has stepped.
  function update(dt: number): void {
    const { x, z, th } = sim.playerPose()
    Object.assign(view, { x, z, fx: Math.sin(th), fz: -Math.cos(th) })
    set.update(sim, view, dt, 2, sceneOf)
  }
  return { set, update }
}

/**
 * Whoever is in a doorway is left out, since his way leads through the house front. The separate
 * `Blocks` leaves the one in the set untouched.
 */
function isInThing({ world, sceneOf }: Walkers, w: Walker): boolean {
  const { it, x, y } = w
  if (it) return sceneryBoxes(world, it, sceneOf(it)).some(b => b.s0 < x && b.s1 > x && b.l0 < y && b.l1 > y)
  if (w.mode !== 'road' || w.door) return false
  return !staticObs(new Blocks(), world, w.seg!, w.side, w.z, 1).laneFree(w.z - 0.1, w.z + 0.1, w.a, 0.1)
}

/** What the people do while somebody drives, what they do wrong, and how many show on average. */
export function watchPeople(sim: Sim, seconds: number, step: () => void) {
  const { set, update } = peopleAround(sim)
  const faults = new Set<string>()
  const did = new Set<string>()
  const lastMoved = new Map<Walker, { t: number; x: number; z: number }>()
  let people = 0
  const frames = seconds / FRAME
  for (let frame = 0; frame < frames; frame++) {
    // Two steps go with each update because a picture lasts two ticks.
    step()
    step()
    // Positions are copied because the walkers change in place. Each one still in the list is
    // deleted from this map below, so what remains are those who vanished.
    const before = new Map(set.list.map(w => [w, { x: w.wx, z: w.wz }]))
    update(FRAME)
    people += set.out.length
    if (set.list.length > 26) faults.add('too many')
    const cars = frame % 10 ? [] : [sim.playerBox(), ...vehicles(sim).map(({ box }) => box)]
    for (const w of set.list) {
      const doing = w.door ? (w.door.enter ? 'in' : 'out') : (w.act?.k ?? w.mode)
      const fault = (what: string) => faults.add(`${w.id} (${doing}) ${what}`)
      const was = before.get(w)
      before.delete(w)
      did.add(doing)
      // The first frame is exempt, as are people in doorways. In view a newcomer must be at least
      // 75 m away, out of view 20; `d2` is read as metres, not as a square.
      if (!was && frame && !w.door && w.d2 < (set.seen(w.wx, w.wz) ? 75 : 20)) fault('pops up')
      if (was && Math.hypot(was.x - w.wx, was.z - w.wz) > 0.3 && w.d2 < 100) fault('jumps')
      // In a junction's frame only those who cross may be more than 0.1 m over the kerb; along the
      // road `a` = 0 is the kerb itself.
      if (w.it ? doing !== 'cross' && pastKerb(sim.world, w.it, w.x, w.y) < -0.1 : w.a < 0) fault('is on the road')
      if (frame % 10) continue
      if (isInThing(set, w)) fault('is in a thing')
      if (w.d2 < 90 && cars.some(box => overlapDepth(box, { x: w.wx, z: w.wz, th: 0, len: 0.3, w: 0.3 }) > 0))
        fault('is in a car')
      const last = lastMoved.get(w)
      // The mark moves only once he is over 1 m from it, or while he waits. Somebody who shuffles
      // 0.5 m to and fro for more than 8 s is therefore caught.
      if (!last || doing === 'wait' || Math.hypot(last.x - w.wx, last.z - w.wz) > 1) {
        lastMoved.set(w, { t: sim.t, x: w.wx, z: w.wz })
      } else if (sim.t - last.t > 8 && doing !== 'cross') fault('gets nowhere')
    }
    for (const w of before.keys())
      if (w.life > 0 && w.d2 < 90 && set.seen(w.wx, w.wz))
        faults.add(`${w.id} (${w.act?.k ?? w.mode}) vanishes ${Math.round(w.d2)} m away`)
  }
  return { faults: [...faults], did: [...did], people: people / frames }
}
