// What a bump costs, and red lights and riding against the traffic: warned of once, and fined from then on.
import { wrapAngle } from '../../../core/math'
import { deliveryConfig as C } from '../../constants'
import type { DistrictJunction } from '../../district/records'
import { crash, damage, injure, violate } from '../../money/mishaps'
import { carried } from '../../shift'
import { spillSpeed } from '../../shop/gear'
import type { RideImpact } from '../ride-contacts'
import type { LanePlace } from '../street/lanes'
import { axisOf } from '../street/signals'
import { amount } from './labels'
import type { Offence } from './records'
import type { RiderShift } from './shift'

/** s in which it does not happen again */
const QUIET = { repair: 1.5, hitBy: 3, scrape: 8, wrong: 15 }
/** m/s from which it counts */
const FROM = { scrape: 2, red: 2.2, wrong: 3 }
/** m */
export const LANE_WIDTH = 3.5
/** A turn to the right by this much is free on red. */
const RIGHT_TURN = Math.PI / 4

const OFFENCES: Record<Offence, string> = { red: '闯红灯', wrong: '逆行' }

/** Along the road, and well over its middle. */
export const isAgainstTraffic = (lane: LanePlace | null): boolean =>
  !!lane && Math.abs(lane.forward) > 0.7 && lane.u < -0.6

/**
 * ThisType gives `this` its type and nothing more, so these methods work only when called on a
 * shift that has the ride, rules, traffic and run they use.
 */
