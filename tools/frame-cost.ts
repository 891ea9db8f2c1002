// What a frame costs the main thread. Software WebGL draws a few frames a second, each with up to six steps in it; so
// the drawing's weight is taken away, but not its calls, and the page runs at the speed of a real screen.
import type { GamePage } from '../e2e/page'

export interface FrameCost {
  /** ms of CPU time for a frame's script */
  median: number
  p95: number
  p99: number
  /** ms for all that the main thread does in a frame, with style and paint */
  mainThread: number
  /** % of the frames in which the page is painted */
  painted: number
  /** frames from one picture in the rear-view mirror to the next; 0 where there is none */
  mirror: number
  /** kB allocated in a frame */
  allocated: number
  /** frames a second on a processor as slow as a cheap phone's */
  slowed: number
}

export interface LongDrive {
  /** ms of CPU time for the longest task of the main thread */
  longest: number
  /** shader programs compiled on the way */
  compiled: number
  /** MB of heap and buffers after the first minute, and after the last */
  early: number
  late: number
}

/** Brings a new visitor's page into a scene that goes on by itself. */
export type Scene = (game: GamePage) => Promise<unknown>

/** Street is built in bursts: fewer frames would tell where the car was, not what a frame costs. */
const TRACED_FRAMES = 1200
const SAMPLED_FRAMES = 1200
const MIRRORED_FRAMES = 400
const SLOWED = { rate: 4, frames: 1200 }
const MINUTES = 10

/** Runs in the page: every draw call draws one triangle at most, and no pixel. */
function drawNothing(): void {
  const gl = WebGL2RenderingContext.prototype
  const { drawArrays, drawElements, drawArraysInstanced, drawElementsInstanced } = gl
  let discarding: unknown
  const discard = (context: WebGL2RenderingContext) => {
    if (context !== discarding) context.enable(context.RASTERIZER_DISCARD)
    discarding = context
    return context
  }
  // Each is spelled out: a list of arguments would count among what a frame allocates.
  gl.drawArrays = function (mode, first, count) {
    drawArrays.call(discard(this), mode, first, Math.min(count, 3))
  }
  gl.drawElements = function (mode, count, type, offset) {
    drawElements.call(discard(this), mode, Math.min(count, 3), type, offset)
  }
  gl.drawArraysInstanced = function (mode, first, count, copies) {
    drawArraysInstanced.call(discard(this), mode, first, Math.min(count, 3), Math.min(copies, 1))
  }
  gl.drawElementsInstanced = function (mode, count, type, offset, copies) {
    drawElementsInstanced.call(discard(this), mode, Math.min(count, 3), type, offset, Math.min(copies, 1))
  }
}

/**
 * Runs in the page: every run meets the same road and traffic. Whoever is handed `Math.random` gets a stream of his own, for
 * how much the others have drawn by then depends on the machine.
 */
function fixChance(): void {
  const next = (state: number) => (Math.imul(state, 1664525) + 1013904223) >>> 0
  let common = 7
  const stream = () => {
    let own = 7
    return function (this: unknown) {
      if (this === Math) common = next(common)
      else own = next(own)
      return (this === Math ? common : own) / 2 ** 32
    }
  }
  Object.defineProperty(Math, 'random', { get: stream })
}

declare global {
  var realClock: boolean | undefined
  var framesPassed: number
}

/** Runs in the page: on a busy machine too, a frame has one step of the drive and not all that it fell behind. */
export function evenFrames(): void {
  const askFrame = window.requestAnimationFrame
  globalThis.framesPassed = 0
  let last = 0
  let now = performance.now()
  window.requestAnimationFrame = frame =>
    askFrame(real => {
      if (real !== last) {
        now += globalThis.realClock ? real - last : 1000 / 60
        globalThis.framesPassed++
      }
      last = real
      frame(now)
    })
}

/** Times are µs; `tdur` is the thread's own CPU time, without its waits. */
interface TraceEvent {
  name: string
  pid: number
  tid: number
  ts: number
  tdur?: number
}

const quantile = (values: number[], share: number): number =>
  values.toSorted((a, b) => a - b)[Math.floor(values.length * share)] / 1000

/** What the main thread did meanwhile, in order. */
async function mainThreadDuring({ page }: GamePage, wait: () => Promise<unknown>): Promise<TraceEvent[]> {
  const browser = page.context().browser()!
  await browser.startTracing(page, { categories: ['devtools.timeline', 'disabled-by-default-devtools.timeline'] })
  await wait()
  const events: TraceEvent[] = JSON.parse(String(await browser.stopTracing())).traceEvents
  const { pid, tid } = events.find(({ name }) => name === 'FunctionCall')!
  return events.filter(event => event.pid === pid && event.tid === tid).sort((a, b) => a.ts - b.ts)
}

/** ms that so many frames take */
export const passFrames = ({ page }: GamePage, frames: number): Promise<number> =>
  page.evaluate(async frames => {
    const start = performance.now()
    for (let frame = 0; frame < frames; frame++) await new Promise(requestAnimationFrame)
    return performance.now() - start
  }, frames)

