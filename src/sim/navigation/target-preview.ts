// Where the passenger or the destination will stand once the car has taken the turns before them: looked up on a copy of
// the road, so the pin stays in its place when the player follows the navigation.
import type { CurbTarget } from '../../map/loaded'
import type { TaxiOrder } from '../../taxi/types'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import { type Intersection, isTurn } from '../../world/junction'
import type { World } from '../../world/world'
import type { WorldPose } from '../state'
import { targetOf } from './navigation'
import type { NavigationRoom } from './state'

export interface TargetPreview {
  /** the road on which the target stands: the real one when no turn comes before it */
  w: World
  /** its road position there, and after each turn */
  z: number
  zs: number[]
  /** the copies of the junctions where the car turns */
  turns: Intersection[]
  /** m, the copy reaches no further */
  zCap: number
}

/** Everything that a preview depends on. */
interface Basis {
  order: unknown
  stage: unknown
  target: number
  version: number
  /** 500 m blocks that the car has driven */
  block: number
  onHighway: unknown
  chase: unknown
  /** on the map: the kerb, the route and its step, and the route that waits for an energy stop */
  kerb: unknown
  plan: unknown
  step: unknown
  waiting: unknown
}

export interface KnownPreview extends Basis {
  preview: TargetPreview | null
}

export interface PinPose extends WorldPose {
  /** road position; `pv`: on the road behind turns that are still to come */
  zr: number
  pv: boolean
}

/** Turns and junctions that a preview follows, and metres beyond the car's block. */
export const PV_TURNS = 2
export const PV_JUNCTIONS = 16
const PV_FAR = 2000
const BLOCK = 500

/** Road position up to which a preview reaches. */
export const previewLimit = (z: number): number => (Math.floor(z / BLOCK) + 1) * BLOCK + PV_FAR

/** The kerb of the map that an order leads to now. */
export const kerbOf = ({ stage, mapPick, mapDest }: TaxiOrder): CurbTarget | undefined =>
  stage === 'pickup' ? mapPick : mapDest

const frame = emptyFrame()

export const targetPreview = {
  /** Asked for in every step: only a new turn, block or target makes a new one. */
  navTarget(): TargetPreview | null {
    const { order, world } = this
    const known = this.guidanceState.preview
    const chase = order?.chase?.state
    const target = order && targetOf(order)
    if (!order || target === null || this.demo || chase === 'on' || chase === 'waiting') return null
    const { stage } = order
    const { version } = world
    const block = Math.floor(this.p.z / BLOCK)
    const onHighway = order.hw?.on
    const kerb = kerbOf(order)
    const plan = this.nav?.plan
    const step = this.nav?.i
    const waiting = this.energyState.interrupted
    // Behind a turn a kerb's road position is an estimate that shifts all the time, and the copy of the road doesn't need it.
    const isEstimate = kerb && plan && known?.preview?.turns.length !== 0
    if (
      known?.order === order &&
      known.stage === stage &&
      (known.target === target || isEstimate) &&
      known.kerb === kerb &&
      known.plan === plan &&
      known.step === step &&
      known.waiting === waiting &&
      known.version === version &&
      known.block === block &&
      known.onHighway === onHighway &&
      known.chase === chase
    ) {
      return known.preview
    }
    const preview = this.navPreview(target)
    if (preview === undefined) return null
    this.guidanceState.preview = {
      order,
      stage,
      target,
      version,
      block,
      onHighway,
      chase,
      kerb,
      plan,
      step,
      waiting,
      preview,
    }
    return preview
  },

  /** Another road lies ahead. */
  forgetPreview(): void {
    this.guidanceState.preview = null
    this.guidanceState.decidedT = this.t
  },

  /** Null when the way can't be told: too many turns, or a highway in between; undefined when it is told in a moment. */
  navPreview(target: number): TargetPreview | null | undefined {
    const { order, world, p } = this
    const zCap = previewLimit(p.z)
    const first = this.turnBefore(Math.min(target, zCap))
    if (!first) return { w: world, z: target, zs: [], turns: [], zCap }
    if (world.plan) return null

    const isTrip = order?.stage === 'trip'
    const isFixed = isTrip && order.chase?.car?.stopZ !== undefined
    const preview: TargetPreview = { w: world.shadow(true), z: target, zs: [], turns: [], zCap }
    const { w, zs, turns } = preview
    let from = first.zStop
    for (let n = 0; n < PV_JUNCTIONS; n++) {
      const end = Math.min(preview.z, zCap)
      w.ensure(Math.floor(end / C.SEG) + 1)
      const it = w.inters.find(other => other.zStop >= from && other.zStop < end && this.isUndecided(other))
      if (!it) break
      from = it.zStop + 1
      const dir = this.planDir(it, preview.z)
      if (!isTurn(dir)) continue
      if (turns.length === PV_TURNS) return null
      const turned = w.branch(it, dir)
      turns.push(turned)
      if (!isFixed && preview.z > turned.zEnd && preview.z < zCap) {
        preview.z = this.fixZ(preview.z, turned.zStop, w, isTrip)
      }
      zs.push(preview.z)
    }
    return preview
  },

  /**
   * Where the pin of the stop stands in the world.
   * @param farthest road position beyond which it is of no interest: finding it there would lay kilometres of road at once
   */
  pinPos(out: PinPose = { x: 0, y: 0, z: 0, th: 0, zr: 0, pv: false }, farthest = Infinity): PinPose | null {
    const { marker } = this
    if (!marker) return null
    const target = marker.kind === 'chase' ? null : this.navTarget()
    if (!target && marker.kind !== 'chase') return null
    out.pv = Boolean(target?.turns.length)
    out.zr = out.pv ? target!.z : marker.z
    if (out.zr >= farthest) return null
    const f = out.pv ? target!.w.frame(Math.min(out.zr, target!.zCap), frame) : this.world.frame(out.zr, frame)
    const u = marker.u ?? 0
    out.x = f.x + f.rx * u
    out.y = f.y
    out.z = f.z + f.rz * u
    out.th = f.th
    return out
  },
} satisfies NavigationRoom
