// The large decisions: taking an order, handing one on, ending the shift, going home.

import { deliveryConfig as C } from '../../constants'
import { canClose, close } from '../../money/close'
import { accept, canTransfer, transfer, transferCost } from '../../orders/orders'
import { clockOf, currentPeriod } from '../../periods'
import type { DeliveryLastRun, DeliveryOrder } from '../../record'
import { orderOf, orders } from '../../shift'
import { familyPace } from './callers'
import { lastOrdersText, shopName, stopLabel } from './labels'
import { cleanRecord, NEVER } from './records'
import type { RiderShift } from './shift'
import { firstJaywalker } from './street-life'
import { LOW_BATTERY } from './upkeep'

/** s between two attempts to close by itself */
const CLOSE_AGAIN = 5

const closingQuestion = ({ carrying, cancels }: { carrying: number; cancels: number }): string =>
  carrying
    ? `手上还有 ${carrying} 份餐没送，收工会取消这些订单：不扣钱也不给钱，但算没准时，会拉低准时率（骑手等级要看）。确定收工？`
    : `还有 ${cancels} 单没取餐，收工会取消（不扣钱，不影响准时率）。确定收工？`

export const closing = {
  /** The first order starts the shift. */
  accept(id: string): void {
    const offer = this.pool.offers.find(it => it.id === id)
    if (!offer) return
    const starting = !this.run
    const base = starting ? this.time : 0
    const moved = { ...offer, createdAt: offer.createdAt - base, expiresAt: offer.expiresAt - base }
    const order = this.attempt(() => accept(this.data, moved, this.time - base, this.at()))
    if (!order) return
    if (starting) this.restartClock()
    this.pool.offers = this.pool.offers.filter(it => it !== offer)

    const toCabinet = this.target === 'swap' && (this.run?.battery ?? 1) < LOW_BATTERY
    if (!toCabinet && !this.pinned) this.target = null
    this.retarget()
    this.flash(this.acceptedText(order, toCabinet))
    this.banner = this.phone.offerId = null
    this.mainPage()
    this.weatherSync()
    // With a meal in his box already, the arrows may lead to its customer.
    if (this.targetOrder()?.stage === 'accepted') this.coach('accept')
    if (starting && this.ride.rain && !this.profile?.gear.raincoat) this.flash('下雨有补贴，没雨衣最多 4 星', 'warn', 7)
    this.sound('ok')
    this.save()
  },

  acceptedText(order: DeliveryOrder, toCabinet: boolean): string {
    const lead =
      this.banner && !this.pool.offers.includes(this.banner.offer) ? `接到顺路单：${shopName(order)}` : '接单成功'
    const [next] = this.planned
    if (toCabinet) return `${lead}；电量不多，先去换电，点订单卡可以改`
    if (!next || orders(this.data).length === 1) return `接单成功：去 ${shopName(order)} 取餐`
    return `${lead}；按推荐顺序先${stopLabel(this.data, next)}，点订单卡可以改`
  },

  /** A shift's time begins at 0, so every moment that is remembered would lie in the future. */
  restartClock(): void {
    const { pool, time } = this
    for (const offer of pool.offers) {
      offer.createdAt -= time
      offer.expiresAt -= time
    }
    pool.nextAt = (pool.nextAt ?? 0) - time
    // Riding before the first order costs nothing.
    this.time = this.ride.rideDistance = this.autoCloseAt = 0
    this.bannerAt = this.gateAt = NEVER
    this.toast = this.ban = this.phone.paid = null
    this.rules = cleanRecord()
    this.family = familyPace(this.stage.chance)
    this.jayAt = firstJaywalker(this.stage.chance)
    this.told.clear()
  },

  checkPeriod(): void {
    const { data } = this
    const { name, to } = currentPeriod(data)
    const left = to - clockOf(data)
    if (left > 0) {
      if (left > C.periodWarn || !this.firstTime('period-near')) return
      this.flash(`${name}还剩 ${Math.ceil(left)} 分钟，之后不再出新单`, 'warn', 5)
      return
    }
    const hasOrders = orders(data).length > 0
    if (this.firstTime('period-over')) {
      this.phone.browse = false
      this.banner = null
      if (hasOrders) this.flash(lastOrdersText(data), 'ok', 6)
    }
    const isBusy = this.inside || this.handling || this.errand || this.lift || this.stage.confirm.isOpen()
    if (hasOrders || isBusy || this.time < this.autoCloseAt) return
    this.autoCloseAt = this.time + CLOSE_AGAIN
    void this.closeShift({ confirmed: true })
  },

  /** @param home it was asked for on the home screen, and leads back there */
  async closeShift({ confirmed = false, home = false } = {}): Promise<boolean> {
    const open = canClose(this.data)
    if (!open.ok || this.saving) return false
    if (open.cancels > 0 && !confirmed) {
      return (await this.askConfirm(closingQuestion(open))) && this.closeShift({ confirmed: true, home })
    }
    this.release()
    this.ride.v = 0
    return this.book(
      'close',
      '收工结算',
      candidate => {
        // First: what the family says of the shift goes to the chat of this career.
        candidate.career.homeApp = 'delivery'
        return close(candidate, this.time, this.at(), true)
      },
      receipt => (home ? this.stage.leave() : this.showReceipt(receipt)),
      () => this.flash('没能收工，稍后再试', 'warn', 6),
    )
  },

  showReceipt(receipt: DeliveryLastRun): void {
    this.paused = false
    this.receipt = receipt
    this.shareNote = ''
    this.fade = this.errand = this.handling = this.lift = this.target = this.cust = null
    this.stage.picture.holdBag(false)
    this.pool = { offers: [], nextAt: 0 }
    this.retarget()
    this.weatherSync()
  },

  async transfer(id: string): Promise<void> {
    if (!canTransfer(this.data, id)) return
    const name = shopName(orderOf(this.data, id)!)
    const price = transferCost(this.data) ? '这一班已经转过一次，再转服务分记一次差评。' : '每班第一次转单不扣服务分。'
    const agreed = await this.askConfirm(`把 ${name} 这单转给别的骑手？${price}`)
    if (!agreed || this.saving || !canTransfer(this.data, id)) return
    const { free } = transfer(this.data, id, this.time)
    this.retarget()
    this.flash(`转单：${name}，${free ? '这次不扣分' : '扣服务分'}`, free ? 'ok' : 'warn')
    this.save()
    this.paint()
  },

  /** False also when the visit has ended meanwhile. */
  async askConfirm(question: string): Promise<boolean> {
    const { confirm } = this.stage
    if (confirm.isOpen()) return false
    const { paused } = this
    this.pause()
    const agreed = await confirm(question)
    // Who has left the page comes back to the pause.
    this.paused = paused || this.stage.hidden()
    this.paint()
    return agreed && !this.disposed
  },

  /** Nobody leaves unsaved. The receipt stays in sight until he has left. */
  async exit(target?: 'adbuff'): Promise<void> {
    if (!this.receipt) this.pause()
    const isSaved = await this.stage.save()
    if (this.disposed) return
    if (isSaved) this.stage.leave(target)
    else this.notice('还没保存成功，暂时没离开')
  },
} satisfies ThisType<RiderShift>
