// A quarter's hand on one street: colours, shapes, names and trees. These draw from the street's own stream, between the
// draws of its cells; signs and poles have a stream of their own, so that they move no house.
import { clamp } from '../../../core/math'
import { between, pick, type Random } from '../../../core/random'
import type { Hood } from '../../../world/districts'
import type { RoadsideKinds, RoadsideObject } from '../../../world/roadside-objects'
import type { Building } from '../../../world/street/building-record'
import { ROW } from '../../../world/street/placing'
import { type Neighbourhood, VARIANT, type Variant, type VariantWeights } from './neighbourhoods'
import { wirePole } from './poles'
import { dressSigns, type SignStreet } from './shop-signs'

const DRESSED = ['shop', 'resi', 'office', 'old', 'podium', 'mall']
const VARIED = ['shop', 'resi', 'office']

export interface Dressing extends Hood {
  /** what the quarter does without: it stays in the scratch world, and out of the layout */
  off: ReadonlySet<RoadsideObject>
}

const isDressed = (o: RoadsideObject): o is Building => o.t === 'box' && DRESSED.includes(o.st)

/** @param r the stream of the world that is dressed */
export function createDressing(hood: Neighbourhood, r: Random, signs: SignStreet): Dressing {
  const off = new Set<RoadsideObject>()
  const [shop, blade] = [deck(hood.shops, r), deck(hood.blades, r)]
  const mall = hood.malls && deck(hood.malls, r)

  /** True for a building that takes no shop signs. */
  function dressBox(b: Building): boolean {
    b.hz = 1
    const colours = hood.pal[b.st]
    if (colours) b.col = pick(r, colours)
    if (b.st === 'old' && hood.lan) b.lan = r() < hood.lan
    if (b.st === 'mall' && mall) b.name = mall()
    const isPlain = VARIED.includes(b.st) && vary(b, hood, r)
    if (b.shop !== undefined) b.sign = shop()
    return isPlain
  }

  function dressTree(tree: RoadsideKinds['tree']): void {
    const { sp, big, keep } = hood.tree
    if (tree.L === ROW.pit && keep < 1 && r() >= keep) {
      off.add(tree)
      return
    }
    tree.sp = r() < sp ? 1 : 0
    if (big) tree.big = (tree.big ?? 1) * between(r, big)
  }

  return {
    F: hood.F,
    B: hood.B,
    S: hood.S,
    off,
    dress(world, cell) {
      // A building is made before its blade.
      let isPlain = false
      for (const o of cell.made) {
        if (isDressed(o)) isPlain = dressBox(o) || isPlain
        else if (o.t === 'tree') dressTree(o)
        else if (o.t === 'blade' && o.sc >= 0) {
          if (isPlain) off.add(o)
          else Object.assign(o, { text: blade(), hz: 1 })
        }
      }
      const around = cell.made.filter(o => !off.has(o))
      for (const b of around.filter(isDressed)) if (!b.back) dressSigns(b, around, signs)
      if (signs.set.wires) wirePole(world, cell, signs.rg)
    },
  }
}

/** Deals every name once before any comes again, and none twice in a row. */
export function deck(names: readonly string[], r: Random): () => string {
  let cards: string[] = []
  let last: string | undefined
  const swap = (i: number, j: number): void => {
    ;[cards[i], cards[j]] = [cards[j], cards[i]]
  }
  return () => {
    if (!cards.length) {
      cards = [...names]
      for (let i = cards.length - 1; i > 0; i--) swap(i, Math.floor(r() * (i + 1)))
      if (cards.at(-1) === last) swap(0, cards.length - 1)
    }
    last = cards.pop()!
    return last
  }
}

function pickVariant(weights: VariantWeights, r: Random): Variant {
  const list = Object.entries(weights)
  let left = r() * list.reduce((sum, [, weight]) => sum + weight, 0)
  const isHit = ([, weight]: [string, number]): boolean => {
    left -= weight
    return left < 0
  }
  const [name] = list.find(isHit) ?? list.at(-1)!
  return VARIANT[name as keyof typeof VARIANT]
}

/** Gives a building one of the quarter's shapes and something for its roof. True when it has lost its shop. */
function vary(b: Building, hood: Neighbourhood, r: Random): boolean {
  const weights = hood.vary[b.back ? (b.st === 'office' ? 'backOffice' : 'backResi') : b.st]
  const { fac, form, rc = 0, fl, h, low, tier, top, chim, noShop = false } = weights ? pickVariant(weights, r) : {}
  if (fac) b.fac = fac
  if (form) Object.assign(b, { form, rc, roof: false })
  if (fl) {
    const floors = fl[0] + Math.floor(r() * (fl[1] - fl[0] + 1))
    b.h = b.st === 'shop' ? 4.2 + 3.2 * floors + 0.8 : (b.gf ?? 1.2) + 3 * floors + 1.2
  }
  if (h) b.h = between(r, h)
  if (low) b.crown = false
  if (tier) setBack(b, r)
  if (top) b.top = top
  if (chim && r() < chim) b.chim = 1
  if (noShop) delete b.shop
  if (!b.top && !b.form && !b.tier && b.st !== 'office' && r() < hood.tops) b.top = r() < 0.5 ? 'tank' : 'ac'
  if (b.top) b.roof = false
  return noShop
}

/** A tower that is too low or too shallow for it stays a plain block. */
function setBack(b: Building, r: Random): void {
  const at = Math.round(b.h * (0.42 + 0.2 * r()))
  const x = 3 + 2 * r()
  if (at < 14 || b.d - x < 8) return
  b.tier = { at, x, z: clamp((b.z1 - b.z0 - 6) / 2, 0, 1.6) }
  b.crown = r() < 0.5
}
