// The inside of a building, for one visit: a lobby, and 100 m beside it the corridor of the customer's floor. Lift and
// stairs move the rider from one to the other.
import { hash31 } from '../../core/hash'
import { distance, inside, nearest, type Point, type Pose, type Rect, rect } from '../district/geometry'
import type { RideMap, Surface, ViewMap } from '../district/ground'
import { contactWith, type StaticContact } from '../district/solids'

/** m within which a door, the lift or the stairs can be used */
export const deliveryInteriorReach = 1.1

export interface InteriorSpec {
  building: string
  name: string
  floor: number
  room: number
  /** how he goes up this time, and whether there is a lift at all */
  lift: 'elevator' | 'stairs'
  elevator: boolean
}

export type Zone = 'lobby' | 'corridor'

export interface InteriorZone extends Rect {
  zone: Zone
}

export interface InteriorSolid extends Rect {
  kind: 'rect'
  id: string
  /** on the camera's side, and drawn only waist-high */
  low: boolean
}

/** Where he stands to use a door; the door's middle on its wall, that wall's normal and the door's width. */
export interface InteriorSpot extends Pose {
  door: Point & { nx: number; nz: number; w: number }
}

export interface FlatDoor extends Pose {
  room: number
  wall: Point
  nx: number
  nz: number
}

export type NearSpot = { kind: 'elevator' | 'stairs' | 'exit' } | { kind: 'door'; door: FlatDoor }

type Box = readonly [x0: number, x1: number, z0: number, z1: number]
type SolidRow = readonly [id: string, box: Box, low?: 'low']

interface Area {
  floors: Box[]
  walls: SolidRow[]
}

/** The hall and its porch. "s" is the side of the entrance. */
const LOBBY: Area & { props: SolidRow[] } = {
  floors: [
    [0, 8, 0, 6],
    [3, 5, -1.4, 0],
  ],
  walls: [
    ['lobby-s1', [-0.2, 3, -0.2, 0], 'low'],
    ['lobby-s2', [5, 8.2, -0.2, 0], 'low'],
    ['lobby-w', [-0.2, 0, 0, 6]],
    ['lobby-e', [8, 8.2, 0, 6]],
    ['lobby-n', [-0.2, 8.2, 6, 6.2]],
    ['lobby-out', [3, 5, -1.6, -1.4], 'low'],
    ['lobby-out-w', [2.8, 3, -1.6, -0.2], 'low'],
    ['lobby-out-e', [5, 5.2, -1.6, -0.2], 'low'],
  ],
  props: [
    ['mailbox', [0, 0.45, 1.6, 3.8]],
    ['plant', [7.4, 8, 0, 0.6]],
  ],
}

/** `view`: the camera's heading. */
const CORRIDORS: Record<'I' | 'L', Area & { view: number; doors: [x: number, z: number, nx: number, nz: number][] }> = {
  I: {
    view: Math.PI / 2,
    floors: [[100, 114, 0, 2.4]],
    walls: [
      ['cor-s', [99.8, 114.2, -0.2, 0]],
      ['cor-n', [99.8, 114.2, 2.4, 2.6]],
      ['cor-w', [99.8, 100, 0, 2.4], 'low'],
      ['cor-e', [114, 114.2, 0, 2.4]],
    ],
    doors: [
      [104.5, 0, 0, 1],
      [106.5, 2.4, 0, -1],
      [109.5, 0, 0, 1],
      [111.5, 2.4, 0, -1],
    ],
  },
  L: {
    view: Math.PI / 4,
    floors: [
      [100, 108, 0, 2.4],
      [105.6, 108, 2.4, 10],
    ],
    walls: [
      ['cor-s', [99.8, 108.2, -0.2, 0], 'low'],
      ['cor-n', [99.8, 105.6, 2.4, 2.6]],
      ['cor-w', [99.8, 100, 0, 2.4], 'low'],
      ['cor-e', [108, 108.2, -0.2, 10.2]],
      ['cor-bw', [105.4, 105.6, 2.6, 10.2], 'low'],
      ['cor-bn', [105.4, 108.2, 10, 10.2]],
    ],
    doors: [
      [103, 2.4, 0, -1],
      [105, 2.4, 0, -1],
      [108, 5.4, -1, 0],
      [108, 8.4, -1, 0],
    ],
  },
}

const LENS = { usual: { back: 1, up: 1 }, roundTheBend: { back: 0.78, up: 1.08 } }

