// What the player sees of the blessings: the list, the badge of the running shift and the row in the pause.
import type { CareerId } from '../../../career/careers'
import type { Career, Shift } from '../../../career/record'
import {
  activeKinds,
  type BuffId,
  type BuffStatus,
  icon,
  info,
  kindsFor,
  status as statusOf,
} from '../../../social/ad-buffs'
import { hic } from '../../icons/draw'

/** An advert that plays, or a blessing that is being saved. */
export interface Claim {
  id: BuffId
  phase: 'playing' | 'saving' | 'error'
  /** asked for in the pause of a shift: it is meant for that shift */
  paused: boolean
  career: CareerId
  /** where it went: the running shift, one to come, or the one that the player will go on with */
  mode?: 'now' | 'stored' | 'resume'
  /** a save has failed already */
  failed?: boolean
}

export interface BuffRow {
  id: BuffId
  name: string
  desc: string
  icon: string
  /** shifts that wait */
  stored: number
  /** adverts left today */
  left: number
  /** it counts for the running shift */
  on: boolean
  label: string
  action: string
  disabled: boolean
  /** rises with every blessing of this row, for a moment; else 0 */
  fresh: number
}

export interface BuffSheetModel {
  title: string
  sub: string
  icon: string
  rows: BuffRow[]
  trial: { title: string; note: string; back: string }
  error: string
  saving: boolean
  busy: boolean
  note: string
  actions: string[]
}

export interface BuffFacts {
  career: Career
  careerId: CareerId
  /** the running shift, or the one that waits to go on */
  shift: Shift | null
  /** the list lies over the pause of a shift; else on the home screen */
  paused: boolean
  /** a transaction is open */
  locked: boolean
  claim: Claim | null
  note: string
  fresh: { id: BuffId; n: number } | null
}

export const TRIAL = { title: '接受广告之神的试炼', note: '让祂用爱督促作者更新' }
const UNSAVED = '加护已领到，但还没保存成功，请重试保存'

/** The status of a kind, without touching the save. */
export const buffStatus = ({ adBuff }: Career, shift: Shift | null, career: CareerId, id: BuffId): BuffStatus =>
  statusOf({ adBuff: adBuff && { ...adBuff } }, shift, career, id)

/** Riders get their tips from other people. */
const buffPicture = (id: BuffId, career: CareerId, size: 48 | 128): string =>
  icon(`${id === 'tip' && career === 'delivery' ? 'delivery-tip' : id}-${size}`)

export const buffNames = (ids: readonly BuffId[]): string => ids.map(id => info(id).name).join('、')

function labelOf({ id, reason }: BuffStatus, claim: Claim | null): string {
  if (claim?.id === id && claim.phase === 'playing') return '播放中…'
  if (claim?.id === id && claim.phase === 'saving') return '保存中…'
  return reason === 'daily' ? '今日已尽' : reason === 'full' ? '护符已满' : '看广告'
}

function buffRow(id: BuffId, { career, careerId, shift, paused, locked, claim, fresh }: BuffFacts): BuffRow {
  const status = buffStatus(career, paused ? shift : null, careerId, id)
  return {
    ...info(id, careerId),
    icon: buffPicture(id, careerId, 128),
    stored: status.stored,
    left: status.left,
    on: activeKinds(shift).includes(id),
    label: labelOf(status, claim),
    action: `adbuff:${id}`,
    disabled: !status.ok || !!claim || locked,
    fresh: fresh?.id === id ? fresh.n : 0,
  }
}

export function projectBuffs(facts: BuffFacts): BuffSheetModel {
  const { career, careerId, paused, claim, note } = facts
  const rows = kindsFor(careerId).map(id => buffRow(id, facts))
  const saving = claim?.phase === 'saving'
  const isHidden = career.adTrialOff === true
  return {
    title: '广告加护',
    sub: '看一段广告，换一班加护。',
    icon: hic('adbuff'),
    rows,
    trial: { ...TRIAL, back: isHidden && !paused ? '请回广告之神' : '' },
    error: claim?.phase === 'error' || (saving && claim.failed) ? UNSAVED : '',
    saving,
    busy: saving,
    note,
    actions: [
      ...rows.filter(({ disabled }) => !disabled).map(({ action }) => action),
      ...(claim && claim.phase !== 'playing' ? ['adbuff-retry'] : []),
      ...(paused && !saving ? ['adbuff-close'] : []),
      ...(isHidden && !paused ? ['adtrial-show'] : []),
    ],
  }
}

export interface BuffBadgeModel {
  icons: { id: BuffId; src: string; name: string }[]
  /** the empty slot, while there is something to be had */
  empty: string
}

/** Null where there is neither a blessing nor one to be had. */
export function projectBadge(career: Career, careerId: CareerId, shift: Shift | null): BuffBadgeModel | null {
  if (!shift) return null
  const active = activeKinds(shift)
  const icons = active.map(id => ({ id, src: buffPicture(id, careerId, 48), name: info(id).name }))
  if (icons.length > 0) return { icons, empty: '' }
  const open = kindsFor(careerId).some(id => buffStatus(career, shift, careerId, id).ok)
  return open ? { icons, empty: icon('empty-64') } : null
}
