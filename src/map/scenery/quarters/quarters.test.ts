/*
 * Builds the whole map network once and lays out its streets through the same calls as the layout
 * code, then checks what came out: which quarter a street belongs to, which buildings, signs and
 * poles it holds, and the clearances between them. The city-wide tests share one memoised list of
 * streets, so they must not change the objects in it. Other tests lay out small scratch roads or
 * hand-made buildings, where exact numbers can be expected. The last ones compare the sign tables
 * with the picture sheets and the lettering.
 */
import { describe, expect, test } from 'vitest'
import { once } from '../../../core/memo'
import { rng } from '../../../core/random'
import { whole } from '../../../core/sliced'
import { cellOf } from '../../../render/look/sheet'
import { BOX_INK, SIGN_SHEET } from '../../../render/map-pictures/sign-cells'
import { STORE_SHEET } from '../../../render/map-pictures/storefront-cells'
import { SHOPS } from '../../../world/names'
import type { RoadsideObject } from '../../../world/roadside-objects'
import { type Building, hasSigns, type Signage } from '../../../world/street/building-record'
import { textKey } from '../../../world/street/shop-look'
import { network } from '../../network/build'
import { CARRIAGE } from '../../network/measures'
import type { MapEdge } from '../../network/types'
import { NOWHERE, scratch } from '../../road/scratch'
import { runAlong } from '../../road/traversal'
import { emptyLayout, objectsOf } from '../items'
import { copies, removeObjects } from '../placing'
import { signTexts } from '../sign-texts'
import { streetLayout } from '../street-layout'
import { createDressing, deck } from './dressing'
import { HOODS } from './neighbourhoods'
import { along, cutBox } from './sign-fitting'
import { FLAG_OF, LBOX, NOREN_OF, SIGNS, type SignSet } from './sign-tables'
import { STORE_OF, storeOf, textStyles } from './storefronts'
import { busyOf, hoodFor } from './streets'

const map = network()

/**
 * Each call lays the edge out afresh, so a second call gives an untouched copy to compare with.
 * The count of 5 m steps is rounded up to cover a last partial one: 101 m takes 21.
 */
function itemsOf(edge: MapEdge) {
  const out = emptyLayout()
  whole(streetLayout(out, edge, 0, Math.ceil(edge.len / 5)))
  return out.items
}

/** Every street of the home city, with what stands in it. */
const city = once(() =>
  map.edges.flatMap(edge => {
    const hood = edge.kind === 'street' && hoodFor(edge)
    return hood ? { edge, hood, objects: itemsOf(edge).map(({ o }) => o) } : []
  }),
)

const buildings = (objects: RoadsideObject[]): Building[] => objects.filter(o => o.t === 'box')

