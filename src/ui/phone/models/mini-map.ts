// The small map below the strip: the road ahead as the driver sees it, with the blocks beside it, the next streets that
// cross, the next light, and the way to go.

import { clamp } from '../../../core/math'
import type { MapPoint } from '../../../map/loaded'
import type { TargetPreview } from '../../../sim/navigation/target-preview'
import { C } from '../../../world/constants'
import { emptyFrame } from '../../../world/frames'
import type { Intersection } from '../../../world/junction'
import { crossMid, exitOf, ifPoint, turnPts } from '../../../world/junction-shape'
import { light } from '../../../world/signals'
import type { World } from '../../../world/world'
import type { PhoneDrive } from './drive'
import {
  degrees,
  MAP_MODE_LABELS,
  onRealMap,
  type PhoneMapSnapshot,
  pinAt,
  pinLabel,
  shownLimit,
  WIDTH,
} from './map-shapes'
import { goalOnMap, routeOnMap, surroundings } from './map-surroundings'
import { textOf } from './point-text'
import { runs, steps } from './road-lines'
import type { MapKind } from './snapshot'
import { projectPhoneMapWhole } from './whole-job-map'

export interface MapBox {
  /** px on the phone */
  width: number
  height: number
  /** the player's turf */
  roads?: Record<string, unknown>
}

const MIDDLE = WIDTH / 2
/** m of road above the car, at least and at most; so much more than the way to the target */
const LEAST_AHEAD = 110
const MOST_AHEAD = 420
const BEYOND = 1.35
/** m across the map while it is centred on the car */
const NEAR_WIDTH = 900
const CITY_WIDTH = 3600

/** Units beside the centre line: the blocks, more on the side of oncoming lanes, those lanes, and the line before them */
const BLOCK = 14.5
const BLOCK_TWO_WAY = 5
const OPPOSING = -2.5
const YELLOW = -3.5
const MOST_CROSSES = 3
/** m from the centre line to the kerb, where pins stand */
const KERB = C.HALF + 1

/** The part of the road that is drawn, and how. */
export interface MapView {
  height: number
  /** y of the car */
  carY: number
  /** units for a metre */
  scale: number
  /** rad; the road's heading points up */
  turn: number
  /** m of road between the car and the upper edge */
  ahead: number
  /** the road that is drawn, and the distance of its points */
  z0: number
  z1: number
  step: number
  /** of a point on the ground of the world */
  project(x: number, z: number): MapPoint
  /** of a place on a road */
  at(z: number, u?: number, world?: World): MapPoint
}

export function projectPhoneMap(sim: PhoneDrive, targetZ: number, kind: MapKind, box: MapBox): PhoneMapSnapshot {
  const aspect = (box.height || 96) / (box.width || WIDTH)
  const height = Math.round(clamp(aspect * WIDTH, 60, 320))
  const map = onRealMap(sim)
  const mode = map && kind !== 'stop' ? sim.navMapView?.() : undefined
  const whole = mode === 'all' ? projectPhoneMapWhole(sim, kind, height, aspect) : null
  if (whole) return whole

  const isCity = mode === 'city'
  const view = viewFor(sim, height, isCity, isCity || (map && kind === 'free') ? null : targetZ)
  const shown = isCity ? 'city' : 'near'
  const turf = Boolean(box.roads?.[sim.world.road])
  const next = sim.world.nextInter(sim.p.z + 1.5)
  return {
    height,
    mode: shown,
    toggle: mode ? MAP_MODE_LABELS[shown] : null,
    open: Boolean(mode),
    limit: map && shownLimit(sim),
    ...(map ? surroundings(sim, map, view, box.roads) : schematicRoad(sim, view)),
    ...way(sim, view, targetZ, kind),
    job: '',
    labels: [],
    light: next && next.zStop < view.z1 ? signal(next, sim.t, view) : null,
    gold: turf,
    player: [MIDDLE, view.carY],
    playerRot: degrees(sim.p.psi),
  }
}

function signal(it: Intersection, t: number, { at }: MapView): PhoneMapSnapshot['light'] {
  const [x, y] = at(it.zStop)
  return { point: [x.toFixed(1), y.toFixed(1)], state: light(it, t) }
}

const frame = emptyFrame()

/** @param targetZ what should be seen; null keeps the car in the middle of its surroundings */
function viewFor({ world, p }: PhoneDrive, height: number, isCity: boolean, targetZ: number | null): MapView {
  const isCentred = targetZ === null
  const carY = isCentred ? Math.round(height * (isCity ? 0.62 : 0.7)) : height - 12
  const above = carY - 4
  const scale = isCentred
    ? WIDTH / (isCity ? CITY_WIDTH : NEAR_WIDTH)
    : above / clamp(BEYOND * (targetZ - p.z), LEAST_AHEAD, MOST_AHEAD)
  const ahead = above / scale
  const behind = isCentred ? (height - carY) / scale + 20 : 0.18 * ahead
  const { x, z, th, rx, rz } = world.frame(p.z, frame)
  const [carX, carZ, sin, cos] = [x + rx * p.x, z + rz * p.x, Math.sin(th), Math.cos(th)]
  const project = (X: number, Z: number): MapPoint => {
    const dX = X - carX
    const dZ = Z - carZ
    return [MIDDLE + (dX * rx + dZ * rz) * scale, carY - (dX * sin - dZ * cos) * scale]
  }
  return {
    height,
    carY,
    scale,
    turn: th,
    ahead,
    z0: Math.max(p.z - behind, (world.first + 2) * C.SEG),
    // A look at the map lays no road.
    z1: Math.min(p.z + 1.15 * ahead, (world.last() + 1) * C.SEG - 0.01),
    step: ahead / 18,
    project,
    at(z, u = 0, on = world) {
      const f = on.frame(z, frame)
      return project(f.x + f.rx * u, f.z + f.rz * u)
    },
  }
}

