// The voice of the cabin: now and then a passenger says something, when the driver has the leisure to read it. Every choice
// is a hash of the run's seed and a cursor, so a resumed run talks on in the same order.
import { isCount, isNumber } from '../../core/checks'
import { lookUp } from '../../core/plain-data'
import * as idle from '../../sim/idle-chat'
import { playlistSongs, rememberSong, songLabel } from '../../taxi/talk/playlist'
import { chooseSong } from '../../taxi/talk/songs'
import { onboardCount } from '../passengers'
import type { ChatRecord } from '../record'
import { busRouteContent, stories } from '../route-texts'
import { routeDefinition } from '../routes'
import { isActive, isInterrupted } from '../service/result'
import { passRule } from '../service/stations'
import { groups, KING_LINES, NEUTRAL_LINES, STOP_TOPICS } from './cabin-lines'
import type { BusSim } from './sim'

export interface Remark {
  id: string
  text: string
}

type Weather = 'snow' | 'storm' | 'rain' | 'cloudy' | 'sunny'

/** It is shown until then, and only for as long as its stop is the next one and its weather lasts. */
interface Spoken extends Remark {
  kind: 'talk' | 'king' | 'idle'
  until: number
  station: number
  weather: Weather
}

const PURPOSE = { delay: 61, line: 97, king: 113, songChance: 151, song: 173 }
/** s between two remarks: at least, and fewer than so many more; the factor for a player who wants fewer */
const DELAY = { least: 45, more: 31, less: 8 / 3 }
/** s for which a line is shown */
const SHOWN = { talk: 10, idle: 10, king: 3.4 }
/** s: a reaction to the horn waits for a calm moment; such a moment is looked for; silence after an idle remark */
const KING_WAITS = 8
const PROBE = 0.5
const AFTER_IDLE = 12
/** m from the next stop from which one talks, and remarks on standing */
const AWAY = { talk: 150, idle: 40 }
const LIGHT = { behind: 10, ahead: 100 }
const REMEMBERED = 8
/** people aboard */
const CROWD = { least: 8, share: 0.75 }
const FEW = 4

function hash(seed: number, cursor: number, purpose: number): number {
  let x = seed ^ Math.imul(cursor + 1, 0x9e3779b1) ^ purpose
  x = Math.imul(x ^ (x >>> 16), 0x85ebca6b)
  x = Math.imul(x ^ (x >>> 13), 0xc2b2ae35)
  return (x ^ (x >>> 16)) >>> 0
}

const byPassenger = (text: string): string => `乘客：${text}`
const numbered = (key: string, texts: readonly string[] = []): Remark[] =>
  texts.map((text, i) => ({ id: `${key}-${i}`, text }))

const isSound = (saved?: ChatRecord): saved is ChatRecord =>
  saved?.schemaVersion === 1 && isCount(saved.cursor) && isNumber(saved.nextAt) && Array.isArray(saved.recent)

export class CabinChat {
  private spoken: Spoken | null = null
  private reaction: (Remark & { expires: number }) | null = null
  private probeAt = 0
  private readonly seed: number
  /** filled anew in every step */
  private readonly watch: idle.IdleOptions

  constructor(private readonly sim: BusSim) {
    const { run, t } = sim
    const { profile } = run.routeSnapshot
    const seed = (run.seed ?? run.seeds.demand.seed) | 0
    const flavor = profile === 'student' && run.kind === 'offpeak' ? 'studentLate' : profile
    this.seed = seed
    this.watch = { dt: 0, eligible: false, busy: false, less: false, flavor, seed }
    if (!isSound(run.passengerChat)) {
      run.passengerChat = { schemaVersion: 1, cursor: 0, nextAt: t + this.delay(0), recent: [] }
    }
    this.record.recent = this.record.recent.filter(id => typeof id === 'string').slice(-REMEMBERED)
    idle.prepare(run, t)
    this.preferences()
  }

  private get record(): ChatRecord {
    return this.sim.run.passengerChat!
  }

  private delay(cursor: number): number {
    return DELAY.least + (hash(this.seed, cursor, PURPOSE.delay) % DELAY.more)
  }

  /** Follows the player's setting: what is left of the wait grows or shrinks with it. */
  preferences(): void {
    const { record } = this
    const { t, career } = this.sim
    const saved = record.frequencyMultiplier
    const before = saved === 2 || saved === DELAY.less ? saved : 1
    const wanted = career.chatFrequency === 'less' ? DELAY.less : 1
    if (wanted !== before) record.nextAt = t + (Math.max(0, record.nextAt - t) * wanted) / before
    if (wanted !== 1 || saved !== undefined) record.frequencyMultiplier = wanted
  }

  /** The king was called. */
  king(): void {
    const { run, t } = this.sim
    const { uses } = run.fun!.king
    if (this.record.kingUse === uses) return
    this.record.kingUse = uses
    const text = byPassenger(KING_LINES[hash(this.seed, uses, PURPOSE.king) % KING_LINES.length])
    if (onboardCount(run)) this.reaction = { id: `king-${uses}`, text, expires: t + KING_WAITS }
  }

  /** A jolt ends all talk. */
  interrupt(): void {
    this.spoken = this.reaction = null
  }

