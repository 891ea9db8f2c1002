// Life with the family. Its words follow from the newest milestone, else from the career and the picture's moment.
import { money, yuan } from '../../core/money'
import type { Random } from '../../core/random'
import type { Milestone } from '../../family/wishes/milestones'
import { gameName, hashtags, invite } from '../names'
import { LONGEST } from '../posting'
import { type CareerStats, riders, routeCopy, routeStanding } from './career-stats'
import { type Cell, lines, type Note } from './note'
import { CLOSING, GAME_LINE, LEAD, MOMENT, type Moment } from './texts'

/**
 * The union is told apart by `app`, so a switch on it gives access to that career's figures.
 */
export type FamilyLife = CareerStats & {
  /** what the picture shows, and whether it was set up for the note: then it is no news */
  kind: Moment
  staged: boolean
  days: number
  trips: number
  cash: number
  score: number
  /** the driver's level, short and in full */
  lv: string
  lvName: string
  /** the household's line, with its names put in */
  home: string
  milestone: Milestone | null
}

/** Heading and subtitle of the card; title, first line and last line of the note. */
interface FamilyCopy {
  hl1: string
  hl2: string
  title: string
  lead: string
  moment: string
}

/**
 * Whole yuan below 100,000, and from there tenths of 万: 123,456 gives 123 / 10, "¥12.3万". The
 * limit is tested before rounding, so 99,999.6 still reads "¥100000".
 */
export function shortMoney(value: number): string {
  const amount = Math.abs(value)
  return `${value < 0 ? '-' : ''}¥${amount >= 100_000 ? `${Math.round(amount / 1000) / 10}万` : Math.round(amount)}`
}

/**
 * A case without `hl2` gets the line about days and savings from `taxiCopy`. It must leave the key
 * out, since an undefined value would overwrite that line.
 */
type TaxiCase = { hl1: string; hl2?: string; lead: string; titles: string[] }

/** The first that holds. */
function taxiCase({ kind, staged, days, trips, cash }: FamilyLife): TaxiCase {
  // A staged picture counts as an ordinary day, so its weather or crown does not become the
  // headline.
  const key = staged ? 'day' : kind
  // Both are worked out in advance, but each is meant for one sign: `debt` turns a negative
  // balance positive, so that "倒欠" is not followed by a minus.
  const [saved, debt] = [shortMoney(cash), shortMoney(-cash)]
  const stillPlaying = `开网约车养家小游戏，玩到第${days}天了`
  const hooked = '这个开网约车养家的小游戏有点上头'
  // Comes before the checks for beginners and debt, so neither can hide the win. A debt still
  // shows in the second line, which `taxiCopy` supplies.
  if (key === 'king') {
    const titles = ['小游戏里开网约车，今天当上Velmora', '开网约车小游戏，今天当上了Velmora']
    return { hl1: '今天我是Velmora', lead: LEAD.king, titles }
  }
  // Few trips count as well as few days: on day 5 with 2 trips the player is still a beginner,
  // though no longer on the first day.
  if (days <= 1 || trips < 3) {
    const hl1 = days > 1 ? '刚开始学着跑车养家' : '第一天开网约车'
    const hl2 = cash < 0 ? `先把倒欠的 ${debt} 补上` : '先给家里挣个菜钱'
    return { hl1, hl2, lead: LEAD.fresh, titles: [hooked, '学着开网约车养家'] }
  }
  // Past this point the balance is zero or more, which the lines about savings below rely on. It
  // also means that a debt goes before the weather.
  if (cash < 0) {
    const titles = [`小游戏里开网约车养家，倒欠${debt}了`, '开网约车养家小游戏，我倒欠钱了']
    return { hl1: '开网约车养家', hl2: `第 ${days} 天，还倒欠 ${debt}`, lead: LEAD.owing(days), titles }
  }
  const pictured = (hl1: string, lead: string, title: string, other = stillPlaying) => ({
    hl1,
    lead,
    titles: [title, other],
  })
  const storm = pictured('暴雨天也得出车', LEAD.storm, '暴雨天，在小游戏里开网约车养家')
  // Moments not listed here, and the 'day' of a staged picture, fall through to the plain words
  // about savings.
  const byMoment: Partial<Record<Moment, TaxiCase>> = {
    storm,
    bolt: storm,
    rain: pictured('下雨天也得出车', LEAD.rain, '下雨天，在小游戏里开网约车养家'),
    night: pictured('夜班跑车养家', LEAD.night, '小游戏里跑夜班开网约车，给家里攒钱', `夜班开网约车，第${days}天`),
    dusk: pictured('晚霞里再接一单', LEAD.dusk, '晚霞里开网约车，给家里攒钱'),
    fast: pictured('上高速跑趟长途', LEAD.fast, '小游戏里开网约车，跑了趟高速长途'),
    dawn: pictured('清早出车', LEAD.dawn, '清早出车，在小游戏里开网约车养家'),
  }
  // From 10,000 yuan on, the savings get the second line to themselves and the day moves up into
  // the heading.
  return (
    byMoment[key] ?? {
      ...(cash >= 10_000
        ? { hl1: `开网约车第 ${days} 天`, hl2: `给家里攒了 ${saved}` }
        : { hl1: '开网约车养家', hl2: `第 ${days} 天，给家里攒了 ${saved}` }),
      lead: `开网约车养家的第 ${days} 天。`,
      titles: [`小游戏里开网约车第${days}天，攒了${saved}`, stillPlaying, hooked],
    }
  )
}

