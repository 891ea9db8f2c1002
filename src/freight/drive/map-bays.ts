// The way to a bay on the map, and what happens to whoever drives past it.
import type { CurbTarget, MapGoal, MapNavigation } from '../../map/loaded'
import type { PlanOptions } from '../../map/routes/types'
import { requireMap } from '../../sim/map-drive'
import { isFinalLeg, legOf } from '../king/legs'
import { mapRouteOpts } from '../road-choice'
import { OVERSHOT } from './bay'
import type { MapFreightSim } from './map-sim'

/** The warehouse's people come to a kerb this often, this many m ahead. */
const DOCK = { moves: 2, ahead: 60 }
/** m before a kerb of the same street from which no navigation is needed, and s between two searches for a way back */
const IN_SIGHT = 5
const RETRY = 2

const ANY_STREET = { recover: true }

/** A bay that was moved. */
export interface Dock {
  kerb: CurbTarget
  moves: number
  /** it is looked for on the road from here on; where it was found */
  minZ: number
  z: number | null
}

/** None of it is saved: after a reload the bay is at the depot again. */
export const newBays = () => ({
  dock: null as Dock | null,
  /** road position of the last bay that was missed */
  missed: Number.NaN,
  retryIn: 0,
  /** the driver knows that he has left the bay's street */
  told: false,
})

export const mapBays = {
  dockZ(dock: Dock): number {
    const { world } = this
    const { edge, c, side } = dock.kerb
    const s = dock.z === null ? null : world.segAt(dock.z)
    const isThere = s && !s.kind && s.mapAt?.edge === edge && s.mapAt.fwd === side > 0
    if (!isThere) dock.z = requireMap().world.zOf(world, edge, c, side, dock.minZ)
    return dock.z ?? Number.POSITIVE_INFINITY
  },

  /** The order's navigation waits while the truck goes to a station. */
  isOnDetour(): boolean {
    return !!(this.energyState.interrupted || this.energyState.resumes)
  },

  /** Leads there without a word. @param round the truck has to leave the goal's street first, if it is on it */
  leadTo(goal: MapGoal, opts: PlanOptions, round: boolean): boolean {
    const at = this.navAt()
    const plan = at && requireMap().routing.planBack(at, goal, opts)
    if (plan) this.navFollow(plan, opts, round && 'edge' in goal && at.edge === goal.edge ? at.edge : null)
    return !!plan
  },

  /** To the end of the leg, on the roads that the run was priced for. */
  navDepot(manner: 'announce' | 'quiet' | 'again'): boolean {
    const { run } = this
    const { routing } = requireMap()
    const dest = routing.destination(`${isFinalLeg(run) ? 'depot' : 'city'}:${legOf(run).destination}`)!
    const opts = { ...mapRouteOpts(run), recover: true }
    if (!this.isOnDetour())
      return manner === 'announce' ? this.navTo(dest, opts) : this.leadTo(dest, opts, manner === 'again')
    const at = this.energy?.nav ? this.navAt() : null
    const plan = at && routing.planBack(at, dest, opts)
    const away = manner === 'again' && 'edge' in dest ? dest.edge : null
    this.energyGoOnTo({ dest, opts, away }, plan)
    return true
  },

  navDock({ dest, edge, s }: CurbTarget, again: boolean): boolean {
    this.nav = null
    const at = requireMap().world.locate(this.world, this.p.z)
    const isAhead = !again && at?.edge === edge && at.from === dest.node && at.s < s - IN_SIGHT
    return isAhead || this.leadTo(dest, ANY_STREET, true)
  },

  /** @param again the truck has just driven past it */
  leadBack(again: boolean): boolean {
    const { run, bays } = this
    if (bays.dock) return this.navDock(bays.dock.kerb, again)
    if (run.phase !== 'pickup') return this.navDepot(again ? 'again' : 'quiet')
    return this.leadTo(requireMap().routing.destination(`depot:${run.offer.origin}`)!, ANY_STREET, true)
  },

  navArrive({ dest }: MapNavigation): void {
    if (dest.kind !== 'depot') {
      this.navDepot('quiet')
      return
    }
    const where = dest.id === this.bays.dock?.kerb.dest.id ? '就在' : '仓库就在'
    this.emit('toast', `${where}这条街右边，开进黄色装卸区停稳${this.bayWork()}`, 'good')
  },

  bayWork(): string {
    return this.run.phase === 'pickup' ? '装货' : '卸货'
  },

  watchBay(dt: number): void {
    const { bays } = this
    const z = this.targetZ()
    if (Number.isFinite(z)) {
      bays.told = false
      if (this.p.z <= z + OVERSHOT || bays.missed === z) return
      bays.missed = z
      this.dockMissed()
    } else if (!this.nav && !this.isOnDetour()) {
      bays.retryIn -= dt
      if (bays.retryIn > 0) return
      bays.retryIn = RETRY
      if (!this.leadBack(false) || !this.nav || bays.told) return
      bays.told = true
      this.emit('toast', `离开了装卸区那条街，导航带你回去${this.bayWork()}`, 'info')
    }
  },

  dockMissed(): void {
    const { bays, p } = this
    const isPickup = this.run.phase === 'pickup'
    const moves = bays.dock?.moves ?? 0
    const kerb =
      moves < DOCK.moves && !this.isOnDetour() ? requireMap().routing.curbSpot(this, DOCK.ahead, 'dock') : null
    if (kerb) {
      bays.dock = { kerb, moves: moves + 1, minZ: p.z - IN_SIGHT, z: null }
      this.navDock(kerb, false)
      const help = isPickup ? '把货拉到前面路边，在前面停稳装货' : '到前面路边接货，在前面停稳卸货，运费不变'
      this.emit('toast', `开过装卸区了，仓库的人${help}`, 'info')
      return
    }
    if (bays.dock) Object.assign(bays.dock, { minZ: p.z, z: null })
    this.leadBack(true)
    this.emit('toast', isPickup ? '开过装卸区了，导航绕回来装货' : '错过仓库了，导航绕回来，运费不变', 'info')
  },

  /** m of road to the bay, or to the city where the leg ends; infinite when there is no way. */
  metresLeft(): number {
    const { run, bays, p } = this
    const { world: roads, queries } = requireMap()
    const z = this.hasBay() ? this.targetZ() : Number.POSITIVE_INFINITY
    const nav = this.energyState.interrupted ?? this.nav
    const guide = this.navGuide(nav)
    if (!nav || !guide || (Number.isFinite(z) && z > p.z)) return Math.max(0, z - p.z)
    if (nav.dest.kind === 'depot') {
      const city = run.phase === 'pickup' ? run.offer.origin : run.offer.destination
      return guide.left + (bays.dock?.kerb.s ?? roads.depotOffset(city))
    }
    // The city begins at its first junction, not at the one that the route ends at.
    const steps = nav.plan.steps.slice(nav.i)
    const first = steps.findIndex(({ node }) => queries.node(node)?.city === legOf(run).destination)
    return guide.left - (first < 0 ? 0 : steps.slice(first).reduce((sum, { len }) => sum + len, 0))
  },
} satisfies ThisType<MapFreightSim>
