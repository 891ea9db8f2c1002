// Once for all page tests: the built page and one browser.
import { chromium } from 'playwright-core'
import type { TestProject } from 'vitest/node'
import { findChromium } from '../tools/chromium.mjs'
import { servePage } from './built-page'
import { BROWSER_ARGS } from './page'

/** What no page test looks at, and software is slow at. */
const PLAIN_PICTURE = [
  '--webgl-antialiasing-mode=none',
  '--disable-gpu-rasterization',
  '--disable-accelerated-2d-canvas',
]

export default async function setup(project: TestProject) {
  const page = await servePage(['index.html', 'tools/stage.html'])
  const browser = await chromium.launchServer({
    executablePath: findChromium(),
    args: [...BROWSER_ARGS, ...PLAIN_PICTURE],
  })
  project.provide('pageUrl', page.url)
  project.provide('browserEndpoint', browser.wsEndpoint())
  return async () => {
    await browser.close()
    await page.close()
  }
}
