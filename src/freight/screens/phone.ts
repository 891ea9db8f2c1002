// What the phone of a truck shows.
import { cities, cityName } from '../../atlas/cities'
import { formatClock, formatMinSec } from '../../core/figures'
import { projectEnergyNav, projectEnergyPhone } from '../../energy/screens/models/phone'
import { fatigueLabel } from '../../ui/kit/energy/energy-texts'
import type { FreightCard } from '../../ui/phone/models/freight-card'
import { type GuideTarget, guideLine } from '../../ui/phone/models/guide-line'
import { mapGuideLine } from '../../ui/phone/models/map-line'
import { isDark, type PhoneSnapshot } from '../../ui/phone/models/snapshot'
import { withEnergyNav } from '../../ui/phone/models/station-line'
import { projectStoreCard } from '../../ui/phone/models/store-card'
import { roadName } from '../../ui/phone/models/strip-line'
import { MapFreightSim } from '../drive/map-sim'
import type { TruckSim } from '../drive/truck'
import { legOf, phoneProgress } from '../king/legs'
import { offerName } from '../offers'
import { fatigueOf, isLoaded, isOperating, isTired, loadShare, timeLeft } from '../run'
import { fatigue, OPERATION } from '../terms'

/** shown m to the bay from which the card leads into it; m of road ahead, for a map that follows a route */
const ARRIVING = 250
const AHEAD = 300

const PHASE_NAMES = {
  pickup: '前往提货',
  loading: '装货中',
  transit: '载货运输',
  unloading: '卸货中',
  completed: '交付完成',
}
const WORK = { loading: '货箱装入车厢', unloading: '货箱送入仓库' }
const VERBS = { load: '装货', unload: '卸货' }

/**
 * 1240 gives "1.2 km" and 640.4 gives "640 m". A target without a finite place gives a dash.
 */
function distanceLabel(metres: number): string {
  if (!Number.isFinite(metres)) return '—'
  return metres >= 1000 ? `${(metres / 1000).toFixed(1)} km` : `${Math.round(metres)} m`
}

function freightTarget(sim: TruckSim): GuideTarget {
  const { run } = sim
  const road = roadName(sim)
  // Until loading is over the way leads to where the offer starts; after that it leads to the end
  // of the current leg, which for a king run need not be the last city.
  const { name, warehouse } = cities[isLoaded(run) ? legOf(run).destination : run.offer.origin]
  const target = { z: sim.targetZ(), planned: true, tone: isLoaded(run) ? 'dest' : 'pickup', zone: '黄色' } as const
  // Where the sim has no bay, the city is merely passed through, so the tips tell the driver to
  // keep going instead of naming a warehouse.
  if (sim.hasBay()) return { ...target, name: warehouse, straightTip: `沿${road}直行 · ${warehouse}` }
  const tip = `经由${name}，继续联运`
  return { ...target, name: `${name}过境点`, arriveTip: tip, nearTip: tip, straightTip: `沿${road}直行，${tip}` }
}

