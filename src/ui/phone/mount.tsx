// Puts the phone into its frame on the dashboard, and keeps the last of everything that it is told.
import { createRef, render } from 'preact'
import { alike } from '../../core/plain-data'
import { cockpitLayout } from '../cockpit/layout-record'
import type { PhoneNotification, PhoneView, ScrollState } from '../cockpit/phone/phone-view'
import { SLIDE_AT_REST } from '../kit/gestures/slide'
import { careerParts } from './career-parts'
import { live } from './live'
import type { BoardingIncome } from './models/bus-card'
import type { PassengerFlow } from './models/bus-platform'
import { emptyPhoneMap } from './models/map-shapes'
import type { PhoneSnapshot } from './models/snapshot'
import { Phone } from './phone'
import type { CardHandle } from './phone-card'

/**
 * Drawn until the first `update` arrives. It names no `stopPanel`, so `destroy` can also hand it
 * to `drawPanel` to have the panel taken down.
 */
const BEFORE_FIRST: PhoneSnapshot = {
  clock: '07:00',
  dark: false,
  recording: false,
  stage: 'idle',
  nav: null,
  mapShown: false,
  onHighway: false,
  targetZ: 0,
  targetKind: 'free',
  card: { kind: 'empty' },
  slide: null,
}

/** Records that are made anew five times a second, and mostly say the same. */
const RECORDS = ['card', 'nav', 'slide', 'terminal', 'stopPanel', 'door'] as const

/** ms that a fare is shown */
const INCOME = 1000

/**
 * Weak, so that an entry goes together with its frame and a frame thrown away is not kept in
 * memory by this map.
 */
const views = new WeakMap<HTMLElement, PhoneView>()

/**
 * Looks only at the keys that `part` has, and compares by identity. A key missing from `part` goes
 * unnoticed, and a record made anew counts as news even if it says the same.
 */
const hasNews = <State extends object>(state: State, part: Partial<State>): boolean =>
  (Object.keys(part) as (keyof State)[]).some(key => part[key] !== state[key])

/** Screen pixels for one of the phone's. */
const scale = (): number => {
  // Without a layout both factors are 1. With `s` 1.5 and `uiS` 0.8 the result is 1.2.
  const { s = 1, uiS = 1 } = cockpitLayout.ph ?? {}
  return s * uiS
}

