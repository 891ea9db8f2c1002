// WebKit, the engine of every iPhone: over its own driver, on a display that nobody sees.
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { type AddressInfo, createServer } from 'node:net'
import type { Readable } from 'node:stream'
import { text } from 'node:stream/consumers'
import { fileURLToPath } from 'node:url'
import { inject, onTestFinished, vi } from 'vitest'
import { type GamePage, PATIENCE } from './page'

/**
 * Listening on port 0 makes the system choose a free one; the server closes again so that the
 * driver can take that number.
 */
async function freePort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1')
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  server.close()
  return port
}

/** A window for the running test. */
export async function openWebKit(): Promise<Pick<GamePage, 'open' | 'read' | 'until'>> {
  const screen = spawn('Xvfb', ['-displayfd', '3'], { stdio: ['ignore', 'ignore', 'ignore', 'pipe'] })
  // Registered right after the start, so the process ends even if a later step throws.
  onTestFinished(() => void screen.kill())
  // Xvfb picks a display number itself, writes it to descriptor 3 and closes that, which ends this
  // read. A line break follows the number, hence the `trim` below.
  const display = await text(screen.stdio[3] as Readable)

  const port = await freePort()
  const env = {
    ...process.env,
    DISPLAY: `:${display.trim()}`,
    // A desktop may have another kind of display besides.
    GDK_BACKEND: 'x11',
    // Painted without a graphics card.
    WEBKIT_DISABLE_COMPOSITING_MODE: '1',
    XDG_CONFIG_DIRS: fileURLToPath(new URL('webkit', import.meta.url)),
  }
  const driver = spawn('WebKitWebDriver', [`--port=${port}`], { env, stdio: 'ignore' })
  onTestFinished(() => void driver.kill())
  const address = `http://127.0.0.1:${port}`
  // The driver needs a moment before it listens; a refused connection rejects the fetch, and
  // `waitFor` tries again.
  await vi.waitFor(() => fetch(`${address}/status`), { timeout: PATIENCE })

  async function ask(path: string, body: object) {
    const answer = await fetch(`${address}/session${path}`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify(body),
    })
    // WebDriver wraps results and errors alike in `value`, so it is unpacked before the status is
    // checked.
    const { value } = await answer.json()
    if (!answer.ok) throw new Error(value.message)
    return value
  }
  const timeouts = { script: PATIENCE, pageLoad: PATIENCE }
  const { sessionId } = await ask('', { capabilities: { alwaysMatch: { timeouts } } })
  // The function travels as source text, so it can use only its two parameters and the page's
  // globals, nothing from around it. A missing argument becomes the literal `undefined`, which is
  // still valid script.
  const read: GamePage['read'] = (look, argument) => {
    const script = `return (${look})(globalThis.VQ, ${JSON.stringify(argument)})`
    return ask(`/${sessionId}/execute/sync`, { script, args: [] })
  }
  return {
    open: path => ask(`/${sessionId}/url`, { url: new URL(path!, inject('pageUrl')).href }),
    read,
    // A falsy answer is asked for again until time runs out, whereas an error thrown by `read`
    // ends the waiting at once.
    until: (look, argument) => vi.waitUntil(() => read(look, argument), { timeout: PATIENCE }) as never,
  }
}
