// The layout pass: asks the page for sizes and insets, works out the places, and tells everyone who draws.
import type { Windscreen } from '../../cabin/glass'
import { housingRadius } from '../../cabin/mirrors'
import { shiftKind } from '../../career/careers'
import type { Game } from '../../shell/game'
import { element } from '../kit/element'
import { arrange, type Facts, placeWheel as followWheel } from './geometry/arrange'
import { type PhoneCard, phoneContentScale } from './geometry/phone'
import { sideMirrors } from './geometry/side-mirrors'
import { type Control, mirrorKey } from './geometry/slots'
import { fitKingRow, KING_S, type ReadOutNeeds, type ReadOutSizes, restoreSpeedometer } from './geometry/speedometer'
import { type Insets, cockpitLayout as layout } from './layout-record'
import type { DrivingView } from './overlay/overlay'
import {
  cruiseWidth,
  drawStalks,
  placeHints,
  placeMirror,
  placePanels,
  placePedals,
  placePhone,
  placeSpeedometer,
  placeStatusBar,
  placeStatusLine,
  placeStopPanel,
  placeWheel,
  readyStatusBar,
} from './placing'

export interface LayoutPass {
  /** Places everything anew; at any time, also while the driving screen is hidden. */
  layout(): void
  /** The status line was rewritten: upright, the bar beside it goes down a row when the two would meet. */
  fitStatusBar(): void
  /** The freight bar was drawn: its real width leaves the clock more room. */
  measureStatusBar(): void
  /** Changes what stands in the speedometer, and gives it the height that it then has. */
  resizeSpeedometer(change: () => void): void
  /** Canvas pixels for one of the app's. */
  pixelRatio(): number
  /** What the phone shows has its own least width. */
  fitPhone(card: PhoneCard): void
  /** Places the side mirrors anew: they were switched, moved or reset, or another kind of vehicle is driven. */
  layoutSideMirrors(): void
  /** A control was moved in the record: the page shows it there, and what depends on it follows. */
  showMoved(control: Control): void
  layoutStopPanel(): void
}

const SIDES = ['top', 'right', 'bottom', 'left'] as const
/** Finer drawing costs more than it shows. */
const MOST_DENSE = 2

const pixels = (value: string): number => Number.parseFloat(value) || 0

/** Insets of the device's edges in app pixels. */
export function deviceInsets(scale: number): Insets {
  const probe = getComputedStyle(element('saprobe'))
  const [t, r, b, l] = SIDES.map(side => pixels(probe.getPropertyValue(`padding-${side}`)) / scale)
  return { t, r, b, l }
}

function setInsets(app: HTMLElement, name: string, insets: Insets | null): void {
  for (const side of SIDES) {
    app.style.setProperty(`--${name}-${side}`, insets && `${insets[side[0] as keyof Insets]}px`)
  }
}

/** Shows the hidden driving screen unseen, for only what is shown has a size. */
function measured(work: () => void): void {
  const drive = element('drive')
  const hidden = drive.classList.contains('hidden')
  drive.classList.toggle('hidden', false)
  if (hidden) drive.style.visibility = 'hidden'
  try {
    work()
  } finally {
    drive.style.visibility = ''
    drive.classList.toggle('hidden', hidden)
  }
}

