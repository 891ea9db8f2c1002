// What the navigation says aloud, and when. A prompt is a key: which recording it plays is the cabin's business.
import type { Intersection } from '../../world/junction'
import { FRONT } from '../contact/boxes'
import { type NavInstruction, targetOf } from './navigation'
import type { NavigationRoom } from './state'

/** The prompts given so far. Lost with a reload: then one may be heard again. */
export interface VoiceMemory {
  /** the junction that is announced: told from afar, told near, and seen so late that there is only one prompt */
  it: Intersection | null
  far: boolean
  near: boolean
  soon: boolean
  /** stage and road position of the last target that was announced */
  stage: string
  target: number
  /** the driver was told of his speed and has not slowed down since; when that was */
  speed: boolean
  speedAt: number
}

export const nothingSaid = (): VoiceMemory => ({
  it: null,
  far: false,
  near: false,
  soon: false,
  stage: '',
  target: 0,
  speed: false,
  speedAt: Number.NEGATIVE_INFINITY,
})

/** The higher interrupts the lower. */
const TURN = 3
const ARRIVAL = 2
const SPEED = 1

/** m as the phone shows them, of the early prompt; a junction seen later than this share of them gets none */
const SHOWN_FAR = 500
const FAR_SHARE = 0.9
/** m within which a turn that comes into view is announced at once, and behind the stop line where it is too late */
const SOON = 100
const TOO_LATE = 3
/** s of driving, and m, of the prompt right before a turn */
const NEAR_TIME = 1.8
const NEAR_LEAST = 15
/** m to a ramp onto the highway, and off it */
const RAMP_ON = 120
const RAMP_OFF = 40

/** m to a target that is announced, and by which it is still the same: a followed car stops a little further on */
const DEST = [35, 110] as const
const SAME = 15

/** Share of the limit that is far too fast; s between two such prompts; at a toll barrier others watch the speed. */
const TOO_FAST = 1.5
const SPEED_HOLD = 30
const TOLL = 20
const SPEED_PROMPTS: Record<number, string> = { 80: 'nav_speed_80', 120: 'nav_speed_120' }

export const voicePrompts = {
  navVoice(prompt: string, priority: number): void {
    if (!this.demo) this.emit('nav-voice', prompt, priority)
  },

  navVoiceTick(): void {
    const next = this.navTurn()
    if (next && !next.chase) this.sayTurn(next)
    this.sayArrival()
    this.saySpeed()
  },

  sayTurn({ it, dir, ramp }: NavInstruction): void {
    const { p } = this
    const { said } = this.guidanceState
    const d = it.zStop - (p.z + FRONT)
    const far = SHOWN_FAR / this.distanceScale
    const near = Math.max(NEAR_LEAST, NEAR_TIME * Math.abs(p.v))
    if (said.it !== it) {
      said.it = it
      said.far = d < FAR_SHARE * far
      said.near = false
      said.soon = d <= SOON
    }
    if (dir === 'S' || said.near) return
    const side = dir === 'R' ? 'right' : 'left'
    const isNear = ramp ? d <= (ramp === 'on' ? RAMP_ON : Math.max(RAMP_OFF, near)) : d <= near || said.soon
    if (isNear && (ramp || d > -TOO_LATE)) {
      said.far = said.near = true
      this.navVoice(ramp ? (ramp === 'on' ? 'nav_ramp_on' : 'nav_ramp') : `nav_${side}`, TURN)
    } else if (!said.far && d <= far && ramp !== 'on' && ramp !== 'hub') {
      said.far = true
      this.navVoice(ramp ? 'nav_exit_far' : `nav_far_${side}`, TURN)
    }
  },

  sayArrival(): void {
    const { order } = this
    const { said } = this.guidanceState
    const target = order && targetOf(order)
    if (!order || target === null || order.chase?.state === 'on' || order.chase?.state === 'waiting') return
    if (said.stage === order.stage && Math.abs(said.target - target) <= SAME) return
    const d = target - this.p.z
    if (d <= DEST[0] || d > DEST[1] || this.turnBefore(target)) return
    said.stage = order.stage
    said.target = target
    this.navVoice('nav_dest', ARRIVAL)
  },

  /** A reminder only: the ride's lawful driving is judged elsewhere. */
  saySpeed(): void {
    const { t } = this
    const { said } = this.guidanceState
    const limit = this.limEff()
    const kmh = Math.abs(this.p.v) * 3.6
    if (limit <= TOLL) return
    if (said.speed) {
      said.speed = kmh >= limit
    } else if (kmh > TOO_FAST * limit && t - said.speedAt >= SPEED_HOLD) {
      said.speed = true
      said.speedAt = t
      this.navVoice(SPEED_PROMPTS[limit] ?? 'nav_speed', SPEED)
    }
  },
} satisfies NavigationRoom
