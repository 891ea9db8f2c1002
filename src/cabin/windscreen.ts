// The layer between street and cabin: everything that lies on the windscreen or falls in front of it. It only hides the
// road: the drive knows nothing of it. `tick` and `draw` list what there is.
import { clamp } from '../core/math'
import type { CockpitLayout } from '../ui/cockpit/layout-record'
import { createFlakes, createStreaks } from './beyond-glass'
import type { Windscreen } from './glass'
import { createLightning } from './lightning'
import { createMarks, type MarkPlaces } from './marks'
import { type Context, cutRound, down } from './paint'
import { falling, type Pane, type Weather } from './pane'
import type { Glass } from './rear-view'
import { createDrops, createFilm, createSpray } from './water'
import { createWipers, type Sweep } from './wipers'

/** Finer water costs more than it shows. */
const MOST_DENSE = 1.5
/** opacity of the brightest flash on the glass */
const BOLT_A = 0.42
/** share of the rear-view mirror's height: between the corners of its glass and those of its housing, in every car */
const ROUNDED = 0.15

export interface WindscreenSurroundings {
  /** A stroke of the wipers begins or ends. */
  wipe(): void
  /** Not the drive's: what lies on the glass changes nothing in it. */
  random?: () => number
}

export function createWindscreen({ wipe, random = Math.random }: WindscreenSurroundings): Windscreen {
  const wipers = createWipers(wipe)
  const drops = createDrops(random)
  const film = createFilm()
  const spray = createSpray(random, drops.add)
  const streaks = createStreaks(random)
  const flakes = createFlakes(random)
  const marks = createMarks(random)
  const lightning = createLightning(random)
  const weather: Weather = {
    ...{ rain: 0, storm: 0, snow: 0, night: 0, kmh: 0 },
    ...{ fx: true, lite: false, sheltered: false },
  }

  let canvas: HTMLCanvasElement | null = null
  let g: Context | null = null
  let pane: (Pane & CockpitLayout) | null = null
  let density = 1
  /** the canvas has given its pixels back */
  let isParked = false
  let holes: readonly Glass[] = []
  let holesKey = ''
  let isDirty = false

  function allocate(): void {
    if (!canvas || !pane || isParked) return
    canvas.width = Math.round(pane.W * density)
    canvas.height = Math.round(pane.H * density)
  }

  function prepare(what: { prepare(): void }, name: string): void {
    try {
      what.prepare()
    } catch (error) {
      console.warn(`[glass] ${name}贴图不可用`, error)
    }
  }

  function clear(): void {
    for (const list of [drops.drops, spray.jets, streaks.streaks, flakes.flakes, marks.marks]) list.length = 0
    isDirty = true
  }

  const places = (pane: Pane): MarkPlaces => ({ pane, holes, pivots: wipers.pivots, top: wipers.top })

  function sweep(over: Sweep): void {
    drops.sweep(over)
    marks.sweep(over)
    film.sweep(over)
  }

  /** Something that changes with every frame. */
  const isBusy = (): boolean =>
    wipers.isStroking ||
    film.density > 0 ||
    !!lightning.now() ||
    [drops.drops, spray.jets, streaks.streaks, flakes.flakes, marks.marks].some(list => list.length > 0)

  function drawFlash(g: Context, { W, roof, hz, dash }: Pane): void {
    const flash = lightning.now()
    const strength = flash ? flash.a * BOLT_A * (0.6 + 0.4 * flash.near) : 0
    if (strength <= 0.004) return
    const light = (share: number) => `rgb(222 230 255 / ${strength * share})`
    g.fillStyle = down(g, roof, dash, [
      [0, light(1)],
      [clamp((hz - roof) / (dash - roof), 0.05, 0.95), light(0.6)],
      [1, light(0.3)],
    ])
    g.fillRect(0, 0, W, dash + 20)
  }

  return {
    init(surface) {
      canvas = surface
      g = surface?.getContext('2d') ?? null
      prepare(drops, '水珠')
      prepare(marks, '附着物')
    },

    resize(W, H, dpr, layout) {
      if (!canvas) return
      // The record changes in place, and a mark looks at where things stand now.
      pane = Object.assign(Object.create(layout), { W, H })
      density = Math.min(dpr, MOST_DENSE)
      allocate()
      Object.assign(canvas.style, { width: `${W}px`, height: `${H}px` })
      wipers.fit(pane!)
      film.fit(pane!)
      clear()
    },

    scale(dpr) {
      const wanted = Math.min(dpr || 1, MOST_DENSE)
      if (!canvas || (wanted === density && !isParked)) return
      isParked = false
      density = wanted
      allocate()
      isDirty = true
    },

    release() {
      if (!canvas) return
      isParked = true
      canvas.width = canvas.height = 0
    },

    weather(rain, fx, night, lite, storm, snow, roof) {
      if (snow !== weather.snow || fx !== weather.fx) isDirty = true
      Object.assign(weather, { rain, fx, night, lite, storm, snow, sheltered: roof })
    },

    bolt(near) {
      if (!weather.fx || weather.sheltered || !lightning.strike(near)) return false
      isDirty = true
      return true
    },
    boltNow: lightning.now,

    mode: () => wipers.mode,
    setMode: wipers.setMode,
    mist: wipers.mist,
    wash() {
      if (!pane) return
      spray.start(pane)
      wipers.wash()
      isDirty = true
    },

    reset() {
      Object.assign(weather, { rain: 0, storm: 0, snow: 0, sheltered: false })
      clear()
      wipers.reset()
      film.clear()
      flakes.reset()
      marks.reset()
      lightning.reset()
    },

    fog: () => film.density,

    holes(housings) {
      const key = housings.map(({ x, y, w, h }) => [x, y, w, h].map(Math.round)).join('|')
      if (key === holesKey) return
      holesKey = key
      holes = housings.map(housing => ({ ...housing }))
      isDirty = true
    },

    tick(dt, kmh) {
      if (!pane) return false
      weather.kmh = kmh
      marks.tick(places(pane), weather, dt)
      flakes.tick(pane, weather, dt)
      drops.fall(pane, weather, dt)
      film.tick(weather, dt)
      streaks.tick(pane, weather, dt)
      lightning.tick(dt)
      spray.tick(dt)
      wipers.tick(dt, sweep)
      drops.move(pane, weather, dt)
      isDirty ||= isBusy() || falling(weather, weather.rain + weather.snow) > 0
      return isDirty
    },

    draw() {
      if (!g || !pane || !isDirty) return
      g.setTransform(density, 0, 0, density, 0, 0)
      g.clearRect(0, 0, pane.W, pane.H)
      flakes.draw(g, pane, weather.night)
      streaks.draw(g, weather)
      film.draw(g, weather.storm)
      drops.draw(g)
      marks.draw(g)
      drawFlash(g, pane)
      spray.draw(g)
      wipers.draw(g)
      // Mirrors hang inside the car or beside it: their pictures stay dry.
      cutRound(g, pane.glass, pane.glass.h * ROUNDED)
      for (const hole of holes) cutRound(g, hole, hole.r)
      isDirty = isBusy()
    },
  }
}
