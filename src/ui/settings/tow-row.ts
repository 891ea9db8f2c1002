import { activeCareer } from '../../career/careers'
import type { Save } from '../../career/record'
import type { TowView } from '../../sim/contact/tow'
import type { TowRow } from './models/settings-model'

/** Who pays for a tow, as its row and its question end. A road trip earns nothing. */
export function towPayment(save: Save): { row: string; question: string } {
  if (save.shift?.kind === 'trip') return { row: '费用随旅程一起结算', question: '随旅程一起结算' }
  const own = activeCareer(save) === 'freight' ? '本单' : '本班'
  return { row: `费用从${own}收入扣`, question: `从${own}收入里扣` }
}

/**
 * Whether a tow can be called now.
 * @param note why the last one failed; told once
 */
export const towRow = ({ priceMinor, ok, reason }: TowView, note: string, save: Save): TowRow => ({
  price: `¥${priceMinor / 10}`,
  ok,
  warn: !!note || !ok,
  sub: note || (ok ? `车卡住开不出来时，拖到附近安全的位置，${towPayment(save).row}` : reason),
})
