// What there is to celebrate with friends.
import type { Career } from '../../career/record'
import { HOME_ITEMS, type HomeItem, visualOf } from '../home/catalogue'
import { format } from '../text'
import { keepName } from './keepsakes'
import { wishes } from './wishes'

export interface Milestone {
  id: string
  title: string
  detail: string
}

/** What there is to celebrate. The ids stay: whoever shared one is not asked for it again. */
export function shareMilestones({ fam: family, homeEstate }: Career): Milestone[] {
  const { hh, keeps, weeksPaid } = family
  const boughtAt = ({ id }: HomeItem) => homeEstate.owned[id]?.acquiredSeq ?? 0
  const built = HOME_ITEMS.filter(boughtAt)
    .sort((a, b) => boughtAt(b) - boughtAt(a))
    .map(item => ({ id: `build:${item.id}`, title: '家里添了新布置', detail: visualOf(item, hh).name }))
  const granted = wishes(family)
    .filter(({ id }) => family.wishes[id])
    .map(({ id, name }) => ({
      id: `${hh}:wish:${id}:${family.wishes[id]}`,
      title: '又实现一个心愿',
      detail: format(name, family),
    }))
  const weeks = {
    id: `${hh}:weeks:${weeksPaid}`,
    title: '这周的小目标，达成了',
    detail: `已经达成 ${weeksPaid} 次家庭小目标`,
  }
  const kept = (['draw', 'photo', 'shell'] as const)
    .filter(slot => keeps[slot])
    .map(slot => ({
      id: `${hh}:keep:${slot}:${keeps[slot]}`,
      title: '车里多了一份纪念',
      detail: keepName(family, slot),
    }))
  return [...built, ...granted, ...(weeksPaid > 0 ? [weeks] : []), ...kept]
}

export interface SharePrompt {
  /** of all milestones, to be remembered once one was shared */
  keys: string[]
  /** the first one that nobody has seen yet */
  moment: Milestone | null
  prominent: boolean
  label: string
}

export function sharePrompt(career: Career): SharePrompt {
  const milestones = shareMilestones(career)
  const keys = milestones.map(({ id }) => id)
  const gift = !!career.shareGift
  const seen = career.famShareSeen ?? (gift ? keys : [])
  const moment = milestones.find(({ id }) => !seen.includes(id)) ?? null
  const label = moment?.detail ?? (gift ? '再晒一次，记录这段司机生活' : '第一次晒，家人送份小奖励')
  return { keys, moment, prominent: !gift || moment !== null, label }
}
