/*
 * Turns the highway guide into a line for the strip. The guide's `k` picks an entry of ADVICE,
 * which supplies arrow, label, tip and whether the driver is doing something wrong;
 * highwayGuideLine then adds the distance and the average speed. It returns null when there is no
 * guide or a junction comes first, and guideLine then goes on to turns and places. The toll texts
 * and the toll speed test are exported because the strip of the city map uses them as well.
 */
import type { HighwayGuide } from '../../../sim/highway/guide'
import type { PhoneDrive } from './drive'
import { type GuideLine, shownDistance, stripLine, warned } from './strip-line'

interface Advice {
  arrow: string
  label: string
  tip: string
  /** there is no distance to tell */
  near?: boolean
  /**
   * Only colours the strip as a warning; the entry has to choose a fitting tip itself.
   */
  isWrong?: boolean
}

/** m before a fork within which the car should be in the right lane */
const LANE_BY = 160
/** km/h, and m before the barrier: faster is too fast */
const TOLL_SPEED = 25
const TOLL_BY = 60
/** km/h over the measured stretch */
const SECTION_LIMIT = 120
/**
 * The arrow of `hw` tilts right above this value and left below its negative; at exactly 0.012 it
 * still points straight up.
 */
const BEND = 0.012

export const TOLL_TOO_FAST = '太快了！ETC 车道限速 20'
export const TOLL_SLOWLY = 'ETC 车道 · 减速到 20 以下'

/**
 * Both limits are exclusive: 26 km/h at 59 m is too fast, but 25 at 59 m or 26 at 60 m is not.
 */
export const tooFastForToll = (speed: number, metres: number): boolean => speed > TOLL_SPEED && metres < TOLL_BY

const laneHint = ({ lane }: HighwayGuide): string => (lane ? '保持最右车道' : '先靠右')
/**
 * laneHint asks for the right lane at any distance; this decides from when on staying out of it is
 * marked as wrong.
 */
const isInWrongLane = ({ lane, d }: HighwayGuide): boolean => !lane && d < LANE_BY

const SERVICE_AREA = {
  entry: () => '服务区匝道限速 60 · 前方加油、充电',
  plaza: () => '服务区限速 40 · 靠右停车补能，继续前行返回主线',
  exit: (name: string) => `回程匝道限速 60 · 继续前行汇入${name}`,
}

const toll = (guide: HighwayGuide, label: string, slowly: string): Advice => {
  const isWrong = tooFastForToll(guide.kmh, guide.d)
  return { arrow: '↑', label, tip: isWrong ? TOLL_TOO_FAST : slowly, isWrong }
}

/**
 * Typed as a Record over `k`, so a new kind of guide won't compile until it has an entry here.
 */
const ADVICE: Record<HighwayGuide['k'], (guide: HighwayGuide) => Advice> = {
  on: guide => ({
    arrow: '↱',
    label: ' 上高速',
    tip: `${guide.name}入口 · ${laneHint(guide)}`,
    isWrong: isInWrongLane(guide),
  }),
  ramp: ({ name }) => ({ arrow: '↑', near: true, label: '匝道 限速 60', tip: `前面汇入${name}` }),
  mrg: ({ name }) => ({ arrow: '↖', near: true, label: `汇入${name}`, tip: '左边多出两条车道，保持车道往前开' }),
  // Without a phase the car is treated as leaving the service area.
  sa: ({ name, saName, saPhase = 'exit' }) => ({
    arrow: '↑',
    label: saName || '服务区',
    tip: SERVICE_AREA[saPhase](name),
  }),
  hw: ({ name, c = 0 }) => ({
    arrow: c > BEND ? '↗' : c < -BEND ? '↖' : '↑',
    label: ' 出口',
    tip: `沿${name}直行 · 区间测速 120`,
  }),
  exit: guide => ({
    arrow: '↱',
    label: ' 出口',
    tip: `往${guide.sign} · ${laneHint(guide)}`,
    isWrong: isInWrongLane(guide),
  }),
  off: () => ({ arrow: '↑', label: ' 收费站', tip: '出口匝道限速 60，提前减速' }),
  tollIn: guide => toll(guide, ' 入口收费站', 'ETC 车道 · 减速到 20 以下，抬杆不扣费'),
  toll: guide => toll(guide, ' 收费站', TOLL_SLOWLY),
}

/** What the driver of a long ride has to know of the highway; null while a junction comes first. */
export function highwayGuideLine(sim: PhoneDrive): GuideLine | null {
  const guide = sim.hwGuide()
  if (!guide) return null
  if (guide.k === 'on' && sim.order) {
    const turn = sim.navTurn()
    // Ramps don't count as junctions here. On a tie the highway wins, as the turn must be strictly
    // nearer.
    if (turn && !turn.ramp && turn.d! < guide.d) return null
  }
  const { arrow, near, label, tip, isWrong = false } = ADVICE[guide.k](guide)
  const distance = near ? null : shownDistance(sim, guide.d)
  return stripLine({ className: warned('hw', isWrong), arrow, distance, label, tip, chip: sectionChip(guide) })
}

/**
 * Undefined means there is nothing to measure and no chip; 0 means no average yet and shows a
 * dash.
 */
const sectionChip = ({ avg }: HighwayGuide): GuideLine['chip'] =>
  avg === undefined
    ? null
    : { className: avg > SECTION_LIMIT ? 'sec over' : 'sec', text: `区间均速 ${avg ? Math.round(avg) : '—'}` }
