// Stages a judged accident as a quarrel of two drivers. It is theatre: grade, share and money are settled before.
import { clamp } from '../../core/math'
import type { Random } from '../../core/random'
import { type Grade, type PlotEvent, TIER } from './card'
import type { Evidence, Side, TwoSided, VerdictFacts } from './evidence'
import type { ExcusePools } from './excuses'
import type { Judgement } from './judge'

export type Drama = 'comeback' | 'steady' | 'seesaw' | 'even'

export interface VerdictPlot {
  events: PlotEvent[]
  /** where the bar comes to rest */
  p: number
  drama: Drama
}

export type Arguing = (facts: VerdictFacts, judgement: Judgement, random: Random) => VerdictPlot

/** A line, and how far it moves the bar. */
interface Line {
  side: Side
  text: string
  push: number
}

/** Texts that are not said again soon. */
const REMEMBERED = 24
/** ms: a quick word after one's own, and the pause before the decisive line, by how surely the loser led */
const AT_ONCE = 160
const SUSPENSE = { comeback: 820, other: 420 }
const LAST_WORD = 520
const EXCUSE_OF_EQUALS = 12

const DRAMAS: readonly Drama[] = ['comeback', 'comeback', 'steady', 'seesaw']

const other = (side: Side): Side => (side === 'y' ? 't' : 'y')
const isTwoSided = (lines: Evidence['lines']): lines is TwoSided => !Array.isArray(lines)

const linesOf = ({ lines }: Evidence, side: Side): readonly string[] => (isTwoSided(lines) ? lines[side] : lines)
const allLines = ({ lines }: Evidence): readonly string[] => (isTwoSided(lines) ? [...lines.t, ...lines.y] : lines)
const pushOf = ({ w }: Evidence): number => 10 + 6 * (Math.abs(w) || 1)

function winnerOf(verdict: Grade): Side | null {
  if (verdict === 'even') return null
  return TIER[verdict].share > 0.5 ? 'y' : 't'
}

function fill(text: string, { cv, rv, lim, lane = 0, hits }: VerdictFacts): string {
  const values = { cv, rv, lim, hits, lane: Math.round(lane * 10) / 10 }
  return Object.entries(values).reduce((filled, [name, value]) => filled.replace(`{${name}}`, String(value)), text)
}

function shuffle<T>(list: T[], random: Random): T[] {
  for (let i = list.length - 1; i > 0; i--) {
    const j = Math.floor(random() * (i + 1))
    ;[list[i], list[j]] = [list[j], list[i]]
  }
  return list
}

/** Facts that are so, by name. Numbers are none: a lane change of long ago is no cut-in. */
function flagsOf(facts: VerdictFacts, ev: readonly Evidence[]): Set<string> {
  const flags = new Set<string>([facts.kind, ...ev.map(({ id }) => id)])
  for (const [name, value] of Object.entries(facts)) {
    if (value === true || (typeof value === 'string' && value)) flags.add(name)
  }
  if (facts.accidentScene || facts.parked) flags.add('stationaryScene')
  return flags
}

