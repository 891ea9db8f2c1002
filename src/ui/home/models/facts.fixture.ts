// What the home screen of a driver on his twelfth day is made of.
import type { Save } from '../../../career/record'
import type { HomeFacts } from './garage'

/**
 * Stands for both freight and delivery: not unlocked marks them as uninstalled in the navigation,
 * and not installed keeps the rider's own Apps away.
 */
const locked = { unlocked: false, installed: false }

/**
 * `more` is spread last and replaces whole top-level facts, it doesn't merge into them: a test
 * that passes `careers` has to give all of its fields. The months of Date start at 0, so `now` is
 * 26 December 2026.
 */
export const homeFacts = (save: Save, more: Partial<HomeFacts> = {}): HomeFacts => ({
  save,
  now: new Date(2026, 11, 26),
  land: save.career.land,
  careers: {
    pending: !!more.change,
    blocked: false,
    busInstalled: false,
    freightAccess: locked,
    deliveryAccess: { ...locked, hint: '一次性安装费 ¥550' },
  },
  change: null,
  app: null,
  sheet: null,
  wanted: null,
  launch: null,
  storage: { readWarning: false, provisional: false, found: false, missing: false },
  ads: true,
  playlist: false,
  notes: true,
  sharing: false,
  cloudPending: false,
  cityKing: null,
  tripCity: '江城',
  medal: () => '',
  family: {
    picked: true,
    week: 2,
    got: 930,
    goal: 1500,
    reached: false,
    goalText: '多陪陪孩子',
    wishes: [
      { name: '新书包', price: 120, owned: true },
      { name: '给妈换个按摩椅', price: 1800, owned: false },
      { name: '全家福', price: 260, owned: false },
    ],
  },
  bus: null,
  freight: null,
  delivery: {},
  carrying: false,
  ...more,
})

/**
 * The start clocks are minutes after midnight, 420 being 07:00 and 600 being 10:00. Both buttons
 * can be pressed, because no run is starting and slots are left.
 */
export const busHome: NonNullable<HomeFacts['bus']> = {
  kinds: [
    { id: 'peak', name: '早高峰', startClock: 420 },
    { id: 'offpeak', name: '平峰', startClock: 600 },
  ],
  starting: null,
  depot: {
    runs: 31,
    slotsLeft: 2,
    route: { name: '社区环线', duration: '约 12 分钟', passes: true, stars: '★★', members: 128 },
    energyWarning: '油量 20%，跑完本线约需 31%，建议先在场站加满',
    forecasts: [
      {
        planId: 'p1',
        kind: 'peak',
        title: '早高峰预报',
        weatherText: '途中有雨',
        scenarioText: '学生放学',
        peakRangeText: '18–24 人',
        vehicleAdvice: '',
        challenges: [],
      },
    ],
  },
}
