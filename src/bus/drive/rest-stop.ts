// What the driver does at a stop: works the doors, treats his group at a service area, takes a photo at a sight.
import { formatYuan } from '../../core/figures'
import type { StoreView } from '../../sim/highway/store'
import { storeItem, storeItems } from '../config'
import type { BusStop } from '../manifest'
import { collect } from '../service/experience'
import { refused, type ServiceResult } from '../service/result'
import type { BusRoom } from './sim'

export const OFF_DUTY = '本班已收车'
export const REFUELLING = '请先结束补能或处理道路救援'

/**
 * Goes by the name alone, so a service area must carry 服务区 in its name for the shop and for
 * fuelling at the dock.
 */
export const isServiceArea = ({ name }: BusStop): boolean => name.includes('服务区')

const SHELF = storeItems.map(({ id, name, minor, q }) => ({
  ...{ id, name },
  priceLabel: formatYuan(minor),
  effect: `评分 +${q}`,
}))

export const restStop = {
  requestDoor(): ServiceResult {
    if (this.over || this.ending) return refused(this.run, OFF_DUTY)
    // The two refusals up here return before `feedback` and touch nothing; whatever the service
    // answers, a refusal included, is passed to it.
    if (this.energyActive()) return refused(this.run, REFUELLING)
    const result = this.service.requestDoor()
    this.feedback(result)
    this.emit('phone')
    return result
  },

  /** From the end of boarding; after a purchase until the doors have closed. */
  storeView(): StoreView | null {
    const { door, stations, treat, complete } = this.run
    // Before a purchase only `readyToClose` opens the shop. Afterwards any phase but `closed` will
    // do, as long as the treat was bought at this very stop, so the thank-you note stays while the
    // doors close.
    const isOpen = door.phase === 'readyToClose' || (door.phase !== 'closed' && treat?.station === door.stationIndex)
    if (!isOpen || !isServiceArea(stations[door.stationIndex]) || complete || this.over || this.ending) return null
    const title = '服务区便利店'
    if (!treat) return { title, note: '请团客吃点、喝点 · 每班一次', ready: true, items: SHELF }
    const note = `本班已请团客吃过${storeItem(treat.item ?? 'snack')!.name} · 评分 +${treat.q}`
    return { title, note, ready: false, reason: '团客歇好了，关门就能出发', items: [] }
  },

  storeBuy(id: string): boolean {
    const item = storeItem(id)
    // Also keeps it to one treat a run: once `treat` is set, `storeView` answers with `ready:
    // false`, and a second purchase ends here.
    if (!item || !this.storeView()?.ready) return false
    const { run } = this
    const { minor, q, text } = item
    run.treat = { minor, q, station: run.door.stationIndex, item: id }
    // The treat must be on the run by now, because `afterErrand` writes the checkpoint.
    this.afterErrand('treat')
    this.emit('toast', `${text} · 本班评分 +${q}`, 'good')
    return true
  },

  requestVisit(): boolean {
    // Off duty, `collect` is not even called, so no photo is taken; null and a failed result both
    // end in false.
    const photo = this.over || this.ending ? null : collect(this.service)
    if (!photo?.ok) return false
    this.afterErrand('visit')
    this.emit('toast', photo.text, 'info')
    return true
  },

  afterErrand(reason: string): void {
    this.letGoOfControls(reason)
    this.checkpoint(reason)
    this.emit('phone')
  },
} satisfies BusRoom
