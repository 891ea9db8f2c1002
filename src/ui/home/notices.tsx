/*
 * Turns four flags of the garage model into status lines about stored progress. The flags are
 * tested separately, so several notices can stand together, but a found save suppresses the
 * provisional one, which leaves three at most. Whatever its label says, a button sends the same
 * "save-help" action through onAction.
 */
import type { Act } from '../kit/actions'
import { Button } from '../kit/button'
import type { GarageModel } from './models/garage-model'

const TEXTS = {
  damaged: '部分存档暂时读取失败，已读回可用进度。如果进度不符，请先退出后重试。',
  found: '找到了另一份进度，两份都已保留。',
  provisional: '正在确认这台设备上的存档。本次进度单独保存，不会覆盖之前的进度。',
  missing:
    '⚠ 这台设备上存不住进度：平台存储、浏览器本地存储和 IndexedDB 都写不进去。可以正常玩，但退出后今天的成绩会丢失。',
}

interface NoticeProps {
  text: string
  label?: string
  onAction: Act
}

/**
 * Without a label no button is drawn and onAction is never called, as with the storage notice.
 */
const Notice = ({ text, label, onAction }: NoticeProps) => (
  <div class="home-notice" role="status">
    <p>{text}</p>
    {label && (
      <Button class="small" action="save-help" onAction={onAction}>
        {label}
      </Button>
    )}
  </div>
)

/** What the player should know about his progress. */
export function SaveNotices({ snapshot, onAction }: { snapshot: GarageModel; onAction: Act }) {
  const { foundProgress, noStorage, provisional, readWarning } = snapshot
  return (
    <>
      {readWarning && <Notice text={TEXTS.damaged} label="存档帮助" onAction={onAction} />}
      {foundProgress && <Notice text={TEXTS.found} label="查看并选择" onAction={onAction} />}
      {provisional && !foundProgress && <Notice text={TEXTS.provisional} label="存档帮助" onAction={onAction} />}
      {noStorage && <Notice text={TEXTS.missing} onAction={onAction} />}
    </>
  )
}
