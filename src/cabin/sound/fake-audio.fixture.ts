// A loudspeaker for tests: it notes what would be heard, and when. Its time is that of the test.
import { createPackages } from '../../shell/packages/packages'
import { createSound } from './engine'
import type { Desk } from './graph'

/**
 * Times are ignored and the last value counts: of the king's fade from 0.0001 to 0.2, a test sees
 * 0.2 at once.
 */
class FakeParam {
  value = 0
  setValueAtTime(value: number) {
    this.value = value
  }
  exponentialRampToValueAtTime = this.setValueAtTime
  /** It arrives at once. */
  setTargetAtTime = this.setValueAtTime
  cancelScheduledValues() {}
}

/**
 * One class plays every kind of node, so it has the parameters of all of them.
 */
class FakeNode {
  readonly gain = new FakeParam()
  readonly frequency = new FakeParam()
  readonly playbackRate = new FakeParam()
  readonly Q = new FakeParam()
  readonly pan = new FakeParam()
  buffer: { name?: string; duration: number } | null = null
  loop = false
  loopStart = 0
  startedAt: number | null = null
  offset = 0
  stopped = false
  onended: (() => void) | null = null
  constructor(readonly context: FakeContext) {}
  connect<Target>(target: Target): Target {
    return target
  }
  disconnect() {}
  setPeriodicWave() {}
  start(at = 0, offset = 0) {
    // A start in the past begins now: with the clock at 5 s, start() gives 5. Only started nodes
    // get into the list of sources, in the order of the calls.
    this.startedAt = Math.max(at, this.context.currentTime)
    this.offset = offset
    this.context.sources.push(this)
  }
  /**
   * The time given is ignored: a source that is to fade for 0.3 s counts as stopped at once.
   */
  stop() {
    this.stopped = true
  }
}

class FakeContext {
  state = 'running'
  /** Its clock stands still, whatever it says. */
  frozen = false
  currentTime = 0
  /**
   * So low that buffers stay small: a second of noise is 100 samples.
   */
  readonly sampleRate = 100
  readonly destination = { maxChannelCount: 2 }
  readonly sources: FakeNode[] = []
  resumes = 0
  onstatechange: (() => void) | null = null

  /**
   * The fields below copy this one, so it must stand before them.
   */
  createGain = () => new FakeNode(this)
  createBiquadFilter = this.createGain
  createOscillator = this.createGain
  createBufferSource = this.createGain
  createStereoPanner = this.createGain
  createPeriodicWave = () => ({})
  /**
   * It has no name, so heard() leaves out whatever is made of computed samples.
   */
  createBuffer = (_: number, length: number, rate: number) => ({
    duration: length / rate,
    getChannelData: () => new Float32Array(length),
  })
  /** A recording is the JSON of its name and length. */
  async decodeAudioData(bytes: ArrayBuffer) {
    // Text that isn't JSON throws, which makes the promise fail like that of a damaged file.
    return JSON.parse(new TextDecoder().decode(bytes))
  }
  resume() {
    // Only counted: the state stays as it was until a test changes it.
    this.resumes++
  }
  suspend() {
    this.change('suspended')
  }
  close() {
    this.change('closed')
  }
  change(state: string) {
    this.state = state
    this.onstatechange?.()
  }

  /** What is heard of the recordings now, in the order in which it began. */
  heard(): string[] {
    // A recording of 2 s that starts at 1 with an offset of 0.5 is heard from 1 until just before
    // 2.5. Loops never count, and tones without a buffer are sorted out by name first.
    const isOn = ({ startedAt, stopped, loop, buffer, offset }: FakeNode) =>
      !stopped && !loop && startedAt! <= this.currentTime && this.currentTime < startedAt! + buffer!.duration - offset
    return this.sources.filter(source => source.buffer?.name && isOn(source)).map(source => source.buffer!.name!)
  }
  /**
   * The newest one of this name, whether it loops, has stopped or still plays.
   */
  find = (name: string): FakeNode | undefined => this.sources.findLast(source => source.buffer?.name === name)
}

export const recording = (name: string, duration = 1): string => btoa(JSON.stringify({ name, duration }))

type Table = Record<string, string>

/** @param options recordings and music by their names; null can't be fetched */
export function fakeSound({ sfx = {}, bgm = {} }: { sfx?: Table | null; bgm?: Table } = {}) {
  let now = 1_000_000
  const timers = new Set<{ at: number; work: () => void }>()
  const clock = {
    now: () => now,
    after(ms: number, work: () => void) {
      const timer = { at: now + ms, work }
      // A timer fires only within pass, never by real time.
      timers.add(timer)
      return () => void timers.delete(timer)
    },
  }
  const contexts: FakeContext[] = []
  const page = { hidden: false, inGesture: true, fetched: [] as string[] }
  const source = (name: string, data: Table | null) => async () => {
    // Noted before it can fail, so a fetch without success counts, too.
    page.fetched.push(name)
    if (!data) throw new Error('offline')
    return { default: { ...data } }
  }
  const platform = {
    openContext() {
      contexts.push(new FakeContext())
      return contexts.at(-1) as unknown as AudioContext
    },
    // With no decoder of its own, the music is decoded by the context, where a test can count the
    // tries.
    openDecoder: () => null,
    hidden: () => page.hidden,
    inGesture: () => page.inGesture,
    session: () => '',
  }
  const packages = createPackages({ sfx: source('sfx', sfx), bgm: source('bgm', bgm) }, clock)
  const sound = createSound(platform, packages, clock)
  // A real timeout runs after all promises that are ready, so chains of fetching and decoding come
  // to their end.
  const settled = () => new Promise<void>(resolve => setTimeout(resolve))

  return {
    sound,
    /** its graph, too */
    desk: sound as unknown as Desk,
    page,
    contexts,
    get context() {
      return contexts.at(-1)!
    },
    settled,
    /** Lets seconds pass: timers fire, clocks go on, sources end. */
    async pass(seconds: number) {
      const end = now + 1000 * seconds
      // Time goes in steps of 50 ms, so 0.3 s takes six. In each, the contexts move first, then
      // due timers fire, then promises get a turn.
      while (now < end) {
        now = Math.min(end, now + 50)
        for (const context of contexts) {
          if (context.state !== 'running' || context.frozen) continue
          context.currentTime += 0.05
          for (const it of context.sources) {
            const isOver =
              !it.loop && it.buffer && context.currentTime >= it.startedAt! + it.buffer.duration - it.offset
            if (!isOver || !it.onended) continue
            const ended = it.onended
            // Cleared before the call, so that a source ends only once; timers are deleted first
            // for the same reason.
            it.onended = null
            ended()
          }
        }
        for (const timer of timers) {
          if (timer.at > now) continue
          timers.delete(timer)
          timer.work()
        }
        await Promise.resolve()
      }
      await settled()
    },
  }
}
