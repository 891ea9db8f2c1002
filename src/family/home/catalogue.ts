// What can be bought for the four rooms of the family's home.
import { isCount } from '../../core/checks'
import type { HouseholdId } from '../households'

/** Rises when items or prices change: every quote and every purchase carries it. */
export const CATALOGUE_VERSION = 5

export const SPACES = ['living', 'balcony', 'study', 'bedroom'] as const
export type Space = (typeof SPACES)[number]

const ROWS = [
  ['living-base', 'living', '客厅基础布置', 2750, '整洁地面、墙面与窗帘'],
  ['living-sofa', 'living', '沙发与茶几', 2200, '休息区增加沙发和茶几'],
  ['living-light', 'living', '温暖照明', 770, '落地灯与柔和暖光'],
  ['balcony-base', 'balcony', '阳台整理', 3960, '整理地面与栏边区域'],
  ['balcony-leisure', 'balcony', '家庭休闲角', 2750, '属于家人的休闲角'],
  ['balcony-green', 'balcony', '绿植架', 1540, '花架与盆栽'],
  ['study-base', 'study', '多用房整理', 5720, '整洁的书房与兴趣室'],
  ['study-desk', 'study', '家庭兴趣桌', 3300, '符合家庭爱好的兴趣桌'],
  ['study-shelf', 'study', '收藏柜', 2200, '收藏柜，陈列已有照片与旅行纪念'],
  ['bedroom-base', 'bedroom', '卧室整理', 3520, '一张新床，铺好干净床品'],
  ['bedroom-wardrobe', 'bedroom', '衣柜与穿衣镜', 1980, '高衣柜，门上嵌一面穿衣镜'],
  ['bedroom-nook', 'bedroom', '床头小角', 990, '床头柜、小夜灯和一盆绿植'],
] as const satisfies [id: string, space: Space, name: string, yuan: number, preview: string][]

export type HomeItemId = (typeof ROWS)[number][0]

export interface HomeItem {
  readonly id: HomeItemId
  readonly space: Space
  readonly name: string
  readonly priceMinor: number
  readonly preview: string
  /** what must stand in the home before it */
  readonly requires: readonly HomeItemId[]
}

/** Purchases are stored by id and paid in whole tenths: a slip in the table must not reach a save. */
function checkedCatalogue(items: readonly HomeItem[]): readonly HomeItem[] {
  const isSound =
    new Set(items.map(({ id }) => id)).size === items.length && items.every(item => isCount(item.priceMinor))
  if (!isSound) throw new Error('Invalid home catalogue')
  return Object.freeze(items.map(item => Object.freeze(item)))
}

export const HOME_ITEMS = checkedCatalogue(
  ROWS.map(([id, space, name, yuan, preview]) => ({ id, space, name, priceMinor: yuan * 10, preview, requires: [] })),
)

export const homeItem = (id: unknown): HomeItem | undefined => HOME_ITEMS.find(item => item.id === id)

/** Two pieces are something else in every household. */
const OWN_LOOKS = {
  'balcony-leisure': {
    solo: '猫爬架与靠垫',
    couple: '双人休闲角',
    kid: '儿童小桌与收纳',
    folks: '躺椅与茶桌',
    pup: '狗窝与玩具角',
  },
  'study-desk': {
    solo: '阅读与收藏桌',
    couple: '双人兴趣桌',
    kid: '朵朵的画桌',
    folks: '爸妈的兴趣桌',
    pup: '书桌与遛狗装备架',
  },
} as const satisfies Partial<Record<HomeItemId, Record<HouseholdId, string>>>

type OwnLook = keyof typeof OWN_LOOKS

/** Names the picture of a piece. */
export type VisualKey = Exclude<HomeItemId, OwnLook> | `${OwnLook}-${HouseholdId}`

const hasOwnLook = (id: HomeItemId): id is OwnLook => Object.hasOwn(OWN_LOOKS, id)

/** What an item is in a household. */
export const visualOf = ({ id, name }: HomeItem, household: HouseholdId): { key: VisualKey; name: string } =>
  hasOwnLook(id) ? { key: `${id}-${household}`, name: OWN_LOOKS[id][household] } : { key: id, name }
