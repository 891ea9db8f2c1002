// Leaves and bird droppings that land on the glass and stay until a blade takes them. They keep clear of the road ahead and
// of everything that the driver reads.
import type { Box, CockpitLayout, Rect } from '../ui/cockpit/layout-record'
import type { Context } from './paint'
import { keepOnly, type Pane, picture, type Weather } from './pane'
import { A0, isSwept, type Pivot, type Sweep } from './wipers'

export type MarkKind = 'leaf' | 'bird'

/**
 * `x` and `y` are the middle of the picture, `r` half its edge once it has settled, and `sprite`
 * its index in `sprites`.
 */
interface Mark {
  x: number
  y: number
  r: number
  kind: MarkKind
  sprite: number
  /** rad */
  angle: number
  /** s */
  age: number
}

/**
 * Most marks of each kind at once; `land` refuses a further one until a sweep or a reset makes
 * room.
 */
const MOST = { leaf: 3, bird: 2 }
/** s of driving: before a shift's first dropping, and between two */
const BIRD = { first: 300, gap: 480, share: 0.3 }
/** Of all that lands; the rest of the rolls brings nothing. */
const LEAF_FROM = 0.45
/**
 * Random spots tried per landing. When none fits, nothing lands and `tick` waits for its next
 * roll.
 */
const TRIES = 64
/** km/h */
const DRIVING = 8

/** What the driver reads, as far as it is there. */
type Obstacles = Partial<Pick<CockpitLayout, 'spB' | 'kingB' | 'comboB' | 'charmB' | 'ph'>>

/**
 * `pivots` needs two entries, since `freePlace` picks index 0 or 1 by side.
 */
export interface MarkPlaces {
  pane: Pane & Obstacles
  holes: readonly Rect[]
  pivots: readonly Pivot[]
  /** rad, where the blades turn back */
  top: number
}

export function createMarks(random: () => number) {
  const marks: Mark[] = []
  let sprites: readonly HTMLCanvasElement[] = []
  // Seconds of driving until the next roll; `birdWait` runs down beside it and only decides
  // whether that roll may bring a dropping.
  let wait = 60
  let birdWait = BIRD.first

  function land(kind: MarkKind, places: MarkPlaces): boolean {
    const { W, roof, dash } = places.pane
    const height = dash - roof
    // Without `prepare` there are no sprites and nothing lands; a pane too small for marks is
    // refused as well.
    if (!sprites.length || !(kind in MOST) || height < 60 || W < 160) return false
    if (marks.filter(mark => mark.kind === kind).length >= MOST[kind]) return false
    // Largest outer radius: on a pane 1000 wide and 500 high the four limits are 24, 55, 45 and
    // 25, so 24 holds. Dividing by 1.1 leaves room for the swelling at landing, and `r` falls
    // between about 15.3 and 21.8.
    const most = Math.min(24, 0.055 * W, 0.09 * height, Math.sqrt((W * height * 0.025) / 20))
    const r = (most * (0.7 + 0.3 * random())) / 1.1
    const at = freePlace(places, marks, 1.1 * r, random)
    if (!at) return false
    const sprite = kind === 'bird' ? 0 : random() < 0.5 ? 1 : 2
    marks.push({ ...at, r, kind, sprite, angle: 1.8 * (random() - 0.5), age: 0 })
    return true
  }

  return {
    marks,
    land,
    prepare(): void {
      sprites = [
        droppingPicture(),
        leafPicture('#ba7833', '#75491f', '#e3b064'),
        leafPicture('#708047', '#46552b', '#adba6f'),
      ]
    },
    reset(): void {
      // Emptied in place, because callers hold this same array through `marks`.
      marks.length = 0
      wait = 45 + 45 * random()
      birdWait = BIRD.first
    },
    /** @returns whether something landed */
    tick(places: MarkPlaces, { kmh, sheltered }: Weather, dt: number): boolean {
      // Ageing comes before the early return, so that leaves go on fluttering while the car
      // stands; the two waits below count only driving in the open.
      for (const mark of marks) mark.age += dt
      if (kmh < DRIVING || sheltered) return false
      wait -= dt
      birdWait -= dt
      if (wait > 0) return false
      const roll = random()
      let hasLanded = false
      // From 0.45 up a leaf is tried, below 0.3 a dropping if its own wait is over; a roll of 0.35
      // brings nothing.
      if (roll >= LEAF_FROM) hasLanded = land('leaf', places)
      else if (roll < BIRD.share && birdWait <= 0) {
        hasLanded = land('bird', places)
        // Restarts only after a real landing, so a dropping that found no place can come with a
        // later roll.
        if (hasLanded) birdWait = BIRD.gap
      }
      // 90 to 180 s, whether or not something landed.
      wait = 90 + 90 * random()
      return hasLanded
    },
    // A mark goes as a whole once its middle is swept; its radius does not count.
    sweep: (over: Sweep): void => keepOnly(marks, ({ x, y }) => !isSwept(over, x, y)),
    draw(g: Context): void {
      for (const { x, y, r, kind, sprite, angle, age } of marks) {
        const flutter = kind === 'leaf' ? 0.035 * Math.sin(2.4 * age) : 0
        // A mark lands 10% too large and shrinks to `r` within 0.2 s: 1.1 r at age 0, 1.05 r at
        // 0.1 s.
        const size = r * (1 + 0.1 * Math.max(0, 1 - age / 0.2))
        g.save()
        g.globalAlpha = 0.94
        g.translate(x, y)
        g.rotate(angle + flutter)
        g.drawImage(sprites[sprite], -size, -size, 2 * size, 2 * size)
        g.restore()
      }
    },
  }
}

