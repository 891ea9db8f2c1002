// Who says what when the driver comes home.

import { ROSTER } from '../../taxi/regulars/roster'
import { type HouseholdId, hh } from '../households'
import type { ChatLine, FamilyRecord } from '../record'
import type { BusHomecoming, Homecoming, TaxiHomecoming } from '../settle'
import { remember } from './chat'
import { STORY_ENDS, TAXI_REPLIES, TRIP_CITY, TRIP_SPOT } from './chat-lines'

export const STORIES_REMEMBERED = 64
/** yuan below which a shift is a sad one */
const ROUGH = -20

/** The story of a regular has ended, and the family has not talked about it yet. */
function hearsEnding(family: FamilyRecord, stories: readonly string[]): boolean {
  // Records without this list count as having heard no story.
  const told = family.storyReplies ?? []
  // Ids that the roster doesn't know are neither told nor remembered.
  const fresh = stories.filter(id => !told.includes(id) && ROSTER.some(regular => regular.id === id))
  if (fresh.length > 0) family.storyReplies = [...told, ...fresh].slice(-STORIES_REMEMBERED)
  return fresh.length > 0
}

/**
 * A bought car waits in pendingCar until a shift brings it along. Clearing it here makes the
 * family remark on it just once.
 */
function seesNewCar(family: FamilyRecord, cars: readonly string[]): boolean {
  if (!family.pendingCar || !cars.includes(family.pendingCar)) return false
  family.pendingCar = null
  return true
}

/** Not again before others had their turn. */
function comesAgain(family: FamilyRecord, id: string): boolean {
  // Despite the question in its name, a first call also notes the id, so ask only when the line is
  // about to be said.
  if (family.seen.includes(id)) return true
  remember(family, id)
  return false
}

/**
 * At most one topic per shift, in this order: a story's end, a new car, a loss, a late return. A
 * check that isn't reached changes nothing, so a car overshadowed by a story is still pending
 * after the next shift.
 */
function taxiReply(family: FamilyRecord, net: number, shift: TaxiHomecoming): ChatLine[] {
  if (!family.picked || shift.trips < 1) return []
  const say = (kind: keyof typeof TAXI_REPLIES) => [TAXI_REPLIES[kind][family.hh]]
  if (hearsEnding(family, shift.stories)) {
    const lines = STORY_ENDS[family.hh]
    // The count of remembered stories picks the line: with one story it is the first, with five it
    // is 4 % 4 = 0, the first again. Two endings in one shift move it on by two.
    return [lines[(family.storyReplies!.length - 1) % lines.length]]
  }
  if (seesNewCar(family, shift.cars)) return say('car')
  const comesLate = shift.kind === 'night' && !shift.hotelCity
  // A loss of exactly 20 yuan isn't rough yet, 21 is. Loss wins over lateness, and if its line was
  // said recently the shift gets no reply at all, not the night one.
  const kind = net < ROUGH ? 'rough' : comesLate ? 'night' : null
  return kind && !comesAgain(family, `settle-${kind}-${family.hh}`) ? say(kind) : []
}

type BusTurn = (run: { route: string; delivered: number; peak: boolean }) => string

/** Said in turn, run after run. */
const BUS_TURNS: readonly BusTurn[] = [
  ({ route }) => `${route} 跑到终点啦？辛苦了，回来吃口热饭。`,
  () => '又跑完一班公交，到了总站活动活动肩膀，别一直坐着。',
  ({ peak }) =>
    peak
      ? '高峰班人来人往，辛苦你一站一站接送了。饭给你留着，收车慢慢回来。'
      : '平峰班收工啦？今天休息时好好吃顿饭，别总拿面包对付。',
]
const DAUGHTER_TURNS: readonly BusTurn[] = [
  ({ delivered }) => `{ba}，今天送到了 ${delivered} 位乘客呀！我画的公交车上也有 ${delivered} 个小笑脸。`,
  () => '{ba}，你的公交车到终点啦？我给小熊也画了一张月卡，它可以坐吗？',
  () => '我今天画了好长一辆公交车！{ba}，下次休息能带我坐一次 101 路吗？',
]

function busRun(family: FamilyRecord, run: BusHomecoming): ChatLine {
  const { main } = hh(family)
  const route = run.routeName || '101 社区线'
  if (!run.complete) return [main, `今天 ${route} 提前收车了？先休息好，下次再把整条线跑完。`]
  // A missing or broken count becomes 0 and a fraction is cut off, since the daughter reads the
  // number aloud. With 0 she leaves the word to the main speaker.
  const delivered = Math.max(0, Math.trunc(run.delivered || 0))
  const daughter = family.hh === 'kid' && delivered > 0
  const turns = daughter ? DAUGHTER_TURNS : BUS_TURNS
  // Runs count from 1, so run 1 takes the first line and run 4 takes it again: 3 % 3 = 0. A
  // missing number is treated as run 1.
  const turn = turns[(Math.max(1, run.runSeq || 1) - 1) % turns.length]
  return [daughter ? 'duo' : main, turn({ route, delivered, peak: run.kind === 'peak' })]
}

