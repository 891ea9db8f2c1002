// When the family writes during a shift, and how long a message lies on the phone: the same in every career.
import { between, type Random } from '../../core/random'
import type { DriveMessage } from './drive-messages'

/** seconds, from and up to */
const FIRST = [45, 80] as const
const NEXT = [150, 240] as const
/** s to the next try when the moment does not suit, and for which a message stays */
const RETRY = 4
const SHOWN = 9
/** messages in a shift */
const MOST = 3

export interface MessagePace {
  /** the message on the phone, and the seconds that it will stay */
  noti: DriveMessage | null
  left: number
  /** s until the next one */
  wait: number
  /** lines of this drive, which are not said again */
  used: Record<string, boolean>
}

export const newPace = (random: Random): MessagePace => ({
  noti: null,
  left: 0,
  wait: between(random, FIRST),
  used: {},
})

/**
 * Lets seconds of a shift pass.
 * @param sent messages of this shift so far
 * @param write draws a line; null where there is none to say, undefined while the player can't read one
 * @returns the message that has just come
 */
export function passTime(
  pace: MessagePace,
  dt: number,
  sent: number,
  random: Random,
  write: () => DriveMessage | null | undefined,
): DriveMessage | null {
  if (pace.noti) {
    pace.left -= dt
    if (pace.left <= 0) pace.noti = null
    return null
  }
  if (sent >= MOST) return null
  pace.wait -= dt
  if (pace.wait > 0) return null
  const message = write()
  pace.wait = message === undefined ? RETRY : between(random, NEXT)
  pace.noti = message ?? null
  pace.left = SHOWN
  return pace.noti
}
