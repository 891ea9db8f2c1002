// The record of everything that runs beside the simulation. A controller is a closure over this record: it reads nothing
// while it is created, calls the others through it, and enters itself here by name.
import type { BusPart } from '../bus/screens/part'
import type { Sound } from '../cabin/sound'
import type { CareerId } from '../career/careers'
import type { Save } from '../career/record'
import type { DeliveryScreen } from '../delivery/screens/part'
import type { FreightPart } from '../freight/screens/part'
import type { Renderer } from '../render/renderer'
import type { Sim } from '../sim/sim'
import type { TripPart } from '../trip/screens/part'
import type { AdBuffs } from '../ui/adverts/ad-buffs'
import type { TourNote } from '../ui/apps/models/regulars'
import type { Apps, Shop } from '../ui/apps/part'
import type { Cockpit } from '../ui/cockpit/cockpit'
import type { EnergyPanels } from '../ui/cockpit/energy/energy'
import type { SteerWarning } from '../ui/cockpit/input/steering-feel'
import type { OrderSheet } from '../ui/cockpit/phone/order-settings'
import type { FirstRules } from '../ui/dialogs/first-rules'
import type { Family } from '../ui/family/family'
import type { Settings } from '../ui/settings/settings'
import type { UpdateLog } from '../ui/update-log/opening'
import type { AskConfirm } from './ask'
import type { ChannelAdapter } from './channel'
import type { Clock } from './clock'
import type { Cloud } from './cloud/cloud-save'
import type { DriveEntry } from './drive/drive-entry'
import type { Leaving } from './drive/leaving'
import type { Pausing } from './drive/pause'
import type { Preparation } from './drive/preparation'
import type { Shifts } from './drive/shifts'
import type { Summary } from './drive/summary'
import type { Veil } from './drive/veil'
import type { Loop } from './frame/loop'
import type { Quality } from './frame/quality'
import type { MainParts } from './packages/main-parts'
import type { MapPackage } from './packages/map-package'
import type { Packages } from './packages/packages'
import type { ResetGame } from './saving/reset'
import type { SaveHelp } from './saving/save-help'
import type { Saves } from './saving/saves'
import type { Transactions } from './saving/transactions'
import type { Screens } from './screens'
import type { CityKing } from './sharing/city-king'
import type { Share } from './sharing/share'
import type { FirstScreen } from './start/first-screen'
import type { Loading, LoadStatus } from './start/load'
import type { SaveStorage } from './storage/storage'
import type { TitleGuide } from './title-guide'

/** The screen that owns the frame. */
export type Mode =
  /** the home screen; `#home` is the family's home, and 车库 an App over this */
  | 'garage'
  | 'drive'
  /** a taxi shift's receipt */
  | 'summary'
  /** the rider's screen */
  | 'delivery-sample'
  | 'bus-depot'
  | 'bus-receipt'
  | 'freight-board'
  | 'freight-receipt'
  | 'trip-start'
  | 'trip-receipt'

/** A running drive, whatever its career. */
export interface Drive extends Sim {
  /** writes the resume checkpoint into the live shift */
  snapshot?(): void
}

export interface Game {
  /** the live save: replaced whole by a load, a reset and a confirmed transaction, so read it at each use */
  data: Save
  /** null outside a drive */
  sim: Drive | null
  /** drives by itself behind the home screen */
  demo: Sim | null
  mode: Mode
  paused: boolean

  storage: SaveStorage
  saves: Saves
  transactions: Transactions
  loading: Loading
  firstScreen: FirstScreen
  saveHelp: SaveHelp
  resetGame: ResetGame
  askConfirm: AskConfirm

  channel: ChannelAdapter
  packages: Packages
  mainParts: MainParts
  mapPackage: MapPackage
  clock: Clock
  loop: Loop
  screens: Screens
  veil: Veil
  preparation: Preparation
  shifts: Shifts
  driveEntry: DriveEntry
  pausing: Pausing
  leaving: Leaving
  summary: Summary
  quality: Quality
  titleGuide: TitleGuide

  sound: Sound
  boot: Boot
  cockpit: Cockpit
  energy: EnergyPanels
  orderSettings: OrderSheet
  steerWarning: SteerWarning
  home: Home
  settings: Settings
  pausePanel: PausePanel
  family: Family
  adBuffs: AdBuffs
  /** the rules of the road, before the first drive in the taxi */
  firstRules: FirstRules
  renderer: Renderer

  // Only on hosts that have them.
  share?: Share
  cityKing?: CityKing
  cloud?: Cloud

  // Each comes with its package: see `mainParts`.
  apps?: Apps
  shop?: Shop
  updateLog?: UpdateLog
  passengers?: { regTourNote: TourNote }
  /** sheets over the drive, in the order in which a key closes them */
  busHelp?: Sheet
  mapSheet?: Sheet & { open(): void }
  roadbook?: Sheet & { open(): void }
  delivery?: DeliveryScreen
  bus?: BusPart
  freight?: FreightPart
  trip?: TripPart
}

// What the shell asks of the others.

/** The splash over the starting page. */
export interface Boot {
  /** what the player is waiting for */
  stage(text: string): void
  /** one button on the splash; without a label it goes */
  action(label: string | null, press?: () => void): void
  done(): void
  /** the splash still covers the page */
  pending(): boolean
  /** it is there, if only to fade */
  covered(): boolean
}

/** What lies over the drive, and can be closed with a key. */
export interface Sheet {
  isOpen(): boolean
  close(): void
}

export interface PausePanel {
  show(): void
  hide(): void
  /** draws it again if it is to be seen */
  refresh(): void
}

export interface Home {
  /** what a press on the home screen does */
  act(action: string, press?: unknown): void
  /** draws the home screen of the current career, with the prompts that wait for it */
  render(): void
  /** draws it again if it is to be seen and a new day has begun, with its challenge, or the screen lies otherwise */
  refresh(): void
  /** instead of the game: the save is being read, or could not be */
  showLoadStatus(status: LoadStatus): void
  hide(): void
  /** an App sheet lies over the home screen */
  sheetOpen(): boolean
  /** the App whose sheet it is */
  openApp(): string | null
  /** shows the home screen, with the sheet of an App over it */
  showApp(id: string | null): void
  /** shows the garage for a screen that takes the player back when he closes it */
  openGarage(from: 'bus-depot' | 'freight-board' | 'trip-start'): void
  /** @param keepInstaller an App that is being installed stays in sight */
  closeSheet(keepInstaller?: boolean): void
  /** a question lies over the home screen */
  asking(): boolean
  /** learns whether the player is new: he has seen every entry of the update log */
  checkLog(hadSave: boolean): void
  /** page title and music speak for one career; without an id for that of the home screen */
  introduce(career?: CareerId): void
}
