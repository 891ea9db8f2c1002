/*
 * Checks the stretch of road that the cameras are given, first as bare numbers, then through a
 * road view laid over a world. The view must keep road that the world has already dropped, yet
 * take over a turned junction at its next update. Each update therefore comes after the change to
 * the world that it has to absorb.
 */
import { expect, test } from 'vitest'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import { World } from '../../world/world'
import { createRoadView } from './road-view'
import { ranges } from './visibility'

test.each([
  ['forward', 0, [980, 1700], [800, 1020]],
  ['backward', Math.PI, [300, 1020], [980, 1200]],
  ['across the road', Math.PI / 2, [300, 1700], [800, 1200]],
])('a car that faces %s sees the road there, and the mirrors the other side', (_, yaw, main, mirror) => {
  // At 1000 with 700 m of view, forward gives 1000 - 20 to 1000 + 700, and the mirrors 1000 - 200
  // to 1000 + 20.
  const seen = ranges(1000, yaw, 700)
  expect([seen.main.from, seen.main.to]).toEqual(main)
  expect([seen.mirror.from, seen.mirror.to]).toEqual(mirror)
  expect([seen.from, seen.to]).toEqual([Math.min(main[0], mirror[0]), Math.max(main[1], mirror[1])])
})

const placeAt = (world: World, z: number) => ({ ...world.frame(z, emptyFrame()) })

test('road that the drive has trimmed is still seen, and a turned one at once', () => {
  const world = new World(3, 1, 4, 1, 1, 2)
  world.ensure(700)
  const view = createRoadView(world)
  const z = 1400
  view.update(z - 200, z + 700)
  const before = placeAt(world, z - 190)
  // This junction may end before or after 1200, where the view begins, so the check below takes
  // either outcome.
  const passed = world.inters.find(it => it.zStop > z - 400)!
  world.trim(z + 200)
  expect(world.segAt(z - 190)).toBeNull()
  view.update(z - 200, z + 700)
  expect(placeAt(view, z - 190)).toEqual(before)
  expect(view.inters.includes(passed)).toBe(passed.zEnd >= z - 200)

  // The turn replaces the road beyond this junction, so a later junction that the view still held
  // must be gone.
  const it = world.nextInter(z)!
  const beyond = view.inters.at(-1)!
  world.turn(it, 'L')
  const last = world.last()
  view.update(z - 200, z + 700)
  expect(view.segAt((it.i0 + 3) * C.SEG)).toBe(world.segAt((it.i0 + 3) * C.SEG))
  if (beyond !== it) expect(view.inters).not.toContain(beyond)
  expect(view.last()).toBe(last)
  expect(placeAt(view, z - 190)).toEqual(before)
})

test('before its beginning the road goes on straight back', () => {
  const world = new World(5)
  const view = createRoadView(world).update(-170, 700)
  const { x, z, th } = placeAt(world, 0)
  const behind = placeAt(view, -100)
  expect(behind.x).toBeCloseTo(x - 100 * Math.sin(th), 6)
  expect(behind.z).toBeCloseTo(z + 100 * Math.cos(th), 6)
})
