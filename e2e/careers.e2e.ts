// The careers leave each other alone.
import { pressAction } from './apps'
import { finish, goToHomeOf, openVeteran, start, underWay, WAYS } from './careers'
import { hear } from './notices'
import type { GamePage } from './page'
import { drawAgain } from './sparing'
import { expect, test } from './test'

/** Each of the five follows each other once. */
const ROUND = [...[1, 2, 3, 4].flatMap(stride => WAYS.map((_, turn) => WAYS[(turn * stride) % 5])), WAYS[0]]

/**
 * Exists in the page alone, where listen() defines it; the test only passes functions that call it
 * there.
 */
declare const loudness: () => number

/** Runs in a page before the game: `loudness()` hears what goes to the loudspeaker. */
function listen(): void {
  // The original connect is kept and called through Reflect, as the patched one would call itself.
  // The function is sent to the page as source text, so it can use nothing from this module.
  const { connect } = AudioNode.prototype
  let ear: AnalyserNode | undefined
  AudioNode.prototype.connect = function (this: AudioNode, to: AudioNode, ...more: []) {
    if (to instanceof AudioDestinationNode) {
      // An analyser belongs to one audio context, so a new context needs a new ear.
      if (ear?.context !== to.context) ear = to.context.createAnalyser()
      // The ear is a side branch: the source also goes on to the loudspeaker below, so the game
      // sounds as before.
      Reflect.apply(connect, this, [ear])
    }
    return Reflect.apply(connect, this, [to, ...more])
  } as never
  const samples = new Float32Array(2048)
  Object.assign(window, {
    loudness() {
      ear?.getFloatTimeDomainData(samples)
      // The peak of the latest samples; before any ear exists the buffer is all zeros, and so is
      // the result.
      return Math.max(...samples)
    },
  })
}

/** What a career could leave behind on the page and in the picture. */
async function traces(game: GamePage) {
  // Scripts in a page can't list event listeners, but the DevTools protocol can. The expression
  // app works because an element with an id is also a global of that name.
  const browser = await game.page.context().newCDPSession(game.page)
  const listeners: string[] = []
  for (const expression of ['window', 'document', 'app']) {
    const { result } = await browser.send('Runtime.evaluate', { expression })
    const found = await browser.send('DOMDebugger.getEventListeners', { objectId: result.objectId! })
    listeners.push(...found.listeners.map(({ type }) => `${expression} ${type}`))
  }
  await browser.detach()
  const page = await game.read(({ dbg }) => {
    const shown = (selector: string) =>
      [...document.querySelectorAll(selector)].filter(element => element.checkVisibility()).map(({ id }) => id)
    const lights: string[] = []
    dbg.renderer().scene.traverse(({ isLight, type }: { isLight?: true; type: string }) => isLight && lights.push(type))
    return {
      classes: ['html', 'body', '#app', '#drive'].map(name => [...document.querySelector(name)!.classList].sort()),
      screens: shown('#app > .screen, #drive, #cabin'),
      controls: shown('#wheel, #gas, #phone, #busdoor, #btn-orders, #btn-phone, #delivery-throttle'),
      speedometer: shown('#speedo').map(id => document.getElementById(id)!.style.top),
      lights,
    }
  })
  // Sorted, so that listeners added in another order still compare as equal.
  return { ...page, listeners: listeners.sort() }
}

async function memory(game: GamePage) {
  const browser = await game.page.context().newCDPSession(game.page)
  // Without this, garbage that merely awaits collection would count as left behind.
  await browser.send('HeapProfiler.collectGarbage')
  const { usedSize, backingStorageSize } = await browser.send('Runtime.getHeapUsage')
  const { nodes } = await browser.send('Memory.getDOMCounters')
  const { stray, textures } = await game.read(vq => {
    const { gl, scene } = vq.dbg.renderer()
    const { geometries, textures } = gl.info.memory
    // How many kinds of cars and people were drawn by now is chance. Those still in the scene are not left behind.
    const inScene = new Set()
    // three.js adds a dispose listener to a geometry when it is first drawn, so these are the ones
    // that the renderer counts. With 120 counted and 110 in the scene, 10 are stray. The set keeps
    // a geometry shared by several meshes from counting twice.
    scene.traverse(({ geometry }: { geometry?: { _listeners?: { dispose?: unknown[] } } }) => {
      if (geometry?._listeners?.dispose?.length) inScene.add(geometry)
    })
    return { stray: geometries - inScene.size, textures }
  })
  return { bytes: usedSize + backingStorageSize, nodes, stray, textures }
}

