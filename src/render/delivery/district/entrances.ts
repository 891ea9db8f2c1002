// A door for every shop and address, and the shops' names above theirs.
import { Mesh, MeshBasicMaterial } from 'three'
import { lookUp } from '../../../core/plain-data'
import { pointOn } from '../../../delivery/district/geometry'
import type { Grid } from '../../../delivery/district/grid'
import { merchantRow } from '../../../delivery/district/merchants'
import type { DistrictBuilding, DoorPoint } from '../../../delivery/district/records'
import { BOTH_SIDES, drawn, Fr, lin, mulc, painted, type Rgb, tex, type Vec3, WHITE } from '../../geometry'
import { colors } from '../../look/colors'
import type { Resources } from '../../resources'
import { ALL5, BOT, box, ZN } from '../../shapes'
import type { Chunk } from '../../street/chunk'

interface DoorStyle {
  /** m from where the rider stands to the wall; half the width of the opening, and its height */
  gap: number
  w: number
  h: number
  leaf: string
  frame: string
  /** two leaves of glass, or one of steel or wood */
  double?: true
  canopy: readonly [halfWidth: number, height: number, depth: number]
  /** of the canopy; without one it is an awning */
  roof?: string
}

// biome-ignore format: a table
const DOORS: Readonly<Record<string, DoorStyle>> = {
  shop: { gap: 1.2, w: 0.95, h: 2.35, leaf: '#9cc7d0', frame: '#3b4044', double: true, canopy: [1.4, 2.55, 0.9] },
  walkup: { gap: 1, w: 0.7, h: 2.15, leaf: '#3f5550', frame: '#b9b3a6', canopy: [1.15, 2.45, 0.95], roof: '#cfc8bb' },
  backrow: { gap: 1, w: 0.65, h: 2.1, leaf: '#6b4a36', frame: '#a9a196', canopy: [1, 2.4, 0.8], roof: '#bfb7aa' },
  tower: { gap: 1, w: 0.85, h: 2.35, leaf: '#8fb0ba', frame: '#4a5054', double: true, canopy: [1.35, 2.6, 1.1], roof: '#d6d2c8' },
  office: { gap: 1, w: 1.2, h: 2.6, leaf: '#8fb0ba', frame: '#2f3437', double: true, canopy: [1.7, 2.85, 1.5], roof: '#3a3f43' },
}
const AWNINGS = ['#d9663f', '#c8413a', '#2f7d6d', '#d39a2c', '#3f6fa8']
const HANDLE = '#d4d8dc'
/** What shines through a glass door at night, and the share of its own colour in which the rest is lit. */
const LIT_GLASS = mulc(colors.glassN, 0.55)
const PORCH_LIGHT = 0.3

/** m above the road */
const SIGN = { from: 3.25, to: 3.95 }
/** px of each name */
const ROW = { width: 512, height: 64, font: 44, room: 480 }

type Span = readonly [from: number, to: number]

/** Draws boxes on the wall behind a door: along it to the right, up from its foot, and out of it. */
function onWall({ B, O }: Chunk, map: Grid, { x, z, yaw }: DoorPoint, gap: number) {
  const [sin, cos] = [Math.sin(yaw), Math.cos(yaw)]
  const F = Fr([x + sin * gap - O[0], map.height(x, z), z + cos * gap - O[2]], -cos, sin)
  return (along: Span, up: Span, out: Span, color: string, glow: Rgb = mulc(lin(color), PORCH_LIGHT)) =>
    box(B, F, ...along, ...up, ...out, lin(color), glow, (ALL5 | BOT) & ~ZN)
}

