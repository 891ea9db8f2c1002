// How the player likes to ride. A change is felt at once and saved afterwards; refused, it lasts for this visit.
import { isRecord } from '../../../core/checks'
import { ensure, type Rider } from '../../profile'
import type { RiderPreferences } from '../../record'
import { deliveryRideConfig } from '../ride-config'
import type { RiderShift } from './shift'

/** The first of each is the default. */
const CHOICES = {
  view: ['first', 'chase'],
  camera: ['mid', 'far', 'near'],
  control: ['standard', 'simple'],
  steer: ['mid', 'low', 'high'],
  hand: ['left', 'right'],
} as const

export type Preferences = { -readonly [Key in keyof typeof CHOICES]: (typeof CHOICES)[Key][number] }
export type RideChoice = Pick<Preferences, 'view' | 'control'>
type Layouts = Required<Pick<RiderPreferences, 'phoneLayouts' | 'ctrlLayouts'>>

const isChoice = (key: keyof Preferences, value: unknown): boolean =>
  (CHOICES[key] as readonly unknown[]).includes(value)

/** Nothing inspects them in the save: whatever is no choice gives the default. */
export function preferencesOf(profile: Rider): Preferences {
  const keys = Object.keys(CHOICES) as (keyof Preferences)[]
  return Object.fromEntries(
    keys.map(key => [key, isChoice(key, profile?.[key]) ? profile![key] : CHOICES[key][0]]),
  ) as Preferences
}

/** Each orientation and hand has its own places for phone and controls. */
const deliveryPhoneKey = (land: boolean, hand: string): string => `${land ? 'L' : 'P'}${hand === 'right' ? 'r' : 'l'}`

export const preferences = {
  steerSync(): void {
    this.ride.steerFull = deliveryRideConfig.steerLevels[this.prefs.steer]
  },

  /** @param chosen the player has answered the first question */
  savePreferences(fields: RiderPreferences, chosen = false): void {
    void this.book('preferences', '保存外卖设置', ({ career }) => {
      Object.assign(ensure(career), fields).revision++
      if (chosen) career.deliveryRideSet = true
    })
  },

  prefer(key: keyof Preferences, value: string): void {
    if (!isChoice(key, value) || this.prefs[key] === value) return
    Object.assign(this.prefs, { [key]: value })
    this.release()
    this.steerSync()
    if (key === 'view') this.viewSync()
    this.savePreferences({ [key]: value })
    if (key === 'hand') this.stage.screen.resize()
  },

  viewSync(): void {
    this.stage.picture.cut()
    this.stage.picture.resetLook()
  },

  nextCamera(): void {
    const { camera } = CHOICES
    this.prefer('camera', camera[(camera.indexOf(this.prefs.camera) + 1) % camera.length])
  },

  toggleSound(): void {
    void this.book(
      'sound',
      '保存声音设置',
      ({ career }) => {
        career.sound = !career.sound
      },
      this.stage.soundSwitched,
    )
  },

  phoneKey(): string {
    return deliveryPhoneKey(this.land, this.prefs.hand)
  },

  /** What is saved for the present orientation and hand; it may be any rubbish. */
  savedLayout(of: keyof Layouts): unknown {
    const layouts = this.profile?.[of]
    return isRecord(layouts) ? layouts[this.phoneKey()] : undefined
  },

  /** Without a place, the default holds again. */
  saveLayout<Of extends keyof Layouts>(of: Of, place?: Layouts[Of][string]): void {
    const saved: unknown = this.profile?.[of]
    const { [this.phoneKey()]: _, ...others } = isRecord(saved) ? saved : {}
    this.savePreferences({ [of]: place ? { ...others, [this.phoneKey()]: place } : others })
  },

  pickAction(verb: string, value: string): void {
    const { pick } = this
    if (!pick) return
    if (verb === 'pick-view' && isChoice('view', value)) Object.assign(pick, { view: value })
    if (verb === 'pick-control' && isChoice('control', value)) Object.assign(pick, { control: value })
    if (verb !== 'pick-go') return
    this.pick = null
    this.paused = false
    Object.assign(this.prefs, pick)
    this.viewSync()
    this.savePreferences(pick, true)
  },
} satisfies ThisType<RiderShift>
