// The money and count record that every shift carries.
import type { BonusSource, ShiftTask, Today } from './record'

/** Sources of platform rewards, in the order in which bills and ledgers list them. */
export const BK = [
  'king',
  'task',
  'speed',
  'law',
  'race',
  'turf',
  'ins',
  'book',
] as const satisfies readonly BonusSource[]

/** Events counted for the title at the end of the shift. */
export const TODAY_COUNTERS = [
  'ambBlock',
  'ambOk',
  'chaseLost',
  'chaseOk',
  'chatGood',
  'crashes',
  'dodge',
  'exam',
  'greens',
  'hardBrakes',
  'hwy',
  'kings',
  'lawful',
  'near',
  'noSig',
  'perfects',
  'raceWin',
  'rageCalm',
  'reds',
  'rocket',
  'sigOk',
  'turf',
  'turnSig',
  'turnWalk',
  'walks',
  'wrongs',
  'yellow',
] as const

export const newToday = (tasks: ShiftTask[]): Today => ({
  gross: 0,
  comm: 0,
  tips: 0,
  fines: 0,
  serviceFees: 0,
  repair: 0,
  energy: 0,
  bonus: 0,
  trips: 0,
  stars: [],
  km: 0,
  cancels: 0,
  tasks,
})

const EARNED = ['gross', 'tips', 'bonus', 'adBuff'] as const
const SPENT = ['comm', 'fines', 'serviceFees', 'store', 'tow', 'toll', 'hotel', 'repair', 'energy'] as const

/** Yuan that the shift brings home, not rounded. */
export function netOf(today: Today): number {
  const sum = (fields: readonly (typeof EARNED | typeof SPENT)[number][]) =>
    fields.reduce((total, field) => total + (today[field] ?? 0), 0)
  return sum(EARNED) - sum(SPENT)
}
