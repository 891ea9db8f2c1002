/*
 * Drives the map while requests for its art packages are aborted or held back, and looks in the
 * renderer's scene for the signs' and shops' pictures. An empty list means that none are drawn
 * yet, and the drive has to go on regardless.
 */
import { driveOff, goHome, pass } from './drive'
import type { GamePage } from './page'
import { expect, test } from './test'

const ART = /(detail|ground|plants|skyline|landmarks|signs|storefronts)\.package/
const SHOPS = /(signs|storefronts)\.package/

/** The heights of the pictures that the street's signs and shops are drawn with. */
const shopPictures = (game: GamePage) =>
  game.read(({ dbg }) => {
    const heights = new Set<number>()
    type Part = { material?: { customProgramCacheKey(): string; map: { image: { height: number } } } }
    dbg.renderer().scene.traverse(({ material }: Part) => {
      if (material?.customProgramCacheKey?.().includes('signage')) heights.add(material.map.image.height)
    })
    return [...heights].sort()
  })

async function driveOn(game: GamePage) {
  await pass(game, 3)
  const now = await game.read(vq => vq.dbg.sim().t)
  // The simulation's own clock must move on by more than 0.3, which a drive that has come to a
  // halt would not manage.
  await game.until((vq, now) => vq.dbg.sim().t > now + 0.3, now)
}

const refused = test.extend({ expectedErrors: [/ERR_FAILED/] })

refused('the map is driven in plain colours when none of its pictures comes', async ({ game }) => {
  await game.page.route(ART, route => route.abort())
  await goHome(game)
  await driveOff(game, 'map')
  await driveOn(game)
  expect(await game.read(vq => vq.dbg.sim().mapTaxi)).toBe(true)
  expect(await shopPictures(game)).toEqual([])
})

test('signs and shops that come in the middle of a drive appear', async ({ game }) => {
  let deliver = () => {}
  const delivered = new Promise<void>(resolve => (deliver = resolve))
  // Requests wait here until `deliver` resolves the promise, so the drive is surely under way
  // before the pictures come.
  await game.page.route(SHOPS, route => delivered.then(() => route.continue()))
  await goHome(game)
  await driveOff(game, 'map')
  await driveOn(game)
  expect(await shopPictures(game)).toEqual([])
  deliver()
  await expect.poll(() => shopPictures(game)).toEqual([1024, 2048])
  await driveOn(game)
})
