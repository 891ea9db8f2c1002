// What a drive tells the outside. It waits for no answer, and a listener keeps no reference to a value beyond the call.
import type { FunView } from '../bus/fun/fun'
import type { StationAhead } from '../energy/view'
import type { TaxiBill } from '../taxi/types'

export type Tone = 'good' | 'bad' | 'info'
export type SpeechTone = Tone | 'sickness'
/** Left, off, right. */
export type Blink = -1 | 0 | 1

/** Every event with its values. A career that reports more adds its rows here. */
export interface SimEvents {
  /** a short notice */
  toast: [text: string, tone: Tone]
  /** play a sound; "combo" takes the streak */
  sfx: [sound: string, value?: number]
  /** a passenger's speech bubble */
  say: [text: string, speaker: string, tone?: SpeechTone]
  /** the phone's content changed */
  phone: []

  /** yuan that fly into the phone */
  coins: [yuan: number]
  /** an order was paid: save now */
  trip: [bill: TaxiBill]
  /** yuan booked on an order: save now */
  'service-fee': [yuan: number]
  /** once, when the shift's time is up and the last order done */
  over: []

  /** 0 when broken */
  streak: [count: number]
  king: [on: boolean]
  kingBurst: [yuan: number]
  /** one second of top-mode income */
  trickle: []
  /** the street race changed state */
  race: []
  /** a road became the player's */
  turf: [road: string]
  slowmo: []

  blink: [side: Blink]
  lamp: []
  /** the flash of an enforcement camera */
  flash: []
  siren: [on: boolean]
  rain: [on: boolean]
  /** 1 warning, 2 storm, 3 back to rain */
  storm: [stage: 1 | 2 | 3]
  /** nearness 0 to 1, and the thunder's delay in seconds */
  bolt: [near: number, delay: number]

  /** the accelerator met a lock that has a hint */
  'drive-locked': []
  /** the car was put elsewhere: let go of all controls, save */
  'vehicle-escaped': []
  'nav-voice': [prompt: string, priority: number]

  'energy-warn': [threshold: number | 'reserve', ahead: StationAhead | null]
  'energy-stranded': [stranded: unknown]
  'energy-listen': [pause?: ListenPause]
  'energy-session': [state: 'choose' | 'running' | 'rescue' | 'none']
  'energy-done': [receipt: { kind: string }]
  'energy-off': [at: { clock: number; km: number }]

  'bus-fun': [feedback: { runId: string; seq: number; effects: readonly BusEffect[]; view: FunView | null }]
  'bus-board': [boarding: { id: string; profile: string; ticket: string; fareMinor: number }]
  'bus-announcement': [announcement: { runId: string; index: number; clips: string[] }]
  'bus-input-clear': [reason?: string]
  'bus-checkpoint': [checkpoint: { reason: string }]
  'bus-over': [end: { complete?: boolean; run: unknown }]

  'freight-input-clear': []
  'freight-operation': [operation: 'load' | 'unload']
  'freight-checkpoint': []
  'freight-complete': []

  'map-city': [entry?: { city: string }]
  'trip-city': [entry: { city: string; firstVisit: boolean; arrived: boolean }]
  'trip-toll': [payment: { id: string; roads: string[]; feeMinor: number }]
  'trip-nav': [end: { arrived: string }]
}

/** What a bus driver's good driving earned him: points towards the horn's top mode, and what became of it. */
export type BusEffect =
  | { kind: 'ready' | 'activated' }
  | { kind: 'ended'; reason: string }
  | { kind: 'awards'; awards: readonly { kind: BusAward }[]; chargedPoints: number }
export type BusAward = 'excellent-stop' | 'smooth-stop' | 'clean-leg' | 'clean-turn' | 'challenge'

/** Why no orders come while the driver refuels. */
export interface ListenPause {
  paused: boolean
  wasListening: boolean
  stationId: string | null
  reason: string
  cause: string
}

export type SimEvent = keyof SimEvents
export type Emit = <Type extends SimEvent>(type: Type, ...values: SimEvents[Type]) => void