const solidOf = ([id, box, low]: SolidRow): InteriorSolid => ({ kind: 'rect', id, ...rect(...box), low: !!low })
const zoneOf = (zone: Zone) => (box: Box) => ({ zone, ...rect(...box) })
const placeOf = (door: FlatDoor) => door

function spotBefore(x: number, z: number, wallZ: number, w: number): InteriorSpot {
  return { x, z, yaw: 0, door: { x, z: wallZ, nx: 0, nz: -1, w } }
}

export class DeliveryInterior implements RideMap, ViewMap {
  /** Always the same for one building. */
  readonly shape: 'I' | 'L'
  readonly view: number
  readonly floors: InteriorZone[]
  readonly walls: InteriorSolid[]
  readonly props = LOBBY.props.map(solidOf)
  readonly solids: InteriorSolid[]
  readonly doors: FlatDoor[]
  /** Where he stands on coming in, where he leaves, and where he arrives upstairs. */
  readonly start: Pose = { x: 4, z: 1, yaw: 0 }
  readonly porch: Pose = { x: 4, z: -1, yaw: Math.PI }
  readonly landing: Pose = { x: 102, z: 1, yaw: Math.PI / 2 }
  readonly elevator: InteriorSpot | null
  readonly stairs = spotBefore(1.6, 5.15, 6, 1)
  /** The way down. */
  readonly exit: InteriorSpot

  constructor(readonly spec: InteriorSpec) {
    this.shape = hash31(spec.building) % 2 ? 'L' : 'I'
    const corridor = CORRIDORS[this.shape]
    this.view = corridor.view
    this.floors = [...LOBBY.floors.map(zoneOf('lobby')), ...corridor.floors.map(zoneOf('corridor'))]
    this.walls = [...LOBBY.walls, ...corridor.walls].map(solidOf)
    this.solids = [...this.walls, ...this.props]
    this.elevator = spec.elevator ? spotBefore(5.5, 5.15, 6, 1.4) : null
    this.exit = spotBefore(100.9, 1.7, 2.4, spec.lift === 'elevator' ? 1.2 : 1)
    this.doors = corridor.doors.map(([x, z, nx, nz], index) => {
      const stand = { x: x + nx * 0.7, z: z + nz * 0.7, yaw: Math.atan2(-nx, -nz) }
      return { room: spec.floor * 100 + index + 1, ...stand, wall: { x, z }, nx, nz }
    })
    // Whatever flat an order names, it can be found.
    this.targetDoor().room = spec.room
  }

  nearby(): readonly InteriorSolid[] {
    return this.solids
  }

  contact(x: number, z: number, radius: number): StaticContact | null {
    return contactWith(this.solids, x, z, radius)
  }

  surface(x: number, z: number): Surface {
    return this.zoneAt(x, z) ? 'walk' : 'out'
  }

  readonly height = () => 0
  readonly cap = () => Infinity
  readonly junctionAt = () => null
  readonly solidAt = () => false

  zoneAt(x: number, z: number): Zone | null {
    for (const floor of this.floors) if (inside(floor, x, z)) return floor.zone
    return null
  }

  targetDoor(): FlatDoor {
    for (const door of this.doors) if (door.room === this.spec.room) return door
    return this.doors.at(-1)!
  }

  spotAt(x: number, z: number): NearSpot | null {
    const at = { x, z }
    if (this.zoneAt(x, z) === 'lobby') {
      if (this.elevator && distance(this.elevator, at) <= deliveryInteriorReach) return { kind: 'elevator' }
      return distance(this.stairs, at) <= deliveryInteriorReach ? { kind: 'stairs' } : null
    }
    const door = nearest(this.doors, at, placeOf)!
    if (distance(door, at) <= deliveryInteriorReach) return { kind: 'door', door }
    return distance(this.exit, at) <= deliveryInteriorReach ? { kind: 'exit' } : null
  }

  /** Where to walk next on the way in. */
  goal(zone: Zone | null): Pose {
    if (zone !== 'lobby') return this.targetDoor()
    return (this.spec.lift === 'elevator' && this.elevator) || this.stairs
  }

  heading(zone: Zone | null): number {
    return zone === 'lobby' ? 0 : this.view
  }

  /** Factors on the camera's distance: round the bend it must not fall behind the tall inner wall. */
  lens(zone: Zone | null): Readonly<{ back: number; up: number }> {
    return zone === 'corridor' && this.shape === 'L' ? LENS.roundTheBend : LENS.usual
  }

  /** He has stepped into the porch, and so left. */
  outside(x: number, z: number): boolean {
    return z < -0.55 && x > 2.8 && x < 5.2
  }
}