async function trace(game: GamePage): Promise<Omit<FrameCost, 'mirror' | 'allocated' | 'slowed'>> {
  const own = await mainThreadDuring(game, () =>
    game.page.waitForFunction(`framesPassed > ${TRACED_FRAMES}`, null, { polling: 500, timeout: 0 }),
  )
  const painted = new Set<number>()
  const scripts: number[] = []
  const frames = [0]
  for (const { name, tdur = 0 } of own) {
    if (name === 'RunTask') frames[frames.length - 1] += tdur
    else if (name === 'Paint') painted.add(frames.length)
    else if (name === 'FireAnimationFrame') {
      scripts.push(tdur)
      frames.push(0)
    }
  }
  const [median, p95, p99] = [0.5, 0.95, 0.99].map(share => quantile(scripts, share))
  return { median, p95, p99, mainThread: quantile(frames, 0.5), painted: (100 * painted.size) / frames.length }
}

interface HeapNode {
  selfSize: number
  children: HeapNode[]
}

const bytesOf = ({ selfSize, children }: HeapNode): number =>
  children.reduce((sum, child) => sum + bytesOf(child), selfSize)

async function allocation(game: GamePage): Promise<number> {
  const profiler = await game.page.context().newCDPSession(game.page)
  await profiler.send('HeapProfiler.startSampling', {
    includeObjectsCollectedByMajorGC: true,
    includeObjectsCollectedByMinorGC: true,
  })
  await passFrames(game, SAMPLED_FRAMES)
  const { profile } = await profiler.send('HeapProfiler.stopSampling')
  return bytesOf(profile.head) / SAMPLED_FRAMES / 1000
}

const mirrorCadence = (game: GamePage): Promise<number> =>
  game.read(async ({ dbg }, frames) => {
    const { rear } = dbg.renderer().mirrors
    let pictures = 0
    for (let frame = 0; frame < frames; frame++) {
      await new Promise(requestAnimationFrame)
      if (rear.age === 0) pictures++
    }
    return pictures && frames / pictures
  }, MIRRORED_FRAMES)

async function slowedRate(game: GamePage): Promise<number> {
  const device = await game.page.context().newCDPSession(game.page)
  await game.page.evaluate('realClock = true')
  await device.send('Emulation.setCPUThrottlingRate', { rate: SLOWED.rate })
  return (1000 * SLOWED.frames) / (await passFrames(game, SLOWED.frames))
}

export async function enter(game: GamePage, scene: Scene): Promise<void> {
  await game.page.addInitScript(drawNothing)
  await game.page.addInitScript(fixChance)
  await scene(game)
}

/** Frames a second with a part of the page shown, in % of those without it; shown and hidden take turns. */
export async function framesLeftBy({ page }: GamePage, part: string): Promise<number> {
  const passed = { shown: 0, hidden: 0 }
  for (let turn = 0; turn < 10; turn++) {
    for (const [look, css] of [
      ['shown', ''],
      ['hidden', `${part}, ${part} * { visibility: hidden !important }`],
    ] as const) {
      passed[look] += await page.evaluate(async css => {
        const sheet = new CSSStyleSheet()
        sheet.replaceSync(css)
        document.adoptedStyleSheets = [sheet]
        const end = performance.now() + 2000
        let frames = 0
        for (; performance.now() < end; frames++) await new Promise(requestAnimationFrame)
        return frames
      }, css)
    }
  }
  return (100 * passed.shown) / passed.hidden
}

export async function frameCost(game: GamePage, scene: Scene): Promise<FrameCost> {
  await enter(game, scene)
  await game.page.evaluate(evenFrames)
  return {
    ...(await trace(game)),
    mirror: await mirrorCadence(game),
    allocated: await allocation(game),
    slowed: await slowedRate(game),
  }
}

/** Runs in the page: from now on one frame follows the other at once, and each counts as a sixtieth of a second. */
export function hurry(): void {
  const { port1, port2 } = new MessageChannel()
  let waiting: FrameRequestCallback[] = []
  let now = performance.now()
  port1.onmessage = () => {
    const due = waiting
    waiting = []
    now += 1000 / 60
    for (const frame of due) frame(now)
  }
  window.requestAnimationFrame = frame => {
    if (waiting.push(frame) === 1) port2.postMessage(0)
    return 0
  }
}

/** MB */
async function memory({ page }: GamePage): Promise<number> {
  const profiler = await page.context().newCDPSession(page)
  await profiler.send('HeapProfiler.collectGarbage')
  const { usedSize, backingStorageSize } = await profiler.send('Runtime.getHeapUsage')
  return (usedSize + backingStorageSize) / 1e6
}

export async function longDrive(game: GamePage, scene: Scene): Promise<LongDrive> {
  await enter(game, scene)
  await game.page.evaluate(hurry)
  // Every program that is linked gets the next number.
  const programs = () => game.read(vq => Math.max(...vq.dbg.renderer().gl.info.programs.map(({ id }: never) => id)))
  const before = await programs()
  let [longest, early] = [0, 0]
  for (let minute = 0; minute < MINUTES; minute++) {
    for (const { name, tdur = 0 } of await mainThreadDuring(game, () => passFrames(game, 3600))) {
      if (name === 'RunTask') longest = Math.max(longest, tdur / 1000)
    }
    early ||= await memory(game)
  }
  return { longest, compiled: (await programs()) - before, early, late: await memory(game) }
}
