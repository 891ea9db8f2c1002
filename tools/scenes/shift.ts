/*
 * Opens the delivery rider and plays a shift up to a named moment, through the helpers that fetch
 * meals, call lifts and pass time. The order of these steps is that of a real errand: the rider is
 * opened first, and a floor is chosen only after the lift has been called. Nearly all scenes are
 * wrapped so that the page gets 1.5 s to settle at the end.
 */
import { pressAction } from '../../e2e/apps'
import type { GamePage } from '../../e2e/page'
import { arrive, BY_LIFT, callLift, endShift, fetchMeal, openRider, passShift, slide } from '../../e2e/rider'

/** Leaves the page time for some pictures, and for what fades in. */
const settled = ({ page }: GamePage) => page.waitForTimeout(1500)

/**
 * Takes the rider back to the start of the map with the meal he has, then rides for 8 s.
 */
async function underWay(game: GamePage) {
  await game.read(({ deliveryPreview: shift }) => {
    const { start } = shift.map
    // The start is copied into the rider and his bike separately, so that both stand at one spot
    // and remain the objects they were.
    for (const pose of [shift.ride, shift.ride.bike]) Object.assign(pose, start)
    // The old route began elsewhere, so it is dropped before time goes on.
    shift.guide.route = null
    shift.stage.picture.cut()
  })
  await passShift(game, 8)
}

/**
 * Wraps a scene so that its promise resolves only after the pause; if the scene fails, the pause
 * is skipped and the failure passed on.
 */
const then = (scene: (game: GamePage) => Promise<unknown>) => (game: GamePage) => scene(game).then(() => settled(game))

export const shiftScenes = {
  'shift-choice': then(game => openRider(game, {}, { deliveryRideSet: false })),
  'shift-offer': then(async game => {
    await openRider(game)
    await passShift(game, 15)
  }),
  'shift-night': then(async game => {
    await openRider(game, { period: 'night', view: 'chase', control: 'simple', hand: 'right' })
    await fetchMeal(game, { type: 'soup' })
    await underWay(game)
  }),
  'shift-lift': then(async game => {
    await openRider(game)
    await fetchMeal(game, BY_LIFT)
    await callLift(game)
  }),
  'shift-lobby': then(async game => {
    // The longest banner has to fit on the narrowest phone; lying, it has room.
    const { width, height } = game.page.viewportSize()!
    // Only an upright page is narrowed, and before the rider opens, so that he is laid out at this
    // size from the start.
    if (width < height) await game.page.setViewportSize({ width: 360, height: 640 })
    await openRider(game)
    await fetchMeal(game, BY_LIFT)
    await callLift(game)
    await pressAction(game, 'floor:cancel')
    await pressAction(game, 'phone-collapse')
    await game.read(vq => vq.deliveryPreview.flash('保安：车停门口，走进去送', 'ban', 30))
  }),
  'shift-corridor': then(async game => {
    await openRider(game)
    await fetchMeal(game, BY_LIFT)
    await callLift(game)
    await pressAction(game, 'floor:6')
    await passShift(game, 3.5)
  }),
  'shift-verdict': then(async game => {
    await openRider(game)
    await fetchMeal(game)
    await underWay(game)
    await game.read(({ deliveryPreview: shift }) => {
      const { x, z, yaw } = shift.ride
      // The car stands 2.5 m behind the rider along his heading: with yaw 0, x stays and z is 2.5
      // less.
      const car = { x: x - 2.5 * Math.sin(yaw), z: z - 2.5 * Math.cos(yaw), yaw, v: 8, length: 4.5, type: 'taxi' }
      shift.ride.impact(8, 'traffic:0', true, { rider: { x, z, yaw, v: 0 }, car })
    })
    await game.page.waitForSelector('.verdict-end')
  }),
  /** For the cards that are shared: where he stands, and from within a building. */
  async 'shift-photo'(game: GamePage) {
    const takePhoto = (top: number) =>
      game.read(({ deliveryPreview: shift }, top) => {
        // The photo is added to the page itself at a fixed height; the second goes to 190, so both
        // are in one picture.
        const photo = document.body.appendChild(shift.stage.picture.photo())
        photo.style.cssText = `position: fixed; left: 0; top: ${top}px; width: 390px`
      }, top)
    await openRider(game)
    await takePhoto(0)
    await fetchMeal(game, BY_LIFT)
    await callLift(game)
    await takePhoto(190)
  },
  'shift-pause': then(async game => {
    await openRider(game)
    await game.press('#delivery-btn-pause')
  }),
  'shift-adjust': then(async game => {
    await openRider(game)
    await game.press('#delivery-btn-pause')
    await pressAction(game, 'adjust')
  }),
  'shift-receipt': then(async game => {
    await openRider(game)
    await fetchMeal(game)
    await arrive(game)
    await slide(game)
    // Either a new errand or a finished delivery counts as handed over; only then does the shift
    // run on and end.
    await game.until(vq => vq.deliveryPreview.errand || vq.deliveryPreview.run.delivered)
    await passShift(game, 60)
    await endShift(game)
  }),
}
