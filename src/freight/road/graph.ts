// Road, order and traffic are one web of records, with shared members and cycles. A save holds only where it differs from
// the template: the road that its recipe lays.
import { countUpTo, need, oneOf } from '../../career/inspecting'
import { isRecord } from '../../core/checks'
import type { Sim } from '../../sim/sim'
import type { World } from '../../world/world'
import { checkedFields } from '../stored'
import type { CompactGraph, PlainGraph } from './old-graphs'
import { isScalar, RESERVED, type Recipe, validateRecipe } from './recipe'

export const MOST_NODES = 80000
/** characters of a stored graph */
export const LONGEST = 2 * 1048576

const ROOT_FIELDS = ['world', 'order', 'cars', 'onc', 'ghosts', 'junction'] as const
// biome-ignore format: a list of names
const WORLD_FIELDS = [
  'segs', 'first', 'lastY', 'inters', 'obst', 'gores', 'plan', 'dist', 'road', 'stats', 'lastOld', 'X', 'Z', 'th', 'after',
  'version', 'idB', 'idN', 'seed', 'ow', 'lim', 'limWhy', 'lims', 'turnAt', 'bridgeVersion', 'tunnelVersion', 'energyVersion',
  'freightSAVersion', 'energyStationVersion', 'taxiStationLayoutVersion',
]

export type RoadRoot = Pick<Sim, 'world' | 'order'> & Partial<Pick<Sim, (typeof ROOT_FIELDS)[number]>>

/** A record or a list. */
export type Node = Record<string, unknown>
/** A plain value, or the id of a node in a list of one. */
export type Value = null | boolean | number | string | [id: number]
/** @param length -1 for a record */
type Change = [id: number, length: number, changed: Record<string, Value>, removed: string[]]

export interface RoadGraph {
  version: 3
  recipe: Recipe
  /** how many nodes the template has, and their fingerprint */
  baseCount: number
  baseHash: number
  /** the ids from `baseCount` up to this are new nodes */
  count: number
  root: [number]
  nodes: Change[]
}

export type AnyGraph = RoadGraph | CompactGraph | PlainGraph

/** Roads that the renderer has prepared hang on these. */
const UNSTORED = new Set([...RESERVED, 'fk', 'adoptW'])

const isNode = (value: unknown): value is Node => typeof value === 'object' && value !== null

/** Operations are not stored, and neither is what JSON can't hold: it comes back as missing. */
const isStorable = (value: unknown): boolean =>
  typeof value === 'number' ? Number.isFinite(value) : value !== undefined && typeof value !== 'function'

/** What is stored of a node. */
export function graphKeys(node: object): string[] {
  const keys: string[] = []
  for (const key of Object.keys(node)) if (isStorable((node as Node)[key]) && !UNSTORED.has(key)) keys.push(key)
  return keys
}

export interface Template {
  /** in the order in which they are first reached, and the stored fields of each */
  nodes: Node[]
  keys: string[][]
  ids: Map<Node, number>
  hash: number
}

/** Numbers count in steps of one over this: browsers differ in the last digits of a sine, and around 0 in all of them. */
const GRAIN = 2 ** 16
const HASH_BASIS = 2166136261

/** FNV-1a by whole words, for a long road has a million characters; the shift lets their high bits count too. */
function mixed(hash: number, word: number): number {
  const product = Math.imul(hash ^ word, 16777619)
  return product ^ (product >>> 15)
}

function fingerprint({ nodes, keys, ids }: Omit<Template, 'hash'>): number {
  const words = new Map<unknown, number>()
  const wordOf = (plain: unknown): number => {
    let word = words.get(plain)
    if (word === undefined) {
      word = [...JSON.stringify(plain)].reduce((sum, letter) => mixed(sum, letter.codePointAt(0)!), HASH_BASIS)
      words.set(plain, word)
    }
    return word
  }
  let hash = HASH_BASIS
  for (let id = 0; id < nodes.length; id++) {
    const node = nodes[id]
    hash = mixed(hash, Number(Array.isArray(node)))
    for (const key of keys[id]) {
      const value = node[key]
      const word = typeof value === 'number' ? Math.round(value * GRAIN) : (ids.get(value as Node) ?? wordOf(value))
      hash = mixed(mixed(hash, wordOf(key)), word)
    }
  }
  return hash >>> 0
}

export function templateOf(world: World): Template {
  const index = { nodes: [] as Node[], keys: [] as string[][], ids: new Map<Node, number>() }
  const { nodes, ids } = index
  const visit = (node: Node): void => {
    need(nodes.length < MOST_NODES, '货运道路过大')
    const keys = graphKeys(node)
    ids.set(node, nodes.length)
    nodes.push(node)
    index.keys.push(keys)
    for (const key of keys) {
      const value = node[key]
      if (isNode(value) && !ids.has(value)) visit(value)
    }
  }
  visit({ world })
  return { ...index, hash: fingerprint(index) }
}

const lengthOf = (node: Node): number => (Array.isArray(node) ? node.length : -1)

