// Hangs a building's signs. A chance is drawn only where all before it held: the order of the conditions is the street's look.
import { pick, type Random } from '../../../core/random'
import { SHOPS } from '../../../world/names'
import { endOf, type RoadsideObject, startOf } from '../../../world/roadside-objects'
import type { Building, Signage } from '../../../world/street/building-record'
import { along, cutDown, FACE, rounded, shareAt } from './sign-fitting'
import { AWNINGS, FLAG_OF, NOREN_OF, type SignSet } from './sign-tables'

/** What the signs of one street are drawn from. */
export interface SignStreet {
  set: SignSet
  rg: Random
  /** the factor on the chances of light boxes and adverts */
  busy: number
}

/** A building, and what its signs must keep away from. */
interface Site extends SignStreet {
  b: Building
  /** road positions */
  blades: readonly number[]
  obstacles: readonly RoadsideObject[]
}

/** m that an advert's frame takes on each side */
const FRAME = 0.25
/** m: the tallest building that carries an advert on its face or roof */
const TALLEST = 45

const isLucky = ({ rg, busy }: Site, chance?: number): boolean => !!chance && rg() < Math.min(0.92, chance * busy)

const isOverShops = ({ st, gf = 0 }: Building): boolean => st === 'resi' && gf > 4

const isRowOfShops = (b: Building): boolean =>
  (b.st === 'shop' && b.form !== 'factory') || b.st === 'podium' || isOverShops(b)

const isObstacle = (o: RoadsideObject): boolean =>
  o.t === 'bikes' || (o.t === 'box' && (o.st === 'shelter' || o.st === 'kiosk'))

/** @param around all that stands in the building's cell */
export function dressSigns(b: Building, around: readonly RoadsideObject[], street: SignStreet): void {
  const blades = around.flatMap(o => (o.t === 'blade' ? o.z : []))
  const site: Site = { ...street, b, blades, obstacles: around.filter(isObstacle) }
  const stacked = lightBoxes(site)
  const signs = { ...stacked, ...atDoor(site), ...onFacade(site, stacked.stack?.f), ...upHigh(site) }
  if (Object.keys(signs).length) b.sgn = signs
  if (!signs.bill) return
  delete b.top
  b.roof = false
}

function lightBoxes(site: Site): Signage {
  const { b, set, rg, blades } = site
  if (!isRowOfShops(b) || !isLucky(site, set.stack)) return {}
  const most = Math.min(5, Math.floor((b.h - 5.4) / 0.72))
  if (most < 3) return {}
  const left = [...set.stacks!]
  const length = Math.min(3 + Math.floor(rg() * (most - 2)), left.length)
  const n = Array.from({ length }, () => left.splice(Math.floor(rg() * left.length), 1)[0])
  const f = (rg() < 0.5 ? [0.1, 0.9] : [0.9, 0.1]).find(f => blades.every(z => Math.abs(z - along(b, f)) >= 2.5))
  return f && length >= 3 ? { stack: { f, n } } : {}
}

/** Flags, a curtain and an awning. */
function atDoor({ b, set, rg, blades, obstacles }: Site): Signage {
  const isOld = b.st === 'old'
  if (!(isRowOfShops(b) || (isOld && b.shop !== undefined)) || b.z1 - b.z0 <= 5) return {}
  const name = b.sign ?? SHOPS[b.shop ?? -1] ?? ''
  const preferring = (own: string | undefined, chance: number, kinds: readonly string[]): string =>
    own && rg() < chance ? own : pick(rg, kinds)
  const signs: Signage = {}
  if (rg() < set.flag) {
    const k = preferring(FLAG_OF[name], 0.75, set.flags)
    const length = rg() < 0.4 ? 3 : 2
    const isFree = (z: number): boolean => obstacles.every(o => z <= startOf(o) - 1.2 || z >= endOf(o) + 1.2)
    const spots = Array.from({ length }, (_, i) => 0.18 + (0.64 * (i + 0.5)) / length + (rg() - 0.5) * 0.08)
    const f = spots.filter(f => isFree(along(b, f)))
    if (f.length) signs.flags = { k, f }
  }
  if (set.noren && (isOld || b.h < 13) && rg() < set.noren)
    signs.noren = { k: preferring(NOREN_OF[name], 0.8, set.norens!), f: 0.35 + 0.3 * rg() }
  if (!isOld && !blades.length && rg() < set.awn) signs.awning = Math.floor(AWNINGS * rg())
  return signs
}

