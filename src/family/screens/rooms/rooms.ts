// The four rooms as they are shown: what stands in each, and what can be bought for the one in sight.

import { type HomeItemId, SPACES, type Space } from '../../home/catalogue'
import type { HomeGrowthView } from '../../home/commands'
import type { SpokenLine } from '../../text'
import { ANIMAL_BOXES, type Box, HOME_LAYER_BOXES, type PictureKey } from '../pictures'

const TITLES: Readonly<Record<Space, string>> = { living: '客厅', balcony: '阳台', study: '多用房', bedroom: '卧室' }

export interface Layer {
  id: string
  assetKey: PictureKey
  alt: string
  box: Box
  /** The picture keeps its proportions, and stands on the lower edge of the box. */
  naturalSize?: boolean
}

export interface Room {
  id: Space
  title: string
  /** from back to front */
  layers: Layer[]
  complete: boolean
  caption: string
}

export interface RoomOptions {
  space: Space
  /** a shift is being driven */
  driving: boolean
  /** a transaction is open, it is being written, and why it is not confirmed */
  pending: boolean
  busy: boolean
  error: string
  dog: { owned: boolean; chapter: number; pose: 'sit' | 'bed' }
}

/** What somebody of the family says about the piece that was just bought. */
export interface JustBought extends SpokenLine {
  id: HomeItemId
}

type Item = HomeGrowthView['items'][number]

export const homePriceText = (minor: number | null): string =>
  minor === null ? '暂不可用' : `¥${String(minor / 10).replace(/\B(?=(\d{3})+(\.|$))/g, ',')}`

/** The dog that was taken in hides for its first chapter. */
const SETTLED_IN = 2

function animals({ hh }: HomeGrowthView, { dog }: RoomOptions): Layer[] {
  const animal = (id: string, assetKey: keyof typeof ANIMAL_BOXES, alt: string): Layer[] => [
    { id, assetKey, alt, box: ANIMAL_BOXES[assetKey], naturalSize: true },
  ]
  const pup = hh === 'pup' ? animal('pup', 'pup-bed', '小狗趴在窝里等你回家') : []
  if (!dog.owned || dog.chapter < SETTLED_IN) return pup
  const sits = dog.pose === 'sit'
  return [...pup, ...animal('dog', sits ? 'dog-sit' : 'dog-bed', sits ? '年糕坐在家里等你' : '年糕在旧外套上睡着了')]
}

function room(id: Space, view: HomeGrowthView, options: RoomOptions): Room {
  const title = TITLES[id]
  const items = view.items.filter(({ space }) => space === id)
  const pieces = items
    .filter(({ quote }) => quote.status === 'owned')
    .map(({ id, visual: { key, name } }): Layer => ({ id, assetKey: key, alt: name, box: HOME_LAYER_BOXES[key] }))
  const complete = !options.pending && pieces.length === items.length
  const count = complete
    ? `${title}入住纪念 · 一点点布置好的日子`
    : `已购买 ${pieces.length}/${items.length} · ${title}`
  return {
    id,
    title,
    layers: id === 'living' ? [...pieces, ...animals(view, options)] : pieces,
    complete,
    caption: options.pending ? '布置正在保存，成果待确认' : count,
  }
}

function buildRow({ id, name, preview, visual, quote }: Item, { pending, driving }: RoomOptions) {
  const { status } = quote
  const priceText = homePriceText(quote.priceMinor)
  const needsHousing = status === 'locked' && quote.missing.includes('housing')
  const reasons = {
    owned: pending ? '待保存确认' : '',
    locked: '先完成住房心愿',
    insufficient: `还差 ${homePriceText(quote.remainingMinor)}`,
    available: '',
  }
  const action = needsHousing ? 'home-housing' : status === 'available' ? `home-buy:${id}` : null
  return {
    id,
    title: name,
    description: visual.name === name ? preview : `${visual.name} · ${preview}`,
    priceText,
    status,
    reason: reasons[status],
    pendingOwned: pending && status === 'owned',
    needsHousing,
    actionLabel: needsHousing ? '查看住房心愿' : `${priceText} 购买`,
    buyAction: pending || driving ? null : action,
  }
}

export type BuildRow = ReturnType<typeof buildRow>

function housingHint(hasHousing: boolean, pending: boolean): string {
  if (pending) return '这笔购买正在保存，确认后就会摆放在家里。'
  return hasHousing ? '挑选喜欢的物件，点击价格即可购买。' : '先完成心愿单中的住房心愿，就能购买家里的布置。'
}

export function projectHomeGrowth(view: HomeGrowthView, options: RoomOptions) {
  const { space, driving, pending, busy, error } = options
  const hasHousing = !!view.foundation
  const items = view.items.filter(item => item.space === space).map(item => buildRow(item, options))
  return {
    selectedSpace: space,
    spaces: SPACES.map(id => room(id, view, options)),
    items,
    readOnlyReason: pending ? '正在保存，确认后再继续布置' : driving ? '返回首页后再布置' : '',
    pending,
    busy,
    error,
    /** These three go back with a purchase: the player buys only at the terms that he saw. */
    revision: view.revision,
    catalogVersion: view.catalogVersion,
    balanceMinor: view.items[0].quote.balanceMinor,
    hasHousing,
    housingText: view.hh === 'folks' ? '老房焕新' : '家的成长',
    housingHint: housingHint(hasHousing, pending),
    complete: !pending && view.complete,
    actions: [
      ...SPACES.map(id => `home-space:${id}`),
      'home-save-help',
      ...(hasHousing || pending ? [] : ['home-housing']),
      ...(pending && !busy ? ['home-save-retry'] : []),
      ...items.flatMap(({ buyAction }) => buyAction ?? []),
    ],
  }
}

export type RoomsModel = ReturnType<typeof projectHomeGrowth> & { justBought?: JustBought | null }
