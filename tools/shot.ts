// npm run shot -- SCENE … [--portrait | --landscape] [--small] [--scale N] [--out FOLDER] [--strip N] [--every S]
// Writes pictures of named scenes. A scene is a row in scenes.ts, or a file NAME.stage.ts(x) that shows one piece alone;
// NAME#HASH hands the stage a hash. The picture of a stage is as tall as its contents.
// A strip shows what moves: N pictures of a scene, one after every S seconds of driving.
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
    strip: { type: 'string', default: '1' },
    every: { type: 'string', default: '0.1' },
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

/** The drive goes on by exact steps, and stands while its picture is taken. False where nobody drives. */
const driveOn = (game: GamePage, seconds: number) =>
  game.read((vq, seconds) => {
    const { rideOn } = globalThis
    if (rideOn) {
      rideOn(seconds)
      return true
    }
    const rider = vq?.deliveryPreview
    if (rider) {
      rider.ownFrame ??= rider.frame
      rider.frame = () => rider.stage.picture.draw(0, false)
      for (let frame = 0; frame < Math.round(seconds * 20); frame++) rider.ownFrame(1 / 20)
      return true
    }
    const sim = vq?.dbg.sim()
    if (!sim) return false
    const input = { steer: 0, gas: false, brake: false }
    sim.ownStep ??= sim.step
    sim.step = () => {}
    for (let step = 0; step < Math.round(seconds * 60); step++) {
      sim.autoInput(input)
      sim.ownStep(1 / 60, input)
    }
    return true
  }, seconds)

async function shoot(name: string, view: string, game: GamePage) {
  const path = join(options.out, `${name.replace(/\W+/g, '-')}-${view}`)
  if (scenes[name]) await game.page.addInitScript(spareDrawing)
  try {
    await (scenes[name]?.(game) ?? showStage(name, game))
  } catch (error) {
    console.error(`${name}-${view}: the picture shows how far it came. ${error}`)
    process.exitCode = 1
  }
  const pictures = Number(options.strip) > 1 && (await driveOn(game, 0)) ? Number(options.strip) : 1
  for (let k = 0; k < pictures; k++) {
    const file = pictures > 1 ? `${path}-${String(k).padStart(2, '0')}.png` : `${path}.png`
    if (k) await driveOn(game, Number(options.every))
    if (scenes[name]) {
      await drawAgain(game.page)
      // The picture stays, and is taken far sooner while no other is drawn.
      await game.page.evaluate('pictureWanted = false')
    }
    await game.page.screenshot({ path: file })
    console.log(file)
  }
  for (const error of game.errors) console.error(`${name}-${view}: ${error}`)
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
