// What speaks for and against the player after a collision, and how much.
import type { Encounter, TurnFacts } from './encounter'

/** What judges differ in. */
export interface VerdictProfile {
  /** sum of the weights from which a side is fully, and mainly, to blame */
  full: number
  main: number
  /** the other party's share over the range of a grade, when it isn't the same for all of it */
  mainShares?: readonly [number, number]
  minorShares?: readonly [number, number]
  /** parked cars and accident scenes are judged by rules of their own */
  parking?: boolean
  /** hits within the window from which money owed to the player is held back */
  fraudHits: number
  /** km/h up to which the player stands */
  stoppedKmh: number
  /** km/h that are fast without a limit, dry and in rain: the other party, the player */
  carFast: number
  rainCar: number
  riderFast: number
  rainRider: number
  /** km/h */
  carSlow: number
  /** s in a lane */
  steady: number
  /** km/h that are too much when little can be seen */
  lowVisKmh: number
  /** s since a lane change: too close, and without looking back */
  cutin: readonly [number, number]
  /** cosine of the angle up to which two drive the same way */
  sameHeading: number
  /** an argument has one of these numbers of lines */
  lines: readonly number[]

  // For whoever asks the judge
  /** s in which hits are counted, after the horn, and until the same car counts again */
  window: number
  bell: number
  sameCar: number
  /** m/s from which a rider's collision is judged */
  speed: number
  /** m/s and s after which the verdict is shown */
  settle: number
  wait: number
  /** what the other party's insurer pays in a shift: yuan, or units of 0.1 yuan */
  claimCap?: number
  claimCapMinor?: number
}

/** One collision. What is absent is not so; a time that never was is infinite. Speeds in km/h, times in seconds. */
export interface VerdictFacts extends Partial<TurnFacts> {
  kind: Encounter
  rv?: number
  cv?: number
  reverse?: boolean
  /** since the player's last lane change, and in his lane */
  laneChange?: number
  lane?: number
  /** the player moved towards the other one */
  youLateral?: boolean
  /** since the other one changed lanes */
  carCut?: number
  brakeCheck?: boolean
  wrong?: boolean
  riderRed?: boolean
  carStraightGhost?: boolean
  /** more than a fifth over the limit */
  turnSpeeding?: boolean
  youTurn?: 'L' | 'R' | null
  youTurnIllegal?: boolean
  redRight?: boolean
  noSignal?: boolean
  lim?: number
  /** speeds from which each is too fast: in general, in rain, and when little can be seen */
  rvMax?: number
  cvMax?: number
  rainMax?: number
  visMax?: number
  /** half over the limit */
  wayOver?: boolean
  rain?: boolean
  lowVis?: boolean
  night?: boolean
  highBeam?: boolean
  bell?: boolean
  shoulder?: string
  sidewalk?: boolean
  hwSlow?: boolean
  hardBrake?: boolean
  fatigue?: boolean
  /** on board is who or what suffers from a crash */
  food?: boolean
  hits?: number
  sameCar?: boolean
  taxi?: boolean
  freight?: boolean
  /** the other one is parked in a lane, where, or belongs to an accident scene */
  parked?: boolean
  accidentScene?: boolean
  parkingJunction?: boolean
  parkingHighway?: boolean
  /** told on the card only */
  scrape?: boolean
}

export type Side = 't' | 'y'
type Lines = readonly string[]
/** What both sides say. */
export type TwoSided = Readonly<Record<Side, Lines>>
/** The lines of an evidence, or of each of its variants. */
export type Talk = Lines | Readonly<Record<string, Lines | TwoSided>>

export interface Evidence {
  id: string
  /** above 0 it favours the player */
  w: number
  /** who brings it up: the player (y), the other party (t), each in his own words */
  side: Side | 'both'
  /** as the verdict quotes it */
  c: string
  lines: Lines | TwoSided
}

/** The facts with what follows from several of them; absent numbers compare as false. */
type Scene = ReturnType<typeof sceneOf>

export function sceneOf(facts: VerdictFacts, C: VerdictProfile) {
  const { rv = Number.NaN, cv = Number.NaN, laneChange = Number.NaN, carCut = Number.NaN } = facts
  const { lane = Number.NaN, hits = 0, rvMax, cvMax, rainMax, visMax = C.lowVisKmh } = facts
  const changed = laneChange < C.cutin[1]
  const cut = carCut < C.cutin[1]
  const { carTurn, carTurnCut, carRightPass, youTurn, youLateral } = facts
  return {
    ...facts,
    rv,
    cv,
    hits,
    visMax,
    /** the other one's turn cut across a player who went straight on */
    turnCause: Boolean(carTurn && carTurnCut && !youTurn && !carRightPass),
    changed,
    changedClose: laneChange < C.cutin[0],
    cut,
    cutClose: carCut < C.cutin[0],
    someoneCut: Boolean(youLateral || changed || cut),
    isSteady: lane >= C.steady,
    stands: rv <= C.stoppedKmh && !facts.reverse,
    isFast: rv >= (rvMax ?? C.riderFast),
    carIsFast: cv >= (cvMax ?? C.carFast),
    isFastInRain: Boolean(facts.rain) && rv >= (rainMax ?? C.rainRider),
    carIsFastInRain: Boolean(facts.rain) && cv >= (rainMax ?? C.rainCar),
    carIsSlow: cv < C.carSlow,
    isFraud: hits >= C.fraudHits,
  }
}

