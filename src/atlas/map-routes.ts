// What the ways from warehouse to warehouse measure on the map, so that they can be priced before the map is there.

export interface MapRouteRow {
  /** priced distance */
  km: number
  /** of real driving, with the pickup */
  seconds: number
}

/** Saves hold places on the map: whoever moves a street raises this. */
export const MAP_VERSION = 8
/** A truck's run goes on on a newer map, unless its own is older than this one: then it ends without cost. */
export const OLDEST_MAP = 8

/** By origin, ">", destination, ":" and the kind of road. */
export const mapRoutes: { readonly version: number; readonly routes: Readonly<Record<string, MapRouteRow>> } = {
  version: MAP_VERSION,
  routes: {
    'linchuan>haizhou:highway': { km: 45.8, seconds: 925 },
    'haizhou>linchuan:highway': { km: 37.9, seconds: 705 },
    'linchuan>haizhou:provincial': { km: 48.8, seconds: 1075 },
    'haizhou>linchuan:provincial': { km: 45, seconds: 975 },
    'haizhou>jiangcheng:highway': { km: 70.9, seconds: 850 },
    'jiangcheng>haizhou:highway': { km: 81.4, seconds: 1025 },
    'jiangcheng>yunling:provincial': { km: 37.6, seconds: 845 },
    'yunling>jiangcheng:provincial': { km: 37.5, seconds: 790 },
    'yunling>qinghe:provincial': { km: 21.6, seconds: 460 },
    'qinghe>yunling:provincial': { km: 33.4, seconds: 735 },
    'qinghe>linchuan:highway': { km: 36.1, seconds: 765 },
    'linchuan>qinghe:highway': { km: 20.2, seconds: 375 },
    'qinghe>linchuan:provincial': { km: 21.8, seconds: 495 },
    'linchuan>qinghe:provincial': { km: 28.1, seconds: 630 },
    'linchuan>jiangcheng:highway': { km: 51.2, seconds: 980 },
    'jiangcheng>linchuan:highway': { km: 52.2, seconds: 960 },
    'linchuan>jiangcheng:provincial': { km: 49.2, seconds: 1115 },
    'jiangcheng>linchuan:provincial': { km: 50.7, seconds: 1050 },
    'haizhou>nanwan:highway': { km: 36.4, seconds: 550 },
    'nanwan>haizhou:highway': { km: 41.8, seconds: 695 },
    'haizhou>nanwan:provincial': { km: 42.6, seconds: 925 },
    'nanwan>haizhou:provincial': { km: 34, seconds: 695 },
    'nanwan>qinghe:provincial': { km: 34.9, seconds: 745 },
    'qinghe>nanwan:provincial': { km: 30.3, seconds: 670 },
    'yunling>yunhu:provincial': { km: 27.3, seconds: 575 },
    'yunhu>yunling:provincial': { km: 32, seconds: 670 },
    'nanwan>yunhu:highway': { km: 44.4, seconds: 630 },
    'yunhu>nanwan:highway': { km: 44, seconds: 670 },
    'nanwan>yunhu:provincial': { km: 55.3, seconds: 1200 },
    'yunhu>nanwan:provincial': { km: 43.5, seconds: 845 },
  },
}

export function mapRoute(origin: string, destination: string, kind: string): MapRouteRow | null {
  const row = mapRoutes.routes[`${origin}>${destination}:${kind}`]
  return row ? { ...row } : null
}
