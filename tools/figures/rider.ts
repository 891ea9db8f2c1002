/*
 * Times the parts of the delivery game without a page: building the district and its road graph,
 * finding routes, riding at dinner, and handling offers and saves. District and graph are timed
 * once; the rest goes through median, which repeats the work and passes it the number of the run.
 * Maps, guides and riders that a figure needs are made before its timing.
 */
import { create } from '../../src/delivery/district/grid'
import { DeliveryRide } from '../../src/delivery/drive/ride'
import { Nav, navOf } from '../../src/delivery/drive/routes/graph'
import { Guide } from '../../src/delivery/drive/routes/guide'
import { alongTheLine, busyStreet, FRAME } from '../../src/delivery/drive/test-rider.fixture'
import { offer } from '../../src/delivery/orders/offers'
import { accept } from '../../src/delivery/orders/orders'
import { forecast } from '../../src/delivery/orders/plan'
import { carry, handOver, newRider } from '../../src/delivery/rider.fixture'
import { startPose } from '../../src/delivery/run'
import { inspect } from '../../src/delivery/save/check-save'
import type { Figure } from '../figures'

function timed(work: () => unknown): number {
  const start = performance.now()
  work()
  return performance.now() - start
}

function median(runs: number, work: (run: number) => unknown): number {
  const times = Array.from({ length: runs }, (_, run) => timed(() => work(run)))
  // With an even number of runs this is the upper of the two middle times: of 200, entry 100.
  return times.sort((a, b) => a - b)[runs >> 1]
}

const inMs = (name: string, measure: () => number): Figure => ({ name: `rider: ${name}`, unit: 'ms', measure })

/** With a full list of receipts, and orders still to be picked up. */
function busyRider(orders: number) {
  const save = newRider({ gear: { bigBox: true }, history: { delivered: 60, incomeMinor: 0 } })
  const at = startPose()
  // seq numbers the offers. busyRider accepts those from 0 to orders − 1; used as the work of
  // median, draw receives the run's number instead, 0 to 199.
  const draw = (seq: number) => offer(save.career.delivery, seq, at, 20)!
  for (let order = 0; order < 20; order++) handOver(save, carry(save), 1)
  for (let seq = 0; seq < orders; seq++) accept(save, draw(seq), 20, at)
  return { save, at, draw }
}

export const riderFigures: Figure[] = [
  inMs('district built', () => timed(create)),
  inMs('road graph built', () => {
    const map = create()
    return timed(() => new Nav(map))
  }),
  inMs('route across the district', () => {
    const map = create()
    const nav = navOf(map)
    return median(320, run => {
      // Starts repeat after 20 runs and goals after 32, so 320 runs go through 160 different pairs
      // twice. The map must have at least 20 merchants and 32 addresses.
      const { x, z } = map.merchants[run % 20].door
      nav.route(x, z, 0, `address:${map.addresses[run % 32].id}`, false)
    })
  }),
  inMs('frame of ride, guide and street at dinner', () => {
    const map = create()
    const ride = new DeliveryRide(map)
    const guide = new Guide(navOf(map), 'address:blk02:1')
    const street = busyStreet(map, ride, 1)
    return median(2400, () => {
      // The guide is asked first, since its answer steers the ride; the street then moves on by
      // the same length of frame.
      ride.step(FRAME, alongTheLine(ride, guide.update(ride, FRAME)!))
      street.step(FRAME)
    })
  }),
  inMs('save inspected', () => {
    const { save } = busyRider(4)
    return median(200, () => inspect(save))
  }),
  inMs('offer drawn', () => median(200, busyRider(0).draw)),
  inMs('forecast with three orders in hand', () => {
    const { save, at, draw } = busyRider(3)
    // Number 9 lies beyond 0 to 2, which the orders in hand have taken.
    const next = draw(9)
    return median(50, () => forecast(save, next, at, 20))
  }),
]
