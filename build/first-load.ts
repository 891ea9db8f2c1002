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

export function firstLoad({ main, files, onDemand }: FirstLoad): Plugin {
  let early: Reached = new Map()
  const groups = Object.entries(files).map(([name, modules]) => ({
    name,
    test: (id: string) => early.has(id) && !main.test(id) && modules.test(id),
  }))
  return {
    name: 'first-load',
    apply: 'build',
    // Nobody would load the styles of a package: all of them come at the start.
    config: () => ({ build: { cssCodeSplit: false, rolldownOptions: { output: { codeSplitting: { groups } } } } }),
    buildEnd(failure) {
      const start = [...this.getModuleIds()].find(id => main.test(id))
      if (failure || !start) return
      early = earlyModules(this, start)
      const isLate = (id: string) => !id.includes('?') && onDemand.some(modules => modules.test(id))
      const [late, importer] = [...early].find(([id]) => isLate(id)) ?? []
      if (late) this.error(`${late} must come on demand, but is pulled into the first load by ${importer}`)
    },
  }
}
