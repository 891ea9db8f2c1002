// What the settings show, at home and in the pause of a drive.
import type { Volumes } from '../../../cabin/sound'

export interface SettingsModel {
  /** the pause menu of a drive; else the App of the home screen */
  inDrive: boolean
  actions: readonly string[]
  rows: readonly SettingsRow[]
  land: boolean
  /** the steering wheel is on the left */
  left: boolean
  /** redrawn in place: the sheet does not slide up again */
  refresh?: boolean
  saveStatus: string
  cloudSave?: boolean
  /** the cloud holds another progress, and waits for a choice */
  cloudPending?: boolean
  cloudEntry?: CloudEntry | null
  soundOn: boolean
  musicOn: boolean
  soundVolumes: Volumes
  soundVolumeDefaults: Volumes
  soundDiag?: { at: string; lines: readonly DiagLine[] } | null
  /** the owner waits for a save of its own: nothing can be changed meanwhile */
  transaction?: { label?: string; busy?: boolean; error?: string } | null

  icon?: string
  tips?: readonly Tip[]
  follow?: { status: number; pending?: boolean; note?: string } | null

  summary?: string
  resumeLabel?: string
  exitLabel?: string
  /** false: the shift can't be ended here */
  endLabel?: string | false
  endDisabled?: boolean
  backCity?: string
  tow?: TowRow | null
}

export interface SettingsRow {
  id: string
  label?: string
  sub?: string
  action?: string
  /** text of the button; of a row with options, the chosen one */
  value?: string
  options?: readonly { value: string; label: string; action: string; on?: boolean }[]
  /** controls whose place can be adjusted */
  cards?: readonly { action: string; label: string; note?: string; focus: PreviewFocus; moved: boolean }[]
  disabled?: boolean
  why?: string
}

export type PreviewFocus = 'wheel' | 'pedal' | 'speed' | 'mirror'

export interface CloudEntry {
  title: string
  message: string
  ok: boolean
}

export interface Tip {
  label: string
  text: string
}

export interface TowRow {
  price: string
  ok: boolean
  warn: boolean
  sub: string
}

/** A line of a diagnosis; the tone only repeats what the text says. */
export interface DiagLine {
  label: string
  tone: 'ok' | 'warn' | 'bad' | ''
  /** parts separated by " · " */
  value: string
}

export interface VolumeChange {
  key: keyof Volumes
  /** 0 to 100 */
  value: number
  /** the player let go */
  commit: boolean
}
