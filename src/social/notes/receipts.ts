// The last run of a bus, a truck, a road trip or a rider. Each model is null for a receipt that can't be read.
import { cityName, isCityId } from '../../atlas/cities'
import type { BusRunReceipt } from '../../bus/record'
import type { PaidBuffs } from '../../career/earnings'
import { isNumber } from '../../core/checks'
import { money } from '../../core/money'
import { playMinutes } from '../../delivery/periods'
import type { DeliveryLastRun } from '../../delivery/record'
import { isKingReceipt } from '../../freight/inspect/king'
import type { FreightRunReceipt } from '../../freight/record'
import { entryOf, HOME } from '../../trip/options'
import type { TripPlace, TripReceipt } from '../../trip/record'
import { gameName, hashtags, invite, kingRunName } from '../names'
import type { RoutePresentation } from './career-stats'
import { type Cell, km, lines, type Note, num, type PosterModel, withAmount } from './note'

/**
 * A receipt knows nothing of the household's mortgage, so the caller has to add the remaining
 * terms before the model can go to receiptNote.
 */
export type ReceiptModel = Omit<PosterModel, 'mortgageRemainingTerms'>

/** Blessings are no part of a run's net, but of the sum on its receipt. */
function takings(label: string, netMinor: number, blessed?: PaidBuffs) {
  // Minor units are tenths: 6832 with a blessing of 100 makes 6932, shown as ¥693.2. The sign is
  // taken from this sum, so a net of -50 with the same blessing is no loss.
  const totalMinor = netMinor + (blessed?.totalMinor ?? 0)
  return { tag: '这一程的记录', label, value: money(totalMinor / 10), negative: totalMinor < 0 }
}

/**
 * Keeps the order of the ids, so the arrows follow the route as it was driven.
 */
const way = (cities: readonly string[]): string => cities.map(cityName).join(' → ')

export function busModel(receipt: BusRunReceipt, busRoute: RoutePresentation): ReceiptModel | null {
  // The default covers a receipt without a kindName, which would otherwise put "undefined" in the
  // subtitle.
  const { complete, fun, kindName = '公交收班' } = receipt
  // Has to come before takings, which adds and divides the figure. Other damaged figures are shown
  // as 0 by num, but without its net income a receipt gets no card.
  if (!isNumber(receipt.money?.netMinor)) return null
  return {
    app: 'bus',
    busRoute,
    ...takings('本班净收入', receipt.money.netMinor, receipt.adBuff),
    ...(complete
      ? { coverHeading: busRoute.heading, heading: '一站一站，平安送达', caption: '完整跑完本班', stamp: '平安到站' }
      : { heading: '这一班，先歇一歇', caption: '提前收班 · 按实际服务结算', stamp: '提前收班' }),
    subtitle: `${busRoute.name} · ${kindName}`,
    stats: [
      ['正确送达', `${num(receipt.metrics?.deliveredOnTime)} 人`],
      ['服务分', num(receipt.Q).toFixed(1)],
      ['线路口碑', `${num(receipt.starAfter)} 星`],
    ],
    note: fun ? `优秀停靠 ${fun.excellentStops} 站 · 最佳连续 ${fun.bestCombo} 站` : busRoute.note,
  }
}

export function freightModel(receipt: FreightRunReceipt): ReceiptModel | null {
  const { complete, king, origin, destination } = receipt
  if (!isNumber(receipt.money?.netMinor)) return null
  // Whole seconds first, so that minutes and remainder agree: 3725.8 becomes 3725, which is 62
  // minutes and 5 seconds.
  const seconds = Math.floor(num(receipt.seconds))
  const minutes = Math.floor(seconds / 60)
  // Kept apart because the two kinds of card order them differently: an ordinary run puts its time
  // after them, a king run before them.
  const driven: Cell[] = [
    ['实际行驶', km(receipt.km)],
    ['货物完整度', `${num(receipt.health).toFixed(0)}%`],
  ]
  // The ordinary card, complete or not; a king run is built on top of it below.
  const model: ReceiptModel = {
    app: 'freight',
    ...takings('本趟净收入', receipt.money.netMinor, receipt.adBuff),
    ...(complete
      ? {
          coverHeading: `跨过一座城，送到了${cityName(destination)}`,
          heading: `这一趟，送到了${cityName(destination)}`,
          caption: `${receipt.cargo} · ${receipt.routeName}`,
          stamp: '已送达',
          note: '把货送到，也把收入带回家。',
        }
      : {
          heading: '这一趟，暂时收工',
          caption: '未交付 · 按实际费用结算',
          stamp: '暂时收工',
          note: '休息好了，再出发。',
        }),
    subtitle: way([origin, destination]),
    stats: [...driven, ['运输用时', `${minutes} 分钟`]],
  }
  // A king record alone is not enough: the run must be complete and pass isKingReceipt, or it is
  // told as an ordinary delivery.
  if (!complete || !king || !isKingReceipt(receipt)) return model
  // The later fields replace those of the ordinary model, while its sum, caption, note and
  // coverHeading stay. The award is shown separately and not added to the value, since the note
  // says that the net income includes it. kingRunName is given the number of legs, one less than
  // the cities: four cities make three.
  return {
    ...model,
    king: { cities: king.cities.map(cityName), award: money(num(receipt.money.kingMinor) / 10) },
    tag: '王者战绩',
    heading: `王者订单，${kingRunName(king.cities.length - 1)}完成`,
    stamp: '王者交付',
    subtitle: way(king.cities),
    stats: [['实际用时', `${minutes}分${seconds % 60}秒`], ...driven],
  }
}

