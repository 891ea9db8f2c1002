// The one seeded generator (Mulberry32) behind every choice that a rule depends on.

/** A stream of chance: numbers in [0, 1). */
export type Random = () => number

/** A stream whose position can be read, stored and set. */
export interface RoadRandom extends Random {
  /** the whole state, a signed 32-bit integer */
  a: number
}

/** The stored form of a stream: a resumed run draws on where it stopped. */
export interface RandomCursor {
  seed: number
  state?: number
}

const advance = (state: number): number => (state + 0x6d2b79f5) | 0

function valueAt(a: number): number {
  let t = Math.imul(a ^ (a >>> 15), a | 1)
  t = (t + Math.imul(t ^ (t >>> 7), t | 61)) ^ t
  return ((t ^ (t >>> 14)) >>> 0) / 4294967296
}

/** An even draw from `a` up to `b`. */
export const between = (R: Random, [a, b]: readonly [number, number]): number => a + R() * (b - a)

/** One of a list, with one draw. */
export const pick = <T>(R: Random, list: readonly T[]): T => list[Math.floor(R() * list.length)]

export function rng(seed?: number): Random {
  let a = (seed as number) | 0
  return () => {
    a = advance(a)
    return valueAt(a)
  }
}

/** The same sequence as `rng`, with its position open to the owner. */
export function rngc(seed?: number): RoadRandom {
  const stream: RoadRandom = () => {
    stream.a = advance(stream.a)
    return valueAt(stream.a)
  }
  stream.a = (seed as number) | 0
  return stream
}

/** An independent stream that stands where `stream` stands. */
export const cloneR = (stream: RoadRandom): RoadRandom => rngc(stream.a)

/** Draws from a stored stream and moves its cursor. */
export function cursorDraw(cursor: RandomCursor): number {
  cursor.state = advance(typeof cursor.state === 'number' ? cursor.state : cursor.seed | 0)
  return valueAt(cursor.state)
}
