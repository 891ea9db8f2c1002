// Everything on the rider's screen is placed by numbers, without a page. "Left" is the group that steers and "right"
// that of the buttons, on whichever side the player's hand puts them.
import { clamp } from '../../../core/math'
import type { Point } from '../../../ui/kit/gestures/adjust'
import type { Sides } from '../../../ui/kit/gestures/free-place'
import { type Box, type LayoutRow, type ScreenFacts, sidesOf } from './box'
import { type GroupBase, type GroupBox, layoutDeliveryGroup } from './group-place'
import { layoutDeliveryPhone, type PhoneBox, phoneParts } from './phone-place'

export type Side = 'left' | 'right'

/** What the player has moved, and how much there is of the phone. */
export interface Arrangement extends Record<Side | 'phone', LayoutRow | null> {
  icon: Point | null
  collapsed: boolean
  /** only a lower half of the phone is there */
  low: boolean
}

export interface Places extends Record<Side, GroupBox> {
  screen: ScreenFacts
  phone: PhoneBox
  stick: Box
  bar: Box
  /** the speed takes two lines */
  narrow: boolean
  /** px from the middle of the screen to where the rider is seen: not beneath his phone */
  aside: number
  /** what the phone and the groups keep clear of while they are dragged */
  aroundPhone: Sides[]
  aroundGroups: Sides[]
  /** of the line about a save */
  notices: { top: number; left: number; right: number }
  /** of the red bubble */
  ban: { top: number; maxWidth: number }
}

const BACK_KEY = { w: 96, h: 64 }
const GAP = 4
/** px from the middle of the rider, with the door that he looks for, to his phone */
const RIDER = 100
/** The buttons at the top, with the blessings' badge. */
const topButtons = ({ safeTop }: ScreenFacts): Sides => [2, safeTop + 2, 162, safeTop + 58]

function stickBox({ W, H, rightHand, backZone }: ScreenFacts): Box {
  const side = W <= 360 || H <= 450 ? 96 : 112
  const size = { w: side, h: side }
  if (W <= H) return { x: rightHand ? W - side - 20 : 20, y: H - side - 24, ...size }
  // Where the taxi has its wheel.
  const wheel = Math.round(Math.min(0.46 * H, 190)) / 2
  const centre = rightHand ? W - 10 - wheel : Math.max(50 + wheel, backZone ? BACK_KEY.w + 8 + side / 2 : 0)
  return { x: Math.round(centre - side / 2), y: Math.round(H - 12 - wheel - side / 2), ...size }
}

function barBox({ W, H, rightHand, backZone }: ScreenFacts, stick: Box, narrow: boolean): Box {
  const [w, h] = narrow ? [120, 100] : [176, 112]
  const limit = backZone && stick.y + stick.h > H - BACK_KEY.h ? BACK_KEY.w + 8 : 10
  if (W > H) return { x: rightHand ? W - 10 - w : limit, y: H - 16 - h, w, h }
  return { x: clamp(stick.x + (stick.w - w) / 2, 10, W - 10 - w), y: stick.y + stick.h - h, w, h }
}

function steeringBase(stick: Box, bar: Box, narrow: boolean): GroupBase {
  const x = Math.min(stick.x, bar.x)
  const y = Math.min(stick.y, bar.y) - (narrow ? 64 : 40) - 6
  const w = Math.max(stick.x + stick.w, bar.x + bar.w) - x
  return { x, y, w, h: Math.max(stick.y + stick.h, bar.y + bar.h) - y, fixed: Math.min(stick.y, bar.y) - y }
}

/** With the room for the buttons that come and go above it. */
function buttonsBase({ W, H, rightHand, backZone }: ScreenFacts): GroupBase {
  if (W <= H) return { x: rightHand ? 10 : W - 186, y: H - 186, w: 176, h: 166, fixed: 0 }
  const h = Math.min(296, H - 76)
  const left = backZone ? BACK_KEY.w + 8 : 14
  return { x: rightHand ? left : W - 110, y: H - 16 - h, w: 96, h, fixed: 0 }
}

