// Between a cloud save and the player: the wait at the start, the word about a conflict, and his choice in the save help.
import { cockpitLayout } from '../../ui/cockpit/layout-record'
import { environment } from '../../ui/settings/models/environment'
import { isConflict } from '../../ui/settings/save-help/cloud/choices'
import { cloudViews } from '../../ui/settings/save-help/cloud/views'
import { addCloudViews } from '../../ui/settings/save-help/save-help'
import type { Game } from '../game'
import type { Page } from '../page'
import { parseSave } from '../save/parse'
import { recoverySummary, type SummaryRow } from '../save/summary'
import type { RestoreAnswer } from '../saving/save-help'
import { stampIn } from '../storage/other-page'
import type { Cloud, CloudChoice, CloudSave, CloudState } from './cloud-save'
import { cloudDiagnostics, stamp } from './diagnosis'

/** Where the device keeps the conflict that the player has put off. */
const LATER = 'quarvex/cloud-later-v1'
const CHOOSE = 'restore:cloud:'
const SKIP = '先开始游戏（读到云存档后可以再选）'
const DIFFERENT = '发现不同存档，云同步已暂停，回到首页可以选择继续哪一份'
const GO_HOME = '请先回到首页，等本机保存完成后再选择。'
const UNSAVED = '当前进度还没保存成功，请稍后再选择。'
const MOST_SUMMARIES = 8

/**
 * Names the cloud's copies by id and write, sorted so that their order doesn't count: b:2 and a:1
 * give "a:1,b:2". The local copy is left out, so playing on doesn't make a conflict that was put
 * off look new.
 */
const conflictKey = ({ choices }: CloudState): string =>
  choices
    .filter(({ id }) => id !== 'local')
    .map(({ id, write }) => `${id}:${write}`)
    .sort()
    .join()

/**
 * Cloud changes arrive through onChange and end in announce, which raises due; prompt uses it up
 * once the home screen is free. started holds announcements back until the first screen stands,
 * and announced keeps one conflict from being told twice.
 */
export function createCloud(game: Game, cloud: CloudSave, page: Page): Cloud {
  const summaries = new Map<string, SummaryRow[]>()
  let started = false
  let announced = false
  /** the save help is to open at the next chance */
  let due = false
  /** the home screen shows the red dot */
  let dot = false

  const isWriting = (): boolean => !!game.transactions.open || game.storage.pending || game.storage.restoring
  const atHome = (): boolean => game.mode === 'garage' && !game.firstScreen.picking && !game.home.sheetOpen()

  function rowsOf({ raw, data }: CloudChoice): SummaryRow[] {
    if (!summaries.has(raw)) {
      // The key is the whole save text, so a changed copy gets a new summary. At eight entries all
      // are dropped, which costs only the work of making them again.
      if (summaries.size >= MOST_SUMMARIES) summaries.clear()
      summaries.set(raw, recoverySummary(data, stampIn(raw)))
    }
    return summaries.get(raw)!
  }

  function diagnose({ trace, busy }: CloudState) {
    const { runtime, diagnostics } = game.channel
    if (!runtime.capabilities.cloudDiagnostics || !trace) return null
    const device = { kernel: environment(globalThis.navigator?.userAgent ?? ''), host: diagnostics?.hostInfo() ?? '' }
    const lines = cloudDiagnostics(trace, busy, device)
    return { at: trace.at ? stamp(trace.at) : '', busy, wide: cockpitLayout.land, disabled: isWriting(), lines }
  }

  // Opens the save help only if a conflict is due and nothing else claims the home screen. A false
  // answer leaves due as it was, so a later call can still succeed.
  function prompt(): boolean {
    const { home, preparation, saveHelp, saves } = game
    const isFree = saves.loaded && atHome() && saveHelp.mayChoose() && !preparation.pending
    if (!due || !isFree || saveHelp.isOpen() || home.asking()) return false
    due = false
    saveHelp.open()
    return true
  }

  function announce(): void {
    const state = cloud.snapshot()
    // Once the conflict is over both flags fall, so the next one is announced afresh.
    if (!isConflict(state)) announced = due = false
    if (state.kind !== 'conflict' || !started || announced) return
    announced = true
    // Put off means these very copies: a new write in the cloud changes the key, and the player is
    // asked again.
    if (game.channel.storage.get(LATER) === conflictKey(state)) return
    due = true
    if (!prompt()) game.cockpit.toast(DIFFERENT, 'bad')
  }

  cloud.onChange = () => {
    game.saves.updateStatus()
    // The home screen is drawn anew only when the dot flips, not at each report of the sync.
    if (dot !== isConflict(cloud.snapshot())) {
      dot = !dot
      if (started && atHome() && !game.transactions.open) game.home.render()
    }
    announce()
  }

  async function choose(id: string, write?: string): Promise<RestoreAnswer> {
    const { saveHelp, saves, storage } = game
    // A switch that has begun may only be tried again as it is.
    if (!storage.restoring) {
      if (!saveHelp.mayChoose() || storage.pending) return { started: false, error: GO_HOME }
      // The progress in memory must be on the device before the switch, or the reload below could
      // lose it.
      if (!(await saves.save())) return { started: false, error: UNSAVED }
    }
    // A choice that failed may have begun the switch already; started passes that on.
    if (!(await cloud.choose(id, write))) return { started: storage.restoring, error: cloud.snapshot().message }
    page.reload()
    return { ok: true }
  }

  addCloudViews(cloudViews)
  return {
    prompt,

    async prepare(result) {
      const { boot, storage } = game
      // A conflict found while preparing stays quiet until started() calls announce.
      started = false
      boot.stage('读取云存档')
      try {
        return await cloud.prepare(result, {
          parse: parseSave,
          storage,
          waiting({ found, slow, skip }) {
            boot.stage(found ? '下载云存档' : '读取云存档（较慢）')
            if (slow) boot.action(SKIP, skip)
          },
        })
      } finally {
        // Runs on failure too, so that the skip button doesn't outlive the wait.
        boot.action(null)
      }
    },

    started(result) {
      started = true
      if (result.status === 'loaded' && result.source === 'cloud')
        game.cockpit.toast(`已从 ${cloud.title} 恢复进度`, 'good')
      announce()
    },

    entry() {
      const state = cloud.snapshot()
      const { kind, message } = state
      return kind === 'idle' ? null : { title: cloud.title, message, ok: kind === 'synced', pending: isConflict(state) }
    },

    view() {
      const state = cloud.snapshot()
      const { kind, message, busy, unreadable } = state
      if (kind === 'idle') return null
      const { title, account } = cloud
      const waitLocal = kind === 'conflict' && game.storage.unseen() > 0
      const choices = state.choices.map(choice => {
        const { id, write, label } = choice
        return { id, write, label, rows: rowsOf(choice) }
      })
      return { kind, message, busy, title, account, unreadable, diag: diagnose(state), waitLocal, choices }
    },

    answer(action, write) {
      const state = cloud.snapshot()
      if (action.startsWith(CHOOSE)) return choose(action.slice(CHOOSE.length), write)
      if (action === 'cloud-retry') return cloud.sync()
      // Null still marks the answer as the cloud's, where undefined would say that it is not.
      if (action === 'cloud-diag') return isWriting() ? null : cloud.probe()
      if (state.kind !== 'conflict') return undefined
      // The copies on this device are settled: the cloud's turn has come.
      if (action === 'keep-current') due = true
      if (action === 'cloud-later') {
        // With due down and the key stored, announce passes over this conflict, after a reload
        // too.
        due = false
        game.channel.storage.set(LATER, conflictKey(state))
      }
      return undefined
    },
  }
}
