// Regulars from abroad speak in their own voice or not at all, and two of them are in town for a few shifts only.
// Nothing here writes, and every draw comes from a stream of its own.
import type { Regular } from '../../career/record'
import { strHash } from '../../core/hash'
import { rng } from '../../core/random'
import { type RegularPassenger, regById } from '../regulars/regulars'
import { line } from '../talk/line-picker'
import type { TaxiOrder } from '../types'
import type { CarRemarks } from './reunions'

type Lines = readonly string[]

export type VoiceId = 'en' | 'ja' | 'ko' | 'sign'

/** What a visitor has words for, by the name of the pool that anyone else would draw from. */
type Occasion =
  | ('go' | 'getOff' | 'perfect' | 'chatQuiet' | 'overshoot' | 'idle' | 'sickWarn' | 'sickVomit')
  | ('crash' | 'triangle' | 'red' | 'swerve' | 'yellow' | 'walk' | 'ebike' | 'nearOk' | 'amb' | 'ambOk')
  | (`hw${'Miss' | 'Shoulder' | 'On' | 'Off' | 'Toll'}` | 'tollFast' | 'rain' | 'storm' | 'snow' | 'rush')
  | ('king' | 'raceWin' | 'raceLose' | `rage${'Cut' | 'Tail' | 'Fight' | 'Calm'}`)

/** He has waited for long, or answers the driver's message or call. */
export type KerbOccasion = 'wait' | 'msgReply' | 'callReply'

export interface VoicePack {
  say: Readonly<Record<Occasion, Lines>>
  kerb: Readonly<Record<KerbOccasion, string>>
  /** how he asks for music, and asks again; null for who can't hear it */
  song: { q: Lines; again: Lines; replies: readonly [string, string]; skip: Lines } | null
  /** on the bill: by stars, and after a mishap */
  cmt: Readonly<Record<number, Lines> & Record<'crash' | 'red' | 'sick', Lines>>
  car: CarRemarks & { reg: Lines }
}

/** Empty until the passengers' texts have come. */
export const REG_VOICES: Partial<Record<VoiceId, VoicePack>> = {}

export const voiceOf = (regular: RegularPassenger | null): VoicePack | null =>
  (regular?.voice && REG_VOICES[regular.voice]) ?? null

/** Null for who speaks Chinese. */
export const regVoice = (order: TaxiOrder | null): VoicePack | null => voiceOf(regById(order?.pax.reg?.id))

/** His own words for it. */
export const regVoicePool = (order: TaxiOrder | null, key: string): Lines | undefined =>
  regVoice(order)?.say[key as Occasion]

/** @param t s */
export function regVoiceLine(order: TaxiOrder | null, key: string, t: number): string | null {
  const pool = regVoicePool(order, key)
  return pool ? line(pool, rng(strHash(key) ^ Math.round(t * 1000)), { said: order?.said }) : null
}

const textsIn = (node: unknown): unknown[] =>
  node && typeof node === 'object' ? Object.values(node).flatMap(textsIn) : [node]

const ownTexts = new WeakMap<VoicePack, Set<unknown>>()

/** Whether this passenger could say such a thing. */
export function regVoiceOwn(order: TaxiOrder | null, text: string): boolean {
  const pack = regVoice(order)
  if (!pack) return true
  if (!ownTexts.has(pack)) ownTexts.set(pack, new Set(textsIn(pack)))
  const { greet, bye, lines = [], q } = order?.ep ?? {}
  return (
    ownTexts.get(pack)!.has(text) ||
    [greet, bye, ...lines, q?.q, ...(q?.a.map(answer => answer[3]) ?? [])].includes(text)
  )
}

export function regVoiceComment(order: TaxiOrder, stars: number): string | null {
  const cmt = regVoice(order)?.cmt
  if (!cmt) return null
  const { pax, flags, cleaningFee, ep, destZ } = order
  const mishap = cleaningFee ? cmt.sick : flags.crash && stars < 4 ? cmt.crash : flags.red && stars < 5 ? cmt.red : null
  if (!mishap && ep?.cmt && stars >= 4) return ep.cmt
  return line(mishap ?? cmt[stars] ?? cmt[3], rng(strHash(pax.reg!.id) ^ (stars * 977) ^ Math.round(destZ)))
}

/** A companion's line begins with her name and a bar. */
export function regSpeaker(order: TaxiOrder | null, text: string): { who: string; text: string } {
  const regular = regById(order?.pax.reg?.id)
  const named = regular?.companion && /^([^｜]{1,6})｜(.*)$/s.exec(text)
  return named ? { who: named[1], text: named[2] } : { who: regular?.speaker ?? order?.pax.name ?? '', text }
}

/** `start`: the first meeting of a visit; `ep`: what he tells, -1 for a reunion; `last`: he leaves after this ride */
export type TourStatus = { here: false } | { here: true; start: boolean; ep: number; last: boolean }

const AWAY = { here: false } as const

/** Where a tourist is in the ordinary taxi shift of this number; null for who lives here. */
export function regTour(
  { id, visit: plan }: RegularPassenger,
  story: Partial<Regular> | undefined,
  shift: number,
): TourStatus | null {
  if (!plan) return null
  const { visit = 0, from = 0, left, ep: reached = 0 } = story ?? {}
  const lastShift = from + plan.shifts - 1
  const isStaying = visit > 0 && left === undefined && shift <= lastShift
  if (visit > 0 && !isStaying) {
    if (!plan.back) return AWAY
    const [least, most] = plan.back
    const gap = least + Math.floor(rng(strHash(id) ^ Math.imul(visit, 7919) ^ from)() * (most - least + 1))
    if (shift <= (left ?? lastShift) + gap) return AWAY
  }
  const untold = (plan.eps[isStaying ? visit - 1 : visit] ?? []).filter(ep => ep >= reached)
  if (isStaying && !untold.length) return AWAY
  const farewell = untold.at(-1) ?? -1
  const ep = isStaying && shift === lastShift ? farewell : (untold[0] ?? -1)
  return { here: true, start: !isStaying, ep, last: ep === farewell }
}

export function regTourNote(
  regular: RegularPassenger,
  story: Partial<Regular> | undefined,
  shift: number,
): string | null {
  const tour = story?.visit ? regTour(regular, story, shift) : null
  if (!tour) return null
  if (tour.here && !tour.start) return '正在旅游'
  return regular.visit?.back ? '已回国 · 说过还会再来' : '已回国'
}
