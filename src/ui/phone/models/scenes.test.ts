/*
 * Checks the projections behind three small drawings: a bus platform, a truck being loaded and a
 * shop. Each test hands plain data to one function and compares the scene or card that comes back,
 * without a running drive. The first two functions also get senseless input and have to settle it
 * into something that can be drawn.
 */
import { describe, expect, test } from 'vitest'
import { type PassengerFlow, passengerFlowScene } from './bus-platform'
import { loadingScene } from './loading-scene'
import { projectStoreCard } from './store-card'

/**
 * In the middle of boarding: of seven people two are in, and the third is half done. Tests spread
 * this and override single fields.
 */
const flow: PassengerFlow = {
  ...{ phase: 'boarding', profile: 'community', alightTotal: 2, boardTotal: 7, alightCursor: 0, boardCursor: 2.5 },
}

describe('the platform of a bus', () => {
  test('lets a queue walk in, and shows how many more there are', () => {
    const { people, more } = passengerFlowScene(flow)
    // Cursor 2.5 leaves out 0 and 1. Of the remaining five, three are drawn 56 units apart, and
    // the other two are counted in more.
    expect(people.map(({ id, x }) => [id, x])).toEqual([
      ['board:2', 165],
      ['board:3', 109],
      ['board:4', 53],
    ])
    expect(more).toBe(2)
  })

  test('stands still for who wants it so', () => {
    const { people, open } = passengerFlowScene({ ...flow, phase: 'alighting', alightCursor: 0.5 }, true)
    expect(people.at(-1)).toMatchObject({ id: 'alight:0', x: 174, pose: 0 })
    expect(open).toBe(1)
    // Standing still, the doors are not drawn half open: 0.4 becomes 0.
    expect(passengerFlowScene({ ...flow, phase: 'doorsClosing', openFraction: 0.4 }, true)).toMatchObject({
      open: 0,
      people: [],
    })
  })

  test('takes senseless numbers for none', () => {
    const scene = passengerFlowScene({ ...flow, boardTotal: Number.NaN, boardCursor: Number.POSITIVE_INFINITY })
    expect(scene).toMatchObject({ people: [], more: 0, total: 0 })
  })
})

describe('a truck', () => {
  test('is loaded from the front to the rear', () => {
    const { pallets, forklift, done } = loadingScene({ loading: true, progress: 50 })
    expect(pallets.map(({ x, shown }) => [Math.round(x * 100) / 100, shown])).toEqual([
      [2.55, true],
      [3.75, true],
      [9.5, false],
    ])
    expect(forklift).toBeCloseTo(6.6, 1)
    expect(done).toBe(false)
  })

  test('is empty in the end, whatever it was', () => {
    // The unknown names fall back to a box truck and boxes, and 9 units are cut to 3.
    const scene = loadingScene({ vehicle: 'unknown', cargo: 'cats', units: 9, loading: false, progress: 140 })
    expect(scene).toMatchObject({ truck: { cell: 'truck_box' }, cargo: 'cargo_boxes', units: 3, fork: 0, done: true })
    expect(scene.pallets.some(({ shown }) => shown)).toBe(false)
  })
})

test('a shop sells nothing to who has not parked, and names things shortly', () => {
  const items = [{ id: 'coffee', name: '和乘客一起喝了咖啡', priceLabel: '¥18.0', effect: '乘客舒适 +8' }]
  const card = projectStoreCard({ storeView: () => ({ title: '便利店', ready: false, fatigue: 69.6, items }) })
  expect(card).toMatchObject({ fatigue: 70, fatigueTone: 'warn', statusLabel: '停到便利店门口' })
  expect(card?.items[0]).toMatchObject({ name: '咖啡', effect: '舒适+8', action: null, why: '停到便利店门口' })
})
