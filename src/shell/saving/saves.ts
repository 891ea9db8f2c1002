// Saving in place: progress, checkpoints and settings. Whatever moves money goes through a transaction instead.

import type { Shift } from '../../career/record'
import type { Game } from '../game'
import { deliveryPart, restoreDeliveryPart } from '../save/delivery-part'
import { type Inspection, inspect, raiseVersions } from '../save/rules'

export interface Saves {
  /** a save or a new game is in memory; before that nothing is written */
  loaded: boolean
  /** a trial runs on a copy of the save, and nothing of it is kept */
  onTrial: boolean
  /**
   * Takes the checkpoint and writes in the calling turn, so the caller may drop the drive right after. True once the
   * storage read the save back; never rejects. Refused while a transaction is open.
   */
  save(reset?: boolean): Promise<boolean>
  /** The same, but nobody is held up on a device that can't store anything: there the game goes on in memory. */
  saveIfPossible(): Promise<boolean>
  /** the player should know that what he sees is not what is stored */
  unsaved(): boolean
  /** the line that tells the player whether his progress is safe */
  status(): string
  /** the same with the cloud's word behind it, for the settings */
  statusWithCloud(): string
  /** calls the listener after every change of the save's state; the answer ends it */
  watch(listener: () => void): () => void
  /** tells all who watch */
  updateStatus(): void
  /** a save that was read, or written as a whole, is the live one now */
  settled(): void
  /** forgets what could be put back of the delivery career */
  forgetDelivery(): void
  /** puts a damaged delivery record back to its last written state */
  healDelivery(): Inspection & { healed?: boolean }
}

const UNCONFIRMED = '这次保存还没有确认成功，请先留在游戏里，在设置的存档一栏查看帮助'

const OPEN_TWICE = '游戏已在另一个页面打开，那边的进度更新，这个页面不再保存。\n点「重新加载」接着最新的进度玩。'

const goesOnWhereItStood = (shift: Shift | null): boolean =>
  !!shift && (shift.service === 'bus' || shift.service === 'freight' || ('taxiMap' in shift && !!shift.taxiMap))

export function createSaves(game: Game): Saves {
  const watchers = new Set<() => void>()
  /** the player knows that his last saves are not confirmed */
  let warned = false
  /** an inspector kept the last save from being written */
  let objected = false
  let deliverySaved: string | null = null

  function healDelivery(): Inspection & { healed?: boolean } {
    const found = inspect('delivery', game.data)
    if (found.ok || game.transactions.open || deliverySaved === null) return found
    console.warn(`[外卖] 数据校验没通过，退回到上次保存的外卖进度：${found.reason}`)
    restoreDeliveryPart(game.data, deliverySaved)
    if (game.delivery?.open) game.delivery.leaveLostRide()
    return { ...inspect('delivery', game.data), healed: true }
  }

  /** The drive writes where it stands into the live save. */
  function takeCheckpoint(): void {
    if (goesOnWhereItStood(game.data.shift)) game.sim?.snapshot?.()
    if (!game.delivery?.open) return
    game.delivery.snapshot(game.data)
    const { ok, reason } = healDelivery()
    if (!ok) throw new Error(reason)
  }

  function write(reset: boolean): { part: string; writing: Promise<boolean> } {
    try {
      takeCheckpoint()
      raiseVersions(game.data)
      const part = deliveryPart(game.data)
      return { part, writing: game.storage.set(JSON.stringify(game.data), reset) }
    } catch (error) {
      console.error('[save]', error)
      game.storage.lastOk = false
      return { part: '', writing: Promise.resolve(false) }
    }
  }

  const updateStatus = (): void => {
    if (game.storage.superseded) game.loop.halt(new Error('saved by another page'), 'storage', OPEN_TWICE)
    for (const tell of watchers) tell()
  }

  /** Whether every career's record may be written. The player hears once why one may not. */
  function passesInspection(): boolean {
    const found = (['freight', 'bus', 'trip'] as const).map(career => inspect(career, game.data)).find(({ ok }) => !ok)
    if (objected === !!found) return !found
    objected = !!found
    if (found) game.cockpit.toast(found.reason || UNCONFIRMED, 'bad')
    updateStatus()
    return !found
  }

  function confirm(): void {
    warned = false
    game.adBuffs.saveRecovered()
  }

  const saves: Saves = {
    loaded: false,
    onTrial: false,
    updateStatus,
    healDelivery,
    unsaved: () => objected || !game.storage.lastOk,

    save(reset = false) {
      const { storage, transactions } = game
      const refused = Promise.resolve(false)
      if (saves.onTrial || !saves.loaded || storage.restoring) return refused
      const delivery = healDelivery()
      if (transactions.open || !passesInspection()) return refused
      if (!delivery.ok) {
        storage.lastOk = false
        updateStatus()
        return refused
      }
      const { part, writing } = write(reset)
      return writing.then(confirmed => {
        updateStatus()
        if (confirmed) {
          deliverySaved = part
          confirm()
        } else if (!warned && !game.loop.halted()) {
          warned = true
          game.cockpit.toast(UNCONFIRMED, 'bad')
        }
        return confirmed
      })
    },

    saveIfPossible: async () => (await saves.save()) || game.storage.backend === 'none',

    status() {
      const { storage } = game
      if (!storage.canSave) return '读取未完成，未写入'
      if (storage.pending) return '正在保存…'
      return [
        storage.label(),
        saves.unsaved() ? '（保存未确认）' : '',
        storage.provisional ? ' · 原存档待确认' : '',
      ].join('')
    },

    statusWithCloud: () => [saves.status(), game.cloud?.entry()?.message].filter(Boolean).join(' · '),

    watch(listener) {
      watchers.add(listener)
      return () => watchers.delete(listener)
    },

    settled() {
      objected = false
      if (inspect('delivery', game.data).ok) deliverySaved = deliveryPart(game.data)
      updateStatus()
      confirm()
    },

    forgetDelivery() {
      deliverySaved = null
    },
  }
  return saves
}
