/*
 * Plans routes over the real network and holds them against a second source: the freight table's
 * km, the moves that the steps stand for, another search over the same ground, or the exact words
 * the driver reads. Starts are built from a junction and a leg, as the car's next state and the
 * metres to it, which is the form that all the planning calls take.
 */
import { expect, test } from 'vitest'
import { mapRoutes } from '../../atlas/map-routes'
import { mapRouteOpts } from '../../freight/road-choice'
import { distance } from '../geometry/pieces'
import { network } from '../network/build'
import { destination, destinations } from './destinations'
import { line, trim } from './lines'
import { plan, planBack, planLength, planToStops } from './plan'
import { energyDestination, energyStops, stopS } from './stops'
import { hop, moveOf } from './trips'
import type { KerbGoal, PlanStart } from './types'
import { chain, next, say } from './wording'

const map = network()
const depot = (city: string) => destination(`depot:${city}`) as KerbGoal

/** So many m along the drive that leaves a junction by a leg. */
function on(node: string, leg: number, s = 0): PlanStart {
  const way = hop(node, leg)!
  // With a split on the drive, the car's next state is the first split and not the far junction;
  // splits are entered by leg 0, as `moveAlong` has it. Without one, 120 m along a drive of 500 m
  // gives `d` = 380.
  const [split] = way.hubs
  return split ? { node: `hub:${split.id}`, leg: 0, d: split.s - s } : { node: way.to, leg: way.toLeg, d: way.len - s }
}
const startOf = (city: string) => on(map.start(city)!.node, map.start(city)!.leg)

test.each(Object.entries(mapRoutes.routes))('freight is priced by the way it takes: %s', (key, { km }) => {
  const [origin, target, kind] = key.split(/[>:]/)
  const [from, to] = [depot(origin), depot(target)]
  const route = plan(on(from.node, from.leg, stopS(from)), to, mapRouteOpts({ route: { id: kind } }))!
  // The plan ends at the junction where the target's street begins, so the metres to its kerb are
  // added. 250 m count as one km, rounded to a tenth: 10000 m give 400 / 10 = 40.
  expect(Math.round((route.meters + stopS(to)) * 0.04) / 10).toBe(km)
})

test.each(map.cityIds)('from %s everything is reached, on its own side of the road', city => {
  const at = startOf(city)
  const kerbs = [...map.depots, ...map.places].map(({ edge, c, side }): KerbGoal => {
    const { a, ka, b, kb } = map.edge(edge)!
    return { id: edge, kind: 'depot', name: '', edge, c, ...(side > 0 ? { node: a, leg: ka } : { node: b, leg: kb }) }
  })
  const toStops = planToStops(at)
  const plans = [
    ...[...destinations(), ...kerbs].map(goal => plan(at, goal)!),
    ...energyStops().map(stop => toStops(stop)!),
  ]
  expect(plans).toHaveLength(15 + 64 + 45 + 32)
  for (const { steps, dest } of plans) {
    // `slice(1)` shifts the index, so `steps[i]` is the step before: its move must end in the very
    // state that the next step starts from.
    steps.slice(1).forEach(({ node, inLeg }, i) => {
      expect(moveOf(steps[i])!.to).toEqual({ node, leg: inLeg })
    })
    // Spots are left out, since they may be entered by `alt` instead.
    if (dest.kind === 'depot' || dest.kind === 'station')
      expect(moveOf(steps.at(-1)!)!.way).toBe(hop(dest.node, dest.leg))
  }
  const stop = energyStops().at(-1)!
  expect(plan(at, energyDestination(stop))).toEqual(toStops(stop))
})

