// Whatever moves money or must not happen twice: the change is made once, on a copy of the save; the copy is written
// until the storage has read it back, and only then becomes the live save. A retry writes the same text again.

import type { Career, Save, TaxiShift, TripShift } from '../../career/record'
import { isEnergyLost } from '../../energy/records'
import { errorText, inspect as inspectEstate } from '../../family/home/estate'
import { goalChange } from '../../family/home/retired-goal'
import { ROAD_LOST } from '../../freight/inspect/save'
import { busError } from '../../ui/error-text'
import type { Clock } from '../clock'
import type { Game } from '../game'
import type { Page } from '../page'
import { parseSave } from '../save/parse'
import { type Inspection, inspect, raiseVersions, type ServiceCareer, saveRules } from '../save/rules'
import { showTransaction } from './transaction-view'

export type TransactionScope = ServiceCareer | 'taxi' | 'home' | 'assist' | 'titles' | 'navigation'

export interface SaveTransaction {
  readonly scope: TransactionScope
  readonly kind: string
  /** what the screens show for the pending write */
  readonly label: string
  /** the save with the change applied; becomes the live save when the write is confirmed, unchanged until then */
  readonly candidate: Save
  /** the text of the candidate: every attempt writes exactly this */
  readonly raw: string
  readonly receipt: unknown
  /** a bus run begun from the home screen */
  readonly homeStart: boolean
  readonly view: '' | 'shop' | 'garage'
  /** the save that a repair replaces, to be kept beside it */
  readonly replaced: { text: string; id: string } | null
  busy: boolean
  /** empty, or why the last attempt is not confirmed */
  error: string
}

export interface Transactions {
  /** the one open transaction of the game */
  readonly open: SaveTransaction | null
  /**
   * @param mutation changes the candidate in place; called at most once. A settlement returns its receipt, a change of
   * the home its answer
   * @param after runs once the change is committed, with the receipt if there is one
   */
  begin<Receipt = unknown>(
    scope: TransactionScope,
    kind: string,
    label: string,
    mutation: (candidate: Save) => unknown,
    after?: (receipt: Receipt) => void,
    view?: 'shop' | 'garage',
  ): Promise<boolean>
  /** Writes the same text again. */
  retry(): Promise<boolean>
  /** Shows the open one on its screen. */
  redraw(): void
  /** Ends a freight run whose road is lost. True when a transaction is open now: `after` follows it. */
  recoverFreight(after: () => void): boolean
}

const ON_TRIAL = '在路上试开中，不保存进度'
const SHARING = '分享正在处理，请稍后再布置'
const SAVE_FIRST = '请先确认当前进度保存成功，再进行购买'
const UNSOUND = '这次改动没有通过存档校验，原档已保留'
const UNCONFIRMED = '保存尚未确认，请重试同一笔。确认前不会再次扣款或开启下一班。'

const SILENT_ATTEMPTS = 3
const RETRY_STEP = 400

type Fields = Record<string, unknown>

interface OpenTransaction extends SaveTransaction {
  readonly after?: (receipt: never) => void
  /** sends a settlement to the leaderboard */
  readonly submit?: () => void
  /** of a freight repair, as long as they fail */
  attempts: number
}

interface HomeAnswer {
  ok?: boolean
  changed?: boolean
  receipt?: unknown
}

/** A run that can't go on is ended; what it was stays beside the save. */
type Repair = 'freight' | 'trip' | 'energy' | null

function repairOf(scope: TransactionScope, kind: string, save: Save): Repair {
  if ((scope === 'taxi' || scope === 'trip') && kind === 'settle' && isEnergyLost(save)) return 'energy'
  if (kind !== 'recover') return null
  if (scope === 'freight' && inspect('freight', save).code === ROAD_LOST) return 'freight'
  return scope === 'trip' && saveRules.trip.recoverable(save) ? 'trip' : null
}

/** The end of a run: its checkpoint is written already, so nothing may hold it up. */
const isSettlement = (scope: TransactionScope, kind: string, repair: Repair): boolean =>
  scope === 'delivery' || repair === 'trip' || (kind === 'settle' && ['taxi', 'bus', 'freight', 'trip'].includes(scope))

