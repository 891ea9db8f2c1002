// The one door into driving, for every career.
import { activeCareer, shiftKind } from '../../career/careers'
import type { Emit } from '../../sim/events'
import type { PhoneSnapshot } from '../../ui/phone/models/snapshot'
import type { Drive, Game } from '../game'
import { createTaxiDrive } from './taxi-drive'

export interface DriveEntry {
  /**
   * Enters the drive of the saved shift, or shows what has to come first. One press may lead through here several times:
   * after the map and the pictures arrived, and once more in the dark. Nothing may change before the drive is made.
   * @param fresh a run that begins now, not one that goes on
   */
  enter(fresh?: boolean): unknown
  status(): DriveStatus
  /** of the saved shift, once its career is there */
  career(): CareerDrive | undefined
}

/** What a career adds to entering its drive. */
export interface CareerDrive {
  /** The run can't be driven, or is over: shows what is to be done instead. */
  divert?(): boolean
  /** It drives on the map of seven cities. */
  onMap?(): boolean
  create(emit: Emit): Drive
  /** Shows why the drive could not be made. False: it is nobody's fault but ours. */
  explain?(error: Error): boolean
  /** What the driver is told first. */
  greet(fresh: boolean): void
  /** What its phone shows, where that is not a taxi's. */
  phone?(sim: Drive): PhoneSnapshot
  /** The status line while he drives. */
  status(): DriveStatus
}

export interface DriveStatus {
  /** beside the clock, or nothing */
  badge: string
  money: string
  /** the weather raises fares */
  fares: boolean
}

const PREPARING = { waiting: '正在准备驾驶画面，请稍候', failed: '驾驶画面准备失败，请重试继续出车' }
/** The energy in the saved shift can't be read, or belongs to another car. */
const ENERGY_LOST = 'VQ_ENERGY_STATE'

export function createDriveEntry(game: Game): DriveEntry {
  const taxi = createTaxiDrive(game)

  /** The career whose shift is saved. The rider has a screen of his own, and no drive. */
  function careerDrive(): CareerDrive | undefined {
    const kind = shiftKind(game.data)
    return kind === 'taxi' ? taxi : kind && kind !== 'delivery' ? game[kind]?.drive : undefined
  }

  function create(career: CareerDrive): Drive | null {
    try {
      return career.create(game.cockpit.onEvent)
    } catch (thrown) {
      const error = thrown as Error & { code?: string }
      if (error.code === ENERGY_LOST) game.cockpit.toast(error.message, 'bad')
      else if (!career.explain?.(error)) {
        console.error('[drive]', error)
        game.cockpit.toast(PREPARING.failed, 'bad')
      }
      return null
    }
  }

  function showDrive(drive: Drive): void {
    const { data, adBuffs, cockpit, energy, screens } = game
    const arriving = game.mode !== 'drive'
    game.sim = drive
    // Only now: an entry that failed or was given up uses up no buff.
    if (arriving && data.shift) adBuffs.apply(data.shift, true)
    game.mode = 'drive'
    game.paused = false
    data.career.homeApp = activeCareer(data) ?? 'taxi'
    game.home.introduce()
    cockpit.beginDrive()
    game.family.resetMessages()
    screens.showOnly('drive')
    // A drive that goes on begins elsewhere: whoever was on the way to a station isn't any more.
    drive.energyListenRestore(false, false)
    energy.refresh()
  }

  function enter(fresh = false): unknown {
    const { data, transactions, mapPackage, preparation, firstScreen, renderer, veil } = game
    const kind = shiftKind(data)
    const isDaily = data.shift?.kind === 'daily'
    if (transactions.open || !kind || !game.mainParts.prepare(isDaily ? 'passengers' : kind, () => enter(fresh))) return
    if (kind === 'delivery') return game.delivery!.resume()
    const career = careerDrive()
    if (!career || career.divert?.()) return
    if (career.onMap?.() && !mapPackage.prepare(() => enter(fresh))) return
    const scene = firstScreen.sceneOptions(activeCareer(data) ?? 'taxi')
    if (!renderer.prepared(scene)) {
      preparation.waitFor(
        () => renderer.prepare(scene),
        PREPARING,
        () => enter(fresh),
      )
      return
    }
    if (career === taxi && !data.career.tut) return game.firstRules.show()
    if (game.mode !== 'drive' && veil.needed()) return veil.cover('drive', () => enter(fresh))

    game.cockpit.clearInput(true)
    const drive = create(career)
    if (!drive) return
    showDrive(drive)
    if (career === taxi) void game.mainParts.load('passengers')
    if (career.onMap?.()) void game.mainParts.load('mapSheets')
    const greet = () => career.greet(fresh)
    // Before his first drive in a car the player puts the wheel where his thumb falls.
    if (!data.career.whSet && (kind === 'taxi' || kind === 'trip')) game.cockpit.edit('wedit', greet)
    else greet()
  }

  return { enter, career: careerDrive, status: () => careerDrive()!.status() }
}
