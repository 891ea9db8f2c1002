// The built page, served for one run of tests, pictures or figures.
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type BuildOptions, build, preview } from 'vite'

/** The game may be published anywhere, so it is never tested at a server's root. */
const BELOW = '/below/a/path/'

export interface BuiltPage {
  url: string
  close(): Promise<void>
}

/**
 * Builds into a folder of its own and serves it at a free port, so that any number of runs go side by side.
 * @param edition `CHANNEL` and `PROFILE`, where it is not the usual page
 * @param options what else the build shall do
 */
export async function servePage(
  pages = ['index.html'],
  edition: Record<string, string> = {},
  options: BuildOptions = {},
): Promise<BuiltPage> {
  const outDir = await mkdtemp(join(tmpdir(), 'page-'))
  const remove = () => rm(outDir, { recursive: true, force: true })
  // Tools and tests run as in development, where each element of the page would carry its file and line.
  const { NODE_ENV } = process.env
  Object.assign(process.env, edition, { NODE_ENV: 'production' })
  try {
    await build({
      logLevel: 'warn',
      build: { ...options, outDir, emptyOutDir: true, rolldownOptions: { input: pages } },
    })
    const server = await preview({
      logLevel: 'warn',
      base: BELOW,
      build: { outDir },
      preview: { host: '127.0.0.1', port: 0 },
    })
    return {
      url: server.resolvedUrls!.local[0],
      async close() {
        await server.close()
        await remove()
      },
    }
  } catch (error) {
    await remove()
    throw error
  } finally {
    for (const name of Object.keys(edition)) delete process.env[name]
    Object.assign(process.env, { NODE_ENV })
  }
}
