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

/** The device and the cloud differ. */
export const isConflict = (cloud: CloudSaveModel | null): boolean =>
  cloud?.kind === 'conflict' || cloud?.kind === 'switching'

/** "云端进度 2", where there are several of them. */
export function choiceName({ id, label }: CloudChoice, { choices }: CloudSaveModel): string {
  const inCloud = choices.filter(choice => choice.id !== 'local')
  const number = inCloud.length > 1 ? inCloud.findIndex(choice => choice.id === id) + 1 : 0
  return number ? `${label} ${number}` : label
}

export function unreadableNote({ count, newer, failed }: NonNullable<CloudSaveModel['unreadable']>): string {
  const damaged = count - newer - failed
  const parts = [
    newer && `${newer} 份来自更新版本的游戏，更新后才能读取`,
    failed && `${failed} 份这次没读到，可稍后再试`,
    damaged && `${damaged} 份已损坏`,
  ]
  return `还有 ${count} 份云端进度没列出：${parts.filter(Boolean).join('；')}。它们都原样保留在云端。`
}
