// From the home screen into each of the five ways to drive, and back home by its receipt.
import type { Save } from '../src/career/record'
import fiveCareers from '../src/shell/save/five-careers-save.fixture.json'
import { pressAction } from './apps'
import type { GamePage } from './page'
import { deliverMeal, fetchMeal } from './rider'
import { openSave } from './saves'

export const WAYS = ['taxi', 'bus', 'freight', 'delivery', 'trip'] as const
export type Way = (typeof WAYS)[number]

/** Opens the game of somebody who has worked in every career, and likes no music. */
export function openVeteran(game: GamePage, address?: string) {
  const save = structuredClone(fiveCareers) as unknown as Save
  Object.assign(save.career, { homeApp: 'taxi', music: false, deliveryRideSet: true, cash: 50_000 })
  return openSave(game, save, address)
}

export const saved = (game: GamePage) => game.until(vq => !vq.storage.pending && !vq.dbg.busTransaction())

/** The presses from the career's home into its drive, the pause button, its receipt, and the way home from there. */
const BUTTONS: Record<Way, { start: string[]; pause: string; receipt: string; home: string }> = {
  taxi: { start: ['[data-act="day"]'], pause: '#btn-pause', receipt: '#summary', home: 'garage' },
  bus: { start: ['[data-act="bus-start:peak"]'], pause: '#btn-pause', receipt: '#bus-receipt', home: 'back' },
  freight: {
    start: ['[data-act="business:freight"]', '.waybill [data-act^="start:"] >> nth=-1'],
    pause: '#btn-pause',
    receipt: '#freight-receipt',
    home: 'back',
  },
  delivery: {
    start: ['[data-act="business:delivery"]'],
    pause: '#delivery-btn-pause',
    receipt: '.rider-receipt',
    home: 'receipt-done',
  },
  trip: {
    start: ['#garage [data-act="trip"]', '#trip-start [data-act="start"]'],
    pause: '#btn-pause',
    receipt: '#trip-receipt',
    home: 'back',
  },
}

export async function goToHomeOf(game: GamePage, way: Way) {
  const career = way === 'trip' ? 'taxi' : way
  await saved(game)
  if (await game.read((vq, career) => (vq.dbg.data().career.homeApp ?? 'taxi') === career, career)) return
  await pressAction(game, `career:${career}`)
  await game.until((vq, career) => vq.dbg.data().career.homeApp === career, career)
}

export const underWay = (game: GamePage) =>
  game.until(vq => vq.dbg.sim()?.t > 0 || (vq.deliveryPreview?.time > 0 && !vq.deliveryPreview.saving))

export async function start(game: GamePage, way: Way) {
  await goToHomeOf(game, way)
  for (const button of BUTTONS[way].start) {
    await saved(game)
    await game.press(button)
  }
}

// Nothing here takes a handle of an element: that would keep it, and all that it knows, in the page's memory.
export const receiptOf = ({ page }: GamePage, way: Way) =>
  page.locator(`${BUTTONS[way].receipt} [data-act="${BUTTONS[way].home}"]:enabled`).first().waitFor()

/** Ends the shift in the pause. */
export async function end(game: GamePage, way: Way) {
  await saved(game)
  await game.press(BUTTONS[way].pause)
  await saved(game)
  await pressAction(game, 'end')
  if (way !== 'delivery') await game.press('[data-confirm=accept]')
  await receiptOf(game, way)
}

export async function leaveReceipt(game: GamePage, way: Way) {
  await game.press(`${BUTTONS[way].receipt} [data-act="${BUTTONS[way].home}"]`)
  await game.page.locator('#garage').waitFor()
  await saved(game)
}

/** From the drive, the shortest way home. */
export async function finish(game: GamePage, way: Way) {
  // A rider's shift begins with his first order.
  if (way === 'delivery') {
    await fetchMeal(game)
    await deliverMeal(game)
  }
  await end(game, way)
  await leaveReceipt(game, way)
}
