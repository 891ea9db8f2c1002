// A forklift carries three pallets between a warehouse and a truck. The scene is 13 units wide and 5 high.
import { clamp, ease } from '../../../core/math'
import { lookUp } from '../../../core/plain-data'

/** Cells of the picture sheet in px. */
export const SHEET = { src: './assets/freight-anim.webp', width: 324, height: 516 }
export const CELLS = {
  truck_heavy: [0, 0, 324, 107],
  truck_box: [0, 109, 248, 111],
  truck_pickup: [0, 222, 200, 64],
  truck_van: [0, 288, 200, 73],
  forklift: [0, 363, 120, 68],
  cargo_boxes: [0, 433, 44, 26],
  cargo_fragile: [0, 461, 44, 26],
  cargo_urgent: [0, 489, 44, 19],
  pallet: [0, 510, 48, 6],
} as const satisfies Record<string, readonly [x: number, y: number, width: number, height: number]>
export type CellName = keyof typeof CELLS

const cellOf = (name: string, fallback: CellName = 'cargo_boxes'): CellName =>
  Object.hasOwn(CELLS, name) ? (name as CellName) : fallback

interface Truck {
  height: number
  /** width by height */
  aspect: number
  /** height of its floor */
  bed: number
  /** units that fit on a pallet */
  stack: number
}

const BOX_TRUCK: Truck = { height: 3, aspect: 2.234, bed: 0.9, stack: 3 }
const TRUCKS: Record<string, Truck> = {
  freight_van: { height: 2.2, aspect: 2.74, bed: 0.6, stack: 2 },
  freight_pickup: { height: 1.85, aspect: 3.125, bed: 0.8, stack: 2 },
  freight_box: BOX_TRUCK,
  freight_heavy: { height: 3.7, aspect: 3.028, bed: 1.15, stack: 3 },
}

/** Where the truck ends, and the tip of the forks at the truck and at home. */
const REAR = 6.4
const AT_TRUCK = 6.55
const HOME = 9.5
const SLOTS = [4.95, 3.75, 2.55]
const PALLET = 0.16
/** A pallet takes this share of a third of the time. */
const BUSY = 0.92
const DONE_AT = 2.65

export interface LoadingPallet {
  x: number
  /** its bottom */
  y: number
  shown: boolean
}

export interface LoadingScene {
  truck: { cell: CellName; left: number; width: number; height: number }
  forklift: number
  /** height of the forks */
  fork: number
  pallets: LoadingPallet[]
  cargo: CellName
  units: number
  done: boolean
}

export interface LoadingWork {
  vehicle?: string
  cargo?: string
  units?: number
  /** else it unloads */
  loading: boolean
  /** percent */
  progress?: number
}

export function loadingScene({
  vehicle = 'freight_box',
  cargo = 'boxes',
  units = 2,
  loading,
  progress = 0,
}: LoadingWork): LoadingScene {
  const truck = lookUp(TRUCKS, vehicle) ?? BOX_TRUCK
  const width = truck.height * truck.aspect
  const done = 3 * clamp(progress / 100 || 0, 0, 1)
  const allDone = done >= 3 * BUSY
  const current = Math.min(2, Math.floor(done / BUSY))
  const t = allDone ? 1 : (done - BUSY * current) / BUSY
  const tip = tipAt(t)
  const fork = forkAt(t, truck.bed)

  const pallet = (i: number): LoadingPallet => {
    const slot = SLOTS[loading ? 2 - i : i]
    if (allDone ? !loading : loading ? i > current : i < current) return { x: HOME, y: PALLET, shown: false }
    const inTruck = { x: slot, y: truck.bed + PALLET, shown: true }
    if (i !== current || allDone) return inTruck
    const onForks = { x: tip, y: fork + PALLET, shown: loading || t < 0.88 }
    const slid = ease((t - 0.4) / 0.2)
    const [from, to] = loading ? [AT_TRUCK, slot] : [slot, AT_TRUCK]
    if (t < 0.4) return loading ? onForks : inTruck
    if (t < 0.6) return { ...inTruck, x: from + (to - from) * slid }
    return loading ? inTruck : onForks
  }

  return {
    truck: {
      cell: cellOf(vehicle.replace('freight_', 'truck_'), 'truck_box'),
      left: REAR - width,
      width,
      height: truck.height,
    },
    forklift: tip,
    fork,
    pallets: [0, 1, 2].map(pallet),
    cargo: cellOf(`cargo_${cargo}`),
    units: clamp(Math.round(units) || 1, 1, truck.stack),
    done: done >= DONE_AT,
  }
}

/** To the truck, a wait, and home again. */
function tipAt(t: number): number {
  if (t < 0.4) return HOME + (AT_TRUCK - HOME) * ease(t / 0.4)
  return t < 0.6 ? AT_TRUCK : AT_TRUCK + (HOME - AT_TRUCK) * ease((t - 0.6) / 0.4)
}

function forkAt(t: number, bed: number): number {
  if (t < 0.4) return bed * ease((t - 0.25) / 0.15)
  return t < 0.6 ? bed : bed * (1 - ease((t - 0.6) / 0.15))
}
