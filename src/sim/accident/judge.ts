// Who is to blame for a collision. A judge knows the facts he is told and nothing else.

import { type Arguing, arguing } from './argument'
import { type Grade, TIER } from './card'
import { classify, type Encounter, type VehiclePose } from './encounter'
import {
  type Evidence,
  evidenceOf,
  sceneOf,
  type Talk,
  turnsAcross,
  type VerdictFacts,
  type VerdictProfile,
} from './evidence'
import { type ExcusePools, RIDER_EXCUSES } from './excuses'
import { accidentSceneJudge, parkingJudge } from './parked'
import { RIDER_TALK } from './rider-talk'

export interface Judgement {
  ev: Evidence[]
  /** sum of the weights */
  S: number
  verdict: Grade
  /** of the cost, borne by the other party */
  share: number
  /** what he owes the player is held back */
  hold: boolean
  /** the conclusion, a whole sentence */
  c: string
}

export interface Judge {
  C: VerdictProfile
  TIER: typeof TIER
  classify(rider: VehiclePose, car: VehiclePose): Encounter
  evidence(facts: VerdictFacts): Evidence[]
  judge(facts: VerdictFacts): Judgement
  shareOf(S: number, verdict: Grade): number
  script: Arguing
}

/** Lines that replace the riders' ones, and excuses. */
export interface JudgeTalk {
  lines: Readonly<Record<string, Talk>>
  excuse: ExcusePools
}

/** Makes a judge of his own memory: he repeats no words soon. */
export function create(C: VerdictProfile, talk?: JudgeTalk): Judge {
  const lines = { ...RIDER_TALK, ...talk?.lines }
  const evidence = (facts: VerdictFacts) => evidenceOf(facts, C, lines)
  return {
    C,
    TIER,
    classify: (rider, car) => classify(rider, car, C.sameHeading),
    evidence,
    judge: facts => judge(facts, C, evidence),
    shareOf: (S, verdict) => shareOf(S, verdict, C),
    script: arguing(C.lines, talk?.excuse ?? RIDER_EXCUSES),
  }
}

function judge(facts: VerdictFacts, C: VerdictProfile, evidence: Judge['evidence']): Judgement {
  if (C.parking && facts.accidentScene) return accidentSceneJudge(facts, C)
  const scene = sceneOf(facts, C)
  // Who only scrapes along a parked car is judged like anyone else.
  if (C.parking && facts.parked && (facts.reverse || scene.isFast || facts.kind !== 'side')) {
    return parkingJudge(facts, C)
  }
  const ev = evidence(facts)
  const S = Math.round(ev.reduce((sum, { w }) => sum + w, 0) * 100) / 100
  const [verdict, share] = precedence(facts, scene.turnCause, S, C)
  const hold = scene.isFraud && verdict !== 'even' && TIER[verdict].share > 0
  return { ev, S, verdict, share, hold, c: conclusion(ev, verdict) }
}

function gradeOf(S: number, { full, main }: VerdictProfile): Grade {
  if (S >= full) return 'them'
  if (S >= main) return 'themMain'
  if (S > -main) return 'even'
  return S > -full ? 'youMain' : 'you'
}

function shareOf(S: number, verdict: Grade, { full, main, mainShares, minorShares }: VerdictProfile): number {
  const spread = (range: readonly [number, number], from: number) =>
    Math.round((range[0] + ((S - from) / (full - main)) * (range[1] - range[0])) * 1e4) / 1e4
  if (mainShares && verdict === 'themMain') return spread(mainShares, main)
  if (minorShares && verdict === 'youMain') return spread(minorShares, -full)
  return TIER[verdict].share
}

/** Turns are judged by who has to give way; what else speaks for and against a driver changes little. */
function precedence(facts: VerdictFacts, turnCause: boolean, S: number, C: VerdictProfile): [Grade, number] {
  const { kind, riderRed, wrong, reverse, turnSpeeding, youLateral, carTurnIllegal, youTurnIllegal } = facts
  const { laneChange = Number.POSITIVE_INFINITY } = facts
  let verdict = gradeOf(S, C)
  let share = shareOf(S, verdict, C)
  if (turnCause) {
    if (riderRed || wrong || reverse) [verdict, share] = ['youMain', 0.3]
    else if (turnSpeeding || youLateral || laneChange < C.cutin[0]) [verdict, share] = ['even', 0.5]
    else if (carTurnIllegal || verdict === 'them') [verdict, share] = ['them', 1]
    else [verdict, share] = ['themMain', Math.max(0.7, shareOf(Math.max(2, S), 'themMain', C))]
  }
  if (turnsAcross(facts) && share > 0.3) [verdict, share] = ['youMain', 0.3]
  if (youTurnIllegal && kind !== 'rear' && !carTurnIllegal) [verdict, share] = ['you', 0]
  return [verdict, share]
}

/** Quotes the heaviest evidence. */
function conclusion(ev: Evidence[], verdict: Grade): string {
  const pos = ev.filter(({ w }) => w > 0).sort((a, b) => b.w - a.w)
  const neg = ev.filter(({ w }) => w < 0).sort((a, b) => a.w - b.w)
  const quote = (list: Evidence[]) => list.slice(0, 2).map(({ c }) => c)
  const but = (list: Evidence[]) => list.slice(0, 1).map(({ c }) => `但${c}`)
  const sentence = {
    them: () => [...quote(pos), '对方全责'],
    you: () => [...quote(neg), '你全责'],
    themMain: () => [pos[0].c, ...but(neg), '对方主要责任'],
    youMain: () => [neg[0].c, ...but(pos), '你主要责任'],
    even: () => {
      if (pos[0] && neg[0]) return [pos[0].c, ...but(neg), '各担一半']
      return [ev.find(({ id }) => id === 'both')?.c ?? '双方都有过错', '各担一半']
    },
  }
  return sentence[verdict]().join('，')
}
