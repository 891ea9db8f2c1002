// Makes the picture simpler on a device that can't keep up, and better again when it can: while the car stands, for the
// street changes visibly.
import { clamp } from '../../core/math'
import { QUALITY_LOW } from '../../render/quality'
import type { Game } from '../game'

export interface Quality {
  /** Every frame of the loop, with the seconds since the last one; 0 when none are to be counted. */
  frame(dt: number): void
  /** What `frame` does, also where a tool drives the browser. */
  tick(dt: number): void
  /** What was measured counts no more: nobody saw the game for a while. */
  restart(): void
  /** Takes over the player's setting. */
  apply(): void
  /** canvas pixels for one of the app's, for the street */
  pixelRatio(): number
}

/** Where the device keeps the level that it reached by itself. */
const KEY = 'quarvex/quality-level'
/** the level of the setting for a smooth picture */
const SMOOTH = 4

/** s without measuring after every change: shaders and streets are being made */
const GRACE = 2
/** s that are judged as one */
const WINDOW = 3
/** s of a slow frame, which is more than two of a screen with 60 a second, and of a fast one */
const SLOW = 0.036
const FAST = 0.018
/** share of such frames that makes a window slow or fast */
const MOSTLY_SLOW = 0.7
const MOSTLY_FAST = 0.9
/** s of fast windows in a row until the picture gets better */
const PROVEN = 20
/** A better level that fails within these seconds is not tried again in this visit. */
const RELAPSE = 30
/** m/s */
const STANDING = 0.5

/** @param driven a tool drives the browser, whose frames say nothing about the device */
export function createQuality(game: Game, driven = false): Quality {
  const measured = { time: 0, frames: 0, slow: 0, fast: 0 }
  let watched: 'garage' | 'drive' | '' = ''
  let grace = GRACE
  /** s of fast windows until now */
  let good = 0
  /** s that were watched in this visit, and when the picture last got better */
  let clock = 0
  let upgradedAt = Number.NEGATIVE_INFINITY
  /** the best level that may still be tried */
  let floor = 0
  /** The home screen has shown that it is fast enough for a fine picture. */
  let homeProven = false

  const setting = () => game.data.career.quality

  function remembered(): number {
    const level = Number.parseInt(game.channel.storage.get(KEY) ?? '', 10)
    return level === clamp(level, 0, QUALITY_LOW) ? level : 0
  }

  function remember(): void {
    if (setting() === 'auto') game.channel.storage.set(KEY, String(game.renderer.level))
  }

  function clearWindow(): void {
    measured.time = measured.frames = measured.slow = measured.fast = 0
  }

  function beginAnew(): void {
    clearWindow()
    good = 0
    grace = GRACE
  }

  function whatIsSeen(): typeof watched {
    const { boot, demo, mode, paused, preparation, renderer, saves, sim } = game
    if (!saves.loaded || renderer.lost || preparation.pending || boot.pending()) return ''
    if (mode === 'garage' && demo) return 'garage'
    return mode === 'drive' && sim && !paused ? 'drive' : ''
  }

  function degrade(): void {
    const { renderer } = game
    good = 0
    if (!renderer.degrade()) return
    if (clock - upgradedAt < RELAPSE) floor = renderer.level
    grace = GRACE
    remember()
  }

  function judge(): void {
    const { time, frames, slow, fast } = measured
    clearWindow()
    if (slow >= MOSTLY_SLOW * frames) degrade()
    else good = fast >= MOSTLY_FAST * frames ? good + time : 0
  }

  function upgrade(): void {
    const { renderer } = game
    const atHome = watched === 'garage'
    const better = renderer.level > floor && renderer.upgrade()
    if (!better && !(atHome && renderer.level === 0 && !homeProven)) return
    if (atHome) homeProven = true
    good = 0
    grace = GRACE
    upgradedAt = clock
    remember()
  }

  function measure(dt: number): void {
    measured.time += dt
    measured.frames++
    if (dt > SLOW) measured.slow++
    if (dt <= FAST) measured.fast++
    if (measured.time >= WINDOW) judge()
    if (setting() !== 'auto' || good < PROVEN) return
    if (watched === 'garage' || Math.abs(game.sim!.p.v) < STANDING) upgrade()
  }

  function tick(dt: number): void {
    const seen = whatIsSeen()
    if (seen !== watched) {
      watched = seen
      beginAnew()
    }
    if (!watched || !dt) return
    clock += dt
    if (grace > 0) grace -= dt
    else if (setting() === 'high') homeProven = true
    else measure(dt)
  }

  return {
    tick,
    frame: driven ? () => {} : tick,

    restart() {
      watched = ''
    },

    apply() {
      const level = { auto: remembered(), smooth: SMOOTH, high: 0 }[setting()]
      game.renderer.setLevel(level)
      floor = setting() === 'smooth' ? SMOOTH : 0
      homeProven = false
      beginAnew()
    },

    pixelRatio() {
      const full = game.cockpit.pixelRatio()
      const fine = game.mode === 'drive' || (homeProven && !game.boot.pending())
      return fine ? full : Math.min(full, 1)
    },
  }
}