export const roadRules = {
  checkBumps(): void {
    const { impacts, impactCount } = this.ride
    const fresh = impactCount - this.impactsSeen
    this.impactsSeen = impactCount
    // impactCount is a running total, so a rise from 4 to 6 handles the last two impacts. The
    // guard matters: with nothing new, slice(-0) would return the whole list and book old bumps
    // again.
    if (fresh > 0) for (const impact of impacts.slice(-fresh)) this.bump(impact)
  },

  bump(impact: RideImpact): void {
    const { id, speed, byOther, scene } = impact
    // The verdict comes before byOther, so a hard crash with a scene goes to verdictHit whoever
    // caused it; the same crash without a run falls through to the cases below.
    if (scene && speed >= C.verdict.speed && this.run) this.verdictHit(impact, scene)
    else if (byOther) this.wasHit(speed)
    else {
      this.shake(speed * C.steady.hit)
      if (id.startsWith('walker:')) this.hitWalker(impact)
      else this.hitThing(impact)
    }
  },

  /** Whether this impact spills a meal. */
  spills(speed: number, excused = false): boolean {
    // This does the damage as well as reporting it, so call it once per impact and keep the
    // answer. Below the spill speed, damage() is not reached.
    return speed >= spillSpeed(this.profile) && damage(this.data, excused) > 0
  },

  wasHit(speed: number): void {
    const { rules, time } = this
    const isSpilled = this.spills(speed, true)
    // A spill is told even within the 3 quiet seconds. The first hit always passes, since hitByAt
    // starts at minus infinity.
    if (isSpilled || time - rules.hitByAt > QUIET.hitBy) {
      rules.hitByAt = time
      this.flash(isSpilled ? '被车撞了，餐洒了不算你的' : '被车蹭了一下，不用你修车', 'warn')
    }
    this.sound('crash')
    if (isSpilled) this.save()
  },

  hitWalker({ id, speed }: RideImpact): void {
    const fee = injure(this.data, speed)
    const isSpilled = this.spills(speed)
    this.walkers.bump(id)
    this.sound('bad')
    if (isSpilled) this.tellSpill(speed, '')
    else this.flash(fee ? `撞到行人，赔医药费 ${amount(fee)}` : '撞到行人了，慢点骑', 'warn')
    if (fee || isSpilled) this.save()
  },

  hitThing({ id, speed }: RideImpact): void {
    const { rules, time } = this
    const isVehicle = id.startsWith('traffic:')
    const isNew = time - rules.repairAt > QUIET.repair
    // Within 1.5 s of a paid repair nothing more is charged, which covers the further contacts of
    // one crash. Only a fee moves repairAt, so a mere scrape does not open that window; a spill is
    // tested either way.
    const fee = isNew ? crash(this.data, speed, isVehicle) : 0
    const repair = fee ? `修车 ${amount(fee)}` : ''
    const isSpilled = this.spills(speed)
    const isScrape = speed >= FROM.scrape && speed < (isVehicle ? C.repairSpeed : C.repairStaticSpeed)
    if (fee) rules.repairAt = time
    if (isSpilled) this.tellSpill(speed, repair)
    else if (fee) {
      this.flash(`撞得不轻，${repair}`, 'warn')
      this.sound('crash')
    } else if (isScrape && isNew && time - rules.scrapeAt > QUIET.scrape) {
      rules.scrapeAt = time
      this.flash('蹭了一下，车速不快没撞坏；慢点骑', 'warn')
    }
    if (fee || isSpilled) this.save()
  },

  tellSpill(speed: number, repair: string): void {
    const linerHelps = !this.profile?.gear.liner && speed < C.linerSpillSpeed
    this.flash(`餐撞洒了，顾客少给一星${repair ? `，${repair}` : linerHelps ? '，保温内胆能防' : ''}`, 'warn')
    this.sound('crash')
  },

  checkRules(dt: number): void {
    const { ride, rules } = this
    rules.cool = Math.max(0, rules.cool - dt)
    if (ride.mode !== 'riding' || !this.run) {
      rules.junction = rules.onRoad = null
      rules.red = false
      rules.wrong = 0
      return
    }
    const junction = this.map.junctionAt(ride.x, ride.z)
    // This must run before trackLane: on entering a junction, rules.onRoad still has to name the
    // road he came along.
    if (junction !== rules.junction) this.changeJunction(junction)
    const lane = this.traffic.lane(ride.x, ride.z, ride.yaw)
    if (lane) this.trackLane(lane)
    else if (!junction) rules.onRoad = null

    const isNearDoor = !!this.navState && this.navState.remaining <= C.ruleGrace.nearDoor
    // The count must be unbroken: slowing to 3 m/s, returning to his side or nearing the door sets
    // it back to 0. It goes on growing while cool runs down, so a rider who never stops is caught
    // as soon as cool reaches 0.
    rules.wrong = isAgainstTraffic(lane) && ride.v > FROM.wrong && !isNearDoor ? rules.wrong + dt : 0
    if (rules.wrong <= C.ruleGrace.wrong || rules.cool > 0) return
    rules.wrong = 0
    rules.cool = QUIET.wrong
    this.violate('wrong')
  },

  /** A red light is judged on leaving: only then is it known where he turned. */
  changeJunction(junction: DistrictJunction | null): void {
    const { ride, rules, traffic } = this
    const left = rules.red && rules.junction
    // Turning right lowers the yaw, so a change of -90° is free, while going straight on (0°) or
    // left is judged. The light must still be red as he leaves.
    if (left && wrapAngle(ride.yaw - rules.enterYaw) > -RIGHT_TURN && traffic.light(left, rules.enterAxis) === 'red') {
      this.violate('red')
    }
    rules.red = false
    rules.junction = junction
    if (!junction) return

    // Who cuts the corner has turned already: the road that he came along counts.
    const road = [junction.ns, junction.ew].find(it => it === rules.onRoad)
    const [east, south] = [Math.sin(ride.yaw), Math.cos(ride.yaw)]
    const axis = road ? axisOf(road) : Math.abs(east) > Math.abs(south) ? 'ew' : 'ns'
    // The heading is squared to the road: entering a north-south road's junction at yaw 0.3 counts
    // as 0, so a corner already half cut is still measured as a full right turn.
    const along = axis === 'ns' ? (south >= 0 ? 0 : Math.PI) : ((east >= 0 ? 1 : -1) * Math.PI) / 2
    rules.enterAxis = axis
    rules.enterYaw = road ? along : ride.yaw
    // The light must be red now and also have been red C.ruleGrace.red earlier, so one that has
    // only just changed does not count.
    rules.red = ride.v > FROM.red && [0, C.ruleGrace.red].every(ago => traffic.light(junction, axis, ago) === 'red')
  },

  trackLane({ road, u }: LanePlace): void {
    const { rules, time } = this
    const index = u < 0 ? -1 : Math.floor(u / LANE_WIDTH)
    rules.onRoad = road
    if (road === rules.laneRoad && index === rules.laneIdx) return
    // Only a new lane on the same road is a lane change; turning into another road restarts
    // laneSince alone. With 3.5 m lanes, u = 2 is lane 0 and u = 4 is lane 1.
    if (road === rules.laneRoad) rules.laneChangeAt = time
    rules.laneRoad = road
    rules.laneIdx = index
    rules.laneSince = time
  },

  violate(offence: Offence): void {
    const name = OFFENCES[offence]
    const fine = amount(C.fineMinor)
    this.sound('bad')
    if (!this.warned.has(offence)) {
      this.warned.add(offence)
      this.flash(`${name}危险，先提醒；再犯罚 ${fine}`, 'ban')
      return
    }
    // This is the imported function that books the fine, not the method around it, which would
    // call itself for ever.
    violate(this.data)
    this.flash(`${name}，罚 ${fine}、扣服务分${carried(this.data).length > 0 ? '，这单少一星' : ''}`, 'ban')
    this.save()
  },
} satisfies ThisType<RiderShift>