describe('the quarters', () => {
  test('all have streets, and the other cities have none of them', () => {
    // Equality works both ways: a quarter that no street belongs to fails as well.
    expect(new Set(city().map(({ hood }) => hood))).toEqual(new Set(HOODS))
    const abroad = map.edge('hz-r1c1-hz-r2c1')!
    expect(hoodFor(abroad)).toBeNull()
    expect(itemsOf(abroad).filter(({ o }) => 'hz' in o || o.t === 'upole')).toEqual([])
    const road = map.edges.find(({ kind, a }) => kind === 'corridor' && map.node(a)!.city === 'linchuan')!
    // A corridor belongs to a quarter only when asked about its end in the city, here a.
    expect([hoodFor(road), hoodFor(road, 'b'), hoodFor(road, 'a')].map(Boolean)).toEqual([false, false, true])
  })

  // The ids must be in alphabetical order, as the found ones are sorted. A quarter that loses its
  // feature fails just like one that gains it.
  test.each<[string, (b: Building) => unknown, string[]]>([
    ['works', b => b.form === 'factory', ['nanzhan', 'xijiao']],
    ['red brick', b => b.fac === 'brick', ['xijiao', 'xuefu']],
    ['towers that stand back', b => b.tier, ['hedong', 'zhongshan']],
    ['roof gardens', b => b.top === 'garden', ['gaoxin']],
    ['door curtains', b => b.sgn?.noren, ['beizhan', 'gulou', 'nanhu', 'nanzhan']],
  ])('%s are found only where they belong', (_, has, ids) => {
    const found = city().filter(({ objects }) => buildings(objects).some(has))
    expect([...new Set(found.map(({ hood }) => hood.id))].sort()).toEqual(ids)
  })

  test('keep their signs on their buildings and clear of each other, and none before a factory', () => {
    for (const { edge, hood, objects } of city()) {
      // A street's factor stays within 0.85 to 1.25 of its quarter's, so 1.53 to 2.25 for a
      // quarter of 1.8. The last digit is slack for floating point.
      expect(Math.abs(busyOf(edge, hood) / SIGNS[hood.id].busy - 1.05)).toBeLessThanOrEqual(0.2001)
      // This looks for the key and not its value: a set without poles must leave `wires` out,
      // since `wires: false` would count as having them.
      expect(objects.some(o => o.t === 'upole')).toBe('wires' in SIGNS[hood.id])
      for (const b of buildings(objects)) {
        const blades = objects.flatMap(o =>
          o.t === 'blade' && o.side === b.side && o.z > b.z0 && o.z < b.z1 ? o.z : [],
        )
        const { stack, face, face2, bill } = b.sgn ?? {}
        if (b.form === 'factory') expect([b.sign, b.sgn, blades]).toEqual([undefined, undefined, []])
        // dressSigns clears both when it hangs a billboard, because the board takes their place on
        // the roof.
        if (bill) expect(b.top || b.roof).toBe(false)
        // A building 8 m high gets at most three boxes, since 2.6 / 0.72 rounds down to 3, and
        // they end at 6.86 m.
        if (stack) expect(4.7 + 0.72 * stack.n.length).toBeLessThan(b.h)
        if (face && face2) expect(along(b, face2.f) - along(b, face.f)).toBeGreaterThan(face.w)
        for (const { f, w, h, y0 } of [face ?? [], face2 ?? []].flat()) {
          const others = [b.z0, b.z1, ...blades, ...(stack ? [along(b, stack.f)] : [])]
          // The gaps kept when hanging are wider than 0.6 m, because the shares are then rounded
          // to hundredths: in a 20 m building that alone can move an advert by 0.1 m.
          expect(Math.min(...others.map(z => Math.abs(z - along(b, f))))).toBeGreaterThan(w / 2 + 0.6)
          // The top is kept 1.2 m below the building's; 1.19 lets the rounding of the height to
          // centimetres pass.
          expect(h >= 5.5 && y0 + h < b.h - 1.19).toBe(true)
        }
      }
    }
  })

  test('move no house, name or tree when the chances of signs change', () => {
    const street = (set: SignSet) => {
      const w = scratch(NOWHERE, '', 7, 5, 1)
      // The signs draw from a generator of their own. If they shared `w.r`, one draw more or less
      // would shift all that is drawn after it.
      w.hood = createDressing(HOODS[2], w.r, { set, rg: rng(6), busy: 2 })
      for (let k = 0; k < 80; k++) w.add(0, 0, 0)
      w.street(0, 80)
      const objects = objectsOf(w).filter(o => ['box', 'tree', 'blade'].includes(o.t))
      // A billboard clears its roof.
      return { signs: buildings(objects).map(b => b.sgn), rest: objects.map(o => ({ ...o, sgn: 0, top: 0, roof: 0 })) }
    }
    // A chance of 0 makes no draw at all, while 0.01 draws but seldom holds, so the two streets
    // use up their sign numbers differently.
    const [busy, quiet] = [street(SIGNS.beizhan), street({ ...SIGNS.beizhan, stack: 0, face: 0.01 })]
    // Without a difference here the next line would prove nothing.
    expect(quiet.signs).not.toEqual(busy.signs)
    expect(quiet.rest).toEqual(busy.rest)
  })

  test('deal every name once in a round, and none twice in a row', () => {
    const dealt = Array.from({ length: 90 }, deck(['a', 'b', 'c'], rng(1))).join('')
    // This also covers the seam between two rounds, where the last name of one could open the
    // next.
    expect(dealt).not.toMatch(/(.)\1/)
    for (const round of dealt.match(/.../g)!) expect(new Set(round).size).toBe(3)
  })
})

