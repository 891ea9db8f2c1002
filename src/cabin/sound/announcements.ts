// What is said aloud: the stops of a bus, and the way. One sentence at a time, and the road grows quiet under it.
import type { Clock } from '../../shell/clock'
import type { BusAnnouncement, MusicContext } from '../sound'
import { addGain, type Desk, silence } from './graph'
import type { Recordings } from './recordings'
import { synthTone, tone } from './synthesis'

const UNDER_SPEECH = 0.45
const DIP = 0.08
const SPOKEN = 0.32
const CHIME = 'bus_dingdong'
const CHIME_LEVEL = 0.19
/** s of silence after a chime and after a phrase */
const AFTER_CHIME = 0.12
const PAUSE = 0.1
/** s after which the next stop is nearer than the one that would be announced */
const STOP_WAIT = 2
/** s that a prompt waits for another one to end */
const NAV_WAIT = 4
/** Prompts of several clips. */
const SENTENCES: Readonly<Record<string, readonly string[]>> = { nav_ramp_on: ['nav_ramp', 'nav_into_highway'] }
/** Said at the junction itself: a signal comes before the words. */
const NOW_PROMPTS = ['nav_left', 'nav_right']
const NOW = tone(988, 0.09, 'sine', 0.05)

const STOP_CLIP = /^bus_(dingdong|stop_[a-z]+|voice_[a-z0-9_]+)$/
const NAV_CLIP = /^nav_[a-z0-9_]+$/

interface Speech {
  clips: readonly string[]
  sources: AudioBufferSourceNode[]
  /** of a bus announcement */
  runId?: unknown
  /** of a prompt */
  priority?: number
}
interface StopWaiting {
  clips: readonly string[]
  runId: unknown
  /** s on the context's clock, which may stand still, and ms on the wall's */
  deadline: number
  wallDeadline: number
}
interface PromptWaiting {
  prompt: string
  priority: number
  deadline: number
}

export interface Announcements {
  announceStop(announcement: BusAnnouncement): void
  prompt(prompt: string, priority: number): void
  cancel(): void
  /** Something that a waiting announcement waits for may have come. */
  retry(): void
  /** Forgets which stops were announced. */
  restart(): void
  /** Ends all speech because its context is gone. The answer begins a stop's announcement again in the new one. */
  interrupt(): () => void
}

const isAnnouncement = (given: BusAnnouncement | undefined): given is BusAnnouncement => {
  const { clips, index } = given ?? {}
  return (
    Array.isArray(clips) &&
    clips.length >= 2 &&
    clips.length <= 8 &&
    clips[0] === CHIME &&
    clips.every(clip => typeof clip === 'string' && STOP_CLIP.test(clip)) &&
    Number.isInteger(index) &&
    index! >= 0
  )
}

export function createAnnouncements(
  desk: Desk,
  recordings: Recordings,
  current: Readonly<MusicContext>,
  clock: Clock,
): Announcements {
  let speech: Speech | null = null
  let stopWaiting: StopWaiting | null = null
  let promptWaiting: PromptWaiting | null = null
  const announced = new Set<number>()

  const isAwake = (): boolean => desk.on && !!desk.graph && desk.graph.context.state !== 'suspended'
  const areReady = (clips: readonly string[]): boolean => clips.every(recordings.get)

  function cancel(): void {
    stopWaiting = promptWaiting = null
    const over = speech
    speech = null
    for (const source of over?.sources ?? []) {
      // Or its end would begin what comes next.
      source.onended = null
      silence(source)
    }
    if (desk.graph && over) dip(1)
  }

  function dip(level: number): void {
    const { bed, context } = desk.graph!
    bed.gain.cancelScheduledValues(context.currentTime)
    bed.gain.setTargetAtTime(level, context.currentTime, DIP)
  }

  /** Says clips one after another, the first in `delay` seconds. */
  function speak(next: Speech, delay: number, ended: () => void): void {
    const { context, channels } = desk.graph!
    speech = next
    try {
      dip(UNDER_SPEECH)
      let at = context.currentTime + delay
      for (const clip of next.clips) {
        const isChime = clip === CHIME
        const source = context.createBufferSource()
        source.buffer = recordings.get(clip)!
        source.connect(addGain(context, channels.voice, isChime ? CHIME_LEVEL : SPOKEN))
        source.start(at)
        next.sources.push(source)
        at += source.buffer.duration + (isChime ? AFTER_CHIME : PAUSE)
      }
      next.sources.at(-1)!.onended = () => {
        if (speech === next) ended()
      }
    } catch (error) {
      cancel()
      throw error
    }
  }

  function wait(clips: readonly string[], runId: unknown): void {
    stopWaiting = {
      clips: [...clips],
      runId,
      deadline: desk.graph!.context.currentTime + STOP_WAIT,
      wallDeadline: clock.now() + 1000 * STOP_WAIT,
    }
    retry()
  }

  function retry(): void {
    if (!stopWaiting || !desk.graph) return
    const { clips, runId, deadline, wallDeadline } = stopWaiting
    const { context } = desk.graph
    if (!desk.on || current.app !== 'bus' || runId !== current.runId) cancel()
    else if (context.currentTime > deadline || clock.now() > wallDeadline) stopWaiting = null
    else if (context.state === 'suspended') return
    else if (areReady(clips)) {
      stopWaiting = null
      speak({ clips, runId, sources: [] }, 0.04, cancel)
    } else if (!recordings.pending()) stopWaiting = null
  }

  function sayPrompt(prompt: string, priority: number): void {
    const clips = SENTENCES[prompt] ?? [prompt]
    if (!areReady(clips)) return
    const isNow = NOW_PROMPTS.includes(prompt)
    if (isNow) synthTone(desk.graph!, 'voice', NOW)
    speak({ clips, priority, sources: [] }, isNow ? 0.17 : 0.03, sayNext)
  }

  function sayNext(): void {
    const next = promptWaiting
    cancel()
    if (next && desk.graph && desk.graph.context.currentTime <= next.deadline) sayPrompt(next.prompt, next.priority)
  }

  return {
    announceStop(announcement) {
      const fits = isAwake() && current.app === 'bus' && isAnnouncement(announcement)
      if (!fits || announcement.runId !== current.runId || announced.has(announcement.index)) return
      announced.add(announcement.index)
      cancel()
      wait(announcement.clips, announcement.runId)
    },

    prompt(prompt, given) {
      if (!isAwake() || !['taxi', 'freight'].includes(current.app)) return
      if (typeof prompt !== 'string' || !NAV_CLIP.test(prompt) || !areReady(SENTENCES[prompt] ?? [prompt])) return
      const priority = Math.trunc(given) || 0
      if (speech && (speech.priority === undefined || speech.priority >= priority)) {
        if (promptWaiting && promptWaiting.priority > priority) return
        promptWaiting = { prompt, priority, deadline: desk.graph!.context.currentTime + NAV_WAIT }
        return
      }
      const waiting = promptWaiting
      cancel()
      promptWaiting = waiting
      sayPrompt(prompt, priority)
    },

    cancel,
    retry,
    restart: () => announced.clear(),

    interrupt() {
      const isStop = speech && speech.priority === undefined
      const again = desk.on ? (stopWaiting ?? (isStop ? speech : null)) : null
      cancel()
      return () => {
        if (again && desk.graph && current.app === 'bus' && again.runId === current.runId)
          wait(again.clips, again.runId)
      }
    },
  }
}
