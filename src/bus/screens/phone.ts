// The phone of a bus, its stop panel and its door button, from the running drive.
import { formatClock, formatDistance } from '../../core/figures'
import { clamp } from '../../core/math'
import { projectEnergyPhone } from '../../energy/screens/models/phone'
import type { EnergyView } from '../../energy/view'
import { formatLevelLine, formatStationDistance, projectEnergyFreightLine } from '../../ui/kit/energy/energy-texts'
import type { BusDoor, BusStopCard, EnergyRow } from '../../ui/phone/models/bus-card'
import { guideLine } from '../../ui/phone/models/guide-line'
import { isDark, type PhoneSnapshot } from '../../ui/phone/models/snapshot'
import { withEnergyNav } from '../../ui/phone/models/station-line'
import { projectStoreCard } from '../../ui/phone/models/store-card'
import { type GuideLine, stripLine } from '../../ui/phone/models/strip-line'
import { REFUELLING } from '../drive/rest-stop'
import type { BusSim } from '../drive/sim'
import { type BusView, passengerFlowOf } from '../drive/views'
import type { DoorPhase } from '../service/record'

/**
 * Keyed by DoorPhase, so a new phase does not compile until it has a label here.
 */
const DOOR_LABELS: Record<DoorPhase, string> = {
  closed: '车门已关闭',
  doorsOpening: '正在开门',
  alighting: '乘客下车中',
  boarding: '乘客上车中',
  seating: '老人正在落座',
  readyToClose: '上下客完成',
  doorsClosing: '正在关门',
}

/** The service passes through all phases: where nobody gets off, the words are those of what follows. */
function doorLabel({ phase, plannedAlight, plannedBoard }: BusView['door']): string {
  // With nobody to get off and 3 to board, alighting reads as boarding; with nobody for either, it
  // reads as readyToClose. Only the words change, as doorPhase on the card keeps the real phase.
  const isSkipped = phase === 'alighting' && !plannedAlight
  return DOOR_LABELS[isSkipped ? (plannedBoard ? 'boarding' : 'readyToClose') : phase]
}

/** m before a stop: it is approached, arrived at, and reached */
const NEAR = 150
const ARRIVING = 35
/**
 * Measured to both sides of the stop, as the distance is taken without its sign: 3 m past it still
 * counts as at the stop.
 */
const AT_STOP = 4

/**
 * A total of 0 gives 100%, so a step with nobody to serve looks done and nothing is divided by
 * zero. 3 of 8 gives 37.5%.
 */
const share = (done: number, total: number): string => `${total > 0 ? clamp((100 * done) / total, 0, 100) : 100}%`

/**
 * An overshot terminal comes before being off the route, since it asks for a different way back.
 * The empty string means that neither holds, and busCard takes it as not interrupted.
 */
function recoverReason({ offRoute, terminalOvershot }: BusView): string {
  return terminalOvershot ? '驶过终点，请返回终点停靠' : offRoute ? '偏离线路，请返回安全位置' : ''
}

/**
 * The first case that fits wins. A finished run and moving or open doors come before anything
 * about position; with closed doors a docking fault is named before the reasons why the doors
 * would stay shut, for it warns of a bad review and does not forbid opening.
 */
function doorReason(view: BusView): string {
  const { complete, door, doorAction, eligibility } = view
  if (complete) return '本班已完成'
  if (door.phase === 'doorsClosing') return '请等待车门关闭后再起步。'
  if (door.phase !== 'closed') return doorAction.enabled ? '上下客已完成，关门后再起步。' : eligibility.message
  const { dockingIssue, message } = eligibility
  if (dockingIssue) return `${dockingIssue === 'close' ? '离站台过近' : '离站台过远'}，开门会有差评`
  return recoverReason(view) || message || doorAction.reason
}

