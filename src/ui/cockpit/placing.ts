// Writes the layout to the page: every control goes to the place that the record gives it.
import { element } from '../kit/element'
import { hintColumn } from './geometry/hint-column'
import { type PedalId, pedalShape } from './geometry/pedals'
import { KING_S, kingWidth, noticesBelow, type ReadOutNeeds } from './geometry/speedometer'
import { stopPanelPlace } from './geometry/stop-panel'
import { wheelPlaces } from './geometry/wheel'
import type { Box, CockpitLayout, PhoneLayout } from './layout-record'
import type { DrivingView } from './overlay/overlay'

/** Lengths without a unit are pixels; null takes the value away. */
export function style(target: string | HTMLElement, values: Partial<Record<string, number | string | null>>): void {
  const { style } = typeof target === 'string' ? element(target) : target
  for (const [name, value] of Object.entries(values)) {
    style.setProperty(name, value == null ? '' : typeof value === 'number' ? `${value}px` : value)
  }
}

const scaled = (scale: number): string | null => (scale === 1 ? null : `scale(${Number(scale.toFixed(3))})`)

export const placeStatusLine = ({ hudLeft }: CockpitLayout): void => style('hud', { left: hudLeft, right: 'auto' })

/** What hangs and shines on the mirror. */
export function placeMirror({ charmB: [left, top, , bottom], glass }: CockpitLayout): void {
  style('charm', { left, top, height: bottom - top })
  const [x, y, width, height] = [glass.x, glass.y, glass.w, glass.h].map(Math.round)
  const lamp = Math.round(Math.min(7, Math.max(4, 0.16 * glass.h)))
  style('bsm', { left: x, top: y, width, height, '--bsm-w': `${lamp}px` })
}

/** On tablets a zoom keeps borders, corners and texts as they look on a phone. */
function placeZoomed(id: string, x: number, y: number, [x0, y0, x1, y1]: Box, k: number): void {
  const [left, top, width, height] = [x + x0, y + y0, x1 - x0, y1 - y0].map(length => length / k)
  style(id, { left, top, width, height, zoom: k === 1 ? null : String(k) })
}

export function placePedals({ pedals }: CockpitLayout): void {
  const { x, y, s, k, assist, cruiseW, land } = pedals
  const { w, parts } = pedalShape(pedals, s)
  for (const [id, part] of Object.entries(parts)) placeZoomed(id as PedalId, x, y, part, k)
  element('busdoor').classList.toggle('hidden', !parts.busdoor)
  element('busdoor').classList.toggle('v', land)
  element('cruise-controls').classList.toggle('tight', assist && cruiseW > w)
}

/** Width of the cruise buttons with their longest text: the phone must not move when the car begins to cruise. */
export function cruiseWidth(): number {
  const buttons = ['cruise-controls', 'cruise-minus', 'cruise-toggle', 'cruise-plus'].map(element)
  const [row, , toggle] = buttons
  const were = buttons.map(button => button.className)
  const [text, width] = [toggle.textContent, row.style.width]
  for (const button of buttons) button.className = ''
  toggle.textContent = '巡航 200'
  row.style.width = 'max-content'
  const widest = row.offsetWidth
  row.style.width = width
  toggle.textContent = text
  buttons.forEach((button, i) => {
    button.className = were[i]
  })
  return widest
}

/** The stalks grow out of the column, the arms turn about their roots in it. */
export function placeWheel({ wu, setB }: CockpitLayout): void {
  const { ws0, k, s, bkH, bkW, wW, bkGap } = wu
  const { ws, signal, wiper, lamp } = wheelPlaces(wu, setB)
  const root = bkW - 15
  style('wheel', { width: ws, height: ws })
  style('blinker', {
    left: signal.x,
    top: signal.y,
    width: bkW,
    height: bkH,
    transform: scaled(s),
    'transform-origin': `${root}px ${bkH}px`,
  })
  style('wstalk', {
    left: wiper.x,
    top: wiper.y,
    width: wW,
    height: bkH,
    transform: scaled(s),
    'transform-origin': `0 ${bkH}px`,
  })
  style('stk-col', { height: Math.round(bkH - 18 + 0.5 * ws0 + bkGap) })
  style('stk-arm', { width: root, top: bkH / 2 - 10, 'transform-origin': `${root}px 10px` })
  style('wstk-arm', { width: wW, top: bkH / 2 - 10, 'transform-origin': '0 10px' })
  style('lamps', { left: lamp.x, top: lamp.y, transform: scaled(k), 'transform-origin': '0 0' })
}

