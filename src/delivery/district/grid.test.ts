/*
 * Checks one district built from the default spec, and a second built from `SANDBOX`, against
 * fixed counts, places and ids. The tests share `map` and only read it. The first ones look at the
 * finished lists: roads, doors, shops, cabinets and buildings. The later ones put questions to the
 * ground made from those lists, such as surface, contact, `nearby` and `solidAt`. As every place
 * follows from the seed and the order of the draws, a failing number here can mean that positions
 * in saves have moved too.
 */
import { expect, test } from 'vitest'
import { create } from './grid'
import { merchants } from './merchants'
import { SANDBOX } from './specs'

const map = create()
/**
 * Places pass through `Math.sin` and `Math.cos`, which leave tiny remainders such as cos(π/2) ≠ 0,
 * so x and z are compared to six digits; what comes in `more` must match exactly.
 */
const near = (x: number, z: number, more = {}) => ({ x: expect.closeTo(x, 6), z: expect.closeTo(z, 6), ...more })
const address = (id: string) => map.addresses.find(it => it.id === id)

test('the district has its roads, blocks and doors', () => {
  const lists = [map.roads, map.blocks, map.merchants, map.addresses, map.gates, map.cabinets]
  expect(lists.map(list => list.length)).toEqual([9, 12, 20, 32, 6, 3])
  expect(map.bounds).toEqual({ x0: -31, x1: 551, z0: -31, z1: 361 })
  expect(map.blocks.map(block => block.main).join('')).toBe('snneeewwwsnn')
  // Signals belong to a road, and one such road lights all its junctions: one of four junctions
  // and one of five share a crossing, so 4 + 5 − 1 = 8.
  expect(map.junctions.filter(it => it.lights)).toHaveLength(8)
  expect(map.junctions[9]).toMatchObject({ x: 260, z: 110, offset: 29 })
  expect(map.gates.map(({ block, side, x, z }) => `${block} ${side} ${x} ${z}`)).toEqual([
    'blk00 n 65 7.5',
    'blk02 s 65 322.5',
    'blk10 w 137.5 51.5',
    'blk12 w 137.5 275',
    'blk30 n 455 7.5',
    'blk32 s 455 322.5',
  ])
})

test('doors look towards the entrance of their block', () => {
  // The yaw of π/2 faces east, into the building: the rider stands 1 m outside its west wall.
  expect(address('blk20:1')).toMatchObject({ name: '北国中心主楼', door: near(305.7, 51.5, { yaw: Math.PI / 2 }) })
  expect(address('blk00:1')).toMatchObject({ name: '和平里 1 号楼', door: near(42, 28.32, { yaw: -Math.PI / 2 }) })
  expect(address('blk01:1')).toMatchObject({ name: '老街食集后巷 1 号', kind: 'backrow', door: near(62, 168.5) })
  expect(address('blk01:2')!.door).toMatchObject(near(68, 168.5))
})

test('the food streets share the merchants in the order of their table, and the first of each has the cabinet', () => {
  expect(map.merchants.map(it => it.id)).toEqual(merchants.map(it => it.id))
  const inBlock = (id: string) => map.buildings.filter(it => it.merchant && it.block === id).length
  expect(['blk01', 'blk11', 'blk22'].map(inBlock)).toEqual([7, 7, 6])
  expect(map.cabinets.map(it => it.merchantId)).toEqual(['noodle', 'mala', 'dessert'])
  const { x, z } = map.merchants[0].door
  // The shop's door is 1.2 m from the front and the cabinet's middle 0.3 m, half its depth; hence
  // z + 0.9. Both lie 3 m along the street from the middle of the shop.
  expect(map.cabinets[0]).toMatchObject({ id: 'swap:blk01', ...near(x + 3, z + 0.9), door: near(x + 3, z) })
})

test('there is room to stand at every door, and no two buildings overlap', () => {
  const doors = [...map.merchants, ...map.addresses, ...map.cabinets]
  // Half a metre must be free around each spot. At a cabinet it is close: 0.6 m deep, with its
  // door 1.2 m from the wall, it leaves 0.6 m.
  expect(doors.filter(({ door }) => map.contact(door.x, door.z, 0.5))).toEqual([])
  // Neighbours in a row share a wall, since each plot starts where the last one ended; the 0.01 m
  // keeps rounding there from counting as overlap.
  const overlapping = map.buildings.filter(a =>
    map.buildings.some(
      b => a !== b && a.x0 < b.x1 - 0.01 && b.x0 < a.x1 - 0.01 && a.z0 < b.z1 - 0.01 && b.z0 < a.z1 - 0.01,
    ),
  )
  expect(overlapping.map(it => it.id)).toEqual([])
})

test('the small district builds too', () => {
  const small = create(SANDBOX)
  expect([small.merchants.length, small.cabinets.length, small.addresses.length]).toEqual([8, 1, 11])
})

// At x 268 the road at 260 offers only its bike lane, as z 118 shows, so the 'car' at z 221 comes
// from another road: a car lane wins wherever roads cross. NaN fails every comparison and ends as
// 'out'.
test.each([
  [268.25, 165, 'bike', 0, Infinity],
  [268, 221, 'car', 0, Infinity],
  [268, 118, 'bike', 0, Infinity],
  [272, 122, 'walk', 0.15, 15],
  [65, 168, 'alley', 0.15, 28],
  [65, 20, 'court', 0.15, 19],
  [290, 140, 'plaza', 0.15, 15],
  [-20, 50, 'out', 0.15, Infinity],
  [Number.NaN, 1e12, 'out', 0.15, Infinity],
])('the ground at %d, %d is %s', (x, z, surface, height, kmh) => {
  expect([map.surface(x, z), map.height(x, z), map.cap(x, z)]).toEqual([surface, height, kmh / 3.6])
})

test('a circle is pushed out of whatever it touches, also from the very middle', () => {
  const tree = map.props.find(it => it.kind === 'tree')!
  expect(map.contact(tree.x, tree.z + 0.2, 0.3)).toMatchObject({ nz: 1, depth: expect.closeTo(0.25) })
  expect(map.contact(tree.x, tree.z + 0.5, 0.3)).toBeNull()
  expect(map.contact(tree.x, tree.z, 0.3)).toMatchObject({ nx: 1, nz: 0, depth: expect.closeTo(0.45) })
  expect(map.contact(24, 144, 0.3)).toMatchObject({ nx: -1, nz: 0, depth: 1.3, id: address('blk01:1')!.building })
  // One metre beyond the edge at −31, plus the radius of 0.3, gives the depth of 1.3.
  expect(map.contact(-32, 50, 0.3)).toEqual({ nx: 1, nz: 0, depth: 1.3, id: 'bounds' })
})

test('the index finds each solid once, and nothing far outside', () => {
  // A solid is listed in every cell it touches; without the stamps in the index, this search over
  // all cells would return large ones repeatedly.
  expect(
    map
      .nearby(260, 165, 1e9)
      .map(it => it.id)
      .sort(),
  ).toEqual(map.solids.map(it => it.id).sort())
  expect(map.nearby(5000, 165, 2)).toEqual([])
})

test('a camera is inside walls and fences, but not above them or in a tree', () => {
  const [fence, tree] = [map.fences[0], map.props[0]]
  const inFence = (y: number) => map.solidAt(fence.x0 + 0.1, y, fence.z0 + 0.1)
  expect([inFence(1.6), inFence(1.8), map.solidAt(tree.x, 1, tree.z)]).toEqual([true, false, false])
})