function insist(found: Inspection, message = `${found.reason}，原档已保留`): void {
  if (!found.ok) throw new Error(message)
}

/** The player returns to the home of the career that he settled. */
function chooseHome(candidate: Save, scope: TransactionScope): void {
  if (scope === 'taxi' || scope === 'bus' || scope === 'freight') candidate.career.homeApp = scope
  if (scope === 'trip') candidate.career.homeApp = 'taxi'
}

/** Receipts of buses and trucks have a field for a weekly goal of the home, which no home has any more. */
function finishReceipt({ career }: Save, scope: TransactionScope, receipt: Fields): void {
  if (scope !== 'bus' && scope !== 'freight') return
  receipt.homeGoalChange = goalChange()
  const last = career[scope]?.lastReceipt as Fields | null | undefined
  if (last) last.homeGoalChange = goalChange()
}

function checkCandidate(candidate: Save, repair: Repair): void {
  insist(inspect('delivery', candidate))
  if (repair === 'freight') {
    insist({ ok: inspect('freight', candidate).ok && !candidate.shift }, '免损结束校验未通过，原档已保留')
  }
  if (repair === 'trip') insist(inspect('trip', candidate), '旅程修复校验未通过，原档已保留')
  try {
    parseSave(JSON.stringify(candidate))
  } catch (cause) {
    throw new Error(UNSOUND, { cause })
  }
}

/** Makes the change, and leaves the candidate as it will be stored. */
function apply(
  candidate: Save,
  scope: TransactionScope,
  kind: string,
  repair: Repair,
  mutation: (candidate: Save) => unknown,
): unknown {
  if (kind === 'settle') chooseHome(candidate, scope)
  // The shift ends with what its own sums hold.
  if (repair === 'energy') delete (candidate.shift as TaxiShift | TripShift).energy
  const result = mutation(candidate)
  raiseVersions(candidate)
  checkCandidate(candidate, repair)
  if (kind === 'settle' && result) finishReceipt(candidate, scope, result as Fields)
  return result
}

const receiptOf = (scope: TransactionScope, kind: string, result: unknown, { bus }: Career): unknown => {
  if (scope === 'home') return (result as HomeAnswer).receipt ?? null
  if (kind === 'settle') return result ?? null
  return scope === 'bus' && kind === 'ack' ? (bus?.lastReceipt ?? null) : null
}

