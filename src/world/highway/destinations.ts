// What highway signs say.
import { HW } from './constants'

export interface HighwayDestination {
  /** the highway's name */
  name: string
  /** the destination on exit signs */
  sign: string
  /** name of the exit toll station */
  tname: string
  /** look of that station */
  theme: 'airport' | 'rail' | 'port' | 'lake'
}

/** Destinations that are reached by highway, by the name of an order's destination. */
export const HWAY: Record<string, HighwayDestination> = {
  '机场 T2': { name: '机场高速', sign: '机场', tname: '机场收费站', theme: 'airport' },
  高铁东站: { name: '东站高速', sign: '高铁东站', tname: '东站收费站', theme: 'rail' },
  南湾渔港: { name: '滨海高速', sign: '南湾', tname: '南湾收费站', theme: 'port' },
  云湖景区: { name: '云湖高速', sign: '长天', tname: '长天收费站', theme: 'lake' },
}

export const SA_NAMES = ['临空服务区', '东湖服务区', '云岭服务区', '青石服务区', '江畔服务区', '松林服务区']

/** Every text on a highway sign: the text atlas is filled from this list. */
export const HW_TEXT: string[] = [
  ...['ETC', '区间测速', '起点', '终点', '出口', '入口', '120', '20', '↗', '2 km', '1 km', '500 m'],
  ...['机场高速', '东站高速', '机场', '高铁东站', '机场收费站', '东站收费站', HW.ENTRY_NAME],
  ...['6 km', '7 km', '8 km', '9 km', '10 km', '服务区', '服务区 →', '加油 充电 餐饮', '餐饮', '卫生间'],
  ...SA_NAMES,
  ...Object.values(HWAY).flatMap(({ name, sign, tname }) => [name, sign, tname]),
]
