// The one district of the game, and finding a door in it. Its routes are not here: they come with the career's package.
import { once } from '../core/memo'
import { deliveryConfig } from './constants'
import { distance, type Point } from './district/geometry'
import { create, type Grid } from './district/grid'
import { type MerchantRow, merchantRow } from './district/merchants'
import type { CompoundGate, DistrictAddress, DistrictMerchant, SwapCabinet } from './district/records'

export type Merchant = DistrictMerchant & MerchantRow
export type Cabinet = SwapCabinet & { name: string }

export interface DeliveryWorld {
  map: Grid
  merchants: ReadonlyMap<string, Merchant>
  addresses: ReadonlyMap<string, DistrictAddress>
  cabinets: readonly Cabinet[]
}

export const world = once((): DeliveryWorld => {
  const map = create()
  const blockName = (id: string) => map.blocks.find(block => block.id === id)!.name
  return {
    map,
    merchants: new Map(map.merchants.map(shop => [shop.id, { ...merchantRow(shop.id), ...shop }])),
    addresses: new Map(map.addresses.map(address => [address.id, address])),
    cabinets: map.cabinets.map(cabinet => ({ ...cabinet, name: `${blockName(cabinet.block)}换电柜` })),
  }
})

export const merchant = (id: unknown): Merchant | null => world().merchants.get(id as string) ?? null
export const address = (id: unknown): DistrictAddress | null => world().addresses.get(id as string) ?? null

export const gateOf = (place: DistrictAddress | null): CompoundGate | null =>
  world().map.gates.find(gate => gate.block === place?.block) ?? null

/** Near enough to use a door. */
export const near = (point: Point, door: Point | undefined): boolean =>
  !!door && distance(point, door) <= deliveryConfig.arriveRadius

const KIND_LABELS = new Map([
  ['locker', '放外卖柜'],
  ['desk', '交给前台'],
  ['up', '送上楼'],
])

export const kindLabel = (kind: string): string => KIND_LABELS.get(kind) ?? '放门口'

/** How many doors there are to deliver to, or how many compounds. */
export function deliveryCityCount(kind: 'addresses' | 'communities'): number {
  const { addresses, blocks } = world().map
  return kind === 'addresses'
    ? addresses.length
    : blocks.filter(({ theme }) => theme === 'resi' || theme === 'old').length
}
