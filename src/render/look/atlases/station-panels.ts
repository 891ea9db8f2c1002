// The printed panels of bus stops. They live in a column of the text atlas, so a stop costs no texture and no mesh of its
// own: the plain panel, the panel of one route, and a label for each of that route's stops.
import enamel from '../../../../assets/stop-panel.webp?inline'
import { type Buf, type Frame, lin, WHITE } from '../../geometry'
import { disc, textQ } from '../../shapes'
import { textureImage } from '../texture-image'
import { LABEL, PANEL, type PanelRoute, printLabel, printPanel, stopPosition } from './station-print'
import type { TextAtlas } from './text-atlas'
import { PANELS_X } from './text-layout'

/** px in the atlas */
const LABELS_X = PANELS_X + PANEL.w
/** px from a panel's top: the line with the next stop */
const NEXT_TOP = 446
/** m on the sign */
const FACE = { left: -0.59, width: 1.18, top: 3.91, height: 2.42, z: 0.14 }
const HERE = lin('#ae372d')

export interface StationPanels {
  /** Takes the column of a new atlas picture, with room for the labels of `stops` stops. */
  init(picture: HTMLCanvasElement, stops: number): void
  setRoute(route: PanelRoute): void
  /** Nothing more will be painted here, unless a route comes. */
  isPrinted(): boolean
  /** The face of a sign: that of stop `index` of a route, or the plain one. */
  draw(B: Buf, T: Buf, F: Frame, route?: PanelRoute | null, index?: number): void
}

export function createStationPanels(atlas: TextAtlas): StationPanels {
  let picture: HTMLCanvasElement | undefined
  let labels = 0
  let background: CanvasImageSource | undefined
  let loading = false
  let shown: { key: string; route: PanelRoute } | undefined

  function repaint(x: number, y: number, w: number, h: number, print: (g: CanvasRenderingContext2D) => void): void {
    const g = picture?.getContext('2d')
    if (!g) return
    g.save()
    g.translate(x, y)
    g.clearRect(0, 0, w, h)
    print(g)
    g.restore()
    if (atlas.tex) atlas.tex.needsUpdate = true
  }

  const plainY = () => (labels ? PANEL.h : 0)
  const panel = (y: number, route?: PanelRoute) =>
    repaint(PANELS_X, y, PANEL.w, PANEL.h, g => printPanel(g, route, background))

  function setRoute(route: PanelRoute): void {
    const key = JSON.stringify([route.id, route.stops.map(stop => stop.name)])
    if (!labels || key === shown?.key) return
    // It was let go: the new one comes through `init`.
    if (picture?.width === 0) picture = atlas.tex!.image as HTMLCanvasElement
    shown = { key, route }
    panel(0, route)
    for (let i = 0; i < labels; i++) {
      repaint(LABELS_X, LABEL.h * i, PANEL.w, LABEL.h, g => i < route.stops.length && printLabel(g, route, i))
    }
  }

  function printAll(): void {
    const route = shown?.route
    shown = undefined
    panel(plainY())
    if (route) setRoute(route)
  }

  async function loadEnamel(): Promise<void> {
    loading = true
    try {
      background = await textureImage(enamel)
      printAll()
    } catch (error) {
      console.warn('[runtime] The panels of bus stops stay plain', error)
    } finally {
      loading = false
    }
  }

  return {
    setRoute,
    isPrinted: () => !loading && !shown,

    init(next, stops) {
      if (!picture && typeof Image !== 'undefined') void loadEnamel()
      picture = next
      labels = stops
      const { width, height } = next
      const put = (key: string, x: number, y: number, h: number) => {
        atlas.cell[`station:${key}`] = [x / width, 1 - (y + h) / height, PANEL.w / width, h / height]
      }
      put('generic', PANELS_X, plainY(), PANEL.h)
      if (stops) put('route', PANELS_X, 0, PANEL.h)
      for (let i = 0; i < stops; i++) {
        put(`name:${i}`, LABELS_X, LABEL.h * i, LABEL.name)
        put(`next:${i}`, LABELS_X, LABEL.h * i + LABEL.name, LABEL.h - LABEL.name)
      }
      printAll()
    },

    draw(B, T, F, route, index = -1) {
      const y = (px: number) => FACE.top - (FACE.height * px) / PANEL.h
      const rows = (key: string, from: number, to: number, dz: number) =>
        textQ(T, F, atlas.cell[`station:${key}`], FACE.left, -FACE.left, y(to), y(from), FACE.z + dz, WHITE)
      if (!route?.stops[index] || !atlas.cell[`station:name:${index}`]) {
        rows('generic', 0, PANEL.h, 0)
        return
      }
      setRoute(route)
      rows('route', 0, PANEL.h, 0)
      rows(`name:${index}`, 0, LABEL.name, 0.005)
      rows(`next:${index}`, NEXT_TOP, NEXT_TOP + LABEL.h - LABEL.name, 0.005)
      const [px, py] = stopPosition(route.stops.length, index)
      const perPixel = FACE.width / PANEL.w
      disc(B, F, FACE.left + px * perPixel, y(py), FACE.z + 0.01, 7 * perPixel, 12, HERE)
    },
  }
}
