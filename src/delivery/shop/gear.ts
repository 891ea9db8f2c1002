// What the rider can buy, and what it does for him.
import type { Save } from '../../career/record'
import { deliveryConfig as C, type Gear, type LookKind } from '../constants'
import { energyOn } from '../periods'
import { ensure, type Rider } from '../profile'
import type { DeliveryProfile } from '../record'
import { canAfford, purchase } from './install'

export interface LookItem {
  /** the kind, a colon and the style */
  id: string
  kind: LookKind
  style: string
  name: string
  /** a colour, or the name of a horn's sound */
  value: string
  priceMinor: number
  look: true
}

const itemsOf = (kind: LookKind): LookItem[] =>
  C.looks[kind].map(([style, name, value, priceMinor]) => {
    return { id: `${kind}:${style}`, kind, style, name, value, priceMinor, look: true }
  })

export const LOOKS: Readonly<Record<LookKind, readonly LookItem[]>> = {
  paint: itemsOf('paint'),
  sticker: itemsOf('sticker'),
  bell: itemsOf('bell'),
}

const lookItem = (id: string): LookItem | undefined =>
  Object.values(LOOKS)
    .flat()
    .find(item => item.id === id)
export const gearItem = (id: string): Gear | LookItem | undefined => C.gear.find(item => item.id === id) ?? lookItem(id)

const has = (profile: Rider, { id, priceMinor }: Gear | LookItem) => priceMinor === 0 || profile?.gear[id] === true

export function owns(profile: Rider, id: string): boolean {
  const item = gearItem(id)
  return !!item && has(profile, item)
}

/** A style that he does not own, or that this game does not know, shows as the free one. */
function worn(profile: Rider, kind: LookKind): LookItem {
  for (const item of LOOKS[kind]) if (item.style === profile?.look?.[kind] && has(profile, item)) return item
  return LOOKS[kind][0]
}

export const look = (profile: Rider): Record<LookKind, LookItem> => ({
  paint: worn(profile, 'paint'),
  sticker: worn(profile, 'sticker'),
  bell: worn(profile, 'bell'),
})

export const sticker = (profile: Rider): string => worn(profile, 'sticker').style

/** Factor on his speed on foot. */
export const runPace = (profile: Rider): number => (sticker(profile) === 'bolt' ? C.boltRun : 1)
/** s */
export const climbPerFloor = (profile: Rider): number =>
  C.climbPerFloor * (profile?.gear.kneePads ? C.kneeClimbRate : 1)
export const bannerSeconds = (profile: Rider): number =>
  profile?.gear.earbuds ? C.earbudsBannerSeconds : C.bannerSeconds
/** m/s of an impact */
export const spillSpeed = (profile: Rider): number => (profile?.gear.liner ? C.linerSpillSpeed : C.spillSpeed)
export const batteryMeters = (profile: Rider): number => (profile?.gear.battery ? C.longBatteryMeters : C.batteryMeters)

function wear(profile: DeliveryProfile, { kind, style }: LookItem): void {
  profile.look = { ...profile.look, [kind]: style }
}

/** On a candidate. A look is worn at once. */
export function buyGear({ career }: Save, id: string): { id: string; priceMinor: number } {
  const item = gearItem(id)
  if (!item) throw new Error('没有这件装备')
  const { name, priceMinor } = item
  if (has(career.delivery, item)) throw new Error(`已经有${name}了`)
  if ('energy' in item && !energyOn(career)) throw new Error(`打开油电玩法后电动车才耗电，现在用不上${name}`)
  if (!canAfford(career, priceMinor)) throw new Error(`存款不足，需要 ¥${priceMinor / 10}`)

  purchase(career, 'gear', priceMinor)
  const profile = ensure(career)
  profile.gear[id] = true
  if ('look' in item) wear(profile, item)
  profile.revision++
  return { id, priceMinor }
}

/** On a candidate. */
export function useLook({ career }: Save, id: string): { id: string } {
  const item = lookItem(id)
  if (!item) throw new Error('没有这款外观')
  if (!has(career.delivery, item)) throw new Error(`还没买${item.name}`)
  const profile = ensure(career)
  wear(profile, item)
  profile.revision++
  return { id }
}
