// What the save help shows of a cloud save.
import { Button } from '../../../kit/button'
import { DiagPanel } from '../../diag-panel'
import { Progress } from '../progress'
import type { SaveHelpProps } from '../save-help'
import { choiceName, isConflict, unreadableNote } from './choices'

const PhoneIcon = () => (
  <svg viewBox="0 0 24 24" width="22" height="22" fill="currentColor" aria-hidden="true">
    <path d="M8 2h8a2 2 0 0 1 2 2v16a2 2 0 0 1-2 2H8a2 2 0 0 1-2-2V4a2 2 0 0 1 2-2zm0 3v12h8V5zm3 14v1h2v-1z" />
  </svg>
)

const CloudIcon = () => (
  <svg viewBox="0 0 24 24" width="22" height="22" fill="currentColor" aria-hidden="true">
    <path d="M7 19a5 5 0 0 1-.6-9.96A6 6 0 0 1 18 9.5 4.8 4.8 0 0 1 17.5 19z" />
  </svg>
)

interface SaveHeadProps {
  cloud?: boolean
  title: string
  note: string
  /** this is what the player goes on with */
  inUse?: boolean
}

/**
 * Heads a block with the icon of where the copy lies, the phone unless `cloud` is set; `inUse`
 * marks the title.
 */
const SaveHead = ({ cloud, title, note, inUse }: SaveHeadProps) => (
  <header class="save-head">
    {cloud ? <CloudIcon /> : <PhoneIcon />}
    <p>
      <b class={inUse ? 'in-use' : ''}>{title}</b>
      <small>{note}</small>
    </p>
  </header>
)

/**
 * Takes the place of the choices while `waitLocal` is set: a copy on this device has to be settled
 * before one in the cloud can be picked.
 */
const WAIT = '本机还找回了另一份进度。请先在下面选好本机要继续的进度，再回来选择云端进度。'
const GO_HOME = '请先回到首页，等当前保存或分享结束后再选择。'

/** The progress of this device and those in the cloud, side by side. */
function Choices({ snapshot, onAction }: SaveHelpProps) {
  // Without `cloudAllowed` the buttons are only marked aria-disabled and still send their action,
  // so the owner of the dialog's state can answer with the reason; `busy` and `saving` disable
  // them outright.
  const { cloudAllowed, confirmId, saving } = snapshot
  // Cannot be null here: CloudCard, which renders this, returns early without a cloud.
  const cloud = snapshot.cloud!
  const { account, busy, choices, waitLocal } = cloud
  // Drops a leading "当前" and a trailing "账号" from the account's name, so "当前游戏账号" becomes
  // "存在游戏云端".
  const place = `存在${account.replace(/^当前/, '').replace(/账号$/, '')}云端`
  // The device's own progress is among the choices under the id "local", so two choices mean one
  // other copy, and from three on the text speaks of several.
  const kept = choices.length > 2 ? '几份进度不会合并；没选的都存在本机' : '两份不会合并；没选的那份存在本机'
  return (
    <>
      <p>这台设备和云端的进度不一样，云同步已暂停。</p>
      <p>{waitLocal ? WAIT : `${kept}，之后可以换回。`}</p>
      {cloud.unreadable && <p>{unreadableNote(cloud.unreadable)}</p>}
      {!waitLocal &&
        choices.map(choice => {
          const { id, rows } = choice
          // Until something is selected the local progress carries the mark of being in use.
          // Afterwards it goes by `confirmId`, where the local one too has the prefix:
          // "cloud:local".
          const local = id === 'local'
          return (
            <section key={id}>
              <SaveHead
                cloud={!local}
                title={choiceName(choice, cloud)}
                note={local ? '存在这台手机里' : place}
                inUse={confirmId ? confirmId === `cloud:${id}` : local}
              />
              <Progress rows={rows} />
              {!confirmId && (
                <button
                  type="button"
                  class="btn"
                  data-act={`cloud-use:${id}`}
                  disabled={busy || saving}
                  aria-disabled={!cloudAllowed || undefined}
                  onClick={() => onAction(`cloud-use:${id}`)}
                >
                  继续这份
                </button>
              )}
            </section>
          )
        })}
      {!waitLocal && !cloudAllowed && <p>{GO_HOME}</p>}
    </>
  )
}

