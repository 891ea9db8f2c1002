// What stands in a block of each theme, and around the district. The fields of a style are drawn in the order in
// which they are written.
import type { Random } from '../../core/random'
import { centre, grown, line, type Point, type Rect, rect, runsEastWest, SIDES, type Side } from './geometry'
import {
  addBuilding,
  cornerRow,
  faceLength,
  faceLine,
  faceRect,
  frontage,
  middleOf,
  type Row,
  ring,
  type Site,
  type Span,
  whole,
} from './plots'
import type { BuildingStyle, DistrictBlock } from './records'
import type { Theme } from './specs'

const OPPOSITE: Record<Side, Side> = { n: 's', s: 'n', w: 'e', e: 'w' }
/** m */
const WIDTH = { alley: 5, gate: 8, officeEntrance: 14, fence: 0.3 }
export const TREE_RADIUS = 0.24

const oldWall = (random: Random) => 8 + whole(random, 3)
const glassWall = (random: Random) => 11 + whole(random, 4)
const shopColour = (random: Random) => whole(random, 6)
const someShop = (random: Random) => ({ shop: whole(random, 20), sc: shopColour(random) })
/**
 * shopHeight(2) is 4.2 + 6.4 + 0.8 = 11.4, the same height that foodHouse gives an old house with
 * a merchant.
 */
const shopHeight = (floors: number) => 4.2 + 3.2 * floors + 0.8
const flatsHeight = (floors: number) => 1.2 + 3 * floors + 1.2

/**
 * Gives a plot that lies inside the block the street line of one face, and marks it as interior.
 */
function addAddress(site: Site, block: DistrictBlock, face: Side, plot: Rect, style: BuildingStyle): void {
  addBuilding(site, { ...plot, line: faceLine(block, face), face, block: block.id, interior: true }, style)
}

function foodHouse(random: Random, merchant: string | undefined): BuildingStyle {
  if (random() >= 0.35) {
    const house: BuildingStyle = { st: 'shop', h: shopHeight(2 + whole(random, 4)), sc: shopColour(random) }
    return merchant ? { ...house, merchant } : { ...house, shop: whole(random, 20) }
  }
  const floors = random() < 0.5 ? 3 : 2
  // All of these fields are drawn even if a merchant then keeps only the colour; returning earlier
  // would shift every later draw of the stream.
  const old: BuildingStyle = { st: 'old', h: 3.3 * floors + 0.5, col: oldWall(random), lan: random() < 0.5 }
  if (merchant) return { st: 'shop', h: 11.4, col: old.col, sc: shopColour(random), merchant }
  return random() < 0.6 ? { ...old, ...someShop(random) } : old
}

function foodStreet(site: Site, block: DistrictBlock): Point {
  const { random, merchantPool } = site
  const { inner } = block
  // Splits the merchants left among the food blocks left, this one included: 16 over three blocks
  // gives 6, 5 and 5. No block takes more than 8, and splice removes them from the shared pool, so
  // no other block gets the same ones. The 1 keeps the division sound once foodLeft has run down
  // to 0.
  const share = Math.ceil(merchantPool.length / Math.max(1, site.foodLeft--))
  const waiting = merchantPool.splice(0, Math.min(8, share))
  // Merchants go only to houses wider than 7 m, on the main side or on one that runs east and
  // west. Once waiting is empty, shift gives undefined and foodHouse draws a house without a
  // merchant.
  const style = (side: Side, width: number) =>
    foodHouse(random, (runsEastWest(side) || side === block.main) && width > 7 ? waiting.shift() : undefined)
  // The same opening is left in the north and south rows, so the alley runs straight through the
  // block.
  const gap = middleOf(block, 'n', WIDTH.alley)
  ring(site, block, { depths: [12, 15], widths: [8, 13], style }, { n: gap, s: gap })

  const area = faceRect(block, 'n', gap, faceLength(block, 'w'))
  site.district.alleys.push({ id: `${block.id}:alley`, block: block.id, area })
  // Starts 16 m in, behind ring houses up to 15 m deep, and keeps 1.5 m from the alley.
  const backRows: Span[] = [
    [inner.x0 + 16, area.x0 - 1.5],
    [area.x1 + 1.5, inner.x1 - 16],
  ]
  for (const [x0, x1] of backRows) {
    if (x1 - x0 < 10) continue
    const plot = rect(x0, x1, inner.z0 + 19, inner.z1 - 19)
    addAddress(site, block, 'n', plot, { st: 'resi', h: flatsHeight(5 + whole(random, 4)) })
  }
  return { x: centre(inner).x, z: inner.z0 }
}

