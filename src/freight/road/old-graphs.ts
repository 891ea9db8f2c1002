// Older games stored the whole road. Their two forms are still read, and the later one can be written for them.
import { countUpTo, isFlag, need } from '../../career/inspecting'
import { isRecord } from '../../core/checks'
import {
  checkRoadRoot,
  checkValue,
  graphKeys,
  isFieldName,
  LONGEST,
  MOST_NODES,
  type Node,
  type RoadRoot,
  type Value,
} from './graph'

/** Every node with the names of its fields. */
export interface PlainGraph {
  version: 1
  root: { ref: number }
  nodes: { array: boolean; values: Record<string, Exclude<Value, [number]> | { ref: number }> }[]
}

/** Nodes with the same fields share a shape. */
export interface CompactGraph {
  version: 2
  root: [number]
  shapes: { array: boolean; keys: string[] }[]
  nodes: [shape: number, ...values: Value[]][]
}

const DAMAGED = { node: '货运检查点节点损坏', field: '货运检查点字段损坏', root: '货运检查点根节点损坏' }

/** What both forms come to. */
interface Row {
  array: boolean
  keys: string[]
  values: unknown[]
}

/**
 * Brings a plain reference into the compact form, {ref: 5} to [5], so that one reader serves both
 * versions. Whether the id exists is checked later, in `read`.
 */
function plainValue(value: unknown): unknown {
  if (typeof value !== 'object' || value === null) return value
  need(isRecord(value) && Object.keys(value).join() === 'ref', '货运检查点引用损坏')
  return [value.ref]
}

function plainRow(node: PlainGraph['nodes'][number]): Row {
  need(isRecord(node) && isRecord(node.values), DAMAGED.node)
  return { array: node.array, keys: Object.keys(node.values), values: Object.values(node.values).map(plainValue) }
}

function compactRow(node: CompactGraph['nodes'][number], { shapes }: CompactGraph): Row {
  need(Array.isArray(node) && countUpTo(node[0], shapes.length - 1), DAMAGED.node)
  const [shape, ...values] = node
  // The shape is spread as it was stored; its flag and keys are checked only when `decodeOldGraph`
  // fills the node.
  return { ...shapes[shape], values }
}

export function decodeOldGraph(graph: PlainGraph | CompactGraph, text: string): RoadRoot {
  // Size is checked before any row is built, and `?.` lets a null graph fail with the message
  // below instead of a TypeError.
  const hasNodes = Array.isArray(graph?.nodes) && graph.nodes.length <= MOST_NODES && text.length <= LONGEST
  const isCompact =
    hasNodes && graph.version === 2 && Array.isArray(graph.shapes) && graph.shapes.length <= graph.nodes.length
  need(isCompact || (hasNodes && graph.version === 1), '货运检查点版本或大小暂不支持')
  const rows = graph.version === 1 ? graph.nodes.map(plainRow) : graph.nodes.map(node => compactRow(node, graph))
  const root = graph.version === 1 ? plainValue(graph.root) : graph.root
  // `read` would let a plain value through, so a root that is no reference is refused here.
  need(Array.isArray(root), DAMAGED.root)

  // Every node exists, still empty, before the first field is filled: a reference may point ahead,
  // or back in a cycle.
  const nodes = rows.map(({ array }) => (array ? [] : {}) as Node)
  const read = (value: unknown): unknown => {
    checkValue(value, nodes.length, '货运检查点')
    return Array.isArray(value) ? nodes[value[0]] : value
  }
  rows.forEach(({ array, keys, values }, id) => {
    need(isFlag(array) && Array.isArray(keys) && keys.length === values.length, DAMAGED.node)
    keys.forEach((key, i) => {
      // A compact shape could list a key twice, and the second value would replace the first.
      // `length` is no field name, so a list grows to its highest index.
      need(isFieldName(key, array, MOST_NODES) && !Object.hasOwn(nodes[id], key), DAMAGED.field)
      nodes[id][key] = read(values[i])
    })
  })
  const found = read(root) as RoadRoot
  need(isRecord(found) && isRecord(found.world) && found.order, '货运检查点道路损坏')
  checkRoadRoot(found, about => `货运检查点${about}版本暂不支持`)
  return found
}

/** The whole road without a recipe, as a game that knows none reads it. */
export function encodeGraph(root: RoadRoot): CompactGraph {
  const graph: CompactGraph = { version: 2, root: [0], shapes: [], nodes: [] }
  const ids = new Map<object, number>()
  const shapeIds = new Map<string, number>()
  function store(node: object): number {
    const id = ids.size
    need(id < MOST_NODES, '货运检查点过大')
    // Entered before the fields are walked, so that a cycle back to this node finds its id instead
    // of recursing without end.
    ids.set(node, id)
    const shape = { array: Array.isArray(node), keys: graphKeys(node) }
    // The order of the keys counts: {a, b} and {b, a} get two shapes, because values are matched
    // to keys by position.
    const name = JSON.stringify(shape)
    if (!shapeIds.has(name)) shapeIds.set(name, graph.shapes.push(shape) - 1)
    const values = shape.keys.map((key): Value => {
      const value = (node as Node)[key]
      // `??` keeps the root's id 0, which `||` would take for missing and store again.
      return typeof value === 'object' && value ? [ids.get(value) ?? store(value)] : (value as Value)
    })
    // Inner nodes are finished first, so rows are placed by id: with the root as 0 and its world
    // as 1, row 1 is written before row 0. Pushing them would break the references.
    graph.nodes[id] = [shapeIds.get(name)!, ...values]
    return id
  }
  store(root)
  return graph
}
