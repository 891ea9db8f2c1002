/*
 * Checks the placing of the rider's controls and phone by numbers alone, with no page. Default
 * places are compared with worked-out positions, then a chain of drags on many screens must leave
 * the groups and the phone clear of each other. The last tests cover what a save may hold and how
 * finger distances become steering values.
 */
import { expect, test } from 'vitest'
import { draggedRow } from '../fingers/arranging'
import { barValue, stickValue } from '../fingers/ride-controls'
import { overlaps, type ScreenFacts, sidesOf, validRow } from './box'
import { phoneDefaultBox } from './phone-place'
import { type Arrangement, placesOf } from './places'

const UNMOVED: Arrangement = { left: null, right: null, phone: null, icon: null, collapsed: false, low: false }
const screenOf = (W: number, H: number, more?: Partial<ScreenFacts>): ScreenFacts => {
  return { W, H, safeTop: 0, rightHand: false, backZone: false, ...more }
}

// Fields left out of a row are not checked. On 390 × 844 the stick lies at y = 844 - 112 - 24 =
// 708; the wider bar, centred on it, would start at -12 and is held at 10.
test.each([
  [screenOf(390, 844), { x: 20, y: 708, w: 112 }, { x: 10, y: 708, w: 176 }],
  [screenOf(844, 390), { x: 92, y: 241, w: 96 }, { x: 10, y: 262 }],
  [screenOf(844, 390, { backZone: true }), { x: 104, y: 241 }, { x: 104, y: 262 }],
  [screenOf(800, 480), { x: 89, y: 317, w: 112 }, {}],
  [screenOf(360, 640), { w: 96 }, { w: 120, h: 100 }],
])('stick and handlebar on %j', (screen, stick, bar) => {
  expect(placesOf(screen, UNMOVED)).toMatchObject({ stick, bar })
})

test('the phone takes nearly half of an upright screen', () => {
  // The width decides: 0.46 * 390 / 200 = 0.897. The bottom is 844 - 198 = 646, less a height of
  // 376.7 gives y = 269.
  expect(phoneDefaultBox(screenOf(390, 844))).toEqual({ x: 201, y: 269, w: 179, h: 377, scale: 0.897 })
})

test.each([
  [screenOf(390, 844), -94],
  [screenOf(360, 640, { rightHand: true }), 88],
  [screenOf(844, 390), 0],
])('on %j the rider is seen %f px from the middle, beside his phone', (screen, aside) => {
  // On 390 × 844 the phone leaves 201 px free on the left; 201 - 100 = 101 is 94 short of the
  // middle at 195.
  expect(placesOf(screen, UNMOVED).aside).toBeCloseTo(aside, 0)
  expect(placesOf(screen, { ...UNMOVED, collapsed: true }).aside).toBe(0)
})

test.each([screenOf(360, 640), screenOf(390, 844, { rightHand: true })])(
  'indoors the phone leaves the upper half of the floor free on %j',
  screen => {
    const whole = placesOf(screen, UNMOVED)
    const { phone } = placesOf(screen, { ...UNMOVED, low: true })
    expect(phone.y + phone.h).toBeCloseTo(whole.phone.y + whole.phone.h)
    expect(phone).toMatchObject({ x: whole.phone.x, scale: whole.phone.scale })
    expect(phone.y).toBeGreaterThan(0.38 * screen.H)
    expect(overlaps(phone.toolbar, sidesOf(phone))).toBe(false)
  },
)

const SIZES = [
  [320, 568],
  [360, 640],
  [390, 844],
  [768, 1024],
] as const
const SCREENS = SIZES.flatMap(([w, h]) =>
  [false, true].flatMap(rightHand => [
    screenOf(w, h, { rightHand }),
    screenOf(h, w, { rightHand }),
    screenOf(h, w, { rightHand, backZone: true }),
  ]),
)

test.each(SCREENS)('nothing lies on anything else, wherever it is dragged, on %j', screen => {
  let moved = UNMOVED
  const drags = (['phone', 'left', 'right'] as const).flatMap(what =>
    [false, true].flatMap(resizes => [150, -90].map(way => [what, resizes, { x: way, y: -way }] as const)),
  )
  // Each drag builds on the arrangement before it; the closing null only checks the result of the
  // last one.
  for (const drag of [...drags, null]) {
    const places = placesOf(screen, moved)
    // One pixel off each size lets edges meet without counting as an overlap.
    const boxes = [places.left, places.right, places.phone].map(box => ({ ...box, w: box.w - 1, h: box.h - 1 }))
    expect(boxes.filter(a => boxes.some(b => a !== b && overlaps(a, sidesOf(b))))).toEqual([])
    if (drag) moved = { ...moved, [drag[0]]: draggedRow(places, ...drag) }
  }
})

test.each([null, 7, 'x', [], { x: 0, y: 0 }, { x: 0, y: null, scale: 1 }])('%j in a save is no place', saved => {
  expect(validRow(saved)).toBeNull()
})

test('stick and handlebar have a dead middle, and a limit', () => {
  // 0.56 lies halfway between the dead 0.12 and the full 1, hence 0.5.
  expect([0.12, 0.56, 3].map(x => stickValue(x, 0).x)).toEqual([0, expect.closeTo(0.5), 1])
  expect([18, 46, 90].map(down => -barValue(0, down, 176).y)).toEqual([0, 0.5, 1])
  expect([3, -200].map(right => barValue(right, 0, 176).x)).toEqual([0, -1])
})
