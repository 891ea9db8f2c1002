// What a channel's cloud save offers. No channel of this build has one.
import type { Save } from './save/record'

export interface CloudSave {
  /** may add a field of its own to what is written */
  decorate?(save: object): void
  /** told about each newly confirmed save */
  saved?(raw: string): void
}

export interface CloudChoice {
  /** "local" for this device's copy */
  id: string
  write?: string
  label: string
  raw: string
  data: Save
}
