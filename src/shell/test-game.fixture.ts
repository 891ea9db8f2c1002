// A game without a page: real saving and loading over stores that can fail, and everything else as a note of what was
// asked of it. Timers are those of the test.
import { silentSound } from '../cabin/silent.fixture'
import type { RewardedAds } from '../channels/rewarded-ad'
import { bringMap } from '../sim/on-map/city-map'
import type { DaySummarySnapshot } from '../taxi/screens/day-summary'
import { createAdBuffs } from '../ui/adverts/ad-buffs'
import type { Cockpit } from '../ui/cockpit/cockpit'
import { createFamily } from '../ui/family/family'
import type { ChannelAdapter } from './channel'
import { deviceClock } from './clock'
import { createDriveEntry } from './drive/drive-entry'
import { createLeaving } from './drive/leaving'
import { createPausing } from './drive/pause'
import { createPreparation } from './drive/preparation'
import { createShifts } from './drive/shifts'
import { createSummary } from './drive/summary'
import { createVeil } from './drive/veil'
import type { Game } from './game'
import { createMainParts } from './packages/main-parts'
import { createPackages } from './packages/packages'
import { newGame } from './save/defaults'
import type { SaveHelpModel } from './save/summary'
import { saveControllers } from './saving/save-controllers'
import type { PickSnapshot } from './start/first-screen'
import type { LoadStatus } from './start/load'
import { FakeStore } from './storage/fake-store.fixture'
import { missingStore } from './storage/store'
import { createTitleGuide } from './title-guide'

const nothing = (): void => {}

/**
 * Advertising is reported as unsupported, and a direct call to showRewarded still resolves with a
 * refusal instead of throwing, so code that skips the check gets an ordinary answer.
 */
const NO_ADS: RewardedAds = {
  isSupported: async () => false,
  showRewarded: async () => ({ ok: false, reason: 'no_fill' }),
}
const NO_SHEET = { update: nothing, shown: () => false, hide: nothing }

/**
 * Brings the map in the calling turn and reports success. It serves as prepare of mapPackage
 * below, whose ready is true from the start.
 */
function mapIsThere(): boolean {
  bringMap()
  return true
}

/**
 * Builds every part around one shared game object. The parts are created while the argument of
 * Object.assign is evaluated, before any of them is attached, so a part may keep the reference to
 * the game but must not read a sibling during its own creation. The default stores are made anew
 * for each call; pass your own to let them fail or to carry texts over. Without a channel the
 * first of the three stores is a missing one.
 */