/** There is one phone in a frame: later calls return the first. */
export function mountPhone(host: HTMLElement, onAction: (action: string) => void): PhoneView {
  // A later caller gets the first view as it is; its own `onAction` is not used.
  const known = views.get(host)
  if (known) return known

  let snapshot = BEFORE_FIRST
  let map = emptyPhoneMap
  let slide = SLIDE_AT_REST
  let scroll: ScrollState = { shown: false, moreTop: false, moreBottom: false, top: '', height: '' }
  let notification: PhoneNotification | null = null
  let income: BoardingIncome | null = null
  let incomeTimer: ReturnType<typeof setTimeout> | undefined
  let destroyed = false
  const card = createRef<CardHandle>()
  // Handed to the panel as one lasting object, so a new flow can be set without a `draw`.
  const flow = live<PassengerFlow | null>(null)
  /** the panel of a bus stop lies over the street, so it is drawn outside the phone */
  let panel: HTMLElement | null = null

  // Takes everything from the variables above, so whoever changes one of them calls this
  // afterwards. The scale is read anew each time, which lets a changed layout show at the next
  // draw.
  function draw(): void {
    const state = { snapshot, map, slide, scroll, notification }
    render(<Phone {...state} scale={scale()} handle={card} onAction={onAction} />, host)
    drawPanel(snapshot)
  }

  function drawPanel({ stopPanel, terminal, dark }: PhoneSnapshot): void {
    // The element is made for the first snapshot with a stop panel and then reused, so the panel
    // keeps its state from one draw to the next.
    if (stopPanel && !panel) {
      panel = document.createElement('div')
      ;(document.getElementById('drive') ?? document.body).append(panel)
    }
    if (!panel) return
    // A terminal decides by its own `night`; `dark` counts only without one.
    const isDark = terminal ? terminal.night : dark
    // Looked up at each draw, since the parts of a career may be filled in after this module has
    // loaded.
    const { StopPanel } = careerParts
    render(
      stopPanel && StopPanel ? <StopPanel card={stopPanel} dark={isDark} income={income} passengerFlow={flow} /> : null,
      panel,
    )
    // Without a stop panel, null has just been rendered into the element. That unmounts the
    // components properly before the element itself goes.
    if (stopPanel) return
    panel.remove()
    panel = null
  }

  // Stopping the old timer gives each fare its full time: one shown at 0 ms and another at 600 ms
  // end at 1600, not at 1000. The caller draws the new fare; only its end is drawn from here.
  function showIncome(next: BoardingIncome | null): void {
    clearTimeout(incomeTimer)
    income = next
    if (!next) return
    incomeTimer = setTimeout(() => {
      income = null
      draw()
    }, INCOME)
  }

  /** What says the same as before stays the same record, and is not drawn again. */
  function keepKnown(next: PhoneSnapshot): void {
    // Writes into `next`, which must therefore be the caller's own copy. A key that `next` lacks
    // is not added, as that would upset the count of keys in `update`.
    for (const key of RECORDS) {
      if (key in next && alike(next[key], snapshot[key])) Object.assign(next, { [key]: snapshot[key] })
    }
  }

  const whileAlive =
    <Args extends unknown[]>(work: (...args: Args) => void) =>
    (...args: Args) => {
      // Asked at each call, so a view still held after `destroy` does nothing, and a second
      // `destroy` is harmless too.
      if (!destroyed) work(...args)
    }

  const view: PhoneView = {
    update: whileAlive(given => {
      // Where the map leads is told by the map.
      const next = { ...given, targetZ: 0 }
      // Has to come before the comparison below, which goes by identity and would otherwise find
      // news in each rebuilt record.
      keepKnown(next)
      // `hasNews` can't see a key that has gone, such as a `verdict` no longer given; the
      // differing count of keys tells of it.
      if (Object.keys(next).length === Object.keys(snapshot).length && !hasNews(snapshot, next)) return
      // Away from a stop the fare and its timer go at once, or the fare could turn up in the panel
      // of the next stop.
      if (!next.stopPanel) showIncome(null)
      flow.set(next.stopPanel?.flow ?? null)
      snapshot = next
      const { terminal, dark, ring, stage } = next
      // The frame itself lies outside what Preact renders into it, so its classes and its stage
      // are set by hand, and `destroy` takes them off again.
      host.classList.toggle('terminal', Boolean(terminal))
      host.classList.toggle('dark', Boolean(dark))
      host.classList.toggle('ring', Boolean(ring))
      if (host.dataset.stage !== stage) host.dataset.stage = stage
      draw()
    }),
    updateMap: whileAlive(next => {
      // Keeping the old record also keeps the memoised map in `Phone`, which is redrawn only for
      // another object.
      if (alike(next, map)) return
      map = next
      draw()
    }),
    flow: whileAlive(next => {
      if (snapshot.stopPanel) flow.set(next)
    }),
    board: whileAlive(next => {
      if (!snapshot.stopPanel) return
      showIncome(next)
      draw()
    }),
    setSlide: whileAlive(part => {
      if (!hasNews(slide, part)) return
      slide = { ...slide, ...part }
      draw()
    }),
    setScroll: whileAlive(part => {
      if (!hasNews(scroll, part)) return
      scroll = { ...scroll, ...part }
      draw()
    }),
    notify: whileAlive(message => {
      notification = message
      draw()
    }),
    refreshLayout: whileAlive(() => card.current?.fitPaidAmount()),
    destroy: whileAlive(() => {
      // The timer is stopped first, for it calls `draw` directly, past the `destroyed` check, and
      // would fill the emptied frame again.
      showIncome(null)
      flow.set(null)
      destroyed = true
      render(null, host)
      drawPanel(BEFORE_FIRST)
      // From here on `mountPhone` builds a new phone for the same frame.
      views.delete(host)
      host.classList.remove('dark', 'ring', 'terminal')
      delete host.dataset.stage
    }),
  }
  views.set(host, view)
  // The frame has its elements as soon as `mountPhone` returns, even before the first `update`.
  draw()
  return view
}
