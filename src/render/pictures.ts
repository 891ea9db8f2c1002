// Pictures of the street for cards that are shared. The canvas keeps no frame, so each is drawn and copied in one go,
// between two frames. It is drawn on the screen's own canvas: for a texture every shader would be compiled again.
import type { PerspectiveCamera } from 'three'
import { composeFrame } from './frame'
import type { Renderer, ViewLayout } from './renderer'
import type { SceneObject } from './scene-object'
import { ViewStretch } from './streaming/view-stretch'

export interface CardOptions {
  /** the horizon's row, as a share of the height */
  hzK?: number
  /** pixels at the top that the rainbow leaves free */
  skyTop?: number
  /** in place of the scene's own */
  hour?: number
  /** with the sky of the top mode */
  king?: boolean
}

export type PosterCamera = (renderer: Renderer, aspect: number) => PerspectiveCamera

/** rad: half of what a card sees from left to right */
const CARD_HALF_ANGLE = (36 * Math.PI) / 180
/** road segments that a poster sees, whatever the quality */
const POSTER_VIEW = 150
/** Scenery that is placed may ask for more: a junction for its exits. */
const BUILD_ROUNDS = 3

/** Gives an object other fields; the answer gives it back its own. */
function lend<Holder extends object>(holder: Holder, fields: Partial<Holder>): () => void {
  const own = Object.keys(fields).map(key => [key, Object.getOwnPropertyDescriptor(holder, key)] as const)
  Object.assign(holder, fields)
  return () => {
    for (const [key, field] of own) {
      if (field) Object.defineProperty(holder, key, field)
      else Reflect.deleteProperty(holder, key)
    }
  }
}

function copyOf({ cv }: Renderer, width = cv.width, height = cv.height): HTMLCanvasElement {
  const copy = Object.assign(document.createElement('canvas'), { width, height })
  copy.getContext('2d')!.drawImage(cv, 0, 0, width, height)
  return copy
}

function orNull<Result>(work: () => Result): Result | null {
  try {
    return work()
  } catch (error) {
    console.warn('[picture]', error)
    return null
  }
}

/**
 * Draws at another size, and puts the renderer back whatever happens.
 * @param loans end what the caller has lent for it
 */
function take(R: Renderer, w: number, h: number, L: ViewLayout, loans: (() => void)[], draw: () => void) {
  const screen = { W: R.W, H: R.H, dpr: R.dpr, L: R.L }
  loans.push(lend(R, { tempShot: true, mirror: null, sideMirrors: null, maxDpr: 1, daylight: null }))
  const picture = orNull(() => {
    R.resize(w, h, 1, L)
    draw()
    return copyOf(R, w, h)
  })
  for (const giveBack of loans) giveBack()
  // Sky and fog are still those of the picture.
  R.daylight = null
  if (screen.W) R.resize(screen.W, screen.H, screen.dpr, screen.L)
  return picture
}

/** The frame as it is on the screen. */
export const shot = (R: Renderer): HTMLCanvasElement | null =>
  orNull(() => {
    if (!R.lost) R.gl.render(R.scene, R.cam)
    return copyOf(R)
  })

/** The running scene from the driver's seat, framed for a card. */
export function cardShot(R: Renderer, G: SceneObject | null, w: number, h: number, options: CardOptions = {}) {
  if (R.lost || !G?.p) return null
  const { hzK = 0.5, skyTop = 0, hour, king } = options
  const loans = [
    R.topModeSky.borrow(skyTop, king ? 1 : undefined),
    lend(G, {
      ...(hour !== undefined && { hour: () => hour }),
      ...(king && !G.king && { king: { t: 1, t0: 1, earn: 0, acc: 0 } }),
    }),
  ]
  const layout = { hz: Math.round(h * hzK), f: w / 2 / Math.tan(CARD_HALF_ANGLE) }
  const picture = take(R, w, h, layout, loans, () => R.render(G))
  // A canvas that changes its size is empty.
  orNull(() => R.render(G))
  return picture
}

/** A scene of its own, with all its scenery, in one draw. The next frame builds the street of the live one again. */
export function posterShot(
  R: Renderer,
  G: SceneObject | null,
  w: number,
  h: number,
  L: ViewLayout,
  camera?: PosterCamera,
) {
  if (R.lost || !G?.p) return null
  const { scenery, sky } = R
  const loans = [
    R.topModeSky.borrow(0, 0),
    lend(R, { D: POSTER_VIEW, noWalkers: true, weatherFx: true, bolt: null }),
    lend(R.stretch, new ViewStretch()),
  ]
  return take(R, w, h, L, loans, () => {
    composeFrame(R, G)
    for (let round = 0; round < BUILD_ROUNDS; round++) {
      scenery.queue.buildAll()
      scenery.update(G.world, G.p.z, G)
    }
    scenery.queue.buildAll()
    composeFrame(R, G)
    const eye = camera?.(R, w / h)
    if (eye) sky.follow(eye, { roadY: R.eye.roadY, t: G.t, shoreFade: R.stretch.shoreFade, ring: sky.ring.visible })
    R.gl.render(R.scene, eye ?? R.cam)
  })
}
