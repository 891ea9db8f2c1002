// The settings behind both menus: at home and in the pause of a drive.
import { normalizeVolumes } from '../../cabin/volumes'
import { clamp } from '../../core/math'
import type { Game, PausePanel } from '../../shell/game'
import { UI_SIZES, type UiSize } from '../cockpit/geometry/ui-scale'
import { cockpitLayout } from '../cockpit/layout-record'
import { splitAction } from '../kit/actions'
import { type ClientPoint, pagePointY } from '../kit/gestures/rotation'
import { energyRow } from './models/energy-row'
import { canAutoBlink, hasKingFx, projectSettings } from './models/settings'
import type { VolumeChange } from './models/settings-model'
import { soundDiagnosis } from './models/sound-diagnosis'
import type { SettingsOptions, SettingsView } from './mount'
import { createPauseActions } from './pause-actions'
import { towRow } from './tow-row'

export interface Settings {
  /** as an App of the home screen */
  showAtHome(): void
  /**
   * Hides the view at home only, and does nothing if that was never opened.
   */
  hide(): void
  /** Changes one setting and saves. False: that is no setting, can't be changed now, or the player is asked first. */
  apply(action: string): boolean
  /** @param view shows the volumes */
  setVolume(change: VolumeChange, view: Pick<SettingsView, 'updateSoundVolumes'>): void
  pausePanel: PausePanel
}

/** ms after the last move of a slider */
const SAVE_VOLUME = 250

