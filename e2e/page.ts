// The game in a browser: what page tests, pictures and figures all need to open it, press and wait.
import type { Browser, BrowserContextOptions, Page } from 'playwright-core'

/** The page global VQ: the game's face for the outside. Its members come from everywhere, so they are not typed here. */
// biome-ignore lint/suspicious/noExplicitAny: see above
type Vq = any

/** The first two cost every window a process. The list replaces the driver's own, from which the others are. */
const UNWANTED_FEATURES = [
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'HttpsUpgrades',
  'MediaRouter',
  'OptimizationHints',
  'PaintHolding',
]

/** Software WebGL: the game runs on machines without a graphics card, slowly. */
export const BROWSER_ARGS = [
  '--use-angle=swiftshader',
  '--enable-unsafe-swiftshader',
  '--ignore-gpu-blocklist',
  '--disable-background-networking',
  `--disable-features=${UNWANTED_FEATURES}`,
]

/** All but WebGL is painted far quicker without a graphics card than with one that is only played. */
export const PLAIN_PAINTING = [
  '--disable-gpu-compositing',
  '--disable-gpu-rasterization',
  '--disable-accelerated-2d-canvas',
]

export const PORTRAIT = { width: 390, height: 844 }
export const LANDSCAPE = { width: 844, height: 390 }
/** For page tests, which need no fine picture. */
export const SMALL = { width: 320, height: 568 }

/**
 * Runs in a page before the game: the street gets few pixels, for software WebGL takes its time by the pixel. Texts and
 * controls stay as large and as sharp as ever.
 */
export function drawFewPixels(): void {
  Object.defineProperty(window, 'devicePixelRatio', { value: 0.2 })
}

/** A second press in haste does nothing to what has just come under the finger. Whoever has scrolled looks first. */
export function lookFirst(): void {
  for (const type of ['pointerdown', 'pointercancel'])
    document.documentElement.dispatchEvent(new PointerEvent(type, { pointerId: 99 }))
}

export interface GamePage {
  /** The browser's own page, for whatever has no operation here. */
  page: Page
  /** Errors of the page so far: thrown, or written to its console. */
  errors: string[]
  /** Opens the game, or another page of the build: `open('?debug')`. */
  open(path?: string): Promise<void>
  /** Touches the first element that fits: `press('#start')`, `press('text=接单')`. */
  press(selector: string): Promise<void>
  /** The text of an element, once it is there. */
  text(selector: string): Promise<string>
  /** Evaluates in the page: `read(vq => vq.dbg.sim().p.v)`. The function sees nothing but its two arguments. */
  read<T, A = undefined>(look: (vq: Vq, argument: A) => T | Promise<T>, argument?: A): Promise<T>
  /** Waits until the page answers with something true, and returns it: `until(vq => vq.dbg.sim()?.p.v > 5)`. */
  until<T, A = undefined>(look: (vq: Vq, argument: A) => T | Promise<T>, argument?: A): Promise<T>
  close(): Promise<void>
}

/** ms that a state may take to come; a busy machine draws a few frames a second */
export const PATIENCE = 120_000

/** A new visitor: nothing stored, a phone of the given size. */
export async function visit(browser: Browser, url: string, options: BrowserContextOptions): Promise<GamePage> {
  const context = await browser.newContext({
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    ...options,
  })
  context.setDefaultTimeout(PATIENCE)
  const page = await context.newPage()
  const errors: string[] = []
  page.on('pageerror', error => errors.push(error.stack ?? error.message))
  page.on('console', message => {
    if (message.type() === 'error') errors.push(`${message.text()} (${message.location().url})`)
  })

  const call = (look: unknown, argument: unknown) => `(${look})(globalThis.VQ, ${JSON.stringify(argument)})`
  return {
    page,
    errors,
    async open(path = '') {
      await page.goto(new URL(path, url).href)
    },
    async press(selector) {
      await page.evaluate(lookFirst)
      await page.locator(selector).first().tap()
    },
    async text(selector) {
      return (await page.locator(selector).first().textContent()) ?? ''
    },
    read(look, argument) {
      return page.evaluate(call(look, argument)) as never
    },
    async until(look, argument) {
      const end = Date.now() + PATIENCE
      while (Date.now() < end) {
        // A state on the way there may lack what the function looks at, and a page that reloads has none: not yet.
        const answer = await page.evaluate(call(look, argument)).catch(() => false)
        if (answer) return answer as never
        await page.waitForTimeout(100)
      }
      throw new Error(`The page never came to this state: ${look}`)
    },
    close: () => context.close(),
  }
}
