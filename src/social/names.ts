// Under which name each career goes out into the world.
import type { ShiftKind } from '../career/careers'

export type ShareApp = ShiftKind

const TAXI = { edition: 'Tessaline', name: 'VelmoraTessaline', role: '网约车司机', play: '出车，不用下载 🚕' }

export const APPS: Record<ShareApp, typeof TAXI> = {
  taxi: TAXI,
  trip: { ...TAXI, role: '自驾旅行' },
  bus: { edition: 'Quilmet', name: 'VelmoraQuilmet', role: '公交司机', play: '出车，不用下载 🚌' },
  freight: { edition: 'Culvane', name: 'VelmoraCulvane', role: '货运司机', play: '出车，不用下载 🚚' },
  delivery: { edition: 'Dorrim', name: 'Oribel Dorrim', role: '外卖骑手', play: '开始配送，不用下载 🛵' },
}

/** "《VelmoraTessaline》" */
export const gameName = (app: ShareApp): string => `《${APPS[app].name}》`

/** The host shows the game below a note. @param words whose way to say "play" it ends with */
export const invite = (app: ShareApp, words = app): string =>
  `点这条笔记下面的小工具「${APPS[app].name}」就能${APPS[words].play}`

export const hashtags = (app: ShareApp, ...more: string[]): string =>
  [APPS[app].name.replace(/ /g, ''), APPS[app].role, ...more].map(tag => `#${tag}`).join(' ')

export const kingRunName = (legs: number): string => ({ 1: '枢纽联运', 3: '三段联运' })[legs] ?? `${legs} 段联运`
