// What a driver has collected: roads and titles.
import { gameName, hashtags, invite } from '../names'
import type { TurfStats } from '../road-collection'
import type { CareerStats } from './career-stats'
import { lines, type Note } from './note'

/** on the card and in the text */
export const ROADS_SHOWN = 5

/**
 * The text counts the whole collection but names at most ROADS_SHOWN roads, in the order given:
 * with 8 roads it says 8 and lists the first 5. Without roads, title and text both turn into an
 * outlook on the next shift, and `best` goes unmentioned.
 */
export function turfNote(stats: TurfStats): Note {
  const { roads, best } = stats
  const shown = roads.slice(0, ROADS_SHOWN).map(({ name, count }) => `${name} ${count} 连`)
  return {
    card: { layout: 'roads', model: stats },
    title: roads.length ? `我在游戏里收藏了${roads.length}条道路` : '下一班，开启道路收藏',
    text: lines(
      roads.length
        ? `在${gameName('taxi')}里，我已收藏 ${roads.length} 条道路，最高连击纪录 ${best} 连。\n${shown.join('、')}。`
        : `刚在${gameName('taxi')}出车，下一班，开启道路收藏。`,
      invite('taxi'),
      hashtags('taxi', '模拟驾驶', '小工具'),
    ),
  }
}

export interface EarnedTitle {
  name: string
  desc: string
  /** times earned */
  n: number
  /** only realistic driving earns it */
  real: boolean
  /** titles of its wall: earned, and all */
  got: number
  all: number
}

/**
 * Works for each career: the game's name and tags follow `app`, while the invitation keeps the
 * taxi's words for playing. The number of times earned enters the text from the second time on.
 */
export function titleNote({ name, desc, n, real, got, all }: EarnedTitle, career: CareerStats): Note {
  const { app } = career
  // A bus card shows its line in this place instead, so there the realistic mode is mentioned in
  // the text alone.
  const earnedBy = real ? '真实驾驶模式专属' : '把开过的路，变成自己的成绩'
  return {
    card: {
      layout: 'cover',
      model: {
        ...career,
        tag: '称号收藏',
        heading: '这枚称号，亲手跑来',
        subtitle: app === 'bus' ? `当前线路 · ${career.busRoute.name}` : earnedBy,
        caption: desc,
        label: '我拿到了',
        value: name,
        valueSize: 65,
        stats: [
          ['累计获得', `${n} 次`],
          ['称号墙', `${got} / ${all}`],
        ],
        note: '下一枚称号，下一次出发。',
      },
    },
    title: `我拿到了称号「${name}」`,
    text: lines(
      `在${gameName(app)}里拿到了称号「${name}」：${desc}。${n > 1 ? `已经拿了 ${n} 次。` : ''}`,
      real && '这个称号只有真实驾驶模式能拿：方向盘一圈多、转向灯自己拨，开出来的才算数。',
      `称号墙已经点亮 ${got} / ${all} 个，你能拿几个？`,
      invite(app, 'taxi'),
      hashtags(app, '模拟驾驶', '小工具', '小游戏'),
    ),
  }
}