/** Open doors close also off the route: the way back needs that. */
function doorModel(sim: BusSim, view: BusView): BusDoor {
  const { phase } = view.door
  const open = phase !== 'closed'
  const isRefuelling = sim.energyActive()
  // Doors that are still moving are not called open in the label, though open is already true for
  // them: it holds for every phase but closed.
  const isStanding = open && phase !== 'doorsOpening' && phase !== 'doorsClosing'
  return {
    label: open ? '关门' : '开门',
    enabled: view.doorAction.enabled && !isRefuelling,
    open,
    reason: isRefuelling ? REFUELLING : doorReason(view),
    phase,
    stateLabel: (isStanding ? '车门已打开，' : '') + doorLabel(view.door),
  }
}

/** Only while there is something to say. */
function energyRow(view: EnergyView | null): EnergyRow | null {
  if (!view) return null
  // A station the player navigates to takes the row, but only if it suits this vehicle. The row
  // then offers to cancel instead of a search.
  const goal = view.near.ahead.find(({ navigated, compatible }) => navigated && compatible)
  if (goal) {
    const text = `导航至${goal.name} · 前方 ${formatStationDistance(goal.distanceM)}${goal.kind === 'sa' ? '' : ' 右侧'}`
    return { text, cancelAction: 'energy:nav-cancel', cancelLabel: '取消导航' }
  }
  // Reserve counts as low even when the tone is normal.
  const low = view.tone !== 'normal' || view.reserve
  // The freight line goes first, and the level is mentioned only when low. If both are empty there
  // is no row at all.
  const text = projectEnergyFreightLine(view) || (low ? formatLevelLine(view) : '')
  return text ? { text, action: 'energy:nearby', label: view.kind === 'ev' ? '去充电' : '去加油', low } : null
}

/**
 * Gathers what the stop card shows from one view. The stations that follow begin after the present
 * stop, and the energy row costs one of them: at index 4 the card lists stations 5 and 6, or just
 * 5 with a row.
 */
function busCard(sim: BusSim, view: BusView, door: BusDoor, row: EnergyRow | null): BusStopCard {
  const { stop, complete, onboardCount, capacity, onePass } = view
  const { processedAlight, plannedAlight, processedBoard, plannedBoard, phase } = view.door
  const { open } = door
  const reason = recoverReason(view)
  // One flag for both ways of having gone wrong. It takes away passing, puts the way back on the
  // guide line, and keeps the energy and shop cards off.
  const interrupted = !!reason
  const approaching = stop.distance <= NEAR
  const turn = sim.nextTurn()
  // Passengers chat only while the driver has nothing to attend to: the stop is more than 150 m
  // off, passing is not on offer, and no turn lies before the stop. A turn at 200 m with the stop
  // at 300 m silences them, one at 400 m does not.
  const isCalm = !approaching && !view.canPass.allowed && !(turn && turn.d <= stop.distance)
  return {
    kind: 'bus',
    onePass: onePass.available ? onePass : null,
    visit: view.visit,
    stopName: stop.name,
    ...{ onboardCount, capacity, door, open, complete, interrupted, approaching },
    alightCount: view.alightCount,
    waiting: stop.waiting,
    doorPhase: phase,
    doorLabel: doorLabel(view.door),
    alightDone: processedAlight,
    alightTotal: plannedAlight,
    boardDone: processedBoard,
    boardTotal: plannedBoard,
    alightProgress: share(processedAlight, plannedAlight),
    boardProgress: share(processedBoard, plannedBoard),
    load: share(onboardCount, capacity),
    dockingWarning: !!view.eligibility.dockingIssue,
    review: stop.review.split('，')[0],
    arrivalHint: stop.distance > ARRIVING ? '' : door.reason,
    excellent: stop.excellent,
    distance: formatDistance(stop.distance, 1, 1),
    atStop: Math.abs(stop.distance) <= AT_STOP,
    stopNo: stop.index + 1,
    totalStops: view.totalStops,
    serviceScore: view.liveServiceScore,
    goodRunScore: view.goodRunScore,
    goodRunPossible: view.goodRunPossible,
    stations: view.stations
      .slice(stop.index + 1, stop.index + (row ? 2 : 3))
      .map(({ name, index }) => ({ name, index })),
    flow: passengerFlowOf(sim.run),
    canPass: view.canPass.allowed && !open && !interrupted,
    passReason: view.canPass.reason,
    canRecover: view.canRecover,
    recoverReason: reason,
    recoverLabel: view.terminalOvershot ? '返回终点' : '返回线路',
    passengerChat: isCalm ? view.passengerChat : null,
    // Before a stop its name is worth more than the level.
    energyRow: row && { ...row, low: row.low && !approaching },
  }
}

