// All that a shift reaches of the game around it. A test hands it a stage without a page.
import type { Save } from '../../../career/record'
import type { Random } from '../../../core/random'
import type { Pose } from '../../district/geometry'
import type { DeliveryLastRun } from '../../record'
import type { BuildingVisit } from './records'

/** The save transaction that is open. */
export interface PendingWrite {
  label: string
  busy: boolean
  error: string
}

export type PictureStats = Record<'calls' | 'triangles' | 'geometries' | 'textures', number>

/** The street or the building in 3D, with its cameras. */
export interface Picture {
  /** darkness, 0 to 1 */
  readonly night: number
  /** where the camera in use looks */
  heading(): number
  /** @param running the world has moved on by `dt` */
  draw(dt: number, running: boolean): void
  holdBag(held: boolean): void
  placeBag(door: Pose | null): void
  /** The rider or the view has jumped: the camera does not glide there. */
  cut(): void
  resetLook(): void
  enter(visit: BuildingVisit): void
  leave(): void
  stats(): PictureStats
}

export interface Screen {
  /** Shows the shift as it is now, if that is other than before. */
  paint(): void
  /** Lets go of whatever a finger holds. */
  release(): void
  /** Lays the screen out for `land` and the hand. */
  resize(): void
  /** Forgets where the phone was put for this visit only. */
  forgetPhonePlace(): void
}

/** Presses that are none of the shift's business. */
export type PageAction = 'retry' | 'save-help' | 'sound-reset' | 'adbuff-open' | 'adtrial-hide'

export interface Stage {
  readonly picture: Picture
  readonly screen: Screen
  /** for jaywalkers, quarrels and the family's messages */
  chance: Random
  portraitOnly: boolean
  hidden(): boolean
  reducedMotion(): boolean

  /** The live save: a transaction replaces it. */
  data(): Save
  save(): Promise<boolean>
  transaction(): PendingWrite | null
  /** False with no transaction open: refused. False with one open: the write waits for the player. */
  transact(kind: string, label: string, mutation: (candidate: Save) => unknown, after: () => void): Promise<boolean>

  play(sound: string): void
  motor(speed: number, active: boolean): void
  /** The save says anew whether sound is on. */
  soundSwitched(): void
  /** A line over the whole page, for when the phone is not to be seen. */
  tell(text: string): void
  confirm: { (question: string): Promise<boolean>; isOpen(): boolean }
  act(action: PageAction): void
  share(receipt: DeliveryLastRun): void
  /** Ends the visit. */
  leave(target?: 'adbuff'): void
}