/** A turning player has to give way, except to who hits him from behind. */
export const turnsAcross = ({ youTurn, carTurn, carStraightGhost, kind, reverse }: VerdictFacts): boolean =>
  Boolean(youTurn) && !carTurn && !reverse && kind !== 'rear' && (kind !== 'ahead' || Boolean(carStraightGhost))

interface Row {
  id: string
  side: Evidence['side']
  when(scene: Scene): unknown
  w: number | ((scene: Scene) => number)
  c: string | ((scene: Scene) => string)
  /** which of its lines are spoken */
  variant?(scene: Scene): string
}

/** Of two equal weights the one further up is quoted. */
const ROWS: readonly Row[] = [
  { id: 'rear', side: 'y', w: 3, when: s => s.kind === 'rear' && !s.reverse, c: '对方没保持安全车距' },
  { id: 'ahead', side: 't', w: -4, when: s => s.kind === 'ahead' && !s.reverse && !s.turnCause, c: '你追尾前车' },
  {
    id: 'lateral',
    side: 't',
    w: -4,
    when: s => s.youLateral && (s.kind === 'side' || s.turnCause),
    c: '你向邻道横移时未让行',
  },
  {
    id: 'cutin',
    side: 't',
    w: s => (s.changedClose ? -4 : -2),
    when: s => !s.youLateral && (s.kind === 'side' || s.turnCause) && s.changed,
    c: s => (s.changedClose ? '你切入时离车太近，对方来不及刹' : '你变道没注意后方来车'),
    variant: s => (s.changedClose ? 'near' : 'far'),
  },
  {
    id: 'carCut',
    side: 'y',
    w: s => (s.cutClose ? 4 : 2),
    when: s => s.kind === 'side' && s.cut && !s.youLateral && !s.changed,
    c: s => (s.cutClose ? '对方变道切到你车前，你来不及刹' : '对方变道没注意你'),
    variant: s => (s.cutClose ? 'near' : 'far'),
  },
  { id: 'brakeCheck', side: 'y', w: 2, when: s => s.brakeCheck, c: '对方别车后故意急刹' },
  {
    id: 'carTurn',
    side: 'y',
    w: 3,
    when: s =>
      s.carTurn &&
      !s.youTurn &&
      !s.carRightPass &&
      (s.carTurnCut || (!s.riderRed && !s.wrong && !s.reverse && s.kind !== 'ahead')),
    c: '对方转弯没让直行',
  },
  { id: 'carTurnIllegal', side: 'y', w: 4, when: s => s.carTurnIllegal && s.carTurnCut, c: '对方不按导向车道行驶' },
  { id: 'youTurnIllegal', side: 't', w: -4, when: s => s.youTurnIllegal && s.kind !== 'rear', c: '你不按导向车道行驶' },
  { id: 'turnSpeed', side: 't', w: -2, when: s => s.turnCause && s.turnSpeeding, c: '你超限速20%以上' },
  {
    id: 'youTurn',
    side: 't',
    w: -4,
    when: turnsAcross,
    c: s => (s.redRight ? '你红灯右转没让放行的车' : '你转弯没让直行车'),
    variant: s => (s.redRight ? 'red' : 'turn'),
  },
  {
    id: 'center',
    side: 't',
    w: -4,
    when: s => s.kind === 'front' && !s.wrong && !s.carTurn && !s.youTurn && !s.reverse,
    c: '你越过中线',
  },
  { id: 'wrong', side: 't', w: -4, when: s => s.wrong, c: '你逆行' },
  { id: 'riderRed', side: 't', w: -4, when: s => s.riderRed, c: '你闯红灯' },
  { id: 'reverse', side: 't', w: -4, when: s => s.reverse, c: '你倒车没看后方' },
  { id: 'sidewalk', side: 't', w: -2, when: s => s.sidewalk, c: '你开上了人行道' },
  {
    id: 'shoulder',
    side: 't',
    w: -2,
    when: s => s.shoulder,
    c: s => (s.shoulder === '应急车道' ? '你占用应急车道' : '你开上了路肩'),
    variant: s => (s.shoulder === '应急车道' ? 'lane' : 'edge'),
  },
  {
    id: 'both',
    side: 'both',
    w: 0,
    when: s =>
      (s.kind === 'side' || s.kind === 'cross') &&
      !s.someoneCut &&
      !s.carTurn &&
      !s.youTurn &&
      !s.riderRed &&
      !s.wrong &&
      !s.reverse,
    c: s => (s.kind === 'cross' ? '双方都没减速让行' : '双方都没保持横向距离'),
    variant: s => s.kind,
  },
  {
    id: 'steady',
    side: 'y',
    w: 1,
    when: s => s.isSteady && !s.youLateral && !s.changed && !s.wrong && !s.reverse && !s.youTurn && s.kind !== 'ahead',
    c: '你一直在本车道',
  },
  {
    id: 'stopped',
    side: 'y',
    w: 2,
    when: s => s.stands && !s.youLateral && !s.changed && s.kind !== 'ahead' && !s.sidewalk && !s.shoulder,
    c: '你当时已经停稳',
  },
  {
    id: 'carFast',
    side: 'y',
    w: 1,
    when: s => s.carIsFast,
    c: s => (s.cvMax === undefined ? '对方车速过快' : '对方超速'),
  },
  { id: 'rainCar', side: 'y', w: 1, when: s => s.carIsFastInRain, c: '对方雨天没减速' },
  {
    id: 'fogCar',
    side: 'y',
    w: 1,
    when: s => s.lowVis && s.cv > s.visMax,
    c: s => `能见度这么低，对方还开到 ${s.visMax} km/h 以上`,
  },
  {
    id: 'riderFast',
    side: 't',
    w: -1,
    when: s => s.isFast,
    c: s => (s.rvMax === undefined ? '你车速过快' : '你超速'),
  },
  { id: 'wayOver', side: 't', w: -1, when: s => s.wayOver, c: '你超速五成以上' },
  { id: 'rainRider', side: 't', w: -1, when: s => s.isFastInRain, c: '你雨天骑太快' },
  {
    id: 'fogRider',
    side: 't',
    w: -1,
    when: s => s.lowVis && s.rv > s.visMax,
    c: s => `能见度这么低，你还开到 ${s.visMax} km/h 以上`,
  },
  { id: 'hwSlow', side: 't', w: -2, when: s => s.hwSlow && s.kind === 'rear', c: '你在高速上低于最低车速' },
  { id: 'hardBrake', side: 't', w: -2, when: s => s.hardBrake && s.kind === 'rear', c: '你前面没车没灯却急刹' },
  {
    id: 'noSignal',
    side: 't',
    w: -1,
    when: s => s.noSignal && (s.youLateral || s.changed || s.youTurn),
    c: s => (s.youTurn ? '你转弯没打转向灯' : '你变道没打转向灯'),
  },
  { id: 'highBeam', side: 't', w: -0.5, when: s => s.highBeam && s.kind === 'front', c: '你会车没切近光' },
  { id: 'fatigue', side: 't', w: -1, when: s => s.fatigue, c: '你疲劳驾驶' },
  { id: 'bell', side: 'y', w: 0.5, when: s => s.bell, c: '你撞前按喇叭提醒过' },
  { id: 'carSlow', side: 't', w: -0.5, when: s => s.carIsSlow && s.kind !== 'rear', c: '对方车速不快' },
  { id: 'sameCar', side: 'y', w: 1, when: s => s.sameCar, c: '对方撞了一次又撞一次' },
  {
    // Who stands and is hit again and again has done nothing.
    id: 'repeat',
    side: 't',
    w: s => -Math.min(3, s.hits - 1),
    when: s => s.hits >= 2 && !s.stands,
    c: s => (s.isFraud ? `你一分钟内撞了 ${s.hits} 次车` : '你短时间内接连碰撞'),
    variant: s => (s.isFraud ? 'fraud' : 'again'),
  },
]

/** What holds, in the order of the table. */
export function evidenceOf(facts: VerdictFacts, C: VerdictProfile, talk: Readonly<Record<string, Talk>>): Evidence[] {
  const scene = sceneOf(facts, C)
  const told = <T extends string | number>(value: T | ((scene: Scene) => T)): T =>
    typeof value === 'function' ? value(scene) : value
  return ROWS.filter(row => row.when(scene)).map(({ id, side, w, c, variant }) => {
    const lines = talk[id]
    const spoken = variant ? (lines as Record<string, Lines | TwoSided>)[variant(scene)] : (lines as Lines)
    return { id, side, w: told(w), c: told(c), lines: spoken }
  })
}
