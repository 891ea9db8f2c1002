// A channel's cloud save: what it offers, and what the shell asks of the controller around it. Both come with the
// channel, so that a page without one holds none of their code.
import type { Save } from '../../career/record'
import type { CloudSaveModel } from '../../ui/settings/models/cloud-save'
import type { CloudEntry } from '../../ui/settings/models/settings-model'
import type { Parse } from '../storage/copies'
import type { ReadResult } from '../storage/reading'
import type { SaveStorage } from '../storage/storage'
import type { CloudTrace } from './trace'

export interface CloudChoice {
  /** "local" is the progress of this device */
  id: string
  /** changes whenever the cloud's copy does */
  write: string
  label: string
  raw: string
  data: Save
}

export interface CloudState {
  kind: 'idle' | 'syncing' | 'synced' | 'held' | 'conflict' | 'switching'
  message: string
  busy: boolean
  choices: CloudChoice[]
  unreadable: CloudSaveModel['unreadable']
  trace: CloudTrace | null
}

export interface CloudStart {
  parse: Parse
  storage: SaveStorage
  /** @param wait `found`: a copy is being fetched; `skip` lets the game begin without it */
  waiting(wait: { found: boolean; slow: boolean; skip(): void }): void
}

export interface CloudSave {
  title: string
  /** whose cloud it is, in words */
  account: string
  onChange: (() => void) | null
  snapshot(): CloudState
  /** Between the read of the save and the game: answers with the save to begin with. */
  prepare(result: ReadResult, start: CloudStart): Promise<ReadResult>
  /** may add a field of its own to what is written */
  decorate(save: object): void
  /** told about each newly confirmed save */
  saved(raw: string): void
  /** Reads the cloud anew, and changes nothing. */
  probe(): Promise<void>
  sync(): Promise<void>
  /** Goes on with one progress and keeps the others. After true only a reload may follow. */
  choose(id: string, write?: string): Promise<boolean>
}

export interface Cloud {
  prepare(result: ReadResult): Promise<ReadResult>
  /** The first screen stands. */
  started(result: ReadResult): void
  /** the row in the settings, and whether a choice waits; null while there is nothing to tell */
  entry(): (CloudEntry & { pending: boolean }) | null
  /** its part of the save help */
  view(): CloudSaveModel | null
  /** What the player answered in the save help; undefined for an answer that is not the cloud's. */
  answer(action: string, write?: string): unknown
  /** Opens the save help for a conflict that waits to be shown. */
  prompt(): boolean
}
