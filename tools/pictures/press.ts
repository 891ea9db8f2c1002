import { type Browser, chromium, type Page } from 'playwright-core'
import { findChromium } from '../chromium.mjs'
import type { Grey } from './noise'
import { png } from './png'

const TYPES: Record<string, string> = { webp: 'image/webp', jpg: 'image/jpeg' }

/** Turns vector pictures into bitmaps with the browser of the page tests, which starts with the first one. */
export function createPress() {
  let browser: Browser | undefined
  let page: Page | undefined

  async function open(): Promise<Page> {
    browser = await chromium.launch({ executablePath: findChromium(), args: ['--disable-background-networking'] })
    return browser.newPage()
  }

  async function encode(source: string, file: string, quality: number): Promise<Buffer> {
    page ??= await open()
    const type = TYPES[file.slice(file.lastIndexOf('.') + 1)]
    const { width, height, data } = await page.evaluate(
      async ([source, type, quality]) => {
        const image = new Image()
        image.src = source as string
        await image.decode()
        const canvas = document.createElement('canvas')
        canvas.width = image.width
        canvas.height = image.height
        const { width, height } = canvas
        const context = canvas.getContext('2d')!
        context.drawImage(image, 0, 0)
        if (type) return { width, height, data: canvas.toDataURL(type as string, quality as number).split(',')[1] }
        // Without a type the pixels themselves are wanted; a long text goes together in pieces.
        const pixels = context.getImageData(0, 0, width, height).data
        let text = ''
        for (let i = 0; i < pixels.length; i += 8192) text += String.fromCharCode(...pixels.subarray(i, i + 8192))
        return { width, height, data: btoa(text) }
      },
      [source, type, quality],
    )
    const bytes = Buffer.from(data, 'base64')
    return type ? bytes : png(width, height, bytes)
  }

  return {
    print: (picture: string | Grey, file: string, quality = 0.8) =>
      encode(
        typeof picture === 'string' ? `data:image/svg+xml,${encodeURIComponent(picture)}` : bitmap(picture),
        file,
        quality,
      ),
    close: () => browser?.close(),
  }
}

/** The simplest bitmap a browser reads: 256 shades of grey, rows from the top, each a multiple of four bytes long. */
function bitmap({ width, height, pixels }: Grey): string {
  const start = 54 + 1024
  const head = Buffer.alloc(start)
  head.write('BM')
  head.writeUInt32LE(start + pixels.length, 2)
  head.writeUInt32LE(start, 10)
  head.writeUInt32LE(40, 14)
  head.writeInt32LE(width, 18)
  head.writeInt32LE(-height, 22)
  head.writeUInt16LE(1, 26)
  head.writeUInt16LE(8, 28)
  for (let i = 0; i < 256; i++) head.fill(i, 54 + 4 * i, 57 + 4 * i)
  return `data:image/bmp;base64,${Buffer.concat([head, pixels]).toString('base64')}`
}
