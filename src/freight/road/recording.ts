// The live road of a run writes its own recipe, and keeps the template that this lays.
import type { CityId } from '../../atlas/cities'
import { clone } from '../../core/plain-data'
import { C } from '../../world/constants'
import type { Gore, HighwayRoute } from '../../world/highway/route'
import type { Direction, Intersection } from '../../world/junction'
import { World } from '../../world/world'
import { vouchFor } from './decode'
import { encodeRoadGraph, type RoadGraph, type RoadRoot, type Template, templateOf } from './graph'
import {
  type Arguments,
  isScalar,
  type Recipe,
  type RoadOperation,
  rebuildRoad,
  replay,
  validateRecipe,
} from './recipe'
import { type Decoration, decorate, placeWarehouse } from './scenery'

interface Recording {
  recipe: Recipe
  /** an operation runs: those that it calls are its own business */
  busy: boolean
  /** the template, and the operations that it has had */
  built: { world: World; template: Template; ops: RoadOperation[] } | null
}

/** Not on the world, whose every field is stored. Its copies are not in here, and record nothing. */
const recordings = new WeakMap<World, Recording>()

/** the last segment of a new road; m from an entry fork back to where its run is laid; segments that a trim leaves */
const FIRST_LAST = 29
const BEFORE_FORK = 320
const KEPT_BEHIND = 30

const scalars = (route: HighwayRoute) =>
  Object.fromEntries(Object.entries(route).filter(([, value]) => isScalar(value))) as unknown as HighwayRoute

/** The first operation that the template has not had. */
function firstNew(built: readonly RoadOperation[], ops: readonly RoadOperation[]): number {
  // Only the last operation ever changes: it reaches further.
  const last = built.length - 1
  return last >= 0 && built[last][3] !== ops[last][3] ? last : built.length
}

export class RecordedWorld extends World {
  record(recipe: Recipe): void {
    recordings.set(this, { recipe, busy: false, built: null })
  }

  /** @param counts whether it was worth noting, once it has run */
  private noted<Name extends keyof Arguments, Result>(
    name: Name,
    values: Arguments[Name],
    run: () => Result,
    counts = (_: Result) => true,
  ): Result {
    const recording = recordings.get(this)
    if (!recording || recording.busy) return run()
    const before = this.last()
    recording.busy = true
    try {
      const result = run()
      if (counts(result)) {
        const { ops } = recording.recipe
        const joined = name === 'ensure' && ops.at(-1)?.[0] === name ? ops.pop() : null
        ops.push([name, joined?.[1] ?? before, values, this.last()] as RoadOperation)
      }
      return result
    } finally {
      recording.busy = false
    }
  }

  override ensure(i: number): void {
    if (i > this.last()) this.noted('ensure', [Math.ceil(i)], () => super.ensure(i))
  }

  override block(): void {
    this.noted('block', [], () => super.block())
  }

  override trim(z: number): void {
    const { first } = this
    this.noted(
      'trim',
      [z],
      () => super.trim(z),
      () => this.first !== first,
    )
  }

  /** A road that was prepared and is taken over now is laid again by the last segment that is noted. */
  override turn(it: Intersection, dir: Direction): boolean {
    return this.noted('turn', [Number(it.id), dir, it.dir], () => super.turn(it, dir))
  }

  override cutAfter(i: number): void {
    this.noted('cutAfter', [i], () => super.cutAfter(i))
  }

  override hwRoute(zFrom: number, route: HighwayRoute): Intersection {
    return this.noted('hwRoute', [zFrom, scalars(route)], () => super.hwRoute(zFrom, route))
  }

  override goreMiss(fork: Gore): void {
    this.noted('goreMiss', [fork.id, scalars(fork.rt)], () => super.goreMiss(fork))
  }

  warehouse(z: number, city: CityId): void {
    this.noted('warehouse', [z, city], () => placeWarehouse(this, z, city))
  }

  decorate(decoration: Decoration, from?: number): void {
    this.noted(
      'decorate',
      decoration,
      () => decorate(this, decoration, from),
      changed => changed,
    )
  }

  /** The recipe of this road before its first operation. */
  newRecipe(): Recipe {
    const {
      seed,
      bridgeVersion = 0,
      tunnelVersion = 0,
      energyVersion,
      energyStationVersion,
      freightSAVersion,
      noEntryToll,
    } = this
    const flags = {
      energyVersion,
      energyStationVersion,
      freightSAVersion,
      noEntryToll,
      stationLayoutVersion: this.taxiStationLayoutVersion,
    }
    return clone({ version: 1, seed, bridgeVersion, tunnelVersion, ops: [], ...flags })
  }

  /** For a road whose history is unknown or too long: a recipe that comes near it. What it misses is stored as it is. */
  nearRecipe(highway: HighwayRoute | null | undefined, decoration: Decoration): Recipe {
    const [stage, z, destZ, , origin, destination] = decoration
    const last = this.last()
    const recipe = this.newRecipe()
    const { ops } = recipe
    if (highway) ops.push(['hwRoute', FIRST_LAST, [highway.zGore - BEFORE_FORK, scalars(highway)], FIRST_LAST])
    ops.push(['ensure', FIRST_LAST, [last], last])
    if (this.first) ops.push(['trim', last, [(this.first + KEPT_BEHIND) * C.SEG], last])
    ops.push(['decorate', last, decoration, last])
    ops.push(['warehouse', last, stage === 'pickup' ? [z, origin] : [destZ, destination], last])
    return recipe
  }

  /** The stored form of this road and what is on it. Throws when it is beyond the limits. */
  encode(root: RoadRoot): RoadGraph {
    const recording = recordings.get(this)!
    const { built } = recording
    const recipe = clone(recording.recipe)
    const { ops } = recipe
    const from = built ? firstNew(built.ops, ops) : 0
    if (!built || from < ops.length) {
      // One that fails half way is of no use any more.
      recording.built = null
      validateRecipe(recipe)
      const world = built ? replay(built.world, ops, from) : rebuildRoad(recipe)
      recording.built = { world, template: templateOf(world), ops }
    }
    return vouchFor(encodeRoadGraph(root, recipe, recording.built!.template))
  }
}