/** Where a blade reaches it whole, and it hides nothing. */
function freePlace(places: MarkPlaces, marks: readonly Mark[], outer: number, random: () => number) {
  const { pane, pivots, top } = places
  const { W, roof, dash } = pane
  const obstacles = obstaclesOf(places)
  const first = random() < 0.5 ? 0 : 1
  for (let i = 0; i < TRIES; i++) {
    // The tries alternate between the two sides, so a blocked side cannot use them all up.
    const side = (first + i) % 2
    const pivot = pivots[side]
    const d = pivot.r * (0.38 + 0.5 * random())
    // Side 0 leans left of upright (0.52 to 0.78 π), side 1 right (0.2 to 0.46 π). Angles grow
    // anticlockwise while y grows downwards, hence the minus for `y`.
    const angle = Math.PI * ((side ? 0.2 : 0.52) + 0.26 * random())
    const x = pivot.x + d * Math.cos(angle)
    const y = pivot.y - d * Math.sin(angle)
    // Any overlap with the middle 36% of the width counts as in the way.
    const isInTheWay = x + outer > 0.32 * W && x - outer < 0.68 * W
    const isOff = x - outer < 8 || x + outer > W - 8 || y - outer < roof + 8 || y + outer > dash - 12
    if (isInTheWay || isOff) continue
    if (obstacles.some(([l, t, r, b]) => x + outer > l && x - outer < r && y + outer > t && y - outer < b)) continue
    // Either blade will do, not just the one whose pivot the spot was drawn from.
    if (!pivots.some(blade => isReached(blade, x, y, outer, top))) continue
    // `outer` already holds the new mark's 1.1, so only the old radius is enlarged; 8 px stay
    // between them.
    if (marks.some(mark => Math.hypot(mark.x - x, mark.y - y) < outer + 1.1 * mark.r + 8)) continue
    return { x, y }
  }
  return null
}

function isReached({ x: px, y: py, r }: Pivot, x: number, y: number, outer: number, top: number): boolean {
  const d = Math.hypot(x - px, y - py)
  const angle = Math.atan2(py - y, x - px)
  // The whole disc must fit between 0.2 r and r of the blade. The angle is tested for the middle
  // only, with 0.12 rad to spare at both ends of the stroke.
  return d - outer > 0.2 * r && d + outer < r && angle > A0 + 0.12 && angle < top - 0.12
}

/**
 * Brings everything to left, top, right and bottom edges, skips boxes that are absent and widens
 * the rest by 6 px.
 */
function obstaclesOf({ pane, holes }: MarkPlaces): Box[] {
  const { spB, kingB, comboB, charmB, ph } = pane
  const boxes = [spB, kingB, comboB, charmB, ph && [ph.x, ph.y, ph.x + ph.vw, ph.y + ph.vh]]
  for (const { x, y, w, h } of holes) boxes.push([x, y, x + w, y + h])
  return boxes.flatMap(box => (box ? [[box[0] - 6, box[1] - 6, box[2] + 6, box[3] + 6] as Box] : []))
}

function oval(g: Context, color: string, x: number, y: number, rx: number, ry: number, turn: number): void {
  g.fillStyle = color
  g.beginPath()
  g.ellipse(x, y, rx, ry, turn, 0, 2 * Math.PI)
  g.fill()
}

/** x, y and radii */
const SPLASH = [
  [48, 47, 22, 16],
  [31, 44, 13, 10],
  [61, 37, 12, 11],
  [59, 59, 14, 10],
  [37, 61, 9, 8],
  [17, 29, 4, 3],
  [76, 27, 3, 4],
  [23, 72, 3, 3],
  [77, 65, 4, 3],
  [47, 15, 3, 2],
] as const

const droppingPicture = (): HTMLCanvasElement =>
  picture(96, g => {
    // The dark oval goes first, so that it shows only as a rim around the pale blobs painted over
    // it.
    oval(g, '#4e4b39', 49, 50, 27, 20, -0.16)
    SPLASH.forEach(([x, y, rx, ry], i) => {
      oval(g, '#ece9cf', x, y, rx, ry, 0.4 * i)
    })
    oval(g, '#807b52', 48, 46, 12, 7, -0.3)
    oval(g, '#aba67a', 43, 42, 7, 3, -0.3)
  })

/** Side veins, from the middle outwards. */
const VEINS = [
  [47, 36, 32, 29],
  [46, 49, 65, 36],
  [45, 60, 31, 47],
  [44, 69, 61, 55],
] as const

const leafPicture = (body: string, edge: string, vein: string): HTMLCanvasElement =>
  picture(96, g => {
    Object.assign(g, { fillStyle: body, strokeStyle: edge, lineWidth: 2 })
    g.beginPath()
    g.moveTo(49, 9)
    g.bezierCurveTo(81, 32, 76, 66, 43, 80)
    g.bezierCurveTo(18, 63, 20, 29, 49, 9)
    g.closePath()
    g.fill()
    g.stroke()
    Object.assign(g, { strokeStyle: vein, lineWidth: 1.5 })
    g.beginPath()
    g.moveTo(49, 16)
    // The midrib runs to y 86, past the blade's tip at 80, and the rest forms the stalk.
    g.bezierCurveTo(48, 35, 44, 59, 43, 86)
    for (const [x0, y0, x1, y1] of VEINS) {
      g.moveTo(x0, y0)
      g.lineTo(x1, y1)
    }
    g.stroke()
  })
