// What the atlas's tables must hold to. Only tests ask.
import { segmentsCross } from '../map/geometry/shapes'
import { atlas } from './atlas'
import { CITY_IDS } from './cities'
import { corridors } from './links'
import { PROV, SCHEMATIC } from './schematic'

function check(holds: unknown, reason: string): void {
  if (!holds) throw new Error(`全图数据有误：${reason}`)
}

/**
 * Compares two lists whatever their order, though a repeated entry still counts. Both are copied
 * first because `sort` works in place and would reorder the tables themselves.
 */
const same = (a: readonly string[], b: readonly string[]): boolean => `${[...a].sort()}` === `${[...b].sort()}`

/** Throws at the first fault. */
export function validate({ schematic = SCHEMATIC, provincial = PROV, links = Object.values(corridors) } = {}): true {
  check(same(Object.keys(schematic), CITY_IDS), '城市和货运不一致')
  // The comparison of the keys has to come first: it ensures that `schematic[id]` exists for each
  // id read here.
  for (const id of CITY_IDS) {
    const { point, highways } = schematic[id]
    check(point?.length === 2 && point.every(value => value >= 0 && value <= 100), `${id} 示意坐标`)
    check(highways, `${id} 缺节点顺序`)
    const touching = links.filter(link => link.highwayName && link.cities.includes(id))
    check(
      same(
        highways,
        touching.map(link => link.id),
      ),
      `${id} 节点顺序和高速不一致`,
    )
  }
  for (const { id, cities, km, highwayName, tollMinor = 0 } of links) {
    // The fallbacks let a link without a row fail the next check with its id in the message,
    // rather than with a bare TypeError from the destructuring.
    const [code = '', name] = provincial[id] ?? []
    check(/^S\d{3}$/.test(code) && name, `${id} 缺省道名`)
    check(cities.length === 2 && cities[0] !== cities[1] && cities.every(city => schematic[city]), `${id} 端点`)
    check(km > 0, `${id} 里程`)
    // A link without a highway may leave the toll out; one with a highway may not, as the default
    // of 0 fails.
    check(!highwayName || tollMinor > 0, `${id} 高速费`)
  }
  check(new Set(links.map(link => provincial[link.id][0])).size === links.length, '省道编号重复')
  for (const id of atlas.roadIds) {
    check(
      atlas.road(id)!.cities.every(city => Number.isFinite(atlas.routeSeed(id, city))),
      `${id} 方向种子`,
    )
  }

  // Every link has a provincial road.
  const reached = new Set([CITY_IDS[0]])
  // A Set's iteration also visits what is added while it runs, so this one loop spreads from the
  // first city until no link leads anywhere new.
  for (const city of reached)
    for (const link of links) if (link.cities.includes(city)) for (const end of link.cities) reached.add(end)
  check(reached.size === CITY_IDS.length, '只走省道到不了全部城市')

  // Compares each pair once. Links that meet in a city are compared too, so this relies on
  // `segmentsCross` not counting a common end as a crossing.
  links.forEach((first, i) => {
    for (const second of links.slice(i + 1)) {
      const [a, b, c, d] = [...first.cities, ...second.cities].map(city => schematic[city].point)
      check(!segmentsCross(a, b, c, d), `示意图上 ${first.id} 和 ${second.id} 相交`)
    }
  })
  return true
}
