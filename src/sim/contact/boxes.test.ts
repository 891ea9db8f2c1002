/*
 * Checks the overlap test on placed boxes with known answers, then on random pairs that are also
 * swapped, turned and moved. The last test uses it through the two functions that judge whether a
 * move may go on.
 */
import { expect, it } from 'vitest'
import { rng } from '../../core/random'
import { type Box, boxOverlap, leavingContact, noWorseOverlap, type Overlap, taxiBox } from './boxes'

const box = (x: number, z: number, th = 0, len = 4, w = 2): Box => ({ x, z, th, len, w })

// In the last case only an axis of the second box parts them: along it the centres are 3.39 m
// apart, and the boxes together reach 3.12 m.
it.each([
  ['behind each other', box(0, 0), box(0, 4), false],
  ['beside each other', box(0, 0), box(2, 0), false],
  ['corner to corner', box(0, 0), box(2, 4), false],
  ['a little deeper', box(0, 0), box(0, 3.99), true],
  ['crossing without a corner inside the other', box(0, 0), box(0, 0, Math.PI / 2), true],
  ['a corner beside a slanted side', box(0, 0), box(2.4, 2.4, Math.PI / 4), false],
])('two that are %s', (_, a, b, overlap) => {
  expect(boxOverlap(a, b)).toBe(overlap)
})

it('the depth of an overlap is the same from anywhere, and the way out leads out', () => {
  const R = rng(1)
  const any = (): Box => box(R() * 6, R() * 6, R() * 7, 1 + 9 * R(), 0.3 + 2 * R())
  // Each call copies the shared result into the object it is given, so three objects keep three
  // results to compare.
  const [one, other, moved]: Overlap[] = [1, 2, 3].map(() => ({ depth: 0, x: 0, z: 0 }))
  let overlaps = 0
  for (let i = 0; i < 2000; i++) {
    const [a, b] = [any(), any()]
    const turn = R() * 7
    const [s, c] = [Math.sin(turn), Math.cos(turn)]
    const elsewhere = (it: Box): Box => ({
      ...it,
      x: 50 + it.x * c - it.z * s,
      z: it.x * s + it.z * c,
      th: it.th + turn,
    })
    const overlap = boxOverlap(a, b, one)
    expect(boxOverlap(b, a, other)).toBe(overlap)
    expect(boxOverlap(elsewhere(a), elsewhere(b), moved)).toBe(overlap)
    if (!overlap) continue
    overlaps++
    expect(other!.depth).toBeCloseTo(one!.depth, 9)
    expect(moved!.depth).toBeCloseTo(one!.depth, 9)
    const out = (by: number): Box => ({ ...a, x: a.x + one!.x * by, z: a.z + one!.z * by })
    expect(boxOverlap(out(one!.depth + 1e-6), b)).toBe(false)
    expect(boxOverlap(out(one!.depth * 0.9), b)).toBe(true)
  }
  // Pairs that lie apart skip the depth checks, so enough of the 2000 have to overlap for the test
  // to mean anything.
  expect(overlaps).toBeGreaterThan(300)
})

it('a car may back out of what it touches, but neither deeper in nor through', () => {
  // The wall stands ahead, and the car's nose is 0.5 m in it.
  const wall = box(0, -2, 0, 1, 10)
  const at = (z: number) => ({ x: 0, z, th: 0 })
  const leaves = (from: number, to: number) => leavingContact(at(from), at(to), wall, null, 10)
  expect(leaves(0, 1)).toBe(true)
  expect(leaves(0, 0.2)).toBe(true)
  expect(leaves(0, -0.1)).toBe(false)
  // The car ends clear beyond the wall, but the first of the ten steps, 0.9 m, already puts it 1.4
  // m deep.
  expect(leaves(0, -9)).toBe(false)
  expect(leaves(3, 1)).toBe(false)

  const others = [{ box: wall }, { box: box(0, 4) }]
  const move = (from: number, to: number, ignore?: (typeof others)[0]) =>
    noWorseOverlap(taxiBox(at(from)), taxiBox(at(to)), others, ignore)
  expect(move(0, -0.2)).toBe(false)
  // This leads away from the wall, yet takes the rear from 0.6 to 0.7 m into the box behind.
  expect(move(0, 0.1)).toBe(false)
  expect(move(0, 0.1, others[1])).toBe(true)
})
