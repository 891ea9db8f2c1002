// Tells the player whether his progress is safe, and lets him choose between copies of it: he selects one, then
// confirms, and its owner opens the page again with it.
import './save-help.css'
import { render } from 'preact'
import { useRef } from 'preact/hooks'
import type { ListedSummary, SaveHelpModel, SummaryRow } from '../../shell/save/summary'
import type { Act } from '../kit/actions'
import { Button } from '../kit/button'
import { useDialogFocus } from '../kit/dialog-focus'
import { ModalFrame } from '../kit/modal-frame'

/**
 * The owner's model together with what the view keeps for itself; open() sets the view's own
 * fields back each time.
 */
export interface SaveHelpState extends SaveHelpModel {
  /** a save or a switch is on its way */
  saving: boolean
  /** a switch has begun and is not confirmed: it can only be tried again */
  restorePending: boolean
  /** id of the selected copy */
  confirmId: string | null
  /**
   * Shown as an alert above the buttons; an empty string shows none.
   */
  error: string
}

/** What the dialog says about copies, by where they come from. */
const FOUND = {
  intro:
    '找到了另一份进度，两份都已保留。想接着玩那一份就点“恢复这份进度”；不确定时可以先继续当前进度，之后再来这里切换。',
  name: '找回的进度',
  choose: '恢复这份进度',
  chosen: '已选中这份进度。确认后重新进入游戏，当前进度也会保留，可以在这里切换回来。',
  refused: '请先回到首页，等当前保存或分享结束后再恢复。',
}
const EARLIER = {
  intro: '本机还留着最近几次进入游戏前的进度。进度不对时，可以换回其中一份；当前进度也会另存，之后能再换回来。',
  name: '之前的进度',
  choose: '换回这份进度',
  chosen: '已选中这份进度。确认后重新进入游戏，当前进度会另存一份，可以在这里再换回来。',
  refused: '请先回到首页，等当前保存或分享结束后再换回。',
}

const STEPS = [
  '看到“暂时读不到存档”时，点“重新读取”，也可以稍后重新进入游戏。若本栏显示“保存未确认”，先留在游戏里重试保存，确认成功后再退出。',
  '检查应用是否有更新、手机存储空间是否充足。不要用清除应用数据或卸载重装来尝试修复丢档。',
  '仍不正常时，反馈手机型号和系统、应用版本、退出方式、是否刚更新，以及丢失的是存款 / 车辆 / 天数还是当前订单；附上这页状态截图。',
]

/**
 * Labels serve as keys, so they must differ within one copy.
 */
function Progress({ name, rows, inUse }: { name: string; rows: SummaryRow[]; inUse: boolean }) {
  return (
    <>
      <h3 class={inUse ? 'in-use' : ''}>{name}</h3>
      <dl>
        {rows.map(([label, text]) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>{text}</dd>
          </div>
        ))}
      </dl>
    </>
  )
}

interface CopiesProps {
  state: SaveHelpState
  copies: ListedSummary[]
  texts: typeof FOUND
  numbered: boolean
  onAction: Act
}

/**
 * Marks what the player would go on with: the current progress until a copy is selected, then that
 * copy. A selection removes the choose buttons, so taking another copy needs "restore-back" first.
 */
function Copies({ state, copies, texts, numbered, onAction }: CopiesProps) {
  // `saving` disables the choose buttons outright. Without `recoveryAllowed` they are only marked
  // aria-disabled: the press still reaches act(), which answers it with an error text.
  const { confirmId, current, recoveryAllowed, saving } = state
  return (
    <>
      <p>{texts.intro}</p>
      <Progress name="当前进度" rows={current} inUse={!confirmId} />
      {copies.map(({ id, rows }, i) => (
        <section key={id}>
          <Progress name={numbered ? `${texts.name} ${i + 1}` : texts.name} rows={rows} inUse={id === confirmId} />
          {!confirmId && (
            <button
              type="button"
              class="btn"
              disabled={saving}
              aria-disabled={!recoveryAllowed || undefined}
              onClick={() => onAction(`restore:${id}`)}
            >
              {texts.choose}
            </button>
          )}
          {id === confirmId && <p>{texts.chosen}</p>}
        </section>
      ))}
      {!recoveryAllowed && <p>{texts.refused}</p>}
    </>
  )
}

