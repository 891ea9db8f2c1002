// The page of the settings on which the player sets how loud everything is.
import './sound-settings.css'
import { useLayoutEffect, useRef, useState } from 'preact/hooks'
import type { Act } from '../../kit/actions'
import { Button } from '../../kit/button'
import { type PointY, useDragScroll } from '../../kit/gestures/drag-scroll'
import { useDialogFocus } from '../../kit/modals/dialog-focus'
import { ModalFrame } from '../../kit/modals/modal-frame'
import { DiagPanel } from '../diag-panel'
import type { SettingsModel, VolumeChange } from '../models/settings-model'
import { MUSIC_CREDITS } from './music-credits'
import { SoundVolumes } from './sound-volumes'

/**
 * The snapshot is the only source of the volumes. Changes leave through onVolume and onAction and
 * come back as a new snapshot.
 */
interface Props {
  snapshot: SettingsModel
  pointY?: PointY
  onBack(): void
  onAction: Act
  onVolume(change: VolumeChange): void
}

const ALREADY = '当前已是默认音量'
const SILENT_SWITCH =
  '苹果设备开着静音模式时游戏没有声音，关掉静音（侧边静音键或操作按钮）再试；游戏声音不会打断你在听的音乐。'

/** A tablet of this maker calls itself a desktop computer, but has more than one touch point. */
function hasSilentSwitch(): boolean {
  const { userAgent, maxTouchPoints } = navigator
  return /iPhone|iPad|iPod/.test(userAgent) || (/Macintosh/.test(userAgent) && maxTouchPoints > 1)
}

/**
 * Mounted only while it is open, so its focus handling is active from the first render. Escape,
 * the frame's own close and the button all end in the same onClose, and the focus starts on that
 * button.
 */
function Credits({ onClose }: { onClose(): void }) {
  const frame = useRef<HTMLDivElement>(null)
  useDialogFocus(frame, { active: true, onEscape: onClose, initialFocus: '.btn.primary' })
  return (
    <ModalFrame
      title="背景音乐版权"
      titleId="music-credits"
      onClose={onClose}
      element={frame}
      actions={
        <button type="button" class="btn primary" onClick={onClose}>
          知道了
        </button>
      }
    >
      <ul class="music-credits">
        {MUSIC_CREDITS.map(({ name, place, by, licence, source, licenceUrl }) => (
          <li key={name}>
            <b>{name}</b>
            <p>{`${place} · ${by}`}</p>
            {source ? (
              <p>
                <a href={source} target="_blank" rel="noreferrer">
                  出处
                </a>{' '}
                <a href={licenceUrl} target="_blank" rel="noreferrer">
                  {licence}
                </a>
              </p>
            ) : (
              <p>{licence}</p>
            )}
          </li>
        ))}
      </ul>
      <p>录音为适应游戏压缩过。</p>
    </ModalFrame>
  )
}

export function SoundSettings({ snapshot, pointY, onBack, onAction, onVolume }: Props) {
  const { land, musicOn, soundDiag, soundOn, soundVolumeDefaults, soundVolumes, transaction } = snapshot
  const [credits, setCredits] = useState(false)
  const [hint, setHint] = useState('')
  // The volumes object last taken over from the snapshot. It is compared by identity, so a new
  // object counts as new volumes even when its numbers are equal.
  const [given, setGiven] = useState(soundVolumes)
  // Levels as the player last moved them, which may be ahead of the snapshot. A ref, so that reset
  // compares with the newest values even when no render has come since.
  const levels = useRef(soundVolumes)
  // Done while rendering, not in an effect, so that an old hint is not shown beside new volumes.
  // Afterwards given equals soundVolumes, which keeps this from looping.
  if (given !== soundVolumes) {
    setGiven(soundVolumes)
    setHint('')
    levels.current = soundVolumes
  }
  const body = useRef<HTMLDivElement>(null)
  const backButton = useRef<HTMLButtonElement>(null)
  const busy = !!transaction
  // Both off gives 音效和音乐, one off gives its own name alone, and an empty list hides the paragraph.
  const off = [!soundOn && '音效', !musicOn && '音乐'].filter(Boolean)

  useDragScroll(body, pointY)
  // Once, when the page appears: the keyboard starts at the way back, and the focus scrolls
  // nothing.
  useLayoutEffect(() => backButton.current?.focus({ preventScroll: true }), [])

  // Gets the steps of a drag as well as its committed end. Each goes into levels first, so a reset
  // right after it compares with what the player set last.
  function change(volume: VolumeChange): void {
    setHint('')
    levels.current = { ...levels.current, [volume.key]: volume.value }
    onVolume(volume)
  }

  function reset(): void {
    if (busy) return
    const channels = Object.keys(soundVolumeDefaults) as (keyof typeof soundVolumeDefaults)[]
    // When each channel is at its default, as after moving one away and back again, no action is
    // sent and only the hint answers.
    if (channels.every(key => levels.current[key] === soundVolumeDefaults[key])) {
      setHint(ALREADY)
      return
    }
    setHint('')
    onAction('sound-reset')
    // One frame later, when the action has had its turn. If the page is gone by then, the ref is
    // empty and nothing happens.
    requestAnimationFrame(() => backButton.current?.focus({ preventScroll: true }))
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: Escape belongs to the page as a whole
    <div
      class="sound-settings"
      onKeyDown={event => {
        // Escape is used up here even when it repeats, so a held key does not reach handlers
        // further out. Only the first press goes back.
        if (event.key !== 'Escape') return
        event.preventDefault()
        event.stopPropagation()
        if (!event.repeat) onBack()
      }}
    >
      <header>
        <button ref={backButton} type="button" class="btn quiet" aria-label="返回设置" onClick={onBack}>
          ‹ 设置
        </button>
        <h2>声音</h2>
        <button
          type="button"
          class="sound-switch"
          data-act="sound"
          aria-pressed={soundOn}
          disabled={busy}
          onClick={event => onAction('sound', event)}
        >
          音效 <b>{soundOn ? '开' : '关'}</b>
          <i />
        </button>
      </header>
      <div ref={body} class="sound-body">
        {soundDiag && (
          <DiagPanel
            title="声音诊断"
            note="没有声音时，截图本页反馈给我们"
            at={soundDiag.at}
            lines={soundDiag.lines}
            wide={land}
            actionLabel="刷新"
            act="sound-diag"
            onAction={onAction}
          />
        )}
        {off.length > 0 && <p>{`${off.join('和')}已关闭，开启后按以下音量播放`}</p>}
        {hasSilentSwitch() && <p>{SILENT_SWITCH}</p>}
        <SoundVolumes
          levels={soundVolumes}
          land={land}
          disabled={busy}
          soundOn={soundOn}
          musicOn={musicOn}
          onVolume={change}
        />
      </div>
      <footer>
        <Button action="sound-reset" disabled={busy} onAction={reset}>
          恢复默认
        </Button>
        <span role="status">{hint}</span>
        <button type="button" class="btn" onClick={() => setCredits(true)}>
          版权
        </button>
      </footer>
      {credits && <Credits onClose={() => setCredits(false)} />}
    </div>
  )
}
