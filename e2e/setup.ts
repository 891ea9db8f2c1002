// Once for all page tests: the built page, and where the browser is.
import type { TestProject } from 'vitest/node'
import { findChromium } from '../tools/chromium.mjs'
import { servePage } from './built-page'

export default async function setup(project: TestProject) {
  const page = await servePage(['index.html', 'tools/stage.html'])
  project.provide('pageUrl', page.url)
  project.provide('chromiumPath', findChromium())
  return () => page.close()
}
