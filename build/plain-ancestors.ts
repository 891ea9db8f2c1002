// In the styles, `.land &` says how something looks on a phone that lies on its side. Inside of a rule with several steps it
// is built into `.land :is(.shop header)`, and Chromium below 88 drops what it can't read: the speed fell into three lines, and
// a traveller's phone shrank to half a button. These classes stand on the outermost element, so the steps may simply follow.
import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'

const OUTERMOST = /((?:\.land|#app|\.trip-phone-off:not\(\.editing\)) ):is\(([^(),]+)\)/g

const plain = (styles: string | Uint8Array): string => String(styles).replace(OUTERMOST, '$1$2')

export const plainAncestors = (): Plugin => ({
  name: 'plain-ancestors',
  apply: 'build',
  // Before the page learns how large its files are.
  enforce: 'pre',
  // A file has its name before it is changed here. It must fit what is in it at the end, or a browser keeps the old styles.
  outputOptions: ({ assetFileNames, ...options }) => ({
    ...options,
    assetFileNames(asset) {
      const name = typeof assetFileNames === 'function' ? assetFileNames(asset) : assetFileNames!
      if (!asset.names[0]?.endsWith('.css')) return name
      return name.replace('[hash]', createHash('sha256').update(plain(asset.source)).digest('base64url').slice(0, 8))
    },
  }),
  generateBundle(_, bundle) {
    for (const file of Object.values(bundle)) {
      if (file.type === 'asset' && file.fileName.endsWith('.css')) file.source = plain(file.source)
    }
  },
})