/**
 * A named place goes before the city where the trip ended, and a stop of kind 'sa' is told as a
 * rest. Without a place, ending where it began makes the trip a round one.
 */
function tripHeading({ origin, end }: TripReceipt, place: TripPlace | null): string {
  if (place) return place.kind === 'sa' ? `开到${place.name}歇脚` : `一路开到了${place.name}`
  return (end === origin ? '兜了一圈，回到' : '一路开到了') + cityName(end)
}

export function tripModel(receipt: TripReceipt, place: TripPlace | null): ReceiptModel | null {
  const { origin, end, spentMinor, cities, options, newCities = [] } = receipt
  // The ids are checked because they are turned into city names, and cities because way maps over
  // it. A fractional or missing sum also makes the receipt unreadable.
  if (!isCityId(origin) || !isCityId(end) || !Number.isSafeInteger(spentMinor) || !Array.isArray(cities)) return null
  // The home city is no discovery, even if the receipt lists it as new.
  const discovered = newCities.filter(id => id !== HOME).map(cityName)
  // The label already says "spent", so the amount loses its sign: -50 shows as ¥5.0 and is not
  // marked as a loss. The time is at least one minute, and a weather or traffic option without an
  // entry drops out of the caption.
  return {
    app: 'trip',
    ...takings('这一趟花了', Math.abs(spentMinor)),
    tag: '这一趟的路书',
    stamp: '在路上',
    heading: tripHeading(receipt, place),
    subtitle: way(cities),
    stats: [
      ['里程', km(receipt.km)],
      ['最高车速', `${Math.round(num(receipt.maxKmh))} km/h`],
      ['用时', `${Math.max(1, Math.round(num(receipt.seconds) / 60))} 分钟`],
    ],
    caption: (['weather', 'traffic'] as const).flatMap(list => entryOf(list, options?.[list])?.name ?? []).join(' · '),
    note: discovered.length ? `新去过：${discovered.join('、')}` : '开过的路，下次换个天气再开一遍。',
  }
}

export function deliveryModel(run: DeliveryLastRun): ReceiptModel | null {
  const { delivered, netMinor, rank, stars } = run
  // A count such as 1.5 is refused, as the heading, the stats and the test for punctuality all use
  // it as it stands.
  if (!isNumber(netMinor) || !Number.isSafeInteger(delivered)) return null
  const isRainy = run.weather === 'rain'
  // One cancelled order is enough to lose the praise, even with 12 of 12 on time. A shift with 0
  // of 0 would pass, so the heading looks at delivered first.
  const isPunctual = run.onTime === delivered && !run.cancelled
  // Without a rating its cell is left out, which makes three stats instead of four.
  return {
    app: 'delivery',
    ...takings('本班净收入', netMinor, run.adBuff),
    tag: '收工小票',
    heading: delivered ? `送出 ${delivered} 单，${isPunctual ? '单单准时' : '热饭送到家'}` : '这一班，先歇一歇',
    subtitle: `${rank ? `${rank}骑手 · ` : ''}落霞街区${isRainy ? ' · 雨天出车' : ''}`,
    stats: [
      ['送达', `${delivered} 单`],
      ['准时', `${num(run.onTime)} 单`],
      ...(stars ? [['顾客评分', `${num(stars).toFixed(1)} 星`] as const] : []),
      ['骑了', `${playMinutes(run.playSeconds)} 分钟`],
    ],
    caption: isRainy && delivered ? '下着雨，也一单一单送到了' : '',
    note: delivered ? '把每一份热饭，送到顾客门口。' : '歇好了，再接单。',
  }
}

/**
 * Puts a model on a ticket and tells the same facts as text. Empty captions and a missing king
 * award vanish in lines. A king run's title names its legs and carries no sum; the others add the
 * value if it fits whole.
 */
export function receiptNote(model: PosterModel): Note {
  const { app, heading, label, value, stats, king, caption } = model
  return {
    card: { layout: 'ticket', model },
    title: king ? `跑完${kingRunName(king.cities.length - 1)}，王者订单交付！` : withAmount(heading, `，${value}`),
    text: lines(
      `在${gameName(app)}里，${heading}。`,
      `${model.subtitle}。`,
      `${[[label, value], ...stats].map(cell => cell.join(' ')).join('，')}。`,
      king && `王者交付奖 ${king.award}，已计入本趟净收入。`,
      caption && `${caption}。`,
      invite(app),
      hashtags(app, ...(king ? ['王者订单'] : []), '模拟驾驶', '小工具'),
    ),
  }
}
