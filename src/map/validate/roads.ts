// Junctions, and the roads between them.
import { C } from '../../world/constants'
import { distance, type MapPose, turnedRound, turnOf, walk } from '../geometry/pieces'
import type { MapNetwork } from '../network/build'
import { entryOf, isIntercity, legBearing, legPose, turnLeg } from '../network/legs'
import type { MapEdge } from '../network/types'
import { type Check, check, SLACK, spans } from './check'

/** m, the least radius of the inner lane line, and of the bends at a spur's loop */
const LEAST_RADIUS = { corridor: 700, prov: 300, spur: 90, street: 150, loop: 150 }
/**
 * m, the least inner radius for bends at odd places in a spur's list of pieces; its other bends
 * follow LEAST_RADIUS or, near a junction, JCT_R.
 */
const SPUR_NECK = 20
/** m of straight road on each side of a service area; its distance from a city, and from water and overpasses */
const SA_STRAIGHT = 400
const SA_FROM_CITY = 1100
export const SA_CLEAR = 550
/** segments from a junction's exit to the next stop line */
const SHORTEST_BLOCK = 50
/** the steepest grades, and how much a grade may change from one 10 m to the next */
const GRADE = { corridor: 0.04, prov: 0.07, change: 0.003, step: 10 }
/** m from a junction to a bridge in town */
const BRIDGE_FROM = 100
const DIRECTIONS = ['S', 'R', 'L'] as const

/**
 * Within 5 cm, and with headings equal but for rounding. Positions alone would let a kink through.
 */
export const posesMeet = (a: MapPose, b: MapPose): boolean =>
  distance(a, b) <= 0.05 && Math.abs(turnOf(a[2], b[2])) <= SLACK

export const junctions: Check = map => {
  for (const node of map.nodes) {
    const { id, legs, bear, moves = {} } = node
    legs.forEach((edge, leg) => {
      // A leg without a road is accepted in two cases: bear holds an explicit null for it
      // (undefined will not do), or the node is a tee and this is its one missing side.
      check(edge || bear?.[leg] === null || (node.gap === 1 && node.tee === leg), `${id} 腿 ${leg} 是断头路`)
    })
    if (!node.jct) continue
    legs.forEach((edge, leg) => {
      // Compared with undefined because leg 0 is a valid exit and would count as false.
      check(!edge || moves[leg] !== undefined, `${id} 从腿 ${leg} 开进来没有出路（moves）`)
    })
    for (const [leg, exit = 0] of Object.entries(moves)) {
      // A leg's bearing points away from the node, so a car coming in by it heads the opposite
      // way, hence the added π. Coming in by a leg of bearing 0 and leaving by one of bearing π
      // gives a kink of 0.
      const kink = turnOf(legBearing(node, +leg) + Math.PI, legBearing(node, exit))
      check(legs[+leg] && legs[exit] && Math.abs(kink) <= 1e-9, `${id} 从腿 ${leg} 接到腿 ${exit} 不相切`)
    }
  }
}

function shape(map: MapNetwork, edge: MapEdge): void {
  const { id, kind, pieces, len, lead = map.LEAD } = edge
  const [a, b] = [map.node(edge.a)!, map.node(edge.b)!]
  // The walk arrives at b heading into it, while legPose points out of b, so that pose is turned
  // round first.
  check(posesMeet(walk(legPose(a, edge.ka), pieces), turnedRound(legPose(b, edge.kb))), `${id} 走线接不上 ${b.id}`)
  spans(pieces).forEach(({ piece, start, end }, i) => {
    if (piece.t === 'line') return
    const nearHub = (a.jct && start < map.JCT_NEAR) || (b.jct && len - end < map.JCT_NEAR)
    // The order matters: the neck of a spur keeps its own small limit even near a junction, and
    // elsewhere the nearness of a junction overrides the limit of the road's kind.
    const least = kind === 'spur' && i % 2 ? SPUR_NECK : nearHub ? map.JCT_R : LEAST_RADIUS[kind]
    check(piece.r - map.CARRIAGE >= least - SLACK, `${id} 弯道太急（半径 ${Math.round(piece.r)} 米）`)
  })
  const leads = edge.leads ?? [lead, lead]
  const ends = [pieces[0], pieces[pieces.length - 1]]
  check(
    ends.every((piece, i) => piece.t === 'line' && piece.len >= leads[i] - SLACK),
    `${id} 路口附近不是直路`,
  )
}

function serviceAreas(map: MapNetwork, { id, a, b, pieces, len, sa }: MapEdge): void {
  for (const { name, s } of sa) {
    // Looks for an arc that overlaps the 400 m on either side. With s = 900 that is 500 to 1300:
    // an arc ending at exactly 500 passes, one ending at 501 does not.
    const bent = spans(pieces).some(
      ({ piece, start, end }) => piece.t === 'arc' && end > s - SA_STRAIGHT && start < s + SA_STRAIGHT,
    )
    check(!bent, `${id} ${name}前后不是直路`)
    check(
      (!map.node(a)!.city || s >= SA_FROM_CITY) && (!map.node(b)!.city || len - s >= SA_FROM_CITY),
      `${name} 离城市端太近`,
    )
    check(!map.bridgeNear(id, s, SA_CLEAR), `${name} 挨着桥`)
    check(
      map.crossingsOn(id).every(({ c }) => Math.abs(c - s) >= SA_CLEAR),
      `${name} 挨着跨线桥`,
    )
  }
}

