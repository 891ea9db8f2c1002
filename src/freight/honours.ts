// What a truck driver can become, and the titles that a delivery can earn.

export const growthConfig = {
  /** reputation from which exclusive offers appear, and from which they pay the higher premium */
  exclusivePoints: 24,
  expertPoints: 45,
  exclusiveRate: 0.06,
  expertRate: 0.08,
  titles: [
    { points: 0, name: '见习货运' },
    { points: 9, name: '稳当司机' },
    { points: 24, name: '城际熟手' },
    { points: 45, name: '可靠承运人' },
    { points: 75, name: '金牌货运' },
  ],
} as const

/**
 * These ids are also the keys of the title counts in a save, and the inspection refuses a count
 * whose key isn't in titleConfig. Renaming or dropping an id therefore makes saves that hold it
 * unreadable. An id added here alone still compiles, but titleInfo finds nothing for it until
 * titleConfig has an entry.
 */
export type TitleId =
  | 'steady'
  | 'fragile'
  | 'mission'
  | 'flash'
  | 'provincial'
  | 'snow'
  | 'heavy'
  | 'coach'
  | 'signals'
  | 'sway'
  | 'scatter'
  | 'repair'
  | 'delivery'

/**
 * Text for one title. The condition is only told to the player in hint; nothing in this list tests
 * it, so the numbers in a hint must be kept equal to those of the code that awards the title.
 */
export interface DeliveryTitle {
  id: TitleId
  name: string
  desc: string
  hint: string
  /** needs real driving for the whole run */
  real?: true
}

/** In the order of the wall. */
export const titleConfig: readonly DeliveryTitle[] = [
  { id: 'steady', name: '货稳如山', desc: '一路稳稳，把货完好送到', hint: '完整度 100%，全程无碰撞、无急刹。' },
  { id: 'fragile', name: '易碎品守护者', desc: '易碎品也能完好送达', hint: '易碎品以 100% 完整度交付。' },
  { id: 'mission', name: '使命必达', desc: '抢修急件，准时送到', hint: '抢修急件准时交付，完整度至少 98%。' },
  {
    id: 'flash',
    name: '货运闪电',
    desc: '急件提前到，路上也守法',
    hint: '急件至少提前 20% 交付，全程无交通违规并获得守法奖励。',
  },
  {
    id: 'provincial',
    name: '省道老司机',
    desc: '省道上也走得稳稳当当',
    hint: '走省道完成交付，全程无交通违规、无碰撞。',
  },
  {
    id: 'snow',
    name: '雪路镖师',
    desc: '雪路慢行，货物稳稳送到',
    hint: '至少一半载货里程实际下雪，全程无碰撞，完整度至少 98%。',
  },
  {
    id: 'heavy',
    name: '重载老手',
    desc: '整批重货，轻松稳稳送达',
    hint: '整批补货完成交付，全程无急刹，完整度至少 98%。',
  },
  {
    id: 'coach',
    name: '长车教练',
    desc: '长车稳稳开，货物完好到',
    hint: '箱式货车或重型卡车全程真实驾驶，无交通违规、无碰撞，完整度 100%。',
    real: true,
  },
  {
    id: 'signals',
    name: '打灯标兵',
    desc: '每次变道转弯，都提前打灯',
    hint: '全程真实驾驶，至少 8 次有效提前手动打灯，且没有漏打灯。',
    real: true,
  },
  { id: 'sway', name: '移动摇摇乐', desc: '货物一路跟着左右摇摆', hint: '完成交付，猛转向造成至少 5 次货损。' },
  { id: 'scatter', name: '散装运输', desc: '出发是整箱，到站像散装', hint: '易碎品交付时完整度低于 80%。' },
  { id: 'repair', name: '修车厂常客', desc: '送货一路，修车一路', hint: '完成交付，本趟至少 3 次责任碰撞。' },
  { id: 'delivery', name: '城际送货人', desc: '把这一趟货送到了', hint: '完成一次交付。' },
]

/**
 * Takes unknown so that an id straight from a save can be asked about. Whatever matches no entry
 * gives undefined, which isEarned treats as a bad receipt.
 */
export const titleInfo = (id: unknown): DeliveryTitle | undefined => titleConfig.find(title => title.id === id)
