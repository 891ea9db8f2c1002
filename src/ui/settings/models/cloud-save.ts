// The part of the save help that only channels with a cloud save have.
import type { SummaryRow } from '../../../shell/save/summary'
import type { DiagLine } from './settings-model'

export interface CloudSaveModel {
  /** "conflict": the player must choose; "switching": his choice is being applied; "synced"; and others */
  kind: string
  message: string
  /** it is being checked */
  busy: boolean
  title: string
  /** the account in words: may begin with "当前" and end with "账号" */
  account: string
  /** copies that are not listed: all, those of a newer game, those that did not answer */
  unreadable: { count: number; newer: number; failed: number } | null
  diag: { at: string; lines: readonly DiagLine[]; wide: boolean; busy: boolean; disabled: boolean } | null
  /** a found copy on this device must be settled first */
  waitLocal: boolean
  /** `id` "local" is the progress of this device */
  choices: readonly CloudChoice[]
}

export interface CloudChoice {
  id: string
  /** changes with every new version of the copy */
  write: string
  label: string
  rows: SummaryRow[]
}
