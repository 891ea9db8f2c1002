import { type Browser, chromium, type Page } from 'playwright-core'
import { findChromium } from '../chromium.mjs'

const TYPES: Record<string, string> = { webp: 'image/webp', png: 'image/png', jpg: 'image/jpeg' }

/** Turns vector pictures into bitmaps with the browser of the page tests, which starts with the first one. */
export function createPress() {
  let browser: Browser | undefined
  let page: Page | undefined

  async function open(): Promise<Page> {
    browser = await chromium.launch({ executablePath: findChromium(), args: ['--disable-background-networking'] })
    return browser.newPage()
  }

  return {
    async print(picture: string, file: string, quality = 0.8): Promise<Buffer> {
      page ??= await open()
      const type = TYPES[file.slice(file.lastIndexOf('.') + 1)]
      const url = await page.evaluate(
        async ([source, type, quality]) => {
          const image = new Image()
          image.src = `data:image/svg+xml,${encodeURIComponent(source as string)}`
          await image.decode()
          const canvas = document.createElement('canvas')
          canvas.width = image.width
          canvas.height = image.height
          canvas.getContext('2d')!.drawImage(image, 0, 0)
          return canvas.toDataURL(type as string, quality as number)
        },
        [picture, type, quality],
      )
      return Buffer.from(url.slice(url.indexOf(',') + 1), 'base64')
    },
    close: () => browser?.close(),
  }
}