function drawDoor(chunk: Chunk, map: Grid, door: DoorPoint, kind: string, index: number): void {
  const { gap, w, h, leaf, frame, double, canopy, roof } = lookUp(DOORS, kind) ?? DOORS.walkup
  const piece = onWall(chunk, map, door, gap)
  piece([-w - 0.14, w + 0.14], [0, h + 0.14], [0.02, 0.07], frame)
  if (double) {
    piece([0.03 - w, -0.03], [0.05, h], [0.07, 0.09], leaf, LIT_GLASS)
    piece([0.03, w - 0.03], [0.05, h], [0.07, 0.09], leaf, LIT_GLASS)
    for (const s of [-0.16, 0.16]) piece([s - 0.08, s + 0.08], [0.95, 1.02], [0.09, 0.13], HANDLE)
  } else {
    piece([0.03 - w, w - 0.03], [0.02, h], [0.07, 0.1], leaf)
    piece([0.12 - w, 0.24 - w], [0.95, 1.05], [0.1, 0.14], HANDLE)
    piece([-0.18, 0.18], [h + 0.02, h + 0.12], [0.07, 0.09], '#2f5d8a')
  }
  const [half, height, depth] = canopy
  const awning = AWNINGS[index % AWNINGS.length]
  piece([-half, half], [height, height + 0.1], [0.02, depth], roof ?? awning)
  if (!roof) piece([-half, half], [height - 0.22, height + 0.1], [depth - 0.04, depth], awning)
  // The mat lies where he stands, within the ring that leads him there.
  const mat = Math.min(w - 0.1, 0.6)
  piece([-mat, mat], [0, 0.02], [gap - 0.9, gap - 0.35], '#4b4b48')
}

const shopsOf = ({ buildings }: Grid) => buildings.filter(({ merchant }) => merchant)
const halfSign = ({ sprite }: DistrictBuilding): number => Math.min(0.42 * (sprite.z1 - sprite.z0), 3.2)

export function drawEntrances(chunk: Chunk, map: Grid): void {
  for (const [index, { door }] of map.merchants.entries()) drawDoor(chunk, map, door, 'shop', index)
  for (const [index, { door, kind }] of map.addresses.entries()) drawDoor(chunk, map, door, kind, index)
  // Before windows and pale walls a name needs a board.
  for (const shop of shopsOf(map)) {
    const { door, merchant } = shop
    const [half, foot] = [halfSign(shop), map.height(door!.x, door!.z)]
    const piece = onWall(chunk, map, door!, DOORS.shop.gap)
    const board = (rim: number, out: number, color: string) =>
      piece([-half - rim, half + rim], [SIGN.from - foot - rim, SIGN.to - foot + rim], [0, out], color)
    board(0.08, 0.025, '#3b3430')
    board(0.02, 0.04, merchantRow(merchant!).color)
  }
}

/** All names in one mesh. */
export function signMesh(map: Grid, resources: Resources): Mesh {
  const shops = shopsOf(map)
  const picture = painted(ROW.width, ROW.height * shops.length, g => {
    Object.assign(g, { fillStyle: '#fff8e8', textAlign: 'center', textBaseline: 'middle' })
    shops.forEach(({ merchant }, i) => {
      const { name } = merchantRow(merchant!)
      g.font = `bold ${ROW.font}px sans-serif`
      const { width } = g.measureText(name)
      if (width > ROW.room) g.font = `bold ${Math.floor((ROW.font * ROW.room) / width)}px sans-serif`
      g.fillText(name, ROW.width / 2, ROW.height * i + 34)
    })
  })
  const geometry = drawn(B => {
    shops.forEach((shop, i) => {
      const { line, sprite } = shop
      const at = (side: number, y: number): Vec3 => {
        const { x, z } = pointOn(line, (sprite.z0 + sprite.z1) / 2 - side * halfSign(shop), sprite.u0 - 0.05)
        return [x, y, z]
      }
      const [v0, v1] = [1 - (i + 1) / shops.length, 1 - i / shops.length]
      B.quad(at(-1, SIGN.from), at(1, SIGN.from), at(1, SIGN.to), at(-1, SIGN.to), null, WHITE, null, [
        0,
        v0,
        1,
        v0,
        1,
        v1,
        0,
        v1,
      ])
    })
  }, 't')
  const names = resources.keep(Object.assign(tex(picture), { anisotropy: 4 }))
  const material = new MeshBasicMaterial({
    map: names,
    transparent: true,
    depthWrite: false,
    ...BOTH_SIDES,
    polygonOffset: true,
    polygonOffsetUnits: -4,
  })
  return Object.assign(new Mesh(geometry, resources.keep(material)), { name: 'delivery-merchant-signs' })
}