export function drawStalks(view: DrivingView, { wu, land }: CockpitLayout): void {
  view.setStalkWidth(wu.bkW - 15, false)
  view.setStalkWidth(wu.wW, true)
  view.setGearLandscape(land)
}

/** What the phone shows finds its own size and scale in these variables, and by these classes what to leave out. */
export function sizePhone(frame: HTMLElement, { w, h, s, uiS }: PhoneLayout, land: boolean): void {
  style(frame, {
    width: w,
    height: h,
    transform: `rotate(var(--turned-back, 0deg)) ${scaled(s) ?? ''}`,
    'transform-origin': '0 0',
    '--ph-ui-width': `${(w - 8) / uiS}px`,
    '--ph-ui-height': `${(h - 8) / uiS}px`,
    '--ph-ui-scale': String(uiS),
    '--ph-ui-inverse-scale': String(1 / uiS),
  })
  frame.classList.toggle('narrow', w < 150)
  frame.classList.toggle('tiny', w < 138)
  frame.classList.toggle('mini', w < (land ? 150 : 112))
}

export function placePhone({ ph, phHandlesB, land }: CockpitLayout): void {
  style('phone', { left: ph.x, top: ph.y })
  sizePhone(element('phone'), ph, land)
  const left = phHandlesB[0] + 8
  const top = phHandlesB[1] + 8
  style('ph-grip', { left, top })
  style('ph-size', { left, top: top + 32 })
  style('btn-orders', { left, top: top + 64 })
  element('ph-size').classList.toggle('l', ph.inner === 'l')
  element('ph-size').classList.toggle('r', ph.inner === 'r')
}

/** Before the bar is measured, it may be as wide as it ever gets. */
export function readyStatusBar(layout: CockpitLayout, needs: ReadOutNeeds): void {
  style('king', {
    left: 'auto',
    width: 'auto',
    transform: scaled(KING_S),
    'transform-origin': '100% 0',
    'max-width': Math.round(kingWidth(layout, needs) / KING_S),
  })
}

export function placeStatusBar({ W, kingB: [, top, right] }: CockpitLayout): void {
  style('king', { right: W - right, top })
}

/** @param bus a bus keeps the limit on the right */
export function placeSpeedometer(layout: CockpitLayout, bus: boolean): void {
  const { x, y, w, s, u } = layout.speedometer
  const plateLeft = layout.land && !layout.wl && !bus
  style('speedo', { left: x, top: y, right: 'auto', width: w, transform: scaled(s * u), 'transform-origin': '0 0' })
  const { classList } = element('speedo')
  classList.toggle('al-l', plateLeft)
  classList.toggle('al-r', !plateLeft)
  classList.toggle('as-below', noticesBelow(layout, plateLeft))
  // There its lamps need no plate, which would cover what stands on the dashboard.
  classList.toggle('on-dash', layout.land && !bus && !layout.speedometer.saved)
}

/** Where no one drives, the column ignores these and stands in the middle. */
export function placeHints(layout: CockpitLayout): void {
  const { x, top, bottom, right, height } = hintColumn(layout)
  const width = Math.round(right - x)
  style('toast', {
    '--hints-left': `${x}px`,
    '--hints-top': `${Math.max(top, layout.setB?.[3] ?? 0)}px`,
    '--hints-bottom': `${layout.H - bottom}px`,
    '--hints-width': `${width}px`,
    '--chat-max-width': `${width}px`,
    '--hints-height': height > 0 ? `${Math.round(height)}px` : null,
    overflow: height > 0 ? 'hidden' : null,
  })
}

/** While a bus stands at a stop. A panel that finds no room stays where it was. */
export function placeStopPanel(layout: CockpitLayout): void {
  const panel = document.getElementById('bus-stop-panel')
  if (!panel) return
  const { x, y, w, h, fits } = stopPanelPlace(layout, document.getElementById('ph-card')?.offsetTop ?? 0)
  if (fits || !panel.style.left) style(panel, { left: x, top: y, width: w, height: h })
}

/** Full-screen pages keep the device's sides free; the race banner hangs below the mirror. */
export function placePanels({ ins, land, mirrorY }: CockpitLayout): void {
  for (const panel of document.querySelectorAll<HTMLElement>('.screen')) {
    panel.style.paddingLeft = ins.l ? `${16 + ins.l}px` : ''
    panel.style.paddingRight = ins.r ? `${16 + ins.r}px` : ''
  }
  style('race', { top: Math.round(mirrorY + (land ? 96 : 100)) })
}