export function createLayout(game: Game, view: DrivingView, glass: Windscreen): LayoutPass {
  /** what the tablet scale multiplies; taken once, for browsers change it with their zoom */
  let density = 0
  let card: PhoneCard = 'other'

  function drivenCareer(): Facts['career'] {
    const kind = game.mode === 'drive' ? shiftKind(game.data) : null
    return kind && kind !== 'delivery' ? kind : 'taxi'
  }

  function facts(app: HTMLElement): Facts {
    const { rotation, scale } = game.cockpit.pageTurn()
    const { shift, career: settings } = game.data
    const career = drivenCareer()
    return {
      W: app.clientWidth || window.innerWidth,
      H: app.clientHeight || window.innerHeight,
      rotation,
      scale,
      device: deviceInsets(scale),
      safeTop: pixels(getComputedStyle(element('hud')).marginTop),
      wheelLeft: settings.wheelL !== false,
      career,
      busKing: career === 'bus' && shift?.service === 'bus' && !!shift.bus.fun,
      convertible: !!game.cockpit.roofCar().convertible,
      cruiseWidth: game.sim?.assistEquipment().cruise ? cruiseWidth() : null,
      card,
      places: settings,
    }
  }

  function measure(needs: ReadOutNeeds): ReadOutSizes {
    readyStatusBar(layout, needs)
    return view.measureKing(needs.busKing ? { profile: 'bus' } : null)
  }

  function pixelRatio(): number {
    density ||= Math.min(devicePixelRatio || 1, MOST_DENSE)
    return density * game.cockpit.pageTurn().scale
  }

  function resizeCanvases(): void {
    game.renderer.resize(layout.W, layout.H, game.quality.pixelRatio(), layout)
    glass.resize(layout.W, layout.H, pixelRatio(), layout)
  }

  function placeAll(bus: boolean): void {
    placeStatusLine(layout)
    placeMirror(layout)
    placePedals(layout)
    placeWheel(layout)
    placePhone(layout)
    placeStatusBar(layout)
    placeSpeedometer(layout, bus)
    placeHints(layout)
    placePanels(layout)
    drawStalks(view, layout)
  }

  function fitStatusBar(): void {
    const hud = element('hud')
    if (!fitKingRow(layout, hud.offsetLeft + hud.offsetWidth)) return
    placeStatusBar(layout)
    showSpeedometer()
  }

  function showSpeedometer(): void {
    placeSpeedometer(layout, drivenCareer() === 'bus')
    placeStopPanel(layout)
    game.cockpit.placeEdit()
  }

  function layoutSideMirrors(): void {
    const { sideMirrorShow: shown, sideMirrorPos: places } = game.data.career
    const orientation = layout.land ? 'L' : 'P'
    layout.sm = sideMirrors(layout, {
      on: !!shown?.[orientation] || game.cockpit.editMode() === 'medit',
      big: ['bus', 'freight'].includes(drivenCareer()),
      saved: { l: places?.[mirrorKey(layout.slots, 'l')], r: places?.[mirrorKey(layout.slots, 'r')] },
    })
    cutGlass()
  }

  function cutGlass(): void {
    glass.holes(layout.sm.rects.map(rect => ({ ...rect, r: housingRadius(rect, layout.sm.big) })))
    // In a pause nobody else does.
    glass.draw()
  }

  /** Hints and the roof's button stand where the hands' controls leave room. */
  function showPressed(place: () => void): void {
    followWheel(layout)
    place()
    placeHints(layout)
    game.cockpit.layoutRoofButton()
  }

  const moved: Record<Control, () => void> = {
    wheel: () =>
      showPressed(() => {
        placeWheel(layout)
        game.cockpit.drawWheel(true)
      }),
    pedals: () => showPressed(() => placePedals(layout)),
    phone: () =>
      showPressed(() => {
        placePhone(layout)
        game.trip?.refreshPhone()
      }),
    speed: () => placeSpeedometer(layout, drivenCareer() === 'bus'),
    mirrors() {
      cutGlass()
      game.cockpit.drawCabin()
    },
  }

  return {
    pixelRatio,
    layoutSideMirrors,
    showMoved: control => moved[control](),
    layoutStopPanel: () => placeStopPanel(layout),

    layout() {
      // A drag keeps what it has reached, in the layout in which it began.
      game.cockpit.endAdjusting()
      const app = element('app')
      const { rotation, scale } = game.cockpit.pageTurn()
      setInsets(app, 'safe-area-inset', rotation === 0 && scale > 1 ? deviceInsets(scale) : null)
      measured(() => {
        const now = facts(app)
        app.classList.toggle('land', now.W > now.H)
        app.classList.toggle('mini-tool', !!game.channel.host?.miniTool())
        arrange(layout, now, measure)
        placeAll(now.career === 'bus')
        fitStatusBar()
      })
      layoutSideMirrors()
      setInsets(app, 'bus-safe-inset', layout.safeInsets)
      resizeCanvases()
      // The slow frames after a turn of the phone say nothing of the device.
      game.quality.restart()
      game.cockpit.drawWheel(true)
      game.cockpit.renderKeeps()
      game.cockpit.drawCabin()
      game.cockpit.buildSpeedFx()
      placeStopPanel(layout)
      game.trip?.refreshPhone()
      game.cockpit.placeEdit()
    },

    fitStatusBar,

    measureStatusBar() {
      const row = layout.kingRow
      if (!row || row.measured) return
      const width = element('king').offsetWidth * KING_S
      if (!width) return
      row.measured = true
      row.left = Math.max(row.left, layout.W - row.right - width)
      layout.hudLim = Math.round(row.left - 8)
    },

    resizeSpeedometer(change) {
      const block = element('speedo')
      const before = block.offsetHeight
      change()
      const grown = block.offsetHeight - before
      if (!grown || !layout.speedometer) return
      layout.speedometer.h += grown
      layout.spDefaultB[3] += grown * layout.speedometer.s
      restoreSpeedometer(layout)
      showSpeedometer()
    },

    fitPhone(shown) {
      if (shown === card) return
      card = shown
      layout.ph.uiS = phoneContentScale(layout.ph.w, card, layout.land)
      placePhone(layout)
    },
  }
}
