// Works out where everything on the driving screen stands. The order matters: what is fixed is placed by the wheel's
// default place, the wheel by what it must not cover, and the phone makes way for both.
import type { Box, CockpitLayout, Insets } from '../layout-record'
import { collide } from './boxes'
import { hintColumn } from './hint-column'
import { defaultPedals, pedalBoxes } from './pedals'
import {
  defaultPhone,
  type PhoneCard,
  type PhoneHandles,
  phoneBox,
  phoneObstacles,
  phoneOffWheel,
  placePhone,
} from './phone'
import { controlInsets, type Rotation, settingsButton, statusLine, turnInsets, windscreen } from './screen'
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
}

/** @param measure asks the page for the sizes of the read-outs, with the status bar no wider than it may be */
export function arrange(layout: CockpitLayout, facts: Facts, measure: (needs: ReadOutNeeds) => ReadOutSizes): void {
  const { W, H, rotation, safeTop, wheelLeft: wl, career } = facts
  const land = W > H
  const k = 1 / facts.scale
  const ins = controlInsets(facts.device, rotation)
  const view = windscreen(W, H, safeTop)
  const line = statusLine(W, land, view.mirrorX, ins)
  const setB = land ? settingsButton(line.hudLeft, safeTop) : null
  Object.assign(layout, view, line, { W, H, land, ins, safeTop, wl, setB })
  layout.safeInsets = turnInsets(facts.device, rotation)

  // The pedals take part in every later decision, and no default place makes them move.
  const roofButton = facts.convertible && (career === 'taxi' || career === 'trip')
  layout.pedals = defaultPedals(layout, k, { cruiseWidth: facts.cruiseWidth, door: career === 'bus' })
  Object.assign(layout, pedalBoxes(layout.pedals))
  layout.wu = defaultWheel({ ...layout, upright: rotation === 0, roofButton })

  const handles: PhoneHandles = career === 'bus' || career === 'freight' ? 'other' : career
  layout.ph = defaultPhone(layout, facts.card)
  const place = (x: number, y: number): void => {
    layout.phHandlesB = placePhone(layout.ph, x, y, W, H, handles)
  }
  layout.phD = phoneBox(layout.ph)
  place(layout.ph.x, layout.ph.y)

  const needs = {
    bus: career === 'bus',
    busKing: facts.busKing,
    freight: career === 'freight',
    convertible: roofButton,
  }
  Object.assign(layout, readOuts(layout, measure(needs), needs))
  restoreSpeedometer(layout)

  avoidPhone(layout.wu, layout.phD)
  restoreWheel(layout.wu)
  const free = phoneOffWheel(layout.ph, phoneObstacles(layout))
  if (free) place(...free)
  placeWheel(layout)
  if (land && roofButton) fitConvertible(layout)
}

/** A phone that stands clear of the default wheel is one more thing the wheel may not cover. */
function avoidPhone(wheel: CockpitLayout['wu'], phone: Box): void {
  if (!wheel.def.some(part => collide(part, phone))) wheel.ob0.push(phone)
}

/** What follows from the wheel's place: its square, and the capacity of the hint column. */
export function placeWheel(layout: CockpitLayout): void {
  const { wu } = layout
  const { ws, lpShift } = wheelPlaces(wu, layout.setB)
  wu.lpShift = lpShift
  Object.assign(layout, { ws, wheelX: wu.x, wheelY: wu.y, tstMax: hintColumn(layout).capacity })
}
