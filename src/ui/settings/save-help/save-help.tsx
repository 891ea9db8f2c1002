// Tells the player whether his progress is safe, and lets him choose between copies of it: he selects one, then
// confirms, and its owner opens the page again with it.
import './save-help.css'
import { useRef } from 'preact/hooks'
import type { ListedSummary, SaveHelpModel } from '../../../shell/save/summary'
import type { Act } from '../../kit/actions'
import { Button } from '../../kit/button'
import { useDialogFocus } from '../../kit/modals/dialog-focus'
import { ModalFrame } from '../../kit/modals/modal-frame'
import type { cloudViews } from './cloud/views'
import { Progress } from './progress'

export interface SaveHelpState extends SaveHelpModel {
  /** a save or a switch is on its way */
  saving: boolean
  /** a switch has begun and is not confirmed: it can only be tried again */
  restorePending: boolean
  /** the selected copy: its id, or "cloud:" and the id of a choice */
  confirmId: string | null
  error: string
}

export interface SaveHelpProps {
  snapshot: SaveHelpState
  onAction: Act
}

/** A channel with a cloud save brings what shows it, before any snapshot has a `cloud`. */
let Cloud: typeof cloudViews
export function addCloudViews(views: typeof cloudViews): void {
  Cloud = views
}

const isConflict = (cloud: SaveHelpState['cloud']): boolean => !!cloud && Cloud.isConflict(cloud)

/** What the dialog says about copies on this device, by where they come from. */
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

/** It clears what a page has stored once it was used for a week without the page, but not that of a page on the home screen. */
const SAFARI =
  'Safari 可能清掉连续 7 天没玩的存档：点“分享”、选“添加到主屏幕”，从那个图标进来玩就不会（那里从新的进度开始）。'

/** Other browsers on its engine give themselves other names, and a page that was opened from the home screen gives none. */
const isSafari = (): boolean => /Version\/[\d.]+ (Mobile\/\w+ )?Safari\//.test(navigator.userAgent)

/** The copy in the cloud that is selected. */
const chosenInCloud = ({ cloud, confirmId }: SaveHelpState) =>
  cloud?.choices.find(({ id }) => confirmId === `cloud:${id}`)

interface CopiesProps extends SaveHelpProps {
  copies: ListedSummary[]
  texts: typeof FOUND
  numbered: boolean
}

function Copies({ snapshot, copies, texts, numbered, onAction }: CopiesProps) {
  const { confirmId, current, recoveryAllowed, saving } = snapshot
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
              data-act={`restore:${id}`}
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

function Advice({ snapshot, onAction }: SaveHelpProps) {
  const { cloud, earlier } = snapshot
  const advice = (
    <>
      <p>
        <b>先别重置游戏、清除应用数据或卸载重装。</b>旧档可能还在这台设备里，这些操作可能把它删掉。
      </p>
      <ol>
        {STEPS.map(step => (
          <li key={step}>{step}</li>
        ))}
      </ol>
      {earlier.length > 0 && (
        <Copies snapshot={snapshot} copies={earlier} texts={EARLIER} numbered onAction={onAction} />
      )}
    </>
  )
  if (!cloud) return advice
  return (
    <details>
      <summary>存档出问题怎么办</summary>
      {advice}
    </details>
  )
}

/** The copies on this device; out of the way while the player chooses between device and cloud. */
function Local({ snapshot, onAction }: SaveHelpProps) {
  const { cloud, recoveries } = snapshot
  if ((isConflict(cloud) && !cloud?.waitLocal) || chosenInCloud(snapshot)) return null
  return (
    <>
      {cloud && <Cloud.LocalHead snapshot={snapshot} onAction={onAction} />}
      {recoveries.length > 0 ? (
        <Copies
          snapshot={snapshot}
          copies={recoveries}
          texts={FOUND}
          numbered={recoveries.length > 1}
          onAction={onAction}
        />
      ) : (
        <Advice snapshot={snapshot} onAction={onAction} />
      )}
    </>
  )
}

function Confirmation({ snapshot, onAction }: SaveHelpProps) {
  const { restorePending, saving } = snapshot
  const choice = chosenInCloud(snapshot)
  const confirm = choice ? '确认切换' : '保留当前进度并恢复'
  return (
    <>
      {choice && <Cloud.Chosen snapshot={snapshot} onAction={onAction} />}
      <Button class="primary" action="restore-confirm" disabled={saving} onAction={onAction}>
        {saving ? '正在保留并恢复…' : restorePending ? '重试确认恢复' : confirm}
      </Button>
      {!restorePending && (
        <Button action="restore-back" onAction={onAction}>
          {choice ? '返回' : '返回对比'}
        </Button>
      )}
    </>
  )
}

function Actions({ snapshot, onAction }: SaveHelpProps) {
  const { cloud, confirmId, error, loaded, recoveries, restorePending, saving, unsaved } = snapshot
  const found = recoveries.length > 0
  const later = cloud?.kind === 'conflict' && !cloud.waitLocal
  return (
    <div class="save-help-actions">
      {error && <p role="alert">{error}</p>}
      {cloud && loaded && !isConflict(cloud) && !confirmId && (
        <Cloud.SyncButton snapshot={snapshot} place="wide" onAction={onAction} />
      )}
      {confirmId && <Confirmation snapshot={snapshot} onAction={onAction} />}
      {!confirmId && loaded && !found && (!cloud || unsaved) && (
        <Button class="primary" action="save" disabled={saving} onAction={onAction}>
          再试一次保存
        </Button>
      )}
      {!confirmId && !loaded && (
        <Button class="primary" action="retry" onAction={onAction}>
          重新读取存档
        </Button>
      )}
      {!restorePending && !chosenInCloud(snapshot) && (
        <Button action="close" onAction={onAction}>
          {later ? '稍后再选' : found ? '继续当前进度' : '知道了'}
        </Button>
      )}
    </div>
  )
}

const titleOf = ({ cloud, recoveries }: SaveHelpState): string =>
  isConflict(cloud) ? '选择要继续的进度' : cloud ? '存档与云同步' : recoveries.length ? '查看找回的进度' : '存档帮助'

export function SaveHelp({ snapshot, onAction }: SaveHelpProps) {
  const frame = useRef<HTMLDivElement>(null)
  const { cloud, restorePending, status, unsaved } = snapshot
  const close = () => onAction('close')
  useDialogFocus(frame, { active: true, onEscape: close, regains: true })
  return (
    <ModalFrame
      class={`save-help ${cloud ? 'has-cloud-save' : ''} ${isConflict(cloud) ? 'cloud-save-conflict' : ''}`}
      title={titleOf(snapshot)}
      titleId="save-help-title"
      closeButton
      closeDisabled={restorePending}
      onClose={close}
      element={frame}
      panelTabindex={-1}
      actions={<Actions snapshot={snapshot} onAction={onAction} />}
    >
      {cloud && <Cloud.Card snapshot={snapshot} onAction={onAction} />}
      <Local snapshot={snapshot} onAction={onAction} />
      {cloud && <Cloud.Diagnosis snapshot={snapshot} onAction={onAction} />}
      {(!cloud || (isConflict(cloud) && unsaved)) && (
        <p class="save-help-status">
          {cloud ? '本机存档：' : '本次存档状态：'}
          <b>{status}</b>
        </p>
      )}
      {!cloud && (
        <p>
          自动备份也在本机。目前没有云同步或导出存档功能，已经被清除的数据不能保证找回。
          {isSafari() && SAFARI}
        </p>
      )}
    </ModalFrame>
  )
}
