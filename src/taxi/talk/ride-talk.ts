// What a passenger talks about: which pool the next line comes from. Choosing draws no chance, the line itself does.

import { between } from '../../core/random'
import { tick as idleTick } from '../../sim/idle-chat'
import { rushHour } from '../../sim/moment'
import { PAX_COLORS } from '../../world/constants'
import { roofWeatherDialoguePool, vehicleDialoguePool } from '../passengers/car-talk'
import { kindOf } from '../passengers/passenger-kinds'
import { starDialoguePool } from '../passengers/talk'
import { type KerbOccasion, regSpeaker, regVoice } from '../passengers/visitors'
import type { TaxiRoom } from '../state'
import type { TaxiOrder } from '../types'
import type { Pool } from './line-picker'
import { L } from './lines'

export interface Topic {
  /** names the kind of remark for passengers who say it in their own way */
  key: string
  pool: Pool
}

/** Drives in which somebody spoke of roadworks: there is one line for them, and the next passenger would repeat it. */
const complained = new WeakSet<object>()
/** m ahead of the car where roadworks are talked about */
const WORKS_FAR = 120
const WORKS_NEAR = 2

/** Who neither speaks of the driver's street nor of the rush hour: a neighbour lives there, the other has no eye for it. */
const UNMOVED = ['neighbor', 'chase']
const TALKATIVE = ['normal', 'chatty']
/** Who goes on with what everyone talks about, once he has said what he had on his mind. */
const SOCIABLE = 'chatty hurry racer pet student bags tourist snack date fish house gym neighbor'.split(' ')

/** s between two remarks; the first comes sooner */
const PAUSE = { first: [8, 14], most: [13, 22], chatty: [6, 10], quiet: [26, 40], less: [120, 200] } as const
const AFTER_REMARK = 8
/** s in which a line can be read, and s that even a question leaves it */
const READ = 5
const GLANCE = 3
const AFTER_IDLE = 10
/** m before the destination where standing is no wonder */
const NEARLY_THERE = 30
/** One in so many remarks is about the car. */
const OF_THE_CAR = 3

/** What nobody has words for is no topic. */
const topic = (key: string, pool: Pool = L[key]): Topic | null => (pool ? { key, pool } : null)

const timeOfDay = (hour: number): 'night' | 'morning' | null =>
  hour >= 21 || hour < 4 ? 'night' : hour >= 5.5 && hour < 8.5 ? 'morning' : null

/** What a passenger calls the colour of his clothes, in the order of `PAX_COLORS`. */
const SHIRTS = ['红', '蓝', '黄', '紫', '绿', '橙', '白', '深色']

const shirtOf = (color: string): string => SHIRTS[(PAX_COLORS as readonly string[]).indexOf(color)] ?? '亮色'

