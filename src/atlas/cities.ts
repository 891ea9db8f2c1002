// The seven cities. Saves hold their ids, which never change; three of them are shown under a newer name.

export type CityId = 'linchuan' | 'haizhou' | 'jiangcheng' | 'yunling' | 'qinghe' | 'nanwan' | 'yunhu'
/** Where the player lives. */
export const HOME_CITY = 'linchuan'

export type CityStyle = 'old' | 'port' | 'industrial' | 'mountain' | 'rural'

export interface FreightCity {
  id: CityId
  name: string
  /** where its warehouse stands */
  district: string
  warehouse: string
  style: CityStyle
  /** its own colour, and those of its warehouse and signs */
  color: string
  wall: string
  trim: string
  /** its ordinary houses: height in m, colour as an index of the palette */
  building: { style: 'old' | 'office'; height: number; color: number }
  /** 0 to 6: rotates the goods on the board, and enters its seeds */
  goods: number
  landmark?: 'lake'
}

/** In the order in which cities are listed everywhere. */
export const cities: Readonly<Record<CityId, FreightCity>> = {
  linchuan: {
    id: 'linchuan',
    name: '落霞',
    district: '老城物流园',
    warehouse: '落霞城北物流园',
    style: 'old',
    color: '#be8651',
    wall: '#b99c7e',
    trim: '#8b623a',
    building: { style: 'old', height: 12, color: 2 },
    goods: 0,
  },
  haizhou: {
    id: 'haizhou',
    name: '海州',
    district: '滨海港区',
    warehouse: '海州港货运中心',
    style: 'port',
    color: '#398b98',
    wall: '#78999f',
    trim: '#347e8b',
    building: { style: 'office', height: 45, color: 4 },
    goods: 1,
  },
  jiangcheng: {
    id: 'jiangcheng',
    name: '江城',
    district: '工业开发区',
    warehouse: '江城装备物流中心',
    style: 'industrial',
    color: '#607891',
    wall: '#81909c',
    trim: '#41596f',
    building: { style: 'office', height: 18, color: 4 },
    goods: 2,
  },
  yunling: {
    id: 'yunling',
    name: '北国',
    district: '山地集散区',
    warehouse: '北国山麓中转仓',
    style: 'mountain',
    color: '#76876a',
    wall: '#a4a38f',
    trim: '#526752',
    building: { style: 'old', height: 8, color: 3 },
    goods: 3,
  },
  qinghe: {
    id: 'qinghe',
    name: '秋水',
    district: '农产集配区',
    warehouse: '秋水农产配送中心',
    style: 'rural',
    color: '#af934b',
    wall: '#cec099',
    trim: '#8d743d',
    building: { style: 'old', height: 6, color: 2 },
    goods: 4,
  },
  nanwan: {
    id: 'nanwan',
    name: '南湾',
    district: '渔港码头区',
    warehouse: '南湾渔港冷链仓',
    style: 'port',
    color: '#3f7fae',
    wall: '#8fa9b8',
    trim: '#2f6488',
    building: { style: 'old', height: 10, color: 4 },
    goods: 5,
  },
  yunhu: {
    id: 'yunhu',
    name: '长天',
    district: '湖区景区',
    warehouse: '云湖景区物资站',
    style: 'mountain',
    color: '#5f8f86',
    wall: '#9fb3a7',
    trim: '#456f66',
    building: { style: 'old', height: 7, color: 3 },
    goods: 6,
    landmark: 'lake',
  },
}

export const CITY_IDS = Object.keys(cities) as readonly CityId[]

/** The cities that every edition of the game knows. */
export const originalCities: readonly CityId[] = ['linchuan', 'haizhou', 'jiangcheng', 'yunling', 'qinghe']

export const isCityId = (id: unknown): id is CityId => typeof id === 'string' && Object.hasOwn(cities, id)

/** What a city is called; the id itself where it names none. */
export const cityName = (id: string): string => (isCityId(id) ? cities[id].name : id)

export const TOLL_PLAZA = '城际收费站'
export const tollName = (city: CityId): string => cities[city].name + TOLL_PLAZA