export const edges: Check<{ minBlock: number; worst: string }> = map => {
  let shortest = { minBlock: Infinity, worst: '' }
  for (const edge of map.edges) {
    shape(map, edge)
    serviceAreas(map, edge)
    for (const forward of [true, false]) {
      const { node, leg } = entryOf(edge, forward)
      for (const dir of DIRECTIONS) {
        // Whole segments between leaving one junction and the next stop line. The exit differs
        // with the turn by which a car came in, so one road gives three values for each direction.
        const block = Math.round((map.traverse(node, leg)!.len - map.STOP - map.EXIT[dir]) / C.SEG)
        if (block < shortest.minBlock)
          shortest = { minBlock: block, worst: `${edge.id}${forward ? '' : '（反向）'} ${dir}` }
      }
    }
  }
  // Checked after the loop, so that the message names the shortest block of the whole map and not
  // just the first that is too short.
  check(shortest.minBlock >= SHORTEST_BLOCK, `${shortest.worst} 街区只有 ${shortest.minBlock} 段`)
  return shortest
}

export const grades: Check<{ corridor: number; prov: number }> = map => {
  const steepest = { corridor: 0, prov: 0 }
  for (const { id, kind, len } of map.edges) {
    if (kind !== 'corridor' && kind !== 'prov') continue
    let before: number | null = null
    for (let c = GRADE.step; c <= len; c += GRADE.step) {
      const grade = (map.edgeHeight(id, c) - map.edgeHeight(id, c - GRADE.step)) / GRADE.step
      steepest[kind] = Math.max(steepest[kind], Math.abs(grade))
      check(Math.abs(grade) <= GRADE[kind], `${id} 坡太陡（${(grade * 100).toFixed(1)}%，${c} 米处）`)
      // The first 10 m have nothing before them and are compared with themselves. After that a
      // step from 1.2% to 1.4% passes (0.002), but one from 1.2% to 1.6% (0.004) is too sharp,
      // though both grades are gentle.
      check(Math.abs(grade - (before ?? grade)) <= GRADE.change, `${id} 坡顶 / 坡底太急（${c} 米处）`)
      before = grade
    }
  }
  return steepest
}

/** Counts them, too. */
export const bridges: Check<number> = (map, { WATER, TERRAIN }) => {
  const waters = [WATER.sea, ...WATER.lakes, ...WATER.rivers]
  let count = 0
  for (const edge of map.edges) {
    const room = isIntercity(edge) ? TERRAIN.flat : BRIDGE_FROM
    for (const { c0, c1, name } of map.waterCrossings(edge.id)) {
      const where = `（${Math.round(c0)}～${Math.round(c1)} 米）`
      const water = waters.find(row => row?.name === name)!
      // Water without carve may be crossed by any road; water with it must list the road among its
      // bridges.
      check(!water.carve || water.bridges?.includes(edge.id), `${edge.id} 压在${name}里${where}`)
      check(c0 >= room && c1 <= edge.len - room, `${edge.id} 过${name}的桥离路口太近${where}`)
      count++
    }
  }
  return count
}

export const oneWayStreets: Check = map => {
  for (const { id, kind, a, b } of map.edges.filter(edge => edge.one)) {
    check(kind === 'street', `${id} 不是城里的街，不能单行`)
    check(
      [a, b].every(end => map.node(end)!.tee === undefined),
      `${id} 是单行道，一头是丁字路口`,
    )
    check(!map.stationsOn(id).length && !map.depotsOn(id).length, `${id} 是单行道，街上有加油站或货运仓库`)
  }
  for (const city of map.cityIds) {
    const { node, leg } = map.start(city)!
    check(!map.against(node, leg), `${city} 的出发点逆着单行道`)
  }
}

/** The junctions of its city that a car can reach after it has entered one by a leg. */
function reachable(map: MapNetwork, start: string, startLeg: number): Set<string> {
  const { city } = map.node(start)!
  // A state is a junction together with the leg by which it was entered, because a car can't turn
  // back: where it can go next depends on where it came from. The same junction may therefore
  // appear up to once for each leg.
  const states = new Map([[`${start}:${startLeg}`, { node: start, leg: startLeg }]])
  // A Map's iterator also visits entries added during the loop, so this is the search queue as
  // well. Setting a known key again doesn't bring it back, and so the search ends.
  for (const { node, leg } of states.values()) {
    for (const exit of DIRECTIONS.map(dir => turnLeg(leg, dir))) {
      const way = map.traverse(node, exit)
      // Roads out of the city are not followed: a detour through the country doesn't count as a
      // way round.
      if (!way || map.against(node, exit) || map.node(way.to)!.city !== city) continue
      states.set(`${way.to}:${way.toLeg}`, { node: way.to, leg: way.toLeg })
    }
  }
  return new Set([...states.values()].map(state => state.node))
}

export const reachability: Check = map => {
  for (const city of map.cityIds) {
    const ids = map.cityNodes(city)
    for (const id of ids) {
      map.node(id)!.legs.forEach((edge, leg) => {
        check(
          !edge || reachable(map, id, leg).size === ids.length,
          `${city} 从 ${id} 腿 ${leg} 开进来，顺着单行道到不了城里所有路口`,
        )
      })
    }
  }
}
