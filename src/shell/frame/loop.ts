// The only loop of the game: a frame lets the drive pass in fixed steps, draws it once and brings up to date what the
// driver reads and hears.
import { soundDrive, soundOff } from '../../cabin/drive-sound'
import type { Sim } from '../../sim/sim'
import type { DriveInput } from '../../sim/state'
import type { Game } from '../game'
import { musicScene } from './music-scene'

export interface Loop {
  /** One display frame, at `now` ms. */
  frame(now: number): void
  /** The next frame counts no time since the last one. */
  restartClock(): void
  /**
   * Ends the game where it can't go on: nothing runs, sounds or is saved any more, and a card says why.
   * @param where for the diagnostics
   * @param text for the player, in place of the usual explanation
   */
  halt(error: unknown, where: string, text?: string): void
  halted(): boolean
}

export interface LoopSurroundings {
  hidden(): boolean
  askFrame(frame: (now: number) => void): void
  /** the card that ends the game */
  showFailure(error: unknown, where: string, text?: string): void
  /** how the street is shown now */
  setUpPicture(): void
  /** what the driver reads and sees on the glass, after `dt` seconds */
  showReadings(dt: number): void
}

/** s */
const STEP = 1 / 60
/** The drive takes no more steps in one frame: a device that fell behind never spends its time catching up. */
const MOST_STEPS = 6
const LONGEST = 0.1
/**
 * s: browsers tell the time of a frame by the millisecond, some a little early or late. Taken as it comes, a display with
 * 60 frames a second would show now no step, now two.
 */
const UNSTEADY = 0.001
/** ms between two pictures of a street that stands still: it is still being built */
const STILL_EVERY = 500
/** Frames that fail in a row until the game gives up. */
const MOST_FAILURES = 3

/** The time of a frame, freed from its tremor: displays with 60 or 120 frames a second keep step with the drive. */
function steady(time: number): number {
  const beats = (Math.round((time / STEP) * 2) / 2) * STEP
  return Math.abs(time - beats) <= UNSTEADY ? beats : time
}

export function createLoop(game: Game, page: LoopSurroundings): Loop {
  /** ms; 0 when no time is to be counted since */
  let last = 0
  /** s of the drive that no step has taken yet */
  let rest = 0
  let failures = 0
  let halted = false
  let covered = ''
  /** ms; when the street was drawn last that stands still */
  let shownAt = 0
  const demoInput: DriveInput = { steer: 0, gas: false, brake: false }
  /** No car vanishes while a camera shows it. */
  const sees: Sim['sees'] = car => game.renderer.ghostInView(car)

  function frameTime(now: number): number {
    const time = last ? Math.min(LONGEST, (now - last) / 1000) : 0
    last = now
    return time
  }

  function step(drive: Sim, time: number): void {
    if (game.mode === 'drive' && game.paused) return
    drive.sees = sees
    drive.assistPedestrians = game.renderer.pedestrians(drive.world)
    let input = demoInput
    if (drive.demo) drive.autoInput(demoInput)
    else input = game.cockpit.formInput(time, drive.p.v)
    rest += steady(time)
    for (let steps = 0; rest >= STEP && steps < MOST_STEPS; steps++) {
      drive.step(STEP, input)
      rest = steps === MOST_STEPS - 1 ? 0 : rest - STEP
    }
    game.renderer.sinceStep = rest
  }

  function draw(drive: Sim): void {
    const { quality, renderer } = game
    const ratio = quality.pixelRatio()
    if (renderer.W && renderer.dpr !== ratio) renderer.resize(renderer.W, renderer.H, ratio, renderer.L)
    page.setUpPicture()
    if (!game.boot.pending()) game.renderer.render(drive)
  }

  function drawRider(time: number): void {
    if (!game.renderer.lost) game.delivery?.frame(time)
  }

  /** Nobody looks at the street now, but a canvas that was laid out anew is empty and has to be drawn once. */
  function drawOnce(drive: Sim | null): void {
    const { W, H, dpr, lost, prepareEpoch, cv } = game.renderer
    game.quality.restart()
    const picture = [game.mode, W, H, dpr, lost, prepareEpoch, cv?.width, cv?.height].join()
    last = 0
    if (picture === covered) return
    covered = picture
    if (game.delivery?.open) drawRider(0)
    else if (drive) draw(drive)
  }

  function work(now: number): void {
    // The family's home hides the street: a chapter that is read at leisure shall not warm the phone.
    const indoors = game.family.isOpen?.()
    const drive = game.mode === 'drive' ? game.sim : indoors ? null : game.demo
    if (page.hidden() || game.delivery?.leaving) {
      last = 0
      return
    }
    if (game.adBuffs.covering) {
      drawOnce(drive)
      return
    }
    const time = frameTime(now)
    game.sound.bgmScene(musicScene(game), game.mode === 'drive' && !!drive && drive.weatherState.snow >= 0.5)
    if (game.delivery?.open) {
      covered = ''
      game.quality.restart()
      drawRider(time)
      return
    }
    // A drive is ready sooner while the street behind the screens stands still. One that has to be built anew, for the map's
    // names, waits with its last picture: the drive will build its own.
    if (game.mode !== 'drive' && (game.renderer.preparing || game.firstRules.open)) {
      if (now - shownAt >= STILL_EVERY && game.renderer.world) {
        shownAt = now
        covered = ''
      }
      // What only drivers see leaves the page all the same, however long this takes.
      game.cockpit.frame(0)
      drawOnce(drive)
      soundOff(game.sound)
      return
    }
    covered = ''
    if (indoors) game.quality.restart()
    else game.quality.frame(time)
    const passed = game.cockpit.slowFrameTime(time)
    if (drive) step(drive, passed)
    game.cockpit.frame(passed)
    if (drive) draw(drive)
    page.showReadings(passed)
    if (drive && game.mode === 'drive') soundDrive(game.sound, drive, !game.paused)
    else soundOff(game.sound)
  }

  function halt(error: unknown, where: string, text?: string): void {
    if (halted) return
    halted = true
    game.storage.canSave = false
    const endings = [
      () => game.cockpit.clearInput(true),
      () => game.delivery?.pause(),
      () => {
        game.sound.setOn(false)
        game.sound.setMusicOn(false)
        game.sound.suspend()
      },
    ]
    for (const end of endings) {
      try {
        end()
      } catch (error) {
        console.error('[halt]', error)
      }
    }
    page.showFailure(error, where, text)
  }

  function frame(now: number): void {
    if (halted) return
    page.askFrame(frame)
    try {
      work(now)
      failures = 0
    } catch (error) {
      failures++
      if (failures < MOST_FAILURES) throw error
      halt(error, 'frame')
    }
  }

  return {
    frame,
    halt,
    halted: () => halted,
    restartClock() {
      last = 0
      game.quality.restart()
    },
  }
}
