// Reading a stored road. Laying it is the costly part, and is done once for each text.
import { logFailure } from '../../core/log'
import {
  type AnyGraph,
  applyChanges,
  encodeRoadGraph,
  type RoadGraph,
  type RoadRoot,
  templateOf,
  validateRoadGraph,
} from './graph'
import { decodeOldGraph } from './old-graphs'
import { ROAD_GEN, rebuildRoad } from './recipe'

const REMEMBERED = 4

/** The texts of the last graphs that were sound, and whether their road could be laid. */
const known: [text: string, canRebuild: boolean][] = []

function remember(text: string, canRebuild: boolean): void {
  if (known.push([text, canRebuild]) > REMEMBERED) known.shift()
}

/** For a graph that was just made from its template: inspecting it lays no road. */
export function vouchFor(graph: RoadGraph): RoadGraph {
  const text = JSON.stringify(graph)
  validateRoadGraph(graph, text)
  remember(text, true)
  return graph
}

/** Stores the road anew, against today's template. When that fails it stays readable as it is. */
function migrate(graph: RoadGraph, root: RoadRoot): void {
  const { legacyParking: _, ...recipe } = graph.recipe
  try {
    Object.assign(graph, vouchFor(encodeRoadGraph(root, recipe, templateOf(rebuildRoad(recipe)))))
  } catch (error) {
    logFailure('warn', 'freight', error)
  }
}

/** Null when no generation lays the road that was stored. */
function decode(graph: AnyGraph, text: string): RoadRoot | null {
  if (graph?.version !== 3) return decodeOldGraph(graph, text)
  validateRoadGraph(graph, text)
  for (const generation of [ROAD_GEN.current, ...ROAD_GEN.legacy]) {
    const template = templateOf(rebuildRoad(graph.recipe, generation))
    if (template.nodes.length !== graph.baseCount || template.hash !== graph.baseHash) continue
    const root = applyChanges(graph, template)
    // What is laid from here on follows today's rules.
    delete root.world.roadGen
    if (generation !== ROAD_GEN.current) migrate(graph, root)
    return root
  }
  return null
}

/** Throws at any fault. A graph of an older generation is brought up to date in place. */
export function decodeGraph(graph: AnyGraph): RoadRoot {
  const root = decode(graph, JSON.stringify(graph))
  if (!root) throw new Error('货运道路生成版本不匹配')
  return root
}

/** Throws when the graph is damaged. */
export function canRebuild(graph: AnyGraph): boolean {
  const text = JSON.stringify(graph)
  const found = known.find(([other]) => other === text)
  if (found) return found[1]
  const isThere = decode(graph, text) !== null
  remember(text, isThere)
  return isThere
}
