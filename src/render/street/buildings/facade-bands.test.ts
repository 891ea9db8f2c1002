/*
 * Tests how a facade is divided by height and how its windows are lit. `bandsOf` turns a building
 * record into a stack of painted bands, and `shell` draws such a stack into buffers, whose texture
 * coordinates are then read back. Random records come from fixed seeds, so a failure repeats.
 */
import { expect, test } from 'vitest'
import { rng } from '../../../core/random'
import type { Building } from '../../../world/street/building-record'
import { Buf, ID } from '../../geometry'
import { LIGHTS } from '../../look/atlases/window-lights'
import { colors } from '../../look/colors'
import type { Chunk } from '../chunk'
import { SHOPC } from '../palettes'
import { bandsOf, shell } from './facade-bands'

const KINDS = ['shop', 'resi', 'old', 'office', 'podium', 'mall', 'mart', 'frame', 'unknown']

const house = (st: string, h: number, more: Partial<Building> = {}): Building =>
  ({ t: 'box', st, side: 1, z: 0, z0: 0, z1: 14, u0: 10, d: 12, h0: 0, h, seed: 0, col: 0, ...more }) as Building

test('the bands of any building cover it once, from below the ground to its top', () => {
  const random = rng(7)
  for (let i = 0; i < 3000; i++) {
    // Squaring the random number favours low buildings, where bands have to be shortened or left
    // out; heights lie between 1 and 41 m.
    const b = house(KINDS[i % KINDS.length], 1 + 40 * random() ** 2, {
      seed: Math.floor(random() * 2 ** 32),
      shop: random() < 0.5 ? 3 : undefined,
      gf: random() < 0.5 ? 4.2 : undefined,
      form: random() < 0.2 ? 'factory' : undefined,
    })
    let top = -3
    for (const { from, to } of bandsOf(b)) {
      // Exact equality is meant: each band has to start at the very number where the last one
      // ended, since even a rounding difference would count as a gap or an overlap.
      expect(from).toBe(top)
      expect(to).toBeGreaterThan(from)
      top = to
    }
    expect(top).toBe(b.h)
  }
})

test.each([
  [
    'a low mall loses its upper glass',
    house('mall', 12),
    '0.3 wall, 5 glass, 5.5 wall, 9.8 sign, 10.1 wall, 10.5 wall, 12 wall',
  ],
  ['a low shop keeps its parapet', house('shop', 5), '0.25 wall, 3.05 glass, 3.15 wall, 4.05 sign, 4.2 wall, 5 wall'],
  ['a flat strip has no windows', house('resi', 2.7), '1.2 wall, 1.5 wall, 2.7 wall'],
  [
    'flats over a shop begin at 4 m',
    house('resi', 8.2, { shop: 1 }),
    '0.25 wall, 3.05 glass, 3.15 wall, 4 sign, 7 resi, 8.2 wall',
  ],
  ['a factory has no shop', house('shop', 9, { shop: 1, form: 'factory' }), '0.4 wall, 1.6 wall, 7.6 factory, 9 wall'],
])('%s', (_, b, expected) => {
  // Window styles are strings and keep their name. Colours are compared by identity, so only the
  // shared glass and the first shop colour are told apart from plain wall. Each entry gives a
  // band's upper edge; the lowest band starts at -3.
  const name = (paint: unknown) =>
    typeof paint === 'string' ? paint : paint === colors.glass ? 'glass' : paint === SHOPC[0] ? 'sign' : 'wall'
  expect(
    bandsOf(b)
      .map(({ to, paint }) => `${Number(to.toFixed(2))} ${name(paint)}`)
      .join(', '),
  ).toBe(expected)
})

const { open, towers, width, late, shops } = LIGHTS

test.each([
  ['homes', house('resi', 100), [0, open], [0, late]],
  ['a tower', house('office', 145), [towers, width], [0, late]],
  ['a building site', house('frame', 45), [open, towers], [0, late]],
  ['a mall', house('mall', 26), [0, open], [late, shops]],
] as const)('%s of any seed: all panes are lit by their own part of the table', (_, b, across, up) => {
  const random = rng(3)
  for (let i = 0; i < 200; i++) {
    const F = new Buf('f')
    // A chunk with two buffers and an empty world is enough here. The ground plan is passed in
    // directly, 50 m long and 30 m deep, whatever the record's own measures say.
    const chunk = { B: new Buf('b'), F, world: {} } as unknown as Chunk
    const seed = Math.floor(random() * 2 ** 32)
    shell(chunk, { ...b, seed }, { F: ID, L2: 25, xi: 10, xo: 40, s: 1 }, bandsOf(b), true)
    for (let k = 0; k < F.nv; k++) {
      // One unit of texture holds four panes, so 0.25 across is one bay. Corners lie on the edges
      // between panes, which is why both limits are inclusive.
      const [bay, storey] = [4 * F.uv![2 * k], 4 * F.uv![2 * k + 1]]
      // shop windows have a storey of their own
      if (storey < 0) continue
      expect(bay >= across[0] && bay <= across[1] && storey >= up[0] && storey <= up[1]).toBe(true)
    }
  }
})
