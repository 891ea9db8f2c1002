// Keeps the save help's own progress between the updates of its owner: what is selected, awaited, or went wrong.
import { render } from 'preact'
import type { SaveHelpModel } from '../../../shell/save/summary'
import { splitAction } from '../../kit/actions'
import type { CloudSaveModel } from '../models/cloud-save'
import { SaveHelp, type SaveHelpState } from './save-help'

/** What the owner of the save answers to a switch. */
interface RestoreAnswer {
  ok?: boolean
  started?: boolean
  error?: string
}

type Owner = (action: string, write?: string) => unknown

const GO_HOME = '请先回到首页，等当前保存或分享结束后再'
const NEWER = '云端进度有更新，请重新选择'
const UNCONFIRMED: RestoreAnswer = { error: '恢复尚未确认，请重试。' }

const mounted = new WeakMap<HTMLElement, ReturnType<typeof createView>>()

/**
 * @param owner gets "restore:" and a copy's id, "save", "retry", "cloud-retry" and "cloud-diag"; "keep-current" when the
 * player closed the dialog after he saw found copies, and "cloud-later" when he left the choice in the cloud open
 */
export function mountSaveHelp(host: HTMLElement, owner: Owner) {
  const view = mounted.get(host) ?? createView(host, owner)
  mounted.set(host, view)
  return view
}

function createView(host: HTMLElement, owner: Owner) {
  let state: SaveHelpState | null = null
  /** names the opening: a late answer never changes a later one */
  let opening = 0
  /** the player had found copies before his eyes */
  let sawFound = false
  /** version of the selected copy in the cloud */
  let write: string | undefined
  let destroyed = false

  function change(fields: Partial<SaveHelpState>): void {
    if (!state) return
    state = { ...state, ...fields }
    const { cloud, confirmId, recoveries } = state
    const local = (cloud?.kind !== 'conflict' || cloud.waitLocal) && !confirmId?.startsWith('cloud:')
    sawFound ||= recoveries.length > 0 && local
    const mine = opening
    render(<SaveHelp snapshot={state} onAction={action => mine === opening && act(action)} />, host)
  }

  function hide(): void {
    state = null
    opening++
    render(null, host)
  }

  /** Asks the owner, and goes on with his answer unless the dialog was closed meanwhile. */
  async function ask<Answer>(question: () => unknown, failed: Answer, then: (result: Answer) => void): Promise<void> {
    const mine = opening
    let result = failed
    try {
      result = (await question()) as Answer
    } catch (error) {
      console.error('[save]', error)
    }
    if (mine === opening) then(result)
  }

  function confirmRestore(id: string): void {
    change({ restorePending: true, saving: true, error: '' })
    void ask(
      () => owner(`restore:${id}`, write),
      UNCONFIRMED,
      ({ ok = false, started, error = '' }) => change({ saving: ok, restorePending: started !== false, error }),
    )
  }

  function close({ cloud, recoveries }: SaveHelpState): void {
    const kept = recoveries.length > 0 && sawFound
    hide()
    if (kept) owner('keep-current')
    if (cloud?.kind === 'conflict' && !cloud.waitLocal) owner('cloud-later')
  }

  function selectInCloud(id: string, { cloud, cloudAllowed }: SaveHelpState): void {
    const choice = cloud?.choices.find(choice => choice.id === id)
    if (!cloud || !choice) return
    if (!cloudAllowed) change({ error: `${GO_HOME}选择。` })
    else if (!cloud.busy && !cloud.waitLocal) {
      write = choice.write
      change({ confirmId: `cloud:${id}`, error: '' })
    }
  }

  function select(id: string, { earlier, recoveries, recoveryAllowed }: SaveHelpState): void {
    if (![...recoveries, ...earlier].some(copy => copy.id === id)) return
    write = undefined
    change(recoveryAllowed ? { confirmId: id, error: '' } : { error: `${GO_HOME}换回。` })
  }

  /** None of these while a copy is being put in place. */
  const acts: Record<string, (shown: SaveHelpState, id: string) => void> = {
    close,
    restore: (shown, id) => select(id, shown),
    'restore-back': () => change({ confirmId: null }),
    'cloud-use': (shown, id) => selectInCloud(id, shown),
    'cloud-retry'({ cloud }) {
      if (cloud && !cloud.busy) owner('cloud-retry')
    },
    'cloud-diag'({ cloud, saving }) {
      if (cloud?.diag && !cloud.diag.disabled && !cloud.busy && !saving) owner('cloud-diag')
    },
    retry({ loaded }) {
      if (loaded) return
      hide()
      owner('retry')
    },
    save({ loaded, saving }) {
      if (!loaded || saving) return
      change({ saving: true })
      void ask(
        () => owner('save'),
        undefined,
        () => change({ saving: false }),
      )
    },
  }

  function act(action: string): void {
    if (!state) return
    const { confirmId, restorePending, saving } = state
    const [verb, id] = splitAction(action)
    if (verb === 'restore-confirm') {
      if (confirmId && !saving) confirmRestore(confirmId)
    } else if (!restorePending && Object.hasOwn(acts, verb)) acts[verb](state, id)
  }

  return {
    isOpen: () => state !== null,
    hide,
    open(model: SaveHelpModel): void {
      if (state || destroyed) return
      opening++
      sawFound = false
      state = { ...model, saving: false, restorePending: false, confirmId: null, error: '' }
      change({})
    },

    /** Comes with every change in the cloud. A selected copy that is another one now has to be chosen anew. */
    updateCloud(cloud: CloudSaveModel | null): void {
      if (!state || JSON.stringify(cloud) === JSON.stringify(state.cloud)) return
      const { confirmId, restorePending } = state
      const chosen = confirmId?.startsWith('cloud:') && confirmId.slice('cloud:'.length)
      const stale = chosen && !cloud?.choices.some(choice => choice.id === chosen && choice.write === write)
      change({ cloud, ...(stale && !restorePending && { confirmId: null, error: NEWER }) })
    },

    updateSaveStatus(status: string, unsaved = false, cloudAllowed?: boolean, recoveryAllowed?: boolean): void {
      if (!state) return
      const fields = {
        status,
        unsaved,
        cloudAllowed: cloudAllowed ?? state.cloudAllowed,
        recoveryAllowed: recoveryAllowed ?? state.recoveryAllowed,
      }
      const now = state
      if (Object.entries(fields).some(([name, value]) => now[name as keyof typeof fields] !== value)) change(fields)
    },

    destroy(): void {
      if (destroyed) return
      hide()
      destroyed = true
      mounted.delete(host)
    },
  }
}