export function encodeRoadGraph(root: RoadRoot, recipe: Recipe, template: Template): RoadGraph {
  const baseCount = template.nodes.length
  const ids = new Map<Node, number>()
  const taken = new Uint8Array(baseCount)
  const changes: Change[] = []
  let count = baseCount

  /** A live node takes the id of the template's node that stands in its place, if that is free; else a new one. */
  function store(node: Node, inItsPlace: unknown): number {
    const free = Array.isArray(inItsPlace) === Array.isArray(node) ? template.ids.get(inItsPlace as Node) : undefined
    const id = free === undefined || taken[free] ? count++ : free
    need(count <= MOST_NODES, '货运检查点过大')
    const twin: Node | undefined = template.nodes[id]
    if (twin) taken[id] = 1
    ids.set(node, id)

    let changed: Record<string, Value> | null = null
    for (const key of graphKeys(node)) {
      const value = node[key]
      const was = twin?.[key]
      const link = isNode(value) ? (ids.get(value) ?? store(value, was)) : null
      if (link === null ? value === was : link === template.ids.get(was as Node)) continue
      changed ??= {}
      changed[key] = link === null ? (value as Value) : [link]
    }
    const removed = twin ? template.keys[id].filter(key => !isStorable(node[key])) : []
    if (changed || removed.length || !twin || lengthOf(twin) !== lengthOf(node)) {
      changes.push([id, lengthOf(node), changed ?? {}, removed])
    }
    return id
  }
  store(checkRoadRoot(root), template.nodes[0])
  return { version: 3, recipe, baseCount, baseHash: template.hash, count, root: [0], nodes: changes }
}

/** Whether a node may have a field of this name. */
export const isFieldName = (name: unknown, inList: boolean, lastIndex: number): boolean =>
  typeof name === 'string' &&
  name !== 'length' &&
  !RESERVED.includes(name) &&
  (!inList || (/^\d+$/.test(name) && Number(name) <= lastIndex))

/** @param damaged what is called damaged in the fault's text */
export function checkValue(value: unknown, count: number, damaged: string): void {
  if (isNode(value))
    need(Array.isArray(value) && value.length === 1 && countUpTo(value[0], count - 1), `${damaged}引用损坏`)
  else need(isScalar(value), `${damaged}数值损坏`)
}

/** Looks at the form alone, and builds nothing. */
export function validateRoadGraph(graph: RoadGraph, text: string): void {
  const { baseHash, baseCount, count, nodes } = graph
  const hasCounts =
    countUpTo(count, MOST_NODES) && countUpTo(baseCount, count) && Array.isArray(nodes) && nodes.length <= count
  need(text.length <= LONGEST && countUpTo(baseHash, 0xffffffff) && hasCounts, '货运道路检查点无法识别')
  validateRecipe(graph.recipe)
  need(isNode(graph.root), '货运道路根节点损坏')
  checkValue(graph.root, count, '货运道路')
  const seen = new Set<number>()
  let added = 0
  for (const change of nodes) {
    need(Array.isArray(change) && change.length === 4, '货运道路变化记录损坏')
    const [id, length, changed, removed] = change
    const hasForm = (length === -1 || countUpTo(length, MOST_NODES)) && isRecord(changed) && Array.isArray(removed)
    need(countUpTo(id, count - 1) && !seen.has(id) && hasForm, '货运道路变化记录损坏')
    seen.add(id)
    if (id >= baseCount) added++
    for (const name of [...Object.keys(changed), ...removed]) {
      need(isFieldName(name, length >= 0, MOST_NODES - 1) && !UNSTORED.has(name), '货运道路字段损坏')
    }
    for (const value of Object.values(changed)) checkValue(value, count, '货运道路')
  }
  need(added === count - baseCount, '货运道路新增节点缺失')
}

/** Makes the template what was stored; it is used up by that. */
export function applyChanges({ nodes: changes, baseCount, root }: RoadGraph, { nodes }: Template): RoadRoot {
  for (const [id, length] of changes) {
    if (id >= baseCount) nodes[id] = (length >= 0 ? [] : {}) as Node
    else need(Array.isArray(nodes[id]) === length >= 0, '货运道路节点类型不匹配')
  }
  for (const [id, length, changed, removed] of changes) {
    const node = nodes[id]
    for (const name of removed) delete node[name]
    for (const [name, value] of Object.entries(changed)) node[name] = Array.isArray(value) ? nodes[value[0]] : value
    if (length >= 0) node.length = length
  }
  return checkRoadRoot(nodes[root[0]] as unknown as RoadRoot) as unknown as RoadRoot
}

/** The flags of a world, what they are about, and their values. */
const WORLD_FLAGS = [
  ['energyStationVersion', '站点', [1]],
  ['energyVersion', '能源', [1]],
  ['freightSAVersion', '服务区', [1]],
  ['taxiStationLayoutVersion', '加油站', [2]],
  ['bridgeVersion', '大桥', [1]],
  ['tunnelVersion', '隧道', [1, 2, 3, 4]],
] as const

const mismatch = (about: string): string => `货运道路${/站|区/.test(about) ? about : '生成'}版本不匹配`

/** @param fault the text for a flag that has an unknown value */
export function checkRoadRoot(root: RoadRoot, fault = mismatch): Node {
  const { world, order } = checkedFields(root, ROOT_FIELDS)
  need(Array.isArray(world?.segs) && world.segs.length > 0 && isRecord(order), '货运道路检查点不完整')
  need(
    graphKeys(world).every(key => WORLD_FIELDS.includes(key)),
    '货运检查点字段无法识别',
  )
  for (const [flag, about, known] of WORLD_FLAGS) need(oneOf(world[flag], [undefined, ...known]), fault(about))
  return root as unknown as Node
}
