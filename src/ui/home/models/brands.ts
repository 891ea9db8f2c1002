// What each career's home says of itself.
import type { CareerId } from '../../../career/careers'
import type { GarageModel } from './garage-model'

interface Brand {
  title: string
  edition: string
  kind: string
  /** how long the player has worked here */
  worked(count: number): string
  /** whom he works for, and as what */
  business: string
  role: string
  motto: string
}

export const TITLE = 'Velmora'

/**
 * Each career has to have an entry here, as the record is keyed by CareerId. `worked` differs by
 * what is counted: taxi and freight count days, bus and delivery count runs, so 31 for the bus
 * reads "运营 31 班".
 */
export const BRANDS: Readonly<Record<CareerId, Brand>> = {
  taxi: {
    title: TITLE,
    edition: 'Tessaline',
    kind: '第一人称 · 网约车司机模拟',
    worked: days => `出车 ${days} 天`,
    business: '顺路出行',
    role: '车主',
    motto: '带回家的钱进存款，拿去实现家里的心愿',
  },
  bus: {
    title: TITLE,
    edition: 'Quilmet',
    kind: '第一人称 · 公交司机模拟',
    worked: runs => `运营 ${runs} 班`,
    business: '社区公交',
    role: '运营',
    motto: '把每一站照顾好，收入带回家',
  },
  freight: {
    title: TITLE,
    edition: 'Culvane',
    kind: '第一人称 · 城际货运司机模拟',
    worked: days => `出车 ${days} 天`,
    business: 'reze',
    role: '承运',
    motto: '把货稳稳送到，把收入带回家',
  },
  delivery: {
    title: 'Oribel',
    edition: 'Dorrim',
    kind: '第一人称 · 外卖骑手模拟',
    worked: runs => `配送 ${runs} 班`,
    business: 'Oribel',
    role: '骑手',
    motto: '',
  },
}

/**
 * The taxi has no flag of its own and is what remains when all three are false. projectGarage sets
 * the flags from one career, so at most one is true and the order of the checks doesn't matter.
 */
export const homeOf = ({ busHome, freightHome, deliveryHome }: GarageModel): CareerId =>
  busHome ? 'bus' : freightHome ? 'freight' : deliveryHome ? 'delivery' : 'taxi'
