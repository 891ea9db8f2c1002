import type { TowView } from '../../sim/contact/tow'
import type { TowRow } from './models/settings-model'

/**
 * Whether a tow can be called now.
 * @param note why the last one failed; told once
 * @param own what pays for it
 */
export const towRow = ({ priceMinor, ok, reason }: TowView, note: string, own: '本单' | '本班'): TowRow => ({
  price: `¥${priceMinor / 10}`,
  ok,
  warn: !!note || !ok,
  sub: note || (ok ? `车卡住开不出来时，拖到附近安全的位置，费用从${own}收入扣` : reason),
})
