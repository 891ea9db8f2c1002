/*
 * Wires the sheets, the drive and the trial of a road trip into a test game, with plain objects in
 * place of drawn sheets. Showing a sheet stores its model in shown and hiding it deletes the
 * entry, so a test can read what is up.
 */
import type { Game } from '../../shell/game'
import { createTripDrive } from './drive'
import type { ReceiptModel, StartModel } from './models'
import type { TripPart } from './part'
import { createTripSheets, type Handover } from './sheets'
import { createTrial } from './trial'

/** Enters the road trip in a game without a page. Its sheets are notes of what they were shown. */
export function installTrip(game: Game) {
  const shown: { start?: StartModel; receipt?: ReceiptModel } = {}
  const hands: ((action: string) => void)[] = []
  const view = (name: keyof typeof shown) => (act: (action: string) => void) => {
    hands.push(act)
    return {
      show: (model: object) => void Object.assign(shown, { [name]: model }),
      hide: () => void delete shown[name],
    }
  }
  // One object goes to both the sheets and the drive, because the first leaves notes there for the
  // second.
  const handover: Handover = { isNewTicket: false, expiredAt: null, renewAt: null }
  const sheets = createTripSheets(game, { start: view('start'), receipt: view('receipt') }, handover)
  const trial = createTrial(
    game,
    () => '?weather=snow&time=never',
    () => {},
  )
  const drive = createTripDrive(game, { sheets, handover, onBegin() {}, endTrial: trial.endTrial })
  game.trip = { ...sheets, ...drive, ...trial } as unknown as TripPart
  // The start sheet is mounted first, so its handler is hands[0] and the receipt's is hands[1].
  // Changing that order would send presses to the wrong sheet.
  return { shown, sheets, drive, trial, act: (action: string) => hands[shown.start ? 0 : 1](action) }
}