/**
 * Going back outranks open doors, and open doors outrank the way ahead, so the driver gets one
 * instruction at a time. Only in the last case is the distance to the stop of interest.
 */
function way(sim: BusSim, { stop }: BusView, card: BusStopCard): GuideLine {
  const { name, distance: d } = stop
  if (card.interrupted) {
    return stripLine({ className: 'wrong', arrow: '↩', label: card.recoverLabel, tip: card.recoverReason })
  }
  if (card.open) return stripLine({ className: 'to', arrow: '↱', label: `到站 · ${name}`, tip: card.doorLabel })
  // Passed on only if it comes no later than the stop; a turn beyond it would draw the driver past
  // the platform.
  const turn = sim.nextTurn()
  return guideLine(sim, {
    ...{ z: sim.run.stations[stop.index].z, d, name, tone: 'dest', zone: '深色' },
    arriveD: ARRIVING,
    // On a small phone the card's own hint lies below the edge.
    arriveTip: sim.p.v ? '缓行进站，摆正车身停入深色区' : card.arrivalHint,
    nearD: NEAR,
    nearTip: `前方 ${Math.round(d)} 米到站，提前减速靠右`,
    routeTurn: turn && turn.d <= d ? turn : null,
  })
}

/**
 * Takes the view once and hands it to all parts, so door, card and guide line speak of the same
 * moment. The plain bus phone is built first, and station guidance, a shop or a pump may then be
 * laid over it.
 */
export function projectBusPhone(sim: BusSim): PhoneSnapshot {
  const { routeId, stations } = sim.run
  const view = sim.view()
  const { complete, routeName, timeStatus } = view
  // Null once the run is complete, which also leaves the card without an energy row.
  const energy = complete ? null : sim.energyView()
  const door = doorModel(sim, view)
  const card = busCard(sim, view, door, energyRow(energy))
  const status = timeStatus === '延误' ? { text: '延误', tone: 'late' } : { text: '准点', tone: 'on-time' }
  const snapshot: PhoneSnapshot = {
    terminal: { routeId, routeName: routeName.replace(routeId, '').trim(), night: isDark(sim.hour()) },
    stopPanel: card.open ? card : null,
    clock: formatClock(sim.shift.clock),
    dark: true,
    stage: `bus-${complete ? 'complete' : door.phase}`,
    nav: complete ? null : { ...way(sim, view, card), status },
    mapShown: !complete,
    targetZ: stations[view.stop.index].z,
    targetKind: 'stop',
    onHighway: false,
    slide: null,
    card,
    door,
  }
  // After the end or off the route nothing may cover the card, since it carries the result or the
  // way back.
  if (complete || card.interrupted) return snapshot

  const led = withEnergyNav(sim, snapshot, energy)
  const store = projectStoreCard(sim)
  // A pump card would hide the boarding, so it waits for closed doors. A shop card does not wait,
  // and is therefore given the door.
  const pump = card.open ? null : projectEnergyPhone(energy, { hasOrder: true, nearWithOrder: true })
  // A shop goes before a pump when both are near.
  const other = store ? { ...store, door } : pump
  if (!other) return led
  // Who stands at a shop needs the whole phone for its shelf.
  const room = store && { nav: null, mapShown: false }
  // The order of the spreads matters: room comes after led so that its null nav and hidden map
  // win, and without a shop it is null and adds nothing. The new card takes onePass and visit from
  // the bus card it replaces.
  return { ...led, ...room, card: { ...other, onePass: card.onePass, visit: card.visit } }
}
