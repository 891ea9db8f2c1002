// Makes the page that the game starts on. The guard and its styles stand in the page itself; the game's files follow as
// scripts of their own, each after those it needs, so that the guard can count them and knows the name of a missing one.
import { readFile } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import { build, type Plugin, type Rolldown } from 'vite'

const GUARD = fileURLToPath(new URL('../src/shell/guard/', import.meta.url))
/** Only the game's own page has one. */
const SPLASH = 'id="boot-splash"'
const FILE_TAG = / *<(?:script type="module"[^>]*><\/script>|link rel="(?:modulepreload|stylesheet)"[^>]*>)\n?/g

/** The guard as one plain script. It runs on engines that know no modules. */
async function guardScript(folder: string): Promise<string> {
  const result = (await build({
    configFile: false,
    logLevel: 'warn',
    build: {
      write: false,
      target: 'es2015',
      lib: { entry: `${GUARD}guard.ts`, formats: ['iife'], name: 'guard', fileName: 'guard' },
    },
  })) as Rolldown.RolldownOutput[]
  return `(function(){${result[0].output[0].code}guard.startGuard(${JSON.stringify(folder)})})()`
}

/** The files of an entry, each behind those that it imports. */
function filesOf(chunk: Rolldown.OutputChunk, bundle: Rolldown.OutputBundle, files = new Set<string>()): Set<string> {
  for (const name of chunk.imports) {
    const imported = bundle[name]
    if (imported?.type === 'chunk' && !files.has(name)) filesOf(imported, bundle, files)
  }
  return files.add(chunk.fileName)
}

/** @param sdk address of the host's script for rewarded videos: nobody waits for it, and it may never come */
export const startPage = (sdk = process.env.REWARDED_AD_SDK): Plugin => ({
  name: 'start-page',
  transformIndexHtml: {
    order: 'post',
    async handler(html, { bundle, chunk }) {
      if (!html.includes(SPLASH)) return html
      const guard = `<script>${await guardScript(bundle ? './assets/' : './')}</script>`
      const styles = `<style>${await readFile(`${GUARD}guard.css`, 'utf8')}</style>`
      const host = sdk ? `<script src="${sdk}" async data-vq-optional="true"></script>\n` : ''
      let files = ''
      if (bundle && chunk) {
        files += (html.match(FILE_TAG) ?? []).filter(tag => tag.includes('"stylesheet"')).join('')
        for (const file of filesOf(chunk, bundle)) {
          const bytes = Buffer.byteLength((bundle[file] as Rolldown.OutputChunk).code)
          files += `    <script type="module" crossorigin src="./${file}" data-bytes="${bytes}"></script>\n`
        }
        html = html.replace(FILE_TAG, '')
      }
      return html
        .replace('</head>', () => `  ${styles}\n  </head>`)
        .replace('</main>', () => `</main>\n    ${guard}\n${host}${files}`)
    },
  },
})