function takesAdvert(b: Building): boolean {
  const isLowBlock = (b.st === 'office' || isOverShops(b)) && b.h <= TALLEST
  const isFlat = !b.tier && b.fac !== 'fins' && b.fac !== 'bay'
  return ((b.st === 'shop' && !b.form) || b.st === 'mall' || isLowBlock) && isFlat && b.h >= 12
}

/** One advert, or in the busiest streets two tall ones side by side. */
function onFacade(site: Site, stackAt?: number): Signage {
  const { b, set, rg, busy, blades } = site
  if (!takesAdvert(b) || !isLucky(site, set.face)) return {}
  const length = b.z1 - b.z0
  const y0 = b.st === 'mall' ? 7.5 : 6
  const isWide = length >= 14 && rg() < 0.3
  const h = Math.min(Math.min(b.h - 1.2, 20) - y0, isWide ? Math.min(length - 3, 16) / FACE.ratio : 13)
  if (h < FACE.lowest) return {}
  const w = isWide ? h * FACE.ratio : h / FACE.ratio
  const isClear = (z: number, width: number): boolean =>
    (stackAt === undefined || Math.abs(z - along(b, stackAt)) > width / 2 + FRAME + 0.6) &&
    blades.every(blade => Math.abs(z - blade) >= width / 2 + FRAME + 0.8)

  const play = length - w - 2 * (FACE.margin + FRAME)
  if (play < 0) return {}
  const middle = along(b, 0.5)
  let z = middle
  for (let tries = 1; !isClear(z, w); tries++) {
    if (tries === 4) return {}
    z = middle + (rg() - 0.5) * play
  }
  const kind = pick(rg, isWide ? set.bills : set.faces)
  const share = (z: number): number => rounded(shareAt(b, z), 100)
  const face = { k: `${isWide ? 'bb' : 'fac'}-${kind}`, f: share(z), y0, h: rounded(h, 100), w: rounded(w, 100) }
  if (isWide || busy <= 1.3 || rg() >= (busy - 1.3) * 1.2) return { face }

  // 1.2 m between the two, and their margins and frames at the ends: so a pair always fits its building.
  const h2 = Math.min(h, (FACE.ratio * (length - 3.4)) / 2)
  const w2 = h2 / FACE.ratio
  const [za, zb] = [middle - w2 / 2 - 0.6, middle + w2 / 2 + 0.6]
  if (h2 < FACE.lowest || !isClear(za, w2) || !isClear(zb, w2)) return { face }
  const pair = { y0, h: cutDown(h2), w: cutDown(w2) }
  const others = set.faces.filter(other => other !== kind)
  return { face: { ...pair, k: face.k, f: share(za) }, face2: { ...pair, k: `fac-${pick(rg, others)}`, f: share(zb) } }
}

/** A billboard on a low roof, or an advert on the end wall of a tower. */
function upHigh(site: Site): Signage {
  const { b, set, rg } = site
  if (b.tier) return {}
  const hasLowRoof = (b.st === 'shop' || b.st === 'resi') && !b.form && b.h >= 12 && b.h <= TALLEST && b.d >= 10
  if (hasLowRoof && isLucky(site, set.bill)) return { bill: pick(rg, set.bills) }
  const isTower = (b.st === 'office' || b.st === 'resi') && b.h >= 32 && b.d >= 12
  return isTower && isLucky(site, set.wall) ? { wall: { k: pick(rg, set.bills), e: rg() < 0.5 ? 1 : -1 } } : {}
}
