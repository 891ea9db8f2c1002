// On the stand-ins: the usual page has none of this.
import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright-core'
import { servePage } from '../../e2e/built-page'
import { goHome } from '../../e2e/drive'
import { BROWSER_ARGS, type GamePage, PLAIN_PAINTING, PORTRAIT, visit } from '../../e2e/page'
import { lastNote } from '../../e2e/sharing'
import { spareDrawing } from '../../e2e/sparing'
import { findChromium } from '../chromium.mjs'
import type { Figure } from '../figures'

/**
 * Each figure made here starts a server and a browser of its own, so nothing loaded for one is
 * left over for the next.
 */
const onHost = (CHANNEL: string, name: string, unit: string, read: (game: GamePage) => Promise<number>): Figure => ({
  name: `sharing: ${name}`,
  unit,
  exact: true,
  async measure() {
    const built = await servePage(['index.html'], { CHANNEL })
    // The bench's own browser draws nothing, and its cards are empty.
    const browser = await chromium.launch({
      executablePath: findChromium(),
      args: [...BROWSER_ARGS, ...PLAIN_PAINTING],
    })
    try {
      const game = await visit(browser, built.url, { viewport: PORTRAIT })
      await game.page.addInitScript(spareDrawing)
      await goHome(game, `${built.url}?debug`)
      // The await matters: with a bare return of the promise, finally would close the browser
      // while read is still using it.
      return await read(game)
    } finally {
      await browser.close()
      await built.close()
    }
  },
})

const packageSize = (file: RegExp, action: string) => async (game: GamePage) => {
  // Both begin together because the action sets off the request; a wait begun after it could miss
  // the response.
  const [response] = await Promise.all([
    game.page.waitForResponse(file),
    game.read(({ dbg }, it) => dbg.garageAct(it), action),
  ])
  return gzipSync(await response.body()).length / 1000
}

async function firstNote(game: GamePage) {
  await game.read(({ dbg }) => dbg.garageAct('share-cash'))
  return lastNote(game, 1)
}

/** Ten posters of changing scenes after the first two: the slowest, and what has grown on the graphics card. */
async function posters(game: GamePage) {
  await firstNote(game)
  return game.read(async ({ dbg, pictures }) => {
    const renderer = dbg.renderer()
    const { gl } = renderer
    const draw = gl.render
    let [began, ms] = [0, 0]
    // Adds geometries, textures and compiled programs into one number of objects, so it says
    // nothing about their size.
    const held = () => gl.info.memory.geometries + gl.info.memory.textures + gl.info.programs.length
    async function take(key: string) {
      await renderer.prepare({ career: key })
      began = performance.now()
      // Stands in for gl.render during one poster. Each draw notes the time since began before it
      // draws, so the maximum ends at the start of the last draw. The time of prepare is left out,
      // as began is set after it.
      gl.render = (...values: unknown[]) => {
        // Up to the last draw, which is the picture's own: that of the shade comes before it.
        ms = Math.max(ms, performance.now() - began)
        draw.apply(gl, values)
      }
      await pictures.renderScene(renderer, key)
      gl.render = draw
    }
    // Both scenes are staged once before held is read and ms goes back to 0, so first-time work
    // doesn't count. The ten that follow begin with freight after taxi, so the scene changes at
    // every poster.
    for (const key of ['freight', 'taxi']) await take(key)
    const before = held()
    ms = 0
    for (let i = 0; i < 10; i++) await take(i % 2 ? 'taxi' : 'freight')
    return { ms, grown: held() - before }
  })
}

/**
 * A card's image is text, and 0.75 is the ratio of base64, in which four characters hold three
 * bytes: 40,000 characters count as 30 kB. The two poster figures each run posters anew.
 */
export const sharingFigures: Figure[] = [
  onHost('nembla', 'package of the cards', 'kB', packageSize(/notes\.package/, 'share-cash')),
  onHost('pimbo', 'package of the leaderboard', 'kB', packageSize(/city-king\.package/, 'cityking')),
  onHost('nembla', 'a card', 'kB', async game => ((await firstNote(game)).image.length * 0.75) / 1000),
  onHost('nembla', 'staging a poster', 'ms', async game => (await posters(game)).ms),
  onHost('nembla', 'kept by ten posters', 'objects', async game => (await posters(game)).grown),
]
