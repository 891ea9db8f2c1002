// When a mirror's picture is drawn anew: all mirrors and the windscreen share the triangles that a weak phone can draw.

/** triangles of a frame */
const BUDGET = 100_000
/** frames and ms after which the rear-view mirror's picture is too old, and a side mirror's */
const OLD = { frames: 8, ms: 250 }
const SIDE_OLD = { frames: 16, ms: 400 }

/** What a mirror remembers of its last picture. */
export interface Freshness {
  /** frames since */
  age: number
  /** ms; null when there is none, or a wrong one */
  at: number | null
  /** what stood still when it was made, see `Moment` */
  held: string
  /** triangles of the last full picture and of the last one without signs and street lamps */
  full: number
  lite: number
}

export const neverDrawn = (): Freshness => ({ age: 99, at: null, held: '', full: 20_000, lite: 15_000 })

export const forget = (mirror: Freshness): void => {
  Object.assign(mirror, { age: 99, at: null })
}

export interface Moment {
  /** ms */
  now: number
  /** triangles that the windscreen's picture took */
  drawn: number
  /** the lowest quality: fewer pictures, without signs and street lamps */
  isLow: boolean
  /** frames from one picture in the rear-view mirror to the next */
  every: number
  /** says what stands still in a pause; empty while time passes */
  held: string
}

export const framesBetween = (isLow: boolean, q: number): number => (isLow ? 8 : q >= 1 ? 2 : 4)

/** The next picture may be larger than the last. */
const fits = (triangles: number, { drawn }: Moment): boolean => triangles * 1.3 + 3000 <= BUDGET - drawn

const isOld = ({ age, at }: Freshness, now: number, limit: typeof OLD): boolean =>
  age >= limit.frames || at === null || now - at >= limit.ms

const isCurrent = (mirror: Freshness, held: string): boolean => !!held && mirror.at !== null && mirror.held === held

/**
 * Whether the rear-view mirror is drawn in this frame, and how.
 * @param frame counts the frames
 * @param sides the side mirrors that are shown
 */
export function rearView(
  mirror: Freshness,
  frame: number,
  sides: readonly Freshness[],
  m: Moment,
): 'full' | 'lite' | null {
  const kind = m.isLow ? 'lite' : 'full'
  if (m.held) return isCurrent(mirror, m.held) ? null : kind
  const isStale = isOld(mirror, m.now, OLD)
  if (frame % m.every && !isStale) return null
  // A side mirror that waited too long gets the next two frames.
  if (mirror.age <= 2 && sides.some(side => isOld(side, m.now, SIDE_OLD))) return null
  if (fits(mirror[kind], m)) return kind
  return isStale ? 'lite' : null
}

/** The side mirror that is drawn in a frame without the rear-view mirror: the one that waited longest. */
export function sideView<Mirror extends Freshness>(sides: readonly Mirror[], m: Moment): Mirror | null {
  let pick: Mirror | null = null
  for (const side of sides) {
    if (isCurrent(side, m.held)) continue
    const isDue = side.age >= 2 * m.every || side.at === null || m.now - side.at >= SIDE_OLD.ms
    if (isDue && (!pick || side.age > pick.age)) pick = side
  }
  return pick
}

/** Never left out for the budget, only drawn with less. */
export const sideDetail = (side: Freshness, m: Moment): 'full' | 'lite' =>
  m.isLow || (!m.held && !fits(side.full, m)) ? 'lite' : 'full'