/**
 * With a copy selected there are confirm, back and close, and once the switch is pending confirm
 * alone. With none selected, a save that is not loaded offers reading again, and a loaded one
 * without found copies offers saving; close stands beside both.
 */
function Actions({ state, onAction }: { state: SaveHelpState; onAction: Act }) {
  const { confirmId, error, loaded, recoveries, restorePending, saving } = state
  const found = recoveries.length > 0
  // Both flags are set while the answer is awaited, so `saving` is tested first; the retry text
  // appears once the answer is in and the switch is still pending.
  const confirmText = saving ? '正在保留并恢复…' : restorePending ? '重试确认恢复' : '保留当前进度并恢复'
  return (
    <div class="save-help-actions">
      {error && <p role="alert">{error}</p>}
      {confirmId && (
        <Button class="primary" action="restore-confirm" disabled={saving} onAction={onAction}>
          {confirmText}
        </Button>
      )}
      {confirmId && !restorePending && (
        <Button action="restore-back" onAction={onAction}>
          返回对比
        </Button>
      )}
      {!confirmId && loaded && !found && (
        <Button class="primary" action="save" disabled={saving} onAction={onAction}>
          再试一次保存
        </Button>
      )}
      {!confirmId && !loaded && (
        <Button class="primary" action="retry" onAction={onAction}>
          重新读取存档
        </Button>
      )}
      {!restorePending && (
        <Button action="close" onAction={onAction}>
          {found ? '继续当前进度' : '知道了'}
        </Button>
      )}
    </div>
  )
}

/**
 * Found copies take the place of the help steps. Earlier copies are listed below the steps and
 * always numbered, found ones only when there are several.
 */
export function SaveHelp({ snapshot: state, onAction }: { snapshot: SaveHelpState; onAction: Act }) {
  const frame = useRef<HTMLDivElement>(null)
  const { earlier, recoveries, restorePending, status } = state
  // Escape and the close button both go through act(), which ignores them while a switch is
  // pending.
  const close = () => onAction('close')
  useDialogFocus(frame, { active: true, onEscape: close, initialFocus: '.save-help-actions button' })
  return (
    <ModalFrame
      class="save-help"
      title={recoveries.length ? '查看找回的进度' : '存档帮助'}
      titleId="save-help-title"
      closeButton
      closeDisabled={restorePending}
      onClose={close}
      element={frame}
      panelTabindex={-1}
      actions={<Actions state={state} onAction={onAction} />}
    >
      {recoveries.length > 0 ? (
        <Copies state={state} copies={recoveries} texts={FOUND} numbered={recoveries.length > 1} onAction={onAction} />
      ) : (
        <>
          <p>
            <b>先别重置游戏、清除应用数据或卸载重装。</b>旧档可能还在这台设备里，这些操作可能把它删掉。
          </p>
          <ol>
            {STEPS.map(step => (
              <li key={step}>{step}</li>
            ))}
          </ol>
          {earlier.length > 0 && <Copies state={state} copies={earlier} texts={EARLIER} numbered onAction={onAction} />}
        </>
      )}
      <p class="save-help-status">
        本次存档状态：<b>{status}</b>
      </p>
      <p>自动备份也在本机。目前没有云同步或导出存档功能，已经被清除的数据不能保证找回。</p>
    </ModalFrame>
  )
}

/** What the owner of the save answers to a switch. */
interface RestoreAnswer {
  /**
   * True keeps the dialog in its saving state, with the confirm button disabled.
   */
  ok?: boolean
  /**
   * Only an explicit false ends the pending switch; when it is absent the switch counts as begun.
   */
  started?: boolean
  error?: string
}

/**
 * Weak keys let a host that is no longer used be collected along with its view.
 */
const mounted = new WeakMap<HTMLElement, ReturnType<typeof createView>>()

/**
 * @param answer gets "restore:" and a copy's id, "save", "retry", and "keep-current" when the player closed the dialog
 * after he saw found copies
 */
export function mountSaveHelp(host: HTMLElement, answer: (action: string) => unknown) {
  // A host that already has a view gets that one back, and it goes on with the `answer` of its
  // first mount.
  const view = mounted.get(host) ?? createView(host, answer)
  mounted.set(host, view)
  return view
}

