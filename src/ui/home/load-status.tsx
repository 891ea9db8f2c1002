// In place of the game: the save is being read, or it could not be.
import '../kit/card.css'
import './load-status.css'
import type { ComponentChildren } from 'preact'
import { useState } from 'preact/hooks'
import type { LoadFailure, LoadStatus as Status } from '../../shell/start/load'
import type { Act } from '../kit/actions'
import { Button, SaveHelpButton } from '../kit/button'
import { SettingsVersion } from '../settings/version'

const NEWER = '这份进度是在更新的游戏版本里保存的。更新到最新版本后就能接着玩，进度不会丢失。'
const STARTUP = '存档读取步骤已完成，但后续启动遇到了问题。请先重试，仍未恢复时可展开下方详情反馈。'
const NO_ANSWER =
  '存储暂时没有响应，旧进度不会被覆盖。请稍后重新读取，或退出后重新进入游戏；不要清除应用数据或卸载重装。'
const UNREADABLE = '可能是存储暂时不可用，或存档读取不完整。请先重试；不要重置游戏、清除应用数据或卸载重装。'

/**
 * startup is asked first and hides kind. A kind other than 'read', such as 'damaged', gets the
 * text for unreadable saves. A newer save never comes here, because LoadStatus answers it earlier.
 */
const explain = ({ startup, kind }: LoadFailure): string =>
  startup ? STARTUP : kind === 'read' ? NO_ANSWER : UNREADABLE

const Page = ({ title, sub, children }: { title: string; sub?: string; children?: ComponentChildren }) => (
  <div class="load-status" role="status">
    <h1>{title}</h1>
    {sub && <p>{sub}</p>}
    {children}
  </div>
)

/**
 * Labels serve as keys, so they have to differ. The length counts UTF-16 units: the gallery's
 * cut-off text is headed with 26. An empty text gets a placeholder, or its box would look blank.
 */
function DamagedTexts({ saves }: { saves: Status['invalidSaves'] }) {
  const [open, setOpen] = useState(false)
  return (
    <>
      <button type="button" class="btn quiet" aria-expanded={open} onClick={() => setOpen(!open)}>
        {open ? '收起出错原文' : '查看出错原文'}
      </button>
      {open &&
        saves.map(({ label, raw }) => (
          <section key={label}>
            <h2>{`${label} · ${raw.length} 字符`}</h2>
            <pre>{raw || '（空字符串，0 字符）'}</pre>
          </section>
        ))}
    </>
  )
}

/**
 * The order of the checks decides the page: waiting, then a newer save, then the other failures.
 */
export function LoadStatus({ snapshot, onAction }: { snapshot: Status; onAction: Act }) {
  const { waiting, failure, diagnostics, invalidSaves, actions } = snapshot
  // Waiting wins over a failure that is still set, so a retry shows the reading page. Below this
  // line failure is not null.
  if (waiting || !failure) return <Page title="正在读取存档…" />
  const retry = (label: string) => (
    <Button class="primary" action="save-retry" onAction={onAction}>
      {label}
    </Button>
  )
  // Offers no reset even if actions lists one, as the progress is intact and needs only a newer
  // game.
  if (failure.newer) {
    return (
      <Page title="需要更新游戏" sub="你的进度都还在">
        <p class="card">{NEWER}</p>
        {retry('重新检查')}
        <SettingsVersion />
      </Page>
    )
  }
  // Reset appears only when the snapshot allows it. With empty diagnostics the whole details block
  // goes, stage and message included.
  return (
    <Page title={failure.startup ? '游戏启动未完成' : '暂时读不到存档'} sub="本次没有用新进度覆盖旧档">
      <p class="card">{explain(failure)}</p>
      {retry(failure.startup ? '重新尝试' : '重新读取')}
      <SaveHelpButton onAction={onAction} />
      {actions.includes('reset-game') && (
        <Button class="red" action="reset-game" onAction={onAction}>
          清空旧进度，重新开始
        </Button>
      )}
      {diagnostics && (
        <details>
          <summary>查看问题详情</summary>
          <p>反馈时请附上版本号和以下详情。</p>
          <pre>{`${failure.stage}：${failure.message}\n${diagnostics}`}</pre>
        </details>
      )}
      {invalidSaves.length > 0 && <DamagedTexts saves={invalidSaves} />}
      <SettingsVersion />
    </Page>
  )
}
