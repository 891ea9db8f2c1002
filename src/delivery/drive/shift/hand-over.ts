// What an action on the spot has achieved when its time is up. Money moves in a transaction, all else in the live save.

import { deliveryConfig as C } from '../../constants'
import type { Pose } from '../../district/geometry'
import { swap } from '../../money/battery'
import { type DeliveryResult, deliver } from '../../money/pay'
import { buyWater } from '../../orders/customers'
import { canPickup, pickup } from '../../orders/orders'
import { titleInfo } from '../../shop/titles'
import { capacity, rank } from '../../standing'
import { amount, dropName, someMinutes, stopLabel } from './labels'
import { paidCard } from './models/cards'
import type { Handling } from './records'
import type { RiderShift } from './shift'

/** s for which the payment stays on the phone */
const PAID_SHOWN = 2.6
/** by the rank's index */
const RANK_BRINGS = ['', '', '', '，多背 1 单', '，出高价单', '，这片单王']

/**
 * Water and tip count as absent when zero: the filter drops them, so no stray separator remains.
 * An on-time delivery with 5 stars, no reasons, no water and no tip gives just three parts.
 */
function plainResult({
  incomeMinor,
  onTime,
  lateSeconds,
  stars,
  reasons,
  waterMinor,
  tipMinor,
}: DeliveryResult): string {
  return [
    `+${amount(incomeMinor)}`,
    onTime ? '准时' : `超时 ${someMinutes(lateSeconds)} 分，少准时奖`,
    `顾客评 ${stars} 星${reasons.length > 0 ? `（${reasons.join('、')}）` : ''}`,
    waterMinor && '顾客谢谢你带的水',
    tipMinor && `打赏 ${amount(tipMinor)}`,
  ]
    .filter(Boolean)
    .join(' · ')
}

export const handOver = {
  finishHandling(handling: Handling): void {
    // Read before errandHanded(), which drops the errand of a rider who came on foot. The door and
    // the fact that he ran are still needed below.
    const { errand, inside } = this
    const { action, ids = [] } = handling
    // Cleared before the action's result is applied, so that handlingTick() can't finish the same
    // action again in the next frame.
    this.handling = null
    // Sends him back to his bike, or ends the errand if he came on foot. Without an errand it
    // changes nothing that matters.
    this.errandHanded()
    if (action === 'lift' || action === 'ride-lift') this.sound('lift-arrive')
    if (action === 'deliver') this.deliver(handling, errand?.door)
    else if (action === 'pickup') this.pickUp(ids, !!errand)
    else if (action === 'water') this.buyWater()
    else if (action === 'swap') this.swap()
    else if (action === 'lift') this.openLift(handling.note)
    else if (action === 'down') this.arriveLobby(inside!)
    else this.arriveFloor(inside!)
    // Shows the result at once instead of waiting for the next paint of frame().
    this.paint()
  },

  swap(): void {
    // The rule works on the candidate that it is handed, not on this.data. What he is told waits
    // for the outcome: the first callback gets the result, the last one speaks of a failure.
    void this.book(
      'swap',
      '换电',
      candidate => swap(candidate, this.time, this.ride),
      ({ otherMinor }) =>
        this.batteryFilled(
          `换满电，扣 ${amount(C.swapMinor)}${otherMinor ? `，另结清修车罚款 ${amount(otherMinor)}` : ''}`,
        ),
      () => this.flash('这次没换成电，请停稳后再试一次', 'ban'),
    )
  },

  buyWater(): void {
    const order = this.attempt(() => buyWater(this.data, this.ride))
    // A refusal has already been told by attempt(), and nothing is saved.
    if (!order) return
    this.retarget()
    this.flash(`买到水了，送去 ${dropName(order)}`)
    this.sound('clink')
    this.save()
  },

  pickUp(ids: readonly string[], onFoot: boolean): void {
    const { data, ride, time } = this
    // Asked again, because the ids were chosen when the action began, seconds ago. If none can be
    // picked up any more, he is told nothing and nothing is saved.
    const ready = ids.filter(id => canPickup(data, id, time, ride).ok)
    if (ready.length === 0) return
    for (const id of ready) pickup(data, id, time, ride)
    if (onFoot) this.stage.picture.holdBag(true)
    // The route comes first, as the message below names the next stop from this.planned.
    this.retarget()
    const [next] = this.planned
    this.flash(`取到 ${ready.length} 份餐${next ? `，下一站：${stopLabel(data, next)}` : ''}`)
    this.coach('pickup')
    this.sound('box-close')
    this.save()
  },

  /** @param door that he ran to on the street */
  deliver({ ids = [], handoff }: Handling, door?: Pose): void {
    // Read before the booking: coaching() looks for a delivered count of zero, which this delivery
    // ends.
    const isFirst = this.coaching()
    void this.book(
      'deliver',
      '送达到账',
      candidate => deliver(candidate, ids[0] ?? '', this.time, this.ride, handoff),
      result => {
        this.stage.picture.holdBag(false)
        // The bag is left on the ground only for an order of kind 'door' that he ran to. From the
        // saddle or inside a building there is no door here.
        if (door && result.kind === 'door') this.stage.picture.placeBag(door)
        // Once the order is gone, frame() would take him out of the building at once; done holds
        // that back.
        if (this.inside) this.inside.done = true
        this.retarget()
        this.mainPage()
        this.phone.paid = { until: this.time + PAID_SHOWN, card: paidCard(result, this.ride.rain) }
        this.celebrate(result, isFirst)
      },
      () => this.flash(this.inside ? '没送成，再点一次' : '没送成，停稳再点', 'warn'),
    )
  },

  /** The best that can be said of a delivery. */
  celebrate(result: DeliveryResult, isFirst: boolean): void {
    // Only one message is said, the first that applies: first delivery, new rank, rush prize,
    // combo step, new title, and otherwise the plain result.
    const { rushMinor, rushCount, combo, comboMinor, newTitle, onTime, stars } = result
    const { index, name } = rank(this.profile)
    const income = `+${amount(result.incomeMinor)}`
    const title = newTitle && titleInfo(result.title)
    const say = (sound: string, ...message: Parameters<RiderShift['flash']>) => {
      this.sound(sound)
      this.flash(...message)
    }
    if (isFirst) say('coin', `${income} · 第一单完成，最多同时背 ${capacity(this.profile)} 单`, 'ok', 7)
    else if (index > this.rankAt) {
      // Remembered, so that the same rank isn't announced again with the next delivery.
      this.rankAt = index
      say('combo', `升级${name}骑手${RANK_BRINGS[index]}`)
    } else if (rushMinor) say('jackpot', `冲单奖 +${amount(rushMinor)}：本饭点已送 ${rushCount} 单`)
    else if (comboMinor && C.combo.some(([streak]) => streak === combo)) {
      // Said only when the combo is exactly a streak listed in C.combo. Between two steps the
      // bonus is still paid, but the message falls through to the title or the plain result.
      say('combo', `连击 ×${combo}，每单再加 ${amount(comboMinor)}`)
    } else if (title) say('combo', `${income} · 新称号「${title.name}」`)
    else say('coin', plainResult(result), onTime && stars >= 4 ? 'ok' : 'warn')
  },
} satisfies ThisType<RiderShift>
