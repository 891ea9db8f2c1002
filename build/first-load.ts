// Decides what the page loads at its start, and keeps out of it what is meant to come on demand.
import type { Plugin, Rolldown } from 'vite'
import { QUERY } from './package-address.ts'

export interface FirstLoad {
  /** the module that starts the game */
  main: RegExp
  /** The files of the first load, each with the modules that it takes; a file may need only those before it. */
  files: Record<string, RegExp>
  /** modules that only a package may hold */
  onDemand: RegExp[]
}

/** Module → who imported it first. */
type Reached = Map<string, string>

function reach(graph: Rolldown.PluginContext, root: string): Reached {
  const reached: Reached = new Map([[root, '']])
  for (const id of reached.keys()) {
    for (const next of graph.getModuleInfo(id)?.importedIds ?? []) if (!reached.has(next)) reached.set(next, id)
  }
  return reached
}

/**
 * What `main` imports, and what two packages share. That would else be a third file at a fixed address, and a browser
 * never asks again for a module that has failed once.
 */
function earlyModules(graph: Rolldown.PluginContext, main: string): Reached {
  const early = reach(graph, main)
  const known = new Map(early)
  for (const id of known.keys()) {
    if (!id.endsWith(QUERY)) continue
    for (const [module, importer] of reach(graph, id.slice(0, -QUERY.length))) {
      if (!known.has(module)) known.set(module, importer)
      else if (!early.has(module)) early.set(module, `${known.get(module)} and, in another package, ${importer}`)
    }
  }
  return early
}

/** The chunks that come with these, as they are imported or also as they are asked for later. */
function chunksWith(roots: Rolldown.OutputChunk[], bundle: Rolldown.OutputBundle, later = false) {
  const found = new Set(roots)
  for (const { imports, dynamicImports } of found) {
    for (const name of later ? [...imports, ...dynamicImports] : imports) {
      const file = bundle[name]
      if (file?.type === 'chunk') found.add(file)
    }
  }
  return found
}

const stylesOf = (chunks: Iterable<Rolldown.OutputChunk>): Set<string> =>
  new Set([...chunks].flatMap(chunk => [...(chunk.viteMetadata?.importedCss ?? [])]))

/** Nobody would load a file of styles for a package: its module adds them to the page, behind those of the first load. */
function carryStyles(bundle: Rolldown.OutputBundle): void {
  const entries = Object.values(bundle).filter(file => file.type === 'chunk' && file.isEntry) as Rolldown.OutputChunk[]
  const pages = entries.filter(({ facadeModuleId }) => facadeModuleId?.endsWith('.html'))
  const early = stylesOf(chunksWith(pages, bundle))
  const asFiles = stylesOf(chunksWith(pages, bundle, true))
  const carried = new Set<string>()
  for (const entry of entries) {
    if (pages.includes(entry)) continue
    const names = [...stylesOf(chunksWith([entry], bundle))].filter(name => !early.has(name))
    if (!names.length) continue
    const text = names.map(name => (bundle[name] as Rolldown.OutputAsset).source).join('')
    entry.code += `document.body.append(Object.assign(document.createElement('style'),{textContent:${JSON.stringify(text)}}));\n`
    for (const name of names) carried.add(name)
  }
  for (const name of carried) if (!asFiles.has(name)) delete bundle[name]
}

export function firstLoad({ main, files, onDemand }: FirstLoad): Plugin {
  let early: Reached = new Map()
  const groups = Object.entries(files).map(([name, modules]) => ({
    name,
    test: (id: string) => early.has(id) && !main.test(id) && modules.test(id),
  }))
  return {
    name: 'first-load',
    apply: 'build',
    config: () => ({ build: { rolldownOptions: { output: { codeSplitting: { groups } } } } }),
    buildEnd(failure) {
      const start = [...this.getModuleIds()].find(id => main.test(id))
      if (failure || !start) return
      early = earlyModules(this, start)
      const isLate = (id: string) => !id.includes('?') && onDemand.some(modules => modules.test(id))
      const [late, importer] = [...early].find(([id]) => isLate(id)) ?? []
      if (late) this.error(`${late} must come on demand, but is pulled into the first load by ${importer}`)
    },
    generateBundle: { order: 'post', handler: (_, bundle) => carryStyles(bundle) },
  }
}
