// In the styles, `.land &` says how something looks on a phone that lies on its side. Inside of a rule with several steps it
// is built into `.land :is(.shop header)`, and Chromium below 88 drops what it can't read: the speed fell into three lines, and
// a traveller's phone shrank to half a button. These classes stand on the outermost element, so the steps may simply follow.
import type { Plugin } from 'vite'

const OUTERMOST = /((?:\.land|#app|\.trip-phone-off:not\(\.editing\)) ):is\(([^(),]+)\)/g

export const plainAncestors = (): Plugin => ({
  name: 'plain-ancestors',
  apply: 'build',
  // Before the page learns how large its files are.
  enforce: 'pre',
  generateBundle(_, bundle) {
    for (const file of Object.values(bundle)) {
      if (file.type === 'chunk') file.code = file.code.replace(OUTERMOST, '$1$2')
      else if (file.fileName.endsWith('.css')) file.source = String(file.source).replace(OUTERMOST, '$1$2')
    }
  },
})
