// A generated road is a function of its seed, its flags and the operations called on it. That is how it is stored.
import { type CityId, isCityId } from '../../atlas/cities'
import { countUpTo, need, oneOf } from '../../career/inspecting'
import { isNumber, isRecord } from '../../core/checks'
import type { HighwayRoute } from '../../world/highway/route'
import type { Direction } from '../../world/junction'
import { World } from '../../world/world'
import { type Decoration, decorate, placeWarehouse } from './scenery'

/**
 * Every change to what generated roads look like raises this. The world goes on laying the generations below it when
 * its `roadGen` says so: else runs under way end without cost. The stage sets of junctions and forks are never
 * stored, and are free to change.
 */
const GENERATION = 5

/** `legacy` has the newest first. */
export const ROAD_GEN = {
  current: GENERATION,
  legacy: Array.from({ length: GENERATION - 1 }, (_, i) => GENERATION - 1 - i),
}

export interface Arguments {
  ensure: [last: number]
  block: []
  trim: [z: number]
  turn: [junction: number, dir: Direction, committed: Direction | null]
  cutAfter: [last: number]
  hwRoute: [zFrom: number, route: HighwayRoute]
  goreMiss: [fork: number, route: HighwayRoute]
  decorate: Decoration
  warehouse: [z: number, city: CityId]
}

/** With the world's last segment before and after it. */
export type RoadOperation = {
  [Name in keyof Arguments]: [name: Name, before: number, values: Arguments[Name], after: number]
}[keyof Arguments]

export interface Recipe {
  version: 1
  seed: number
  bridgeVersion: number
  tunnelVersion: number
  ops: RoadOperation[]
  energyVersion?: 1
  energyStationVersion?: 1
  freightSAVersion?: 1
  noEntryToll?: 1
  stationLayoutVersion?: 2
  /** of older games; it means nothing */
  legacyParking?: 1
}

/** What no recipe may exceed: they bound the time that any stored road can cost. */
const MOST = { ops: 12000, index: 200000, metres: 1e6, work: 400000, laid: 80000, held: 16000 }

export const RESERVED = ['__proto__', 'constructor', 'prototype']

export const isScalar = (value: unknown): boolean =>
  value === null || isNumber(value) || typeof value === 'string' || typeof value === 'boolean'

const isIndex = (value: unknown): boolean => countUpTo(value, MOST.index)
const isPlace = (value: unknown): boolean => isNumber(value) && Math.abs(value) <= MOST.metres
const isDirection = (value: unknown): boolean => oneOf(value, ['L', 'R', 'S'])
const orNull = (test: (value: unknown) => boolean) => (value: unknown) => value === null || test(value)

const STEP_DAMAGED = '货运道路生成步骤损坏'

const ARGUMENTS: Record<keyof Arguments, [fault: string, ...tests: ((value: unknown) => boolean)[]]> = {
  ensure: ['货运道路范围损坏', isIndex],
  cutAfter: ['货运道路范围损坏', isIndex],
  trim: ['货运道路裁剪参数损坏', z => isPlace(z) && (z as number) >= 0],
  block: [STEP_DAMAGED],
  turn: ['货运转弯记录损坏', isNumber, isDirection, orNull(isDirection)],
  hwRoute: ['货运高速参数损坏', isNumber, isRecord],
  goreMiss: ['货运高速参数损坏', isNumber, isRecord],
  warehouse: ['货运仓库参数损坏', isPlace, isCityId],
  decorate: [
    '货运城市参数损坏',
    stage => oneOf(stage, ['pickup', 'trip']),
    isNumber,
    isNumber,
    orNull(isNumber),
    isCityId,
    isCityId,
  ],
}

function validateOperation(operation: RoadOperation): void {
  need(Array.isArray(operation) && operation.length === 4, STEP_DAMAGED)
  const [name, before, values, after] = operation
  need(Object.hasOwn(ARGUMENTS, name) && isIndex(before) && isIndex(after) && Array.isArray(values), STEP_DAMAGED)
  const [fault, ...tests] = ARGUMENTS[name]
  need(values.length === tests.length && tests.every((test, i) => test(values[i])), fault)
  if (name !== 'hwRoute' && name !== 'goreMiss') return
  const [first, route] = values
  need(
    Object.entries(route).every(([field, value]) => !RESERVED.includes(field) && isScalar(value)),
    '货运高速字段损坏',
  )
  need(
    isNumber(route.seed) && isPlace(route.zGore) && isPlace(route.zGoal) && (name === 'goreMiss' || isPlace(first)),
    '货运高速范围损坏',
  )
}