/**
 * A null state means closed. Fields change through change(), which renders the whole dialog anew,
 * and presses come back from there to act().
 */
function createView(host: HTMLElement, answer: (action: string) => unknown) {
  let state: SaveHelpState | null = null
  /** names the opening: a late answer never changes a later one */
  let opening = 0

  function change(fields: Partial<SaveHelpState>): void {
    if (!state) return
    state = { ...state, ...fields }
    // The handler keeps the number of its own opening, so a press from a dialog that has since
    // been closed is dropped.
    const mine = opening
    render(<SaveHelp snapshot={state} onAction={action => mine === opening && act(action)} />, host)
  }

  function hide(): void {
    state = null
    // Makes answers still on their way stale at once, even if the dialog is not opened again.
    opening++
    render(null, host)
  }

  /** Asks the owner, and goes on with his answer unless the dialog was closed meanwhile. */
  async function ask<Answer>(action: string, failed: Answer, then: (result: Answer) => void): Promise<void> {
    // For example, a question asked in opening 1 finds 2 after a close, and its answer is dropped.
    const mine = opening
    // Stays the result when the owner throws or his promise is rejected, so `then` runs in that
    // case too.
    let result = failed
    try {
      result = (await answer(action)) as Answer
    } catch (error) {
      console.error('[save]', error)
    }
    if (mine === opening) then(result)
  }

  function confirmRestore(id: string): void {
    // Set before the owner is asked: `saving` stops a second confirm, and `restorePending` takes
    // away the ways to close or go back.
    change({ restorePending: true, saving: true, error: '' })
    const failed: RestoreAnswer = { error: '恢复尚未确认，请重试。' }
    // { ok: true } leaves the dialog saving. { started: false } clears both flags, so the player
    // can close or go back. A failed call gives an error without `started`, which leaves the retry
    // as the one way on.
    void ask(`restore:${id}`, failed, ({ ok = false, started, error = '' }) =>
      change({ saving: ok, restorePending: started !== false, error }),
    )
  }

  function close({ recoveries }: SaveHelpState): void {
    // Hidden before the owner is told, so that he can open the dialog again from within his
    // answer; open() ignores a dialog that is still open.
    hide()
    if (recoveries.length) answer('keep-current')
  }

  function act(action: string): void {
    if (!state) return
    const { confirmId, loaded, recoveryAllowed, restorePending, saving } = state
    // Tested ahead of `restorePending`, because it is the one action that a pending switch still
    // accepts.
    if (action === 'restore-confirm') {
      if (confirmId && !saving) confirmRestore(confirmId)
    } else if (restorePending) return
    else if (action === 'close') close(state)
    else if (action === 'restore-back') change({ confirmId: null })
    else if (action.startsWith('restore:')) {
      // Cuts off the prefix alone, so "restore:a:b" gives the id "a:b". Choosing also clears an
      // older error.
      const chosen = { confirmId: action.slice('restore:'.length), error: '' }
      // A refusal sets nothing but the error; no copy becomes selected.
      change(recoveryAllowed ? chosen : { error: EARLIER.refused })
    } else if (action === 'retry' && !loaded) {
      // Reading again closes the dialog first and does not wait for the answer.
      hide()
      answer('retry')
    } else if (action === 'save' && loaded && !saving) {
      // The result of the save is not looked at: success or failure, `saving` ends, and the status
      // line changes through updateSaveStatus().
      change({ saving: true })
      void ask('save', undefined, () => change({ saving: false }))
    }
  }

  return {
    isOpen: () => state !== null,
    hide,
    open(model: SaveHelpModel): void {
      // A dialog that is already open keeps its state, and the new model is ignored.
      if (state) return
      opening++
      state = { ...model, saving: false, restorePending: false, confirmId: null, error: '' }
      // Changes no field; it is here to render the state just set.
      change({})
    },
    updateSaveStatus(status: string, unsaved: boolean, cloudAllowed: boolean, recoveryAllowed: boolean): void {
      const fields = { status, unsaved, cloudAllowed, recoveryAllowed }
      // Spares a render when all four values are as before. With the dialog closed each value
      // differs from undefined, but change() then returns at once.
      const changed = Object.entries(fields).some(([name, value]) => state?.[name as keyof typeof fields] !== value)
      if (changed) change(fields)
    },
  }
}
