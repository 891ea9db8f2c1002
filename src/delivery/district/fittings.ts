// What is added once the buildings stand: doors, trees and lamps, the cabinets for batteries.
import { TREE_RADIUS } from './blocks'
import { around, centre, distance, grown, inside, OUTWARD, type Point, pointOn, SIDES, seenFrom } from './geometry'
import { faceLine, type Site } from './plots'
import type { AddressKind, District, DistrictBlock, DistrictBuilding, DoorPoint } from './records'
import { asphalt, type Theme } from './specs'

/** m from a shop's front and from a home's wall to where the rider stands */
const STAND = { shop: 1.2, address: 1 }
/** m that trees and lamps keep from an alley's sides and ends, from a gate and from a shop's door */
const KEEP_CLEAR = { alleySide: 3, alleyEnd: 11.5, gate: 7, door: 4.5 }
/** `u`: from the kerb */
const PROPS = { tree: { u: 1.6, radius: TREE_RADIUS }, lamp: { u: 0.55, radius: 0.16 } }
/** m: half its size, and how far from the middle of its shop it stands */
const CABINET = { halfWidth: 0.45, halfDepth: 0.3, aside: 3 }

const middleOfFront = ({ sprite }: DistrictBuilding) => (sprite.z0 + sprite.z1) / 2

export function merchantDoors(district: District): void {
  for (const building of district.buildings) {
    const { merchant, line, sprite } = building
    if (!merchant) continue
    const place = pointOn(line, middleOfFront(building), sprite.u0 - STAND.shop)
    building.door = { ...place, yaw: Math.atan2(line.rx, line.rz) }
    district.merchants.push({ id: merchant, building: building.id, door: building.door })
  }
}

/** In the middle of the wall that looks most towards `aim`. */
function doorToward(building: DistrictBuilding, aim: Point): DoorPoint {
  const middle = centre(building)
  const towards = (normal: Point) => normal.x * (aim.x - middle.x) + normal.z * (aim.z - middle.z)
  const normal = SIDES.map(side => OUTWARD[side]).reduce((best, it) => (towards(it) > towards(best) ? it : best))
  const { x0, x1, z0, z1 } = grown(building, STAND.address)
  return {
    x: normal.x === 0 ? middle.x : normal.x < 0 ? x0 : x1,
    z: normal.z === 0 ? middle.z : normal.z < 0 ? z0 : z1,
    yaw: Math.atan2(-normal.x, -normal.z),
  }
}

const ADDRESS_KIND: Partial<Record<Theme, AddressKind>> = { office: 'office', food: 'backrow', old: 'walkup' }

const houseName = (kind: AddressKind, number: number) =>
  kind === 'office' ? '主楼' : kind === 'backrow' ? `后巷 ${number} 号` : ` ${number} 号楼`

export function blockAddresses(district: District, block: DistrictBlock): void {
  const kind = ADDRESS_KIND[block.theme] ?? 'tower'
  const aim = block.theme === 'food' ? centre(block.inner) : block.entry
  const houses = district.buildings.filter(building => building.block === block.id && building.interior)
  houses.forEach((building, index) => {
    district.addresses.push({
      id: `${block.id}:${index + 1}`,
      block: block.id,
      building: building.id,
      kind,
      name: block.name + houseName(kind, index + 1),
      door: doorToward(building, aim),
    })
  })
}

const isInTheWay = ({ alleys, gates, merchants }: District, point: Point): boolean =>
  alleys.some(({ area }) => inside(grown(area, KEEP_CLEAR.alleySide, KEEP_CLEAR.alleyEnd), point.x, point.z)) ||
  gates.some(gate => distance(gate, point) < KEEP_CLEAR.gate) ||
  merchants.some(({ door }) => distance(door, point) < KEEP_CLEAR.door)

/** A place every 10 m; each third one is a lamp's, also where others stay empty. */
export function sidewalkProps({ district, random }: Site, block: DistrictBlock): void {
  for (const side of SIDES) {
    const line = faceLine(block, side)
    const kerb = asphalt(block.roads[side].type)
    const { z0, z1 } = seenFrom(line, block.inner)
    for (let slot = 0; 6 + slot * 10 < z1 - z0 - 4; slot++) {
      const along = z0 + 6 + slot * 10
      if (isInTheWay(district, pointOn(line, along, kerb + PROPS.tree.u))) continue
      const kind = slot % 3 === 1 ? 'lamp' : 'tree'
      const u = kerb + PROPS[kind].u
      const place = { ...pointOn(line, along, u), radius: PROPS[kind].radius, line, along, u }
      district.props.push({ kind, ...place, k: random(), sp: random() < 0.15 ? 1 : 0 })
    }
  }
}

/** Beside the block's first shop, with its back to the wall. */
export function swapCabinet(district: District, block: DistrictBlock): void {
  const shop = district.buildings.find(building => building.block === block.id && building.merchant)
  if (!shop?.merchant) return
  const { line, sprite } = shop
  const { halfWidth, halfDepth, aside } = CABINET
  const at = middleOfFront(shop) + aside
  const place = pointOn(line, at, sprite.u0 - halfDepth)
  const halfX = Math.abs(line.fx) * halfWidth + Math.abs(line.rx) * halfDepth
  const halfZ = Math.abs(line.fz) * halfWidth + Math.abs(line.rz) * halfDepth
  const yaw = Math.atan2(-line.rx, -line.rz)
  district.cabinets.push({
    id: `swap:${block.id}`,
    block: block.id,
    merchantId: shop.merchant,
    ...place,
    ...around(place, halfX, halfZ),
    yaw,
    door: { ...pointOn(line, at, sprite.u0 - STAND.shop), yaw },
  })
}