export function createTransactions(game: Game, clock: Clock, page: Page): Transactions {
  let open: OpenTransaction | null = null

  /** Without any storage the game goes on all the same, for as long as the page lives. */
  const inMemory = (): boolean => game.storage.backend === 'none'

  function show(transaction: SaveTransaction): void {
    try {
      showTransaction(game, transaction)
    } catch (error) {
      // A screen that fails must not keep the write from going on.
      console.error('[save]', error)
    }
  }

  /** Why a change may not begin: a text for the player, or nothing to say. */
  function refusal(scope: TransactionScope, kind: string, repair: Repair): string | null {
    const { data, saves, storage, share } = game
    const sound =
      inspect('bus', data).ok &&
      (repair === 'freight' || inspect('freight', data).ok) &&
      (repair === 'trip' || inspect('trip', data).ok) &&
      inspect('delivery', data).ok &&
      inspectEstate(data.career).ok
    if (open || !saves.loaded || storage.restoring || !sound) return ''
    if (isSettlement(scope, kind, repair)) return null
    if (!share?.inFlight && !storage.pending && (storage.lastOk || inMemory())) return null
    if (repair) return ''
    return share?.inFlight ? SHARING : SAVE_FIRST
  }

  /** The drive goes on with the records that were just confirmed: the old ones are no longer saved. */
  function leadDrive({ career, shift }: Save): void {
    const { demo, sim } = game
    if (demo) demo.career = career
    if (!sim || !shift || shift.kind === 'delivery') return
    sim.career = career
    sim.shift = shift
    if (sim.energy) sim.energy = shift.energy ?? null
  }

  function commit({ candidate, receipt, after, submit }: OpenTransaction): boolean {
    // From the end of his first shift on, a player has something to lose.
    if (game.data.shift && !candidate.shift) page.keepStorage()
    game.data = candidate
    open = null
    leadDrive(candidate)
    game.saves.settled()
    submit?.()
    after?.(receipt as never)
    game.family.bookDeferredGift?.()
    return true
  }

  function fail(transaction: OpenTransaction): boolean | Promise<boolean> {
    transaction.attempts++
    if (transaction.scope === 'freight' && transaction.replaced && transaction.attempts < SILENT_ATTEMPTS) {
      transaction.busy = true
      return new Promise(resolve => {
        clock.after(transaction.attempts * RETRY_STEP, () => {
          if (open !== transaction) return resolve(false)
          transaction.busy = false
          resolve(attempt())
        })
      })
    }
    transaction.error = UNCONFIRMED
    show(transaction)
    return false
  }

  async function write({ raw, replaced }: SaveTransaction): Promise<boolean> {
    try {
      return await (replaced ? game.storage.setRetaining(raw, replaced.text, replaced.id) : game.storage.set(raw))
    } catch (error) {
      console.error('[save]', error)
      return false
    }
  }

  /** @param pressed by the player, who has had time to put a storage right */
  async function attempt(pressed = false): Promise<boolean> {
    const transaction = open
    if (!transaction || transaction.busy) return false
    transaction.busy = true
    transaction.error = ''
    show(transaction)
    if (pressed) await game.storage.reopen()
    const confirmed = (await write(transaction)) || inMemory()
    if (open !== transaction) return false
    transaction.busy = false
    return confirmed ? commit(transaction) : fail(transaction)
  }

  /** An id for the save that a repair replaces. */
  function replacedId(repair: Repair): string {
    const run = (game.data.shift as { freight?: { seq?: number } } | null)?.freight
    const time = clock.now().toString(36)
    return repair === 'freight' ? `freight-${run?.seq}-${time}` : `${repair}-${time}`
  }

  /** A change of the home may be refused, or change nothing: the player is told, and nothing is written. */
  function hasChangedHome(answer?: HomeAnswer): boolean {
    if (!answer?.ok) game.cockpit.toast(errorText(answer), 'info')
    if (answer?.ok && answer.changed) return true
    game.family.render?.()
    return false
  }

  const begin: Transactions['begin'] = async (scope, kind, label, mutation, after, view) => {
    const { cockpit, home, saves } = game
    if (saves.onTrial) {
      cockpit.toast(ON_TRIAL, 'info')
      return false
    }
    if (saves.healDelivery().healed && scope === 'delivery') return false
    const repair = repairOf(scope, kind, game.data)
    const refused = refusal(scope, kind, repair)
    if (refused !== null) {
      if (refused) cockpit.toast(refused, 'info')
      return false
    }

    const before = JSON.stringify(game.data)
    const candidate = JSON.parse(before) as Save
    let result: unknown
    try {
      result = apply(candidate, scope, kind, repair, mutation)
    } catch (error) {
      cockpit.toast(busError(error), 'bad')
      return false
    }
    const answer = result as HomeAnswer | undefined
    if (scope === 'home' && !hasChangedHome(answer)) return !!answer?.ok
    const submit = kind === 'settle' && result ? game.cityKing?.count(scope, result, candidate.career) : undefined

    open = {
      scope,
      kind,
      label,
      candidate,
      raw: JSON.stringify(candidate),
      receipt: receiptOf(scope, kind, result, candidate.career),
      homeStart: scope === 'bus' && kind === 'start' && game.mode === 'garage',
      view: view ?? '',
      replaced: repair && { text: before, id: replacedId(repair) },
      busy: false,
      error: '',
      after,
      submit,
      attempts: 0,
    }
    if (scope === 'navigation') home.closeSheet(kind === 'install')
    return attempt()
  }

  return {
    get open() {
      return open
    },
    begin,
    retry: () => attempt(true),
    redraw: () => open && show(open),

    recoverFreight(after) {
      if (!game.saves.loaded || open || inspect('freight', game.data).code !== ROAD_LOST) return false
      void begin('freight', 'recover', '货运状态', saveRules.freight.endUnrecoverable, () => {
        game.sim = null
        after()
      })
      return open !== null
    },
  }
}
