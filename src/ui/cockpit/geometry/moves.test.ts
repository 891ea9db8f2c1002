/*
 * Checks the cockpit's geometry by playing whole gestures: a layout is arranged for a screen, a
 * control is dragged or resized in it, and the outcome is measured in pixels. The gestures change
 * the layout in place, so whatever is to be compared has to be read out before the drag. Storing
 * is a separate step: remember writes into a places record, which goes through the repair of a
 * saved game and then into a newly arranged layout. One test repeats this round trip with random
 * screens and drags.
 */
import { expect, test } from 'vitest'
import { clone } from '../../../core/plain-data'
import { rng } from '../../../core/random'
import { repairLayouts } from '../../../shell/save/layouts'
import type { Box, CockpitLayout } from '../layout-record'
import type { Facts } from './arrange'
import { arranged } from './arranged.fixture'
import { around, boxAt, collide, grown } from './boxes'
import { mirrorMoves, speedometerMoves } from './display-moves'
import { editPanelPlace } from './edit-panel'
import type { Movable } from './movable'
import { pedalMoves } from './pedal-moves'
import { pedalObstacles } from './pedals'
import { phoneBox } from './phone'
import { phoneMoves } from './phone-moves'
import { sideMirrors } from './side-mirrors'
import { slide } from './slide'
import type { Places } from './slots'
import { stopPanelPlace } from './stop-panel'
import { placedParts } from './wheel'
import { wheelMoves } from './wheel-moves'

/** A finger's way in steps, from the middle of the screen unless told otherwise. */
function drag(
  layout: CockpitLayout,
  moves: Movable,
  what: 'move' | 'size',
  [dx, dy]: number[],
  [x, y] = [layout.W / 2, layout.H / 2],
) {
  const follow = moves[what](layout, { x, y }, [])
  // Each step gives the finger's position, not an increment. The steps between matter because a
  // slide starts from where the control stands by then: 300 px to the right arrive as 37.5, 75 and
  // so on.
  for (let step = 1; step <= 8; step++) follow({ x: x + (dx * step) / 8, y: y + (dy * step) / 8 })
}

/** As the next start reads it. */
const reread = (places: Places): Places => repairLayouts(clone(places))

/** The default wheel stands at 5, 635 with 197 px; the pedals begin at 212, 692, and the phone at 249, 417. */
test.each([
  ['stops at the pedals', [300, 0], [7, 635]],
  ['slides up along them, and stops at the phone', [300, -250], [44, 385]],
  ['stays in the corner', [-90, 90], [5.5, 642]],
])('a dragged wheel %s', (_, way, corner) => {
  const layout = arranged(390, 844)
  drag(layout, wheelMoves, 'move', way)
  // The wheel keeps 8 px off its neighbours: 7 + 197 = 204 is 8 short of the pedals at 212, and 44
  // + 197 = 241 is 8 short of the phone at 249.
  expect([layout.wu.x, layout.wu.y]).toEqual(corner)
})

test('a control steps aside for what only grazes it, and not for a wall', () => {
  const range = { x0: 0, x1: 300, y0: 0, y1: 300 }
  const past = (obstacle: Box) => slide([0, 100], [200, 100], [[0, 0, 40, 40]], [obstacle], range)
  // The body covers 100 to 140 in height and the obstacle ends at 112, so a detour of 12 px is
  // enough, and the way ends at the wanted height again.
  expect(past([80, 70, 110, 112])).toEqual([200, 100])
  // Here the way round would be 100 px down, which the range would permit. The body stops where
  // its right edge meets the obstacle: 40 + 40 = 80.
  expect(past([80, 0, 110, 200])).toEqual([40, 100])
})

test('a wheel grows until it meets the pedals, and within 3 % it keeps its usual size, which is not stored', () => {
  const layout = arranged(390, 844)
  const places: Places = {}
  drag(layout, wheelMoves, 'size', [3, -3], [160, 680])
  wheelMoves.remember(layout, places)
  expect([layout.wu.s, places.whScale]).toEqual([1, undefined])
  drag(layout, wheelMoves, 'size', [60, -60], [160, 680])
  // Growing must not be bought by shifting the wheel far from its edge.
  expect(layout.wu.x).toBeLessThan(20)
  expect(placedParts(layout.wu).some(part => collide(part, layout.pedalB))).toBe(false)
})

