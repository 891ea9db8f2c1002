// Once a year, the first shift that ends on a festival is greeted with it.
import { twoDigits } from '../../core/figures'
import type { HouseholdId } from '../households'
import type { ChatLine, FamilyRecord } from '../record'

/**
 * Both tables below lean on this union. A new name here won't compile until FEST_MSGS has a line
 * for each household, but nothing demands a date for it, and without one it is never greeted.
 */
type Festival = 'chongyang' | 'dongzhi' | 'yuandan' | 'chuxi' | 'chunjie' | 'yuanxiao'

/** Written down: browsers don't agree on the lunar calendar, and some have the new year of 2027 a day late. */
const FEST_DATES: Readonly<Record<string, Festival>> = {
  '2026-10-18': 'chongyang',
  '2026-12-22': 'dongzhi',
  '2027-01-01': 'yuandan',
  '2027-02-05': 'chuxi',
  '2027-02-06': 'chunjie',
  '2027-02-20': 'yuanxiao',
  '2027-10-08': 'chongyang',
  '2027-12-22': 'dongzhi',
  '2028-01-01': 'yuandan',
  '2028-01-25': 'chuxi',
  '2028-01-26': 'chunjie',
  '2028-02-09': 'yuanxiao',
  '2028-10-26': 'chongyang',
  '2028-12-21': 'dongzhi',
}

export const FEST_MSGS: Readonly<Record<Festival, Readonly<Record<HouseholdId, ChatLine>>>> = {
  chongyang: {
    solo: ['mom', '今天重阳，你爸非要爬山，爬到一半坐下吃糕了。给你留了两块。'],
    couple: ['sp', '重阳节，两边爸妈的电话都得打，别又只打一边。我盯着呢。'],
    kid: ['duo', '{ba}，今天是老人的节日。{ye}说他不老，可是他吃了三块重阳糕。'],
    folks: ['mom', '重阳糕蒸上了，枣多的那头给你留着。你爸下楼看菊花，到现在没回来。'],
    pup: ['mom', '重阳登高，我和你爸爬了个小坡，歇了四回。{pup}要是来，能替我们爬三趟。'],
  },
  dongzhi: {
    solo: ['mom', '冬至了，饺子得吃。速冻的也行，别吃六个就说饱了。'],
    couple: ['sp', '冬至！我包饺子，你回来负责夸。破了皮的算馄饨。'],
    kid: ['duo', '{ba}，我包了一个饺子，它站不住，我让它躺着了。那个是你的。'],
    folks: ['mom', '饺子等你回来再下。你爸已经问了四遍水开没开。'],
    pup: ['mom', '冬至的饺子别分给{pup}，馅里有葱。它怎么看你都不行。'],
  },
  yuandan: {
    solo: ['mom', '元旦啦，新挂历给你买好了，上面印着猫，比煤球瘦。'],
    couple: ['sp', '新年第一天，咱家账本翻新页了。头一笔我先记上：馄饨两碗。'],
    kid: ['duo', '{ba}，今天是新的一年了，可是我松的还是去年那颗牙。'],
    folks: ['mom', '新年头一天，早饭给你卧了两个蛋。你爸说一个就够，没听他的。'],
    pup: ['pup', '（家里摄像头）新的一年，{pup}照旧早上六点掀了你的被子。'],
  },
  chuxi: {
    solo: ['mom', '年三十了，跑完就回家来。碗筷摆好了，给煤球也摆了个碟子。'],
    couple: ['sp', '春联我贴好了，福字是故意贴倒的，横批不是。你回来帮我扶凳子。'],
    kid: ['duo', '{ba}快回来！{spk}说你不到不开饭，我已经偷吃了一个丸子。'],
    folks: ['mom', '年夜饭就等你了。鱼还没下锅，下早了你爸要念一晚上。'],
    pup: ['mom', '年三十带上{pup}一起回来。它怕鞭炮，我把里屋给它收拾出来了。'],
  },
  chunjie: {
    solo: ['mom', '过年好！红包压在你枕头底下了，多大都有。'],
    couple: ['sp', '过年好！今天不许说“再跑一单”，说一次罚一个红包。'],
    kid: ['duo', '{ba}过年好！我先拜年，再吃一块糖。'],
    folks: ['mom', '过年好！红袜子放你床头了，不许说不穿。'],
    pup: ['pup', '（家里摄像头）{pup}系着红围巾坐在门口，来一个人就递一回爪子。'],
  },
  yuanxiao: {
    solo: ['mom', '元宵节，汤圆煮六个就好。黑芝麻的烫嘴，别急。'],
    couple: ['sp', '汤圆煮好了，有一个露馅的我吃掉了，你就当没这回事。'],
    kid: ['duo', '{ba}，我的灯笼是兔子，走两步耳朵就掉。你快回来，帮我拿耳朵。'],
    folks: ['mom', '汤圆有芝麻的有花生的。你爸说他不爱吃甜的，吃了九个。'],
    pup: ['pup', '（家里摄像头）窗外有人放灯，{pup}看了半个钟头，一声没叫。'],
  },
}

/** Greetings remembered. */
export const GREETINGS_KEPT = 12

/** The device's date, as "2027-02-06". */
export function today(now = new Date()): string {
  // Local time, because the festival is the one on the driver's own calendar: at one in the
  // morning in China the UTC date is still yesterday's. Months count from 0, hence the 1 added.
  // The padding matters since the date is looked up as an exact string, and "2027-2-6" would find
  // nothing.
  return `${now.getFullYear()}-${twoDigits(now.getMonth() + 1)}-${twoDigits(now.getDate())}`
}

/**
 * Asking has an effect: a greeting that is returned is also marked as seen, so a second call on
 * the same day gives null. Call it only when the line will really be posted. Dates outside the
 * table give null as well.
 */
export function festivalMessage(family: FamilyRecord, date = today()): ChatLine | null {
  const festival = FEST_DATES[date]
  // The year is part of the key, as in "2027-chunjie", so the same festival is greeted again next
  // year. On an ordinary day the key ends in "undefined", but the check below returns before it
  // could be stored.
  const key = `${date.slice(0, 4)}-${festival}`
  if (!family.picked || !festival || family.festSeen.includes(key)) return null
  // The oldest keys drop out first. A full year in the table has six festivals, so twelve keys
  // reach back two years.
  family.festSeen = [...family.festSeen, key].slice(-GREETINGS_KEPT)
  return FEST_MSGS[festival][family.hh]
}
