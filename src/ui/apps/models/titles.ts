// The walls of titles: one for each career, and under the taxi's those of the road book.
import { HOME_CITY } from '../../../atlas/cities'
import type { BusTitleWall } from '../../../bus/title-wall'
import type { Career } from '../../../career/record'
import { money } from '../../../core/money'
import { TITLE_GUIDE_PRICE } from '../../../taxi/driver/title-guide'
import { TNAME, TORDER, TREAL } from '../../../taxi/driver/titles'
import type { Saving } from './offers'
import { TGUIDE } from './title-hints'

export interface WallTitle {
  id: string
  name: string
  /** times earned */
  count: number
  /** shares it */
  action: string
  hint: string
  /** only realistic driving earns it */
  real?: boolean
  /** how far the driver has come, where that is counted */
  value?: number
  target?: number
  progress?: string
}

/** A wall as its career knows it. */
export interface CareerWall extends Partial<Pick<BusTitleWall, 'ok' | 'reason' | 'drivingRecords'>> {
  titles: WallTitle[]
  got: number
  total: number
  realHint?: string
}

/** The hints of all walls are one purchase. */
export interface GuideOffer extends Saving {
  price: number
  canBuy: boolean
  /** why not */
  reason: string
}

export interface TitleWall extends CareerWall {
  career: 'taxi' | 'bus' | 'freight' | 'delivery'
  canShare: boolean
  shareBusy: boolean
  /** null when there is nothing to sell */
  guide: GuideOffer | null
  book: BookTitles | null
}

export function taxiWall({ titles: earned, titleGuideUnlocked }: Career, canShare: boolean): CareerWall {
  const hasGuide = titleGuideUnlocked === true
  const titles = TORDER.map(id => {
    const count = earned[id] || 0
    return {
      id,
      count,
      name: count || hasGuide ? TNAME[id] : '？？？',
      action: count && canShare ? `tshare:${id}` : '',
      real: TREAL.includes(id),
      hint: hasGuide && !count ? TGUIDE[id] : '',
    }
  })
  return { titles, got: titles.filter(({ count }) => count).length, total: titles.length }
}

export interface GuideFacts {
  /** the purchase itself, while it is being written */
  saving: Saving
  /** every record of the save passes its check */
  safe: boolean
  /** and nothing else is being written or shared */
  ready: boolean
}

export function guideOffer(career: Career, wall: CareerWall, { saving, safe, ready }: GuideFacts): GuideOffer | null {
  if (career.titleGuideUnlocked === true || wall.got >= wall.total) return null
  const price = TITLE_GUIDE_PRICE
  const short = career.cash < price ? `还差 ${money(price - career.cash)}` : ''
  const reason = !safe ? '存档状态暂不可用，请先查看存档帮助' : ready ? short : '请先等待当前进度保存确认'
  return { ...saving, price, canBuy: !reason, reason }
}

/** What the wall reads of the map's road book. */
export interface RoadBookPages {
  BOOK: readonly { id: string; city: string; title: string; cash: number }[]
  bookPlaces(city: string): readonly { id: string; page: string }[]
}

export function projectBookTitles({ book = {}, places = {}, charms }: Career, pages: RoadBookPages) {
  const titles = pages.BOOK.map(({ id, city, title, cash }) => {
    const onPage = pages.bookPlaces(city).filter(({ page }) => page === id)
    const done = onPage.filter(place => Object.hasOwn(places, place.id)).length
    const got = Object.hasOwn(book, id)
    return {
      ...{ id, city, name: title, got, cash },
      percent: got ? 100 : Math.round((done / onPage.length) * 100) || 0,
      status: got ? `第 ${book[id]} 天获得` : `${done} / ${onPage.length}`,
    }
  })
  const away = titles.filter(({ city }) => city !== HOME_CITY)
  const charm = charms.includes('citymap') ? '已得挂件「落霞城市地图」' : '四片都送满，得挂件「落霞城市地图」'
  return {
    got: titles.filter(({ got }) => got).length,
    total: titles.length,
    groups: [
      { id: HOME_CITY, name: '落霞', note: charm, titles: titles.filter(({ city }) => city === HOME_CITY) },
      { id: 'away', name: '外城', note: `每座送满再奖 ¥${away[0]?.cash}`, titles: away },
    ],
  }
}

export type BookTitles = ReturnType<typeof projectBookTitles>
