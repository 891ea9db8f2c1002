/*
 * Tests the update log from its data to its opening. The first tests check the real entries for
 * each channel, the merging of notes and the joining of batches into days. The last one runs a
 * game on fake timers and follows the log from its automatic opening to the marker that closing it
 * leaves in the save.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { NEWEST_LOG, validLogId } from '../../core/newest-log'
import { appsGame, driver } from '../apps/apps.fixture'
import { CHANNEL_NOTES } from './channel-notes'
import { ENTRIES } from './entries'
import { type Category, type LogEntry, projectUpdateLog, type UpdateLogModel, withChannelNotes } from './models/log'
import { createUpdateLog } from './opening'

beforeEach(() => void vi.useFakeTimers())

const entry = (id: string, category: Category = '公交', tag?: string): LogEntry => ({
  id,
  d: id,
  tag,
  groups: [[category, [id]]],
})
const linesOf = (model: UpdateLogModel) => model.days.flatMap(({ groups }) => groups.flatMap(([, lines]) => lines))

test.each(['oxa', 'nembla', 'pimbo', 'sorvik'])('the log of %s begins with the id that the start knows', channel => {
  const log = withChannelNotes(ENTRIES, CHANNEL_NOTES, channel)
  const ids = log.map(({ id }) => id)
  expect(ids[0]).toBe(NEWEST_LOG)
  // One comparison for three rules: the ids are valid, none occurs twice, and they run from the
  // newest to the oldest.
  expect(ids.filter(validLogId)).toEqual([...new Set(ids)].sort().reverse())
  expect(linesOf(projectUpdateLog(log, '', false)).filter(line => line.length > 69)).toEqual([])
})

test('a note joins its entry or finds its own place, on its channel only', () => {
  const log = [entry('2026-01-05'), entry('2026-01-01')]
  const note = (id: string, category?: Category, channels = ['oxa']) => ({ ...entry(id, category), channels })
  const notes = [note('2026-01-03'), note('2026-01-09'), note('2026-01-05'), note('2026-01-05', '货运')]
  const merged = withChannelNotes(log, [...notes, note('2026-01-04', '货运', ['pimbo'])], 'oxa')
  // Each entry is told as the last digit of its id and the number of lines in each category. The
  // fifth has its own line and a note's under 公交, and a second note adds 货运. The note for pimbo is
  // left out.
  expect(
    merged.map(({ id, groups }) => [id.slice(-1), ...groups.map(([name, lines]) => name + lines.length)].join()),
  ).toEqual(['9,公交1', '5,公交2,货运1', '3,公交1', '1,公交1'])
  // The merge works on a copy and leaves the log it was given as it was.
  expect(log).toEqual([entry('2026-01-05'), entry('2026-01-01')])
})

test('the batches of one date are one day', () => {
  const log = [entry('2026-01-05b', '公交', '新'), entry('2026-01-05', '公交', '新'), entry('2026-01-01')]
  expect(projectUpdateLog(log, '', false).days).toMatchObject([
    { date: '2026-01-05b', tags: ['新'], groups: [['公交', ['2026-01-05b', '2026-01-05']]] },
    { date: '2026-01-01' },
  ])
})

// An empty or unreadable marker gets only the newest entry, a valid one gets what is later. As
// text, 2026-01-05b comes after 2026-01-05.
test.each<[seen: string | null, shown: string[], marker: string]>([
  [null, [], NEWEST_LOG],
  ['', [NEWEST_LOG], NEWEST_LOG],
  ['v3', [NEWEST_LOG], NEWEST_LOG],
  ['2026-01-05', [NEWEST_LOG, '2026-01-05b'], NEWEST_LOG],
  [NEWEST_LOG, [], NEWEST_LOG],
  ['2099-01-01', [], '2099-01-01'],
])('who has seen %j is told once of %j', async (seen, shown, marker) => {
  const { game, start } = appsGame(driver({ seenVer: seen ?? '' }))
  const opened: UpdateLogModel[] = []
  let close = () => {}
  game.updateLog = createUpdateLog(
    game,
    [NEWEST_LOG, '2026-01-05b', '2026-01-05'].map(id => entry(id)),
    onClose => {
      close = onClose
      return { show: model => opened.push(model), hide() {}, dialogOpen: () => false }
    },
  )
  // The null row only loads the game instead of starting it, and expects no log to come up by
  // itself.
  await Promise.all([seen === null ? game.loading.load() : start(), vi.advanceTimersByTimeAsync(5000)])
  Object.assign(game.data.career, { orientSet: true, wheelSet: true })
  game.firstScreen.start()
  await vi.advanceTimersByTimeAsync(5000)
  expect(opened.flatMap(linesOf)).toEqual(shown)

  game.home.act('log')
  expect(linesOf(opened.at(-1)!)).toHaveLength(3)
  // The save is replaced while the log is open, so closing must write the marker into the new
  // object. A marker later than the newest entry stays.
  game.data = structuredClone(game.data)
  close()
  expect(game.data.career.seenVer).toBe(marker)
})
