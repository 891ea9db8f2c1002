// The title of a delivery, the wall of those earned, and how far the driver has come.
import { cityName, originalCities } from '../atlas/cities'
import type { Career, FreightShift } from '../career/record'
import { newGrowth, recordOf } from './career'
import { growthConfig, type TitleId, titleConfig } from './honours'
import { tier } from './king/offer'
import type { FreightCareer, FreightMoney } from './record'
import { breaksLaw, newTitleStats, timeLeft } from './run'
import { vehicleSpec } from './trucks'

/** The first that holds. The comic ones come first: whoever has earned one gets no proud one. */
export function awardTitle({ freight: run, today }: FreightShift, { lawMinor = 0 }: FreightMoney): TitleId {
  const { offer, health } = run
  // A run stored without stats gets a set made with false, whereas start makes its own with true.
  const t = run.titleStats ?? newTitleStats(false)
  const [fragile, urgent] = [offer.cargo === 'fragile', offer.cargo === 'urgent']
  // Counts of the run and fines of the day are added up; a single one of them is enough to lose
  // `clean`.
  const offences = t.reds + t.walks + t.yellow + t.noSig + today.fines
  const clean = t.fullRun && !t.lawBroken && !offences && !breaksLaw(run.lawFlags ?? {})
  // Exactly 60 real seconds are not enough, and any funSeconds at all spoil it.
  const real = t.fullRun && t.realSeconds > 60 && !t.funSeconds
  const [whole, intact] = [health === 100, health >= 98]
  // The order of the rows decides: fragile cargo at 79 after three crashes is 'scatter', not
  // 'repair'. For 'snow', 10 loaded km need at least 5 in snow, and the test for more than 0 keeps
  // a run without loaded km from passing as 0 >= 0. For 'flash', a deadline of 300 s with 60 s
  // left means 240 s used, which just meets 300 * 0.8. It also needs lawMinor above 0, so it
  // cannot hold when the money carries none.
  const earned: [TitleId, boolean][] = [
    ['scatter', fragile && health < 80],
    ['sway', t.swayDamage >= 5],
    ['repair', t.crashes >= 3],
    ['snow', t.fullRun && t.loadedKm > 0 && t.snowKm >= t.loadedKm / 2 && !t.impacts && intact],
    ['coach', real && vehicleSpec(run.vehicle).longBody && clean && !t.impacts && whole],
    ['signals', real && t.sigOk >= 8 && !t.noSig],
    ['flash', urgent && offer.dueSeconds - timeLeft(run) <= offer.dueSeconds * 0.8 && clean && lawMinor > 0],
    ['mission', urgent && offer.urgency === 2 && timeLeft(run) >= 0 && intact],
    ['heavy', t.fullRun && offer.batchId === 'bulk' && !t.hardBrakes && intact],
    ['fragile', fragile && whole],
    ['provincial', run.routeId === 'provincial' && clean && !t.impacts],
    ['steady', t.fullRun && whole && !t.impacts && !t.hardBrakes],
  ]
  return earned.find(([, holds]) => holds)?.[0] ?? 'delivery'
}

export function titlesModel(career: Career, canShare: boolean) {
  const hasGuide = career.titleGuideUnlocked === true
  // A title shows its name once it is earned or the guide is unlocked. The hint needs the guide
  // and disappears with the first award; the share action needs an award and a place to share.
  const titles = titleConfig.map(({ id, name, hint, real = false }) => {
    const count = recordOf(career).titles?.counts?.[id] ?? 0
    return {
      id,
      name: count || hasGuide ? name : '？？？',
      count,
      real,
      hint: hasGuide && !count ? hint : '',
      action: count && canShare ? `ftshare:${id}` : '',
    }
  })
  // Counts different titles, not deliveries: one earned four times adds 1.
  const got = titles.filter(({ count }) => count).length
  return {
    freight: true,
    titles,
    got,
    total: titles.length,
    realHint: '真实专属：全程真实驾驶，且真实驾驶超过 1 分钟。',
  }
}

/**
 * Counts which of the bits 1, 2 and 4 are set: 5 is 4 + 1 and gives 2. Higher bits are ignored.
 */
const bitsIn = (set: number): number => [1, 2, 4].filter(bit => set & bit).length

function goalsOf({ growth = newGrowth(), totals, relations, exploration }: FreightCareer) {
  // Filtering the original cities, not the visited ones, keeps other cities and repeated entries
  // from counting. Without any exploration the result is 0.
  const reached = originalCities.filter(city => exploration?.cities.includes(city)).length
  // For 'familiar' the best single shipper counts, not the sum. The leading 0 matters: Math.max of
  // nothing would be -Infinity.
  const rows: [id: string, name: string, note: string, value: number, target: number][] = [
    ['start', '初露头角', '完成 3 单，解锁箱式货车购买', totals.delivered, 3],
    ['intact', '稳货能手', '完整度至少 98%，累计交付 5 单', growth.intact, 5],
    ['routes', '两路通', '高速和省道各完成一次交付', bitsIn(growth.routes), 2],
    ['cargo', '全能承运', '普货、易碎、急件各完成一次交付', bitsIn(growth.cargo), 3],
    ['urgent', '准时先锋', '急件累计准时交付 5 单', growth.urgent, 5],
    ['familiar', '货主认定', '同一货主合格合作 8 单，运费加价 3%', Math.max(0, ...Object.values(relations ?? {})), 8],
    ['cities', '五城通达', `向${originalCities.map(cityName).join('、')}各完成一次交付`, reached, 5],
  ]
  // The value is cut for display, so 7 of 5 shows as 5, while `done` looks at the uncut one.
  return rows.map(([id, name, note, value, target]) => ({
    id,
    name,
    note,
    value: Math.min(value, target),
    target,
    done: value >= target,
  }))
}

export type FreightGrowthModel = ReturnType<typeof growthModel>

export function growthModel(record: FreightCareer) {
  const { points } = record
  const { titles, exclusivePoints, expertPoints } = growthConfig
  // The titles must stand in ascending order of points, and the first must be within reach of
  // every driver: the `!` hides an undefined that would throw at reached.name.
  const reached = titles.findLast(title => title.points <= points)!
  // Strictly more points: at exactly a title's threshold that title is reached, and the next is
  // the one after it.
  const next: { points: number; name: string } | null = titles.find(title => title.points > points) ?? null
  const [exclusive, expert] = [points >= exclusivePoints, points >= expertPoints]
  const king = tier(points)
  const goals = goalsOf(record)
  const ahead = exclusive ? `口碑 ${expertPoints} 升级专属委托加价` : `口碑 ${exclusivePoints} 解锁专属委托`
  // If the reached title stood at 20 and the next at 60, 30 points would give 30 remaining and 10
  // / 40, so 25 per cent. On the last title it is 0 remaining and 100 per cent.
  return {
    title: reached.name as string,
    points,
    next,
    remaining: next ? next.points - points : 0,
    progress: next ? Math.round(((points - reached.points) / (next.points - reached.points)) * 100) : 100,
    exclusive,
    expert,
    kingHint: king ? `${king.hint}，承运级别越高越容易遇到` : '城际熟手解锁王者长途联运',
    unlockHint: expert ? '专属委托已升级，继续挑战交付徽章' : ahead,
    goals,
    badges: goals.filter(({ done }) => done).map(({ name }) => name),
  }
}
