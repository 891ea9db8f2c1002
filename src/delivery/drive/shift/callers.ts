// Who writes to the rider, or rings him: his family, and his customers.
import type { Random } from '../../../core/random'
import { post } from '../../../family/chat/chat'
import { type MessagePace, newPace, passTime } from '../../../family/messages/pace'
import { pickDeliveryMsg } from '../../../family/messages/rider-lines'
import { deliveryConfig as C } from '../../constants'
import { answerCall, answerWater, callRang } from '../../orders/customers'
import { clockOf } from '../../periods'
import type { DeliveryOrder } from '../../record'
import { carried, orderOf } from '../../shift'
import { merchant } from '../../world'
import type { RiderShift } from './shift'

export interface FamilyPace extends MessagePace {
  /** messages of this shift */
  count: number
}

/**
 * restartClock makes a new one for each shift, so the count starts again from 0.
 */
export const familyPace = (chance: Random): FamilyPace => ({ ...newPace(chance), count: 0 })

export interface CustomerPopUp {
  kind: 'call' | 'water'
  /** of the order */
  id: string
  /** s to answer: still, and in all */
  left: number
  seconds: number
}

/**
 * Both waits run from the pickup: picked at 100, a due call comes at 100 + C.callAfter. Without
 * pickedAt they run from time 0.
 */
function wantsWord({ water, call, pickedAt = 0 }: DeliveryOrder, time: number): boolean {
  return (water === 'ask' && time - pickedAt >= C.waterAfter) || (call === 'due' && time - pickedAt >= C.callAfter)
}

export const callers = {
  famTick(dt: number): void {
    const { data, family, phone, stage } = this
    const { fam } = data.career
    // A folded phone keeps its message until he has looked.
    if (!fam.picked || (phone.collapsed && family.noti)) return
    // While he is inside, busy, off the bike or has another pop-up, the callback gives undefined
    // instead of a line. Past that check it needs a run.
    const message = passTime(family, dt, family.count, stage.chance, () => {
      if (this.inside || this.handling || this.banner || this.cust || this.ride.mode !== 'riding') return undefined
      const { delivered, onTime } = this.run!
      // Clock minutes wrap at midnight: 1530 becomes 90, so h is 1.5. Late is what was not on
      // time: 5 delivered and 4 on time give 1.
      const moment = { h: (clockOf(data) % 1440) / 60, rain: this.ride.rain, delivered, late: delivered - onTime }
      return pickDeliveryMsg(fam, moment, family.used, stage.chance)
    })
    if (!message) return
    family.count++
    post(fam, [[message.w, message.t]], 'delivery')
    this.sound('msg')
  },

  famReply(): void {
    if (!this.family.noti) return
    // This also lets famTick go on when the phone is folded.
    this.family.noti = null
    this.sound('ok')
    this.flash('给家里回了条语音')
  },

  // One pop-up at a time: an open one is counted down first, and no other order is looked at until
  // it is gone.
  custTick(dt: number): void {
    if (this.cust) {
      this.custWait(this.cust, dt)
      return
    }
    if (this.inside || this.banner || this.fade || this.hasVerdict()) return
    const order = carried(this.data).find(it => wantsWord(it, this.time))
    if (!order) return
    // An order with both open asks for water first; its call has to wait for a later tick.
    const kind = order.water === 'ask' ? 'water' : 'call'
    const seconds = kind === 'water' ? C.waterSeconds : C.callSeconds
    this.cust = { kind, id: order.id, left: seconds, seconds }
    this.family.noti = null
    this.mainPage()
    this.sound(kind === 'call' ? 'ring' : 'msg')
    if (kind === 'water') return
    // A reload does not make it ring again.
    callRang(this.data, order.id)
    this.save()
  },

  /** The customer's patience runs only while the rider can see him. */
  custWait(cust: CustomerPopUp, dt: number): void {
    const { collapsed, page } = this.phone
    const isCovered = collapsed || page !== 'main' || this.inside || this.fade || this.verdictView || this.paidCard()
    const order = orderOf(this.data, cust.id)
    if (!isCovered) cust.left -= dt
    // An order that is gone closes the pop-up at once, even while it is covered.
    if (order && cust.left > 0) return
    this.cust = null
    // A missed call simply ends. Silence about water counts as a no and is written down.
    if (!order || cust.kind !== 'water') return
    answerWater(this.data, cust.id, false, this.ride)
    this.flash('没回顾客的留言，这单不用带水')
    this.save()
  },

  custAnswer(yes: boolean): void {
    const { cust, data } = this
    const order = cust && orderOf(data, cust.id)
    // Closed before the order is checked, so an answer to a vanished order still clears the
    // pop-up.
    this.cust = null
    if (!order) return
    if (cust.kind === 'call') {
      if (yes && answerCall(data, order.id)) this.flash('回了马上到，超时少扣一星')
    } else if (answerWater(data, order.id, yes, this.ride)) {
      // Comes after answerWater, so that the new route and the shop's name below follow from the
      // promise. A tip of 30 minor units reads ¥3.
      this.retarget()
      this.flash(`答应了：先去 ${merchant(order.waterAt)!.name} 买瓶水，送到打赏 ¥${C.waterTipMinor / 10}`)
    } else this.flash('回顾客：这次不方便带水')
    this.sound('ok')
    this.save()
  },
} satisfies ThisType<RiderShift>
