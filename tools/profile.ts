// npm run profile -- DRIVE [--time] [--frames N]
// Prints which functions allocate in a frame of the built page, or with --time, which take how long. DRIVE is a part of a
// drive's name in tools/figures/drives.ts. Allocations come out alike on a busy machine too; times don't.
import { SourceMap } from 'node:module'
import { parseArgs } from 'node:util'
import { type CDPSession, chromium } from 'playwright-core'
import { servePage } from '../e2e/built-page'
import { BROWSER_ARGS, PORTRAIT, visit } from '../e2e/page'
import { findChromium } from './chromium.mjs'
import { drives } from './figures/drives'
import { enter, evenFrames, passFrames } from './frame-cost'

/**
 * The longest table to print. What falls below still counts in the total of a frame.
 */
const ROWS = 60

/**
 * The place of a function as the browser's profiler gives it. Line and column count from 0, which
 * is also what findEntry takes.
 */
interface CallFrame {
  functionName: string
  url: string
  lineNumber: number
  columnNumber: number
}

/** One function on its way of calls, and what it spent itself: bytes or µs. */
interface Call {
  callFrame: CallFrame
  spent: number
  /**
   * From the outermost caller to the nearest, without the function itself.
   */
  callers: Call[]
}

const { positionals, values: options } = parseArgs({
  allowPositionals: true,
  options: { time: { type: 'boolean' }, frames: { type: 'string', default: '1200' } },
})
const frames = Number(options.frames)
/**
 * The first name that holds the given part wins, so a part that fits several drives takes the
 * earliest of them.
 */
const drive = Object.keys(drives).find(name => name.includes(positionals[0] ?? ''))
if (!drive) throw new Error(`No such drive. There are: ${Object.keys(drives).join(', ')}`)

async function allocations(profiler: CDPSession, pass: () => Promise<unknown>): Promise<Call[]> {
  // Without the two flags the profile would hold just what is still alive at the end, and the
  // short-lived objects of a frame, already collected, would be missing.
  await profiler.send('HeapProfiler.startSampling', {
    samplingInterval: 2048,
    includeObjectsCollectedByMajorGC: true,
    includeObjectsCollectedByMinorGC: true,
  })
  await pass()
  const { profile } = await profiler.send('HeapProfiler.stopSampling')
  type HeapNode = typeof profile.head
  // Flattens the tree. Each child gets a new list, so siblings don't share one: for root, a and b
  // in a line, b has the callers root and a.
  const below = ({ callFrame, selfSize, children }: HeapNode, callers: Call[]): Call[] => {
    const call = { callFrame, spent: selfSize, callers }
    return [call, ...children.flatMap(child => below(child, [...callers, call]))]
  }
  return below(profile.head, [])
}

async function times(profiler: CDPSession, pass: () => Promise<unknown>): Promise<Call[]> {
  await profiler.send('Profiler.enable')
  // In µs, so about five samples a millisecond. It has to be set before the profiler starts.
  await profiler.send('Profiler.setSamplingInterval', { interval: 200 })
  await profiler.send('Profiler.start')
  await pass()
  const { nodes, samples = [], timeDeltas = [] } = (await profiler.send('Profiler.stop')).profile
  // Here the nodes come as a flat list that names children by id, so they are first set up by id
  // and linked afterwards.
  const calls = new Map(nodes.map(({ id, callFrame }) => [id, { callFrame, spent: 0, callers: [] as Call[] }]))
  // A caller stands before those whom he calls.
  for (const { id, children = [] } of nodes) {
    const caller = calls.get(id)!
    // The caller's own chain is copied and must be complete by then; in the reverse order a
    // function would know only its nearest caller.
    for (const child of children) calls.get(child)!.callers = [...caller.callers, caller]
  }
  samples.forEach((id, i) => {
    calls.get(id)!.spent += timeDeltas[i]
  })
  return [...calls.values()]
}

/**
 * Holds promises, not finished maps, so that the lookups running side by side for one chain of
 * callers share a single fetch.
 */
const sources = new Map<string, Promise<SourceMap>>()

/** Where the function stands in the source, for the built page has other names and lines. */
async function placeOf({ functionName, url, lineNumber, columnNumber }: CallFrame): Promise<string> {
  // Frames outside the built scripts, such as the engine's own, have no map to ask and are known
  // by name alone.
  if (!url.includes('/assets/')) return `(${functionName || 'the page'})`
  const file = url.split('?')[0]
  if (!sources.has(file))
    sources.set(
      file,
      fetch(`${file}.map`).then(async map => new SourceMap(await map.json())),
    )
  const entry = (await sources.get(file)!).findEntry(lineNumber, columnNumber)
  // findEntry gives an empty object where the map knows nothing; the built name and file then have
  // to do.
  if (!('originalSource' in entry && entry.originalSource)) return `${functionName} ${file.split('/').at(-1)}`
  return `${entry.originalSource.replace(/^.*?(src|node_modules)\//, '$1/')}:${entry.originalLine + 1} ${functionName}`
}

function print(title: string, spent: Map<string, number>): void {
  console.log(`\n${title}`)
  // Sums are bytes or µs over the whole run, and the division by 1000 makes them kB or ms:
  // 2,400,000 over 1200 frames prints as 2.00.
  for (const [place, sum] of [...spent].sort((a, b) => b[1] - a[1]).slice(0, ROWS)) {
    console.log(`${(sum / frames / 1000).toFixed(2).padStart(8)} ${place}`)
  }
}

const built = await servePage(undefined, undefined, { sourcemap: true })
const browser = await chromium.launch({
  executablePath: findChromium(),
  args: [...BROWSER_ARGS, '--disable-gl-drawing-for-tests'],
})
const game = await visit(browser, built.url, { viewport: PORTRAIT })
await enter(game, drives[drive])
await game.page.evaluate(evenFrames)
/**
 * The session opens after the drive is entered and its frames are evened, so loading the page and
 * getting under way don't weigh on the figures.
 */
const profiler = await game.page.context().newCDPSession(game.page)
const calls = await (options.time ? times : allocations)(profiler, () => passFrames(game, frames))

const own = new Map<string, number>()
const withCalled = new Map<string, number>()
let all = 0
for (const { callFrame, spent, callers } of calls) {
  if (!spent) continue
  const place = await placeOf(callFrame)
  all += spent
  own.set(place, (own.get(place) ?? 0) + spent)
  // A function that calls itself counts once.
  const above = await Promise.all(callers.map(caller => placeOf(caller.callFrame)))
  // Each call is added to its own place and to those of its callers, so these sums overlap and
  // together exceed the total. With a calling b calling a, the set holds a and b once each.
  for (const each of new Set([place, ...above])) withCalled.set(each, (withCalled.get(each) ?? 0) + spent)
}
const unit = options.time ? 'ms' : 'kB'
console.log(`${drive}: ${(all / frames / 1000).toFixed(1)} ${unit} a frame`)
print(`${unit}, itself`, own)
print(`${unit}, with all that it calls`, withCalled)
await browser.close()
await built.close()
