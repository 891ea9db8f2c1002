// The buildings and trees of a destination. No chance is drawn: a place looks the same wherever it is built.
import { strHash } from '../../core/hash'
import { C } from '../constants'
import type { BoxObject, RoadsideKinds, VenueBlock, VenueObject } from '../roadside-objects'
import { type VenueKind, venueCampus, venueLabel } from './kinds'

/** m, the outer edge of the right sidewalk: buildings are measured from it */
export const EDGE = C.HALF + C.WALK

export type VenueTree = RoadsideKinds['tree'] & { venue: string }

export interface VenueParts {
  boxes: BoxObject[]
  decor: (VenueTree | VenueObject)[]
  z0: number
  z1: number
}

/** Everything is set back from the road's position `a` to `b`, around the entrance at `z`. */
interface Site {
  a: number
  b: number
  z: number
  hash: number
}

interface Block {
  st: string
  from: number
  to: number
  /** m from the sidewalk's outer edge, depth, height */
  u: number
  d: number
  h: number
  /** `sc`: colour of the shop sign */
  more?: Partial<BoxObject>
}

interface Plan {
  blocks: Block[]
  /** positions in the list */
  main?: number
  tower?: number
}

const block = (
  st: string,
  [from, to]: readonly [number, number],
  u: number,
  d: number,
  h: number,
  more?: Block['more'],
): Block => ({ st, from, to, u, d, h, more })

/** m between the railings at the gate, half */
const GATE = 5

const railings = ({ a, b, z }: Site): Block[] => [
  block('rail', [a, z - GATE], 0.4, 0.12, 1.7, { L: 2 }),
  block('rail', [z + GATE, b], 0.4, 0.12, 1.7, { L: 2 }),
]

const inset = ({ a, b }: Site, m: number): [number, number] => [a + m, b - m]

const PLANS: Record<VenueKind, (site: Site) => Plan> = {
  hospital: s => ({
    blocks: [
      block('podium', inset(s, 1), 2.5, 24, 13, { col: 15, sc: 0 }),
      block('office', inset(s, 6), 10, 16, 36, { col: 15 }),
    ],
    main: 0,
    tower: 1,
  }),
  school: s => ({
    blocks: [...railings(s), block('resi', inset(s, 3), 12, 15, 17.4, { col: 5, gf: 1.2 })],
    main: 2,
  }),
  station: s => ({ blocks: [block('mall', inset(s, 1), 4, 38, 19, { col: 15, sc: 1 })], main: 0 }),
  airport: () => ({ blocks: [] }),
  rail: () => ({ blocks: [] }),
  metro: s => ({ blocks: [block('office', inset(s, 2), 7, 16, 48, { col: 12 })], main: 0, tower: 0 }),
  mall: s => ({
    blocks: [block('mall', inset(s, 1), 1.5, 34, 24, { col: s.hash % 2 ? 2 : 5, sc: s.hash % 6 })],
    main: 0,
  }),
  market: s => ({ blocks: [block('mall', inset(s, 1), 3, 30, 11, { col: 7, sc: s.hash % 6 })], main: 0 }),
  office: s => ({
    blocks: [
      block('podium', inset(s, 1), 1, 20, 10, { col: 12, sc: s.hash % 6 }),
      block('office', inset(s, 5), 5, 15, 72, { col: 13, crown: true }),
    ],
    main: 0,
    tower: 1,
  }),
  hotel: s => ({
    blocks: [
      block('podium', inset(s, 1), 3, 20, 7, { col: 5, sc: 2 }),
      block('office', inset(s, 4), 6, 16, 48, { col: 5 }),
    ],
    main: 0,
    tower: 1,
  }),
  stadium: s => ({ blocks: [block('mall', inset(s, 1), 4, 40, 14, { col: 15, sc: 3 })], main: 0 }),
  resi: s => ({
    blocks: [...railings(s), block('resi', inset(s, 2), 8, 15, 56.4, { col: s.hash % 8, gf: 1.2, roof: true })],
    tower: 2,
  }),
  park: () => ({ blocks: [] }),
  old: ({ a, b, z }) => ({
    blocks: [
      block('old', [a, z - 4], 0, 11, 7.1, { col: 8, lan: true }),
      block('old', [z + 4, b], 0, 11, 10.4, { col: 9, lan: true }),
    ],
  }),
  site: s => ({
    blocks: [block('fence', inset(s, 0), 0.3, 0.15, 2.6), block('frame', inset(s, 3), 7, 16, 34, { col: 1 })],
  }),
  port: s => ({ blocks: [block('podium', inset(s, 1), 3, 24, 9, { col: 1, sc: 1 })], main: 0 }),
  factory: s => ({ blocks: [block('podium', inset(s, 1), 3, 24, 10, { col: 4, sc: 5 })], main: 0 }),
  shop: s => ({
    blocks: [block('shop', inset(s, 1), 0.3, 14, 14.6, { col: s.hash % 8, sc: s.hash % 6 })],
    main: 0,
  }),
}

/** The airport's terminal is drawn as a whole, and only needs its place. */
const terminal = ({ a, b, z }: Site): VenueBlock => ({
  z0: Math.max(a + 6, z - 42),
  z1: Math.min(b - 6, z + 36),
  u0: EDGE + 17,
  d: 46,
  h: 13,
})

/** m between trees, and from the entrance, which stays in view */
const TREE_STEP = 9
const ENTRANCE = 12

function treesOf({ a, b, z, hash }: Site, venue: string, sides: readonly (-1 | 1)[]): VenueTree[] {
  const trees: VenueTree[] = []
  for (let j = 0; a + 4 + TREE_STEP * j < b - 3; j++) {
    const at = a + 4 + TREE_STEP * j
    if (Math.abs(at - z) < ENTRANCE) continue
    const look = { k: ((hash >>> (j % 12)) % 8) / 8, sp: j % 2, big: 1.6 + (j % 3) * 0.25, L: 1 }
    for (const side of sides) trees.push({ t: 'tree', z: at, u: side * (EDGE + 5 + (j % 3) * 4), ...look, venue })
  }
  return trees
}

/** What is to be built from `z0` to `z1` for people who get out at `z`. */
export function venueParts(kind: VenueKind, name: string, z: number, id: string, z0: number, z1: number): VenueParts {
  const hash = strHash(name) >>> 0
  const site: Site = { a: z0, b: z1, z, hash }
  const { blocks, main, tower } = PLANS[kind](site)
  const boxes = blocks.map(
    ({ st, from, to, u, d, h, more }): BoxObject => ({
      t: 'box',
      st,
      side: 1,
      z0: from,
      z1: to,
      z: from,
      u0: EDGE + u,
      d,
      h0: 0,
      h,
      L: 1,
      seed: hash,
      col: 0,
      ...more,
      venue: id,
    }),
  )
  const campus = venueCampus(kind, name)
  const trees = campus || kind === 'park' ? treesOf(site, id, campus ? [1, -1] : [1]) : []
  const place = (i?: number) => (i === undefined ? null : boxes[i])
  const venue: VenueObject = {
    t: 'venue',
    kind,
    name,
    label: venueLabel(name, kind),
    side: 1,
    z0,
    z1,
    z: z0,
    dz: z,
    sc: hash % 6,
    main: kind === 'airport' ? terminal(site) : place(main),
    tower: place(tower),
    campus,
    trees,
    venue: id,
  }
  return { boxes, decor: [...trees, venue], z0, z1 }
}
