// The family's savings, as the career of the home screen sees them; and an invitation to the game.
import { money } from '../../core/money'
import { gameName, hashtags, invite } from '../names'
import { type CareerStats, riders, routeCopy, routeStanding } from './career-stats'
import { type Cell, km, lines, type Note, withAmount } from './note'
import { GAME_PITCH, SAVINGS } from './texts'

/**
 * The app field decides which career's figures can be read, so the functions below switch on it
 * first. The taxi's figures and the cash are there whatever the career.
 */
export type Savings = CareerStats & {
  /**
   * In whole yuan, below zero for a debt. It goes to money as it is, unlike the minor units of
   * receipts, which are divided by 10 first.
   */
  cash: number
  /** of the taxi: rating, orders, the percent of good ratings if there are any, km, days and titles */
  score: number
  trips: number
  /**
   * Null is not 0: without ratings the card says 暂无 and the story leaves the phrase out, while 0
   * is shown as 0%.
   */
  good: number | null
  km: number
  days: number
  titles: number
  /** the household's name; empty until one is chosen */
  hh: string
}

/**
 * Six cells for whichever career, a number for which columnsFor gives three columns. Adding or
 * removing one changes how the rows fill.
 */
function statsOf(it: Savings): Cell[] {
  switch (it.app) {
    case 'bus':
      return [
        ['累计班次', `${it.busRuns} 班`],
        ['累计完整班次', `${it.busComplete} 班`],
        ['线路口碑', `${it.busStars} 星`],
        ['公交总里程', km(it.busKm)],
        riders(it),
        ['线路', it.busRoute.name],
      ]
    case 'freight':
      return [
        ['货运交付', `${it.freightDelivered} 单`],
        ['货运口碑', `${it.freightPoints}`],
        ['所在地', it.freightCity],
        ['运输里程', km(it.freightKm)],
        ['运输记录', `${it.freightRuns} 趟`],
        ['货运车辆', `${it.freightVehicles} 辆`],
      ]
    case 'delivery':
      // Net income is worked out here, as deliveryIncome is what came in before costs; the costs
      // then have a cell of their own.
      return [
        ['外卖送达', `${it.deliveryDelivered} 单`],
        ['收工记录', `${it.deliveryRuns} 班`],
        ['配送净收入', money(it.deliveryIncome - it.deliveryCost)],
        ['电费与修车', money(it.deliveryCost)],
        ['商铺', `${it.deliveryShops} 家`],
        ['小区', `${it.deliveryCommunities} 个`],
      ]
    // The taxi has no case of its own, so a new career without one would be shown with the taxi's
    // figures.
    default:
      return [
        ['服务分', it.score.toFixed(2)],
        ['累计完单', `${it.trips} 单`],
        ['好评率', it.good === null ? '暂无' : `${it.good}%`],
        ['总里程', km(it.km)],
        ['出车', `${it.days} 天`],
        ['称号', `${it.titles} 个`],
      ]
  }
}

function taxiStory({ cash, score, trips, good, km, days, titles, hh }: Savings): string {
  // The optional phrases bring their own leading comma, so that leaving one out leaves no stray
  // punctuation.
  const rated = good === null ? '' : `，好评率 ${good}%`
  // One decimal below 100 km, none from there on: 12.34 gives 12.3 and 123.4 gives 123. A driver
  // with no distance yet has no such phrase.
  const driven = km > 0 ? `，一共开了 ${km.toFixed(km < 100 ? 1 : 0)} 公里` : ''
  // These are joined into one line without breaks. If none applies the line is empty, and lines
  // drops it.
  const home = [
    hh && `家庭背景：${hh}。`,
    titles > 0 && `称号墙点亮了 ${titles} 个。`,
    cash < 0 && '先把窟窿补上再说……',
  ]
  return lines(
    `开网约车 ${days} 天：${cash < 0 ? '还倒欠' : '存款'} ${money(cash)}，服务分 ${score.toFixed(2)}，累计完单 ${trips} 单${rated}${driven}。`,
    home.filter(Boolean).join(''),
  )
}

