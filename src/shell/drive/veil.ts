// The scene changes in the dark. What is asked for while the screen is still darkening happens in the same dark moment.
import type { Clock } from '../clock'

/** What the change is: into the drive, out of it, or the car towed away. */
export type VeilKey = 'drive' | 'leave' | 'tow'

export interface Veil {
  /** fades are shown to a tool that drives the browser, too */
  tested: boolean
  /** Whether a change of scene is hidden now, or simply happens. */
  needed(): boolean
  /** The scene changes at this very moment. */
  changing(): boolean
  /**
   * Darkens, changes the scene and lights up again once the change has settled. Resolves with what the change returned,
   * or with false when it joined a darkening that someone else had begun; one key changes the scene once in it.
   */
  cover<Result>(key: VeilKey, change: () => Result | Promise<Result>): Promise<Result | false>
}

interface Job {
  key: VeilKey
  change(): unknown
}

/** ms until it is dark */
const DARK = { drive: 180, leave: 180, tow: 350 }
/** ms that it stays dark when all is settled */
const HOLD = { drive: 0, leave: 0, tow: 300 }
/** ms after which it gets light, settled or not */
const LONGEST = 2500

/**
 * @param show darkens the screen, or lights it up for null
 * @param plain the player does without: the page is hidden, or he wants no motion
 * @param driven a tool drives the browser
 */
export function createVeil(
  clock: Clock,
  show: (key: VeilKey | null) => void,
  plain: () => boolean,
  driven = false,
): Veil {
  /** what waits for the dark */
  let waiting: Job[] | null = null
  /** the changes of the last darkening: only they may end it */
  let latest: Job[] = []
  let changing = false

  const needed = (): boolean => !changing && !plain() && (!driven || veil.tested)

  function lighten(jobs: Job[], results: unknown[]): void {
    const light = () => {
      if (latest !== jobs) return
      latest = []
      show(null)
    }
    const hold = Math.max(...jobs.map(({ key }) => HOLD[key]))
    void Promise.allSettled(results).then(() => clock.after(hold, light))
    clock.after(LONGEST, light)
  }

  function changeAll(answer: (result: unknown) => void): void {
    const jobs = waiting ?? []
    const errors: unknown[] = []
    waiting = null
    changing = true
    const results = jobs.map(({ change }) => {
      try {
        return change()
      } catch (error) {
        return void errors.push(error)
      }
    })
    changing = false
    lighten(jobs, results)
    answer(results[0])
    if (errors.length) throw errors[0]
  }

  const veil: Veil = {
    tested: false,
    needed,
    changing: () => changing,
    cover<Result>(key: VeilKey, change: () => Result | Promise<Result>): Promise<Result | false> {
      if (!needed()) return Promise.resolve(change())
      if (waiting) {
        if (!waiting.some(job => job.key === key)) waiting.push({ key, change })
        return Promise.resolve(false)
      }
      waiting = latest = [{ key, change }]
      show(key)
      return new Promise(resolve => clock.after(DARK[key], () => changeAll(result => resolve(result as Result))))
    },
  }
  return veil
}
