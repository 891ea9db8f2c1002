// All that lies over the street, apart from where it lies.
import { r1 } from '../../../../core/math'
import { aheadOf } from '../../../district/geometry'
import type { Surface } from '../../../district/ground'
import type { DistrictJunction } from '../../../district/records'
import { pendingNetMinor } from '../../../money/close'
import type { DeliveryRide, RideMode } from '../../ride'
import type { Light } from '../../street/signals'
import { SWAP_LABEL } from '../context'
import { amount } from '../labels'
import type { Preferences, RideChoice } from '../preferences'
import type { ContextAction, LiftPanel } from '../records'
import type { RiderShift } from '../shift'
import type { PendingWrite } from '../stage'
import { coarse } from './chips'
import { type PhoneModel, phoneModel } from './phone-model'

export type HudButton = Pick<ContextAction, 'action' | 'label' | 'icon' | 'allowed' | 'why'>

export interface RiderHudModel extends Pick<Preferences, 'control' | 'hand'> {
  clock: string
  money: string
  actorMode: RideMode
  /** km/h */
  speed: number
  reverse: { kind: 'back' | 'gas' | 'hold' | 'idle'; text: string; p?: number } | null
  /** the factor on the battery, while he is too fast for it */
  drain: number | null
  limit: { kmh: number; label: string; over: boolean } | null
  /** the light ahead; `warn`: he will have to brake for it */
  signal: { state: Light; left: number; warn: boolean } | null
  /** what he can do here; getting on or off, where that is something else; and a second thing to do */
  main: HudButton
  mount: HudButton | null
  alt: { action: string; label: string } | null
  /** of what he is busy with */
  progress: number | null
  /** he has his hands free */
  free: boolean
  /** he can turn the camera away, and back */
  canLookBack: boolean
  throughHisEyes: boolean
  paused: boolean
  adjusting: boolean
  pick: RideChoice | null
  /** the screen turns black; its style takes the same time over it */
  fading: boolean
  ban: { text: string; id: number } | null
  lift: LiftPanel | null
  saving: PendingWrite | null
  phone: PhoneModel
}

const SLOW_PLACES: Partial<Record<Surface, string>> = { alley: '小巷', court: '小区内', plaza: '广场' }
/** m before a junction from which its light is shown, and within it; the share of his heading along the road */
const SIGNAL = { from: 70, into: 0.5, straight: 0.82 }
/** These are confirmed by a slide on the phone. */
const SLID = ['pickup', 'deliver']

function reverseHint(ride: DeliveryRide, isBusy: boolean): RiderHudModel['reverse'] {
  if (ride.v < -0.05 || ride.backing) return { kind: 'back', text: '用脚倒车中' }
  if (isBusy || !ride.stable()) return null
  const { gas, progress } = ride.backWait ?? {}
  if (gas) return { kind: 'gas', text: '松开油门再下拉' }
  if (progress === undefined) return { kind: 'idle', text: '下拉倒车' }
  return { kind: 'hold', text: '继续拉住 倒车', p: Math.round(progress * 20) / 20 }
}

function limitOf({ map, surface, v, x, z }: DeliveryRide): RiderHudModel['limit'] {
  const place = SLOW_PLACES[surface]
  const kmh = Math.round(map.cap(x, z) * 3.6)
  return place ? { kmh, label: `${place}限速 ${kmh} km/h`, over: Math.abs(v) * 3.6 > kmh + 1 } : null
}

function signalModel({ map, ride, traffic }: RiderShift): RiderHudModel['signal'] {
  const [east, south] = [Math.sin(ride.yaw), Math.cos(ride.yaw)]
  const isEastWest = Math.abs(east) > Math.abs(south)
  if (Math.max(Math.abs(east), Math.abs(south)) < SIGNAL.straight) return null
  const alongRoad = { x: ride.x, z: ride.z, yaw: (Math.round(ride.yaw / (Math.PI / 2)) * Math.PI) / 2 }
  let next: DistrictJunction | null = null
  let metres = SIGNAL.from
  for (const it of map.junctions) {
    const isOnRoad = isEastWest ? Math.abs(ride.z - it.z) <= it.cz : Math.abs(ride.x - it.x) <= it.cx
    const toEdge = aheadOf(alongRoad, it.x, it.z) - (isEastWest ? it.hx : it.hz)
    if (!isOnRoad || toEdge < -SIGNAL.into || toEdge >= metres) continue
    next = it
    metres = toEdge
  }
  if (!next?.lights) return null
  const v = Math.max(0, ride.v)
  const { state, left, arrive } = traffic.countdown(next, isEastWest ? 'ew' : 'ns', v > 0.5 ? metres / v : 0)
  const brakingWay = (v * v) / 7 + 1.2 * v + 6
  return { state, left: Math.max(1, Math.ceil(left)), warn: arrive === 'red' && v > 3 && metres < brakingWay }
}

function buttonsOf(shift: RiderShift, here: ContextAction): Pick<RiderHudModel, 'main' | 'mount' | 'alt'> {
  const free = shift.inputAllowed()
  const button = ({ action, label, icon, allowed, why }: ContextAction): HudButton => {
    return { action, label, icon, allowed: allowed && free, why: free && !allowed ? why : '' }
  }
  const mount = shift.mountControl()
  const isSlid = SLID.includes(here.action) && shift.progress() === null
  const main = (isSlid && mount) || here
  const alt = here.alt ?? (here.swap ? { action: 'swap-alt', label: SWAP_LABEL } : null)
  return {
    main: button(main),
    mount: mount && mount.action !== main.action ? button(mount) : null,
    alt: free ? alt : null,
  }
}

export function hudModel(shift: RiderShift): RiderHudModel {
  const { adjusting, ban, inside, paused, prefs, ride } = shift
  const here = shift.context()
  const phone = phoneModel(shift, here)
  const actor = inside?.walker ?? ride
  const isRiding = actor.mode === 'riding'
  const progress = shift.progress()
  const write = shift.stage.transaction()
  return {
    clock: phone.clock,
    money: shift.run ? `本班 ${amount(pendingNetMinor(shift.data))}` : '还没开工',
    control: prefs.control,
    hand: prefs.hand,
    actorMode: actor.mode,
    speed: isRiding ? Math.round(Math.abs(ride.v) * 3.6) : 0,
    reverse: isRiding ? reverseHint(ride, progress !== null) : null,
    drain: isRiding && ride.drain > 1.04 ? r1(ride.drain) : null,
    limit: isRiding ? limitOf(ride) : null,
    signal: isRiding ? signalModel(shift) : null,
    ...buttonsOf(shift, here),
    progress: progress && coarse(progress),
    free: shift.inputAllowed(),
    canLookBack: !inside && prefs.view === 'chase',
    throughHisEyes: prefs.view === 'first',
    paused: paused && !adjusting,
    adjusting,
    pick: shift.pick && { ...shift.pick },
    fading: shift.fade?.phase === 'out',
    ban: ban && ban.until > shift.time && !paused ? { text: ban.text, id: ban.id } : null,
    lift: paused ? null : shift.lift,
    saving: write && { label: write.label, busy: write.busy, error: write.error },
    phone,
  }
}
