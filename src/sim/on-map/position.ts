// Where the car is on the network, as a route needs to know it.
import { distance } from '../../map/geometry/pieces'
import type { MapPosition } from '../../map/loaded'
import { here, locate } from '../../map/road/positions'
import { pose } from '../../map/routes/lines'
import { hubAt, hubNode } from '../../map/routes/trips'
import type { MapGoal, NavPosition, NodeLeg } from '../../map/routes/types'
import type { World } from '../../world/world'

export interface MapCar {
  world: World
  p: { z: number }
}

/** m ahead that a split counts by its place alone: that is worked out in proportion, and a little off the real fork */
const SPLIT_SLACK = 3

const isOpen = (world: World, hub: string): boolean => world.gores.some(fork => fork.hub === hub && !fork.dir)

export const locateCar = ({ world, p }: MapCar): MapPosition | null => locate(world, p.z)

/** Null off the network. */
export function navPosition({ world, p }: MapCar): NavPosition | null {
  const found = here(world, p.z)
  if (!found) return null
  const { loc, hop } = found
  const { edge, from, hub, s } = loc
  if (hub) {
    // Until the fork is decided, the road behind it is laid as the ramp.
    if (isOpen(world, hub)) return { node: hubNode(hub), leg: 0, d: 0, over: s, edge, from }
    const { h, B, ramp } = hubAt(hub)!
    return { ...ramp.to, d: Math.max(0, h.len - s) + ramp.span, edge: B.id, from: hubNode(hub) }
  }
  for (const split of hop.hubs) {
    if (split.s <= s + SPLIT_SLACK && !isOpen(world, split.id)) continue
    return { node: hubNode(split.id), leg: 0, d: Math.max(0, split.s - s), over: Math.max(0, s - split.s), edge, from }
  }
  return { node: hop.to, leg: hop.toLeg, d: Math.max(0, hop.len - s), edge, from }
}

/** m to the next junction or split; negative past a split that is still open. */
export const leadOf = ({ d, over = 0 }: NavPosition): number => d - over

/** The car is past a split, and may still take either branch. */
export const open = (car: MapCar, loc: MapPosition): boolean => !!loc.hub && isOpen(car.world, loc.hub)

/** The car is on the drive that begins at this leg. On a corner loop only the leg tells the direction. */
export const cameBy = (loc: MapPosition | null, { node, leg }: NodeLeg): loc is MapPosition =>
  !!loc && !loc.hub && loc.from === node && loc.leg === leg

/** How a landmark lies, while the car is on its loop. */
export function landmarkFrom(car: MapCar, goal: MapGoal): { metres: number; isNear: boolean; isAhead: boolean } | null {
  if (goal.kind !== 'spot' || !goal.near) return null
  const loc = locateCar(car)
  const at = loc?.edge === goal.edge ? pose(loc) : null
  if (!at) return null
  const { x, y, r } = goal.near
  const metres = distance(at, [x, y])
  return { metres, isNear: metres <= r, isAhead: (x - at[0]) * Math.sin(at[2]) + (y - at[1]) * Math.cos(at[2]) > 0 }
}
