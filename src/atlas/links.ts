// The ten links between the cities.
import type { CityId } from './cities'

export type LinkId =
  'linhai' | 'haijiang' | 'jiangyun' | 'yunqing' | 'qinglin' | 'linjiang' | 'haiwan' | 'wanqing' | 'linghu' | 'huwan'
export type RoadKind = 'highway' | 'provincial'

export interface FreightLink {
  id: LinkId
  /** forward is from the first to the second */
  cities: readonly [CityId, CityId]
  /** on generated roads: the priced distance, and the s that the highway takes */
  km: number
  seconds: number
  /** the seeds of its roads count from here */
  seed: number
  /** only where there is a highway; the toll is a light truck's, in 0.1 yuan */
  highwayName?: string
  tollMinor?: number
  note: string
}

export const corridors: Readonly<Record<LinkId, FreightLink>> = {
  linhai: {
    id: 'linhai',
    cities: ['linchuan', 'haizhou'],
    km: 18,
    seconds: 330,
    seed: 103070,
    highwayName: '霞海高速',
    tollMinor: 200,
    note: '老城到港区，熟悉的城际线',
  },
  haijiang: {
    id: 'haijiang',
    cities: ['haizhou', 'jiangcheng'],
    km: 24,
    seconds: 440,
    seed: 303070,
    highwayName: '海江高速',
    tollMinor: 260,
    note: '港口接工业区，长途补货',
  },
  jiangyun: {
    id: 'jiangyun',
    cities: ['jiangcheng', 'yunling'],
    km: 20,
    seconds: 420,
    seed: 503070,
    note: '山麓省道，留足转弯时间',
  },
  yunqing: {
    id: 'yunqing',
    cities: ['yunling', 'qinghe'],
    km: 16,
    seconds: 340,
    seed: 703070,
    note: '山地到田园，稳稳送到',
  },
  qinglin: {
    id: 'qinglin',
    cities: ['qinghe', 'linchuan'],
    km: 12,
    seconds: 220,
    seed: 903070,
    highwayName: '秋霞高速',
    tollMinor: 140,
    note: '农产进城，适合短途周转',
  },
  linjiang: {
    id: 'linjiang',
    cities: ['linchuan', 'jiangcheng'],
    km: 26,
    seconds: 477,
    seed: 1103070,
    highwayName: '霞江高速',
    tollMinor: 280,
    note: '老城直达工业区，长途承运',
  },
  haiwan: {
    id: 'haiwan',
    cities: ['haizhou', 'nanwan'],
    km: 14,
    seconds: 275,
    seed: 1303070,
    highwayName: '海湾高速',
    tollMinor: 160,
    note: '港区到渔港，海风一路',
  },
  wanqing: {
    id: 'wanqing',
    cities: ['nanwan', 'qinghe'],
    km: 18,
    seconds: 378,
    seed: 1503070,
    note: '沿海省道，渔村连着田园',
  },
  linghu: {
    id: 'linghu',
    cities: ['yunling', 'yunhu'],
    km: 15,
    seconds: 318,
    seed: 1703070,
    note: '山路下到湖边，弯多慢行',
  },
  huwan: {
    id: 'huwan',
    cities: ['nanwan', 'yunhu'],
    km: 20,
    seconds: 380,
    seed: 1903070,
    highwayName: '湖湾高速',
    tollMinor: 220,
    note: '渔港到湖区，海边连着山水',
  },
}

export const isLinkId = (id: unknown): id is LinkId => typeof id === 'string' && Object.hasOwn(corridors, id)

/** The links of a city. */
export const connections = (city: string): FreightLink[] =>
  Object.values(corridors).filter(link => link.cities.some(end => end === city))

/** The link that joins two cities. */
export const corridor = (origin: string, destination: string): FreightLink | null =>
  origin === destination
    ? null
    : (connections(origin).find(link => link.cities.some(end => end === destination)) ?? null)

/** Seed of the generated road that leaves a city along a link. */
export const roadSeed = (link: FreightLink, origin: string, kind: RoadKind): number =>
  link.seed + (origin === link.cities[0] ? 0 : 100000) + (kind === 'highway' ? 11 : 31)

/** s that a link's generated road takes. */
export const roadSeconds = (link: FreightLink, kind: RoadKind): number =>
  kind === 'highway' ? link.seconds : Math.round(link.seconds * (390 / 330))
