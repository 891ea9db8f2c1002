/*
 * Leads a guided taxi by way of a charging station: a city is set as the goal, a station takes its
 * place, and cancelling that must bring the city back.
 */
import { driveOff, goHome } from './drive'
import { guideOnMap } from './guided-drive'
import { expect, test } from './test'

test('a route on the map leads to a station and on', async ({ game }) => {
  await goHome(game)
  await driveOff(game)
  await guideOnMap(game, { node: 'lc-r4c4', leg: 1, s: 60 })
  await game.read(vq => {
    vq.dbg.sim().energy.level = 0.2
    vq.dbg.sim().navTo('city:haizhou', { avoid: ['corridor'] })
  })
  await game.press('#ph-card [data-act="energy:nearby"]')
  expect(await game.text('#ph-card')).toContain('霞海驿站')
  await game.press('#ph-card [data-act="energy:nav:map:lc-st1-"]')
  await game.until(vq => vq.dbg.sim().nav.dest.kind === 'station')
  await game.press('[data-act="nav:map"]')
  await game.until(vq => vq.dbg.sim().navMapView() === 'city')
  await game.press('#ph-card [data-act="energy:nav-cancel"]')
  // The `?.` lets the wait outlast a moment without a goal.
  await game.until(vq => vq.dbg.sim().nav?.dest.id === 'city:haizhou')
})
