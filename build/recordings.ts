import { readdir, readFile } from 'node:fs/promises'
import { dirname, join, parse } from 'node:path'
import type { Plugin } from 'vite'

const QUERY = '?recordings'

/**
 * `import address from './music?recordings'` gives the address of one file with all recordings of that folder: by name, in
 * Base64. It is no module, for a browser never lets go of a module's text.
 */
export function recordings(): Plugin {
  let serving = false
  return {
    name: 'recordings',
    enforce: 'pre',
    configResolved(config) {
      serving = config.command === 'serve'
    },
    resolveId: (id, importer) => (id.endsWith(QUERY) ? join(dirname(importer!), id) : null),
    async load(id) {
      if (!id.endsWith(QUERY)) return null
      const folder = id.slice(0, -QUERY.length)
      const files = (await readdir(folder)).sort()
      const texts = files.map(async file => [parse(file).name, await readFile(join(folder, file), 'base64')] as const)
      const source = JSON.stringify(Object.fromEntries(await Promise.all(texts)))
      if (serving) return `export default URL.createObjectURL(new Blob([${JSON.stringify(source)}]))`
      const file = this.emitFile({ type: 'asset', name: `${parse(folder).base}.json`, source })
      return `export default import.meta.ROLLUP_FILE_URL_${file}`
    },
  }
}
