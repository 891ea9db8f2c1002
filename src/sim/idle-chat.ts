// A passenger remarks on it when the vehicle stands for long and nothing makes it wait. The remark follows from a hash:
// no stream of the drive is drawn from.
import { isCount, isNumber } from '../core/checks'
import { clamp } from '../core/math'
import { FRONT } from './contact/boxes'
import { IDLE_LINES } from './idle-lines'
import type { Sim } from './sim'

/** It travels with its order or run; times are those of the drive. */
export interface IdleRecord {
  version: 1
  /** lines said so far, and the ids of the last ones */
  cursor: number
  recent: string[]
  /** for which the vehicle has stood without a reason, and where */
  seconds: number
  x?: number
  z?: number
  lastT: number
  /** no line before either */
  nextAt: number
  quietUntil?: number
}

interface Holder {
  passengerIdleChat?: IdleRecord
}

export interface IdleOptions {
  dt: number
  /** the caller's own conditions hold; other talk is on the screen */
  eligible: boolean
  busy: boolean
  /** a group of lines beside the common ones */
  flavor?: string
  /** the player wants fewer chats */
  less: boolean
  seed: number
}

/** s: until the first remark, between two, and after other talk */
const PATIENCE = 20
const AGAIN = { usual: 75, less: 150 }
const AFTER_TALK = 10
const REMEMBERED = 8
/** m/s and m from which a vehicle has moved */
export const STILL = 0.15
const CREPT = 0.3
/** m from the nose in which a light, and something slow, is a reason to wait */
const LIGHT = { behind: 2, ahead: 100 }
const BLOCKS = { behind: 1, ahead: 16, aside: 0.25, v: 2 }

export function prepare(holder: Holder, now: number): IdleRecord {
  let record = holder.passengerIdleChat
  if (record?.version !== 1 || !isCount(record.cursor)) {
    record = holder.passengerIdleChat = { version: 1, cursor: 0, seconds: 0, nextAt: 0, lastT: now, recent: [] }
  }
  record.seconds = isNumber(record.seconds) ? clamp(record.seconds, 0, PATIENCE) : 0
  record.nextAt = isNumber(record.nextAt) ? Math.max(0, record.nextAt) : 0
  if (!Array.isArray(record.recent)) record.recent = []
  if (record.recent.length > REMEMBERED) record.recent = record.recent.slice(-REMEMBERED)
  return record
}

/** Whether a passenger can see why the vehicle stands. */
export function waiting(sim: Sim): boolean {
  const { p, body, ebike } = sim
  const light = sim.aheadLight()
  if (light && light.s !== 'g' && light.d >= -LIGHT.behind && light.d < LIGHT.ahead) return true
  const nose = p.z + FRONT
  const half = body ? body.width / 2 : 0.9
  const blocks = ({
    z,
    x,
    len = 4.5,
    w = 1.8,
    v = 0,
  }: {
    z: number
    x: number
    len?: number
    w?: number
    v?: number
  }) =>
    z + len >= nose - BLOCKS.behind &&
    z < nose + BLOCKS.ahead &&
    Math.abs(x - p.x) < half + w / 2 + BLOCKS.aside &&
    Math.abs(v) < BLOCKS.v
  return sim.cars.some(blocks) || sim.world.obst.some(blocks) || (!!ebike && blocks(ebike))
}

export const available = ({ over, ending, demo, junction, crashCd }: Sim): boolean =>
  !over && !ending && !demo && !junction && crashCd <= 0

function choose({ cursor, recent }: IdleRecord, { flavor = '', seed }: IdleOptions): { id: string; text: string } {
  const groups = new Set(['common', Object.hasOwn(IDLE_LINES, flavor) ? flavor : 'common'])
  const pool = [...groups]
    .flatMap(group => IDLE_LINES[group as 'common'].map((text, i) => ({ id: `idle-${group}-${i}`, text })))
    .filter(({ id }) => !recent.includes(id))
  const h = seed ^ Math.imul(cursor + 1, 0x9e3779b1)
  return pool[(Math.imul(h ^ (h >>> 16), 0x85ebca6b) >>> 0) % pool.length]
}

/** One step of the watch. The caller shows the line. */
export function tick(holder: Holder, sim: Sim, options: IdleOptions): { id: string; text: string } | null {
  const { t: now, p } = sim
  if (!Number.isFinite(p.v + p.x + p.z)) return null
  const record = prepare(holder, now - Math.max(0, options.dt))
  const dt = clamp(now - record.lastT, 0, 1) || 0
  record.lastT = now
  const hasMoved = Math.abs(p.v) >= STILL || Math.hypot(p.x - (record.x ?? p.x), p.z - (record.z ?? p.z)) >= CREPT
  if (hasMoved || !options.eligible || !available(sim) || waiting(sim)) {
    record.seconds = 0
    record.x = p.x
    record.z = p.z
    return null
  }
  record.x ??= p.x
  record.z ??= p.z
  record.seconds = Math.min(PATIENCE, record.seconds + dt)
  if (options.busy) record.quietUntil = now + AFTER_TALK
  if (record.seconds < PATIENCE || now < Math.max(record.nextAt, record.quietUntil ?? 0)) return null

  const line = choose(record, options)
  record.cursor++
  record.recent = [...record.recent, line.id].slice(-REMEMBERED)
  record.nextAt = now + AGAIN[options.less ? 'less' : 'usual']
  return line
}
