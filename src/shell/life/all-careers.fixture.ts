// A game without a page in which bus, truck and road trip have their real controllers. Their sheets show nothing, and are
// pressed through `press`.
import { createBus } from '../../bus/screens/career'
import { createFreightDrive } from '../../freight/screens/drive'
import { createFreightSheets } from '../../freight/screens/sheets'
import { createTripDrive } from '../../trip/screens/drive'
import { createTripSheets, type Handover } from '../../trip/screens/sheets'
import type { Mode } from '../game'
import { FakeStore } from '../storage/fake-store.fixture'
import { testGame } from '../test-game.fixture'

const nothing = (): void => {}

/** @param texts what lies on the device, in the small store and in the database */
export function allCareers(...texts: Map<string, string>[]) {
  const made = testGame(new FakeStore('ls', new Map(texts[0])), new FakeStore('idb', new Map(texts[1])))
  const { game } = made
  const hands = new Map<Mode, (action: string) => unknown>()
  /** the snapshot of the sheet that was drawn last */
  const sheet = { shown: null as unknown }
  const mount = (mode: Mode) => (act: (action: string) => unknown) => {
    hands.set(mode, act)
    return { show: (shown: unknown) => void Object.assign(sheet, { shown }), hide: nothing }
  }
  const handover: Handover = { isNewTicket: false, expiredAt: null, renewAt: null }
  const sheets = createTripSheets(game, { start: mount('trip-start'), receipt: mount('trip-receipt') }, handover)

  Object.assign(game, {
    bus: createBus(game, { depot: mount('bus-depot'), receipt: mount('bus-receipt') }, nothing),
    freight: {
      ...createFreightDrive(game),
      ...createFreightSheets(game, { board: mount('freight-board'), receipt: mount('freight-receipt') }),
    },
    trip: { ...sheets, ...createTripDrive(game, { sheets, handover, onBegin: nothing, endTrial: nothing }) },
  })
  game.home.render = game.home.showApp = () => {
    game.mode = 'garage'
  }
  hands.set('summary', made.answerReceipt)

  return { ...made, sheet, press: (action: string) => hands.get(game.mode)!(action) }
}