/** @param mount called at the first opening of each menu */
export function createSettings(
  game: Game,
  mount: (place: 'home' | 'pause', options: SettingsOptions) => SettingsView,
): Settings {
  // Views are kept after their first opening. An empty record also tells `make` that nobody
  // watches the saves yet.
  const views: Partial<Record<'home' | 'pause', SettingsView>> = {}
  let cancelSave: (() => void) | undefined
  const pauseAct = createPauseActions(game)

  // Read afresh at each use: a career kept in a variable would still be the old one after
  // `game.data` is replaced.
  const career = () => game.data.career
  const inDrive = (): boolean => game.mode === 'drive'
  /** How he drives: home may lie otherwise, as he holds his phone. */
  const drivesIn = () => ((inDrive() ? cockpitLayout : career()).land ? 'L' : 'P')

  function diagnoseSound() {
    const { channel, sound } = game
    // Only an explicit false turns the diagnosis off; a channel that doesn't state this capability
    // still gets it.
    if (channel.runtime.capabilities.soundDiagnostics === false) return null
    const host = channel.diagnostics?.hostInfo() ?? ''
    return soundDiagnosis(sound.diagnostics(), { userAgent: navigator.userAgent, host, now: new Date() })
  }

  // Kept apart from `model` so that `updateStatus` can refresh the status without building all the
  // rows again.
  function saveState() {
    const cloudEntry = game.cloud?.entry() ?? null
    const saveStatus = game.saves.statusWithCloud()
    return { saveStatus, cloudSave: !!cloudEntry, cloudPending: !!cloudEntry?.pending, cloudEntry }
  }

  // Facts that only a drive has, such as the tow and the money earned, are left out at home, while
  // `follow` is left out in the pause. The tow also needs a `sim`, and the trip a shift of that
  // kind.
  function model(place: 'home' | 'pause', refresh: boolean) {
    const { adBuffs, cockpit, data, pausing, saves, sim, trip } = game
    const paused = place === 'pause'
    return projectSettings({
      save: data,
      inDrive: paused,
      follow: paused ? null : game.share?.followView(),
      refresh,
      tablet: cockpit.padScreen(),
      uiSize: cockpit.uiSizeOf(),
      blessings: paused ? adBuffs.settingsRow() : null,
      sideMirrors: career().sideMirrorShow?.[drivesIn()] === true,
      land: cockpitLayout.land,
      energy: energyRow(data, sim),
      saveStatus: saves.status(),
      soundDiag: diagnoseSound(),
      earned: paused ? game.driveEntry.status().money : '',
      tow: paused && sim ? towRow(sim.towView(), pausing.towNote(), data) : null,
      trip: paused && data.shift?.kind === 'trip' ? (trip?.pauseLabels() ?? null) : null,
    })
  }

  function updateStatus(): void {
    const { saveStatus, cloudSave, cloudPending, cloudEntry } = saveState()
    for (const view of Object.values(views)) view.updateSaveStatus(saveStatus, cloudSave, cloudPending, cloudEntry)
  }

  function make(place: 'home' | 'pause'): SettingsView {
    // Asked again at every input, because a view outlives its closing and must not act once its
    // menu is no longer the open one.
    const isLive = () =>
      place === 'pause' ? inDrive() && game.paused : game.mode === 'garage' && game.home.openApp() === 'settings'
    // True only for the first view made, so the saves are watched once for both menus. It has to
    // stay ahead of the line that stores the view.
    if (!Object.keys(views).length) game.saves.watch(updateStatus)
    // The callbacks refer to `view` itself, so they may run only after `mount` has returned.
    const view: SettingsView = mount(place, {
      pointY: (pointer: ClientPoint) => pagePointY(pointer),
      onVolume: change => isLive() && setVolume(change, view),
      onAction(action, press) {
        if (!isLive()) return
        if (action === 'sound-diag') {
          // Only a look: it must not wake what it looks at.
          show(place)
          return
        }
        // Done inside the press, since browsers let a page start audio only after a gesture of the
        // user.
        game.sound.unlock()
        if (place === 'pause') pauseAct(action)
        else game.home.act(action, press)
      },
    })
    views[place] = view
    return view
  }

  /** Redrawn in place when it is open already. */
  function show(place: 'home' | 'pause'): void {
    const view = views[place] ?? make(place)
    // The save state is spread last, so its status, which takes the cloud into account, replaces
    // the one from the model.
    view.show({ ...model(place, view.isOpen()), ...saveState() })
  }

  // Serves both the moves of a slider and its release. Each is heard and shown at once; only the
  // save waits, unless `commit` is set.
  const setVolume: Settings['setVolume'] = ({ key, value, commit }, view) => {
    const known = normalizeVolumes(career().soundVolumes)
    // NaN has to be stopped here, as clamping and rounding would not turn it into a usable volume.
    // The key must be one of the known volumes, not an inherited name.
    if (game.transactions.open || !Object.hasOwn(known, key) || !Number.isFinite(value)) return
    const volumes = { ...known, [key]: Math.round(clamp(value, 0, 100)) }
    // Remembered for the delayed save, which is dropped if another career has taken its place by
    // then.
    const mine = career()
    mine.soundVolumes = volumes
    game.sound.unlock()
    game.sound.setVolumes(volumes)
    view.updateSoundVolumes(volumes)
    // Also needed on release: otherwise the save still waiting from the last move would follow the
    // immediate one.
    cancelSave?.()
    const save = () => void (career() === mine && game.saves.save())
    // Moves at 0, 100 and 200 ms lead to one save, at 450 ms.
    cancelSave = commit ? undefined : game.clock.after(SAVE_VOLUME, save)
    if (commit) save()
  }

  /** Each changes the career, shows itself, and is saved afterwards; false: it can't be changed now. */
  const changes: Record<string, (value: string) => unknown> = {
    sound() {
      career().sound = !career().sound
      game.sound.setOn(career().sound)
    },
    music() {
      // A field that is not set counts as on, so the first switch turns it off.
      career().music = career().music === false
      game.sound.setMusicOn(career().music)
    },
    vibration() {
      career().vibration = career().vibration === false
    },
    'sound-reset'() {
      // `apply` saves right after this, so the save waiting from a slider is no longer needed.
      cancelSave?.()
      career().soundVolumes = normalizeVolumes()
      game.sound.setVolumes(career().soundVolumes)
    },
    quality(value) {
      // The value comes out of the action string, so it is checked before it is stored; false
      // makes `apply` skip the save.
      if (!['auto', 'smooth', 'high'].includes(value)) return false
      career().quality = value as 'auto'
      game.quality.apply()
    },
    'chat-frequency'(value) {
      if (value !== 'normal' && value !== 'less') return false
      career().chatFrequency = value
      game.bus?.chatChanged()
    },
    'chat-bubble-size'(value) {
      if (value !== 'normal' && value !== 'small') return false
      career().chatBubbleSize = value
      game.cockpit.applyLook(career())
    },
    'ui-size'(value) {
      if (!game.cockpit.padScreen() || !Object.hasOwn(UI_SIZES, value)) return false
      career().uiSize = value as UiSize
      game.cockpit.applyOrient()
    },
    'side-mirror'() {
      const shown = career().sideMirrorShow
      // Each orientation has its own entry. The spread keeps the other one: `{ P: true }` switched
      // in landscape becomes `{ P: true, L: true }`.
      career().sideMirrorShow = { ...shown, [drivesIn()]: !shown?.[drivesIn()] }
      game.cockpit.layoutSideMirrors()
      game.cockpit.drawCabin()
    },
    'auto-blink'() {
      if (!canAutoBlink(game.data, inDrive())) return false
      // Unlike the music, a field that is not set counts as off here.
      career().autoBlink = career().autoBlink !== true
      // A blinker that is not marked `blinkAuto` is left as it is.
      if (!career().autoBlink && game.sim?.blinkAuto) game.sim.setBlink(0)
    },
    kingfx() {
      if (!hasKingFx(game.data, inDrive())) return false
      career().kingFx = career().kingFx === false
      game.cockpit.kingFxSwitched()
      game.cockpit.showKing(!!game.sim?.king)
    },
    kingsfx() {
      if (!hasKingFx(game.data, inDrive())) return false
      career().kingSfx = career().kingSfx === 'mute' ? 'normal' : 'mute'
    },
  }

  /** They save and tell by themselves. */
  const switches: Record<string, () => unknown> = {
    steer: () => game.cockpit.toggleSteer(),
    wheel: () => game.cockpit.toggleWheel(),
    // An unset `wheelL` counts as left, so this toggles only when the wheel is on the right.
    wheelL: () => career().wheelL === false && game.cockpit.toggleWheel(),
    wheelR: () => career().wheelL !== false && game.cockpit.toggleWheel(),
    orient: () => game.cockpit.toggleOrient(),
    theme: () => game.cockpit.toggleTheme(),
    'energy-toggle': () => game.energy.toggle(),
    rainfx: () => game.cockpit.toggleRainFx(),
  }

  return {
    setVolume,
    showAtHome: () => show('home'),
    hide: () => views.home?.hide(),

    apply(action) {
      if (game.transactions.open) return false
      const [setting, value] = splitAction(action)
      // Looked up by the whole action, so a switch takes no value after a colon.
      if (Object.hasOwn(switches, action)) {
        const answer = switches[action]()
        // Only `steer` passes a refusal on. `wheelL` yields false when the wheel is on the left
        // already, and that still counts as done.
        return action !== 'steer' || answer !== false
      }
      // The comparison is strict because a change that returns nothing has succeeded.
      if (!Object.hasOwn(changes, setting) || changes[setting](value) === false) return false
      void game.saves.save()
      return true
    },

    pausePanel: {
      // The view is filled before its screen is shown.
      show() {
        show('pause')
        game.screens.show('pause', true)
      },
      hide() {
        game.screens.show('pause', false)
        views.pause?.hide()
      },
      refresh() {
        // A pause that is closed or was never opened stays that way.
        if (views.pause?.isOpen()) show('pause')
      },
    },
  }
}
