// Coins and notes that pour across the screen when the top mode pays. They are drawn on one canvas, which has pixels only
// while something falls: dozens of elements in motion were too much for weak phones.
import { clamp } from '../../../core/math'
import { cockpitLayout } from '../layout-record'

export interface MoneyRain {
  /** Fetches the pictures, before there is anything to pour. */
  prepare(): void
  /** Pours pieces from the upper edge, or throws them up from the middle. */
  pour(count: number, fountain: boolean): void
  /** Moves and draws them, every frame. */
  update(dt: number): void
  clear(): void
  count(): number
}

type Kind = 'coin' | 'bill'

/** px */
const SIZES: Record<Kind, [width: number, height: number]> = { coin: [24, 24], bill: [52, 26] }
/** Pieces come up to 1.3 times their size, at twice the pixels. */
const FINENESS = 2.6
const DENSITY = 1.5
/** Pieces at once, by how much detail the renderer draws. */
const MOST = [30, 48, 72]
/** s */
const LIFE = 4

interface Piece {
  kind: Kind
  x: number
  y: number
  vx: number
  vy: number
  /** degrees, and degrees per second */
  turn: number
  spin: number
  /** nearer pieces are larger */
  depth: number
  age: number
  /** a coin turns about its diameter: rad and rad/s */
  flip: number
  flipSpeed: number
  /** a note tumbles: rad and rad/s */
  phase: number
  sway: [number, number]
}

type Place = Pick<Piece, 'kind' | 'x' | 'y' | 'vx' | 'vy'>

function createPiece(place: Place, chance: () => number): Piece {
  const side = chance() < 0.5 ? -1 : 1
  return {
    ...place,
    turn: chance() * 360,
    spin: (chance() - 0.5) * (place.kind === 'bill' ? 360 : 500),
    depth: 0.8 + 0.5 * chance(),
    age: 0,
    flip: 6.28 * chance(),
    flipSpeed: side * (7 + 7 * chance()),
    phase: 6.28 * chance(),
    sway: [4 + 4 * chance(), 2.5 + 3 * chance()],
  }
}

function thrown(W: number, H: number, chance: () => number): Place {
  const kind = chance() < 0.3 ? 'bill' : 'coin'
  const x = W / 2 + (chance() - 0.5) * 60
  const vx = (chance() - 0.5) * 1.3 * W
  const vy = -H * (0.9 + 0.4 * chance()) * (kind === 'bill' ? 0.8 : 1)
  return { kind, x, y: 0.42 * H, vx, vy }
}

/** Along both sides: the street in the middle stays in sight. */
function poured(W: number, chance: () => number): Place {
  const kind = chance() < 0.25 ? 'bill' : 'coin'
  const x = (chance() < 0.5 ? 0 : 0.7 * W) + chance() * 0.3 * W
  return { kind, x, y: -20, vx: (chance() - 0.5) * 60, vy: 60 + 120 * chance() }
}

/** @param place in the list: each note flutters in its own time */
function movePiece(piece: Piece, place: number, dt: number, H: number): void {
  const note = piece.kind === 'bill'
  piece.age += dt
  piece.vy += (note ? 0.9 : 1.6) * H * dt
  if (note) {
    piece.vx *= 1 - 1.5 * dt
    piece.vy = Math.min(piece.vy, 0.28 * H)
    piece.x += Math.sin(6 * piece.age + place) * 40 * dt
  }
  piece.x += piece.vx * dt
  piece.y += piece.vy * dt
  piece.turn += piece.spin * dt
  piece.flip += piece.flipSpeed * dt
}

const seenFrom = (swing: number, degrees: number): number =>
  Math.max(0.12, Math.cos((Math.sin(swing) * degrees * Math.PI) / 180))

/** How wide and high a turning piece looks. */
function foreshortened({ kind, depth, flip, age, phase, sway }: Piece): [number, number] {
  if (kind === 'coin') return [depth * Math.max(0.12, Math.abs(Math.cos(flip))), depth]
  return [depth * seenFrom(age * sway[1] + 1.3 * phase, 30), depth * seenFrom(age * sway[0] + phase, 55)]
}

/** The pictures as pixels, each as soon as it has arrived. */
function loadArt(): Partial<Record<Kind, HTMLCanvasElement>> {
  const art: Partial<Record<Kind, HTMLCanvasElement>> = {}
  for (const kind of ['coin', 'bill'] as const) {
    const picture = new Image()
    picture.onload = () => {
      const canvas = document.createElement('canvas')
      const [width, height] = SIZES[kind].map(length => Math.ceil(length * FINENESS))
      Object.assign(canvas, { width, height })
      canvas.getContext('2d')?.drawImage(picture, 0, 0, width, height)
      art[kind] = canvas
    }
    picture.src = `./assets/${kind}.svg`
  }
  return art
}

/**
 * @param detail how much the renderer draws, 0 to 2
 * @param chance for the eye only
 */
export function createMoneyRain(
  canvas: HTMLCanvasElement,
  detail: () => number,
  chance: () => number,
  pixelRatio: () => number,
): MoneyRain {
  let pieces: Piece[] = []
  let art: ReturnType<typeof loadArt> | undefined

  function release(): void {
    if (canvas.width) canvas.width = canvas.height = 0
  }

  /** Clears the canvas, at its present size. */
  function fresh(W: number, H: number, density: number): CanvasRenderingContext2D | null {
    const [width, height] = [Math.round(W * density), Math.round(H * density)]
    if (canvas.width !== width) canvas.width = width
    if (canvas.height !== height) canvas.height = height
    const context = canvas.getContext('2d')
    context?.resetTransform()
    context?.clearRect(0, 0, width, height)
    return context
  }

  function draw(context: CanvasRenderingContext2D, piece: Piece, density: number): void {
    const picture = art?.[piece.kind]
    if (!picture) return
    const [width, height] = SIZES[piece.kind]
    const [sx, sy] = foreshortened(piece)
    context.setTransform(density, 0, 0, density, density * piece.x, density * piece.y)
    context.rotate((piece.turn * Math.PI) / 180)
    context.scale(sx, sy)
    context.drawImage(picture, -width / 2, -height / 2, width, height)
  }

  return {
    count: () => pieces.length,

    prepare() {
      art ??= loadArt()
    },

    pour(count, fountain) {
      const { W, H } = cockpitLayout
      const room = MOST[clamp(detail(), 0, 2)] - pieces.length
      for (let i = 0; i < Math.min(count, room); i++) {
        pieces.push(createPiece(fountain ? thrown(W, H, chance) : poured(W, chance), chance))
      }
    },

    update(dt) {
      if (!pieces.length) return
      const { W, H } = cockpitLayout
      const density = Math.min(pixelRatio(), DENSITY)
      const context = fresh(W, H, density)
      pieces.forEach((piece, place) => {
        movePiece(piece, place, dt, H)
      })
      pieces = pieces.filter(({ y, age }) => y <= H + 40 && age <= LIFE)
      if (context) for (const piece of pieces) draw(context, piece, density)
      if (!pieces.length) release()
    },

    clear() {
      pieces = []
      release()
    },
  }
}
