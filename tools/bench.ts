// npm run bench -- [NAME …] [--runs N] [--json FILE] [--against FILE]
// Prints figures of speed and weight, each the median of several runs. NAME is a part of a figure's name.
import { readFileSync, writeFileSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { chromium } from 'playwright-core'
import { servePage } from '../e2e/built-page'
import { BROWSER_ARGS, PORTRAIT, visit } from '../e2e/page'
import { findChromium } from './chromium.mjs'
import { type Figure, figures } from './figures'

const { positionals: names, values: options } = parseArgs({
  allowPositionals: true,
  options: {
    runs: { type: 'string', default: '5' },
    json: { type: 'string' },
    against: { type: 'string' },
  },
})
const before: Record<string, number> = options.against ? JSON.parse(readFileSync(options.against, 'utf8')) : {}

const built = await servePage()
const launch = (...args: string[]) =>
  chromium.launch({ executablePath: findChromium(), args: [...BROWSER_ARGS, ...args] })
// Few figures need the page's layers put together, which in software holds every frame back.
const browsers = { undrawn: await launch('--disable-gl-drawing-for-tests'), drawn: await launch() }

async function median({ measure, exact, drawn }: Figure): Promise<number> {
  const browser = drawn ? browsers.drawn : browsers.undrawn
  const runs: number[] = []
  const run = async () => {
    runs.push(await measure(() => visit(browser, built.url, { viewport: PORTRAIT })))
    for (const context of browser.contexts()) await context.close()
  }
  await run()
  if (exact) return runs[0]
  // The first run only warmed up.
  for (let i = 0; i < Number(options.runs); i++) await run()
  const sorted = runs.slice(1).sort((a, b) => a - b)
  return sorted[Math.floor(sorted.length / 2)]
}

const results: Record<string, number> = {}
for (const figure of figures.filter(({ name }) => names.length === 0 || names.some(part => name.includes(part)))) {
  try {
    const value = Number((await median(figure)).toPrecision(4))
    const old = before[figure.name]
    results[figure.name] = value
    console.log(`${figure.name} ${value} ${figure.unit}${old ? ` (× ${(value / old).toFixed(2)})` : ''}`)
  } catch (error) {
    console.error(`${figure.name} could not be measured:`, error)
    process.exitCode = 1
  }
}
if (options.json) writeFileSync(options.json, `${JSON.stringify(results, null, 2)}\n`)
for (const browser of Object.values(browsers)) await browser.close()
await built.close()
