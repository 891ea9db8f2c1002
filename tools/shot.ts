// npm run shot -- SCENE … [--portrait | --landscape] [--small] [--scale N] [--out FOLDER]
// Writes pictures of named scenes. A scene is a row in scenes.ts, or a file NAME.stage.ts(x) that shows one piece alone;
// NAME#HASH hands the stage a hash. The picture of a stage is as tall as its contents.
import { join } from 'node:path'
import { parseArgs } from 'node:util'
import { chromium } from 'playwright-core'
import { servePage } from '../e2e/built-page'
import { BROWSER_ARGS, type GamePage, LANDSCAPE, PLAIN_PAINTING, PORTRAIT, visit } from '../e2e/page'
import { drawAgain, spareDrawing } from '../e2e/sparing'
import { findChromium } from './chromium.mjs'
import { scenes } from './scenes'
import { stages } from './stages'

const { positionals: names, values: options } = parseArgs({
  allowPositionals: true,
  options: {
    portrait: { type: 'boolean' },
    landscape: { type: 'boolean' },
    small: { type: 'boolean' },
    scale: { type: 'string', default: '2' },
    out: { type: 'string', default: 'shots' },
  },
})

const SMALL_PHONE = { portrait: { width: 360, height: 640 }, landscape: { width: 667, height: 375 } }

const views = Object.entries(options.small ? SMALL_PHONE : { portrait: PORTRAIT, landscape: LANDSCAPE }).filter(
  ([view]) => options[view as 'portrait' | 'landscape'] || options.portrait === options.landscape,
)

const stageOf = (name: string) => name.replace(/#.*/, '')

async function showStage(name: string, { open, page }: GamePage) {
  await open(`tools/stage.html?${name}`)
  await page.waitForSelector('[data-ready]', { state: 'attached' })
  const height = await page.locator('#stage').evaluate(stage => stage.scrollHeight)
  await page.setViewportSize({ width: page.viewportSize()!.width, height })
}

async function shoot(name: string, view: string, game: GamePage) {
  const path = join(options.out, `${name.replace(/\W+/g, '-')}-${view}.png`)
  if (scenes[name]) await game.page.addInitScript(spareDrawing)
  try {
    await (scenes[name]?.(game) ?? showStage(name, game))
  } catch (error) {
    console.error(`${name}-${view}: the picture shows how far it came. ${error}`)
    process.exitCode = 1
  }
  if (scenes[name]) await drawAgain(game.page)
  await game.page.screenshot({ path })
  for (const error of game.errors) console.error(`${name}-${view}: ${error}`)
  console.log(path)
}

const unknown = names.filter(name => !scenes[name] && !stages[stageOf(name)])
if (names.length === 0 || unknown.length > 0) {
  console.error(`${unknown.length ? `No scene ${unknown.join(', ')}` : 'Name a scene'}. There are:`)
  console.error([...Object.keys(scenes), ...Object.keys(stages)].join(' '))
  process.exitCode = 1
} else {
  const built = await servePage(['index.html', 'tools/stage.html'])
  const browser = await chromium.launch({ executablePath: findChromium(), args: [...BROWSER_ARGS, ...PLAIN_PAINTING] })
  for (const name of names) {
    for (const [view, viewport] of views) {
      const game = await visit(browser, built.url, { viewport, deviceScaleFactor: Number(options.scale) })
      await shoot(name, view, game)
      await game.close()
    }
  }
  await browser.close()
  await built.close()
}
