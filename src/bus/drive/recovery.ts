// The ways in which a bus gets elsewhere without driving: back to its route, out of a wedge, or behind a tow.
import { type EscapeResult, escaping } from '../../sim/contact/escape'
import { type TowCareer, tow } from '../../sim/contact/tow'
import { doorZ } from '../service/door-pose'
import { isInterrupted, newResult, refused, type ServiceResult } from '../service/result'
import { OFF_DUTY } from './rest-stop'
import type { BusRoom } from './sim'

export const recovery = {
  // The service picks the place. Without a `targetZ` nothing moves and its result goes back
  // unchanged; a missing `x` or `psi` counts as 0.
  recover(): ServiceResult {
    const { run } = this
    if (this.over || this.ending) return refused(run, OFF_DUTY)
    const result = this.service.recover()
    const { targetZ: z, targetU: x = 0, targetPsi: psi = 0 } = result
    if (z === undefined) return result
    // Follows `service.recover()`, which can add to the elapsed seconds, so the clock must catch
    // up with them.
    this.keepTime()
    this.putDown({ pose: this.poseAt({ z, x, psi }), z, far: true })
    this.clearAround()
    // Starts a full sampling interval at the new place, so that no skill sample falls due right
    // after the jump.
    if (run.fun) run.fun.skill.nextSampleSec = run.elapsedSeconds + run.fun.rules.sampleSec
    this.afterMove(result)
    return result
  },

  escapeVehicle(tow = false): EscapeResult {
    const escaped = escaping.escapeVehicle.call(this, tow)
    if (!escaped.ok) return escaped
    const { run } = this
    // Reached only when the escape worked. Standing time begins again at 0, and later motion is
    // measured from the door's new position.
    run.stableSeconds = 0
    run.lastMotionDoorZ = doorZ(this.world, this.p, this.body)
    this.letGoOfControls('escape')
    this.afterMove(newResult(run, { checkpoint: true }))
    return escaped
  },

  /** For the game of skill every such move is a recovery. */
  afterMove(result: ServiceResult): void {
    this.routeLostSeconds = 0
    this.advanceFun(result, this.run.nextStopIndex, 'recovered')
    this.feedback(result)
    this.aim()
    this.emit('phone')
  },

  servedRoad(): number {
    const { stations, nextStopIndex } = this.run
    // Where the body stands with its door at the last served stop: a stop at 735 and a door 8 m
    // forward give 727. Before the first stop there is no lower limit.
    return nextStopIndex ? stations[nextStopIndex - 1].z - this.body.doorForward : Number.NEGATIVE_INFINITY
  },

  towCareer(): TowCareer {
    return 'bus'
  },

  /** With closed doors the phone leads back for nothing. */
  towRefusal(): string {
    const { run } = this
    if (!isInterrupted(run) || run.door.phase !== 'closed') return tow.towRefusal.call(this)
    return `先点手机上的「${run.terminalOvershot ? '返回终点' : '返回线路'}」`
  },

  towCharge(minor: number): void {
    const { run } = this
    // Charges add up on the run: two tows at 440 leave 880 and a count of 2. The checkpoint
    // follows, so that it holds the sum.
    run.tow = { minor: (run.tow?.minor ?? 0) + minor, count: (run.tow?.count ?? 0) + 1 }
    this.checkpoint('tow')
  },
} satisfies BusRoom
