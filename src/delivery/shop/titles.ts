// Every delivery earns one title: the first of the table that fits it.
import type { Handoff } from '../constants'
import { isSpilled, note } from '../money/rating'
import type { DeliveryOrder } from '../record'

/**
 * What a rule may ask beyond the order itself. The handoff may be missing or null, and a rule has
 * to cope with both.
 */
export interface TitleFacts {
  onTime: boolean
  stars: number
  rain: boolean
  raincoat: boolean
  /** its id */
  period: string
  handoff?: Handoff | null
}

export interface RiderTitle {
  id: string
  name: string
  /** on the card that he shares */
  desc: string
  /** how to earn it, for who has bought the guide */
  hint: string
  limited?: true
  earned(order: DeliveryOrder, facts: TitleFacts): boolean
}

const isPerfect = ({ onTime, stars }: TitleFacts) => onTime && stars === 5

/**
 * Order decides: titleFor stops at the first row that fits, so narrow rows stand above broad ones.
 * When nothing above them fits, a night delivery upstairs, on time with 5 stars, becomes 'door'
 * and not 'night'. The last row fits any order and has to stay last, or a row below it could not
 * be earned.
 */
export const titleConfig: readonly RiderTitle[] = [
  {
    id: 'sponsor',
    name: 'Ferrow赞助人',
    desc: '在外卖还是Ferrow版的时候就装上了它',
    hint: '限定：安装过外卖Ferrow版的玩家专属，已绝版。',
    limited: true,
    // No delivery earns it, but titleInfo still finds its name and text here.
    earned: () => false,
  },
  {
    id: 'rain',
    name: '风雨骑士',
    desc: '下着雨也穿好雨衣，准时送到还拿了 5 星',
    hint: '雨天穿着雨衣，准时 5 星送达。',
    earned: (_, facts) => facts.rain && facts.raincoat && isPerfect(facts),
  },
  {
    id: 'water',
    name: '带水小天使',
    desc: '顺路帮顾客带了一瓶水',
    hint: '答应顾客顺路带水，并把水送到。',
    earned: ({ water }) => water === 'got',
  },
  {
    id: 'gate',
    name: '门岗通行证',
    desc: '车停门口，跑进小区也准时送到',
    hint: '门禁单准时送达。',
    earned: ({ gate }, { onTime }) => !!gate && onTime,
  },
  {
    id: 'call',
    name: '马上就到',
    desc: '顾客打电话催单，说到就到',
    hint: '接了催单电话，这单仍然准时送达。',
    earned: ({ call }, { onTime }) => call === 'replied' && onTime,
  },
  // Notes come only with orders upstairs, which would else all earn the next one.
  {
    id: 'note',
    name: '备注达人',
    desc: '顾客的备注一字不落',
    hint: '按顾客备注敲门或放门口，5 星送达。',
    // Without a note the left side of the comparison is undefined, and so may the handoff be; the
    // check in front keeps two missing values from counting as a match. Being late does no harm
    // here.
    earned: (order, { handoff, stars }) => !!handoff && note(order)?.[0] === handoff && stars === 5,
  },
  {
    id: 'door',
    name: '送货上门',
    desc: '一层层送上楼，准时 5 星',
    hint: '上楼单准时 5 星送到门口。',
    earned: ({ kind }, facts) => kind === 'up' && isPerfect(facts),
  },
  {
    id: 'night',
    name: '深夜食堂',
    desc: '夜宵也准时送到',
    hint: '夜宵饭点准时送达。',
    earned: (_, { period, onTime }) => period === 'night' && onTime,
  },
  {
    id: 'along',
    name: '顺路王',
    desc: '顺路接单，一趟送两家',
    hint: '接顺路单并准时送达。',
    earned: ({ along }, { onTime }) => !!along && onTime,
  },
  {
    id: 'spill',
    name: '一路汤汤水水',
    desc: '餐洒了，但还是送到了',
    hint: '餐洒了，但还是送到了。',
    earned: isSpilled,
  },
  {
    id: 'repair',
    name: '修车铺 VIP',
    desc: '送一单，修一回车',
    hint: '这一单路上撞车被收了维修费。',
    earned: ({ repaired }) => !!repaired,
  },
  { id: 'rider', name: '落霞送餐员', desc: '把这一单送到了', hint: '完成一次送达。', earned: () => true },
]

/**
 * The closing 'rider' row fits whatever comes, which is what the non-null assertion rests on.
 */
export const titleFor = (order: DeliveryOrder, facts: TitleFacts): string =>
  titleConfig.find(title => title.earned(order, facts))!.id

/**
 * Takes any value, as from a stored record; an id that is not in the table gives null.
 */
export const titleInfo = (id: unknown): RiderTitle | null => titleConfig.find(title => title.id === id) ?? null
