// The eleven quarters of the home city, and the shapes that their buildings take.

import type { TileWeights } from '../../../world/districts'
import type { Building } from '../../../world/street/building-record'
import type { HoodId } from './sign-tables'

type Range = readonly [min: number, max: number]

/** What a variant lacks stays as the street made it. */
export interface Variant extends Pick<Building, 'fac' | 'form' | 'rc' | 'top'> {
  /** upper floors, both ends included */
  fl?: Range
  /** m */
  h?: Range
  /** the upper part stands back */
  tier?: boolean
  /** chance of a chimney */
  chim?: number
  noShop?: boolean
  /** no crown */
  low?: boolean
}

export const VARIANT = {
  slab: {},
  walkup: { fac: 'walk', fl: [5, 7], form: 'gable', rc: 0 },
  walkupRed: { fac: 'walk', fl: [5, 6], form: 'gable', rc: 1 },
  brick: { fac: 'brick', fl: [4, 6], form: 'gable', rc: 1 },
  bay: { fac: 'bay', fl: [16, 30], top: 'frame' },
  bayMid: { fac: 'bay', fl: [10, 16], top: 'frame' },
  hotel: { fac: 'hotel', fl: [8, 14], top: 'ac' },
  tier: { h: [75, 140], tier: true },
  fins: { fac: 'fins', h: [60, 125] },
  finsTier: { fac: 'fins', h: [85, 145], tier: true },
  campus: { fac: 'band', h: [13, 22], top: 'garden', low: true },
  bandTower: { fac: 'band', h: [35, 60] },
  factory: { fac: 'factory', form: 'factory', h: [8, 12], chim: 0.35, noShop: true },
  lowShop: { fl: [1, 2], form: 'gable', rc: 0 },
  lowShopRed: { fl: [1, 2], form: 'gable', rc: 1 },
  midShop: { fl: [2, 3] },
  lowResi: { fl: [5, 9] },
} as const satisfies Record<string, Variant>

/** By name, in the order in which a draw walks through them. */
export type VariantWeights = Partial<Record<keyof typeof VARIANT, number>>

export interface Neighbourhood extends TileWeights {
  id: HoodId
  name: string
  /** junctions; its centre is their mean */
  at: readonly string[]
  /** weights of the sidewalk's tiles, where they are not the usual ones */
  S?: readonly number[]
  /** wall colours by the kind of building */
  pal: Partial<Record<string, readonly number[]>>
  /** by the kind of building, or `backResi` and `backOffice` for the back row */
  vary: Partial<Record<string, VariantWeights>>
  /** chance of a tank or of air conditioners on a plain flat roof */
  tops: number
  /** chance of lanterns on an old house */
  lan?: number
  /** chance of a pointed crown, a factor on the size, and the share of the sidewalk's trees that stay */
  tree: { sp: number; big?: Range; keep: number }
  shops: readonly string[]
  /** all of them among `SHOPS`, which alone are lettered upright */
  blades: readonly string[]
  malls?: readonly string[]
}