function schematicRoad({ world }: PhoneDrive, view: MapView) {
  const { z0, z1, step, scale, at, ahead } = view
  const along = [...steps(z0, z1, step), z1]
  const line = (u: (z: number) => number) => textOf(along.map(z => at(z, u(z) / scale)))
  const pieces = (isPart: (z: number) => boolean, u: number) =>
    runs(z0, z1, isPart)
      .map(([from, to]) => `M${textOf([...steps(from, to, step), to].map(z => at(z, u / scale))).replace(/ /g, 'L')}`)
      .join('')
  const crossing = world.inters.filter(({ zStop, zEnd }) => zStop + zEnd >= 2 * z0 && zStop + zEnd <= 2 * z1)
  return {
    ground: '',
    areas: null,
    streets: [],
    road: line(() => 0),
    leftBlocks: line(z => -BLOCK - (isTwoWay(world, z) ? BLOCK_TWO_WAY : 0)),
    rightBlocks: line(() => BLOCK),
    opposingPath: pieces(z => isTwoWay(world, z), OPPOSING),
    yellowPath: pieces(z => isTwoWay(world, z) && !world.segAt(z)?.inter, YELLOW),
    crosses: crossing.slice(0, MOST_CROSSES).map(it => ({
      points: crossStreet(it, 0.7 * ahead, view),
      opposing: Boolean(it.owX),
    })),
  }
}

function isTwoWay(world: World, z: number): boolean {
  const segment = world.segAt(z)
  const it = segment?.inter
  if (!it) return Boolean(segment?.ow)
  if (z < it.zStop + crossMid(it)) return Boolean(it.owIn)
  return Boolean(it.dir === 'L' || it.dir === 'R' ? it.owX : it.owS)
}

/** Where the road turns into it, only its other end is left. */
function crossStreet(it: Intersection, reach: number, { project }: MapView): string {
  const y = crossMid(it)
  const left = it.dir === 'L' ? exitOf(it, 'L').x : -reach
  const right = it.dir === 'R' ? exitOf(it, 'R').x : reach
  return textOf([left, 0, right].map(x => groundPoint(it, x, y, project)))
}

function groundPoint(it: Intersection, x: number, y: number, project: MapView['project']): MapPoint {
  const ground = ifPoint(it.IF, x, y)
  return project(ground.x, ground.z)
}

/** The line to drive along, and the pin at its end. */
function way(sim: PhoneDrive, view: MapView, targetZ: number, kind: MapKind): Pick<PhoneMapSnapshot, 'route' | 'pin'> {
  const label = pinLabel(kind)
  const onMap = routeOnMap(sim, kind, 1.6 * view.ahead)
  if (onMap) {
    const ground = (x: number, y: number) => view.project(x, -y)
    const route = textOf(onMap.map(([x, y]) => ground(x, y)))
    return { route, pin: pinAt(ground, goalOnMap(sim), kind, label) }
  }
  const hidden = pinAt(view.project, null, kind, label)
  if (kind === 'free') return { route: '', pin: hidden }

  const isStation = kind === 'energy-ev' || kind === 'energy-fuel'
  const preview = kind === 'chase' || isStation ? null : sim.navTarget()
  const target = preview?.z ?? targetZ
  const end = Math.min(target, view.z1)
  if (preview || kind === 'chase' || isStation) {
    const world = preview?.turns.length ? preview.w : sim.world
    // What lies beyond the picture has no pin at its edge: it would stand where the target is not.
    const pin = pinAt((z, u) => view.at(z, u, world), end === target ? [end, KERB] : null, kind, label)
    return { route: previewRoute(sim, view, end, preview?.turns ?? [], world), pin }
  }
  return { route: turnRoute(sim, view, end), pin: hidden }
}

/** Along the road that will be there once the next turns are taken; a bend needs more points. */
function previewRoute(
  { p }: PhoneDrive,
  view: MapView,
  end: number,
  turns: TargetPreview['turns'],
  world: World,
): string {
  const inTurns = turns.flatMap(it => [...steps(it.zStop, it.zEnd, 2.5)].filter(z => z > p.z && z < end))
  const along = [...steps(p.z, end, view.step), ...inTurns].sort((a, b) => a - b)
  return textOf([...along, end].map(z => view.at(z, 0, world)))
}

/** As far as the road is known: into the next turn, or to the target. */
function turnRoute(sim: PhoneDrive, view: MapView, end: number): string {
  const turn = sim.turnBefore(end)
  const dir = turn && sim.planDir(turn)
  const until = turn ? turn.zStart : end
  const along = [...steps(sim.p.z, until, view.step)].map(z => view.at(z))
  if (!turn || !dir) return textOf([...along, view.at(end)])
  const bend = turnPts(turn, dir)
  const [x, y] = bend.at(-1)!
  const intoStreet: MapPoint = [x + (dir === 'L' ? -60 : 60), y]
  return textOf([...along, ...[...bend, intoStreet].map(point => groundPoint(turn, point[0], point[1], view.project))])
}
