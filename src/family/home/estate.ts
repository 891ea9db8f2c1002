// The family's home as the save keeps it: how they came by it, what stands in it, and what is owed on it.
import { isOrdinal } from '../../career/inspecting'
import { fixLedger, spend } from '../../career/ledger'
import type { Career } from '../../career/record'
import { isCount, isNumber, isRecord } from '../../core/checks'
import { lookUp } from '../../core/plain-data'
import { type HomeItemId, homeItem } from './catalogue'

/** A wish that came true before there was an estate is a legacy. */
const SOURCES = ['legacy-home', 'legacy-reno', 'wish-home', 'wish-reno'] as const

export interface Mortgage {
  version: 1
  principalMinor: number
  interestMinor: number
  installmentMinor: number
  totalTerms: number
  paidTerms: number
}

export interface OwnedItem {
  paidMinor: number
  catalogVersion: number
  /** the estate's revision right after the purchase */
  acquiredSeq: number
}

export interface HomeEstate {
  /** 2 has a mortgage; 1 may not even have the key */
  version: 1 | 2
  /** counts every change, instalments too: a quote from before one is stale */
  revision: number
  /** null while the family has no home of its own */
  foundation: { source: (typeof SOURCES)[number] } | null
  owned: Partial<Record<HomeItemId, OwnedItem>>
  /** never set any more, but older games insist on the key */
  goalId: HomeItemId | null
  mortgage?: Mortgage
}

export const CONTRACT = { principalMinor: 165000, interestMinor: 165000, installmentMinor: 2200, totalTerms: 150 }
/** From before prices rose: still paid, never signed. */
const OLDER_CONTRACT = { principalMinor: 150000, interestMinor: 150000, installmentMinor: 2000, totalTerms: 150 }

type Home = Pick<Career, 'homeEstate' | 'fam'>

export const newEstate = (): HomeEstate => ({ version: 1, revision: 0, foundation: null, owned: {}, goalId: null })

/** A new home on a down payment, or the parents' old one made new. */
export const isHousingWish = (id: string): id is 'home' | 'reno' => id === 'home' || id === 'reno'

const grantedHousing = ({ fam }: Partial<Home>) => (['home', 'reno'] as const).find(id => fam?.wishes[id])

/** Also asked by drives that are only set up for a picture, whose careers have no home. */
export const hasHousing = (career: Partial<Home>): boolean =>
  !!(career.homeEstate?.foundation || grantedHousing(career))

export const isWishOwned = (career: Home, id: string): boolean =>
  isHousingWish(id) ? hasHousing(career) : !!career.fam.wishes[id]

/** Gives a save from before there were estates its own. A stored one stays, whatever it is. */
export function migrateCareer(career: Home): void {
  if (Object.hasOwn(career, 'homeEstate')) return
  const granted = grantedHousing(career)
  career.homeEstate = { ...newEstate(), foundation: granted ? { source: `legacy-${granted}` } : null }
}

function isMortgage(mortgage: unknown): boolean {
  if (!isRecord(mortgage) || mortgage.version !== 1) return false
  const isSigned = (contract: typeof CONTRACT) =>
    Object.entries(contract).every(([term, sum]) => mortgage[term] === sum)
  const { paidTerms } = mortgage
  return [CONTRACT, OLDER_CONTRACT].some(isSigned) && isCount(paidTerms) && paidTerms <= CONTRACT.totalTerms
}

function isPurchase(purchase: unknown, revision: number): boolean {
  if (!isRecord(purchase)) return false
  const { paidMinor, catalogVersion, acquiredSeq } = purchase
  return isCount(paidMinor) && isOrdinal(catalogVersion) && isOrdinal(acquiredSeq) && acquiredSeq <= revision
}

/** Each check may rely on those before it. */
const CHECKS: readonly [reason: string, holds: (estate: HomeEstate, career: Home) => boolean][] = [
  [
    '住房资产格式或版本暂不兼容，请保留存档并升级游戏',
    estate => isRecord(estate) && [1, 2].includes(estate.version) && isCount(estate.revision) && isRecord(estate.owned),
  ],
  [
    '住房资格无效，请保留存档',
    ({ foundation }) => foundation === null || (isRecord(foundation) && SOURCES.includes(foundation.source)),
  ],
  [
    '房贷记录无效，请保留存档并升级游戏',
    estate =>
      estate.version === 2
        ? estate.foundation?.source === 'wish-home' && isMortgage(estate.mortgage)
        : !Object.hasOwn(estate, 'mortgage'),
  ],
  ['住房资格与心愿记录不一致，请保留存档', ({ foundation }, career) => !!foundation || !grantedHousing(career)],
  [
    '建设资产或前置记录无效，请保留存档',
    ({ owned, foundation, revision }) =>
      Object.entries(owned).every(
        ([id, purchase]) =>
          foundation && isPurchase(purchase, revision) && homeItem(id)?.requires.every(needed => owned[needed]),
      ),
  ],
  ['建设目标无效，请保留存档', ({ goalId, owned }) => goalId === null || (!!homeItem(goalId) && !owned[goalId])],
]

/** Whether the estate can be read. One that can't is never repaired, and never written over. */
export function inspect(career: Home): { ok: true } | { ok: false; code: 'home-save'; reason: string } {
  const failed = CHECKS.find(([, holds]) => !holds(career.homeEstate, career))
  return failed ? { ok: false, code: 'home-save', reason: failed[0] } : { ok: true }
}

/** Yuan in 0.1 yuan; null for whatever is no whole number of those. */
export function toMinor(yuan: unknown): number | null {
  if (!isNumber(yuan)) return null
  const minor = Math.round(yuan * 10)
  return Number.isSafeInteger(minor) && Math.abs(yuan * 10 - minor) < 0.001 ? minor : null
}

/** Takes money from the savings and books it. Whether there is enough is the caller's question. */
export function pay(
  payer: Pick<Career, 'cash' | 'days' | 'led'>,
  group: 'home' | 'wish' | 'mortgage',
  minor: number,
): boolean {
  const balance = toMinor(payer.cash)
  const spent = toMinor(fixLedger(payer).sp[group])
  if (balance === null || !isCount(spent) || !isCount(spent + minor)) return false
  payer.cash = (balance - minor) / 10
  spend(payer, group, minor / 10)
  return true
}

const REFUSALS = {
  UNKNOWN_ITEM: '物件不存在',
  STALE_QUOTE: '价格或余额已更新，请重新购买',
  LOCKED: '请先在心愿页完成购房心愿',
  INSUFFICIENT_FUNDS: '存款还不够',
  ACTIVE_SHIFT: '返回首页后再布置',
  INVALID_SAVE: '存档暂不可用，请查看存档帮助',
  UNKNOWN_WISH: '当前家庭没有这项住房心愿',
  STORY_NOT_READY: '故事进度已更新，请再看一下',
}

export type RefusalCode = keyof typeof REFUSALS

/** What to tell the player about a change of the home that was refused. */
export function errorText(answer: unknown): string {
  const code = isRecord(answer) ? String(answer.code) : ''
  return lookUp(REFUSALS, code) ?? '操作未完成，请刷新后重试'
}