/** Of two that are equally near, the earlier one has a street. */
export const HOODS: readonly Neighbourhood[] = [
  // The old town: low houses with lanterns, alleys, wires overhead.
  {
    id: 'gulou',
    name: '鼓楼老街',
    at: ['lc-r4c2', 'lc-r5c3'],
    F: [3, 9, 1, 0, 0, 0, 1.2, 0, 0.2, 3.5],
    B: [4, 0.2, 1.2, 3, 0],
    pal: { old: [8, 9, 10, 23, 26], shop: [22, 26, 28, 8, 10], resi: [23, 26, 8] },
    vary: { shop: { lowShop: 2, midShop: 1 }, resi: { walkup: 1 }, backResi: { walkup: 3, lowResi: 1 } },
    tops: 0.4,
    lan: 0.8,
    tree: { sp: 0.08, big: [1.1, 1.3], keep: 0.75 },
    shops: ['茶馆', '老字号', '糕点铺', '中药铺', '裁缝铺', '书画店', '豆花', '酱园', '包子铺', '烤鸭'],
    blades: ['包子铺', '烤鸭', '面包房', '理发', '五金店', '兰州牛肉面'],
    malls: ['鼓楼商场'],
  },
  // Schools of red brick behind hedges.
  {
    id: 'xuefu',
    name: '育才学府',
    at: ['lc-r2c2', 'lc-r2c3'],
    F: [3, 0.5, 6, 0.6, 0.1, 0.1, 2.6, 0, 0.4, 0.4],
    B: [1.5, 1.2, 3, 3.5, 0.1],
    S: [6, 0.9, 2.4, 0.7, 1.5, 0, 4.5],
    pal: { shop: [24, 30, 26, 28], resi: [24, 25, 30, 26], office: [24, 30], podium: [24, 30] },
    vary: {
      shop: { midShop: 2, lowShopRed: 1 },
      resi: { brick: 3, walkup: 1, slab: 1 },
      backResi: { brick: 2, lowResi: 2, slab: 1 },
    },
    tops: 0.25,
    tree: { sp: 0.3, big: [1, 1.2], keep: 1 },
    shops: ['书店', '文具店', '打印复印', '自习室', '琴行', '奶茶', '咖啡', '麻辣烫'],
    blades: ['奶茶', '咖啡', '麻辣烫', '眼镜', '理发', '水果店'],
    malls: ['育才书城', '百货大楼'],
  },
  // Hotels and light boxes around the north station.
  {
    id: 'beizhan',
    name: '北站',
    at: ['lc-r1c4', 'lc-r1c5'],
    F: [6, 0.5, 3, 1.5, 0.6, 0.6, 0.6, 0, 0.5, 0.5],
    B: [1.5, 2, 3, 0.8, 0.3],
    pal: { shop: [0, 3, 6, 22, 29, 32], resi: [23, 29, 7, 32], office: [29, 34, 11] },
    vary: { shop: { slab: 2, midShop: 1 }, resi: { hotel: 3, walkup: 1, slab: 1 }, backResi: { hotel: 2, slab: 1 } },
    tops: 0.35,
    tree: { sp: 0.15, keep: 0.85 },
    shops: ['宾馆', '旅行社', '行李寄存', '小商品', '快餐', '特产', '手机维修', '网吧'],
    blades: ['快捷酒店', '便利店', '超市', '兰州牛肉面', '包子铺', '麻辣烫'],
    malls: ['站前商城', '小商品城'],
  },
  // The shopping centre of the city.
  {
    id: 'zhongshan',
    name: '中山路商圈',
    at: ['lc-r4c5', 'lc-r3c5'],
    F: [3, 0, 0.6, 6, 1.1, 1.1, 1.2, 0, 0.6, 0],
    B: [1, 9, 0.5, 0.4, 0.5],
    pal: { shop: [2, 5, 22, 30], office: [11, 12, 13, 14, 33, 34], podium: [11, 13, 22, 30] },
    vary: { office: { slab: 2, tier: 2, fins: 1.5 }, backOffice: { tier: 2, fins: 2, slab: 1 } },
    tops: 0.1,
    tree: { sp: 0.6, big: [0.95, 1.1], keep: 1 },
    shops: ['珠宝', '手表', '品牌服饰', '西餐厅', '咖啡', '银行'],
    blades: ['咖啡', '银行', '奶茶', '眼镜', '花店', '面包房'],
    malls: ['中山百货', '金鼎广场', '繁华里', '时代广场', '百货大楼', '国际商城'],
  },
  // Banks in towers of glass.
  {
    id: 'hedong',
    name: '河东金融区',
    at: ['lc-r3c7', 'lc-r4c7'],
    F: [2, 0, 0.5, 8, 0.6, 0.6, 1.5, 0, 0.8, 0],
    B: [1.2, 10, 0.3, 0.6, 0.6],
    pal: { shop: [30, 34, 2], office: [11, 13, 14, 29, 33, 34, 30], podium: [30, 34, 29] },
    vary: { office: { fins: 2, finsTier: 2, slab: 1 }, backOffice: { fins: 2, tier: 1, finsTier: 1 } },
    tops: 0.1,
    tree: { sp: 0.7, big: [0.95, 1.05], keep: 1 },
    shops: ['证券', '保险', '律师事务所', '银行', '咖啡', '西餐厅'],
    blades: ['银行', '咖啡', '花店', '面包房', '眼镜', '便利店'],
    malls: ['河东金融中心', '环球中心', '城市广场'],
  },
  // Tall pale homes by the river.
  {
    id: 'binjiang',
    name: '滨江',
    at: ['lc-r5c8', 'lc-r5c7'],
    F: [2.5, 0, 6, 1, 0.2, 0.2, 3, 0, 0.8, 0],
    B: [1, 7, 1, 3, 0.4],
    S: [7, 0.8, 1.5, 0.4, 1.5, 0, 5],
    pal: { shop: [30, 26, 27], resi: [30, 26, 34, 27, 2, 5], office: [34, 33, 30], podium: [30, 26] },
    vary: { resi: { bay: 3, slab: 1 }, backResi: { bay: 3, bayMid: 1 } },
    tops: 0.1,
    tree: { sp: 0.5, big: [1, 1.15], keep: 1 },
    shops: ['花店', '咖啡', '面包房', '宠物店', '健身房', '奶茶'],
    blades: ['咖啡', '花店', '面包房', '奶茶', '超市', '水果店'],
    malls: ['滨江天地', '星光广场'],
  },
  // Low offices with gardens on their roofs.
  {
    id: 'gaoxin',
    name: '高新园区',
    at: ['lc-r2c9', 'lc-r3c9'],
    F: [1.5, 0, 1.5, 6, 0.15, 0.15, 3, 0, 1.8, 0],
    B: [1.5, 2, 2, 4, 1],
    S: [6, 0.9, 2, 0.5, 2, 0, 6],
    pal: { shop: [30, 34], resi: [30, 34, 26], office: [30, 34, 29, 27, 15], podium: [30, 34, 27] },
    vary: {
      resi: { bayMid: 1, slab: 1 },
      office: { campus: 5, bandTower: 1 },
      backOffice: { campus: 3, bandTower: 2 },
    },
    tops: 0.1,
    tree: { sp: 0.45, keep: 1 },
    shops: ['咖啡', '便利店', '快餐', '打印复印', '健身房', '银行'],
    blades: ['咖啡', '便利店', '奶茶', '面包房', '超市', '银行'],
    malls: ['科创中心', '购物中心'],
  },
  // New homes, and cranes that build more.
  {
    id: 'donghu',
    name: '东湖新城',
    at: ['lc-r7c10', 'lc-r6c9', 'lc-r8c8'],
    F: [3, 0, 6, 1.2, 0.6, 0.6, 1.8, 0, 2.8, 0],
    B: [1, 7, 1, 2, 2.5],
    pal: { shop: [30, 35, 26], resi: [2, 5, 26, 30, 34, 35, 31], office: [34, 30], podium: [30, 35] },
    vary: { resi: { bay: 3, slab: 2 }, backResi: { bay: 3, slab: 1 } },
    tops: 0.1,
    tree: { sp: 0.35, big: [0.85, 1], keep: 1 },
    shops: ['售楼处', '装修建材', '家居', '超市', '奶茶', '房产中介'],
    blades: ['房产中介', '超市', '奶茶', '五金店', '便利店', '水果店'],
    malls: ['东湖汇', '城市广场'],
  },
  // Works with saw-tooth roofs.
  {
    id: 'xijiao',
    name: '西郊老厂区',
    at: ['lc-r5c1', 'lc-r6c1'],
    F: [6, 2, 2, 0, 0, 0, 1, 0, 1.5, 0.4],
    B: [3, 0.5, 2, 3, 0.5],
    pal: { old: [9, 23, 32], shop: [24, 25, 32, 23, 9], resi: [24, 23, 32] },
    vary: {
      shop: { factory: 4, lowShop: 1, slab: 1 },
      resi: { walkupRed: 2, brick: 2 },
      backResi: { walkupRed: 2, lowResi: 1 },
    },
    tops: 0.4,
    lan: 0.2,
    tree: { sp: 0.2, big: [1.1, 1.3], keep: 0.8 },
    shops: ['汽修', '废品回收', '机械配件', '早餐', '五金店', '烧烤'],
    blades: ['五金店', '兰州牛肉面', '包子铺', '超市', '理发', '烧烤'],
  },
  // Walk-up flats under old trees.
  {
    id: 'nanhu',
    name: '南湖人民公园',
    at: ['lc-r7c3', 'lc-r6c4'],
    F: [4, 0.6, 7, 0.3, 0.2, 0.2, 2.2, 0, 0.4, 0.6],
    B: [1.5, 1.5, 4, 3, 0.2],
    pal: { old: [8, 10, 23], shop: [22, 23, 26, 0], resi: [23, 26, 22, 28, 30, 0, 2] },
    vary: { shop: { midShop: 2, slab: 1 }, resi: { walkup: 4, slab: 1 }, backResi: { walkup: 2, lowResi: 2 } },
    tops: 0.4,
    lan: 0.4,
    tree: { sp: 0.15, big: [1.1, 1.3], keep: 1 },
    shops: ['早餐', '棋牌室', '修鞋配钥匙', '粮油店', '包子铺', '大药房'],
    blades: ['包子铺', '理发', '大药房', '水果店', '超市', '便利店'],
    malls: ['南湖百货'],
  },
  // Wholesalers and hostels around the south station.
  {
    id: 'nanzhan',
    name: '南站',
    at: ['lc-r8c5', 'lc-r8c6'],
    F: [6, 0.3, 3, 1, 0.25, 0.25, 0.8, 0, 1, 0.3],
    B: [2, 2, 3, 1, 0.5],
    pal: { shop: [3, 6, 22, 29, 32, 24], resi: [29, 23, 7], office: [29, 34] },
    vary: { shop: { factory: 1, slab: 3 }, resi: { hotel: 2, walkup: 1, slab: 1 }, backResi: { hotel: 1, slab: 1 } },
    tops: 0.35,
    tree: { sp: 0.2, keep: 0.85 },
    shops: ['物流托运', '批发', '宾馆', '快餐', '汽配', '五金店'],
    blades: ['快捷酒店', '五金店', '超市', '兰州牛肉面', '烧烤', '便利店'],
    malls: ['南站商贸城', '购物中心'],
  },
]