/** A box of a group's default, where the group is now. */
function within({ x, y, scale, base }: GroupBox, box: Box): Box {
  const top = y + base.fixed + (box.y - base.y - base.fixed) * scale
  const [left, w, h] = [x + (box.x - base.x) * scale, box.w * scale, box.h * scale].map(Math.round)
  return { x: left!, y: Math.round(top), w: w!, h: h! }
}

/** As little as need be, and at most to the middle of what the phone leaves free. */
function asideOf({ W }: ScreenFacts, { x, w }: Box): number {
  const free = Math.max(x, W - x - w)
  const middle = Math.min(W / 2, Math.max(free / 2, free - RIDER))
  return x > W - x - w ? middle - W / 2 : W / 2 - middle
}

function noticeLane({ W, H, safeTop }: ScreenFacts, phone: Box[]): Places['notices'] {
  const from = Math.min(...phone.map(({ x }) => x))
  const to = Math.max(...phone.map(({ x, w }) => x + w))
  const [top, margin, gap] = W > H ? [8, 236, 12] : [safeTop + 92, 10, 8]
  const isInTheWay = W > H || phone[0].y < top + 76
  const isLeft = from + to < W
  const left = isInTheWay && isLeft ? to + gap : margin
  const right = isInTheWay && !isLeft ? W - from + gap : margin
  return W - left - right < 160 ? { top, left: 10, right: 10 } : { top, left, right }
}

/** At the edge of the steering hand, beside the phone or else below its buttons. */
function banPlace({ W, H, safeTop, rightHand }: ScreenFacts, phone: Box[]): Places['ban'] {
  const roomAt = (top: number) =>
    Math.min(
      240,
      0.6 * W,
      ...phone.filter(({ y, h }) => y < top + 64 && y + h > top).map(({ x, w }) => (rightHand ? W - x - w : x) - 20),
    )
  const [, toolbar] = phone
  const usual = safeTop + 96
  const below = toolbar ? toolbar.y + toolbar.h + 8 : usual
  const top = roomAt(usual) < 150 && roomAt(below) > roomAt(usual) && below + 64 < 0.55 * H ? below : usual
  return { top: Math.round(top), maxWidth: Math.round(Math.max(110, roomAt(top))) }
}

export function placesOf(screen: ScreenFacts, moved: Arrangement): Places {
  const { W, H, backZone } = screen
  const narrow = W <= H && W <= 360
  const stick = stickBox(screen)
  const bar = barBox(screen, stick, narrow)
  const reserved: Sides[] = backZone ? [[0, H - BACK_KEY.h, BACK_KEY.w, H]] : []
  const groups = (obstacles: Sides[]) => {
    const left = layoutDeliveryGroup(steeringBase(stick, bar, narrow), screen, moved.left, obstacles)
    return { left, right: layoutDeliveryGroup(buttonsBase(screen), screen, moved.right, obstacles, [sidesOf(left)]) }
  }

  // The phone gives way to the controls; only those that the player has moved give way to the phone.
  const alone = groups(reserved)
  const aroundPhone = [...reserved, topButtons(screen), sidesOf(alone.left, GAP), sidesOf(alone.right, GAP)]
  const phone = layoutDeliveryPhone(screen, aroundPhone, moved.phone, moved.icon, moved.low)
  const parts = phoneParts(phone, moved.collapsed)
  const obstacles = [...reserved, ...parts.map(part => sidesOf(part, GAP))]
  const { left, right } = moved.left || moved.right ? groups(obstacles) : alone
  return {
    ...{ screen, phone, left, right, narrow, aroundPhone },
    stick: within(left, stick),
    bar: within(left, bar),
    aside: moved.collapsed ? 0 : asideOf(screen, phone),
    aroundGroups: [...obstacles, topButtons(screen)],
    notices: noticeLane(screen, parts),
    ban: banPlace(screen, parts),
  }
}