test('the largest wheel of a tablet is as large after a restart', () => {
  const tablet = { scale: 1.6 }
  const layout = arranged(640, 480, tablet)
  const places: Places = {}
  drag(layout, wheelMoves, 'size', [400, -400], [150, 380])
  wheelMoves.remember(layout, places)
  // Without this, the comparison below would also pass for a wheel that never grew.
  expect(places.whScale?.Ll).toBeGreaterThan(1.9)
  // Fails if the repair or the arranging caps the scale lower than the gesture does.
  expect(arranged(640, 480, { ...tablet, places: reread(places) }).wu.s).toBeCloseTo(layout.wu.s)
})

test('on its side the phone can be made half as large again, from its outer corner', () => {
  const layout = arranged(844, 390)
  const [, , right, bottom] = phoneBox(layout.ph)
  drag(layout, phoneMoves, 'size', [-45, -80])
  expect(layout.ph.s).toBeGreaterThan(1.5 * 0.85)
  // The phone's corner is rounded to whole pixels while its size is not, so the far corner may be
  // off by half a pixel each way, about 0.71 in all.
  expect(Math.hypot(phoneBox(layout.ph)[2] - right, phoneBox(layout.ph)[3] - bottom)).toBeLessThan(1)
})

test('a place is kept for its orientation and side, that of the speedometer also for the bus, and a layout writes none', () => {
  const places: Places = {}
  const layout = arranged(390, 844)
  drag(layout, speedometerMoves, 'move', [-150, 200])
  speedometerMoves.remember(layout, places)
  const before = JSON.stringify(places)
  // Compares with a layout of the same facts but without places, so that only the stored place can
  // make a difference.
  const isMoved = (W: number, H: number, facts: Partial<Facts>) =>
    arranged(W, H, { ...facts, places }).spB.join() !== arranged(W, H, facts).spB.join()
  expect(isMoved(390, 844, { career: 'freight' })).toBe(true)
  expect([
    isMoved(390, 844, { career: 'bus' }),
    isMoved(390, 844, { wheelLeft: false }),
    isMoved(844, 390, {}),
  ]).toEqual([false, false, false])
  expect(JSON.stringify(places)).toBe(before)
})

test('a dragged mirror takes its glass along, and comes back there', () => {
  const layout = arranged(390, 844)
  const places: Places = {}
  layout.sm = sideMirrors(layout, { on: true, big: false, saved: {} })
  const [glass] = layout.sm.glass
  drag(layout, mirrorMoves('l'), 'move', [40, -60])
  // This relies on the drag putting a new glass object into the layout: if the old one were
  // changed in place, both differences would be 0.
  expect([layout.sm.glass[0].x - glass.x, layout.sm.glass[0].y - glass.y]).toEqual([40, -60])
  drag(layout, mirrorMoves('l'), 'size', [30, -30], [120, 260])
  mirrorMoves('l').remember(layout, places)
  const { rects } = sideMirrors(layout, { on: true, big: false, saved: { l: reread(places).sideMirrorPos?.['P:l'] } })
  expect(rects[0]).toEqual(layout.sm.rects[0])
})

