// What a district consists of. Nothing of it changes once it is built.
import type { BoxObject } from '../../world/roadside-objects'
import type { Point, Pose, Rect, RoadLine, Side } from './geometry'
import type { DistrictSpec, RoadType, Theme } from './specs'

export interface DistrictRoad {
  id: string
  /** the axis it runs along; `at` is its place on the other one */
  axis: 'x' | 'z'
  at: number
  type: RoadType
  index: number
  name: string
  /** the ends of its asphalt, and of its sidewalks */
  from: number
  to: number
  walkFrom: number
  walkTo: number
}

export interface DistrictJunction extends Point {
  id: string
  ns: DistrictRoad
  ew: DistrictRoad
  /** half its size to the kerbs, and to the backs of the sidewalks */
  hx: number
  hz: number
  cx: number
  cz: number
  square: Rect
  /** the sides on which a road leaves it */
  arms: Record<Side, boolean>
  lights: boolean
  /** s by which its lights are ahead of the traffic's clock */
  offset: number
}

export interface DistrictBlock {
  id: string
  /** column and row */
  i: number
  j: number
  theme: Theme
  name: string
  /** its ground within the sidewalks */
  inner: Rect
  roads: Record<Side, DistrictRoad>
  /** the side of its largest road */
  main: Side
  entry: Point
}

/** Where the rider stands to use a door, facing it. */
export type DoorPoint = Pose

/** How a building looks, in the words of the street scenery. */
export interface BuildingStyle {
  st: 'shop' | 'old' | 'resi' | 'mall' | 'podium' | 'office'
  h: number
  /** indices of the wall's colour, the shop front's colour and the shop's name */
  col?: number
  sc?: number
  shop?: number
  /** height of the ground floor */
  gf?: number
  roof?: boolean
  crown?: boolean
  /** lanterns */
  lan?: boolean
  merchant?: string
}

export interface Fronting extends Rect {
  /** the road it fronts, with the block to its right */
  line: RoadLine
  face: Side | `outer${number}`
  block: string
}

export interface DistrictBuilding extends Fronting, BuildingStyle {
  id: string
  seed: number
  col: number
  /** of its merchant */
  door?: DoorPoint
  /** it has an address */
  interior?: boolean
  outer?: boolean
  /** as the street scenery draws it along `line` */
  sprite: BoxObject
}

export interface DistrictMerchant {
  id: string
  building: string
  door: DoorPoint
}

export type AddressKind = 'office' | 'tower' | 'walkup' | 'backrow'

export interface DistrictAddress {
  id: string
  block: string
  building: string
  kind: AddressKind
  name: string
  door: DoorPoint
}

export interface DistrictFence extends Fronting {
  face: Side
}

export interface CompoundGate extends Point {
  id: string
  block: string
  side: Side
}

/** Always from north to south. */
export interface DistrictAlley {
  id: string
  block: string
  area: Rect
}

export interface PlazaLandmark extends Point {
  kind: 'pavilion' | 'tree'
  block: string
  radius: number
  /** of a tree, as in `SidewalkProp` */
  k?: number
  sp?: number
}

export interface SidewalkProp extends Point {
  kind: 'tree' | 'lamp'
  radius: number
  line: RoadLine
  along: number
  u: number
  /** 0 to 1: size and shade of the crown */
  k: number
  /** 1 for a conifer */
  sp: number
}

/** It faces the street, and so does its `door`. */
export interface SwapCabinet extends Pose, Rect {
  id: string
  block: string
  merchantId: string
  door: DoorPoint
}

export interface District {
  spec: DistrictSpec
  ns: DistrictRoad[]
  ew: DistrictRoad[]
  roads: DistrictRoad[]
  /** to the backs of the outermost sidewalks, and of the buildings behind them */
  streets: Rect
  bounds: Rect
  junctions: DistrictJunction[]
  blocks: DistrictBlock[]
  buildings: DistrictBuilding[]
  fences: DistrictFence[]
  gates: CompoundGate[]
  alleys: DistrictAlley[]
  landmarks: PlazaLandmark[]
  props: SidewalkProp[]
  merchants: DistrictMerchant[]
  addresses: DistrictAddress[]
  cabinets: SwapCabinet[]
  start: Pose
}
