/*
 * Lays out the cockpit for a range of screens and checks the boxes that result, given as left,
 * top, right and bottom. The tests over the table of screens check rules that have to hold
 * everywhere: controls stay inside the page and off each other. The others pin exact numbers or
 * compare two layouts, so a deliberate change of the geometry needs the pinned numbers changed
 * with it. The last one calls a function that alters its layout in place, where the order of calls
 * matters.
 */
import { expect, test } from 'vitest'
import type { Box, Insets } from '../layout-record'
import type { Facts } from './arrange'
import { arranged } from './arranged.fixture'
import { collide } from './boxes'
import { phoneBox } from './phone'
import { sideMirrors } from './side-mirrors'
import { fitKingRow } from './speedometer'
import { placedParts } from './wheel'

const NOTCH: Insets = { t: 47, r: 0, b: 34, l: 0 }

/**
 * Name, page width, page height, and the facts that differ from the fixture's defaults. In the
 * rows turned by the page, the size is that of the turned page while the insets stay those of the
 * device: 844 × 390 goes with the upright notch.
 */
const screens: [string, number, number, Partial<Facts>][] = [
  ['a phone upright', 390, 844, {}],
  ['a phone on its side', 844, 390, {}],
  ['a phone with a notch', 393, 852, { device: NOTCH, safeTop: 47 }],
  ['that phone on its side', 852, 393, { device: { t: 0, r: 47, b: 21, l: 47 } }],
  ['turned by the page', 844, 390, { rotation: 1, device: NOTCH }],
  ['turned back by the page', 390, 844, { rotation: -1, device: { t: 0, r: 47, b: 21, l: 47 } }],
  ['a tablet', 640, 853, { scale: 1.2 }],
  ['a tablet on its side', 853, 640, { scale: 1.2 }],
  ['a bus', 390, 844, { career: 'bus' }],
  ['a bus on its side', 844, 390, { career: 'bus' }],
  ['cruise control', 390, 844, { cruiseWidth: 150 }],
  ['a convertible on its side', 844, 390, { convertible: true }],
]

test.each(screens)('on %s all controls are on the screen and none covers another', (_, W, H, facts) => {
  for (const wheelLeft of [true, false]) {
    const layout = arranged(W, H, { ...facts, wheelLeft })
    const { gasB, brakeB, gearB, busDoorB, ph, setB, wu } = layout
    const boxes = { gasB, brakeB, gearB, busDoorB, setB, phone: phoneBox(ph) }
    const controls = [
      ...Object.entries(boxes).flatMap(([name, box]) => (box ? [{ name, box }] : [])),
      ...placedParts(wu).map((box, i) => ({ name: ['wheel', 'signal', 'wiper', 'lamp'][i], box })),
    ]
    // Half a pixel of tolerance allows for fractional edges. The soft checks let a run report each
    // misplaced control for both wheel sides.
    for (const { name, box } of controls) {
      const inside = box[0] >= -0.5 && box[1] >= -0.5 && box[2] <= W + 0.5 && box[3] <= H + 0.5
      expect.soft(inside, `${name} ${box} inside, wheel ${wheelLeft ? 'left' : 'right'}`).toBe(true)
    }
    // The parts of the wheel assembly share its column.
    const met = controls.flatMap((a, i) =>
      controls.slice(i + 1).flatMap(b => (collide(a.box, b.box) ? [`${a.name} ${b.name}`] : [])),
    )
    // Exact equality works both ways: another overlapping pair fails, and so does a signal that no
    // longer meets the wiper. On 390 × 844 the two share 15 px, from 103.5 to 118.5.
    expect.soft(met, `wheel ${wheelLeft ? 'left' : 'right'}`).toEqual(['signal wiper'])
  }
})

test.each(screens)('on %s the side mirrors stand at one height, off what the hands press', (_, W, H, facts) => {
  const layout = arranged(W, H, facts)
  const { rects, l, r } = sideMirrors(layout, { on: true, big: facts.career === 'bus', saved: {} })
  expect([l.y, l.s]).toEqual([r.y, r.s])
  // The pedals count as one box here, gaps included.
  const pressed = [...placedParts(layout.wu), layout.pedalB, phoneBox(layout.ph)]
  for (const { x, y, w, h } of rects) expect(pressed.some(box => collide(box, [x, y, x + w, y + h]))).toBe(false)
})

