// The Apps on the home screen's phone panel.
import { type CareerId, definitions } from '../../../career/careers'
import { hic } from '../../icons/draw'
import type { AppEntry } from './garage-model'

interface App {
  id: string
  /** as a screen reader says it */
  name: string
  label: string
  /** opens a page over the home screen; else it leads away from it */
  sheet?: true
}

const HAPPS: readonly App[] = [
  { id: 'home', name: '我的家', label: '我的家' },
  { id: 'trip', name: '在路上', label: '在路上' },
  { id: 'regs', name: '熟客', label: '熟客', sheet: true },
  { id: 'garage', name: '车库', label: '车库', sheet: true },
  { id: 'level', name: '车主等级', label: '等级', sheet: true },
  { id: 'turf', name: '我的地盘', label: '地盘', sheet: true },
  { id: 'titles', name: '称号墙', label: '称号', sheet: true },
  { id: 'playlist', name: '歌单', label: '歌单', sheet: true },
  { id: 'dgear', name: '骑手装备', label: '装备', sheet: true },
  { id: 'adbuff', name: '广告加护', label: '广告加护', sheet: true },
  { id: 'log', name: '更新记录', label: '更新' },
  { id: 'settings', name: '设置', label: '设置', sheet: true },
]

const SERVICE = ['home', 'garage', 'titles', 'log', 'settings']
/** The Apps of each home; songs and blessings come on conditions of their own. */
const PANELS: Record<CareerId, readonly string[]> = {
  taxi: HAPPS.map(({ id }) => id).filter(id => id !== 'dgear'),
  bus: SERVICE,
  freight: SERVICE,
  delivery: ['home', 'log', 'settings'],
}
const RIDER = ['titles', 'dgear']

export interface PanelFacts {
  home: CareerId
  riderInstalled: boolean
  /** the channel has rewarded adverts */
  ads: boolean
  /** the channel allows the songs' App */
  playlist: boolean
  adBuffSeen: boolean
  /** the cloud holds another progress, and waits for a choice */
  cloudPending: boolean
  hadTrip: boolean
  /** wishes that can be paid now; null until the family was chosen */
  wishes: number | null
}

function isShown(id: string, { home, riderInstalled, ads, playlist }: PanelFacts): boolean {
  if (id === 'adbuff') return ads
  if (id === 'playlist' && !playlist) return false
  return PANELS[home].includes(id) || (home === 'delivery' && riderInstalled && RIDER.includes(id))
}

function badge(id: string, { hadTrip, wishes }: PanelFacts): string {
  if (id === 'trip') return hadTrip ? '' : '新'
  if (id !== 'home') return ''
  return wishes === null ? '新' : wishes ? String(wishes) : ''
}

/** Buses and trucks have a business page beside the family's home. */
function operations(home: 'bus' | 'freight'): AppEntry {
  return {
    id: `${home}-operations`,
    name: definitions[home].business,
    label: definitions[home].business,
    sub: '',
    subWarn: false,
    action: `business:${home}`,
    icon: hic(`${home}-app`),
    badge: '',
    dot: false,
  }
}

export function appPanel(facts: PanelFacts): AppEntry[] {
  const { home, adBuffSeen, cloudPending } = facts
  const apps = HAPPS.filter(({ id }) => isShown(id, facts)).map(({ id, name, label, sheet }): AppEntry => {
    const choice = id === 'settings' && cloudPending
    return {
      id,
      name,
      label,
      sub: choice ? '云存档待选' : id === 'adbuff' ? '亦是试炼' : '',
      subWarn: choice,
      action: sheet ? `app:${id}` : id,
      icon: hic(id),
      badge: badge(id, facts),
      dot: choice || (id === 'adbuff' && !adBuffSeen),
    }
  })
  if (home === 'bus' || home === 'freight') apps.splice(1, 0, operations(home))
  return apps
}
