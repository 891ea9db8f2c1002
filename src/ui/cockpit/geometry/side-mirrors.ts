// Where the side mirrors stand: at the height of the horizon, each on its own side, off whatever the hands press.
import { type SideMirror, sideMirrorGlass } from '../../../cabin/mirrors'
import { clamp } from '../../../core/math'
import { nearestFreeRect } from '../../kit/gestures/free-place'
import type { Box, CockpitLayout, SideMirrorLayout, SideMirrorPlace } from '../layout-record'
import { boxAt, collide, grown } from './boxes'
import { phoneBox } from './phone'
import { placedParts } from './wheel'

export const SM_MIN = 0.6
const SM_MAX = 2
const EDGE = 5
/** px kept from controls and from the other mirror */
const GAP = 6
const MIRROR_GAP = 8

type Side = SideMirror['side']

export interface SideMirrorFacts {
  on: boolean
  /** of a bus or truck */
  big: boolean
  /** by side: middle in shares of the screen, and scale */
  saved: Partial<Record<Side, readonly [cx: number, cy: number, s: number]>>
}

/** Without `sm`, which it makes. */
type Screen = Omit<CockpitLayout, 'sm'>

/**
 * The automatic pair comes first, so both sides have a place before saved ones replace them. A
 * saved place is only kept inside the bounds, not moved off controls.
 */
export function sideMirrors(screen: Screen, { on, big, saved }: SideMirrorFacts): SideMirrorLayout {
  const { W, H, land, ins } = screen
  // Size at scale 1. With H = 400 in landscape a car gets 68 high and 109 wide, a big vehicle 92
  // by 106.
  const h0 = Math.round((land ? Math.min(0.17 * H, 72) : Math.min(0.14 * W, 60)) * (big ? 1.35 : 1))
  const w0 = Math.round(h0 * (big ? 1.15 : 1.6))
  const bounds: Box = [EDGE + ins.l, EDGE, W - EDGE - ins.r, H - EDGE - ins.b]
  // At least 1, so the upper limit stays above SM_MIN when a saved scale is clamped.
  const sMax = Math.max(1, Math.min(SM_MAX, (bounds[2] - bounds[0]) / w0, (bounds[3] - bounds[1]) / h0))
  const search = createSearch(screen, { w0, h0, bounds })
  const sm: SideMirrorLayout = { on, big, h0, w0, bounds, sMax, ...search.pair(), rects: [], glass: [] }
  // A side with a saved place goes before one without, which can then give way to it.
  const order: Side[] = saved.r && !saved.l ? ['r', 'l'] : ['l', 'r']
  let taken: Box | null = null
  if (saved.l || saved.r) {
    for (const side of order) {
      const place = saved[side]
      if (place) {
        const s = clamp(place[2], SM_MIN, sMax)
        // The saved middle becomes a corner: at W = 800, share 0.1 and a width of 109, x is 80 -
        // 54.5 = 25.5.
        sm[side] = {
          x: clamp(place[0] * W - (w0 * s) / 2, bounds[0], bounds[2] - w0 * s),
          y: clamp(place[1] * H - (h0 * s) / 2, bounds[1], bounds[3] - h0 * s),
          s,
        }
      } else if (taken && collide(grown(housing(sm, side), MIRROR_GAP), taken)) sm[side] = search.single(side, taken)
      taken = housing(sm, side)
    }
  }
  fitSideMirrors(sm)
  return sm
}

export const housing = ({ w0, h0, ...sm }: SideMirrorLayout, side: Side): Box => {
  const { x, y, s } = sm[side]
  return boxAt(x, y, w0 * s, h0 * s)
}

/** Works out housings and glass after a mirror was moved. */
export function fitSideMirrors(sm: SideMirrorLayout): void {
  const frame = (side: Side): SideMirror => {
    const [x, y, right, bottom] = housing(sm, side)
    return { side, x: Math.round(x), y: Math.round(y), w: Math.round(right - x), h: Math.round(bottom - y) }
  }
  // Switched off, the mirrors keep their places in `sm`, but nothing is listed. Otherwise left is
  // at index 0 and right at 1, in both lists.
  sm.rects = sm.on ? [frame('l'), frame('r')] : []
  sm.glass = sm.rects.map(sideMirrorGlass)
}

/** share of the screen's width that belongs to a mirror, and what it may not cover */
type Try = [reach: number, obstacles: readonly Box[]]
/**
 * Largest first, since the searches take the first that fits. All three are tried before a `Try`
 * gives up any obstacle.
 */
const SCALES = [0.75, 0.68, SM_MIN]

