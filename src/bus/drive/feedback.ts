// What the driver hears and reads of the service's decisions.
import { r1 } from '../../core/math'
import { lookUp } from '../../core/plain-data'
import type { Tone } from '../../sim/events'
import type { BusRun } from '../record'
import { dockingReview } from '../service/docking'
import type { EventKind } from '../service/record'
import { isActive, type ServiceEventName, type ServiceFact, type ServiceResult } from '../service/result'
import type { BusRoom } from './sim'

const SOUNDS: Partial<Record<ServiceEventName, string>> = {
  'doors-opening': 'bus_door_open',
  'doors-closing': 'bus_door_close',
  alight: 'tick',
  'ready-to-close': 'ok',
}

/**
 * Shared by the notice and the gear hint, so both say the same.
 */
const OFF_ROUTE = '偏离公交线路，请返回线路后继续'
const TERMINAL_OVERSHOT = '驶过终点，请返回完成下客'
/**
 * A tuple of text and tone, spread into the toast's arguments; both events for a full bus use it.
 */
const FULL = ['已满员，本站部分乘客未能上车', 'info'] as const
const NOTICES: Partial<Record<ServiceEventName, readonly [string, Tone]>> = {
  'missed-stop': ['漏过站点，候车乘客未能上车', 'bad'],
  capacity: FULL,
  passedFull: FULL,
  'off-route': [OFF_ROUTE, 'bad'],
  'terminal-overshot': [TERMINAL_OVERSHOT, 'bad'],
}

/** Contacts and red lights are told where they happen, with their price. */
const MISTAKES: Partial<Record<EventKind, string>> = { brake: '急刹', turn: '急转', recovery: '返回线路' }

/** The stops whose names are recorded. */
const RECORDED = {
  安居小区: 'anju',
  菜市场: 'market',
  市二院: 'hospital',
  实验学校: 'school',
  商业街: 'shopping',
  文化广场: 'square',
  滨江公园: 'park',
  体育中心: 'sports',
  客运中心: 'coach',
  火车站: 'rail',
}

/**
 * Clips in playing order, or null for a stop without a recorded name, which then gets no chime
 * either. On route 101, stop 0 named 安居小区 gives bus_dingdong, bus_stop_anju,
 * bus_voice_welcome_101. Stop 0 of another route ends after the name; later stops add the
 * alighting advice, the last one the belongings reminder.
 */
function announcement({ stations, routeId, door: { stationIndex: index } }: BusRun): string[] | null {
  const name = lookUp(RECORDED, stations[index].name)
  if (!name) return null
  const welcome = routeId === '101' ? ['bus_voice_welcome_101'] : []
  const advice = index === stations.length - 1 ? 'bus_voice_belongings' : 'bus_voice_alight'
  return ['bus_dingdong', `bus_stop_${name}`, ...(index ? [advice] : welcome)]
}

/**
 * Brings its own separator, so callers append it directly. It is empty for a missing fact, another
 * kind of fact or no loss.
 */
export const scoreLossText = (fact?: ServiceFact): string =>
  fact?.kind === 'quality-recorded' && fact.scoreLoss > 0 ? ` · 服务分 -${r1(fact.scoreLoss)}` : ''

export const feedback = {
  feedback(result: ServiceResult): void {
    const { heldBrake, run } = this
    const isDriving = !this.over && !this.ending && isActive(run)
    // Cleared before anything is told, so a held brake is reported once at most. If the run has
    // ended or stopped being active by now, it is dropped in silence.
    this.heldBrake = null
    if (heldBrake && isDriving) this.tellMistake(heldBrake)
    if (result.clearInput) this.letGoOfControls('service')
    // Plain names go through the sound and notice tables. Objects carry their own payload: a toast
    // has text and tone, whatever else arrives goes to the board.
    for (const event of result.events) {
      if (typeof event === 'string') this.tellEvent(event)
      else if (event.type === 'toast') this.emit('toast', event.a, event.b)
      else this.emit('bus-board', event.a)
    }
    for (const fact of result.facts) {
      if (fact.kind !== 'quality-recorded') continue
      this.chat.interrupt()
      // A harsh brake waits for the next call, because its record may be withdrawn before then;
      // other mistakes are told at once. A second brake in the same result replaces the first.
      if (fact.eventKind === 'brake') this.heldBrake = fact
      else this.tellMistake(fact)
    }
    // Comes last, when the controls are already released and the brake is already held.
    if (result.checkpoint) this.checkpoint('service')
  },

  /** Unless it was taken back meanwhile. */
  tellMistake(fact: ServiceFact): void {
    // The record under eventId is the proof that the mistake still counts; without it nothing is
    // shown.
    if (fact.kind !== 'quality-recorded' || !this.run.stats.eventRecords[fact.eventId]) return
    const name = MISTAKES[fact.eventKind]
    if (name) this.emit('toast', name + scoreLossText(fact), 'bad')
  },

  tellEvent(event: ServiceEventName): void {
    const { run } = this
    const index = run.door.stationIndex
    const [sound, notice] = [SOUNDS[event], NOTICES[event]]
    if (sound) this.emit('sfx', sound)
    if (notice) this.emit('toast', ...notice)
    if (event === 'poor-stop') this.emit('toast', dockingReview(run.stations[index].dockingIssue), 'bad')
    // False for other events and null for an unrecorded stop; either way no announcement goes out.
    const clips = event === 'doors-opening' && announcement(run)
    if (clips) this.emit('bus-announcement', { runId: run.runId, index, clips })
  },

  letGoOfControls(reason: string): void {
    const { p } = this
    p.thr = p.brk = p.steer = 0
    this.forgetGear()
    this.emit('bus-input-clear', reason)
  },

  // An empty string means there is no hint. Ended, off-route and overshot runs return it before
  // the doors are looked at; gearLockHint has texts for the last two.
  driveLockHint(): string {
    const { run } = this
    const { phase } = run.door
    if (this.over || this.ending || run.complete || run.offRoute || run.terminalOvershot) return ''
    if (phase === 'readyToClose') return '上下客完成了，点「关门」再起步'
    if (phase !== 'closed') return '乘客正在上下车，关门后才能起步'
    // With the doors closed, only a run still at stop 0 has something left to do: boarding there.
    return run.nextStopIndex ? '' : '先点「开门」，让首站乘客上车'
  },

  // Doors come first: an off-route bus with open doors is told to close them. With closed doors,
  // overshooting the terminal outranks being off route.
  gearLockHint(): string {
    const { run } = this
    if (run.door.phase !== 'closed') return '先关好车门，再换挡起步'
    if (run.terminalOvershot) return TERMINAL_OVERSHOT
    return run.offRoute ? OFF_ROUTE : this.driveLockHint()
  },
} satisfies BusRoom
