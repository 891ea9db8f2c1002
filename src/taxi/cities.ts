/** Cities of the seven-city map where the taxi parks and takes orders; the first is home. */
export const TAXI_CITIES = ['linchuan', 'haizhou', 'jiangcheng', 'qinghe'] as const
export type TaxiCity = (typeof TAXI_CITIES)[number]

export const CITY_NAMES: Readonly<Record<TaxiCity, string>> = {
  linchuan: '落霞',
  haizhou: '海州',
  jiangcheng: '江城',
  qinghe: '秋水',
}

/** Yuan for a night away from home. */
export const TAXI_HOTEL: Readonly<Partial<Record<TaxiCity, number>>> = { qinghe: 120, jiangcheng: 150, haizhou: 180 }
