// Buying the home and what stands in it. A command changes a save's candidate whole or not at all, and writes nothing.
import { type CareerId, valid } from '../../career/careers'
import type { Career, Save } from '../../career/record'
import { isCount, isRecord } from '../../core/checks'
import { clone } from '../../core/plain-data'
import { saveVersion } from '../../core/save-version'
import { post } from '../chat/chat'
import { type HouseholdId, isHousehold, type Who } from '../households'
import { reborn as forgetStory } from '../new-home'
import type { FamilyRecord } from '../record'
import { format } from '../text'
import { grant, wish, wishes } from '../wishes/wishes'
import { CATALOGUE_VERSION, HOME_ITEMS, type HomeItem, homeItem, type Space, visualOf } from './catalogue'
import { CONTRACT, hasHousing, inspect, isHousingWish, newEstate, pay, type RefusalCode, toMinor } from './estate'
import { remarkOn } from './remarks'

/** Format versions of the save: older games know no bedroom, and no mortgage at today's prices. */
const NEEDS_VERSION = { bedroom: 5, mortgage: 9 }

export interface HomeContext {
  /** the career in whose chat the family answers */
  app: CareerId
  who: Who
  hh: HouseholdId
  /** the player is at home: a saved shift is not being driven */
  paused: boolean
}

export interface Quote {
  id: HomeItem['id']
  catalogVersion: number
  revision: number
  priceMinor: number
  /** null, as what is still to be saved, when the savings are no amount of money */
  balanceMinor: number | null
  remainingMinor: number | null
  status: 'owned' | 'locked' | 'insufficient' | 'available'
  missing: ('housing' | HomeItem['id'])[]
}

export interface BuyCommand {
  kind: 'buy'
  itemId: string
  /** as the player saw them */
  expectedRevision: number
  expectedCatalogVersion: number
}

interface HomeReceipt {
  kind: 'buy' | 'housing'
  itemId: string
  paidMinor: number
  balanceMinor: number
  revision: number
}

export type HomeAnswer =
  | { ok: true; changed: boolean; duplicate: boolean; receipt: HomeReceipt }
  | { ok: false; code: RefusalCode; reason: string }

export const refused = (code: RefusalCode): HomeAnswer => ({ ok: false, code, reason: code })

/** @param paidMinor nothing for what the family has already */
function bought({ cash, homeEstate }: Career, kind: HomeReceipt['kind'], itemId: string, paidMinor = 0): HomeAnswer {
  const receipt = { kind, itemId, paidMinor, balanceMinor: toMinor(cash)!, revision: homeEstate.revision }
  return { ok: true, changed: paidMinor > 0, duplicate: !paidMinor, receipt }
}

function quoteOf(career: Career, { id, priceMinor, requires }: HomeItem): Quote {
  const { owned, revision } = career.homeEstate
  const balanceMinor = toMinor(career.cash)
  const remainingMinor = balanceMinor === null ? null : Math.max(0, priceMinor - balanceMinor)
  const missing: Quote['missing'] = [
    ...(hasHousing(career) ? [] : (['housing'] as const)),
    ...requires.filter(needed => !owned[needed]),
  ]
  const forSale = missing.length ? 'locked' : remainingMinor === 0 ? 'available' : 'insufficient'
  const status = owned[id] ? 'owned' : forSale
  return { id, catalogVersion: CATALOGUE_VERSION, revision, priceMinor, balanceMinor, remainingMinor, status, missing }
}

export function quote(career: Career, id: string): Quote | null {
  const item = homeItem(id)
  return item ? quoteOf(career, item) : null
}

/** The wish that gives a household a home of its own. */
export const housingWish = (household: HouseholdId): 'home' | 'reno' => (household === 'folks' ? 'reno' : 'home')

/** Wishes that take up a place in the home, and where. */
const WISHED_PIECES: Readonly<Record<string, Space>> = {
  projector: 'living',
  tv: 'living',
  piano: 'study',
  chair: 'living',
}
/** Keepsakes have theirs in the study. */
const KEEPSAKES = [
  ['photo', '家人的合照'],
  ['shell', '海边的贝壳'],
  ['draw', '家人的纪念'],
] as const

/** What the family has at home that is not from the catalogue. */
function displaysOf(family: FamilyRecord): { id: string; name: string; space: Space }[] {
  const pieces = wishes(family).flatMap(({ id, name }) => {
    const space = WISHED_PIECES[id]
    return space && family.wishes[id] ? [{ id, name: format(name, family), space }] : []
  })
  const kept = KEEPSAKES.filter(([id]) => family.keeps[id]).map(([id, name]) => ({ id, name, space: 'study' as const }))
  return [...pieces, ...kept]
}