test('from every career to every other, nothing is left behind', async ({ game }) => {
  await game.page.addInitScript(listen)
  await openVeteran(game)
  const first = new Map<string, unknown>()
  const memories = []
  // Strides 1 to 4 through five careers make 20 visits, and the closing taxi makes 21. Stride 2,
  // for example, goes taxi, freight, trip, bus, delivery, and then back to taxi.
  for (const [visit, way] of ROUND.entries()) {
    /** In the first round the packages come, and bring what stays. */
    const same = async (where: string) => {
      if (visit < WAYS.length) return
      const now = await traces(game)
      // The first look at a place is compared with itself and becomes the measure for later
      // visits.
      expect(now, `${where} after ${ROUND[visit - 1]}`).toEqual(first.get(where) ?? now)
      first.set(where, now)
    }
    await start(game, way)
    await underWay(game)
    // What runs on a battery is silent while it stands.
    await game.page.keyboard.down('ArrowUp')
    await game.until(() => loudness() > 1e-3)
    await game.page.keyboard.up('ArrowUp')
    await same(way)
    await finish(game, way)
    await game.until(() => loudness() < 1e-4)
    await same('home')
    if (way === 'taxi') memories.push(await memory(game))
  }
  // Taxi is visited at 0, 5, 10, 15 and 20, so the early figure is from visit 5, when each career
  // has been loaded once. Fifteen visits follow it; two geometries lost in each would make 30,
  // over the 20 allowed.
  const [early, late] = [memories[1], memories.at(-1)!]
  for (const kind of ['bytes', 'nodes', 'textures'] as const) {
    expect(late[kind], kind).toBeLessThan(1.25 * early[kind])
  }
  // Some shapes of people are kept for the next who look alike; two lost in each visit would be more.
  expect(late.stray, 'geometries that are in no scene').toBeLessThan(early.stray + 20)
})

/** How many colours the street has in its next frame. */
const coloursOfStreet = (game: GamePage) =>
  game.read(
    ({ dbg }) =>
      new Promise<number>(done =>
        requestAnimationFrame(() => {
          // Read within a frame, because the browser may clear the drawing buffer once the picture
          // has been shown.
          const context = dbg.renderer().gl.getContext()
          const { drawingBufferWidth: width, drawingBufferHeight: height } = context
          const pixels = new Uint32Array(width * height)
          // Both arrays share one buffer, so the four bytes of a pixel become one number and the
          // set counts whole colours.
          context.readPixels(0, 0, width, height, context.RGBA, context.UNSIGNED_BYTE, new Uint8Array(pixels.buffer))
          done(new Set(pixels).size)
        }),
      ),
  )

test('each career comes at the second press if its package failed, and is drawn again after a lost picture', async ({
  game,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_FAILED/)
  const { page } = game
  const packages = /(bus|freight|delivery|trip)\.package/
  await page.route(packages, route => route.abort())
  await openVeteran(game)
  for (const way of WAYS) {
    if (way !== 'taxi') {
      // Each attempt begins at the taxi's home, which also holds the button of the trip.
      await goToHomeOf(game, 'taxi')
      await pressAction(game, way === 'trip' ? way : `career:${way}`)
      await hear(game, '加载失败，请重试')
      // Playwright asks the route added last first, so this package now comes while those of the
      // careers still ahead keep failing.
      await page.route(new RegExp(`${way}\\.package`), route => route.continue())
    }
    await start(game, way)
    await underWay(game)

    await game.read(vq => vq.dbg.renderer().gl.forceContextLoss())
    // The loss is reported later than the call, and a context can be restored only after it is
    // lost.
    await game.until(vq => vq.dbg.renderer().lost)
    await game.read(vq => vq.dbg.renderer().gl.forceContextRestore())
    await game.until(vq => !vq.dbg.renderer().lost)
    await drawAgain(page)
    // An empty picture has a single colour, so more than 300 means that the street is really drawn
    // again.
    await expect.poll(() => coloursOfStreet(game), { message: way }).toBeGreaterThan(300)
    await page.evaluate('pictureWanted = false')
    await finish(game, way)
  }
})
