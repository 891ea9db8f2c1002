// Where the player put the controls. Places are fractions of a control's range, kept by layout slot: "P" or "L" for
// the orientation, then "l" or "r" for the wheel's side.

import type { Career } from '../../career/record'
import { isNumber } from '../../core/checks'
import { clamp } from '../../core/math'
import { CONTROLS, forgetPlace, slotsOf } from '../../ui/cockpit/geometry/slots'
import { type Fields, repaired } from './repair'

type Range = readonly [min: number, max: number]
type Point = [x: number, y: number]
type Placed = [x: number, y: number, scale: number]

/**
 * Both ends belong to the range, so a scale of exactly 0.5 passes [0.5, 2].
 */
const within = (value: unknown, [min, max]: Range): value is number => isNumber(value) && value >= min && value <= max

const numbers = (value: unknown, length: number): value is number[] =>
  Array.isArray(value) && value.length === length && value.every(isNumber)

/**
 * A place beyond the edge is pulled back to it: [-1, 0.5] becomes [0, 0.5]. Callers check the
 * length with numbers first, which is what the two "!" rely on.
 */
const fractions = ([x, y]: number[]): Point => [clamp(x!, 0, 1), clamp(y!, 0, 1)]

const point = (value: unknown): Point | undefined => (numbers(value, 2) ? fractions(value) : undefined)

/**
 * Builds a callback for repaired from a key pattern and a scale range. The place is clamped, but a
 * scale outside the range drops the whole entry: with [0.6, 1.6], [0.1, 0.2, 2] is lost.
 */
const placed =
  (keys: RegExp, scales: Range) =>
  (value: unknown, key: string): Placed | undefined =>
    keys.test(key) && numbers(value, 3) && within(value[2], scales) ? [...fractions(value), value[2]] : undefined

const scale =
  (range: Range) =>
  (value: unknown): number | undefined =>
    within(value, range) ? value : undefined

/**
 * Takes a place with or without a scale. Unlike in placed, a scale out of range is clamped and
 * keeps its entry: [-1, 0.5, 3] becomes [0, 0.5, 1.6].
 */
function speedometer(value: unknown, key: string): Point | Placed | undefined {
  if (!/^(taxi|bus):[PL][lr]$/.test(key)) return undefined
  return numbers(value, 3) ? [...fractions(value), clamp(value[2], 0.7, 1.6)] : point(value)
}

/**
 * The phone's right side is written "r2" here, so "phone:Lr" is dropped while "phone:Lr2" stays.
 */
const POSITION_SPACES = /^(wheel:[PL][lr]|phone:[PL](l|r2)|speed:(taxi|bus):[PL][lr])$/
const SMALL_WHEEL = { Pl: 0.8, Pr: 0.8, Ll: 0.8, Lr: 0.8 }

export function repairLayouts(stored: Fields) {
  const whPos = repaired(stored.whPos, point)
  // The old wheelSmall flag counts only where no whScale was stored, so a size that the player has
  // set wins over it.
  const whScale = repaired(
    stored.wheelSmall === true && stored.whScale === undefined ? SMALL_WHEEL : stored.whScale,
    scale([0.5, 2]),
  )
  // Counted after the repair: a whPos whose one entry was damaged leaves whSet false, while
  // wheelSmall alone fills whScale and makes it true.
  const placedOnce = Object.keys(whPos).length + Object.keys(whScale).length > 0
  return {
    phPos: repaired(stored.phPos, point),
    phScale: repaired(stored.phScale, scale([0.5, Number.POSITIVE_INFINITY])),
    pedalLayout: repaired(stored.pedalLayout, placed(/^[PL][lr]$/, [0.6, 1.6])),
    speedPos: repaired(stored.speedPos, speedometer),
    sideMirrorShow: repaired(stored.sideMirrorShow, (on, key) =>
      /^[PL]$/.test(key) && typeof on === 'boolean' ? on : undefined,
    ),
    sideMirrorPos: repaired(stored.sideMirrorPos, placed(/^[PL]:[lr]$/, [0.6, 2])),
    controlPositionSpace: repaired(stored.controlPositionSpace, (space, key) =>
      POSITION_SPACES.test(key) && space === 1 ? space : undefined,
    ),
    whPos,
    whScale,
    whSet: typeof stored.whSet === 'boolean' ? stored.whSet : placedOnce,
  } satisfies Partial<Career>
}

/** The controls of one layout stand again where they stood at first; those of the others stay. */
export function forgetPlaces(career: Career, land: boolean, bus: boolean): void {
  // Only an explicit false means the other side; an absent wheelL counts like true.
  const slots = slotsOf(land, career.wheelL !== false, bus)
  for (const control of CONTROLS) forgetPlace(career, slots, control)
}
