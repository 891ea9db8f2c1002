// What changed in the game, in the words of players: batches of notes, the newest first.
import { validLogId } from '../../../core/newest-log'

export type Category = '网约车' | '公交' | '货运' | '我的家' | '驾驶与车辆' | '道路与画面' | '界面与存档'

export interface LogIntro {
  title: string
  text: string
  img: string
  alt: string
  w: number
  h: number
}

export interface LogEntry {
  id: string
  /** the date as it is shown */
  d: string
  tag?: string
  intro?: LogIntro
  groups: readonly (readonly [category: Category, lines: readonly string[]])[]
}

/** Only players on some hosts read it. */
export interface ChannelNote extends Pick<LogEntry, 'id' | 'd' | 'groups'> {
  channels: readonly string[]
}

export interface LogDay {
  date: string
  tags: string[]
  intros: LogIntro[]
  groups: [category: Category, lines: string[]][]
}

export interface UpdateLogModel {
  latestId: string
  title: string
  days: LogDay[]
  actions: ['app-close']
}

/** One group for each category, in the order in which they first appear. */
function joined(groups: LogEntry['groups']): LogDay['groups'] {
  const lines = new Map<Category, string[]>()
  for (const [category, more] of groups) lines.set(category, [...(lines.get(category) ?? []), ...more])
  return [...lines]
}

export function withChannelNotes(log: readonly LogEntry[], notes: readonly ChannelNote[], channel: string): LogEntry[] {
  const merged = [...log]
  for (const { id, d, groups } of notes.filter(({ channels }) => channels.includes(channel))) {
    const place = merged.filter(entry => entry.id > id).length
    const entry = merged[place]
    if (entry?.id === id) merged[place] = { ...entry, groups: joined([...entry.groups, ...groups]) }
    else merged.splice(place, 0, { id, d, groups })
  }
  return merged
}

/** A save from before there was a marker gets only the latest news. */
export const unseenEntries = (log: readonly LogEntry[], seen: unknown): LogEntry[] =>
  validLogId(seen) ? log.filter(({ id }) => id > seen) : log.slice(0, 1)

/** The batches of one date are read as one day. */
function daysOf(entries: readonly LogEntry[]): LogDay[] {
  const dateOf = ({ id, d }: LogEntry): string => /^\d{4}-\d\d-\d\d/.exec(id)?.[0] ?? d
  return [...new Set(entries.map(dateOf))].map(date => {
    const batches = entries.filter(entry => dateOf(entry) === date)
    return {
      date: batches[0].d,
      tags: [...new Set(batches.flatMap(({ tag }) => tag || []))],
      intros: batches.flatMap(({ intro }) => intro ?? []),
      groups: joined(batches.flatMap(({ groups }) => groups)),
    }
  })
}

/** @param auto it comes up by itself, after an update */
export const projectUpdateLog = (entries: readonly LogEntry[], latestId: string, auto: boolean): UpdateLogModel => ({
  latestId,
  title: auto ? '游戏更新了' : '更新记录',
  days: daysOf(entries),
  actions: ['app-close'],
})
