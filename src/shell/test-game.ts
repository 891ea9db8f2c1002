// A game without a page: real saving and loading over stores that can fail, and everything else as a note of what was
// asked of it. Timers are those of the test.
import { silentSound } from '../cabin/silent'
import type { Sim } from '../sim/sim'
import { createAskConfirm } from './ask'
import { deviceClock } from './clock'
import { createFirstScreen, type PickSnapshot } from './first-screen'
import type { Game, LoadStatus } from './game'
import { createLoading } from './load'
import { createResetGame } from './reset'
import { newGame } from './save/defaults'
import type { SaveHelpModel } from './save/summary'
import { createSaveHelp } from './save-help'
import { createSaves } from './saves'
import { FakeStore } from './storage/fake-store'
import { createStorage } from './storage/storage'
import { missingStore } from './storage/store'
import { createTransactions } from './transactions'

const nothing = (): void => {}

export function testGame(ls = new FakeStore('ls'), idb = new FakeStore('idb')) {
  const seen = {
    toasts: [] as string[],
    /** what is on the screen: the home, the choice of the first visit, or why there is no save */
    screen: '' as 'home' | PickSnapshot | LoadStatus | '',
    help: null as SaveHelpModel | null,
    stages: [] as string[],
    reloads: 0,
    /** answers of the player to coming questions */
    answers: [] as boolean[],
    hidden: false,
  }
  let answerHelp: (action: string) => unknown = nothing

  const game = { data: newGame(), sim: null, demo: null, mode: 'garage', paused: false } as unknown as Game
  const page = {
    hidden: () => seen.hidden,
    upright: () => true,
    nextFrame: (work: () => void) => void setTimeout(work, 16),
    reload: () => void seen.reloads++,
  }
  const show = (screen: typeof seen.screen) => {
    seen.screen = screen
  }
  const confirm = Object.assign(async () => seen.answers.shift() ?? false, { isOpen: () => false })

  Object.assign(game, {
    storage: createStorage([missingStore('nmq'), ls, idb], deviceClock),
    saves: createSaves(game),
    transactions: createTransactions(game, deviceClock),
    loading: createLoading(game, deviceClock),
    firstScreen: createFirstScreen(game, page, { show, hide: nothing }, false),
    saveHelp: createSaveHelp(game, page, answer => {
      answerHelp = answer
      return {
        open: model => {
          seen.help = model
        },
        isOpen: () => seen.help !== null,
        updateSaveStatus: nothing,
      }
    }),
    resetGame: createResetGame(game),
    askConfirm: createAskConfirm(game, confirm, page.hidden),
    sound: silentSound(),
    boot: { stage: text => seen.stages.push(text), done: nothing, pending: () => false },
    cockpit: {
      toast: text => seen.toasts.push(text),
      clearInput: nothing,
      applyOrient: nothing,
      applyLook: nothing,
      updatePhone: nothing,
    },
    home: {
      render: () => show('home'),
      showLoadStatus: show,
      hide: nothing,
      sheetOpen: () => false,
      closeSheet: nothing,
      asking: () => false,
      checkLog: nothing,
      newDemo: () => ({}) as Sim,
    },
    driving: { cancelPreparation: nothing, pause: nothing, restartClock: nothing },
  } satisfies Partial<Game>)

  return { game, seen, ls, idb, answerHelp: (action: string) => answerHelp(action) }
}

/** The page is closed and opened again; the device keeps what was written. */
export const reopened = ({ ls, idb }: { ls: FakeStore; idb: FakeStore }) =>
  testGame(new FakeStore('ls', new Map(ls.texts)), new FakeStore('idb', new Map(idb.texts)))
