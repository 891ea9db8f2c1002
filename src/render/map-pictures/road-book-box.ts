/** The part of the map that the road book's painting covers, in metres, and its edge in pixels. */
export const ROAD_BOOK = { box: { x0: -11200, x1: 9200, y0: -9700, y1: 10700 }, size: 1024 }