/** Shops along the main side, fences with one gate along the others, four towers in the court. */
function compound(site: Site, block: DistrictBlock): Point {
  const { random, district } = site
  const { main } = block
  const isOld = block.theme === 'old'
  const depth = isOld ? 11 : 13
  const style = (): BuildingStyle =>
    isOld
      ? { st: 'old', h: 7.1, col: oldWall(random), ...someShop(random), lan: random() < 0.5 }
      : { st: 'resi', h: 4.2 + 3 * (4 + whole(random, 3)) + 1.2, gf: 4.2, ...someShop(random), roof: random() < 0.5 }
  frontage(site, block, main, [0, faceLength(block, main)], { depths: [depth, depth], widths: [10, 16], style })

  const gateSide = OPPOSITE[main]
  const opening = middleOf(block, gateSide, WIDTH.gate)
  // How far the shops reach in from a side; the fences and the court both start behind them.
  const shopsAt = (side: Side) => (side === main ? depth : 0)
  for (const face of SIDES.filter(side => side !== main)) {
    const from = shopsAt(runsEastWest(face) ? 'w' : 'n')
    const to = faceLength(block, face) - shopsAt(runsEastWest(face) ? 'e' : 's')
    const spans: Span[] =
      face === gateSide
        ? [
            [from, opening[0]],
            [opening[1], to],
          ]
        : [[from, to]]
    const front = { line: faceLine(block, face), face, block: block.id }
    for (const span of spans) {
      // An opening or shops close to a corner can leave a sliver or a span of negative length;
      // neither becomes a fence.
      if (span[1] - span[0] > 0.5) district.fences.push({ ...faceRect(block, face, span, WIDTH.fence), ...front })
    }
  }
  const gate = centre(faceRect(block, gateSide, opening, 1))
  district.gates.push({ id: `${block.id}:gate`, block: block.id, side: gateSide, ...gate })

  const { x0, x1, z0, z1 } = grown(block.inner, -8)
  const court = rect(x0 + shopsAt('w'), x1 - shopsAt('e'), z0 + shopsAt('n'), z1 - shopsAt('s'))
  const cellX = (court.x1 - court.x0) / 2
  const cellZ = (court.z1 - court.z0) / 2
  for (const column of [0, 1]) {
    for (const row of [0, 1]) {
      // A tower starts a fifth into its cell and takes at most 0.6 of the width, so neighbours
      // stay apart: in a cell 30 m wide it runs from 6 to 22, as 18 is cut to 16.
      const x = court.x0 + column * cellX + 0.2 * cellX
      const z = court.z0 + row * cellZ + 0.22 * cellZ
      const plot = rect(x, x + Math.min(16, 0.6 * cellX), z, z + Math.min(13, 0.5 * cellZ))
      const body = isOld ? { h: flatsHeight(6), col: oldWall(random) } : { h: flatsHeight(12 + whole(random, 7)) }
      addAddress(site, block, gateSide, plot, { st: 'resi', ...body, roof: random() < 0.5 })
    }
  }
  return gate
}