describe('signs', () => {
  test('hang at the same places from both directions, and the layout keeps its own', () => {
    const { edge } = city().find(({ hood }) => hood.id === 'beizhan')!
    const items = itemsOf(edge)
    const hung = (fwd: boolean) => {
      const run = runAlong(edge, fwd)
      const objects = copies({ run, i0: 0, n: 0, s0: 0, off: CARRIAGE }, items, () => true)
      return objects.filter(hasSigns).flatMap(b => {
        const { stack, flags, noren, face, face2, wall } = b.sgn
        // A wall sign's end, -1 or 1, becomes the share 0 or 1. The `??` keeps that 0, which `||`
        // would drop.
        const shares = [stack?.f, flags?.f, noren?.f, face?.f, face2?.f, wall && (1 + wall.e) / 2].flatMap(f => f ?? [])
        // Backward positions count from the other end: on a 200 m edge, 170 is 30 seen forwards.
        return shares.map(f => (fwd ? along(b, f) : run.len - along(b, f)))
      })
    }
    const [back, there] = [hung(false), hung(true)]
    expect(there.length).toBeGreaterThan(10)
    // A precision of 0 allows less than half a metre. The lists are compared in order, so both
    // directions must yield the buildings in the same sequence.
    expect(back).toEqual(there.map(z => expect.closeTo(z, 0)))
    // Turning the signs round must work on copies, as the layout's records serve both directions.
    expect(items).toEqual(itemsOf(edge))
  })

  const face = { k: 'fac-tea', f: 0.3, y0: 6, h: 12, w: 8 }
  const all: Signage = {
    awning: 0,
    stack: { f: 0.9, n: ['ktv'] },
    flags: { k: 'new', f: [0.25, 0.7] },
    noren: { k: 'fu', f: 0.55 },
    bill: 'soda',
    wall: { k: 'milk', e: 1 },
    face,
    face2: { ...face, f: 0.75 },
  }
  // The whole building runs from 100 to 120, so its advert is centred at 106. Cut at 107.6, 6 m
  // remain between the margins: the advert shrinks by 0.75 to 6 by 9. Cut to 103 to 108, it would
  // be 5.1 m high, under the least 5.5, and goes.
  test.each<[string, Partial<Building>, Signage]>([
    [
      'the longer front piece',
      { z1: 112 },
      { flags: { k: 'new', f: [0.417] }, bill: 'soda', face: { ...face, f: 0.5 } },
    ],
    ['the back piece', { z0: 112 }, { stack: { f: 0.75, n: ['ktv'] }, flags: { k: 'new', f: [0.25] }, wall: all.wall }],
    [
      'one that shrinks its advert',
      { z1: 107.6 },
      { flags: { k: 'new', f: [0.658] }, face: { ...face, f: 0.5, w: 6, h: 9 } },
    ],
    ['one too short for it', { z0: 103, z1: 108 }, { flags: { k: 'new', f: [0.4] } }],
    ['the middle', { z0: 109, z1: 113 }, { noren: { k: 'fu', f: 0.5 }, bill: 'soda' }],
  ])('of a cut building: %s', (_, patch, signs) => {
    const box = { z0: 100, z1: 120, sgn: structuredClone(all) } as Building
    // The awning stays on every piece; its 0 is a colouring and not a missing one.
    expect(cutBox(box, patch).sgn).toEqual({ awning: 0, ...signs })
    expect(box.sgn).toEqual(all)
  })

  test('have a cell for every kind that can be asked for, and every name has its lettering', () => {
    const keys = (family: string, kinds: readonly (string | undefined)[] = []) => kinds.map(kind => `${family}-${kind}`)
    const asked = Object.values<SignSet>(SIGNS).flatMap(set => [
      ...keys('box', set.stacks),
      ...keys('flag', [...set.flags, ...Object.values(FLAG_OF)]),
      ...keys('noren', [...(set.norens ?? []), ...Object.values(NOREN_OF)]),
      ...keys('bb', set.bills),
      ...keys('fac', set.faces),
    ])
    // Equal sets also mean that the sheet holds no cell that nobody asks for.
    expect(new Set(asked)).toEqual(new Set(Object.keys(SIGN_SHEET.places)))
    // The order of the keys counts here too.
    expect(Object.keys(BOX_INK)).toEqual(Object.keys(LBOX))

    const names = [...SHOPS, ...HOODS.flatMap(({ shops }) => shops)]
    expect(names.filter(name => !STORE_OF[name])).toEqual([])
    expect(SHOPS).toEqual(expect.arrayContaining(HOODS.flatMap(({ blades }) => blades)))
    const looks = [...names, 'KTV'].map(storeOf)
    expect(looks.at(-1)).toMatchObject({ in: 'market', en: '' })
    expect(
      looks.filter(look => !cellOf(STORE_SHEET, `in-${look.in}`) || !cellOf(STORE_SHEET, `board-${look.board}`)),
    ).toEqual([])

    const styles = textStyles()
    const written = [...names, ...looks.flatMap(({ en }) => en || []), ...Object.values(LBOX)]
    const malls = HOODS.flatMap(({ malls = [] }) => malls)
    expect(signTexts()).toEqual(expect.arrayContaining([...written.map(text => textKey(text, styles)), ...malls]))
    expect(['宾馆', 'HOTEL', '棋牌室'].map(text => styles[textKey(text, styles)])).toEqual(['serif', 'en', undefined])
  })
})

test('no wire leads to a pole that has made way', () => {
  const w = scratch(NOWHERE, '', 7, 5, 1)
  for (let k = 0; k < 20; k++) w.add(0, 0, 0)
  for (const u of [-13, 6]) for (const z of [10, 40, 70]) w.at({ t: 'upole', z, u, h: 9, z2: z < 70 ? z + 30 : null })
  removeObjects(w, 60, 80, o => o.t === 'upole' && o.u > 0)
  // Poles come out by position, both sides mixed. The one at 70 with positive u is gone, so its
  // neighbour at 40 has null, while the other side still leads to 70.
  expect(objectsOf(w).flatMap(o => (o.t === 'upole' ? [o.z2] : []))).toEqual([40, 40, 70, null, null])
})