export function testGame(ls = new FakeStore('ls'), idb = new FakeStore('idb'), channel?: ChannelAdapter) {
  // Shared by both sides: the test sets answers, hidden and address, the fakes write the rest. The
  // page reads hidden and address at each call, so a change in the middle of a test counts at
  // once.
  const seen = {
    toasts: [] as string[],
    /** what is on the screen: the home, the choice of the first visit, or why there is no save */
    screen: '' as string | PickSnapshot | LoadStatus,
    help: null as SaveHelpModel | null,
    stages: [] as string[],
    receipt: null as DaySummarySnapshot | null,
    reloads: 0,
    /** how often the browser was asked to keep what is stored */
    kept: 0,
    /** answers of the player to coming questions */
    answers: [] as boolean[],
    hidden: false,
    address: 'https://game.test/',
  }
  // Does nothing until mountSaveHelp hands over the real handler.
  let answerHelp: (action: string, write?: string) => unknown = nothing
  let answerReceipt: (action: string) => void = nothing

  // The parts receive the game in this incomplete state, hence the cast; data and mode must be
  // there before the first of them is created.
  const game = { data: newGame(), sim: null, demo: null, mode: 'garage', paused: false } as unknown as Game
  const page = {
    hidden: () => seen.hidden,
    upright: () => true,
    // A frame is a timer of 16 ms: with faked timers the work runs only after the test has
    // advanced them that far.
    nextFrame: (work: () => void) => void setTimeout(work, 16),
    reload: () => void seen.reloads++,
    keepStorage: () => void seen.kept++,
    address: () => seen.address,
    // Only the presence of the name counts, not its value: with ?demo=0 in the address, demo is
    // switched on.
    switchedOn: (name: string) => new URL(seen.address).searchParams.has(name),
  }
  // Keeps the last screen only. Home, first choice, load status and pause all write here, and
  // their hide functions do nothing, so the value stays until another screen replaces it.
  const show = (screen: typeof seen.screen) => {
    seen.screen = screen
  }
  const mountReceipt: Parameters<typeof createSummary>[1] = act => {
    answerReceipt = act
    // Hides the outer show on purpose of scope: a receipt goes to seen.receipt and leaves
    // seen.screen alone. Hiding is recorded as null.
    const show = (snapshot: DaySummarySnapshot | null) => {
      seen.receipt = snapshot
    }
    return { show, hide: () => show(null) } as ReturnType<Parameters<typeof createSummary>[1]>
  }
  // Takes the answers in order, and an empty queue means no: with [true], the first question gets
  // true and the second false.
  const confirm = Object.assign(async () => seen.answers.shift() ?? false, { isOpen: () => false })

  Object.assign(game, {
    ...saveControllers(game, {
      stores: [channel?.saveStore ?? missingStore('nmq'), ls, idb],
      cloudSave: channel?.cloudSave,
      clock: deviceClock,
      page,
      confirm,
      pick: { show, hide: nothing },
      portraitOnly: false,
      mountSaveHelp(answer) {
        answerHelp = answer
        return {
          open: model => {
            seen.help = model
          },
          // Follows the recorded model, so the help counts as open from the first open until a
          // test sets seen.help back to null.
          isOpen: () => seen.help !== null,
          updateSaveStatus: nothing,
          updateCloud: nothing,
        }
      },
    }),
    sound: silentSound(),
    boot: {
      stage: text => seen.stages.push(text),
      action: nothing,
      done: nothing,
      pending: () => false,
      covered: () => false,
    },
    cockpit: {
      toast: (text: string) => void seen.toasts.push(text),
      clearInput: nothing,
      applyOrient: nothing,
      layAsHeld: nothing,
      layAsChosen: nothing,
      applyLook: nothing,
      updatePhone: nothing,
      showFamilyMessage: nothing,
      clearToasts: nothing,
      withdrawToast: nothing,
      beginDrive: nothing,
      formInput: () => ({ steer: 0, gas: false, brake: false }),
      // Hands the frame time back unchanged, so the simulated time is exactly what the test passes
      // in.
      slowFrameTime: (dt: number) => dt,
      onEvent: nothing,
      frame: nothing,
      flushEnergyNote: nothing,
      stopKingFx: nothing,
      renderKeeps: nothing,
      drawCabin: nothing,
      layout: nothing,
      // The player leaves the wheel where it is.
      edit: (_, opener) => opener?.(),
    } as Partial<Cockpit> as Cockpit,
    orderSettings: { open: nothing, close: nothing, refresh: nothing, act: nothing, isOpen: () => false },
    home: {
      act: nothing,
      render: () => show('home'),
      refresh: nothing,
      showLoadStatus: show,
      hide: nothing,
      sheetOpen: () => false,
      openApp: () => null,
      showApp: nothing,
      openGarage: nothing,
      closeSheet: nothing,
      asking: () => false,
      checkLog: nothing,
      introduce: nothing,
    },
    family: createFamily(game),
    adBuffs: createAdBuffs(game, { ads: NO_ADS, mountSheet: () => NO_SHEET, showBadge: nothing }),
    energy: { refresh: nothing, tick: nothing, act: nothing, greet: nothing, toggle: nothing },
    mainParts: createMainParts(game, deviceClock, {}),
    mapPackage: { ready: true, fetch() {}, load: async () => true, idle: async () => {}, prepare: mapIsThere },
    preparation: createPreparation(game, page),
    shifts: createShifts(game),
    driveEntry: createDriveEntry(game),
    pausing: createPausing(game),
    leaving: createLeaving(game),
    summary: createSummary(game, mountReceipt, nothing),
    quality: { frame: nothing, tick: nothing, restart: nothing, apply: nothing, pixelRatio: () => 1 },
    titleGuide: createTitleGuide(game),
    veil: createVeil(deviceClock, nothing, () => true),
    screens: { show: nothing, showOnly: id => show(id), leaveDrive: async change => change() },
    pausePanel: { show: () => show('pause'), hide: nothing, refresh: nothing },
    loop: { frame: nothing, restartClock: nothing, halt: nothing, halted: () => false },
    clock: deviceClock,
    packages: createPackages({}, deviceClock),
    renderer: { prepared: () => true, prepare: async () => {} } as Partial<Game['renderer']> as Game['renderer'],
    // The player nods through the rules of the road.
    firstRules: {
      open: false,
      // The flag is set before entering, so that the entry finds the rules already accepted.
      // driveEntry is looked up at the call, when it has long been attached.
      show() {
        game.data.career.tut = true
        game.driveEntry.enter()
      },
    },
  } satisfies Partial<Game>)

  return {
    game,
    seen,
    page,
    ls,
    idb,
    // Reads the variable at each call; returning answerHelp itself would freeze the handler of
    // this moment and miss a later mount. The result is passed on, so a test can await it.
    answerHelp: (action: string, write?: string) => answerHelp(action, write),
    answerReceipt: (action: string) => answerReceipt(action),
  }
}

/** The page is closed and opened again; the device keeps what was written. */
export const reopened = ({ ls, idb }: { ls: FakeStore; idb: FakeStore }) =>
  testGame(new FakeStore('ls', new Map(ls.texts)), new FakeStore('idb', new Map(idb.texts)))
