// How a waybill describes a king run, by the kind of its way.
import type { KingRoute } from '../record'

type KingTexts = Record<'kingTitle' | 'kingNote' | 'note' | 'batchNote', string>

const THREE_LEGS: KingTexts = {
  kingTitle: '联城长途 · 三段联运',
  kingNote: '一次装货，沿途过境，终点统一交付。',
  note: '三段联运，沿途过境，终点一次结算。',
  batchNote: '沿途过境，终点统一卸货结算',
}

const THROUGH_HUBS: KingTexts = {
  kingTitle: '联城长途 · 枢纽联运',
  kingNote: '一次装货，在落霞绕城、海州枢纽换高速，不进中间的城，终点统一交付。',
  note: '在落霞绕城、海州枢纽换高速，不进城，终点一次结算。',
  batchNote: '在枢纽换高速，不进城，终点统一卸货结算',
}

/**
 * The last city is the destination, so 4 legs cross 3 cities.
 */
const longChain = (legs: number): KingTexts => ({
  kingTitle: `联城长途 · ${legs} 段联运`,
  kingNote: `一次装货，沿途过境 ${legs - 1} 座城，终点统一交付。过境不歇脚，疲劳一路累计，记得在服务区或加油站歇一歇。`,
  note: `${legs} 段联运，沿途过境，疲劳一路累计，终点一次结算。`,
  batchNote: '沿途过境，疲劳一路累计，终点统一卸货结算',
})

/**
 * `hub` goes first because it has a text of its own. Version 3 chains differ in length and need
 * the count; the generated ones of version 1 have three legs from every city, so a fixed text
 * fits.
 */
export const kingTexts = ({ hub, version, legs }: KingRoute): KingTexts =>
  hub ? THROUGH_HUBS : version === 3 ? longChain(legs.length) : THREE_LEGS
