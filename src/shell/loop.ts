// The only loop of the game: a frame lets the drive pass in fixed steps, draws it once and brings the read-outs up to
// date.
import { soundDrive, soundOff } from '../cabin/drive-sound'
import type { DriveInput } from '../sim/state'
import type { DriveHud } from '../ui/drive-hud'
import type { Game } from './game'

export interface Loop {
  /** One display frame, at `now` ms. */
  frame(now: number): void
  /** The next frame counts no time since the last one. */
  restartClock(): void
  halted(): boolean
  /**
   * Ends the game where it can't go on: nothing runs, sounds or is saved any more, and a card says why.
   * @param where for the diagnostics
   * @param text for the player, in place of the usual explanation
   */
  halt(error: unknown, where: string, text?: string): void
}

/** What the loop needs of the page. */
export interface LoopPage {
  hidden(): boolean
  askFrame(frame: (now: number) => void): void
  /** the card that ends the game */
  showFailure(error: unknown, where: string, text?: string): void
}

/** s */
const STEP = 1 / 60
/** The drive takes no more steps in one frame: a device that fell behind never spends its time catching up. */
const MOST_STEPS = 6
const LONGEST = 0.1
/** Frames that fail in a row until the game gives up. */
const MOST_FAILURES = 3

export function createLoop(game: Game, hud: DriveHud, page: LoopPage): Loop {
  let last = 0
  /** s of the drive that no step has taken yet */
  let rest = 0
  let failures = 0
  let halted = false
  const demoInput: DriveInput = { steer: 0, gas: false, brake: false }

  function frameTime(now: number): number {
    const time = last ? Math.min(LONGEST, (now - last) / 1000) : 0
    last = now
    return time
  }

  function step(time: number): void {
    const drive = game.mode === 'drive' ? game.sim : game.demo
    if (!drive || (game.mode === 'drive' && game.paused)) return
    let input = demoInput
    if (drive.demo) drive.autoInput(demoInput)
    else input = game.cockpit.formInput(time, drive.p.v)
    rest += time
    for (let steps = 0; rest >= STEP && steps < MOST_STEPS; steps++) {
      drive.step(STEP, input)
      rest = steps === MOST_STEPS - 1 ? 0 : rest - STEP
    }
  }

  function work(now: number): void {
    if (page.hidden()) {
      last = 0
      return
    }
    const time = game.cockpit.slowFrameTime(frameTime(now))
    const drive = game.mode === 'drive' ? game.sim : game.demo
    if (!drive) return
    step(time)
    game.cockpit.frame(time)
    if (!game.boot.pending()) game.renderer.render(drive)
    if (game.mode === 'drive') {
      hud.frame(time)
      soundDrive(game.sound, drive, !game.paused)
    } else soundOff(game.sound)
  }

  function halt(error: unknown, where: string, text?: string): void {
    if (halted) return
    halted = true
    game.storage.canSave = false
    const quiet = [
      () => game.cockpit.clearInput(true),
      () => game.sound.setOn(false),
      () => game.sound.setMusicOn(false),
      () => game.sound.suspend(),
    ]
    for (const end of quiet) {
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
    },
  }
}