function runCard(sim: TruckSim): FreightCard {
  const { run } = sim
  const { phase, offer, route, kingProgress } = run
  // Both ways of measuring are scaled to shown metres, which is what ARRIVING is compared with: 80
  // at a scale of 3 counts as 240 and is near enough. On the straight road, a truck that has
  // passed its target has 0 left, never less.
  const left =
    (sim instanceof MapFreightSim ? sim.metresLeft() : Math.max(0, sim.targetZ() - sim.p.z)) * sim.distanceScale
  // Adds up the legs after the current one: with legs of 12, 8 and 5 km and legIndex 0 it gives
  // 13, which the card adds to what is left as 13000 m. Without legs it is undefined and the label
  // stays empty, and kingProgress is not even read. A route with legs must therefore come with its
  // kingProgress.
  const laterKm = route.legs?.slice(kingProgress!.legIndex + 1).reduce((sum, { km }) => sum + km, 0)
  const arriving = phase === 'transit' && run.arrivalAnnounced && left < ARRIVING
  // The card's label puts work that is going on first, then the operation that the bay allows, and
  // last the reason why none is possible.
  const { action, reason } = sim.canOperate()
  // Late begins below zero, not at it. As the card rounds the time up, 0.4 s left still shows as
  // one second.
  const [rest, tired, fresh, late] = [sim.restState(), isTired(run), !!run.freshKm, timeLeft(run) < 0]
  // Sets how many crates are drawn: 600 kg in a truck for 1000 kg is 0.6 and gives 2. A share of
  // exactly 0.45 already gives 2, and 0.75 gives 3.
  const share = loadShare(run)
  return {
    kind: 'freight',
    phaseName: arriving ? '到站停靠' : PHASE_NAMES[phase],
    pickup: phase === 'pickup',
    loading: phase === 'loading',
    operating: isOperating(run),
    loaded: isLoaded(run),
    arriving,
    completed: phase === 'completed',
    king: phoneProgress(run),
    cargoName: offerName(offer),
    weight: offer.weight,
    vehicleId: run.vehicle.id,
    cargo: offer.cargo,
    loadUnits: share < 0.45 ? 1 : share < 0.75 ? 2 : 3,
    operationProgress: Math.min(100, (run.operationSeconds / OPERATION) * 100),
    operationLabel:
      phase === 'loading' || phase === 'unloading' ? WORK[phase] : action ? `已停稳，可${VERBS[action]}` : reason,
    canOperate: !!action,
    remainingLabel: distanceLabel(left),
    wholeRemainingLabel: laterKm === undefined ? '' : distanceLabel(left + laterKm * 1000),
    destination: cityName(legOf(run).destination),
    health: run.health,
    urgent: offer.cargo === 'urgent' || run.rules.version === 1,
    late,
    timeLabel: late ? '已超时' : formatMinSec(Math.ceil(timeLeft(run))),
    swayWarning: sim.cargoSwayWarning(),
    fatigue: Math.round(fatigueOf(run)),
    fatigueTone: tired ? 'tired' : fatigueOf(run) >= fatigue.weary ? 'warn' : 'ok',
    tired,
    fatigueLabel: fatigueLabel(rest, tired, fresh),
    fatigueRecovering: !!rest || (fresh && !tired),
    rest,
    canNap: sim.canNap(),
  }
}

function runSnapshot(sim: TruckSim, card: FreightCard): PhoneSnapshot {
  const guide = sim instanceof MapFreightSim ? sim.navGuide() : null
  const { action } = sim.canOperate()
  const z = sim.targetZ()
  // Who stands for the work or for a rest needs no way, and the room for the card's buttons; nor does who has delivered.
  const stands = card.operating || card.completed || !!card.rest
  // With a map guide, or a target without a finite place, the phone's map follows a point AHEAD of
  // the truck instead of the bay. The way then comes from mapGuideLine, not from the target.
  const isFree = !!guide || !Number.isFinite(z)
  // As soon as the bay allows an operation, the slide to confirm it appears and the way is
  // dropped.
  return {
    stage: `freight-${sim.run.phase}`,
    clock: formatClock(sim.shift.clock),
    dark: isDark(sim.hour()),
    mapShown: !stands,
    targetZ: isFree ? sim.p.z + AHEAD : z,
    targetKind: isFree ? 'free' : card.loaded ? 'dest' : 'pax',
    onHighway: !!sim.hz,
    nav: stands || action ? null : isFree ? mapGuideLine(sim, guide) : guideLine(sim, freightTarget(sim)),
    card,
    slide: action ? { action: `freight:${action}`, label: `滑动确认${VERBS[action]}` } : null,
    verdict: sim.verdictView?.model ?? null,
  }
}

/** The run's card makes way for the shop and for fuel only while the bay asks nothing of the driver. */
export function projectFreightPhone(sim: TruckSim): PhoneSnapshot {
  const energy = sim.energyView()
  const card = runCard(sim)
  const snapshot = withEnergyNav(sim, runSnapshot(sim, card), energy)
  // These states keep the run's card whatever shop or pump is near. Of the rests only a nap does
  // so; during another one the shop or the pump may still take the card.
  if (card.rest === 'nap' || card.operating || card.arriving || card.completed) return snapshot
  // A pump that can be opened right here goes before the shop.
  const store = energy?.near.here?.canOpen ? null : projectStoreCard(sim)
  // A slide that waits for confirmation keeps both away; otherwise the shop, if there is one, goes
  // before the energy card.
  const other = snapshot.slide ? null : (store ?? projectEnergyPhone(energy, { hasOrder: true, nearWithOrder: true }))
  // Who stands at the pump or the shop needs the whole phone for them, and no way.
  if (other) return { ...snapshot, card: other, ...(sim.restVenue() && { nav: null, mapShown: false }) }
  // Nothing has taken the card's place, so news of fuel is added as a row to a copy of the run's
  // card.
  const row = projectEnergyNav(energy)
  return row ? { ...snapshot, card: { ...card, energy: row.text, energyRow: row } } : snapshot
}