  tick(dt: number): void {
    const { sim, record, watch, spoken } = this
    const { t } = sim
    this.preferences()
    watch.dt = dt
    watch.eligible = Math.abs(sim.p.v) < idle.STILL && this.mayWonder()
    watch.busy = !!this.reaction || (spoken?.kind === 'king' && t < spoken.until)
    watch.less = sim.career.chatFrequency === 'less'
    const wonder = idle.tick(sim.run, sim, watch)
    if (wonder) {
      this.say({ id: wonder.id, text: byPassenger(wonder.text) }, 'idle')
      record.nextAt = Math.max(record.nextAt, t + AFTER_IDLE)
      return
    }
    if (this.react() || t < record.nextAt || t < this.probeAt) return
    this.probeAt = t + PROBE
    if (!this.isCalm()) return
    const line = this.song() ?? this.choose()
    record.cursor++
    record.recent = [...record.recent, line.id].slice(-REMEMBERED)
    this.say(line, 'talk')
  }

  view(): Remark | null {
    const { spoken, sim } = this
    if (!spoken || sim.t >= spoken.until || spoken.station !== sim.run.nextStopIndex) return null
    const { id, text, kind, weather } = spoken
    const fits = kind === 'idle' ? this.mayWonder() && !idle.waiting(sim) : this.isCalm() && weather === this.weather()
    return fits ? { id, text } : null
  }

  /** Whether a reaction to the horn has the word, or waits for it. */
  private react(): boolean {
    const { reaction } = this
    if (!reaction) return false
    const { run, t } = this.sim
    const isDue = t <= reaction.expires && run.fun?.king.phase === 'active' && onboardCount(run) > 0
    if (isDue && !this.isCalm()) return true
    this.reaction = null
    if (isDue) this.say(reaction, 'king')
    return isDue
  }

  private say({ id, text }: Remark, kind: Spoken['kind']): void {
    const { record } = this
    const { run, t } = this.sim
    this.spoken = { id, text, kind, until: t + SHOWN[kind], station: run.nextStopIndex, weather: this.weather() }
    if (kind !== 'idle') record.nextAt = t + this.delay(record.cursor) * (record.frequencyMultiplier ?? 1)
  }

  /** m to the next stop; NaN unless people ride there behind closed doors. Far from it nothing about docking can hold. */
  private ahead(): number {
    const { run } = this.sim
    const isRiding = run.door.phase === 'closed' && isActive(run) && !isInterrupted(run) && onboardCount(run) > 0
    return isRiding ? run.stations[run.nextStopIndex].z - this.sim.doorZ() : Number.NaN
  }

  private mayWonder(): boolean {
    return Math.abs(this.ahead()) > AWAY.idle && idle.available(this.sim)
  }

  private isCalm(): boolean {
    const { sim } = this
    const { run } = sim
    if (!(this.ahead() > AWAY.talk) || sim.over || sim.ending || sim.crashCd > 0 || sim.nextTurn()) return false
    const light = sim.aheadLight()
    if (light && light.s !== 'g' && light.d >= -LIGHT.behind && light.d <= LIGHT.ahead) return false
    return !passRule(run, run.stations[run.nextStopIndex]).allowed
  }

  private weather(): Weather {
    const { snow, storm, wet, gloom } = this.sim.weatherState
    if (snow >= 0.15) return 'snow'
    return storm >= 0.5 ? 'storm' : wet >= 0.15 ? 'rain' : gloom >= 0.2 ? 'cloudy' : 'sunny'
  }

  /** Once in a run somebody likes a song of the player's list. */
  private song(): Remark | null {
    const { record, seed } = this
    const { career } = this.sim
    const { cursor, songDone } = record
    if (songDone || !cursor || !playlistSongs(career.playlist).length) return null
    if (hash(seed, cursor, PURPOSE.songChance) % 3) return null
    const { name } = chooseSong(career, hash(seed, cursor, PURPOSE.song))
    record.songDone = true
    rememberSong(career, name)
    return { id: 'playlist', text: byPassenger(`《${songLabel(name)}》，这首我也喜欢。`) }
  }

  private choose(): Remark {
    const { cursor, recent } = this.record
    const all = this.candidates()
    const fresh = all.filter(({ id }) => !recent.includes(id))
    const pool = fresh.length ? fresh : all
    return pool[hash(this.seed, cursor, PURPOSE.line) % pool.length]
  }

  private candidates(): Remark[] {
    const { run } = this.sim
    const { routeId, nextStopIndex: index } = run
    const { name } = run.stations[index]
    // Today's texts, also in a run that began before they were rewritten.
    const told = stories(routeDefinition(routeId)?.route ?? run.routeSnapshot)
    if (told?.length) {
      const atStop = lookUp(busRouteContent[routeId]?.stops ?? {}, name) ?? []
      return [...numbered(`${routeId}-stop-${index}`, atStop), ...numbered(routeId, told)]
    }
    if (routeId !== '101') return numbered('route-neutral', NEUTRAL_LINES)

    const count = onboardCount(run)
    const topic = STOP_TOPICS.includes(name) ? STOP_TOPICS.indexOf(name) : index
    const keys = ['daily', 'funny', this.weather(), run.kind, `station${topic}`]
    if (count >= Math.max(CROWD.least, CROWD.share * run.cfgSnapshot.vehicle.capacity)) keys.push('crowded')
    if (count <= FEW) keys.push('quiet')
    return keys.flatMap(key => numbered(key, groups[key]?.map(byPassenger)))
  }
}
