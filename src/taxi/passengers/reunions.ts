// A regular whose story is told still rides now and then, and any regular may notice another car. Nothing here writes.
import type { Regular } from '../../career/record'
import { strHash } from '../../core/hash'
import { between, type Random, rng } from '../../core/random'
import type { Sim } from '../../sim/sim'
import { CARS } from '../garage/cars'
import { type EpisodeContext, type RegularEpisode, type RegularPassenger, regById, regEp } from '../regulars/regulars'
import { line } from '../talk/line-picker'
import type { TaxiOrder } from '../types'
import { voiceOf } from './visitors'

export interface Reunion {
  greet: string
  /** his news, by what the driver once answered */
  line(choices: Record<string, unknown>): string
  bye: string
  cmt: string
}

export type HomeLines = Record<EpisodeContext['home'], string>

/** On a dearer car, on a cheaper one, and on each model. */
export interface CarRemarks {
  up: readonly string[]
  down: readonly string[]
  car: Readonly<Record<string, readonly string[]>>
}

// Empty until the passengers' texts have come.
export const REG_REUNIONS: Record<string, Reunion> = {}
export const REG_HOME_LINES: Record<string, HomeLines> = {}
export const REG_CAR_LINES: CarRemarks & { reg: Record<string, readonly string[]> } = {
  up: [],
  down: [],
  car: {},
  reg: {},
}

/** Chance of a remark on another car, and the share of remarks that are his very own */
const REG_CAR_NOTICE = 0.55
const PERSONAL = 0.35
/** Factor on that chance for who has other things on his mind */
const ATTENTION: Readonly<Record<string, number>> = { exam: 0, labor: 0, bride: 0, chase: 0, hurry: 0.5 }
/** s into the ride: half of them see it at once, the others on the way */
const AT_ONCE = [3, 5] as const
const ON_THE_WAY = [18, 35] as const

/** The way of his last episode once more, without its question and its gift. */
export function regReunion(
  regular: RegularPassenger,
  { f = {} }: Partial<Regular>,
  context?: EpisodeContext,
): RegularEpisode | null {
  const reunion = REG_REUNIONS[regular.id]
  const last = reunion && regEp(regular, { ep: regular.eps.length - 1, f }, context)
  if (!last) return null
  const { dest, km, h, night, memo, at, dir, tag = 'normal' } = last
  const { greet, bye, cmt } = reunion
  const lines = [reunion.line(f), ...(context ? [REG_HOME_LINES[regular.id][context.home]] : [])]
  return { dest, km, h, night, memo, at, dir, tag, greet, lines, bye, cmt }
}

export function regCarLine(
  regular: RegularPassenger,
  previousId: string,
  car: { id: string; price?: number } | null,
  R: Random,
): string | null {
  const previous = CARS.find(({ id }) => id === previousId)
  if (!previous || !car || previous.id === car.id) return null
  const foreign = voiceOf(regular)?.car
  const personal = foreign?.reg ?? REG_CAR_LINES.reg[regular.id]
  if (personal?.length && R() < PERSONAL) return line(personal, R)
  const { up, down, car: models } = foreign ?? REG_CAR_LINES
  return line([...(models[car.id] ?? []), ...((car.price ?? 0) >= previous.price ? up : down)], R) || null
}

/** Decided once, as the meter starts, from a stream of its own. */
export function regCarNotice(
  { career, car, t, daily }: Sim,
  { pax, startZ, z }: TaxiOrder,
): TaxiOrder['carSay'] | null {
  const regular = regById(pax.reg?.id)
  const previous = regular && career.regs?.[regular.id]?.car
  if (!previous || daily) return null
  const R = rng(strHash(regular.id) ^ Math.imul(career.days, 131) ^ Math.round(startZ || z))
  if (R() >= (regular.carNotice ?? REG_CAR_NOTICE) * (ATTENTION[pax.tag.id] ?? 1)) return null
  const text = regCarLine(regular, previous, car, R)
  return text ? { t: t + between(R, R() < 0.5 ? AT_ONCE : ON_THE_WAY), text } : null
}
