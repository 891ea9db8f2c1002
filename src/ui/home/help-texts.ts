// What a driver should know: the tips under the settings, and the rules before his first drive.
import { KING_NEED } from '../../sim/account'
import { RAIN_X, STORM_X } from '../../sim/weather-plan'
import type { Tip } from '../settings/models/settings-model'

/**
 * Each text begins with its own colon, because it is read straight after the label. KING_NEED,
 * RAIN_X and STORM_X are taken from the simulation and follow it; figures typed into the
 * sentences, such as the speed limits or the snow fare, do not, and have to be edited by hand when
 * the rules change.
 */
export const tipRecords = (): Tip[] => [
  {
    label: '漂亮操作',
    text: '：绿灯不减速连过路口、擦肩而过、完美停靠、提前打灯变道，连起来打赏越来越多（最多 ×3）',
  },
  {
    label: 'Velmora',
    text:
      `：漂亮操作攒满 ${KING_NEED} 个就进。先发 ¥88 红包，每秒还有进账；前车让道、路口提前变绿、技术打赏增加一倍基础金额。撞车、闯灯、上人行道就掉出来。` +
      '没攒满也有用：每攒一个最高时速 +2%（速度表下面的金色刻度亮一格），进了王者模式 +25%，油门也更有劲',
  },
  { label: '平台奖励', text: '：送得快有快送奖励，全程不超速有守法奖励，手机上的冲单任务做完再拿一笔' },
  {
    label: '限速',
    text:
      '：城里大部分路限速 80，老城区和学校门口 60（路边有牌子，速度表旁边的圆牌跟着变）。' +
      '超出一点不算：娱乐模式两成以内、真实模式一成以内，速度表变黄是提醒，变红这单就没有守法奖励了',
  },
  { label: '路上的机会', text: '：红灯起步较量赢了有奖金，礼让救护车、躲过外卖电动车、不跟路怒车较劲都算漂亮操作' },
  { label: '家里', text: '：一周攒够小目标，这周王者值从 2 起步；家人群来消息回个语音，王者值 +1' },
  {
    label: '车主等级',
    text: '：每完成一单加成长值，服务分越高加得越多；升级后高速单更多、抽成更少、王者模式更长。银牌起开车时点手机上的「听单中」能选大单优先，等级越高每班次数越多',
  },
  {
    label: '下雪天',
    text: '：雪天新单车费 ×1.2，雨刮可清雪。车速越快，转弯或急刹越容易打滑；停雪后残雪仍会影响抓地，请提前减速',
  },
  {
    label: '下雨天',
    text: `：打车的人多，车费 ×${RAIN_X}。往下拨右边的雨刮拨杆刮水，不然玻璃上全是水。偶尔来一阵暴雨：车费 ×${STORM_X}，雨刮要拨到底开常速才刮得过来`,
  },
  {
    label: '车灯',
    text: '：近光天黑、下雨自动开。左拨杆上的远光钮点一下闪一下，连闪两下前车会给你让道（偶尔会把人惹毛），长按开 / 关远光',
  },
  {
    label: '喇叭',
    text: '：轻点方向盘中间按喇叭，前车旁边有空会让道；冲着同一辆车连着按喇叭或闪远光，偶尔会把人惹毛',
  },
  {
    label: '方向盘',
    text: '：挡视线或者够着别扭，开车时点左上角的设置 →「调整方向盘」，拖到顺手的位置、拉大拉小，两根拨杆和车灯钮跟着走',
  },
  { label: '真实模式', text: '：有 4 个称号只有真实模式能拿；会车别开远光（长按远光钮关掉），不然没有守法奖励' },
]

interface HelpItem {
  label: string
  /**
   * The pieces are read in order as one sentence, and a piece without the flag is plain text.
   */
  parts: { text: string; strong?: boolean }[]
}

const strong = (text: string) => ({ text, strong: true })

/**
 * Spaces and punctuation belong to the plain pieces, so the emphasis covers just the word itself.
 * The order help, for instance, alternates plain text with "绿色" and "蓝色", and its parts must stay
 * in that order to make sense.
 */
export const helpItems = (): HelpItem[] => [
  { label: '开车', parts: [{ text: '：方向盘绕圈转，刹车、油门按住；倒车点 ' }, strong('R')] },
  { label: '拨杆', parts: [{ text: '：左边转向灯（上右下左），它上面是远光钮；右边雨刮' }] },
  {
    label: '接单',
    parts: [{ text: '：手机响了向右滑，' }, strong('绿色'), { text: '接人、' }, strong('蓝色'), { text: '送到' }],
  },
  {
    label: '奖励',
    parts: [{ text: '：送得快、不超速（大部分路限速 80，速度表变红算超速）、漂亮操作，攒满进' }, strong('王者模式')],
  },
  { label: '养家', parts: [{ text: '：带回家的钱拿去实现家里的' }, strong('心愿')] },
]
