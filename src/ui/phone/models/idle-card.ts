// What the phone shows while the driver waits for orders.

import type { Challenge, Shift } from '../../../career/record'
import { netOf } from '../../../career/today'
import { twoDigits } from '../../../core/figures'
import { money } from '../../../core/money'
import type { EnergyView } from '../../../energy/view'
import { STARTS } from '../../../taxi/shift'
import { rainNote } from '../../../taxi/weather-note'
import type { PhoneDrive } from './drive'
import { type EnergyEntry, projectEnergyEntry } from './energy-entry'
import type { PhoneOptions } from './options'

export interface IdleCard {
  kind: 'idle'
  energy?: EnergyEntry
  /** the driver's level, and its medal as a picture */
  medal: string
  lv: string
  score: string
  status: 'ending' | 'halt' | 'daily' | 'listen'
  product: string
  /** why no orders come here */
  note: string
  /** which orders come */
  mode: string
  /** highway orders taken, of how many */
  highway: string | null
  /** how often he still gets a long ride before others do */
  bigLeft: number | null
  go: { label: string; action?: 'halt' | 'resume'; on?: boolean; disabled?: boolean; why?: string } | null
  weather: { text: string; className: string } | null
  gross: string
  trips: number
  online: string
  /** the road book can be opened */
  book: boolean
  tasks: { text: string; done: boolean; progress: string; reward: number }[]
  challenge: string | null
}

const LISTEN_LABELS = { all: '全部', big: '大单优先', near: '近途优先' } as const

const REFUELLING = { label: '补能期间暂停新单', disabled: true, why: '正在补能，补能结束后才能接新单' }

export function projectIdleCard(sim: PhoneDrive, options: PhoneOptions, energy: EnergyView | null): IdleCard {
  const { career, shift, lv, ending, halt, daily, car } = sim
  const { gross, trips, tasks, hwN = 0 } = shift.today
  const { hw, big } = lv.tier
  const { listen = 'all', score } = career
  const isPaused = Boolean(energy?.trip?.paused)
  const entry = projectEnergyEntry(energy)
  return {
    kind: 'idle',
    ...(entry && { energy: entry }),
    medal: options.medal(lv.t),
    lv: lv.short,
    score: score.toFixed(2),
    status: ending ? 'ending' : halt ? 'halt' : daily ? 'daily' : 'listen',
    product: car.product ?? '',
    note: (!ending && !halt && !isPaused && sim.offerNote?.()) || '',
    mode: LISTEN_LABELS[listen],
    highway: listen !== 'near' ? `${Math.min(hwN, hw)}/${hw}` : null,
    bigLeft: listen === 'big' && big > 0 ? Math.max(0, sim.bigLeft()) : null,
    go: ending ? null : isPaused ? REFUELLING : orderSwitch(halt),
    weather: ending ? null : weather(sim),
    gross: gross.toFixed(1),
    trips,
    online: online(sim),
    book: Boolean(sim.mapTaxi),
    tasks: tasks.map(({ text, done, prog, goal, reward }) => ({
      text,
      done,
      progress: done ? '已完成' : `${prog}/${goal}`,
      reward,
    })),
    challenge: challengeLine(options.challenge, sim),
  }
}

const orderSwitch = (halt: boolean): IdleCard['go'] =>
  halt ? { label: '开始接单', action: 'resume', on: true } : { label: '停止接单', action: 'halt', on: false }

function weather(sim: PhoneDrive): IdleCard['weather'] {
  const text = rainNote(sim.shift as Shift)
  if (!text) return null
  if (sim.stormy()) return { text, className: 'on storm' }
  if (text.startsWith('暴雨预警')) return { text, className: 'warn' }
  return { text, className: sim.raining() || sim.snowing() ? 'on' : '' }
}

function online({ shift }: PhoneDrive): string {
  const { start, clock, kind } = shift
  const since = Number.isFinite(start) ? start! : STARTS[kind === 'night' ? 'night' : 'day']
  const minutes = Math.max(0, Math.floor(clock - since))
  return `${Math.floor(minutes / 60)}:${twoDigits(minutes % 60)}`
}

/** A friend's result, and how far the driver has come. One of a daily challenge counts in that challenge only. */
export function challengeLine(challenge: Challenge | null, { daily, shift }: PhoneDrive): string | null {
  if (!challenge || (challenge.dd && challenge.dd !== daily?.key)) return null
  // What adverts add and a hotel costs is no part of the match.
  const net = netOf({ ...shift.today, adBuff: 0, hotel: 0 })
  return `挑战目标 ¥${challenge.n} · 当前 ${money(net)}`
}
