// What a page opened with `?debug` lays open, for the console and for page tests.

import { covers } from '../../ui/cockpit/geometry/slide'
import { placedParts, wheelObstacles } from '../../ui/cockpit/geometry/wheel'
import { cockpitLayout as layout } from '../../ui/cockpit/layout-record'
import type { Game } from '../game'
import { parseSave } from '../save/parse'

/**
 * Computed from the shared layout record at each call, so call it again after the layout has
 * changed. ok is the reverse of covers: true when the wheel's parts, tried at 0, 0, meet none of
 * the obstacles.
 */
function wheel() {
  const { wu, ins, W, H, tstMax, slots } = layout
  const parts = placedParts(wu)
  return { U: wu, parts, ok: !covers(0, 0, parts, wheelObstacles(layout)), ins, W, H, tstMax, key: slots.wheel }
}

/**
 * Several methods are handed over without their object, so they must work without `this`. They are
 * also picked once, when the hooks are made: a method replaced on the game later is not seen here.
 */
const driveHooks = (game: Game) => ({
  phone: game.cockpit.updatePhone,
  phFit: game.cockpit.phFit,
  end: game.shifts.endShift,
  qualityTick: game.quality.tick,
  charm: game.cockpit.setCharm,
  keeps: game.cockpit.renderKeeps,
  moneyParts: game.cockpit.flyingMoney,
  fam: () => game.family.forceMessages(true),
  famOff: () => game.family.forceMessages(false),
  lay: () => layout,
  wheel,
  // The outer function is called anew for each look, so shown and rects are those of that moment.
  sideMirrors: () => ({
    sm: layout.sm,
    shown: layout.sm.on,
    rects: layout.sm.rects,
    render: game.renderer.sideMirrors,
  }),
})

function homeHooks(game: Game) {
  /** A hook into a part of the game fetches it first. */
  const within =
    <Values extends unknown[]>(part: string, hook: (...values: Values) => unknown) =>
    async (...values: Values) => {
      // Stops with the part's name, since the optional calls in the hooks would otherwise do
      // nothing without a word.
      if (!(await game.mainParts.load(part))) throw new Error(`Not loaded: ${part}`)
      return hook(...values)
    }
  // Hooks that use game.bus, game.trip or the family's functions look them up inside their own
  // function, after the load, because these may still be unset when the table is built.
  return {
    garage: game.home.render,
    garageAct: within('garage', game.home.act),
    // Builds the action string that home.act takes: careerSwitch('bus') sends "career:bus".
    careerSwitch: (career: string) => game.home.act(`career:${career}`),
    careerBusiness: (career: string) => game.home.act(`business:${career}`),
    busDepot: within('bus', () => game.bus?.openDepot()),
    busSettle: within('bus', (complete: boolean) => game.bus?.settle(complete)),
    busRetry: game.transactions.retry,
    tripStart: within('trip', () => game.trip?.startTrial()),
    tripEnd: () => game.trip?.endTrial(),
    // The answer is worked out before goBack runs, so it tells whether there was a trial drive to
    // go back from, not how going back went.
    tripBack() {
      const isDriven = game.saves.onTrial && game.mode === 'drive'
      if (isDriven) game.trip?.goBack()
      return isDriven
    },
    home: within('family', () => game.family.open?.()),
    homeAct: within('family', (action: string, payload?: unknown) => game.family.act?.(action, payload)),
    homeGift: within('family', (app?: string) => game.family.gift?.(app)),
    homeProject: within('family', () => game.family.project?.()),
  }
}

export const debugHooks = (game: Game) => ({
  ...driveHooks(game),
  ...homeHooks(game),
  save: game.saves.save,
  // A function rather than a value, as are the four below: the game replaces its sim with each new
  // drive, and a stored one would go stale.
  sim: () => game.sim,
  demo: () => game.demo,
  data: () => game.data,
  renderer: () => game.renderer,
  loadMap: game.mapPackage.load,
  busTransaction: () => game.transactions.open,
  parseSave,
})

/** Ends the shift from the console. */
export function testEndShift(game: Game): boolean {
  if (!game.data.shift) {
    console.info('当前没有正在进行的班次，先出早班或晚班，再执行 VQ.testEndShift()。')
    return false
  }
  // Layout editing is closed before the shift is ended. The true below means that the ending has
  // begun; its promise is not awaited, so the save may still be under way.
  game.cockpit.leaveEdit()
  void game.shifts.endShift()
  return true
}
