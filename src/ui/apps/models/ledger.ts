// Where the savings came from and where they went, card by card, down to what is there now.
import { fixLedger } from '../../../career/ledger'
import type { BonusSource, Career, Ledger } from '../../../career/record'
import { BK } from '../../../career/today'
import { isNumber } from '../../../core/checks'
import { r1 } from '../../../core/math'
import { money } from '../../../core/money'
import { clone } from '../../../core/plain-data'

export interface LedgerRow {
  name: string
  value: string
  sign: 'pos' | 'neg' | ''
  /** a part of the row above */
  sub?: true
  total?: true
}

export interface LedgerSection {
  id: string
  title: string
  /** shifts */
  count?: number
  rows: LedgerRow[]
  note?: string
}

/**
 * The order of the keys is the order of the rows. The type asks for a name for every source, so a
 * new one can't be left out here.
 */
const BONUSES: Record<BonusSource, string> = {
  king: '王者红包和流水',
  book: '路书点满奖励',
  task: '冲单奖励',
  speed: '快送奖励',
  law: '守法奖励',
  race: '起步较量奖金',
  turf: '称霸路段',
  ins: '被追尾，对方保险赔的',
}

/** Columns that only some drivers have may be absent, or damaged. */
const orZero = (amount: unknown): number => (isNumber(amount) ? amount : 0)
/**
 * Ten minor units make a yuan, so 250 is ¥25. A column that is absent or damaged gives zero and
 * not NaN.
 */
const ofMinor = (amount: unknown): number => orZero(amount) / 10
const sum = (amounts: readonly unknown[]): number => r1(amounts.reduce<number>((all, one) => all + orZero(one), 0))

/**
 * Text and sign are taken from the same `r1` result, so they can't disagree. `money` writes a
 * minus by itself but no plus: -5 gives -¥5.0, and zero stays without a sign.
 */
function row(name: string, amount: number): LedgerRow {
  const yuan = r1(amount)
  return { name, value: (yuan > 0 ? '+' : '') + money(yuan), sign: yuan > 0 ? 'pos' : yuan < 0 ? 'neg' : '' }
}
/**
 * Tests the amount after `r1`, as `row` does, so no row appears that would read as zero.
 */
const unlessZero = (name: string, amount: number): LedgerRow[] => (r1(amount) ? [row(name, amount)] : [])
/**
 * Takes no plus sign, unlike a row: a total is a balance and not a movement.
 */
const total = (name: string, yuan: number): LedgerRow => ({
  name,
  value: money(yuan),
  sign: yuan < 0 ? 'neg' : '',
  total: true,
})

/**
 * What the named sources do not explain becomes a row of its own, so the parts add up to the bonus
 * above them: with 95 in all and 88 for the king, 7 is left. All are marked as parts, because
 * adding them to the total would count them twice.
 */
const bonusParts = ({ bk, bonus }: Ledger): LedgerRow[] =>
  [
    ...Object.entries(BONUSES).flatMap(([source, name]) => unlessZero(name, bk[source as BonusSource])),
    ...unlessZero('其他奖励', bonus - sum(BK.map(source => bk[source]))),
  ].map(part => ({ ...part, sub: true }))

const busRows = (bus: NonNullable<Ledger['bus']>): LedgerRow[] => [
  row('公交单次票款', ofMinor(bus.ticketMinor)),
  row('公交月卡分摊', ofMinor(bus.passMinor)),
  row('公交服务补贴', ofMinor(bus.bonusMinor)),
  row('公交油 / 电费', -ofMinor(bus.energyMinor)),
  row('公交交通罚款', -ofMinor(bus.finesMinor)),
  row('公交修车', -ofMinor(bus.repairMinor)),
]

function broughtHome(led: Ledger): LedgerRow[] {
  const { freight, bus } = led
  // Both are booked among the service fees.
  const [tolls, damage] = [ofMinor(freight?.tollMinor), ofMinor(freight?.damageMinor)]
  // Tolls and damage are taken out of the service fees and listed apart, so that nothing is
  // counted twice. With fees of 30 and tolls of 25 the fees' row shows -5 and the tolls' row -25,
  // together 30. The total is the stored `net` and not a sum of these rows, so a new column of the
  // ledger needs a row here or the card no longer adds up.
  return [
    row('订单流水', led.gross),
    row('平台抽成', -led.comm),
    row('乘客 / 货主小费', led.tips),
    row('平台奖励', led.bonus),
    ...bonusParts(led),
    row('油 / 电费', -led.energy),
    row('交通罚款', -led.fines),
    row('服务扣费', tolls + damage - led.serviceFees),
    row('修车', -led.repair),
    ...(freight ? [row('货运过路费', -tolls)] : []),
    ...unlessZero('旧货单货损扣款', -damage),
    ...unlessZero('服务区便利店', -led.store),
    ...unlessZero('拖车救援', -led.tow),
    ...unlessZero('广告加护', orZero(led.adBuff)),
    ...unlessZero('养家空驶过路费', -led.toll),
    ...unlessZero('外城住宿', -led.hotel),
    ...(bus ? busRows(bus) : []),
    total('合计带回家', led.net),
  ]
}

/**
 * Costs are stored as positive amounts and turned negative here. The first four rows stay even at
 * zero; the rest appear once something was spent.
 */
const spending = ({ sp }: Ledger, spent: number): LedgerRow[] => [
  row('实现心愿', -sp.wish),
  row('布置我的家', -sp.home),
  row('买车', -sp.car),
  row('装备 / 车内饰品', -sp.gear),
  ...unlessZero('在路上', -orZero(sp.trip)),
  ...unlessZero('房贷还款', -sp.mortgage),
  ...unlessZero('安装职业 App', -orZero(sp.app)),
  ...unlessZero('解锁称号获取提示', -sp.titleGuide),
  total('合计', -spent),
]

/**
 * A ledger is optional: without one, undefined is passed on for `fixLedger` to deal with. It gets
 * a new object with a cloned ledger, so its repairs reach neither the career nor the record inside
 * it.
 */
export function projectLedger({ cash, days, led: stored }: Career): { since: number; sections: LedgerSection[] } {
  // Drawing a page must not change the save.
  const led = fixLedger({ cash, days, led: stored && clone(stored) })
  const { wish, car, gear, app, home, mortgage, titleGuide, trip } = led.sp
  // Lists the same eight kinds as the rows of `spending`; a new kind has to be added in both
  // places. Going through `sum` makes a kind that is absent count as zero.
  const spent = sum([wish, car, gear, app, home, mortgage, titleGuide, trip])
  const since = orZero(led.since)
  // Opening balance, plus what came home, less what was spent, plus gifts should give the cash.
  // The total is the career's real cash and is not worked out from the rows, so money booked
  // nowhere would show as a difference.
  const check = [
    row('开始记账时的存款', led.open),
    row('带回家', led.net),
    row('花出去', -spent),
    ...unlessZero('家里给的', led.gift),
    total('现在存款', cash),
  ]
  const note = `从第 ${since} 天开始按项记账，那之前的钱没有分项，都算在「开始记账时的存款」里。`
  // The gifts appear only when there are any and stand before the check, so find a section by its
  // `id` and not by its position.
  const sections = [
    { id: 'earned', title: '收车带回家', count: led.shifts, rows: broughtHome(led) },
    { id: 'spent', title: '花出去的', rows: spending(led, spent) },
    ...(led.gift ? [{ id: 'gifts', title: '家里给的', rows: [row('零花钱', led.gift)] }] : []),
    { id: 'check', title: '对一下账', rows: check, note },
  ]
  return { since, sections }
}
