/*
 * Gathers the scenes of the topic modules into one record by name and adds those of an ordinary
 * drive. Each scene takes a page, plays it to its moment and resolves when the picture can be
 * taken. The drives here share cruise, which starts a shift, sets its hour and weather and goes
 * some way, and draw, which then lets the street fill up. Names must differ between the modules,
 * since a later entry replaces an earlier one of the same name.
 */
import { crash, driveOff, goHome, pass, ride } from '../e2e/drive'
import type { GamePage } from '../e2e/page'
import { appScenes } from './scenes/apps'
import { busScenes } from './scenes/bus'
import { districtScenes } from './scenes/district'
import { familyScenes } from './scenes/family'
import { freightScenes } from './scenes/freight'
import { highwayScenes } from './scenes/highway'
import { junctionScenes } from './scenes/junction'
import { layoutScenes } from './scenes/layout'
import { mapNavigationScenes } from './scenes/map-navigation'
import { mapTaxiScenes } from './scenes/map-taxi'
import { regularScenes } from './scenes/regulars'
import { shiftScenes } from './scenes/shift'
import { streetLifeScenes } from './scenes/street-life'
import { tripScenes } from './scenes/trip'

/** What `npm run shot -- NAME` can show: each brings a freshly opened browser page to the moment of the picture. */
export const scenes: Record<string, (game: GamePage) => Promise<unknown>> = {
  home: goHome,
  ...layoutScenes,
  ...junctionScenes,
  ...streetLifeScenes,
  ...highwayScenes,
  ...familyScenes,
  ...districtScenes,
  ...shiftScenes,
  ...busScenes,
  ...appScenes,
  ...mapNavigationScenes,
  ...freightScenes,
  ...mapTaxiScenes,
  ...regularScenes,
  ...tripScenes,
  // Clock times are minutes of the day: 8.5 * 60 is 510, or half past eight. A rain from 0 to 1440
  // covers the whole day.
  drive: game => cruise(game, 8.5 * 60),
  'drive-night': game => cruise(game, 22 * 60),
  'drive-rain': game => cruise(game, 15 * 60, { a: 0, b: 1440 }),
  'drive-snow': game => cruise(game, 9 * 60, { a: 0, b: 1440, kind: 'snow' }),
  async 'drive-king'(game) {
    await cruise(game, 11 * 60)
    await game.read(vq => void vq.dbg.sim().startKing())
    await pass(game, 3)
    await draw(game)
  },
  async 'drive-verdict'(game) {
    await cruise(game, 11 * 60)
    await crash(game)
    await game.page.waitForSelector('.verdict-end')
  },
  async 'drive-question'(game) {
    await cruise(game, 11 * 60)
    await ride(game)
    // Changes the running order in place, so the ride must have begun. The scene is ready once the
    // first answer can be pressed.
    await game.read(({ dbg }) => {
      const { order } = dbg.sim()
      Object.assign(order, { qMax: 1, qT: 0, songPlanned: false, comfort: 72 })
    })
    await game.page.waitForSelector('[data-act="chat:0"]')
  },
}

/** Some way down the street, at a game minute and in a weather. */
async function cruise(game: GamePage, clock: number, rain: unknown = null) {
  await goHome(game)
  await driveOff(game)
  await game.read(
    (vq, [clock, rain]) => {
      // The shift exists only after driving off. Its end moves along to 600 minutes after the
      // clock, so a late hour such as 1320 doesn't fall behind it.
      Object.assign(vq.dbg.sim().shift, { clock, end: clock + 600, rain })
    },
    [clock, rain] as const,
  )
  await pass(game, 12)
  await draw(game)
}

/** Leaves the page time for some pictures: the street comes piece by piece. */
async function draw(game: GamePage) {
  const now = await game.read(vq => vq.dbg.sim().t)
  await game.until((vq, now) => vq.dbg.sim().t > now + 1, now)
}