test('kerbs that are asked for one after the other are as far as the way to each', () => {
  const starts = map.cityIds.map(startOf)
  const kerbs = map.edges
    .filter(({ kind }) => kind !== 'corridor')
    .flatMap(({ a, ka, b, kb }) => [
      { node: a, leg: ka },
      { node: b, leg: kb },
    ])
  for (const at of starts) {
    for (const [i, kerb] of kerbs.entries()) {
      // Each `plan` searches afresh, so only some kerbs are tried. The list alternates between an
      // edge's two ends, and an odd stride meets both: 0, 23, 46.
      if (i % 23) continue
      const way = plan(at, { id: '', kind: 'depot', name: '', edge: '', c: 0, ...kerb })
      expect(planLength(at, kerb)).toEqual(way && { meters: way.meters, secs: way.secs })
    }
  }
  // Plain objects inherit a `constructor`, so a careless table lookup would take this for a
  // junction.
  expect(planLength({ node: 'constructor', leg: 0, d: 0 }, kerbs[0])).toBeNull()
})

test('a drive that is off its roads is led back only if it asks for that', () => {
  const at = startOf('yunling')
  expect(planBack(at, depot('haizhou'), { avoid: ['prov'] })).toBeNull()
  expect(planBack(at, depot('haizhou'), { avoid: ['prov'], recover: true })).toMatchObject({ loose: true })
  // `only` is enough to be led on by any road; `avoid` needs `recover` as well.
  expect(planBack(at, depot('haizhou'), { only: ['linhai:hw'] })).toMatchObject({ loose: true })
  expect(plan({ node: 'constructor', leg: 0, d: 0 }, depot('haizhou'))).toBeNull()
  expect(['constructor', 'depot:constructor'].map(destination)).toEqual([null, null])
})

test.each([
  ['lx-w:2', 'city:jiangcheng', '进江城|直行 · 纺织路|霞江高速 江城'],
  ['hz-t:1', 'city:linchuan', '靠右走落霞绕城高速|落霞西南枢纽 · 往落霞|海江高速 落霞绕城高速 霞江高速 落霞'],
  ['jc-r3c4:1', 'city:qinghe', '直行走霞江高速|落霞西枢纽 · 别上落霞绕城高速|霞江高速 落霞绕城高速 秋霞高速 秋水'],
  ['hz-r1c2:0', 'city:linchuan', '直行走海州连接线|海州枢纽 · 别上海江高速|霞海高速 落霞'],
  ['hz-r2c2:0', 'depot:nanwan', '直行上海湾高速|往南湾|海州 海湾高速 南湾 南湾渔港冷链仓'],
  ['hz-r2c3:1', 'spot:hz-loop-E2E3', '直行进东堤路|到海州摩天轮|海州 海州摩天轮'],
  ['hz-r3c3:1', 'spot:hz-loop-E2E3', '直行进东堤路|到海州摩天轮|海州 海州摩天轮'],
  ['lc-r4c5:3', 'city:linchuan', '到达落霞|就在前面路口|落霞'],
])('out of %s for %s, the driver reads %s', (leaving, goal, words) => {
  const [node, leg] = leaving.split(':')
  const here = hop(node, +leg)!.edge.id
  const route = plan(on(node, +leg), destination(goal)!)!
  // At 500 m, within `KEEP_D`, a split that is only passed is announced too; without a lead, those
  // rows would tell a later action.
  const { label, tip } = say(route, next(route, 0, here, 500)!)
  expect([label, tip, chain(route, 0, here).join(' ')].join('|')).toBe(words)
})

test('the line of a route has no gap, and stops where it is told to', () => {
  for (const goal of [...destinations(), ...energyStops().map(energyDestination)]) {
    const points = line(plan(startOf('jiangcheng'), goal)!, 0, 40)
    expect(Math.max(0, ...points.slice(1).map((point, i) => distance(points[i], point)))).toBeLessThan(41)
  }
  const route = plan(startOf('linchuan'), depot('yunhu'))!
  expect(trim(line(route, 0, 40, 1000), 1000)).toHaveLength(1)
  expect(line(route, 0, 40, 1000).length).toBeGreaterThan(24)
})
