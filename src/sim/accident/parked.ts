// Whoever runs into something that stands is judged by fixed rules: nothing else that he did well outweighs it.
import { type Evidence, sceneOf, type VerdictFacts, type VerdictProfile } from './evidence'
import type { Judgement } from './judge'

const WARNED = '前方事故现场已开双闪、后方设置三角警示牌'

/** An accident with hazard lights on and a warning triangle behind it. */
export function accidentSceneJudge(facts: VerdictFacts, C: VerdictProfile): Judgement {
  const reason = facts.reverse
    ? '倒车撞上事故车'
    : sceneOf(facts, C).isFast
      ? '超速撞上事故车'
      : '未避让已警示的事故现场'
  const lines = ['三角牌我摆得老远，他直接开进来了。', '双闪一直亮着呢，比过年还热闹。']
  const ev: Evidence[] = [{ id: 'accidentScene', side: 't', w: -4, c: WARNED, lines }]
  return { ev, S: -4, verdict: 'you', share: 0, hold: false, c: `${reason}，你全责` }
}

/** A car parked in a lane, against the rules. */
export function parkingJudge(facts: VerdictFacts, C: VerdictProfile): Judgement {
  const { reverse, parkingHighway, parkingJunction } = facts
  const { isFast, isFraud } = sceneOf(facts, C)
  const parked: Evidence = {
    id: 'parking',
    side: 'y',
    w: 1,
    c: '违停占道',
    lines: ['他把车停在行车道上，当自家院子呢。', '开着双闪也不等于能停这儿啊。'],
  }
  const cause = (side: 'y' | 't', w: number, c: string): Evidence[] => {
    const more = side === 'y' ? '他往这儿一停，整条路都堵成粥了。' : '我停得不对，可他也得看着路开啊。'
    return [parked, { id: 'parkingCause', side, w, c, lines: [c, more] }]
  }
  if (reverse || isFast) {
    const reason = reverse ? '你倒车撞上违停车' : '你超速撞上违停车'
    return { ev: cause('t', -4, reason), S: -3, verdict: 'you', share: 0, hold: false, c: `${reason}，你全责` }
  }
  if (parkingJunction || parkingHighway) {
    const reason = parkingHighway ? '对方在高速行车道违停' : '对方在路口范围违停'
    return { ev: cause('y', 2, reason), S: 2, verdict: 'themMain', share: 0.7, hold: isFraud, c: `${reason}，对方主责` }
  }
  return {
    ev: cause('t', -2, '你未避让前方占道车辆'),
    S: -2,
    verdict: 'youMain',
    share: 0.3,
    hold: isFraud,
    c: '违停占道，对方次责；你主责',
  }
}
