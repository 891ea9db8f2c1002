// What there is to carry, how much of it, how soon, and for whom.
import type { CityId } from '../atlas/cities'

/** The board counts the kinds in this order. */
export const CARGO_KINDS = ['boxes', 'fragile', 'urgent'] as const
export type CargoKind = (typeof CARGO_KINDS)[number]
type ByKind<T> = Readonly<Record<CargoKind, T>>

export interface Cargo {
  id: CargoKind
  /** of the goods, where the city has none of its own */
  name: string
  label: string
  /** on the price; urgent cargo is priced by its urgency instead */
  multiplier: number
  /** until an offer is accepted and gets its deadline */
  dueSeconds: number
  note: string
}

export const cargo: ByKind<Cargo> = {
  boxes: {
    id: 'boxes',
    name: '日用品纸箱',
    label: '普货',
    multiplier: 1,
    dueSeconds: 480,
    note: '普通运输，碰撞影响完整度和货主小费；正常刹车不扣完整度。',
  },
  fragile: {
    id: 'fragile',
    name: '玻璃器皿',
    label: '易碎',
    multiplier: 1.2,
    dueSeconds: 480,
    note: '提前减速，避免碰撞和持续剧烈转向；正常刹车不扣完整度。',
  },
  urgent: {
    id: 'urgent',
    name: '急件配件',
    label: '急送',
    multiplier: 1.15,
    dueSeconds: 420,
    note: '装货后开始计时，按本单到货目标送达有准时奖；迟到仍按固定运费结算。',
  },
}

/** By the city of origin; the board takes them in turn. */
export const cityGoods: Readonly<Record<CityId, ByKind<readonly string[]>>> = {
  linchuan: {
    boxes: ['日用品纸箱', '社区团购物资', '超市补货', '商铺备货'],
    fragile: ['玻璃器皿', '陶瓷餐具', '灯具配件', '展厅玻璃样品'],
    urgent: ['设备配件', '检修零件', '生产线备件', '抢修工具'],
  },
  haizhou: {
    boxes: ['港区劳保用品', '船员生活物资', '码头日用品', '港区仓储补货'],
    fragile: ['出口陶瓷餐具', '港口玻璃样品', '船舱灯具', '进口器皿'],
    urgent: ['码头设备配件', '船机检修零件', '吊机备件', '港区抢修工具'],
  },
  jiangcheng: {
    boxes: ['工厂劳保用品', '车间耗材', '工业园补货', '员工生活物资'],
    fragile: ['仪表玻璃', '精密灯具', '实验室器皿', '设备面板'],
    urgent: ['生产线备件', '机床配件', '设备检修零件', '车间抢修工具'],
  },
  yunling: {
    boxes: ['山城日用品', '山麓商铺补货', '民宿生活物资', '集散站补货'],
    fragile: ['山城陶瓷', '民宿灯具', '手作玻璃器皿', '展馆样品'],
    urgent: ['山地设备配件', '水泵检修零件', '中转站备件', '山麓抢修工具'],
  },
  qinghe: {
    boxes: ['农产包装箱', '合作社日用品', '乡镇超市补货', '农忙劳保用品'],
    fragile: ['农产展厅器皿', '温室玻璃配件', '乡镇灯具', '陶瓷餐具'],
    urgent: ['农机检修零件', '灌溉设备配件', '分拣线备件', '农忙抢修工具'],
  },
  nanwan: {
    boxes: ['渔具补货', '冷链包装箱', '渔港生活物资', '海鲜市场补货'],
    fragile: ['海景民宿灯具', '玻璃浮球', '贝壳工艺品', '冷柜玻璃门'],
    urgent: ['渔船检修零件', '冷库压缩机配件', '码头吊机备件', '渔港抢修工具'],
  },
  yunhu: {
    boxes: ['景区日用品', '游船站补货', '茶园包装箱', '湖边民宿物资'],
    fragile: ['游客中心灯具', '茶具礼盒', '观景台玻璃配件', '文创陶瓷'],
    urgent: ['游船检修零件', '索道配件', '景区水泵备件', '湖区抢修工具'],
  },
}

export interface Batch {
  id: 'light' | 'standard' | 'bulk'
  name: string
  note: string
  /** on the base price */
  rate: number
  /** the share of a truck's capacity that each kind of cargo takes, for the two groups of trucks */
  van: readonly [number, number, number]
  box: readonly [number, number, number]
}

export const batches: readonly [Batch, Batch, Batch] = [
  {
    id: 'light',
    name: '轻装批次',
    note: '两车承运相同轻货，小车更省油',
    rate: -0.06,
    van: [0.35, 0.3, 0.34],
    box: [0.35, 0.3, 0.34],
  },
  {
    id: 'standard',
    name: '标准批次',
    note: '重量适中，稳妥送达',
    rate: 0,
    van: [0.65, 0.5, 0.6],
    box: [0.6, 0.5, 0.55],
  },
  {
    id: 'bulk',
    name: '整批补货',
    note: '运费更高，满载请提前刹车',
    rate: 0.06,
    van: [0.9, 0.8, 0.8],
    box: [0.9, 0.8, 0.8],
  },
]

export interface Urgency {
  name: string
  premium: number
  /** added to the deadline */
  seconds: number
}

export const urgencies: readonly [Urgency, Urgency, Urgency] = [
  { name: '预约补件', premium: 0.1, seconds: 45 },
  { name: '生产急件', premium: 0.15, seconds: 0 },
  { name: '抢修急件', premium: 0.2, seconds: -30 },
]

export const shippers = {
  boxes: { id: 'daily', name: '万家日用品' },
  fragile: { id: 'glass', name: '海川器皿行' },
  urgent: { id: 'parts', name: '联城配件' },
} as const satisfies ByKind<{ id: string; name: string }>