export function validateRecipe(recipe: Recipe): void {
  const isFlag = (flag: unknown, value: number, mayBe = true) => flag === undefined || (flag === value && mayBe)
  const hasEnergy = recipe?.energyVersion === 1
  need(
    recipe?.version === 1 &&
      [recipe.legacyParking, recipe.noEntryToll, recipe.energyVersion].every(flag => isFlag(flag, 1)) &&
      [recipe.energyStationVersion, recipe.freightSAVersion].every(flag => isFlag(flag, 1, hasEnergy)) &&
      isFlag(recipe.stationLayoutVersion, 2, recipe.energyStationVersion === 1) &&
      isNumber(recipe.seed) &&
      countUpTo(recipe.bridgeVersion, 1) &&
      countUpTo(recipe.tunnelVersion, 4) &&
      Array.isArray(recipe.ops) &&
      recipe.ops.length <= MOST.ops,
    '货运道路生成参数损坏',
  )
  for (const operation of recipe.ops) validateOperation(operation)
  const work = recipe.ops.reduce((sum, [, before, , after]) => sum + Math.abs(after - before), 30)
  need(work <= MOST.work, '货运道路生成记录过长')
}

/** Gives a world a mark that no stored form holds. */
export const mark = (w: World, name: 'noEntryToll' | 'roadGen', value: number): World =>
  Object.defineProperty(w, name, { value, configurable: true })

/** The road of a recipe before its first operation. */
export function firstRoad<W extends World>(
  Road: new (...values: ConstructorParameters<typeof World>) => W,
  recipe: Omit<Recipe, 'version' | 'ops'>,
): W {
  const { seed, bridgeVersion, tunnelVersion, energyVersion, energyStationVersion, stationLayoutVersion } = recipe
  const w = new Road(seed, bridgeVersion, tunnelVersion, energyVersion, energyStationVersion, stationLayoutVersion)
  if (recipe.freightSAVersion) w.freightSAVersion = 1
  if (recipe.noEntryToll) mark(w, 'noEntryToll', 1)
  return w
}

/** What has no junction or fork any more is skipped: the stored differences make up for it. */
function apply(w: World, [name, , values]: RoadOperation): unknown {
  switch (name) {
    case 'ensure':
      return w.ensure(...values)
    case 'block':
      return w.block()
    case 'trim':
      return w.trim(...values)
    case 'cutAfter':
      return values[0] >= w.first && w.cutAfter(...values)
    case 'hwRoute':
      return w.hwRoute(values[0], { ...values[1] })
    case 'decorate':
      return decorate(w, values)
    case 'warehouse':
      return placeWarehouse(w, ...values)
    case 'turn': {
      const it = w.inters.find(({ id }) => id === values[0])
      return it && w.turn(Object.assign(it, { dir: values[2] }), values[1])
    }
    case 'goreMiss': {
      const fork = w.gores.find(({ id }) => id === values[0])
      if (!fork) return
      Object.assign(fork.rt, values[1])
      return w.goreMiss(fork)
    }
  }
}

/** Lays the operations from `from` on onto a road that has had those before. */
export function replay(w: World, ops: readonly RoadOperation[], from = 0): World {
  let laid = 0
  const add: World['add'] = function (this: World, ...values) {
    need(++laid <= MOST.laid && this.segs.length < MOST.held, '货运道路生成范围过大')
    return World.prototype.add.apply(this, values)
  }
  Object.defineProperty(w, 'add', { value: add, configurable: true })
  try {
    for (const operation of ops.slice(from)) {
      laid = 0
      w.ensure(operation[1])
      apply(w, operation)
      w.ensure(operation[3])
    }
  } finally {
    Reflect.deleteProperty(w, 'add')
  }
  return w
}

export function rebuildRoad(recipe: Recipe, generation: number = ROAD_GEN.current): World {
  validateRecipe(recipe)
  const w = firstRoad(World, recipe)
  if (generation !== ROAD_GEN.current) {
    need(oneOf(generation, ROAD_GEN.legacy), '货运道路生成版本暂不支持')
    mark(w, 'roadGen', generation)
  }
  return replay(w, recipe.ops)
}