function taxiCopy(life: FamilyLife, chance: Random): FamilyCopy {
  const { days, cash, kind } = life
  const { titles, ...words } = taxiCase(life)
  // Titles over the host's limit go before the draw, so chance picks among usable ones: with two
  // left, 0.7 gives index 1. With none left the index finds nothing and the fixed title steps in.
  const fitting = titles.filter(({ length }) => length <= LONGEST.title)
  // Must stand before the spread, so that a case with a second line of its own replaces this one.
  return {
    hl2: `开网约车第 ${days} 天，${cash < 0 ? '还倒欠' : '给家里攒了'} ${shortMoney(Math.abs(cash))}`,
    ...words,
    title: fitting[Math.floor(chance() * fitting.length)] ?? '开网约车养家',
    moment: MOMENT[kind],
  }
}

/**
 * A milestone outranks the career. Chance is drawn on the taxi path alone; the other copies are
 * fixed.
 */
function famCopy(life: FamilyLife, chance: Random): FamilyCopy {
  const savings = ` · 家庭存款 ${shortMoney(life.cash)}`
  if (life.milestone) {
    const { title: hl1, detail: hl2 } = life.milestone
    return {
      hl1,
      hl2,
      title: '在开车小游戏里，家又变好了',
      lead: `${LEAD.milestone}：${hl2}。`,
      moment: CLOSING.milestone,
    }
  }
  switch (life.app) {
    case 'freight':
      return {
        ...{ hl1: '把货和收入带回家', hl2: `送达 ${life.freightDelivered} 单${savings}` },
        ...{ title: '在小游戏里开货车，跨城送货', lead: LEAD.freight, moment: CLOSING.freight },
      }
    case 'delivery':
      return {
        ...{ hl1: '今天骑车送外卖', hl2: `送达 ${life.deliveryDelivered} 单${savings}` },
        ...{ title: '在小游戏里骑车送外卖', lead: LEAD.delivery, moment: CLOSING.delivery },
      }
    case 'bus': {
      // The ending is added here, because a line without monthly passes must not mention them.
      const { name, heading, lead, passes } = life.busRoute
      const moment = CLOSING.bus + (passes ? '与月卡预约。' : '。')
      return { hl1: heading, hl2: name + savings, title: `在小游戏里开${name}`, lead: `在游戏里，${lead}`, moment }
    }
    default:
      return taxiCopy(life, chance)
  }
}

/** How far the player has come: for the card, and in a sentence. */
function standing(life: FamilyLife): [stats: Cell[], line: string] {
  const { days, trips, cash, score } = life
  const savings = `，家庭存款 ${money(cash)}。`
  switch (life.app) {
    case 'bus':
      return [
        [['累计班次', `${life.busRuns} 班`], ['线路星级', `${life.busStars} 星`], riders(life)],
        `公交累计运营 ${life.busRuns} 班，${routeStanding(life)}${savings}`,
      ]
    case 'freight':
      return [
        [
          ['货运交付', `${life.freightDelivered} 单`],
          ['货运口碑', `${life.freightPoints}`],
          ['所在地', life.freightCity],
        ],
        `已经交付 ${life.freightDelivered} 单，货运口碑 ${life.freightPoints}${savings}`,
      ]
    case 'delivery': {
      const net = money(life.deliveryIncome - life.deliveryCost)
      return [
        [
          ['外卖送达', `${life.deliveryDelivered} 单`],
          ['配送净收入', net],
          ['收工记录', `${life.deliveryRuns} 班`],
        ],
        `已经送达 ${life.deliveryDelivered} 单，配送净收入 ${net}${savings}`,
      ]
    }
    // The taxi. Before the first day is over the sentence drops its figures, while the cells still
    // show them.
    default: {
      const account = cash < 0 ? `还倒欠 ${yuan(-cash)}` : `存款 ${yuan(cash)}`
      const career = `我在游戏里跑了 ${days} 天、${trips} 单，服务分 ${score.toFixed(2)}，现在是${life.lvName}，${account}。`
      return [
        [
          ['完单', `${trips} 单`],
          ['服务分', score.toFixed(2)],
          ['车主等级', life.lv],
        ],
        days < 1 ? '我刚在游戏里上岗。' : career,
      ]
    }
  }
}

/**
 * Copy and standing are worked out separately: a milestone changes the headline and the closing
 * words, but the figures stay those of the career. In the card's model `life` is spread first, so
 * the card's own fields win over members of the same name.
 */
export function famNote(life: FamilyLife, chance: Random): Note {
  const { app, cash, milestone } = life
  const { hl1, hl2, title, lead, moment } = famCopy(life, chance)
  const [stats, progress] = standing(life)
  // Follows the game's name in the text without a separator, so it has to read on from there. The
  // bus builds its line from the current route.
  const game = app === 'bus' ? `是个就能直接玩的 3D 公交小游戏：${routeCopy(life.busRoute)}` : GAME_LINE[app]
  return {
    card: {
      layout: 'cover',
      model: {
        ...life,
        tag: '我的城市生活',
        heading: hl1,
        coverHeading: app === 'taxi' && !milestone ? '在另一座城，过自己的小日子' : hl1,
        subtitle: app === 'bus' && milestone ? `${life.busRoute.name} · ${hl2}` : hl2,
        caption: milestone?.detail,
        label: cash < 0 ? '家庭账本 · 倒欠' : '为家里慢慢攒下的存款',
        value: money(cash),
        negative: cash < 0,
        stats,
        note: '跑完这一程，家还在等我。',
      },
    },
    title,
    text: lines(
      lead,
      gameName(app) + game,
      progress + life.home,
      moment,
      invite(app),
      hashtags(app, '小游戏', '模拟驾驶', '小工具'),
    ),
  }
}
