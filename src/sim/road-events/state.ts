// What the events on the road remember. Who takes part in one now is known to the whole drive: `sim.amb`, `sim.ebike`,
// `sim.rage`.
import type { Random } from '../../core/random'
import type { Sim } from '../sim'
import type { Ebike } from '../state'
import type { TrafficCar } from '../traffic/car'

export interface AmbulanceEncounter {
  /** s for which the player has held it up, and has had it close behind him */
  stuck: number
  win: number
  /** it may overtake by itself, and has done so */
  go: boolean
  detour: boolean
  /** how it ended */
  blocked: boolean
  passed: boolean
  /** the passenger has urged the driver */
  said: boolean
  /** he is busy, and for how many seconds more that counts */
  excused: boolean
  grace: number
}

export interface RageEncounter {
  car: TrafficCar
  phase: 'come' | 'tail' | 'pass' | 'cut' | 'away'
  /** s in this phase, close behind, to the next horn, since it cut in, chased by the player */
  t: number
  close: number
  honkT: number
  cutT: number
  chase: number
  provoked: boolean
  hit: boolean
  said: boolean
  cut: boolean
  /** made angry by urging, and how */
  flash?: boolean
  by?: 'horn' | 'flash'
}

export interface EventState {
  /** s to the next event; no ambulance comes before that time (s) */
  nextIn: number
  noAmbulanceUntil: number
  /** how the player treats the last one */
  ambulance: AmbulanceEncounter
  /** a driver in a rage has reached the player: no other comes in this drive */
  hasRaged: boolean
  /** looks left for a shop that a rider can come out of, and s since the last */
  looks: number
  sinceLook: number
  /** road positions of the roadworks already announced */
  announced: Set<number>
}

export const newAmbulanceEncounter = (): AmbulanceEncounter => ({
  ...{ stuck: 0, win: 0, grace: 0 },
  ...{ go: false, detour: false, blocked: false, passed: false, said: false, excused: false },
})

/** The operations of this folder: they alone may write `sim.eventState`, and these fields of the drive. */
export type EventRoom = ThisType<
  Sim & { eventState: EventState; amb: TrafficCar | null; ebike: Ebike | null; rage: RageEncounter | null }
>

/** @param R of the first events, which are drawn now */
export const newEventState = (R: Random): EventState => ({
  nextIn: 25 + R() * 15,
  noAmbulanceUntil: 150 + R() * 90,
  ambulance: newAmbulanceEncounter(),
  hasRaged: false,
  looks: 0,
  sinceLook: 0,
  announced: new Set(),
})