export const rideTalk = {
  /** Who still waits for the car reaches the driver by phone. A visitor does so in his own words. */
  tellFromKerb(order: TaxiOrder, occasion: KerbOccasion): void {
    const words = regVoice(order)?.kerb[occasion] ?? this.wordsFrom(L[occasion])
    const { who, text } = regSpeaker(order, words.replace('{shirt}', shirtOf(order.pax.col)))
    this.emit('toast', `${who}：${text}`, 'info')
  },

  /** Pool of the first words on the way. */
  greetPool(order: TaxiOrder): Pool {
    const { id } = order.pax.tag
    const sport = this.car.product === '跑车' && L[`${id}Sport`]
    if (sport) return sport
    const mindsCar = this.car.convertible || !(this.raining() || this.snowing())
    const own =
      (!order.pax.reg && roofWeatherDialoguePool(this, 'greet')) ||
      starDialoguePool(this, order) ||
      (mindsCar && vehicleDialoguePool(this, order, 'greet')) ||
      L[`${id}Greet`]
    if (own) return own
    if (this.snowing()) return L.snowGreet
    if (!this.raining()) return L.greet
    order.rainSaid = true
    if (!this.stormy()) return L.rainGreet
    order.stormSaid = true
    return L.stormGreet
  },

  /** @param idle the line will not be said: the car has stood for long, and that comes first */
  rideTopic(order: TaxiOrder, idle = false): Topic {
    const news = this.wayTopic(order) ?? this.timeTopic(order)
    return news ?? (idle ? null : this.carTopic(order)) ?? { key: 'chat', pool: this.chatPool(order) }
  },

  /** What anybody notices on the way: roadworks, the weather, the rush hour. */
  wayTopic(order: TaxiOrder): Topic | null {
    return this.worksTopic(order) ?? this.weatherTopic(order) ?? this.rushTopic(order)
  },

  carTopic(order: TaxiOrder): Topic | null {
    const pool = vehicleDialoguePool(this, order, 'ride')
    if (!pool || !this.hasNews(pool)) return null
    order.vehicleChatN = (order.vehicleChatN ?? 0) + 1
    return order.vehicleChatN % OF_THE_CAR === 1 ? { key: 'vehicle', pool } : null
  },

  /** What is said of a long stand without a reason. */
  idleRemark(order: TaxiOrder, dt: number): string | undefined {
    const { pax, chase, destZ, startZ, chatQ, chatFrequency } = order
    return idleTick(order, this, {
      dt,
      eligible: !chase && destZ - this.p.z > NEARLY_THERE,
      busy: !!chatQ,
      flavor: pax.tag.id,
      less: chatFrequency === 'less',
      seed: Number(pax.tail) ^ Math.round(startZ),
    })?.text
  },

  /**
   * What anyone of this kind talks about, and then what everyone does. Who is late chats calmly for the first half of the
   * way.
   */
  chatPool({ pax, startT, expect }: TaxiOrder): Pool {
    const { id } = pax.tag
    const isCalm = id === 'hurry' && this.t - startT < expect / 2
    const own = isCalm ? L.chat : (L[id] ?? L.chat)
    return SOCIABLE.includes(id) && !this.hasNews(own) ? L.chat : own
  },

  worksTopic(order: TaxiOrder): Topic | null {
    if (order.workSaid || complained.has(this)) return null
    const { z } = this.p
    const isNear = this.world.obst.some(o => o.kind === 'work' && o.z - z < WORKS_FAR && o.z + o.len - z > WORKS_NEAR)
    if (!isNear) return null
    order.workSaid = true
    if (L.work) complained.add(this)
    return topic('work')
  },

  weatherTopic(order: TaxiOrder): Topic | null {
    const kind = this.snowing() ? 'snow' : this.stormy() ? 'storm' : this.raining() ? 'rain' : null
    return kind && topic(kind, this.weatherPool(order, kind))
  },

  rushTopic(order: TaxiOrder): Topic | null {
    const pool = this.rushChatPool(order)
    if (!pool) return null
    order.rushSaid = true
    return topic('rush', pool)
  },

  timeTopic(order: TaxiOrder): Topic | null {
    const { id } = order.pax.tag
    if (!order.turfSaid && !this.daily && !UNMOVED.includes(id) && !kindOf(id).quiet && this.onTurf()) {
      order.turfSaid = true
      return topic('turfRide')
    }
    const time = timeOfDay(this.hour())
    if (!time || order.todSaid || !TALKATIVE.includes(id)) return null
    order.todSaid = true
    return topic(time)
  },

  /** Lines about the rush hour, for who hasn't talked about it yet. A regular sees it as anybody does. */
  rushChatPool({ stage, rushSaid, ep, chase, pax }: TaxiOrder): Pool {
    const { id } = pax.tag
    const rush = rushHour(this.hour())
    if (!rush || stage !== 'trip' || rushSaid || chase || id === 'chase' || kindOf(id).quiet) return null
    if (!this.amongHouses()) return null
    const key = rush === 'morning' ? 'rushMorning_' : 'rushEvening_'
    return (!ep && L[key + id]) || L[`${key}normal`]
  },

  /** Nothing that can wait covers what was just said. */
  leaveToRead(order: TaxiOrder): void {
    order.chatT = Math.max(order.chatT, READ)
    order.qT = Math.max(order.qT, this.t + GLANCE)
    order.songAfter = Math.max(order.songAfter ?? 0, this.t + GLANCE)
    if (order.carSay) order.carSay.t = Math.max(order.carSay.t, this.t + READ)
  },

  /** Small talk, while no question is open. */
  chatter(order: TaxiOrder, dt: number): void {
    if (order.carSay && order.carSay.t <= this.t && !order.chatQ) {
      this.remarkOnCar(order)
      order.chatT = Math.max(order.chatT, AFTER_REMARK)
    }
    const less = this.career.chatFrequency === 'less'
    if (less !== (order.chatFrequency === 'less')) this.startChatter(order)
    const idle = this.idleRemark(order, dt)
    order.chatT -= dt
    if (order.chatT <= 0 && !order.chatQ) {
      if (!order.ep?.lines) this.smallTalk(order, !!idle)
      else if (!idle) this.talkAsRegular(order, order.ep.lines)
    }
    if (!idle) return
    this.sayAs('idle', idle)
    order.chatT = Math.max(order.chatT, AFTER_IDLE)
  },

  /** The next remark. Who has said all he had to say looks out of the window until there is something new. */
  smallTalk(order: TaxiOrder, idle: boolean): void {
    const { key, pool } = this.rideTopic(order, idle)
    const isNew = this.hasNews(pool)
    const words = this.wordsFrom(pool)
    if (!idle && isNew) this.sayAs(key, words)
    order.chatT = isNew ? this.chatPause(order) : between(this.chance, PAUSE.less)
  },

  /** The player may ask for less talk, also during the ride. */
  startChatter(order: TaxiOrder): void {
    const less = this.career.chatFrequency === 'less'
    order.chatFrequency = less ? 'less' : undefined
    order.chatT = between(this.chance, less ? PAUSE.less : PAUSE.first)
  },

  /** A regular has noticed that it is another car. */
  remarkOnCar(order: TaxiOrder): void {
    if (order.carSay) this.say(order.carSay.text)
    order.carSay = undefined
  },

  /** s to the next remark */
  chatPause({ chatFrequency, pax }: TaxiOrder): number {
    const { id } = pax.tag
    const pause = chatFrequency
      ? PAUSE.less
      : id === 'chatty'
        ? PAUSE.chatty
        : kindOf(id).quiet
          ? PAUSE.quiet
          : PAUSE.most
    return between(this.chance, pause)
  },
} satisfies TaxiRoom
