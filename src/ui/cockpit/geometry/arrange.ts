// Works out where everything on the driving screen stands. The order matters: what is fixed is placed by the wheel's
// default place, the wheel by what it must not cover, and the phone makes way for both.
import type { CockpitLayout, Insets } from '../layout-record'
import { collide } from './boxes'
import { hintColumn } from './hint-column'
import { restorePedals } from './pedal-moves'
import { defaultPedals } from './pedals'
import { defaultPhone, type PhoneCard, type PhoneHandles, phoneBox, phoneOffWheel, restorePhone } from './phone'
import { controlInsets, type Rotation, settingsButton, statusLine, turnInsets, windscreen } from './screen'
import { type Places, slotsOf, spansScreen } from './slots'
import { fitConvertible, type ReadOutNeeds, type ReadOutSizes, readOuts, restoreSpeedometer } from './speedometer'
import { defaultWheel, restoreWheel, wheelPlaces } from './wheel'

/** What the layout follows from. Sizes are app pixels. */
export interface Facts {
  W: number
  H: number
  rotation: Rotation
  /** the tablet scale, 1 on phones */
  scale: number
  /** of the device's edges, as it is held */
  device: Insets
  /** what the status line really keeps from the top */
  safeTop: number
  /** steering wheel on the left */
  wheelLeft: boolean
  career: 'taxi' | 'bus' | 'freight' | 'trip'
  busKing: boolean
  convertible: boolean
  /** widest form of the cruise buttons; null where the vehicle has none */
  cruiseWidth: number | null
  card: PhoneCard
  /** where the player put the controls; only read */
  places: Places
}

/** @param measure asks the page for the sizes of the read-outs, with the status bar no wider than it may be */
export function arrange(layout: CockpitLayout, facts: Facts, measure: (needs: ReadOutNeeds) => ReadOutSizes): void {
  const { W, H, rotation, safeTop, wheelLeft: wl, career, places } = facts
  const land = W > H
  const k = 1 / facts.scale
  const ins = controlInsets(facts.device, rotation)
  const view = windscreen(W, H, safeTop)
  const line = statusLine(W, land, view.mirrorX, ins)
  const setB = land ? settingsButton(line.hudLeft, safeTop) : null
  const slots = slotsOf(land, wl, career === 'bus')
  Object.assign(layout, view, line, { W, H, land, ins, safeTop, wl, setB, slots })
  layout.safeInsets = turnInsets(facts.device, rotation)

  // The pedals take part in every later decision, and no default place makes them move.
  const roofButton = facts.convertible && (career === 'taxi' || career === 'trip')
  layout.pedals = defaultPedals(layout, k, { cruiseWidth: facts.cruiseWidth, door: career === 'bus' })
  restorePedals(layout, places, true)
  layout.wu = defaultWheel({ ...layout, upright: rotation === 0, roofButton })

  const handles: PhoneHandles = career === 'bus' || career === 'freight' ? 'other' : career
  layout.ph = defaultPhone(layout, facts.card, handles, places.phScale?.[slots.phone])
  layout.phD = phoneBox(layout.ph)
  restorePhone(layout, places)

  const needs = {
    bus: career === 'bus',
    busKing: facts.busKing,
    freight: career === 'freight',
    convertible: roofButton,
  }
  Object.assign(layout, readOuts(layout, measure(needs), needs))
  const place = places.speedPos?.[slots.speed]
  if (place) layout.speedometer.saved = { place, manual: spansScreen(places, slots, 'speed') }
  restoreSpeedometer(layout)

  // A phone that was never moved and stands clear of the default wheel is one more thing the wheel may not cover.
  const { wu, phD } = layout
  if (!places.phPos?.[slots.phone] && !wu.def.some(part => collide(part, phD))) wu.phone = phD
  restoreWheel(layout, places)
  phoneOffWheel(layout)
  restorePedals(layout, places)
  phoneOffWheel(layout)
  placeWheel(layout)
  if (land && roofButton && !place) fitConvertible(layout)
}

/** What follows from the wheel's place: its square, and the capacity of the hint column. */
export function placeWheel(layout: CockpitLayout): void {
  const { wu } = layout
  const { ws, lpShift } = wheelPlaces(wu, layout.setB)
  wu.lpShift = lpShift
  Object.assign(layout, { ws, wheelX: wu.x, wheelY: wu.y, tstMax: hintColumn(layout).capacity })
}
