// The ways through a rider's shift that page tests and pictures take.
import type { DeliveryOffer } from '../src/delivery/orders/offers'
import type { DeliveryProfile } from '../src/delivery/record'
import { newRider, someOffer } from '../src/delivery/rider.fixture'
import { pressAction } from './apps'
import { slideAlong } from './fingers'
import type { GamePage } from './page'
import { openWith } from './saves'

/** A rider with the App, on his screen, which lies as the browser does. */
export async function openRider(
  game: GamePage,
  profile: Partial<DeliveryProfile> = {},
  career: object = {},
  more = '',
) {
  const save = newRider(profile, 2)
  Object.assign(save.career, { homeApp: 'delivery', deliveryRideSet: true })
  await openWith(game, save, `?debug&delivery-sample${more}`, career)
  await game.page.waitForSelector('.rider-hud')
  await game.until(() => !document.getElementById('boot-splash'))
}

/** Lets seconds of the shift pass without drawing them. */
export const passShift = (game: GamePage, seconds: number) =>
  game.read(async ({ deliveryPreview: shift }, seconds) => {
    const { picture } = shift.stage
    const { draw } = picture
    picture.draw = () => {}
    for (let frame = 0; frame < seconds * 20; frame++) {
      shift.frame(0.05)
      while (shift.stage.transaction()?.busy) await new Promise(written => setTimeout(written, 5))
    }
    picture.draw = draw
    shift.paint()
  }, seconds)

/** They are the only ones on the phone, and stay. */
export const offerMeals = (game: GamePage, meals: Partial<DeliveryOffer>[]) =>
  game.read(
    ({ deliveryPreview: shift }, offers) => {
      for (const offer of offers) offer.expiresAt = shift.time + 40
      shift.pool = { offers, nextAt: shift.time + 600 }
      shift.paint()
    },
    meals.map(fields => someOffer({ promiseSeconds: 300, ...fields })),
  )

/** Puts rider and bike before the door that he is led to. Nobody rings there: a slide would take the new order. */
export async function arrive(game: GamePage) {
  await game.read(({ deliveryPreview: shift }) => {
    shift.pool = { offers: [], nextAt: shift.time + 600 }
    const { x, z } = shift.nav.poi(shift.guide.poiId)
    const { yaw } = shift.ride
    Object.assign(shift.ride, { x, z, v: 0 })
    Object.assign(shift.ride.bike, { x, z, yaw })
  })
  await passShift(game, 0.2)
}

/** Puts him where he is led to in the building. */
export async function walkInside(game: GamePage) {
  await game.read(({ deliveryPreview: { inside } }) => {
    const { done, layout, walker, zone } = inside
    const { x, z } = done ? (zone === 'lobby' ? layout.porch : layout.exit) : layout.goal(zone)
    Object.assign(walker, { x, z })
  })
  await passShift(game, 0.1)
}

export const slide = (game: GamePage) => slideAlong(game, '#dph-slide:not(.blocked, .done)')

/** A door may be blocked for a while, and he goes to it and back by himself: who leaves early leaves him on foot. */
const errandDone = (game: GamePage) => game.until(vq => !vq.deliveryPreview.errand && !vq.deliveryPreview.handling)

/** He takes an order and has it in his box. */
export async function fetchMeal(game: GamePage, offer: Partial<DeliveryOffer> = {}) {
  await offerMeals(game, [offer])
  await slide(game)
  await game.until(vq => vq.deliveryPreview.guide)
  await arrive(game)
  await slide(game)
  await game.until(vq => vq.deliveryPreview.run.orders[0].stage === 'picked' || vq.deliveryPreview.errand)
  await passShift(game, 3)
  await errandDone(game)
}

/** He leaves the meal at a front door, and is paid. */
export async function deliverMeal(game: GamePage) {
  await arrive(game)
  await slide(game)
  await passShift(game, 5)
  await game.until(vq => vq.deliveryPreview.run.delivered)
  await errandDone(game)
}

export const BY_LIFT = { kind: 'up', floor: 6, room: 602, lift: 'elevator', note: 2 } as const

export async function callLift(game: GamePage) {
  await arrive(game)
  await pressAction(game, 'enter')
  await passShift(game, 2)
  await walkInside(game)
  await pressAction(game, 'lift-call')
  await game.page.waitForSelector('.lift-keys')
}

export async function endShift(game: GamePage) {
  await game.press('#delivery-btn-pause')
  await pressAction(game, 'end')
  await game.page.waitForSelector('.rider-receipt')
}
