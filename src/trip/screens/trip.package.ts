/*
 * Joins the sheets, the drive, the trial and the two buttons beside the dashboard into
 * `game.trip`. The beginning of a drive reaches both buttons through one callback, and each tick
 * passes through the drive before it reaches them.
 */
import type { MainPart } from '../../shell/packages/main-parts'
import { element } from '../../ui/kit/element'
import { pagePointY } from '../../ui/kit/gestures/rotation'
import { TripSim } from '../drive/sim'
import { receiptPlace } from '../settle'
import { createTripDrive } from './drive'
import { createPhoneButton } from './phone-button'
import { mountTripReceipt } from './receipt-sheet'
import { createTripSheets, type Handover, type SheetViews } from './sheets'
import { mountTripStart } from './start-sheet'
import { createTicketButton } from './ticket-button'
import { createTrial } from './trial'

const VIEWS: SheetViews = {
  start: onAction => mountTripStart(element('trip-start'), { onAction, pointY: pagePointY }),
  receipt: onAction => mountTripReceipt(element('trip-receipt'), { onAction, pointY: pagePointY }),
}

export default {
  install(game) {
    // The sheets and the drive hold this same object, so its fields may be changed but the object
    // must not be replaced.
    const handover: Handover = { isNewTicket: false, expiredAt: null, renewAt: null }
    // `phone` is declared on the next line, so it may be read only later, at a press; passing
    // `phone.bringOut` itself would throw here.
    const ticket = createTicketButton(game, () => phone.bringOut())
    const phone = createPhoneButton(game, ticket.follow)
    const onBegin = (runId: string, isNewTicket: boolean) => {
      phone.begin(runId, isNewTicket)
      ticket.begin(runId, isNewTicket)
    }
    // An empty run id makes the next real trip count as another one, though it has the trial's id.
    const trial = createTrial(
      game,
      () => location.search,
      () => onBegin('', false),
    )
    const sheets = createTripSheets(game, VIEWS, handover)
    const drive = createTripDrive(game, { sheets, handover, onBegin, endTrial: trial.endTrial })
    game.trip = {
      ...sheets,
      ...drive,
      ...trial,
      receiptPlace,
      tick() {
        // Once the drive reports an expiry, the buttons are left alone for this tick.
        if (drive.expire()) return
        phone.watch()
        ticket.tick()
      },
      refreshPhone() {
        ticket.draw()
        phone.refresh()
      },
      phoneAway: phone.isAway,
      dropGesture: phone.dropGesture,
      ticketOpen: ticket.isOpen,
      closeTicket: ticket.close,
    }
  },
  outside: { TripSim },
} satisfies MainPart