test('a side mirror stays where the player put it, and the other one makes way', () => {
  const layout = arranged(390, 844)
  const free = sideMirrors(layout, { on: true, big: false, saved: {} }).rects[1]
  // A saved place is the mirror's centre as fractions of the page, followed by its scale. The left
  // mirror is thus put where the right one would stand by default.
  const middle = [(free.x + free.w / 2) / 390, (free.y + free.h / 2) / 844] as const
  const { rects } = sideMirrors(layout, { on: true, big: false, saved: { l: [...middle, 0.75] } })
  const [left, right] = rects.map(({ x, y, w, h }): [number, number, number, number] => [x, y, x + w, y + h])
  // As the centre is what was saved, equal left edges also mean equal widths.
  expect(left![0]).toBe(free.x)
  expect(collide(left!, right!)).toBe(false)
  expect(sideMirrors(layout, { on: false, big: false, saved: {} }).rects).toEqual([])
})

test('the wheel stands on the line of the pedals, with the phone above them', () => {
  const { wu, pedalB, phD, f, hz, mirrorY } = arranged(390, 844)
  expect(placedParts(wu)).toEqual([
    [5, 635, 202, 832],
    [4.5, 565, 118.5, 625],
    [103.5, 565, 205.5, 625],
    [18.5, 525, 60.5, 559],
  ])
  // Pedals and wheel both end at 832, 12 px above the bottom of the page. The phone ends at 682,
  // 10 px above the pedals.
  expect(pedalB).toEqual([212, 692, 380, 832])
  expect(phD.map(Math.round)).toEqual([249, 417, 382, 682])
  expect([hz, f, mirrorY]).toEqual([338, 312, 109])
})

test('controls keep their phone size on a tablet, whose page is scaled', () => {
  const phone = arranged(640, 853)
  const tablet = arranged(640, 853, { scale: 1.25 })
  // Page pixels times the scale give the size seen. With 0 digits, toBeCloseTo accepts a
  // difference below 0.5.
  expect(tablet.ws * 1.25).toBeCloseTo(phone.ws, 0)
  expect((tablet.gasB[2] - tablet.gasB[0]) * 1.25).toBeCloseTo(phone.gasB[2] - phone.gasB[0], 0)
})

test('on its side the status bar of a bus lies on neither mirror nor speedometer', () => {
  // Sizes as measured on the drawn elements, handed to the fixture in place of its own.
  const asDrawn = { spW: 177, spH: 82, spHE: 82, kW: 110, kH: 34 }
  for (const [W, H] of [
    [667, 375],
    [740, 360],
    [844, 390],
  ] as const) {
    for (const wheelLeft of [true, false]) {
      const layout = arranged(W, H, { career: 'bus', busKing: true, wheelLeft }, asDrawn)
      const { kingB, spDefaultB, mirrorX: x, mirrorTop: y, mirrorW, mirrorH } = layout
      const others: Box[] = [spDefaultB, [x, y, x + mirrorW, y + mirrorH]]
      const covered = others.some(box => collide(kingB, box))
      expect.soft(covered, `${W} × ${H}, wheel ${wheelLeft ? 'left' : 'right'}`).toBe(false)
    }
  }
})

test('a clock that grows into the status bar sends it down a row, and the speedometer once with it', () => {
  const layout = arranged(390, 844)
  const { kingB, speedometer } = layout
  // Copied as numbers beforehand, because the calls below move the speedometer within the same
  // layout.
  const [top, y] = [kingB[1], speedometer.y]
  // The second argument is how far right the clock reaches. Ending 20 px before the status bar it
  // changes nothing, and false says so; touching its left edge is enough to send the bar down.
  expect(fitKingRow(layout, layout.kingRow!.left - 20)).toBe(false)
  expect(fitKingRow(layout, layout.kingRow!.left)).toBe(true)
  const down = layout.kingB[1] - top
  expect(down).toBeGreaterThan(20)
  // The same width again must not move anything: a repeated call would otherwise push the
  // speedometer further each time.
  expect(fitKingRow(layout, layout.kingRow!.left)).toBe(false)
  expect(speedometer.y).toBe(y + down)
  // A clock that needs no room brings both back to exactly where they began.
  fitKingRow(layout, 0)
  expect([layout.kingB[1], speedometer.y]).toEqual([top, y])
})
