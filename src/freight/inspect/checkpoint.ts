// Where a run goes on: a spot of the map, or a whole generated road.
import {
  absentOr,
  all,
  countUpTo,
  isBetween,
  isFlag,
  isOrdinal,
  isPositive,
  isText,
  oneOf,
} from '../../career/inspecting'
import { isNumber } from '../../core/checks'
import { C } from '../../world/constants'
import { type FreightRun, type MapCheckpoint, PLAYER_FIELDS, type RoadCheckpoint, RUNTIME_FIELDS } from '../record'
import { canRebuild } from '../road/decode'
import { MOST_NODES } from '../road/graph'
import { STORED_LIMITS } from '../terms'
import { hasOnly, isShort, rule } from './checks'

/** Whether the map still has the spot is seen when the drive begins. */
const isSpot = (spot: MapCheckpoint): boolean =>
  hasOnly(spot, ['version', 'kind', 'node', 'leg', 'ph', 's', 'lat', 'lane']) &&
  spot.version === 1 &&
  spot.kind === 'map' &&
  isText(spot.node) &&
  isShort(spot.node) &&
  countUpTo(spot.leg, 7) &&
  oneOf(spot.ph, ['street', 'main', 'rural']) &&
  isBetween(spot.s, 0) &&
  spot.s < 200000 &&
  isNumber(spot.lat) &&
  Math.abs(spot.lat) < 10 &&
  oneOf(spot.lane, [-C.LANE, 0, C.LANE])

/** A run has all the signs of the map, or none. */
export function fitsItsRoads({ map, offer, route, rules, checkpoint, phase, mapToll }: FreightRun): boolean {
  if (map === undefined) {
    return offer?.boardVersion !== 6 && [route?.map, rules?.fatiguePerKm, mapToll].every(sign => sign === undefined)
  }
  return (
    hasOnly(map, ['version']) &&
    isOrdinal(map.version) &&
    offer.boardVersion === 6 &&
    route.map?.version === map.version &&
    isPositive(rules.fatiguePerKm) &&
    rules.fatiguePerKm <= STORED_LIMITS.fatiguePerKm &&
    (checkpoint === null || (phase === 'transit' && isSpot(checkpoint as MapCheckpoint))) &&
    absentOr(mapToll, isFlag)
  )
}

/** The road is laid up to wherever the truck is said to be. */
const isWithinReach = (value: unknown): boolean => isNumber(value) && Math.abs(value) <= STORED_LIMITS.roadMetres

const hasDriver = ({ p, runtime, worldRandom, roadRandom }: RoadCheckpoint): boolean =>
  hasOnly(p, PLAYER_FIELDS) &&
  Object.entries(p).every(([field, value]) => field === 'gear' || isWithinReach(value)) &&
  oneOf(p.gear, ['D', 'R']) &&
  hasOnly(runtime, RUNTIME_FIELDS) &&
  all(runtime, flag => absentOr(flag, isFlag), ['blinkAuto', 'blinkMan']) &&
  all(runtime, time => absentOr(time, isNumber), ['bumpCd', 'hiT', 'shT', 'blinkOnT', '_sigT']) &&
  [worldRandom, roadRandom].every(isNumber)

/** False when all is sound but its road, which this game lays differently. */
export function inspectRoad(checkpoint: RoadCheckpoint): boolean {
  const { version, graph, p } = checkpoint
  const hasGraph = () =>
    oneOf(graph.version, [1, 2, 3]) && Array.isArray(graph.nodes) && graph.nodes.length <= MOST_NODES
  rule('货运驾驶检查点无法识别', () => version === 1 && hasGraph() && all(p, isNumber, ['z', 'x', 'v', 'psi']))
  let isThere = false
  rule('货运驾驶检查点损坏或版本暂不支持', () => {
    isThere = canRebuild(graph)
    return hasDriver(checkpoint)
  })
  return isThere
}

// biome-ignore format: a list of names
const RECIPE_FIELDS = [
  'version', 'seed', 'bridgeVersion', 'tunnelVersion', 'ops', 'energyVersion', 'energyStationVersion', 'freightSAVersion',
  'stationLayoutVersion', 'legacyParking', 'noEntryToll',
]

/** A road with fields that are unknown here is not lost: a newer game can lay it. */
export const isOfThisGame = ({ graph }: RoadCheckpoint): boolean =>
  hasOnly(graph, ['version', 'recipe', 'baseCount', 'baseHash', 'count', 'root', 'nodes']) &&
  'recipe' in graph &&
  hasOnly(graph.recipe, RECIPE_FIELDS)