/** @param counts how many lines an argument may have, one of them by chance */
export function arguing(counts: readonly number[], pools: ExcusePools): Arguing {
  const recent: string[] = []

  function pick(list: readonly string[], random: Random): string {
    const fresh = list.filter(text => !recent.includes(text))
    const from = fresh.length ? fresh : list
    const text = from[Math.floor(random() * from.length)]
    recent.push(text)
    if (recent.length > REMEMBERED) recent.shift()
    return text
  }

  function excuses(side: Side, flags: ReadonlySet<string>, n: number, random: Random): string[] {
    if (n <= 0) return []
    const fits = pools[side].filter(
      ([, needs = [], excludes = []]) =>
        needs.every(flag => flags.has(flag)) && !excludes.some(flag => flags.has(flag)),
    )
    const special = fits.filter(([, needs]) => needs?.length)
    const said: string[] = []
    if (special.length && random() < 0.75)
      said.push(
        pick(
          special.map(([text]) => text),
          random,
        ),
      )
    while (said.length < n) {
      const left = fits.map(([text]) => text).filter(text => !said.includes(text))
      if (!left.length) break
      said.push(pick(left, random))
    }
    return said
  }

  /** Up to `k` lines of a side: every evidence speaks once before any speaks again. */
  function draw(ev: readonly Evidence[], side: Side, k: number, random: Random): Line[] {
    const drawn: Line[] = []
    for (const piece of [...ev, ...ev]) {
      if (drawn.length >= k) break
      const left = linesOf(piece, side).filter(text => !drawn.some(line => line.text === text))
      if (left.length) drawn.push({ side, text: pick(left, random), push: pushOf(piece) })
    }
    return drawn
  }

  return (facts, { ev, verdict }, random) => {
    const flags = flagsOf(facts, ev)
    const n = counts[Math.floor(random() * counts.length)]
    const winner = winnerOf(verdict)
    const stage = staging(n, text => fill(text, facts), random)
    /** Facts first, then excuses. */
    const speak = (side: Side, from: readonly Evidence[], k: number, push: () => number): Line[] => {
      const lines = draw(from, side, k, random)
      const more = excuses(side, flags, k - lines.length, random)
      return [...lines, ...more.map(text => ({ side, text, push: push() }))]
    }

    /** Both have said their part, and nobody has the last word. */
    const callOff = (): Drama => {
      const half = Math.ceil(n / 2)
      const lines = (['t', 'y'] as const).flatMap(side => {
        const own = ev.filter(piece => piece.side === side || piece.side === 'both')
        return speak(side, own, half, () => EXCUSE_OF_EQUALS)
      })
      for (const line of shuffle(lines, random).slice(0, n)) stage.add(line, line.push + random() * 12)
      return 'even'
    }

    /** One side wins, by the heaviest evidence. */
    const decide = (W: Side): Drama => {
      const L = other(W)
      const wins = ev
        .filter(({ side, w }) => side === W && (W === 'y' ? w > 0 : w < 0))
        .sort((a, b) => Math.abs(b.w) - Math.abs(a.w))
      const [key, ...others] = wins
      const keyLine = pick(linesOf(key!, W), random)
      const rest = n - 1
      const planned = clamp(1 + Math.floor(random() * rest), 1, 4)
      const won = draw([...others, key!], W, rest - planned, random).filter(({ text }) => text !== keyLine)
      const against = ev.filter(({ side, w }) => side === L && w !== 0)
      const lost = shuffle(
        speak(L, against, rest - won.length, () => 9 + random() * 8),
        random,
      )
      const played = lost.length >= 2 ? DRAMAS[Math.floor(random() * DRAMAS.length)] : 'steady'
      const tail = lost.length >= 2 && random() < 0.4 ? lost.pop() : undefined
      for (const line of sequence(played, won, lost, random)) stage.add(line, line.push)
      stage.pause(played === 'comeback' ? SUSPENSE.comeback : SUSPENSE.other)
      const lead = 16 * random()
      stage.add({ side: W, text: keyLine }, 0, { key: true, to: W === 'y' ? 16 + lead : 84 - lead })
      if (tail) stage.add(tail, tail.push + 8, { gap: LAST_WORD })
      return played
    }

    const drama = winner ? decide(winner) : callOff()
    const facted = new Set(ev.flatMap(allLines).map(text => fill(text, facts)))
    for (const event of stage.events) {
      event.ev = facted.has(event.text)
      event.hold = event.ev && (!winner || event.side === winner)
    }
    return { events: stage.events, p: TIER[verdict].p, drama }
  }
}

/** Who speaks when before the decisive line. */
function sequence(drama: Drama, won: readonly Line[], lost: readonly Line[], random: Random): Line[] {
  const louder = (line: Line, by: number): Line => ({ ...line, push: line.push + by })
  if (drama === 'seesaw') {
    return shuffle([...won.map(line => louder(line, 20)), ...lost.map(line => louder(line, 16))], random)
  }
  if (drama === 'steady') {
    const turns = Array.from({ length: Math.max(won.length, lost.length) }, (_, i) => [
      ...won.slice(i, i + 1).map(line => louder(line, 6)),
      ...lost.slice(i, i + 1),
    ])
    return turns.flat()
  }
  // The loser leads, and the winner hardly gets a word in.
  const meek = won.map(line => ({ ...line, push: line.push * 0.6 }))
  const led = lost.flatMap((line, i) => [louder(line, 6), ...(i > 0 && random() < 0.5 ? meek.splice(0, 1) : [])])
  return [...led, ...meek]
}

/** Puts lines on the stage: where the bar stands after each, and how long it is let stand. */
function staging(n: number, fillIn: (text: string) => string, random: Random) {
  const events: PlotEvent[] = []
  const pace = Math.min(1, 4 / n)
  let p = 50
  return {
    events,
    add(
      { side, text }: Pick<Line, 'side' | 'text'>,
      push: number,
      { key = false, to, gap }: { key?: boolean; to?: number; gap?: number } = {},
    ): void {
      p = to ?? clamp(side === 'y' ? p - push : p + push, 8, 92)
      const last = events.at(-1)
      if (last?.side === side && random() < 0.45) last.gap = AT_ONCE
      events.push({
        side,
        text: fillIn(text),
        p: Math.round(p),
        gap: gap ?? Math.round((280 + 480 * random()) * pace),
        key,
        ev: false,
        hold: false,
      })
    },
    /** Lets the last line stand for so many ms at least. */
    pause(ms: number): void {
      const last = events.at(-1)
      if (last) last.gap = Math.max(last.gap, ms)
    },
  }
}
