// The settings in the pause of a drive, with the ways to go on, to leave and to end the shift.
import './pause-settings.css'
import { useRef } from 'preact/hooks'
import type { Act } from '../kit/actions'
import { Button } from '../kit/button'
import { useDragScroll } from '../kit/gestures/drag-scroll'
import type { SettingsModel, VolumeChange } from './models/settings-model'
import { SaveConfirmation } from './save-confirmation'
import { SettingsCard } from './settings-card'
import { useSoundPage } from './sound/sound-page'
import { SoundSettings } from './sound/sound-settings'
import { SettingsVersion } from './version'

interface Props {
  snapshot: SettingsModel
  onAction: Act
  onVolume(change: VolumeChange): void
}

/**
 * Stands in as the button's reason when the snapshot has no `sub` text and no transaction is open.
 */
const NO_TOW = '现在不能叫拖车'

/**
 * Renders nothing when the snapshot has no tow. An open transaction disables the button without a
 * reason of its own, since SaveConfirmation then stands in the same block and tells what is
 * awaited.
 */
function Tow({ snapshot, onAction }: Omit<Props, 'onVolume'>) {
  const { tow, transaction } = snapshot
  if (!tow) return null
  const { ok, price, sub, warn } = tow
  return (
    <div class={`pause-tow ${warn ? 'warn' : ''}`}>
      <p>
        车卡住了？
        <small>{sub}</small>
      </p>
      <Button
        class="small"
        action="tow"
        disabled={!ok || !!transaction}
        why={transaction ? undefined : sub || NO_TOW}
        onAction={onAction}
      >
        {`叫拖车 ${price}`}
      </Button>
    </div>
  )
}

/**
 * Shows the sound page or the main page. The main page stays mounted and is merely hidden, so its
 * rows element and the ref to it outlive a visit to the sound page.
 */
export function PauseSettings({ snapshot, onAction, onVolume }: Props) {
  // `endLabel` has three cases: false takes the end button away, an empty or absent label gives
  // the default text, and other text is shown as it is.
  const { backCity, endDisabled, endLabel, exitLabel, resumeLabel, summary, transaction } = snapshot
  // Null until the first render is mounted, so the function given to useSoundPage reads it when
  // called and not during this render.
  const rows = useRef<HTMLDivElement>(null)
  const sound = useSoundPage(rows, () => rows.current)
  useDragScroll(rows)
  // Holds back resume, the way back and the garage during a transaction; the end button goes by
  // `endDisabled` alone.
  const busy = !!transaction
  return (
    <div class={`pause-settings ${sound.open ? 'sound-page' : ''}`}>
      {sound.open && <SoundSettings snapshot={snapshot} onBack={sound.leave} onAction={onAction} onVolume={onVolume} />}
      <div class="pause-main" hidden={sound.open}>
        <div ref={rows} class="pause-rows">
          <header>
            <h1>设置</h1>
            {summary && <p>{summary}</p>}
          </header>
          <div class="pause-ways">
            {transaction && <SaveConfirmation snapshot={transaction} onRetry={() => onAction('retry')} />}
            <Button class="primary" action="resume" disabled={busy} onAction={onAction}>
              {resumeLabel || '继续开车'}
            </Button>
            <Tow snapshot={snapshot} onAction={onAction} />
            {backCity && (
              <Button action="trip-back" disabled={busy} onAction={onAction}>
                {backCity}
              </Button>
            )}
          </div>
          <SettingsCard snapshot={snapshot} onAction={onAction} onSoundOpen={sound.show} />
          <SettingsVersion />
        </div>
        <div class="pause-ways pause-exits">
          <Button action="garage" disabled={busy} onAction={onAction}>
            {exitLabel || '回车库（保存进度，下次接着跑）'}
          </Button>
          {endLabel !== false && (
            <Button class="red" action="end" disabled={endDisabled} onAction={onAction}>
              {endLabel || '提前收车结算'}
            </Button>
          )}
        </div>
      </div>
    </div>
  )
}