function busReplies(family: FamilyRecord, run: BusHomecoming): ChatLine[] {
  // Without a score there is nothing to say about it.
  const { newReservations = 0, passMinor = 0, quality = 75, complete } = run
  const { main } = hh(family)
  const lines = [busRun(family, run)]
  // New reservations hide the income line, so one run never brings both.
  if (newReservations > 0) {
    lines.push([main, `又有 ${newReservations} 位乘客预约月卡了！大家愿意常坐你的公交，真好。`])
  } else if (passMinor > 0) {
    // passMinor is in tenths of a yuan: 125 reads as ¥12.5.
    lines.push([main, `这班月卡收入结算了 ¥${passMinor / 10}，一趟趟把乘客送到站，日子也慢慢攒起来了。`])
  }
  // A score from 65 up to 90 passes in silence, and the default of 75 lies in that gap. Advice
  // also comes after a run cut short, praise only after a complete one.
  if (quality < 65) lines.push(['dad', '开公交不用赶，一站一站来。休息好了再出车，照顾好自己和乘客。'])
  else if (complete && quality >= 90) lines.push(['dad', '这一班服务分不错！车开得稳，大家坐着才踏实。'])
  return lines
}

/** What the family says to a shift of any career. */
export function replies(
  family: FamilyRecord,
  net: number,
  { app, bus, freight, delivery, taxi }: Homecoming,
): ChatLine[] {
  const { main } = hh(family)
  if (app === 'bus') return bus ? busReplies(family, bus) : []
  // An unfinished haul falls through to the last line, where it is answered only if a taxi shift
  // came along too.
  if (app === 'freight' && freight?.complete) {
    const care = freight.health >= 98 ? '稳稳当当的，真放心。' : '下趟慢一点，平安最要紧。'
    return [[main, `货送到${freight.city}啦，辛苦了。${care}`]]
  }
  if (app === 'delivery' && delivery && delivery.delivered > 0) {
    return [[main, `今天送了 ${delivery.delivered} 单，辛苦啦。先歇一会儿，再来吃饭。`]]
  }
  return taxi ? taxiReply(family, net, taxi) : []
}

/** Where a road trip ended. */
export interface TripEnd {
  /** ids of the cities */
  origin: string
  end: string
  km: number
  /** a sight, or a service area */
  place?: { kind: string; name: string; mark?: string } | null
}

const WAITING: Partial<Record<HouseholdId, ChatLine>> = {
  solo: ['cat', '（家里摄像头）煤球在门口趴了一下午，听见钥匙响才起身。'],
  pup: ['pup', '（家里摄像头）{pup}叼着牵引绳在门口等你，尾巴摇个不停。'],
}

/**
 * Expects an end that TRIP_CITY knows, which tripMsgs checks first. The place decides before the
 * cities do, so a sight is named even when the trip ends where it began. Short trips round up to 1
 * km.
 */
function tripRemark({ origin, end, place, ...trip }: TripEnd): string {
  const city = TRIP_CITY[end]
  const km = Math.max(1, Math.round(trip.km))
  if (place?.kind === 'spot') {
    // A sight with an unknown mark, or none, borrows the remark of its city.
    const remark = TRIP_SPOT[place.mark ?? ''] ?? city.remark
    return `开了 ${km} 公里到${place.name}了？${remark}。`
  }
  if (place?.kind === 'sa') return `开了 ${km} 公里，在${place.name}歇着呢？歇够了慢慢开回来。`
  if (origin !== end) return `开了 ${km} 公里到${city.name}了？${city.remark}。`
  return `兜了 ${km} 公里又回${city.name}了？早点歇着。`
}

/** What the family says to a road trip. */
export function tripMsgs(family: FamilyRecord | null, trip: TripEnd): ChatLine[] {
  // An own-key check, so an inherited name such as "toString" doesn't pass for a city.
  if (!family?.picked || !Object.hasOwn(TRIP_CITY, trip.end)) return []
  const { origin, end, place } = trip
  // A service area isn't something to ask about as fun, so the daughter names the city instead.
  const where = place?.kind === 'spot' ? place.name : TRIP_CITY[end].name
  const asks = origin !== end || place ? `{ba}，${where}好玩吗？下次带我去！` : '{ba}，你开车去哪儿兜风啦？下次带上我！'
  // Homes without a child or a pet at the door have no first line and get the remark alone.
  const first: ChatLine | undefined = family.hh === 'kid' ? ['duo', asks] : WAITING[family.hh]
  return [...(first ? [first] : []), [hh(family).main, tripRemark(trip)]]
}

/** The parents' present for a shared note. */
export function giftMsgs(family: FamilyRecord, yuan: number, app?: string): ChatLine[] {
  const wish = app === 'bus' ? '跑公交辛苦了，到总站歇一歇。' : '换辆好点的车，开稳点。'
  const { main } = hh(family)
  return [
    ['dad', `收到你分享的游戏了！给你转了 ¥${yuan}，图个吉利。${wish}`],
    [main, main === 'sp' ? '爸非要给，你就收着吧。' : '你爸非要给，你就收着吧。'],
  ]
}
