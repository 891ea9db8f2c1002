// What a host must be and answer for a note to count as posted.
import { isRecord } from '../core/checks'

/** `image` is a JPEG as a data address. */
export interface NoteRequest {
  title: string
  text: string
  image: string
}

/** UTF-16 units that a host takes */
export const LONGEST = { title: 20, text: 1000 }

/** The least build of the host's app for each, in thousands. */
const SINCE = { comment: 9490, follow: 9510 }

/** A build that can't be learnt, 0, counts as new enough. */
export const buildOffers = (build: number, service: keyof typeof SINCE): boolean =>
  build === 0 || Math.floor(build / 1000) >= SINCE[service]

/** Never through the middle of an emoji. */
export const cut = (text: string, units: number): string => text.slice(0, units).replace(/[\ud800-\udbff]$/, '')

const FAILED = /cancel|fail|error/i

/** The host has opened its page for posting. Whether the player posts there, nobody tells. */
export function noteAccepted(result: unknown): boolean {
  if (typeof result === 'string') return !FAILED.test(result)
  if (!isRecord(result)) return result !== false
  const { preview, cancel, cancelled, canceled, success, ok, status, errMsg } = result
  if (preview || cancel || cancelled || canceled || success === false || ok === false) return false
  return !FAILED.test(String(status || result.result || errMsg))
}