test('whatever is dragged on whatever screen stays on it, covers no other control, and is found again', () => {
  // The fixed seed makes a failing round repeatable. An additional draw anywhere below changes all
  // screens and drags after it.
  const chance = rng(33)
  const between = (from: number, to: number) => Math.round(from + chance() * (to - from))
  const oneOf = <T>(...choices: T[]): T => choices[Math.floor(chance() * choices.length)]
  const controls = { wheelMoves, pedalMoves, phoneMoves, speedometerMoves }
  // Pedals count without their margin, and the free part of the cruise row is left out, since
  // wheel and phone may stand there.
  const pressed = ({ wu, pedals, ph }: CockpitLayout) => [placedParts(wu), pedalObstacles(pedals, 0, 0), [phoneBox(ph)]]
  // Each group is compared only with those after it, so parts of one control may overlap each
  // other.
  const overlap = (groups: Box[][]) =>
    groups.some((group, i) =>
      groups
        .slice(i + 1)
        .flat()
        .some(other => group.some(box => collide(box, other))),
    )

  for (let round = 0; round < 150; round++) {
    const [short, long] = [between(360, 640), between(740, 940)]
    const [W, H] = oneOf([short, long], [long, short])
    const facts: Partial<Facts> = {
      scale: short > 480 ? oneOf(1, 1.2, 1.6) : 1,
      device: oneOf({ t: 0, r: 0, b: 0, l: 0 }, W > H ? { t: 0, r: 47, b: 21, l: 47 } : { t: 47, r: 0, b: 34, l: 0 }),
      wheelLeft: oneOf(true, false),
      career: oneOf('taxi', 'bus', 'freight', 'trip'),
      cruiseWidth: oneOf(null, 150),
    }
    let places: Places = {}
    let layout = arranged(W, H, facts)
    for (let gesture = 0; gesture < 6; gesture++) {
      const [name, moves] = oneOf(...Object.entries(controls))
      const what = oneOf<'move' | 'size'>('move', 'size')
      // Has to be asked before the drag. Where controls already overlap, the gesture isn't
      // expected to untangle them.
      const hadRoom = !overlap(pressed(layout))
      const way = [between(-W / 2, W / 2), between(-H / 2, H / 2)]
      const began = moves.place(layout).join()
      drag(layout, moves, what, way)
      if (moves.place(layout).join() === began) continue
      // Comes before the measuring, because remembering can still move things: the phone makes way
      // for wheel and pedals there.
      moves.remember(layout, places)
      places = reread(places)
      const told = `round ${round}: ${name} ${what} by ${way} on ${W} × ${H}`

      const [left, top, right, bottom] = around([...pressed(layout).flat(), layout.spB])
      expect(Math.min(left, top, W - right, H - bottom), told).toBeGreaterThanOrEqual(0)
      if (hadRoom) expect(overlap(pressed(layout)), told).toBe(false)

      const placed = moves.place(layout)
      layout = arranged(W, H, { ...facts, places })
      // The third value is a scale, weighted so that one limit serves for all: 1 px for the
      // corner, 0.01 for the scale.
      const off = moves.place(layout).map((value, i) => Math.abs(value - placed[i]) * (i === 2 ? 100 : 1))
      if (hadRoom) expect(Math.max(...off), told).toBeLessThanOrEqual(1)
    }
  }
})

test.each([
  [320, 568],
  [568, 320],
  [390, 844],
  [844, 390],
])('at %i × %i the panels of the wheel and of a bus stop cover no control of theirs', (W, H) => {
  for (const wheelLeft of [true, false]) {
    const layout = arranged(W, H, { wheelLeft, career: 'bus' })
    const assembly = grown(around(placedParts(layout.wu)), 10)
    // The panel's height depends on its width as with wrapping text: 300 px wide makes it 150
    // tall, 225 px wide makes it 200.
    const panel = editPanelPlace(layout, [[assembly], []], width => 45_000 / width)
    expect(collide(boxAt(panel.x, panel.y, panel.w, panel.h), assembly)).toBe(false)
    expect(Math.min(panel.x, panel.y, W - panel.x - panel.w, H - panel.y - panel.h)).toBeGreaterThan(0)

    const { x, y, w, h, fits } = stopPanelPlace(layout, 130)
    // Collects the covered boxes instead of a mere yes or no, so that a failure shows which ones
    // they are.
    const covered = [...placedParts(layout.wu), layout.pedalB, layout.spB].filter(box =>
      collide(box, boxAt(x, y, w, h)),
    )
    expect([fits, covered]).toEqual([true, []])
  }
})

test.each([
  [360, 640],
  [667, 375],
  [844, 390],
])('at %i × %i the panel of a bus stop leaves the whole phone and its handles in sight', (W, H) => {
  const layout = arranged(W, H, { career: 'bus' })
  const { x, y, w, h } = stopPanelPlace(layout, 130)
  const { ph, phHandlesB } = layout
  // The handles reach beyond the phone's own box, so they are checked separately.
  for (const box of [boxAt(ph.x, ph.y, ph.vw, ph.vh), phHandlesB]) {
    expect(collide(boxAt(x, y, w, h), box)).toBe(false)
  }
})
