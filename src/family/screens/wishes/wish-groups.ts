// The wish list as it is shown: the home, what can be had now, what must be saved for, and what came true.
import type { Career } from '../../../career/record'
import { clamp } from '../../../core/math'
import { money } from '../../../core/money'
import { isHousingWish, isWishOwned } from '../../home/estate'
import { type MortgageView, mortgageView } from '../../home/mortgage'
import type { FamilyRecord } from '../../record'
import { format } from '../../text'
import { DOG, type Wish } from '../../wishes/wish-table'
import { wishes } from '../../wishes/wishes'

/** What keeps the player from changing his home now. */
export interface Holdups {
  /** a transaction is open */
  pending: boolean
  /** a shift is being driven */
  driving: boolean
}

const TITLES = { house: '我的住房', ready: '现在能实现', save: '再攒攒', done: '已完成' }
type GroupId = keyof typeof TITLES

export interface WishRow {
  id: string
  group: GroupId
  name: string
  got: boolean
  /** empty for a retired wish */
  hint: string
  mortgage: MortgageView | null
  disabled: boolean
  action: string | null
  /** leads to where the wish is fulfilled */
  link?: boolean
  label: string
  why: string
  /** per cent of the price that is saved */
  progress?: number
}

export interface WishGroup {
  id: GroupId
  title: string
  rows: WishRow[]
  collapsible: boolean
  open: boolean
}

/** Per cent of a meter that are filled however little is saved. */
const SLIVER = 2

function fulfilled({ id, name, msgs }: Wish, career: Career, family: FamilyRecord): WishRow {
  const housing = isHousingWish(id)
  const mortgage = housing ? mortgageView(career) : null
  const said = family.wishes[id] ? format(msgs[0][1], family) : '住房与装修已保留，无需再次购买'
  return {
    id,
    group: housing ? 'house' : 'done',
    name: format(name, family),
    got: true,
    hint: mortgage?.remainingTerms === 0 ? '150 期连载完结，撒花！这个家，从今天起全款是你的了。' : said,
    mortgage,
    disabled: true,
    action: null,
    label: housing ? '住房已具备' : '实现了',
    why: '这个心愿已经实现了',
  }
}

function wished({ id, name, price, hint }: Wish, cash: number, family: FamilyRecord, holdups: Holdups): WishRow {
  const short = cash < price ? `存款还差 ${money(price - cash)}` : ''
  const away = holdups.driving && isHousingWish(id) ? '返回首页后再买' : ''
  const why = holdups.pending ? '正在保存，确认后再买' : short || away
  const row: WishRow = {
    id,
    group: short ? 'save' : 'ready',
    name: format(name, family),
    got: false,
    hint: format(hint, family),
    mortgage: null,
    disabled: !!why,
    action: `wish:${id}`,
    label: `¥${price}`,
    why,
    ...(short && { progress: clamp(Math.floor((cash / price) * 100), SLIVER, 100) }),
  }
  if (id !== DOG.id) return row
  const toItsStory = {
    link: true,
    action: 'home-tab:family',
    label: '去家人页',
    hint: '领养入口在家人页的《回家有年糕》',
  }
  return { ...row, ...toItsStory, disabled: false, why: short }
}

/** @param doneOpen the fulfilled ones are unfolded */
export function projectWishes(career: Career, family: FamilyRecord, holdups: Holdups, doneOpen: boolean) {
  const rows = wishes(family).map(wish =>
    isWishOwned(career, wish.id) ? fulfilled(wish, career, family) : wished(wish, career.cash, family, holdups),
  )
  const wishGroups = (Object.keys(TITLES) as GroupId[])
    .map(
      (id): WishGroup => ({
        id,
        title: TITLES[id],
        rows: rows.filter(({ group }) => group === id),
        collapsible: id === 'done',
        open: id !== 'done' || doneOpen,
      }),
    )
    .filter(group => group.rows.length)
  return { wishGroups, wishesHeading: `${rows.filter(({ got }) => got).length} / ${rows.length}` }
}
