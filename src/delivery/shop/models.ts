// What the sheets for gear and for titles show. They only read, and begin no record.
import type { Career, Save } from '../../career/record'
import { deliveryConfig, type LookKind } from '../constants'
import { energyOn } from '../periods'
import { LOOKS, look, owns } from './gear'
import { titleConfig } from './titles'

export interface GearRow {
  id: string
  name: string
  effect: string
  price: string
  owned: boolean
  /** of no use while vehicles need no energy */
  idle: boolean
  note: string
  /**
   * Null when there is nothing to buy: the gear is owned already, or it is idle.
   */
  action: string | null
}

export interface LookRow {
  id: string
  name: string
  color: string
  price: string
  owned: boolean
  current: boolean
  action: string | null
  /** the action that plays a horn */
  hear: string | null
  perk: string
}

export interface RiderShopModel {
  gear: GearRow[]
  looks: { kind: LookKind; title: string; note: string; items: LookRow[] }[]
}

const SECTIONS: [kind: LookKind, title: string][] = [
  ['paint', '车身喷漆'],
  ['sticker', '外卖箱贴纸'],
  ['bell', '喇叭声'],
]

/**
 * From tenths of a yuan: 125 reads ¥12.5, and 0 reads as free.
 */
const priceOf = (minor: number) => (minor ? `¥${minor / 10}` : '免费')

function lookRows({ delivery: profile }: Career, kind: LookKind): LookRow[] {
  // The look falls back to the first style when the chosen one is unknown or not owned, so a row
  // is current even without a profile. That row gets no action; the others offer use or buy by
  // whether they are owned, and a free style counts as owned.
  const worn = look(profile)[kind]
  return LOOKS[kind].map(({ id, name, style, value, priceMinor }) => {
    const owned = owns(profile, id)
    const current = id === worn.id
    return {
      id,
      name,
      color: kind === 'bell' ? '' : value,
      price: priceOf(priceMinor),
      owned,
      current,
      action: current ? null : `dgear-${owned ? 'use' : 'buy'}:${id}`,
      hear: kind === 'bell' ? `dgear-hear:${id}` : null,
      perk: (kind === 'sticker' && deliveryConfig.stickerPerks[style]) || '',
    }
  })
}

export function shopModel({ career }: Save): RiderShopModel {
  const gear = deliveryConfig.gear.map(({ id, name, effect, priceMinor, energy }) => {
    const owned = owns(career.delivery, id)
    const idle = !!energy && !energyOn(career)
    // Says why idle gear has no buy action. Gear that is already owned stays marked as idle but
    // needs no such note.
    const note = idle && !owned ? '打开油电玩法后才用得上' : ''
    return {
      id,
      name,
      effect,
      price: priceOf(priceMinor),
      owned,
      idle,
      note,
      action: owned || idle ? null : `dgear-buy:${id}`,
    }
  })
  const looks = SECTIONS.map(([kind, title]) => {
    const note = kind === 'sticker' ? '贴着时有一点小加成' : '外观，不影响送餐'
    return { kind, title, note, items: lookRows(career, kind) }
  })
  return { gear, looks }
}

export interface RiderTitleWall {
  delivery: true
  titles: { id: string; name: string; count: number; real: false; hint: string; action: string }[]
  got: number
  total: number
}

/**
 * Without the guide, a title not yet earned hides its name and gives no hint; with the guide it
 * shows both. An earned title shows its name either way, drops the hint, and can be shared if
 * canShare allows it.
 */
export function titlesModel({ delivery, titleGuideUnlocked }: Career, canShare: boolean): RiderTitleWall {
  const hasGuide = titleGuideUnlocked === true
  const titles = titleConfig.map(({ id, name, hint }) => {
    // A career without a delivery profile, or a title without an entry, counts as 0, so the wall
    // can be drawn before the first shift.
    const count = delivery?.titles?.[id] ?? 0
    return {
      id,
      name: count || hasGuide ? name : '？？？',
      count,
      real: false as const,
      hint: hasGuide && !count ? hint : '',
      action: count && canShare ? `dtshare:${id}` : '',
    }
  })
  // Here got counts titles, not how often each was earned: counts of 3, 0 and 1 give 2 out of 3.
  return { delivery: true, titles, got: titles.filter(({ count }) => count).length, total: titles.length }
}
