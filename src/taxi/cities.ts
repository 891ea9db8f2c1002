/** Cities of the seven-city map where the taxi parks and takes orders; the first is home. */
export const TAXI_CITIES = ['linchuan', 'haizhou', 'jiangcheng', 'qinghe'] as const
export type TaxiCity = (typeof TAXI_CITIES)[number]
