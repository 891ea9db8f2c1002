// Phones stop a page's sound in many ways; some say that it runs while its clock stands still. This tells a context that
// still plays from one that must be replaced. It needs no timer: whoever passes by looks at the clock.
import type { Clock } from '../../shell/clock'
import type { SoundDiagnostics } from '../sound'
import type { Desk } from './graph'

/** ms after which a clock that did not move counts as stalled */
const STALL = 1200
/** ms in which a context that a phone call interrupted is not replaced again: the new one is interrupted as well */
const REBUILD_GAP = 3000

/** A context's clock at a moment of the wall's. */
interface Sample {
  context: AudioContext
  /** s */
  time: number
  /** ms */
  wall: number
}

/** Some phones know one more state than the standard. */
export const stateOf = ({ state }: AudioContext): string => state

export interface Recovery {
  /** Measures from now on. */
  sample(context: AudioContext): void
  /** Each frame: a clock that moves is fine. */
  follow(context: AudioContext): void
  /** Answers whether the context's clock stands still, and looks at it again. */
  isStalled(context: AudioContext): boolean
  needsRebuild(context: AudioContext): boolean
  /** The next gesture replaces the context. */
  wantRebuild(context: AudioContext): void
  isWanted(context: AudioContext): boolean
  /** A touch asks a sleeping context to wake. */
  noteGesture(context: AudioContext): void
  /** It was asked to go on. */
  noteResume(context: AudioContext): void
  noteInterruption(context: AudioContext): void
  rebuilt(): void
  /** Forgets what it measured. */
  forget(): void
  setSuspended(on: boolean): void
  readonly suspended: boolean
  clockState(context: AudioContext | undefined): SoundDiagnostics['clock']
}

export function createRecovery(desk: Desk, isHidden: () => boolean, clock: Clock): Recovery {
  let last: Sample | null = null
  let gesture: Sample | null = null
  let read: Sample | null = null
  let wanted: AudioContext | null = null
  let resumed: AudioContext | null = null
  let justRebuilt: (() => void) | null = null
  let suspended = false

  const take = (context: AudioContext): Sample => ({ context, time: context.currentTime, wall: clock.now() })
  const isAway = (): boolean => suspended || isHidden()
  const isSilent = (): boolean => !desk.on && !desk.musicOn
  const standsSince = (sample: Sample): boolean => clock.now() - sample.wall >= STALL

  function isStalled(context: AudioContext): boolean {
    if (isSilent() || isAway()) {
      last = null
      return false
    }
    if (last?.context !== context || context.currentTime > last.time) {
      last = take(context)
      return false
    }
    return standsSince(last)
  }

  /** It is first asked to wake, in one gesture, and replaced only in a later one. */
  function staysAsleep(context: AudioContext): boolean {
    if (gesture?.context !== context) return false
    if (context.currentTime > gesture.time) {
      gesture = null
      return false
    }
    return standsSince(gesture)
  }

  return {
    sample(context) {
      last = take(context)
    },
    follow(context) {
      if (last?.context !== context || context.currentTime <= last.time) return
      last.time = context.currentTime
      last.wall = clock.now()
    },
    isStalled,
    needsRebuild(context) {
      const state = stateOf(context)
      if (state === 'closed' || wanted === context) return true
      if (state === 'suspended') return staysAsleep(context)
      if (!isStalled(context)) return false
      return state !== 'interrupted' || (resumed === context && !justRebuilt)
    },
    wantRebuild(context) {
      wanted = context
    },
    isWanted: context => wanted === context,
    noteGesture(context) {
      if (gesture?.context !== context) gesture = take(context)
    },
    noteResume(context) {
      resumed = context
    },
    noteInterruption(context) {
      if (resumed === context) resumed = null
    },
    rebuilt() {
      last = gesture = wanted = null
      justRebuilt?.()
      justRebuilt = clock.after(REBUILD_GAP, () => {
        justRebuilt = null
      })
    },
    forget() {
      last = gesture = wanted = null
    },
    setSuspended(on) {
      if (on) last = gesture = null
      if (on || suspended) read = null
      suspended = on
    },
    get suspended() {
      return suspended
    },
    clockState(context) {
      if (!context || stateOf(context) !== 'running' || isAway() || isSilent()) return 'n/a'
      const samples = [last, read].filter(sample => sample?.context === context) as Sample[]
      const [newest] = samples.sort((a, b) => b.time - a.time || b.wall - a.wall)
      if (read?.context !== context || context.currentTime > read.time) read = take(context)
      if (!newest) return 'unknown'
      if (context.currentTime > newest.time) return 'moving'
      return standsSince(newest) ? 'stalled' : 'unknown'
    },
  }
}
