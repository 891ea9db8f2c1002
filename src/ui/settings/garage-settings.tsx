// The settings as an App of the home screen.
import './garage-settings.css'
import { useRef } from 'preact/hooks'
import type { Act } from '../kit/actions'
import { Button } from '../kit/button'
import type { PointY } from '../kit/gestures/drag-scroll'
import { AppSheetFrame } from '../kit/modals/app-sheet'
import { FollowAuthor } from '../kit/receipt/follow-author'
import type { SettingsModel, VolumeChange } from './models/settings-model'
import { SettingsCard } from './settings-card'
import { useSoundPage } from './sound/sound-page'
import { SoundSettings } from './sound/sound-settings'
import { SettingsVersion } from './version'

/**
 * The snapshot feeds both the settings card and the sound page, so a new one changes whichever is
 * on the screen. onVolume is used by the sound page alone; all else goes out through onAction by
 * name.
 */
interface Props {
  snapshot: SettingsModel
  pointY?: PointY
  onAction: Act
  onVolume(change: VolumeChange): void
}

export function GarageSettings({ snapshot, pointY, onAction, onVolume }: Props) {
  // The model leaves tips optional because a drive has none, hence the empty list.
  const { follow, icon, refresh, tips = [] } = snapshot
  // The same refs go to the frame, which holds the elements, and to useSoundPage, which works on
  // them.
  const panel = useRef<HTMLDivElement>(null)
  const body = useRef<HTMLDivElement>(null)
  // The body is handed over as a function, since the ref is still null while this first runs.
  // sound.open then drives three things together: the cover, the covered flag and the class of the
  // panel. SettingsCard opens the page through show, and its back button closes it through leave.
  const sound = useSoundPage(panel, () => body.current)
  return (
    <AppSheetFrame
      app="settings"
      title="设置"
      sub="音效、屏幕、方向盘、驾驶模式"
      icon={icon}
      pointY={pointY}
      refresh={refresh}
      panel={panel}
      body={body}
      covered={sound.open}
      panelClass={sound.open ? 'sound-page' : ''}
      cover={
        sound.open && (
          <SoundSettings
            snapshot={snapshot}
            pointY={pointY}
            onBack={sound.leave}
            onAction={onAction}
            onVolume={onVolume}
          />
        )
      }
      onClose={() => onAction('app-close')}
    >
      <div class="garage-settings">
        <SettingsCard snapshot={snapshot} onAction={onAction} onSoundOpen={sound.show} />
        <section class="settings-tips">
          <h2>小窍门</h2>
          {tips.map(({ label, text }) => (
            <p key={label}>
              <b>{label}</b>
              {text}
            </p>
          ))}
        </section>
        {follow && <FollowAuthor follow={follow} onAction={onAction} />}
        <Button class="red" action="reset-game" onAction={onAction}>
          重置游戏
        </Button>
        <p class="reset-note">清空所有进度，回到第一次玩的样子</p>
        <SettingsVersion />
      </div>
    </AppSheetFrame>
  )
}
