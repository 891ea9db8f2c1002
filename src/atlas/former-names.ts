// Stored roads of older editions still carry these names; signs show the present ones.
import { CITY_IDS, type CityId, cities, TOLL_PLAZA, tollName } from './cities'
import { corridors, type LinkId } from './links'

interface FormerNames {
  cities: Readonly<Record<CityId, string>>
  warehouses: Readonly<Record<CityId, string>>
  highways: Readonly<Partial<Record<LinkId, string>>>
}

export const legacyNames: Readonly<FormerNames> = {
  cities: {
    linchuan: '临川',
    haizhou: '海州',
    jiangcheng: '江城',
    yunling: '北国',
    qinghe: '清河',
    nanwan: '南湾',
    yunhu: '云湖',
  },
  warehouses: {
    linchuan: '临川城北物流园',
    haizhou: '海州港货运中心',
    jiangcheng: '江城装备物流中心',
    yunling: '北国山麓中转仓',
    qinghe: '清河农产配送中心',
    nanwan: '南湾渔港冷链仓',
    yunhu: '云湖景区物资站',
  },
  highways: {
    linhai: '临海高速',
    haijiang: '海江高速',
    qinglin: '清临高速',
    linjiang: '临江高速',
    haiwan: '海湾高速',
    huwan: '湖湾高速',
  },
}

/** From a former text to the present one, for the names that changed. */
export const renamed: Readonly<Record<string, string>> = Object.fromEntries(
  [
    ...CITY_IDS.flatMap(id => [
      [legacyNames.cities[id], cities[id].name],
      [legacyNames.cities[id] + TOLL_PLAZA, tollName(id)],
      [legacyNames.warehouses[id], cities[id].warehouse],
    ]),
    ...Object.values(corridors).map(link => [legacyNames.highways[link.id], link.highwayName]),
  ].filter(([former, present]) => former !== present),
)
