// A sign whose text has no cell in the text atlas stays blank: this is all that the map's world writes, beyond the names of
// roads and interchanges.
import { CITY_IDS, cityName } from '../../atlas/cities'
import { textKey } from '../../world/street/shop-look'
import { network } from '../network/build'
import { boardRows, noExitKm } from '../road/intercity/distance-boards'
import { NOTICES, noticeText, welcomeText } from '../road/intercity/notices'
import { runAlong } from '../road/traversal'
import { HOODS } from './quarters/neighbourhoods'
import { LBOX } from './quarters/sign-tables'
import { STORE_OF, textStyles } from './quarters/storefronts'

const WORDS = '前方无出口 前方出口 服务区 前方收费站 前方枢纽 前方急弯 前方服务区'.split(' ')
/** km/h, of a toll barrier and of sharp bends */
const LIMITS = [20, 60, 70, 80, 90, 100, 110, 120]

export function signTexts(): string[] {
  const map = network()
  const distances = NOTICES.map(([, text]) => text)
  const boards = map.edges
    .filter(edge => edge.kind === 'corridor')
    .flatMap(edge => [runAlong(edge, true), runAlong(edge, false)])
    .filter(run => map.node(run.from)!.city)
    .flatMap(run => [...boardRows(run).map(row => row.km), noExitKm(run) ?? []].flat())
  const styles = textStyles()
  const texts = [
    ...CITY_IDS.map(cityName),
    ...WORDS,
    ...distances,
    ...map.stations.map(station => station.name),
    ...map.edges.flatMap(edge => edge.sa.map(area => area.name)),
    ...HOODS.flatMap(({ shops, malls = [] }) => [...shops, ...malls]),
    ...Object.values(LBOX).map(name => textKey(name, styles)),
    ...Object.entries(STORE_OF).flatMap(([name, [, en]]) => [name, textKey(name, styles), textKey(en, styles)]),
    ...LIMITS.flatMap(limit => distances.map(distance => noticeText(distance, limit))),
    ...distances.map(distance => noticeText(distance, 60, true)),
    ...CITY_IDS.map(welcomeText),
    ...boards,
  ]
  return [...new Set(texts)]
}
