import type { Plugin } from 'vite'

export const QUERY = '?package'

/**
 * `import address from './songs?package'` gives the address at which the module can be fetched. A browser keeps a module
 * that is stuck or failed for good, under its address: only at another one, with a query, can it be asked for again.
 */
export function packageAddress(): Plugin {
  let serving = false
  return {
    name: 'package-address',
    enforce: 'pre',
    configResolved(config) {
      serving = config.command === 'serve'
    },
    async resolveId(id, importer) {
      if (!id.endsWith(QUERY)) return null
      const file = await this.resolve(id.slice(0, -QUERY.length), importer)
      return file && `${file.id}${QUERY}`
    },
    load(id) {
      if (!id.endsWith(QUERY)) return null
      const file = id.slice(0, -QUERY.length)
      if (serving) return `export default ${JSON.stringify(`/@fs/${file}`)}`
      // Without a signature to keep, what a page's file exports is left out.
      const chunk = this.emitFile({ type: 'chunk', id: file, preserveSignature: 'strict' })
      return `export default import.meta.ROLLUP_FILE_URL_${chunk}`
    },
  }
}
