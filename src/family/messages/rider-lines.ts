// What the family writes to a delivery rider.
import type { Random } from '../../core/random'
import type { FamilyRecord } from '../record'
import {
  always,
  type DriveMessage,
  evening,
  lunch,
  MARRIED,
  type MessageRow,
  type Moment,
  night,
  pickMsg,
  raining,
  SINGLE,
} from './drive-messages'

/**
 * `candidates` adds the family as `f` to this before it asks a row's condition, so a condition can
 * use both.
 */
export interface RiderMoment extends Moment {
  /** orders of this shift, and those of them that came late */
  delivered: number
  late: number
}

/**
 * From 11 to 13.5 and from 17 to 22, each end excluded: at 15 no mealtime line fits.
 */
const mealtime = (now: Moment) => lunch(now) || evening(now)
const wasLate = ({ late }: RiderMoment) => late >= 1

/**
 * Rows without households, dv2 and dv7, reach all five homes. `seen` knows a line by its id alone,
 * so an id must not occur among the taxi lines either.
 */
export const DELIVERY_MSGS: readonly MessageRow<RiderMoment>[] = [
  ['dv1', 'mom', '头盔扣上没有？不是顶着，是扣上。', always, 1, SINGLE],
  ['dv2', 'dad', '路口离大车远点。它看不见你。', always],
  ['dv3', 'mom', '别人的饭都送到了，你自己那口呢？', mealtime, 2, SINGLE],
  ['dv4', 'mom', '楼下过去个送餐的，我喊了一声，不是你。', always, 1, SINGLE],
  ['dv5', 'mom', '雨衣是给你穿的，别光盖着餐箱。', raining, 4, SINGLE],
  ['dv6', 'sp', '下雨了，骑慢点。汤洒了能赔，你不行。', raining, 4, MARRIED],
  ['dv7', 'dad', '夜里骑，灯开着。井盖绕着走。', night, 3],
  ['dv8', 'mom', '爬了多少层楼啦？兜里那个鸡蛋吃了吧。', ({ delivered }) => delivered >= 5, 2, SINGLE],
  ['dv9', 'sp', '我要是点个外卖，能把你派回来吗？', mealtime, 2, MARRIED],
  ['dv10', 'sp', '晚了就晚了。约会你也迟到，我给差评了吗？', wasLate, 3, MARRIED],
  ['dv11', 'mom', '晚几分钟饿不坏人，你可别抢红灯。', wasLate, 3, SINGLE],
  ['dv12', 'duo', '{ba}，你的箱子装得下我吗？我想被送一次。', always, 2, ['kid']],
  ['dv13', 'duo', '你送了那么多好吃的，一口都没偷吃吗？', ({ delivered }) => delivered >= 3, 2, ['kid']],
  ['dv14', 'cat', '（家里摄像头）煤球把自己装进了外卖袋。', always, 2, ['solo']],
  ['dv15', 'pup', '（家里摄像头）过一辆电动车，{pup}抬一次头。', always, 2, ['pup']],
]

/**
 * Ties the draw to the rider's pool. It returns null when nothing fits, and otherwise marks the
 * line as said.
 */
export const pickDeliveryMsg = (
  family: FamilyRecord,
  context: RiderMoment,
  used: Record<string, boolean>,
  random: Random,
): DriveMessage | null => pickMsg(DELIVERY_MSGS, family, context, used, random)
