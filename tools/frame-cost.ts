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
  /** kB allocated in a frame */
  allocated: number
}

/** Brings a new visitor's page into a scene that goes on by itself. */
export type Scene = (game: GamePage) => Promise<unknown>

/** s */
const TRACED = 20
const SAMPLED_FRAMES = 200

/** Runs in the page: every draw call draws one triangle at most, and no pixel. */
function drawNothing(): void {
  const gl = WebGL2RenderingContext.prototype
  const limits = {
    drawArrays: { 2: 3 },
    drawElements: { 1: 3 },
    drawArraysInstanced: { 2: 3, 3: 1 },
    drawElementsInstanced: { 1: 3, 4: 1 },
  }
  const discarding = new WeakSet<object>()
  for (const [name, most] of Object.entries(limits)) {
    const draw = Reflect.get(gl, name)
    const [[count, vertices], [copies, instances] = [5, 0]] = Object.entries(most).map(([at, n]) => [Number(at), n])
    Reflect.set(gl, name, function (this: WebGL2RenderingContext, ...values: number[]) {
      if (!discarding.has(this)) this.enable(this.RASTERIZER_DISCARD)
      discarding.add(this)
      values[count] = Math.min(values[count], vertices)
      if (instances) values[copies] = Math.min(values[copies], instances)
      draw.apply(this, values)
    })
  }
}

/** Runs in the page: every run meets the same road and traffic. */
function fixChance(): void {
  let state = 7
  Math.random = () => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0
    return state / 2 ** 32
  }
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
  values.toSorted((a, b) => a - b)[Math.floor(values.length * share)]! / 1000

async function trace({ page }: GamePage): Promise<Omit<FrameCost, 'allocated'>> {
  const browser = page.context().browser()!
  await browser.startTracing(page, { categories: ['devtools.timeline', 'disabled-by-default-devtools.timeline'] })
  await page.waitForTimeout(TRACED * 1000)
  const events: TraceEvent[] = JSON.parse(String(await browser.stopTracing())).traceEvents
  const { pid, tid } = events.find(({ name }) => name === 'FireAnimationFrame')!
  const own = events.filter(event => event.pid === pid && event.tid === tid).sort((a, b) => a.ts - b.ts)
  const scripts: number[] = []
  const frames = [0]
  for (const { name, tdur = 0 } of own) {
    if (name === 'RunTask') frames[frames.length - 1] += tdur
    else if (name === 'FireAnimationFrame') {
      scripts.push(tdur)
      frames.push(0)
    }
  }
  const [median, p95, p99] = [0.5, 0.95, 0.99].map(share => quantile(scripts, share))
  return { median, p95, p99, mainThread: quantile(frames, 0.5) }
}

interface HeapNode {
  selfSize: number
  children: HeapNode[]
}

const bytesOf = ({ selfSize, children }: HeapNode): number =>
  children.reduce((sum, child) => sum + bytesOf(child), selfSize)

async function allocation({ page }: GamePage): Promise<number> {
  const profiler = await page.context().newCDPSession(page)
  await profiler.send('HeapProfiler.startSampling', {
    includeObjectsCollectedByMajorGC: true,
    includeObjectsCollectedByMinorGC: true,
  })
  await page.evaluate(async frames => {
    for (let frame = 0; frame < frames; frame++) await new Promise(requestAnimationFrame)
  }, SAMPLED_FRAMES)
  const { profile } = await profiler.send('HeapProfiler.stopSampling')
  return bytesOf(profile.head) / SAMPLED_FRAMES / 1000
}

export async function frameCost(game: GamePage, scene: Scene): Promise<FrameCost> {
  await game.page.addInitScript(drawNothing)
  await game.page.addInitScript(fixChance)
  await scene(game)
  return { ...(await trace(game)), allocated: await allocation(game) }
}