/** How the title begins, and what follows the game's name. */
function wordsOf(it: Savings): [title: string, story: string] {
  // Ends with its own full stop and has no subject, so each story that uses it must lead into it
  // and may go on directly after it.
  const shared = `共用的家庭存款：${money(it.cash)}。`
  switch (it.app) {
    case 'bus':
      // The story is set straight after the game's name in cashNote, so its first line has to read
      // on from there. The highlight of the last shift is skipped when there is none.
      return [
        '开公交攒家底',
        lines(
          routeCopy(it.busRoute),
          `公交累计运营 ${it.busRuns} 班，完整跑完 ${it.busComplete} 班；${routeStanding(it)}。`,
          it.busHighlight && `上一班高光：${it.busHighlight}。`,
          `和Tessaline${shared}${SAVINGS.bus.end}`,
        ),
      ]
    case 'freight':
      return [
        '跨城送货攒家底',
        lines(
          `${SAVINGS.freight.work}，已经送达 ${it.freightDelivered} 单，运输 ${it.freightKm.toFixed(1)} 公里，货运口碑 ${it.freightPoints}。`,
          `目前在${it.freightCity}，和其他职业${shared}${SAVINGS.freight.end}`,
        ),
      ]
    case 'delivery':
      return [
        '送外卖攒家底',
        lines(
          `${SAVINGS.delivery.work}，已经送达 ${it.deliveryDelivered} 单。`,
          `和其他职业${shared}${SAVINGS.delivery.end}`,
        ),
      ]
    default:
      return [`跑车第 ${it.days} 天`, taxiStory(it)]
  }
}

export function cashNote(it: Savings): Note {
  const { app, cash, hh } = it
  // Exactly 0 counts as savings, not as a debt.
  const owes = cash < 0
  const [title, story] = wordsOf(it)
  const together = hh ? `和${hh}一起，把日子过好` : '跑过的每一程，都在这里'
  // The spread comes first so that the fields below win. It also carries app,
  // mortgageRemainingTerms and, for a bus driver, busRoute to the card. In the title the sum may
  // be dropped: 跨城送货攒家底 has 7 units, and a debt of 123456.7 with its words adds 14, one over the
  // limit of 20.
  return {
    card: {
      layout: 'cover',
      model: {
        ...it,
        tag: '我的账本',
        heading: owes ? '日子，一趟一趟来' : '小日子，慢慢攒',
        subtitle: app === 'bus' ? it.busRoute.name : together,
        label: owes ? '家庭账本 · 倒欠' : '家庭账本 · 存款',
        value: money(cash),
        negative: owes,
        stats: statsOf(it),
      },
    },
    title: withAmount(title, `，${owes ? '倒欠' : '存款'} ${money(cash)}`),
    text: lines(
      `在${gameName(app)}${story}`,
      (app === 'taxi' ? '你能攒下多少？' : '') + invite(app),
      hashtags(app, '打工人', '模拟驾驶', '小工具'),
    ),
  }
}

/**
 * Has no entry for the bus, whose heading comes from its route; gameNote must have returned for
 * the bus before it looks here.
 */
const GAME_HEADINGS = { taxi: '这座城，等我出车', freight: '沿着公路，去远方', delivery: '骑进这座小城' }

export function gameNote(it: Savings): Note {
  const { app, cash, days } = it
  const tags = hashtags(app, '模拟驾驶', '小工具', '小游戏')
  // What both kinds of invitation share. The words and stats are added after it, so they replace
  // whatever the savings bring under the same names.
  const poster = { ...it, tag: '一起出发', label: '我的家庭存款', value: money(cash), negative: cash < 0 }
  // A bus driver invites to his line, with its name in the title and the route's own words in the
  // text. Returning here also narrows app for the lookup in GAME_HEADINGS.
  if (app === 'bus') {
    const { name, heading, note, passengers } = it.busRoute
    const stats: Cell[] = [
      ['累计班次', `${it.busRuns} 班`],
      ['服务乘客', passengers],
    ]
    return {
      card: { layout: 'cover', model: { ...poster, heading, subtitle: name, stats, note } },
      title: `${name}，一起出车`,
      text: lines(`在${gameName(app)}${routeCopy(it.busRoute)}`, invite(app), tags),
    }
  }
  const stats: Cell[] = [
    ['出车记录', `${days} 天`],
    ['家庭生活', '慢慢变好'],
  ]
  const words = {
    heading: GAME_HEADINGS[app],
    subtitle: '在小游戏里，过另一种城市生活',
    note: '接单、出发，把收入带回家。',
  }
  // The heading and the hashtags follow the career, but the title and the pitch speak of the taxi
  // for the other careers too. Before the first day of driving the line that compares savings is
  // left out.
  return {
    card: { layout: 'cover', model: { ...poster, ...words, stats } },
    title: '开网约车养家，谁来一起跑？',
    text: lines(
      GAME_PITCH,
      days > 0 && `我已经出车 ${days} 天，存款 ${money(cash)}，谁来跟我比比？`,
      invite(app, 'taxi'),
      tags,
    ),
  }
}