/** The catalogue as it looks to this family, with its prices and what of it is theirs. */
export function view(career: Career, { hh }: Pick<HomeContext, 'hh'>) {
  const { foundation, revision } = career.homeEstate
  const items = HOME_ITEMS.map(item => ({ ...item, visual: visualOf(item, hh), quote: quoteOf(career, item) }))
  const complete = items.every(item => item.quote.status === 'owned')
  return {
    items,
    displays: displaysOf(career.fam),
    foundation,
    revision,
    catalogVersion: CATALOGUE_VERSION,
    hh,
    housingWish: housingWish(career.fam.hh),
    goal: null,
    complete,
  }
}

export type HomeGrowthView = ReturnType<typeof view>

/** Why nothing may be bought on this save. */
function objection({ v, career, shift }: Save, { app, who, hh, paused }: HomeContext): RefusalCode | null {
  if (!saveVersion.writable(v) || !inspect(career).ok || toMinor(career.cash) === null) return 'INVALID_SAVE'
  if (shift && !paused) return 'ACTIVE_SHIFT'
  const { fam } = career
  const atHome = fam.picked && isRecord(fam.wishes) && isRecord(fam.keeps) && fam.hh === hh && fam.who === who
  return atHome && valid(app) && isHousehold(hh) ? null : 'INVALID_SAVE'
}

/** A copy of the career that has paid, one revision on; null when the books can't take it. */
function afterPaying(career: Career, group: 'home' | 'wish', minor: number): Career | null {
  const copy = clone(career)
  return isCount(++copy.homeEstate.revision) && pay(copy, group, minor) ? copy : null
}

/** Buys a piece for a room. */
export function apply(save: Save, command: BuyCommand, context: HomeContext): HomeAnswer {
  const code = objection(save, context)
  if (code) return refused(code)
  const item = homeItem(command.itemId)
  if (!item || command.kind !== 'buy') return refused('UNKNOWN_ITEM')
  const { status, revision, catalogVersion, priceMinor } = quoteOf(save.career, item)
  if (status === 'owned') return bought(save.career, 'buy', item.id)
  if (command.expectedRevision !== revision || command.expectedCatalogVersion !== catalogVersion) {
    return refused('STALE_QUOTE')
  }
  if (status !== 'available') return refused(status === 'locked' ? 'LOCKED' : 'INSUFFICIENT_FUNDS')

  const career = afterPaying(save.career, 'home', priceMinor)
  if (!career) return refused('INVALID_SAVE')
  const { homeEstate: estate, fam } = career
  estate.owned[item.id] = { paidMinor: priceMinor, catalogVersion, acquiredSeq: estate.revision }
  if (estate.goalId === item.id) estate.goalId = null
  const [speaker, remark] = remarkOn(item.id, fam.hh)
  post(fam, [[speaker, format(remark, fam)]], context.app)
  save.career = career
  if (item.space === 'bedroom') saveVersion.raise(save, NEEDS_VERSION.bedroom)
  return bought(career, 'buy', item.id, priceMinor)
}

/** Pays down on a new home, or pays for the renovation of the parents' old one. */
export function buyHousingWish(save: Save, id: string, context: HomeContext): HomeAnswer {
  const code = objection(save, context)
  if (code) return refused(code)
  const wished = wish(id, save.career.fam)
  if (!wished || !isHousingWish(id)) return refused('UNKNOWN_WISH')
  if (hasHousing(save.career)) return bought(save.career, 'housing', id)
  if (save.career.cash < wished.price) return refused('INSUFFICIENT_FUNDS')

  const priceMinor = wished.price * 10
  const career = afterPaying(save.career, 'wish', priceMinor)
  if (!career) return refused('INVALID_SAVE')
  grant(career.fam, id, career.days, context.app)
  career.homeEstate.foundation = { source: `wish-${id}` }
  if (id === 'home') {
    career.homeEstate.version = 2
    career.homeEstate.mortgage = { version: 1, ...CONTRACT, paidTerms: 0 }
    saveVersion.raise(save, NEEDS_VERSION.mortgage)
  }
  save.career = career
  return bought(career, 'housing', id, priceMinor)
}

/** Another life: home, debt and story are gone, the savings and their ledger stay. */
export function reborn(career: Career): { ok: true; changed: true } {
  forgetStory(career.fam)
  career.homeEstate = newEstate()
  return { ok: true, changed: true }
}
