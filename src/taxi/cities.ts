import { HOME_CITY } from '../atlas/cities'

/** Cities of the seven-city map where the taxi parks and takes orders; the first is home. */
export const TAXI_CITIES = [HOME_CITY, 'haizhou', 'jiangcheng', 'qinghe'] as const
export type TaxiCity = (typeof TAXI_CITIES)[number]

export const isTaxiCity = (id: unknown): id is TaxiCity => TAXI_CITIES.includes(id as TaxiCity)

/** Yuan for a night away from home. */
export const TAXI_HOTEL: Readonly<Partial<Record<TaxiCity, number>>> = { qinghe: 120, jiangcheng: 150, haizhou: 180 }
