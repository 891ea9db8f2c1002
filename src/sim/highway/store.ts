// The shop of a service area: who stops at its door buys through the phone. It stands in front of the plaza's hall, and
// adds nothing to the road.
import { clamp, r1 } from '../../core/math'
import { PRICE_K } from '../../core/money'
import { lookUp } from '../../core/plain-data'
import { C } from '../../world/constants'
import type { RoadRect } from '../../world/stations/station'
import type { Sim } from '../sim'

export interface StoreZone extends RoadRect {
  id: string
}

/** What only truck drivers are told: they tire, and can rest here. */
interface DriverState {
  /** 0 to 100, and from which on he is tired */
  fatigue?: number
  tired?: number
  rest?: 'nap' | 'rest' | null
  canNap?: boolean
  fresh?: boolean | number
}

export interface StoreItem {
  id: string
  name: string
  /** in 0.1 yuan */
  priceMinor: number
  effect: string
}

/** What is sold to this driver now. */
export interface StoreCatalog extends DriverState {
  title: string
  note: string
  items: StoreItem[]
}

export interface StoreView extends DriverState {
  id?: string
  title: string
  note?: string
  /** one can buy now; else `reason` says why not */
  ready: boolean
  reason?: string
  items: readonly { id: string; name: string; priceLabel: string; effect?: string }[]
}

/** Segments of the plaza, between the pumps and the chargers. */
const [FIRST, LAST] = [21, 27]
const PLAZA_LONGEST = 60
/** m before and behind the door in which the phone shows the shop: elsewhere it leads to pumps and chargers */
const SHOWN = { before: 6, after: 3 }
/** m/s */
const STANDING = 0.3
const TITLE = '服务区便利店'

interface Treat {
  name: string
  /** in 0.1 yuan */
  price: number
  comfort: number
  /** the passenger says one of them */
  thanks: readonly [string, string]
}

/** What a taxi driver shares with his passenger. */
const TREATS: Readonly<Record<string, Treat>> = {
  water: {
    name: '和乘客一起喝了水',
    price: 30,
    comfort: 5,
    thanks: ['谢谢师傅，正好有点渴了。', '师傅想得真周到，谢谢！'],
  },
  snack: {
    name: '和乘客一起吃了饼干',
    price: 80,
    comfort: 10,
    thanks: ['这饼干挺香的，谢谢师傅！', '路上一起吃点饼干，正好解解馋。'],
  },
  bread: {
    name: '和乘客一起吃了面包',
    price: 100,
    comfort: 12,
    thanks: ['面包正好垫垫肚子，谢谢师傅。', '我还没吃早饭呢，这下舒服多了。'],
  },
  noodles: {
    name: '和乘客一起吃了方便面',
    price: 150,
    comfort: 20,
    thanks: ['热乎乎的面，路上吃一碗真舒服。', '正好饿了，一起吃完再赶路吧。'],
  },
  coffee: {
    name: '和乘客一起喝了咖啡',
    price: 120,
    comfort: 15,
    thanks: ['这杯咖啡来得正好，谢谢师傅！', '一起喝杯咖啡，后面还有好长一段路呢。'],
  },
}

export const store = {
  /** Where to stop for the shop; null away from a service area. */
  storeZone(): StoreZone | null {
    const { world, p } = this
    let s = world.segAt(p.z)
    if (s?.hw !== 'sa' || s.sa === undefined) return null
    for (let i = 0; i < PLAZA_LONGEST; i++) {
      const before = world.segAt(s.z - C.SEG)
      if (before?.hw !== 'sa' || before.sa !== s.sa) break
      s = before
    }
    const [z0, z1] = [s.z + FIRST * C.SEG, s.z + LAST * C.SEG]
    return { id: `sa-${s.sa}-mart`, z0, z1, u0: C.LANE / 2 + 0.15, u1: C.HALF - 0.1 }
  },

  storeCatalog(): StoreCatalog | null {
    const { order, shift } = this
    if (order?.stage !== 'trip' || !order.pax) return null
    if (order.treated) return { title: TITLE, note: '这一单已经和乘客一起吃喝过了', items: [] }
    const priceK = shift.priceK ?? (shift.daily ? 1 : PRICE_K)
    const items = Object.entries(TREATS).map(([id, { name, price, comfort }]) => ({
      id,
      name,
      priceMinor: Math.round((price / 10) * priceK) * 10,
      effect: `乘客舒适 +${comfort}`,
    }))
    return { title: TITLE, note: '和乘客一起吃点、喝点 · 每单一次', items }
  },

  /** Pays, and does what the thing is for. Returns what to tell the driver, or null when nothing was bought. */
  storeApply({ id, priceMinor }: StoreItem): string | null {
    const { order, shift, t } = this
    const treat = lookUp(TREATS, id)
    if (!treat || order?.stage !== 'trip' || order.treated) return null
    const { name, comfort, thanks } = treat
    order.treated = true
    order.comfort = Math.min(100, (order.comfort || 0) + comfort)
    shift.today.store = r1((shift.today.store ?? 0) + priceMinor / 10)
    this.say(thanks[Math.floor(t * 7) % 2])
    return `${name} · 舒适度 +${comfort}`
  },

  /** Why one can't buy now; '' when one can. */
  storeReason({ z0, z1, u0, u1 }: StoreZone): string {
    const { z, x, v } = this.p
    if (this.energyActive()) return '补能中'
    if (z < z0) return `再往前 ${Math.max(1, Math.round(z0 - z))} 米到便利店门口`
    if (z > z1) return '已过便利店'
    if (clamp(x, u0, u1) !== x) return '靠右停到便利店门口'
    return Math.abs(v) > STANDING ? '先停稳' : ''
  },

  storeView(): StoreView | null {
    const { z } = this.p
    const zone = this.storeZone()
    if (!zone || z < zone.z0 - SHOWN.before || z > zone.z1 + SHOWN.after) return null
    const catalog = this.storeCatalog()
    if (!catalog) return null
    const reason = this.storeReason(zone)
    return {
      ...catalog,
      id: zone.id,
      ready: !reason,
      reason,
      items: catalog.items.map(({ id, name, priceMinor, effect }) => ({
        id,
        name,
        priceLabel: `¥${(priceMinor / 10).toFixed(1)}`,
        effect,
      })),
    }
  },

  storeBuy(id: string): boolean {
    const zone = this.storeZone()
    if (!zone || this.storeReason(zone)) return false
    const item = this.storeCatalog()?.items.find(one => one.id === id)
    const told = item && this.storeApply(item)
    if (!told) return false
    this.emit('toast', told, 'good')
    this.emit('phone')
    return true
  },
} satisfies ThisType<Sim>
