/*
 * Drives trucks over generated roads, stores them on the way, and checks that the road read back
 * is the same world and goes on the same way. Its helpers bring a haulier into transit and flatten
 * the live objects into one string, references included, so that two worlds can be compared whole.
 * Other tests build roads straight from a fixed recipe, to pin its fingerprint and to read an
 * older generation. The rest alter a stored save or its road: old forms are accepted, damage is
 * refused, and a recipe past its limit begins anew.
 */
import { expect, test, vi } from 'vitest'
import { clone } from '../../core/plain-data'
import type { Habits } from '../drive/pilot.fixture'
import type { TruckSim } from '../drive/truck'
import { type Hauling, hauling, TestHaulier } from '../haulier.fixture'
import { inspect } from '../inspect/save'
import type { RoadCheckpoint } from '../record'
import { decodeGraph } from './decode'
import { type AnyGraph, encodeRoadGraph, graphKeys, type Node, type RoadGraph, templateOf } from './graph'
import { encodeGraph } from './old-graphs'
import { type Recipe, rebuildRoad } from './recipe'

const loaded = (road: string, alone = true) =>
  new TestHaulier(
    hauling({ legacyRoads: true }, ({ destination }) => destination === 'jiangcheng', road),
    alone,
  ).until(({ run }) => run.phase === 'transit')

const checkpointOf = (save: Hauling) => save.shift.freight.checkpoint as RoadCheckpoint & { graph: RoadGraph }

/** Every node with its fields, as the oldest stored form has them; what is shared shows in the references. */
function plainGraph(root: object): AnyGraph {
  const ids = new Map<object, number>([[root, 0]])
  const nodes = []
  // A Map also visits the entries that are added while it is walked, so this one loop reaches
  // whatever hangs on the root. An object gets its number once, at first sight, which is why
  // cycles end and why the position in `nodes` equals the number in `ref`.
  for (const [node] of ids) {
    // Numbers are given in the order of the keys, so without sorting, two equal worlds whose
    // fields were set in a different order would differ.
    const values = graphKeys(node)
      .sort()
      .map(key => {
        const value = (node as Node)[key]
        if (typeof value !== 'object' || !value) return [key, value]
        if (!ids.has(value)) ids.set(value, ids.size)
        return [key, { ref: ids.get(value) }]
      })
    nodes.push({ array: Array.isArray(node), values: Object.fromEntries(values) })
  }
  return { version: 1, root: { ref: 0 }, nodes }
}

const rootOf = ({ world, order, cars, onc, ghosts }: TruckSim) => ({ world, order, cars, onc, ghosts })
/**
 * JSON leaves out fields that hold undefined, so such a field and an absent one count as equal
 * here.
 */
const everything = (sim: TruckSim) => JSON.stringify(plainGraph(rootOf(sim)))

const prepareTurn = ({ world, p }: TruckSim) => world.fork(world.nextInter(p.z)!, 'R')?.ensure(world.last() + 100)

test.each<[string, string, (sim: TruckSim) => unknown, Habits, ((sim: TruckSim) => unknown)?]>([
  ['among traffic', 'provincial', ({ t }) => t > 40, {}],
  [
    'after a turn onto a road that was prepared',
    'provincial',
    ({ world, turnIt }) => world.adoptW && !turnIt,
    { turns: 'R' },
    prepareTurn,
  ],
  ['in the middle of a turn', 'provincial', ({ turnIt }) => turnIt, { turns: 'R' }],
  ['after three missed entrances', 'highway', ({ world }) => world.version > 7, { pass: ['on'] }],
  ['on the ramp', 'highway', ({ hz, order }) => hz === 'ramp' && order.hw!.on, {}],
  ['in a service area', 'highway', ({ hz }) => hz === 'sa', { pass: [] }],
])('%s the drive goes on with the same world, and lays the same road', (name, road, isThere, habits, before) => {
  const driver = loaded(road, name !== 'among traffic')
  // `encode` keeps the template it has built, and later lays just the operations noted since.
  // Storing before the drive has the second store take that path, instead of building the road
  // from nothing.
  driver.stored()
  before?.(driver.sim)
  const live = driver.until(isThere, habits, 600).sim
  expect(JSON.stringify(driver.stored()).length).toBeLessThan(100_000)
  const resumed = driver.reload().sim
  expect([resumed.p.z, resumed.p.x, resumed.hz, resumed.order.hw?.giveUp]).toEqual([
    live.p.z,
    live.p.x,
    live.hz,
    undefined,
  ])
  if (live.turnIt) expect(resumed.turnIt?.zEnd).toBe(live.turnIt.zEnd)
  // Both roads are laid further before they are compared: state that decides what comes next, and
  // not only what already lies there, has to have survived the reload.
  for (const { world } of [live, resumed]) world.ensure(world.last() + 200)
  expect(everything(resumed) === everything(live)).toBe(true)
})

// biome-ignore format: a record
const RECIPE: Recipe = {
  version: 1, seed: 103081, bridgeVersion: 1, tunnelVersion: 4, energyVersion: 1, energyStationVersion: 1, freightSAVersion: 1, stationLayoutVersion: 2,
  ops: [
    ['warehouse', 29, [190, 'linchuan'], 29],
    ['hwRoute', 29, [300, { seed: 5, name: '霞海高速', sign: '海州', tname: '海州城际收费站', zGore: 620, zGoal: 4500, freightDistance: true }], 29],
    ['decorate', 1200, ['trip', 190, 4700, 4500, 'linchuan', 'haizhou'], 1200],
  ],
}

