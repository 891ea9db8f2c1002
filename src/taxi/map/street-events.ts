// What happens in the streets was made for a road that goes on in every direction. The map has T-junctions, one-way streets
// and roads out of town.

import { HOME_CITY } from '../../atlas/cities'
import { network } from '../../map/network/build'
import { turnLeg } from '../../map/network/legs'
import type { Sim } from '../../sim/sim'
import { C } from '../../world/constants'
import type { Direction, Intersection } from '../../world/junction'
import { ROADS } from '../../world/names'
import type { TaxiOrder } from '../types'
import { roadUnder } from './kerbs'
import { cityOf } from './places'

/** m behind the car, from and to, where each of them appears */
export const COMES_FROM = { ambulance: [125, 105], rage: [155, 135], racer: [150, 110] } as const
/** m: a followed car that can't go straight on stops so far before the line, at least, and at the earliest after so many */
const PULLS_OVER = { line: 25, least: 6, way: 8 }
/** m between that car and the taxi's stop */
const BEHIND_IT = 7
const DIRECTIONS: readonly Direction[] = ['S', 'R', 'L']

/** That stretch behind the car is a plain street. */
export function rearStreet({ world, p }: Sim, [far, near]: readonly [number, number]): boolean {
  for (let z = p.z - far; z <= p.z - near; z += C.SEG) {
    const segment = world.segAt(z)
    if (!segment?.mapAt || segment.kind !== 0 || segment.hw) return false
  }
  return true
}

/** The road that one may take from a junction of the map. */
function exitOf(it: Intersection, dir: Direction) {
  const leg = turnLeg(it.mapLeg!, dir)
  return it[`no${dir}`] || network().against(it.mapNode!, leg) ? null : network().hop(it.mapNode!, leg)?.edge
}

export const goesStraightOn = (it: Intersection): boolean => !it.mapNode || !!exitOf(it, 'S')

function staysInTown(it: Intersection, dir: Direction): boolean {
  const kind = exitOf(it, dir)?.kind
  return kind === 'street' || kind === 'loop'
}

/** Where a followed car goes that would like to go `dir`. */
export function chaseDir(order: TaxiOrder, it: Intersection, dir: Direction): Direction {
  if (!it.mapNode || staysInTown(it, dir)) return dir
  order.plan = { ...order.plan, [it.id]: DIRECTIONS.find(other => staysInTown(it, other)) ?? 'S' }
  return order.plan[it.id]
}

/** A followed car that pulls over only goes straight on. Where it can't, it stops before the junction. */
export function chaseStop(sim: Sim, order: TaxiOrder): void {
  const car = order.chase?.car
  if (car?.stopZ === undefined) return
  const front = car.z + car.len
  const it = sim.world.nextInter(front)
  if (!it?.mapNode || car.stopZ <= it.zStop - PULLS_OVER.least || staysInTown(it, 'S')) return
  car.stopZ = Math.min(it.zStop - PULLS_OVER.least, Math.max(front + PULLS_OVER.way, it.zStop - PULLS_OVER.line))
  order.destZ = car.stopZ - car.len - BEHIND_IT
  sim.setMarker('dest', order.destZ)
}

/** Only the streets of the home city can be somebody's own. */
export function turfRoad(sim: Sim): string {
  const road = roadUnder(sim)
  return road?.kind === 'street' && cityOf(road) === HOME_CITY && ROADS.some(name => name === road.name)
    ? road.name
    : ''
}
