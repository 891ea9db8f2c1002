/*
 * Checks what `finish(false)` does to a stored bonus: it stays stored if the shift closes and
 * becomes active if the rider goes on. The visit is a stub, so the test picks the outcome.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { testGame } from '../../shell/test-game.fixture'
import { accept } from '../orders/orders'
import { atShop, newRider, someOffer } from '../rider.fixture'
import { createDelivery } from './part'

/**
 * The stub reads this at each `closeShift` call, so the test can change the answer between two
 * calls.
 */
let closes = false
vi.mock('./visit', () => ({
  openVisit: () => ({ shift: { pause() {}, snapshot() {}, paint() {}, flash() {}, closeShift: async () => closes } }),
}))

beforeEach(() => void vi.stubGlobal('document', { getElementById: () => null }))
afterEach(() => vi.unstubAllGlobals())

test('who is asked at home whether to end his shift, and rides on, has the blessing that waited for it', async () => {
  const { game } = testGame()
  await game.loading.load()
  const save = newRider()
  const offer = someOffer()
  accept(save, offer, 0, atShop(offer))
  save.career.adBuff = { day: 0, views: {}, stored: { income: 1 } }
  game.data = save
  game.delivery = createDelivery(game)

  closes = true
  game.delivery.finish(false)
  await Promise.resolve()
  expect(save.career.adBuff.stored, 'a shift that ends uses up none').toEqual({ income: 1 })

  // Now the shift stays open, and the same call must move `income` from `stored` to `active`.
  closes = false
  game.delivery.finish(false)
  await vi.waitFor(() => expect(save.shift!.adBuff).toMatchObject({ active: { income: {} } }))
  expect(save.career.adBuff.stored).toEqual({})
})