/**
 * Also disabled while a switch is pending, as syncing is not accepted then. `place` is the
 * button's class.
 */
const SyncButton = ({ snapshot: { cloud, restorePending }, place, onAction }: SaveHelpProps & { place: string }) => (
  <Button class={place} action="cloud-retry" disabled={cloud?.busy || restorePending} onAction={onAction}>
    {cloud?.busy ? '正在检查…' : '立即同步'}
  </Button>
)

/**
 * Renders nothing without a cloud. In a conflict, or while switching, the choices replace the
 * status; otherwise the sync button is there only once the save of this device is loaded.
 */
function CloudCard(props: SaveHelpProps) {
  const { cloud, loaded } = props.snapshot
  if (!cloud) return null
  const { account, kind, message, title } = cloud
  return (
    <section class="cloud-card" aria-label={title}>
      {isConflict(cloud) ? (
        <Choices {...props} />
      ) : (
        <>
          <SaveHead cloud title="云存档" note={`${account} · 换设备、重装时用它找回`} />
          <p>
            状态 <b class={kind === 'synced' ? 'ok' : ''}>{message}</b>
          </p>
          {cloud.unreadable && <p>{unreadableNote(cloud.unreadable)}</p>}
          <p>{`自动备份到${account}。换设备前，先确认这里显示“云端已同步”。`}</p>
          {loaded && <SyncButton {...props} place="upright" />}
        </>
      )}
    </section>
  )
}

/**
 * Takes its status from the snapshot itself, apart from the cloud's message, so the two can
 * differ.
 */
const LocalHead = ({ snapshot }: SaveHelpProps) => (
  <>
    <SaveHead title="本机存档" note="存在这台手机里 · 每次保存都先写这里" />
    <p>
      状态 <b>{snapshot.status}</b>
    </p>
  </>
)

function Chosen({ snapshot: { cloud, confirmId } }: SaveHelpProps) {
  // A copy selected from this device has no "cloud:" prefix in `confirmId`, so it matches no
  // choice and nothing is shown.
  const choice = cloud?.choices.find(({ id }) => confirmId === `cloud:${id}`)
  if (!cloud || !choice) return null
  // With two choices one other copy is kept, with more the remaining ones; the sentence has to
  // agree with that.
  const others = cloud.choices.length > 2 ? '其余几份' : '另一份'
  const verb = choice.id === 'local' ? '继续' : '切换到'
  return <p class="quiet">{`${verb}${choiceName(choice, cloud)}并重新进入，${others}另存在本机。`}</p>
}

/**
 * Needs `diag` in the cloud model. Its fields are spread before the labels and `disabled`, so
 * those given here win; its own `disabled` is therefore joined in again with `saving` and
 * `restorePending`.
 */
function Diagnosis({ snapshot: { cloud, restorePending, saving }, onAction }: SaveHelpProps) {
  if (!cloud?.diag) return null
  return (
    <DiagPanel
      title="云存档诊断"
      note="重新下载、读取并校验云档；不上传、不覆盖本机进度"
      {...cloud.diag}
      actionLabel="重新读取云档"
      busyLabel="检测中…"
      act="cloud-diag"
      disabled={saving || restorePending || cloud.diag.disabled}
      onAction={onAction}
    />
  )
}

/**
 * isConflict goes along with the views, so that whoever is handed this object can tell a conflict
 * by the same test as the card.
 */
export const cloudViews = { Card: CloudCard, Chosen, Diagnosis, LocalHead, SyncButton, isConflict }
