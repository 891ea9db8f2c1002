/*
 * Checks the edges of a junction against real ones from a generated world. Random moves that start
 * inside and would end outside are given to `slideJunctionBoundary`, and its result must lie
 * inside. Fixed poses then test a closed leg and a rounded corner.
 */
import { expect, it } from 'vitest'
import { rng } from '../../core/random'
import type { Intersection } from '../../world/junction'
import { crossFar, ifPoint } from '../../world/junction-shape'
import type { WorldPose } from '../state'
import { testDrive } from '../test-drive.fixture'
import { slideJunctionBoundary } from './boundary-slide'
import { junctionFits, junctionOutside, teeDepth } from './junction-area'

const { world } = testDrive(5)
world.ensure(400)
const junctions = world.inters

/** A pose given in a junction's frame. */
const pose = (it: Intersection, x: number, y: number, a: number): WorldPose => ({
  ...ifPoint(it.IF, x, y),
  y: 0,
  th: it.IF.th + a,
})

it('a slide ends inside and never carries a car further than its move', () => {
  const R = rng(1)
  let slid = 0
  for (let i = 0; i < 6000; i++) {
    const it = junctions[i % junctions.length]
    const from = pose(it, R() * 40 - 20, R() * 40 - 5, R() * 7)
    if (!junctionFits(it, from, 0.3)) continue
    const turn = R() * 0.02
    const to = { ...from, x: from.x + 3 * R() - 1.5, z: from.z + 3 * R() - 1.5, th: from.th + turn }
    if (junctionFits(it, to, 0.3)) continue
    const end = slideJunctionBoundary(it, from, to)
    if (!end) continue
    slid++
    // Turning swings the body too, so the bound adds 2.6 m times the angle, at most 0.052 m.
    const move = Math.hypot(to.x - from.x, to.z - from.z) + 2.6 * turn
    expect(Math.hypot(end.x - from.x, end.z - from.z)).toBeLessThanOrEqual(move + 1e-5)
    expect(junctionOutside(it, end, 0.3)).toBeLessThan(1e-7)
    expect(end.th).toBe(to.th)
  }
  // Many draws are skipped above; this makes sure that enough slides were really checked.
  expect(slid).toBeGreaterThan(50)
})

it('a missing leg is a wall, for cars and for long bodies', () => {
  // A copy, so that `junctions[0]` keeps its leg for the comparison in the last line.
  const it = { ...junctions[0], noS: true }
  const truck = { front: 7.5, rear: 2, width: 2.5, wheelbase: 5.5 }
  const far = crossFar(it)
  expect(junctionFits(it, pose(it, 0, far - 3, 0), 0)).toBe(true)
  expect(junctionFits(it, pose(it, 0, far, 0), 0)).toBe(false)
  expect(teeDepth(it, pose(it, 0, far - 7.5, 0), truck)).toBe(0)
  // The nose is 7.5 m beyond the far edge, less 0.3 m of allowance.
  expect(teeDepth(it, pose(it, 0, far, 0), truck)).toBeCloseTo(7.2)
  expect(teeDepth(junctions[0], pose(it, 0, far, 0), truck)).toBe(0)
})

it('a rounded kerb that bulges into the side of a car is found', () => {
  const it = junctions[0]
  // Diagonally across the near right corner: both ends on the road, the middle over the sidewalk.
  expect(junctionFits(it, pose(it, 7.1, 7.9, Math.PI / 4), 0)).toBe(false)
  // The same heading fits here, so it was the corner and not the angle that failed above.
  expect(junctionFits(it, pose(it, 3, 12, Math.PI / 4), 0)).toBe(true)
})
