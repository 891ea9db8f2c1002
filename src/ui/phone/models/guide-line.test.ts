/*
 * Checks the strip's texts, arrows and warning classes at the exact values where they change. Each
 * case builds a drive on an order, overrides what matters to it, and mostly goes through
 * guideLine, so the order of precedence is tested too. The two kinds of turn are called directly,
 * which keeps the choice between highway, turn and place out of those cases. Many rows come in
 * pairs on either side of a limit, so changing a constant in the tested code means moving both
 * rows.
 */
import { describe, expect, test } from 'vitest'
import type { HighwayGuide } from '../../../sim/highway/guide'
import { C } from '../../../world/constants'
import type { Intersection } from '../../../world/junction'
import type { PhoneDrive } from './drive'
import { type GuideTarget, guideLine, routeTurnGuideLine, turnGuideLine } from './guide-line'
import { onOrder } from './phone-drive.fixture'

/**
 * The car's speed is kept in m/s, so the km/h of the tables are multiplied by this.
 */
const KMH = 1 / 3.6
const it = { id: 1, dir: null } as Intersection
const target: GuideTarget = { z: 600, planned: true, tone: 'dest', name: '目的地', zone: '蓝色' }

/** On the way to the destination; the car stands in the right lane, 100 m along the road. */
const drive = (more: Partial<PhoneDrive> = {}, p: Partial<PhoneDrive['p']> = {}) => {
  // `more` replaces members of the drive itself, `p` only single fields of the car, whose other
  // values stay as the fixture set them.
  const sim = onOrder('trip', {}, more)
  Object.assign(sim.p, p)
  return sim
}

/**
 * An exit 100 m ahead with the car in the proper lane, so nothing is wrong unless a case overrides
 * it.
 */
const highway = (guide: Partial<HighwayGuide>, more: Partial<PhoneDrive> = {}) =>
  guideLine(
    drive({
      hwGuide: () => ({ k: 'exit', d: 100, name: '机场高速', sign: '机场', lane: true, kmh: 90, ...guide }),
      ...more,
    }),
    target,
  )

describe('the strip', () => {
  // Both limits are exclusive: 29.9 counts as arrived, 30 as near, and 150 is still straight on.
  test.each([
    [29.9, '↱', '到达目的地附近，靠右停进蓝色区域'],
    [30, '↱', '即将到达目的地，请提前靠右'],
    [150, '↑', /^沿.+直行$/],
  ])('speaks of a destination %s m away', (d, arrow, tip) => {
    const line = guideLine(drive(), { ...target, d })
    expect(line).toMatchObject({ arrow, tip: expect.stringMatching(tip) })
  })

  // 249 m makes 996, which rounds to 1000 but stays in metres; 250 m makes 1000 and changes to
  // kilometres. A place already passed shows 0.
  test('shows four times the metres of the road, and never less than none', () => {
    const shown = [249, 250, -8].map(d => guideLine(drive(), { ...target, d }).distance)
    expect(shown).toEqual([
      { value: '1000', unit: '米' },
      { value: '1.0', unit: '公里' },
      { value: '0', unit: '米' },
    ])
  })

  // For the left turn the car is two lanes off. At 33 km/h nine seconds are only about 83 m, so
  // the fixed 220 m decides: 200 warns, 221 just gives the hint. Going straight on needs neither
  // lane nor low speed, hence no warning at 90.
  test.each<[kmh: number, x: number, d: number, dir: 'L' | 'R' | 'S', className: string, tip: string]>([
    [32, C.LANE, 60, 'R', 'turn', '到路口向右打方向'],
    [33, C.LANE, 60, 'R', 'turn wrong', '先减速到 30 以下再拐'],
    [33, C.LANE, 200, 'L', 'turn wrong', '先靠左'],
    [33, C.LANE, 221, 'L', 'turn', '先靠左'],
    [90, C.LANE, 60, 'S', 'turn', '路口直走'],
  ])('at %s km/h, x %s and %s m before a turn %s', (kmh, x, d, dir, className, tip) => {
    const lanes = { L: -C.LANE, S: 0, R: C.LANE }
    const sim = drive({ turnGuideLane: (_, dir) => lanes[dir] }, { v: kmh * KMH, x })
    expect(turnGuideLine(sim, { it, d, dir })).toMatchObject({ className, tip })
  })

  // At 0 the bus is inside the turn: no distance is shown, so the label loses its leading space
  // and the tip changes.
  test.each<[d: number, junction: boolean, label: string, tip: string]>([
    [60, true, ' 右转', '路口右转，减速让行'],
    [0, true, '右转', '留出车尾空间'],
    [60, false, ' 右弯', '提前减速，沿弯道行驶'],
  ])('leads a bus %s m before its turn', (d, junction, label, tip) => {
    const sim = drive({ turnGuideLane: () => C.LANE })
    expect(routeTurnGuideLine(sim, { dir: 'R', d, junction, it })).toMatchObject({ label, tip, className: 'turn' })
  })

  // The car stands at 100, so `z: 100 + gap` puts the target that far ahead. 90 and -5 themselves
  // still count as following well.
  test.each([
    [90, '跟紧前方红色目标车'],
    [91, '目标越来越远，加速跟上！'],
    [-5, '跟紧前方红色目标车'],
    [-6, '你超过目标了，让它在前面'],
  ])('watches a car that is %s m ahead', (gap, tip) => {
    expect(guideLine(drive(), { ...target, planned: false, chase: true, z: 100 + gap }).tip).toBe(tip)
  })

  // The lane warning starts below 160 m, though the hint is there before. At the toll 25 km/h
  // still passes, although the text asks for 20.
  test.each<[Partial<HighwayGuide>, className: string, tip: string]>([
    [{ d: 160, lane: false }, 'hw', '往机场 · 先靠右'],
    [{ d: 159, lane: false }, 'hw wrong', '往机场 · 先靠右'],
    [{ k: 'toll', d: 50, kmh: 25 }, 'hw', 'ETC 车道 · 减速到 20 以下'],
    [{ k: 'toll', d: 50, kmh: 26 }, 'hw wrong', '太快了！ETC 车道限速 20'],
  ])('knows the highway: %o', (guide, className, tip) => expect(highway(guide)).toMatchObject({ className, tip }))

  // No average means no chip, while 0 means a chip with a dash. 120 is still within the limit.
  test('names the average speed, once there is one', () => {
    expect([undefined, 0, 120, 120.6].map(avg => highway({ avg }).chip)).toEqual([
      null,
      { className: 'sec', text: '区间均速 —' },
      { className: 'sec', text: '区间均速 120' },
      { className: 'sec over', text: '区间均速 121' },
    ])
  })

  // The entry is 400 m away: a junction at 200 m goes first, one at 500 m has to wait.
  test('speaks of a junction before the highway that lies behind it', () => {
    const entry = { k: 'on', d: 400 } as const
    expect(highway(entry, { navTurn: () => ({ it, d: 200, dir: 'R' }) }).label).toBe(' 右转')
    expect(highway(entry, { navTurn: () => ({ it, d: 500, dir: 'R' }) }).label).toBe(' 上高速')
  })
})
