// What reaches a taxi driver at the wheel from his family, and what his answer is worth.
import type { TaxiShift } from '../../career/record'
import { netOf } from '../../career/today'
import { between, type Random } from '../../core/random'
import type { Sim } from '../../sim/sim'
import type { OrderStage } from '../../taxi/types'
import { post } from '../chat/chat'
import { type DriveMessage, type MessageRow, pickMsg } from './drive-messages'
import { type MessagePace, passTime } from './pace'
import type { TaxiMoment } from './taxi-lines'

export type TaxiLines = readonly MessageRow<TaxiMoment>[]

/** The stages in which the phone has a slide, or tells what was earned. */
const WANTED: readonly OrderStage[] = ['ready', 'arrive', 'bill', 'paid']
/** s until the family asks after a driver who is out in a storm */
const WORRIED = [5, 12] as const

/** He has a passenger or is on the way to one, and nothing else on the phone wants him. */
const canRead = ({ ending, offer, order }: Sim): boolean =>
  !ending && !offer && (order?.stage === 'pickup' || order?.stage === 'trip') && !order.chatQ

function momentOf({ king, shift, career, weatherState }: Sim): TaxiMoment {
  const { clock, kind, today } = shift as TaxiShift
  return {
    h: (clock / 60) % 24,
    kind,
    king: !!king || !!today.kings,
    trips: today.trips,
    net: netOf(today),
    lvNew: career.lvNew,
    rain: weatherState.wet >= 0.5,
    storm: weatherState.storm >= 0.5,
  }
}

/**
 * Lets seconds of a drive pass. What comes is found in the family's chat, too.
 * @param lines asked for when a message is due; null while they have not arrived
 * @param random unseeded: no stream of the drive may feel whether a message came
 * @returns the message that has just come
 */
export function hearFromHome(
  pace: MessagePace,
  dt: number,
  sim: Sim,
  lines: () => TaxiLines | null,
  random: Random,
): DriveMessage | null {
  const { career, offer, order, shift } = sim
  const { today } = shift
  // Neither an order nor a question lies under a message, nor the slide of a car that stands, nor what a ride has earned.
  if (pace.noti && (offer || order?.chatQ || (order && WANTED.includes(order.stage)))) pace.left = 0
  const message = passTime(pace, dt, today.famN ?? 0, random, () => {
    const pool = lines()
    return pool && canRead(sim) ? pickMsg(pool, career.fam, momentOf(sim), pace.used, random) : undefined
  })
  if (!message) return null
  if (message.id.startsWith('lv')) career.lvNew = 0
  today.famN = (today.famN ?? 0) + 1
  post(career.fam, [[message.w, message.t]])
  return message
}

/** There is a storm: the next message comes earlier. */
export function worry(pace: MessagePace, random: Random): void {
  if (pace.wait > WORRIED[1]) pace.wait = between(random, WORRIED)
}

/**
 * The driver answers what lies on his phone.
 * @returns whether that was a point towards the top mode; null when there was nothing to answer
 */
export function answerHome(pace: MessagePace, sim: Sim): boolean | null {
  if (!pace.noti) return null
  pace.noti = null
  // In the challenge all must have the same chances, and messages come as they please.
  if (sim.king || sim.daily) return false
  sim.addKingPoint()
  return true
}
