// What is heard while a passenger gets in or out: doors, and the boot for those with luggage.
import { kindOf } from '../passengers/passenger-kinds'
import type { TaxiRoom } from '../state'
import type { TaxiOrder } from '../types'

/** s to get in without luggage, and to get out */
export const BOARDING = 2.2
export const ALIGHTING = 2
/** The van with doors that slide. */
const SLIDING = 'c6'

export interface DoorPlan {
  /** s */
  total: number
  /** sounds, by seconds since the stage began */
  cues: [at: number, sound: string][]
  close: string
}

export const doors = {
  doorPlan({ stage, pax }: TaxiOrder): DoorPlan {
    const { board } = kindOf(pax.tag.id)
    const [open, close] = this.car.id === SLIDING ? ['slide_open', 'slide_close'] : ['car_door_open', 'car_door_close']
    const cues: DoorPlan['cues'] = [[0.3, open!]]
    if (stage === 'alight') {
      if (board) cues.push([0.6, 'trunk_open'], [1.45, 'trunk_close'])
      return { total: ALIGHTING, cues, close: close! }
    }
    if (!board) return { total: BOARDING, cues, close: close! }
    const loading: DoorPlan['cues'] = [
      [0.35, 'trunk_open'],
      [board - 1.6, 'trunk_close'],
      [board - 1, open!],
    ]
    return { total: board, cues: loading, close: close! }
  },

  /** Plays what falls into the last `dt` seconds. */
  doorCues(order: TaxiOrder, dt: number): void {
    const { total, cues } = this.doorPlan(order)
    const now = total - order.timer
    for (const [at, sound] of cues) if (now - dt < at && at <= now) this.emit('sfx', sound)
  },
} satisfies TaxiRoom
