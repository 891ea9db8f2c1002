/*
 * Decides whether a cloud save is in conflict and words what the dialog says of its copies: their
 * names, and a note on those that could not be listed.
 */
import type { CloudChoice, CloudSaveModel } from '../../models/cloud-save'

/** The device and the cloud differ. */
export const isConflict = (cloud: { kind: string } | null): boolean =>
  cloud?.kind === 'conflict' || cloud?.kind === 'switching'

/** "云端进度 2", where there are several of them. */
export function choiceName({ id, label }: CloudChoice, { choices }: CloudSaveModel): string {
  const inCloud = choices.filter(choice => choice.id !== 'local')
  // Of two cloud copies the second gets 2. "local" is not in the list, so findIndex gives -1 and
  // the sum 0, which means no number.
  const number = inCloud.length > 1 ? inCloud.findIndex(choice => choice.id === id) + 1 : 0
  return number ? `${label} ${number}` : label
}

export function unreadableNote({ count, newer, failed }: NonNullable<CloudSaveModel['unreadable']>): string {
  // What is left of the total: 5 with 2 newer and 1 failed makes 2 damaged. A kind with 0 drops
  // out of the sentence.
  const damaged = count - newer - failed
  const parts = [
    newer && `${newer} 份来自更新版本的游戏，更新后才能读取`,
    failed && `${failed} 份这次没读到，可稍后再试`,
    damaged && `${damaged} 份已损坏`,
  ]
  return `还有 ${count} 份云端进度没列出：${parts.filter(Boolean).join('；')}。它们都原样保留在云端。`
}