// The recipe has no `ensure`, yet its road reaches segment 1200: `replay` first lays the road up
// to the `before` of an operation, and for `decorate` that is 1200. A new snapshot without a new
// generation would leave stored roads with a fingerprint that no generation gives.
test('generated roads are what they were: whoever changes this fingerprint raises ROAD_GEN', () => {
  expect(templateOf(rebuildRoad(RECIPE)).hash).toMatchInlineSnapshot(`4294303040`)
})

test('the fingerprint tells a moved tree from the last digits of another browser', () => {
  // The noise of 1e-12 goes onto the X of every segment and the z of one tree, and must not show.
  // The shift of 0.01 goes onto that tree alone, and must.
  const [plain, noisy, moved] = [0, 1e-12, 0.01].map(shift => {
    const world = rebuildRoad(RECIPE)
    for (const s of shift < 1e-3 ? world.segs : []) s.X += shift
    world.segs.flatMap(({ sp }) => sp).find(o => o.t === 'tree')!.z += shift
    return templateOf(world).hash
  })
  expect([noisy === plain, moved === plain]).toEqual([true, false])
})

test('a road of an older generation is read, and stored against the present one', () => {
  const world = rebuildRoad(RECIPE, 3)
  const graph = clone(
    encodeRoadGraph({ world, order: {} as never }, { ...RECIPE, legacyParking: 1 }, templateOf(rebuildRoad(RECIPE, 3))),
  )
  const read = decodeGraph(graph).world
  expect([read.roadGen, read.gores[0].rt.zTollIn, graph.recipe.legacyParking]).toEqual([
    undefined,
    undefined,
    undefined,
  ])
  // `decodeGraph` has rewritten the graph it was given: the fingerprint is now that of the current
  // generation, and `legacyParking` is gone. The next line therefore decodes the new form, which
  // must still give the road of generation 3.
  expect(graph.baseHash).toBe(templateOf(rebuildRoad(RECIPE)).hash)
  expect(JSON.stringify(plainGraph(decodeGraph(graph).world)) === JSON.stringify(plainGraph(world))).toBe(true)
})

test.each([1, 2])('a whole road in the form of version %i is driven on, and saved in the present form', version => {
  const driver = loaded('highway')
  const save = driver.stored()
  Object.assign(checkpointOf(save), { graph: clone((version === 1 ? plainGraph : encodeGraph)(rootOf(driver.sim))) })
  const resumed = new TestHaulier(save).reload()
  expect(checkpointOf(resumed.save).graph.version).toBe(3)
  expect(everything(resumed.sim) === everything(driver.sim)).toBe(true)
})

const DAMAGED = { ok: false, reason: expect.stringContaining('检查点损坏') }

// The operation is refused because `constructor` is no own key of the table of arguments, and the
// endless road because 1e9 exceeds the highest index of 200000. Both fail in validation, before a
// segment is laid.
test.each<[string, (graph: RoadGraph) => unknown, object]>([
  ['another fingerprint', graph => graph.baseHash--, { code: 'FREIGHT_ROAD_MISMATCH' }],
  [
    'that, and an unknown field',
    graph => Object.assign(graph, { baseHash: 1, more: 1 }),
    { reason: expect.stringContaining('道路版本暂不支持') },
  ],
  ['a node twice', ({ nodes }) => nodes.push(nodes[0]), DAMAGED],
  ['a reference to nothing', ({ nodes, count }) => Object.assign(nodes.at(-1)![2], { cars: [count] }), DAMAGED],
  ['a field that reaches a prototype', ({ nodes }) => nodes.at(-1)![3].push('__proto__'), DAMAGED],
  ['an operation that is none', ({ recipe }) => recipe.ops.push(['constructor', 0, [], 0] as never), DAMAGED],
  ['an endless road', ({ recipe }) => recipe.ops.push(['ensure', 0, [1e9], 0]), DAMAGED],
])('a stored road with %s', (_, damage, found) => {
  const save = new TestHaulier(hauling({ legacyRoads: true })).stored()
  damage(checkpointOf(save).graph)
  expect(inspect(save)).toMatchObject(found)
})

test('a recipe that has grown too long begins anew, and a road that can not be stored holds up no save', () => {
  const driver = loaded('provincial')
  const { world } = driver.sim
  // Each call is noted although the road has no such junction, and 12001 operations are one more
  // than a recipe may hold. The recipe that replaces it comes from `nearRecipe`, which writes five
  // at most.
  for (let i = 0; i < 12_001; i++) world.turn({ id: 0, dir: 'S' } as never, 'S')
  const { graph } = checkpointOf(driver.stored())
  expect(graph.recipe.ops.length).toBeLessThan(6)
  expect(decodeGraph(graph).world.last()).toBe(world.last())

  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  Object.assign(world, { unknown: 1 })
  // A field that the stored form does not know makes storing fail. The checkpoint then keeps the
  // graph it had, and the failure is logged once.
  expect(checkpointOf(driver.stored()).graph).toEqual(graph)
  expect(logged).toHaveBeenCalledOnce()
  logged.mockRestore()
})
