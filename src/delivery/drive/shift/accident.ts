// A collision with a vehicle is judged and booked at once. The quarrel on the phone comes afterwards and changes nothing.
import { wrapAngle } from '../../../core/math'
import { lateralCut, type TurnEvidence, turnFacts } from '../../../sim/accident/encounter'
import type { VerdictFacts } from '../../../sim/accident/evidence'
import { create, type Judge } from '../../../sim/accident/judge'
import { deliveryConfig } from '../../constants'
import { settleCollision } from '../../money/mishaps'
import { carried } from '../../shift'
import type { ImpactScene, RideImpact } from '../ride-contacts'
import { directionInto, frame, type LanePlace } from '../street/lanes'
import type { DeliveryTraffic } from '../street/traffic'
import { BODIES, type TrafficAgent } from '../street/vehicles'
import { verdictModel } from './models/verdict'
import { isAgainstTraffic, LANE_WIDTH } from './road-rules'
import type { RiderShift } from './shift'

const C = deliveryConfig.verdict
/** s in which another contact with the same vehicle is the same collision */
const SAME_HIT = 1.5
/** s that a card stays beyond its quarrel: for the stamp, and to read it */
const AFTER_QUARREL = 9.2
/** rad off the heading on entry from which he turns */
const TURNING = 0.35
/** m/s */
const BACKING = -0.3

export const riderJudge = (): Judge => create(C)

/**
 * The sign is lost here, so −2 m/s reads as 7 km/h. That is why verdictFacts reports reversing as
 * a fact of its own.
 */
const kmh = (speed: number) => Math.round(Math.abs(speed) * 3.6)

/** Of two lanes, only the outer one may turn right, and only the inner one left. */
function turnOf({ segments }: DeliveryTraffic, { curve, t }: TrafficAgent): TurnEvidence | null {
  // Null stands for an agent that is on no curve or goes straight on; turnFacts then gets no turn
  // to weigh.
  const dir = curve && directionInto(curve.from, curve.to)
  if (!curve || (dir !== 'L' && dir !== 'R')) return null
  const { from } = curve
  // The car lanes of the same road and direction. With lanes at u 2 and 5, a right turn is allowed
  // from 5 and a left one from 2; a single lane is both largest and smallest, so it allows both.
  const lanes = segments.filter(it => it.road === from.road && it.dir === from.dir && it.kind === 'car').map(it => it.u)
  const mayTurn = from.kind === 'bike' || from.u === (dir === 'R' ? Math.max(...lanes) : Math.min(...lanes))
  // The end of the lane he comes from, which is where the curve starts.
  const { x, z, yaw } = frame(from, from.length)
  return { fromX: x, fromZ: z, fromYaw: yaw, dir, progress: t, allowed: mayTurn ? dir : 'S', rightPass: false }
}

/** He moves out of his lane, towards the other one. */
function cutsAcross({ road, u, forward }: LanePlace, { rider, car }: ImpactScene): boolean {
  // Both values are positive towards −x on a road along z, and towards +z on a road along x: the
  // right-hand side of one who rides towards growing z or x.
  const [sideways, aside] =
    road.axis === 'z' ? [-Math.sin(rider.yaw), rider.x - car.x] : [Math.cos(rider.yaw), car.z - rider.z]
  // Turns both values round for the opposite direction, so that positive means the rider's own
  // right.
  const sign = forward >= 0 ? 1 : -1
  // The first argument is the distance from the middle of the lane: a u of 1.7 lane widths lies in
  // the lane whose middle is 1.5, so it is 0.2 widths off.
  return lateralCut(u - (Math.floor(u / LANE_WIDTH) + 0.5) * LANE_WIDTH, rider.v * sideways * sign, aside * sign)
}

