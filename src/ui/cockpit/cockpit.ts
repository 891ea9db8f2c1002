// The driving screen as the rest of the game knows it: one record of everything its controllers can do.
import type { Windscreen } from '../../cabin/glass'
import type { Career } from '../../career/record'
import type { Game } from '../../shell/game'
import type { Emit } from '../../sim/events'
import { element } from '../kit/element'
import { listenerScope } from '../kit/listeners'
import { type Cabin, type CabinPainter, createCabin } from './cabin/cabin'
import { createKeepsakes, type Keepsakes } from './cabin/keepsakes'
import { createEditing, type Editing } from './edit/modes'
import { createEnergyNote, type EnergyNote } from './energy/energy-note'
import { createCockpitFrame } from './frame'
import { bindButtons } from './input/buttons'
import { createHighBeam, type HighBeam } from './input/high-beam'
import { createInput, type DriverInput } from './input/input'
import { createRoof, type Roof } from './input/roof'
import { createStalks, type Stalks } from './input/stalks'
import { createSteeringFeel, type SteeringFeel } from './input/steering-feel'
import { createLayout, type LayoutPass } from './layout'
import { createOrientation, type Orientation } from './orientation'
import type { DrivingView } from './overlay/overlay'
import { createListenModes, type ListenModes } from './phone/listen-mode'
import { createPhone, type Phone } from './phone/phone'
import type { PhoneModels, PhoneView } from './phone/phone-view'
import { createEvents } from './reactions/events'
import { createHaptics, type Haptics } from './reactions/haptics'
import { createKingEffects, type KingEffects } from './reactions/king-effects'
import { createMoneyRain } from './reactions/money-rain'
import { createNotices, type Notices } from './reactions/notices'
import { createSlowMotion, type SlowMotion } from './reactions/slow-motion'
import { createSpeedLines, type SpeedLines } from './reactions/speed-lines'
import { createStatusBar, type StatusBar } from './reactions/status-bar'
import { createSwitches, type Switches } from './switches'

export interface Cockpit
  extends Cabin,
    DriverInput,
    Editing,
    EnergyNote,
    Haptics,
    HighBeam,
    Keepsakes,
    KingEffects,
    LayoutPass,
    ListenModes,
    Notices,
    Orientation,
    Phone,
    Roof,
    SlowMotion,
    SpeedLines,
    Stalks,
    StatusBar,
    SteeringFeel,
    Switches {
  /** hears what the drive reports */
  onEvent: Emit
  /** listens to hands and keys; once, when the game's record is complete */
  bindControls(): void
  /** one display frame, in a drive or not, in which `dt` seconds passed */
  frame(dt: number): void
  /** a drive begins or goes on: its screen starts anew, with nothing pressed */
  beginDrive(): void
  /** shows the career's charm, theme, bubble size and keepsakes */
  applyLook(career: Career): void
}

interface Surroundings {
  view: DrivingView
  glass: Windscreen
  /** the channel knows no landscape */
  portraitOnly: boolean
  /** the owner's medal of a tier, on its stand */
  medal(tier: number): string
  /** the colour of a mood light, empty for none */
  moodLight(id: string): string
  mountPhone(host: HTMLElement, onAction: (action: string) => void): PhoneView
  phoneModels: PhoneModels
  /** paints the cabin around the view */
  paintCabin: CabinPainter
}

export function createCockpit(game: Game, surroundings: Surroundings): Cockpit {
  const { view, glass, portraitOnly, medal, moodLight, mountPhone, phoneModels, paintCabin } = surroundings
  const phoneShown = () => element('phone').offsetWidth > 0
  const money = createMoneyRain(
    element<HTMLCanvasElement>('moneycv'),
    () => game.renderer.q,
    Math.random,
    () => game.cockpit.pixelRatio(),
  )
  const notices = createNotices(game, view, glass)
  const king = createKingEffects(game, view, money, phoneShown, Math.random)
  const slowMotion = createSlowMotion()
  const keepsakes = createKeepsakes(game, view, medal)
  const parts = {
    ...notices,
    ...king,
    ...slowMotion,
    ...keepsakes,
    ...createOrientation(game, portraitOnly),
    ...createLayout(game, view, glass),
    ...createSwitches(game, portraitOnly),
    ...createSteeringFeel(game),
    ...createInput(game, view),
    ...createEditing(game, view),
    ...createHighBeam(game, view),
    ...createStalks(game, view, glass),
    ...createStatusBar(game, view),
    ...createSpeedLines(game),
    ...createRoof(game),
    ...createCabin(game, paintCabin, moodLight),
    ...createEnergyNote(game),
    ...createHaptics(game),
    ...createListenModes(game),
    ...createPhone(game, view, {
      app: element('app'),
      host: element('phone'),
      mount: mountPhone,
      models: phoneModels,
    }),
  }
  const frame = createCockpitFrame(game, view)

  return {
    ...parts,
    onEvent: createEvents(game, view, { notices, king, slowMotion }),

    frame,

    bindControls() {
      parts.bindInput()
      parts.bindStalks()
      parts.bindLamps()
      parts.bindEditing()
      bindButtons(game)
      parts.bindPhone(listenerScope())
    },

    beginDrive() {
      parts.resetInput()
      parts.resetStalks()
      parts.resetLamps()
      parts.resetStatus()
      parts.ensureRoofState()
      parts.stopKingFx()
      view.setCombo(0)
      parts.showBlink(0)
      parts.bringBackPhone()
      parts.applyOrient()
      parts.flushEnergyNote()
    },

    applyLook({ charm, chatBubbleSize }) {
      parts.setCharm(charm)
      parts.applyTheme()
      view.chatBubbleSize(chatBubbleSize)
      parts.renderKeeps()
    },
  }
}
