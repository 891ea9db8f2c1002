// The paid way out, from the pause panel: it needs no contact, and where nothing nearby is free it lifts the vehicle back to
// road that it has driven.

import { r1 } from '../../core/math'
import { C } from '../../world/constants'
import { nearestLane } from '../../world/lanes'
import type { Segment } from '../../world/segments'
import { boxOverlap, vehicleBox, withRoom } from './boxes'
import { type Landing, passage, sameKind } from './landing'
import type { ContactRoom } from './state'
import type { CollisionTarget } from './targets'
import { inEvent } from './yielding'

export type TowCareer = 'taxi' | 'freight' | 'bus'

/** in 0.1 yuan; the daily challenge costs everyone the same */
const TOW: Record<TowCareer, number> = { taxi: 220, freight: 330, bus: 440 }
const TOW_DAILY = 200

/** A place that the vehicle has driven through, and the road that was there. */
export interface TrailSpot {
  z: number
  x: number
  seg: Segment
}

/** m between two remembered places, and how many there are */
const TRAIL_GAP = 8
const TRAIL_LENGTH = 32
/** m back */
const FURTHEST = 260
const DISTANCES = [6, 12, 20, 30, 45, 60, 80, 100, 130, 160, 200, 240]

/** `reason` is empty when it is ok. */
export interface TowView {
  priceMinor: number
  ok: boolean
  reason: string
}

export type TowResult = { ok: true; priceMinor: number } | { ok: false; reason: string }

export const tow = {
  trailTick(): void {
    const { p, world, contactState: contact } = this
    const { trail } = contact
    const last = trail.at(-1)
    if (this.demo || p.v < 1 || contact.isBlocked || (last && Math.abs(p.z - last.z) < TRAIL_GAP)) return
    if (this.turnState.isInside || world.inInter(p.z, 2) || this.forecourtHere()) return
    const seg = world.segAt(p.z)
    if (!seg || this.collisionPoseOutside(this.playerPose(), p.z) > 1e-6) return
    trail.push({ z: p.z, x: p.x, seg })
    if (trail.length > TRAIL_LENGTH) trail.shift()
  },

  /** The last resort: traffic in the way goes, for the game is paused and a curtain is down. */
  towFallback(): Landing | null {
    const targets = this.collisionTargets(300)
    const places = this.towPlaces()
    for (const clearing of [false, true]) {
      for (const { z, x } of places) {
        const pose = this.poseAt({ z, x, psi: 0 })
        const box = vehicleBox(pose, this.body)
        if (this.collisionRoadOutside(box, z) > 1e-6) continue
        const room = withRoom(box, 0.8, 0.4)
        const blockers = targets.filter(target => boxOverlap(room, passage(target)))
        if (blockers.length && !(clearing && blockers.every(isJustTraffic))) continue
        for (const { o } of blockers) this.removeTraffic(o)
        return { pose, z, far: true }
      }
    }
    return null
  },

  /** Where the vehicle may be lifted to, the best first: where it drove, then lane centres further and further back. */
  towPlaces(): { z: number; x: number }[] {
    const { p, world } = this
    const here = world.segAt(p.z)
    const floor = this.landingFloor(FURTHEST, true)
    const isOpen = (z: number) => {
      const s = world.segAt(z)
      return z >= floor && z <= p.z && s !== null && here !== null && sameKind(s, here)
    }
    const driven = this.contactState.trail.filter(({ z, seg }) => p.z - z > 6 && world.segAt(z) === seg && isOpen(z))
    const nearest = nearestLane(p.x)
    const lanes = [...new Set([nearest, 0, C.LANE, -C.LANE])]
    const centres = DISTANCES.map(back => p.z - back)
      .filter(isOpen)
      .flatMap(z => lanes.map(lane => ({ z, x: this.curbFit(z, lane) })))
      .filter(({ z, x }) => world.laneOk(x, z))
    return [...driven.reverse(), ...centres]
  },

  removeTraffic(o: object): void {
    const lists: object[][] = [this.cars, this.onc, this.ghosts, ...this.world.inters.map(({ cross }) => cross)]
    for (const list of lists) {
      const at = list.indexOf(o)
      if (at >= 0) list.splice(at, 1)
    }
  },

  towCareer(): TowCareer {
    return 'taxi'
  },

  towView(): TowView {
    const reason = this.towRefusal()
    return { priceMinor: this.shift.daily ? TOW_DAILY : TOW[this.towCareer()], ok: !reason, reason }
  },

  /** Why no tow comes now; '' when it does. */
  towRefusal(): string {
    if (!this.isOnDuty()) return '本班已结束'
    if (this.energyActive()) return this.energy!.stranded ? '没油没电了，请叫补能救援' : '先完成或停止补能'
    if (this.isHeld()) return this.body ? '车门关好或装卸完成后再叫' : '乘客上下车时不能叫'
    return Math.abs(this.p.v) >= 0.5 ? '先停稳再叫' : ''
  },

  towCharge(minor: number): void {
    const { today } = this.shift
    today.tow = r1((today.tow ?? 0) + minor / 10)
  },

  towRescue(): TowResult {
    const { ok, reason, priceMinor } = this.towView()
    if (!ok) return { ok, reason }
    const escaped = this.escapeVehicle(true)
    if (!escaped.ok) return { ok: false, reason: escaped.reason ?? '附近暂无安全空位，请稍后再试' }
    this.towCharge(priceMinor)
    this.emit('vehicle-escaped')
    const where =
      escaped.back > 40
        ? `附近没有空位，拖车把车拖回了后方约 ${Math.round(escaped.back / 10) * 10} 米的安全位置`
        : '拖车已把车挪到安全位置'
    this.emit('toast', `${where} · 救援费 ¥${priceMinor / 10}`, 'info')
    this.emit('phone')
    return { ok: true, priceMinor }
  },
} satisfies ContactRoom

/** Cars that come and go at random: nobody misses them. */
function isJustTraffic({ o, ghost, cross, reverse, movable }: CollisionTarget): boolean {
  return Boolean(ghost || cross || reverse || (movable && !inEvent(o)))
}