export const accident = {
  // A card that still waits counts as well as the one on view.
  hasVerdict(): boolean {
    return !!this.verdictView || this.verdicts.length > 0
  },

  verdictHit(impact: RideImpact, scene: ImpactScene): void {
    const { judge, rules, time } = this
    const { id, speed } = impact
    const last = rules.verdictLast
    // A repeated contact books nothing and does not renew `last.at`. After a hit at 10.0 s, one at
    // 11.0 s is passed over, but one at 11.6 s is judged anew.
    if (last?.id === id && time - last.at < SAME_HIT) {
      if (last.verdict !== 'them') this.shake(speed * deliveryConfig.steady.hit)
      return
    }
    // Call this once for each judged collision, and only after the check above, because it also
    // writes to the hit log.
    const facts = this.verdictFacts(id, scene)
    const judgement = judge.judge(facts)
    const { verdict, hold } = judgement
    rules.verdictLast = { id, at: time, verdict }
    if (verdict !== 'them') this.shake(speed * deliveryConfig.steady.hit)
    // The money is settled before the card is made, since the card shows this outcome.
    const outcome = settleCollision(this.data, verdict, speed, hold)
    const plot = judge.script(facts, judgement, this.stage.chance)
    const card = verdictModel(impact, scene, { facts, judgement, plot, outcome })
    const model = { ...card, id: ++this.verdictSeq, sound: !!this.data.career.sound }
    // Gaps are in ms, life in s: gaps of 800 and 1200 give 2 + 9.2 = 11.2 s.
    const life = plot.events.reduce((sum, { gap }) => sum + gap, 0) / 1000 + AFTER_QUARREL
    // A card that still waits is dropped: its money is booked.
    this.verdicts = [{ at: time, shownAt: null, life, model }]
    this.sound('crash')
    this.save()
  },

  /** Enters the hit, too. */
  verdictFacts(id: string, scene: ImpactScene): VerdictFacts {
    const { rules, time, traffic } = this
    const { rider, car } = scene
    const earlier = rules.hitLog.filter(({ at }) => time - at < C.window)
    // `hits` counts the log with this collision in it, while `sameCar` looks at `earlier` alone;
    // otherwise each hit would find itself and pass for a repeat.
    rules.hitLog = [...earlier, { at: time, id }]

    const lane = traffic.lane(rider.x, rider.z, rider.yaw)
    const reverse = rider.v < BACKING
    // Something hit that is not among the traffic agents has no match here, and so no turn
    // evidence.
    const agent = traffic.agents.find(it => `traffic:${it.id}` === id)
    const bodies = [
      { ...rider, width: BODIES.ebike.width },
      { ...car, width: BODIES[car.type].width },
    ] as const
    const turn = turnFacts(...bodies, agent ? turnOf(traffic, agent) : null)
    // Wrapped, because headings jump at ±π: entering at 3.1 and now at −3.1 is a turn of about
    // 0.08, not −6.2.
    const turned = rules.junction ? wrapAngle(rider.yaw - rules.enterYaw) : 0
    // Yaw falls when he turns right, so −0.5 gives 'R', 0.5 gives 'L' and 0.2 gives no turn.
    const youTurn = Math.abs(turned) <= TURNING ? null : turned < 0 ? 'R' : 'L'
    return {
      ...turn,
      kind: this.judge.classify(rider, car),
      rv: kmh(rider.v),
      cv: kmh(car.v),
      reverse,
      laneChange: time - rules.laneChangeAt,
      lane: time - rules.laneSince,
      youLateral: !!lane && !reverse && !youTurn && cutsAcross(lane, scene),
      wrong: !reverse && isAgainstTraffic(lane),
      riderRed: !!rules.junction && rules.red,
      carTurn: car.turning || turn.carTurn,
      youTurn,
      turnSpeeding: Math.abs(rider.v) * 3.6 > C.riderFast * 1.2,
      rain: this.ride.rain,
      night: this.stage.picture.night > 0.5,
      bell: time - rules.bellAt < C.bell,
      food: carried(this.data).length > 0,
      hits: rules.hitLog.length,
      sameCar: earlier.some(hit => hit.id === id && time - hit.at < C.sameCar),
    }
  },

  verdictTick(): void {
    const { phone, time } = this
    if (!this.run) {
      this.verdicts.length = 0
      this.verdictView = null
      return
    }
    const shown = this.verdictView
    if (shown && shown.shownAt !== null && time - shown.shownAt > shown.life) this.verdictView = null
    const [waiting] = this.verdicts
    // The card comes up once he has slowed below C.settle, or after C.wait if he rides on, and
    // only when no other card is on view.
    if (waiting && !this.verdictView && (Math.abs(this.ride.v) < C.settle || time - waiting.at >= C.wait)) {
      this.verdictView = this.verdicts.shift()!
    }
    // Its time begins when he can see it.
    if (this.verdictView?.shownAt !== null) return
    // Reached only with a card that has not been seen yet; without a card, `undefined !== null`
    // has already returned. While the phone is collapsed the time does not start, so the card
    // cannot run out unseen.
    if (!phone.collapsed) this.verdictView.shownAt = time
  },
} satisfies ThisType<RiderShift>