function createSearch(screen: Screen, { w0, h0, bounds }: Pick<SideMirrorLayout, 'w0' | 'h0' | 'bounds'>) {
  const { W, hz } = screen
  const [left, top, right, bottom] = bounds
  // Clamped with the full h0, so the height suits every smaller scale too.
  const y = clamp(hz - 0.3 * h0, top, bottom - h0)

  function tries(taken: Box | null): Try[] {
    const { wu, pedalB, ph, phHandlesB, spB, kingB, comboB, charmB, setB } = screen
    const { mirrorX, mirrorTop, mirrorW, mirrorY, hudLeft, hudLim, safeTop } = screen
    const room = (boxes: (Box | null | undefined)[]): Box[] => [
      ...boxes.flatMap(box => (box ? [grown(box, GAP)] : [])),
      ...(taken ? [grown(taken, MIRROR_GAP)] : []),
    ]
    const pressed = [...placedParts(wu), pedalB, phoneBox(ph), phHandlesB]
    const status = [kingB, comboB]
    const mirror: Box = [mirrorX, mirrorTop, mirrorX + mirrorW, mirrorY]
    const all = room([...pressed, ...status, spB, charmB, setB, mirror, [hudLeft, 0, hudLim, safeTop + 50]])
    // From strict to lenient: more width, then mirrors may cover what only shows and the settings
    // button, at last the status bar and its tag. Wheel, pedals and phone stay obstacles
    // throughout, as does `taken`.
    return [
      [0.42, all],
      [0.5, all],
      [0.5, room([...pressed, ...status])],
      [0.5, room(pressed)],
    ]
  }

  /** The part of the screen where a mirror may stand, and where it wants to. */
  function own(side: Side, reach: number, width: number): { x: number; from: number; to: number } {
    if (side === 'l') return { x: left + 4, from: left, to: reach * W }
    return { x: right - 4 - width, from: (1 - reach) * W, to: right }
  }

  function single(side: Side, taken: Box): SideMirrorPlace {
    for (const [reach, obstacles] of tries(taken)) {
      for (const s of SCALES) {
        const { x, from, to } = own(side, reach, w0 * s)
        const free = nearestFreeRect(x, y, w0 * s, h0 * s, [from, top, to, bottom], obstacles)
        if (free) return { x: free[0], y: free[1], s }
      }
    }
    // No attempt had room: the wanted place at 0.75, whatever it covers.
    const s = SCALES[0]
    return { x: clamp(own(side, 0.5, w0 * s).x, left, right - w0 * s), y, s }
  }

  /** Both at one height and of one size: the band that moves them least. */
  function band([reach, obstacles]: Try, s: number): Record<Side, SideMirrorPlace> | null {
    const [w, h] = [Math.round(w0 * s), Math.round(h0 * s)]
    let best: Record<Side, SideMirrorPlace> | null = null
    let least = Number.POSITIVE_INFINITY
    // Besides the wanted height and both limits, only heights that just touch an obstacle from
    // above or below are worth trying.
    for (const wanted of [y, top, bottom - h, ...obstacles.flatMap(box => [box[1] - h, box[3]])]) {
      const at = clamp(wanted, top, bottom - h)
      const [l, r] = (['l', 'r'] as const).map(side => {
        const { x, from, to } = own(side, reach, w)
        // The search area is exactly h high, so a mirror can only move sideways and both stay
        // level.
        const free = nearestFreeRect(x, at, w, h, [from, at, to, at + h], obstacles)
        return free && { x: free[0], off: free[0] - x }
      })
      // With a reach of 0.5 the two areas meet in the middle, so the gap between the mirrors needs
      // its own test.
      if (!l || !r || r.x - l.x - w < MIRROR_GAP) continue
      // The height counts twice because both mirrors shift by it: 10 px down costs 200, 10 px
      // sideways for one mirror 100. On a tie the earlier candidate stays.
      const score = l.off ** 2 + r.off ** 2 + 2 * (at - y) ** 2
      if (score >= least) continue
      least = score
      best = { l: { x: l.x, y: at, s }, r: { x: r.x, y: at, s } }
    }
    return best
  }

  function pair(): Record<Side, SideMirrorPlace> {
    for (const attempt of tries(null)) {
      for (const s of SCALES) {
        const found = band(attempt, s)
        if (found) return found
      }
    }
    // Nothing fitted even among the fewest obstacles: both stand at their outer edges in the
    // smallest size.
    return { l: { x: left + 4, y, s: SM_MIN }, r: { x: right - 4 - SM_MIN * w0, y, s: SM_MIN } }
  }

  return { single, pair }
}
