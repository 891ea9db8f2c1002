/*
 * Shows the day's receipt in a gallery, with snapshots that come from the real settlement and
 * projection rather than from hand-written texts. `day` builds a save, begins a shift, overwrites
 * its figures, settles it and projects the result; the entries below only draw what came out. The
 * snapshots are made once, when the module loads, and two entries share the good one.
 */
import type { Save, TaxiShift } from '../../career/record'
import type { FamilyRecord } from '../../family/record'
import { newGame } from '../../shell/save/defaults'
import { Frame, gallery } from '../../ui/gallery/gallery.fixture'
import { settleTaxi } from '../settlement'
import { beginTaxiShift } from '../shift'
import { SummaryScreen } from './day-summary'
import { projectSummary, type SummaryMoment } from './project-summary'

const say = (action: string) => console.info(action)

/** A day's work with these figures. */
function day(
  today: Partial<TaxiShift['today']>,
  family: Partial<FamilyRecord> = {},
  moment: Partial<SummaryMoment> = {},
) {
  // A fresh save for each call, since settling changes the career and removes the shift.
  const save: Save = newGame()
  Object.assign(save.career, { days: 11, grow: 6, trips: 40, cash: 2846.5 })
  Object.assign(save.career.fam, { who: 'ba', hh: 'kid', picked: true, week: 2, day: 3, got: 930 }, family)
  // The constant in place of a random source keeps the shift the same on each load.
  const shift = beginTaxiShift('day', save.career, () => 0.4)
  Object.assign(shift.today, today)
  save.shift = shift
  const summary = settleTaxi(save)!
  // The settlement has changed `fam` by now, so the texts see the family after the shift. `moment`
  // is spread last and overrides the quiet defaults.
  return projectSummary(summary, {
    family: save.career.fam,
    pending: null,
    canNote: false,
    realNote: false,
    shareBusy: false,
    follow: null,
    adTrial: null,
    cityKing: null,
    ...moment,
  })
}

/**
 * The two parts of `bk` add up to the bonus, 283.5 + 26.5 = 310. The net is 642.3 - 64.2 + 88.5 +
 * 310 - 31.6 = 945.
 */
const good = day({
  gross: 642.3,
  comm: 64.2,
  tips: 88.5,
  bonus: 310,
  bk: { king: 283.5, speed: 26.5 },
  energy: 31.6,
  trips: 11,
  stars: [5, 5, 4.8, 5, 4.6],
  km: 64.27,
  kings: 3,
  raceWin: 1,
  grow: 9.5,
})
const sunday = day(
  { gross: 980, comm: 98, tips: 140, bonus: 60, energy: 40, trips: 14, stars: [5, 5, 5], km: 82 },
  { day: 6, got: 1210, keeps: { draw: 1, photo: 0, shell: 0 }, streak: 1 },
  { adTrial: { title: '接受广告之神的试炼', note: '让祂用爱督促作者更新', hide: '已严肃支持，不要再显示' } },
)
/**
 * Costs outweigh the fares here: 38 - 3.8 - 12.4 - 200 - 165 - 22 = -365.2. The error text also
 * brings up the help button.
 */
const bad = day(
  { gross: 38, comm: 3.8, energy: 12.4, fines: 200, repair: 165, tow: 22, trips: 1, stars: [2.1], km: 9, crashes: 4 },
  {},
  { pending: { label: '确认养家班次结算', busy: false, error: '保存尚未确认，请重试同一笔。' } },
)

export default gallery({
  'a good day': (
    <Frame>
      <SummaryScreen snapshot={good} onAction={say} />
    </Frame>
  ),
  'the end of a good week': (
    <Frame>
      <SummaryScreen snapshot={sunday} onAction={say} />
    </Frame>
  ),
  'a bad day, and its save failed': (
    <Frame>
      <SummaryScreen snapshot={bad} onAction={say} />
    </Frame>
  ),
  'on its side': (
    <Frame land>
      <SummaryScreen snapshot={good} onAction={say} />
    </Frame>
  ),
})
