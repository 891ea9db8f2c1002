// Buildings and everything else with a flat ground plan. What varies between two of a kind hangs on the record alone.

import type { Intersection } from '../../../world/junction'
import { SHOPS } from '../../../world/names'
import type { BoxObject } from '../../../world/roadside-objects'
import { type Building, hasShop } from '../../../world/street/building-record'
import { mulc } from '../../geometry'
import { mark } from '../../light/marks'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import type { Chunk } from '../chunk'
import { serviceHall } from '../highway/service-hall'
import { wallColor } from '../palettes'
import { fence, hedge, rail } from '../props/fences'
import { house, noise } from '../props/hinterland'
import { kiosk, shelter } from '../props/sidewalk'
import { canopy } from '../stations/canopies'
import { bframe, isWalked, type Plot } from './building-frame'
import { drawName } from './building-names'
import { contactShadow } from './contact-shadow'
import { bandsOf, clipBands, shell } from './facade-bands'
import { buildingDetail, lanterns } from './facade-details'
import { chimney, flatRoof, roof } from './roofs'
import { signs } from './shop-signs'
import { storefront, storePlan } from './storefronts'

type DrawBox = (chunk: Chunk, b: BoxObject) => void

const BOXES: Record<string, DrawBox> = { house, nb: noise, canopy, fence, rail, hedge, kiosk, shelter }

/** m: this near to a junction one sees the backs of buildings from the other street */
const BACK_NEAR = 120

/**
 * The service hall is tested first, because its record has the same style as an ordinary shop. A
 * style without an entry of its own in the table is drawn as a building.
 */
export function drawBox(chunk: Chunk, b: BoxObject): void {
  if (b.st === 'mart' && isServiceHall(chunk, b)) serviceHall(chunk, b)
  else if (Object.hasOwn(BOXES, b.st)) BOXES[b.st](chunk, b)
  else building(chunk, b as Building)
}

const isServiceHall = ({ world }: Chunk, b: BoxObject): boolean =>
  !!b.serviceArea || world.segAt?.((b.z0 + b.z1) / 2)?.hw === 'sa'

/** A given ground plan takes the place of the record's own. */
export function building(chunk: Chunk, b: Building, given?: Plot): void {
  const plot = given ?? bframe(chunk, b)
  // Back walls are drawn only where they can come into sight; a caller with its own ground plan
  // gets them in any case.
  const back = !!given || isWalked(chunk) || backVisible(chunk, b)
  const name = nameOf(b)
  // A mall's name goes to `drawName` alone, so the storefront is planned and drawn without it.
  const shopName = b.st === 'mall' ? undefined : name
  const store = storePlan(b, plot, shopName)
  const tier = tierOf(b, plot)
  const bands = bandsOf(b)
  if (tier) {
    const { at } = tier
    // The lower part ends in a darker band one metre high. With a step at 12 m the bands run from
    // -3 to 11, the parapet from 11 to 12, and the upper shell from 12 to the top, without gap or
    // overlap.
    const parapet = { from: at - 1, to: at, paint: mulc(wallColor(b.col), 0.62) }
    shell(chunk, b, plot, [...clipBands(bands, -3, at - 1), parapet], back, !!store)
    flatRoof(chunk, plot, at)
    shell(chunk, b, tier, clipBands(bands, at, b.h), back)
  } else {
    shell(chunk, b, plot, bands, back, !!store)
  }
  contactShadow(chunk, b, plot)
  mark(chunk, 'block', plot.F, plot.xi, plot.xo, plot.L2, b.h)
  if (bands.some(band => band.paint === colors.glass)) mark(chunk, 'shop', plot.F, plot.xi, plot.xi, plot.L2 - 1)
  buildingDetail(chunk, b, plot, tier, !!store)
  roof(chunk, b, plot, tier ?? plot)
  if (b.chim) chimney(chunk, b, plot)
  if (b.sgn) signs(chunk, b, plot)
  // The storefront comes before the name, since its result tells `drawName` whether the road face
  // already carries one.
  const hasBoard = !!store && storefront(chunk, b, plot, store, wallColor(b.col), shopName)
  if (name) drawName(chunk, b, plot, name, hasBoard)
  if (b.st === 'old' && b.lan) lanterns(chunk, b, plot)
}

/** The upper part of a building that steps back at the height `at`. */
export interface Tier extends Plot {
  at: number
}

/**
 * No step unless at least 4 m remain above it. With s = 1, faces at 10 and 22, L2 = 7 and a tier
 * of x = 3, z = 2, the front moves to 13, the back to 22 - min(1.5, 2.7) = 20.5, and the half
 * length to 5. The second term of the minimum limits the back to 0.3 of the depth that the front
 * leaves.
 */
function tierOf({ tier, h }: Building, { F, L2, xi, xo, s }: Plot): Tier | null {
  if (!tier || tier.at > h - 4) return null
  const depth = Math.abs(xo - xi)
  return {
    F,
    s,
    at: tier.at,
    xi: xi + s * tier.x,
    xo: xo - s * Math.min(tier.x * 0.5, (depth - tier.x) * 0.3),
    L2: Math.max(3, L2 - tier.z),
  }
}

/**
 * A junction from 500 to 530 shows the backs of buildings that end beyond 380 and begin before
 * 650. One without an end counts as a point at its stop line. The junctions of the world's source
 * count too.
 */
export function backVisible({ world }: Chunk, { z0, z1 }: BoxObject): boolean {
  if (world.junctionStub) return true
  const isNear = (it: Intersection) => z1 > it.zStop - BACK_NEAR && z0 < (it.zEnd ?? it.zStop) + BACK_NEAR
  return !!(world.inters?.some(isNear) || world.source?.inters.some(isNear))
}

/**
 * A district's sign wins, but only if the text atlas has a cell for it; otherwise the choice falls
 * through to the shop's index and then to the kind of building.
 */
function nameOf(b: Building): string | undefined {
  if (b.sign && text.cell(b.sign)) return b.sign
  if (hasShop(b)) return SHOPS[b.shop!]
  if (b.st === 'mart') return '便利店'
  return b.st === 'mall' ? b.name : undefined
}