/** Malls in the south and east, and a pavilion among trees. */
function plaza(site: Site, block: DistrictBlock): Point {
  const { random, district } = site
  const { inner } = block
  const malls = (widths: Span): Row => ({
    depths: [16, 18],
    widths,
    style: () => ({ st: 'mall', h: 12 + random() * 5, col: glassWall(random), sc: shopColour(random) }),
  })
  // The south row takes the corner and has to come first, because the length that cornerRow
  // returns is taken off the east side.
  const open = faceLength(block, 'e') - cornerRow(site, block, 's', malls([26, 34]))
  frontage(site, block, 'e', [0, open], malls([24, 32]))

  // 18 m is the greatest depth of a mall, so the pavilion stands in the ground left open: with a
  // north side of 118 m it is 45 m from the west edge.
  const x = inner.x0 + 0.45 * (faceLength(block, 'n') - 18)
  const z = inner.z0 + 0.45 * open
  district.landmarks.push({ kind: 'pavilion', block: block.id, x, z, radius: 3.1 })
  for (let tree = 0; tree < 10; tree++) {
    const angle = (2 * Math.PI * tree) / 10
    const place = { x: x + 13 * Math.cos(angle), z: z + 11 * Math.sin(angle) }
    district.landmarks.push({ kind: 'tree', block: block.id, ...place, radius: TREE_RADIUS, k: random(), sp: 0 })
  }
  return centre(inner)
}

/** A tower within a ring of low buildings that is open on two sides. */
function offices(site: Site, block: DistrictBlock): Point {
  const { random } = site
  const { main, inner } = block
  const gap = middleOf(block, main, WIDTH.officeEntrance)
  const podiums: Row = {
    depths: [16, 18],
    widths: [20, 30],
    style: () => ({ st: 'podium', h: 8 + random() * 4, col: glassWall(random), sc: shopColour(random) }),
  }
  ring(site, block, podiums, { [main]: gap, [OPPOSITE[main]]: gap })
  // Takes 0.3 of the block's length off each side, so the tower covers the middle 0.4: 40 m of
  // 100.
  const plot = grown(inner, -0.3 * faceLength(block, 'n'), -0.3 * faceLength(block, 'w'))
  const tower: BuildingStyle = { st: 'office', h: 55 + random() * 40, col: glassWall(random), crown: random() < 0.6 }
  addAddress(site, block, main, plot, tower)
  return centre(faceRect(block, main, gap, 1))
}

/** Each fills a block, and tells where its entrance is. */
export const THEMES: Record<Theme, (site: Site, block: DistrictBlock) => Point> = {
  food: foodStreet,
  resi: compound,
  old: compound,
  plaza,
  office: offices,
}

/**
 * The first draw settles the kind: 40 % flats, 30 % shops, 15 % offices and 15 % old houses.
 */
function outerHouse(random: Random): BuildingStyle {
  const pick = random()
  if (pick < 0.4) return { st: 'resi', h: flatsHeight(6 + whole(random, 10)) }
  if (pick < 0.7) return { st: 'shop', h: shopHeight(2 + whole(random, 4)), ...someShop(random) }
  if (pick < 0.85) return { st: 'office', h: 40 + random() * 40, col: glassWall(random) }
  return { st: 'old', h: 7.1, col: oldWall(random) }
}

/** The wall of buildings that closes the district off. */
export function outerRing(site: Site): void {
  const { streets, bounds, ns, ew } = site.district
  // The first two rows span the whole width, corners included; the other two fill only what lies
  // between them, so no corner is built twice. Their order matters, as the index below tells which
  // way a row runs.
  const rows = [
    { line: line(0, ew[0].at, -Math.PI / 2), band: { ...bounds, z1: streets.z0 } },
    { line: line(0, ew.at(-1)!.at, Math.PI / 2), band: { ...bounds, z0: streets.z1 } },
    { line: line(ns[0].at, 0, Math.PI), band: { ...streets, x0: bounds.x0, x1: streets.x0 } },
    { line: line(ns.at(-1)!.at, 0, 0), band: { ...streets, x0: streets.x1, x1: bounds.x1 } },
  ]
  rows.forEach(({ line, band }, row) => {
    const [start, end] = row < 2 ? (['x0', 'x1'] as const) : (['z0', 'z1'] as const)
    // Houses are 14 to 30 m wide, and the last is cut to what is left: with 20 m to go and a draw
    // of 25 it gets 20. A rest of 2 m or less stays empty.
    for (let from = band[start]; from < band[end] - 2; ) {
      const to = from + Math.min(band[end] - from, 14 + site.random() * 16)
      const plot = { ...band, [start]: from, [end]: to }
      addBuilding(site, { ...plot, line, face: `outer${row}`, block: 'outer', outer: true }, outerHouse(site.random))
      from = to
    }
  })
}
