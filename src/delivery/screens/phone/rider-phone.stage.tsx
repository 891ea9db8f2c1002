// Every card and page of the rider's phone, with the longest names; `#night` in its dark colours.
import '../riding-hud.css'
import { render } from 'preact'
import type { Card, OfferCard, TaskCard } from '../../drive/shift/models/cards'
import type { OrderChip } from '../../drive/shift/models/chips'
import type { PhoneModel } from '../../drive/shift/models/phone-model'
import { world } from '../../world'
import { layoutDeliveryPhone } from '../places/phone-place'
import { DeliveryPhone } from './phone'

/**
 * Goes by the number of characters, not by drawn width. An empty collection gives undefined.
 */
const longest = (places: Iterable<{ name: string }>) =>
  [...places].map(({ name }) => name).sort((a, b) => b.length - a.length)[0]

/**
 * Each entry holds only what differs from the usual model in `show`, which fills in the rest.
 */
function examples(): Partial<PhoneModel>[] {
  const shop = longest(world().merchants.values())
  const home = longest(world().addresses.values())
  // 95 m is below 100, so the strip rounds it in steps of 5.
  const nav = {
    kind: 'right',
    text: '右转',
    road: '落霞大道',
    side: '',
    toNext: 95,
    remaining: 480,
    eta: 15,
    place: `取餐 · ${shop}`,
    arrived: false,
  }
  // Once arrived, the strip shows the place and this hint instead of turn and distance.
  const there = { ...nav, arrived: true, hint: '停稳后在手机上滑动取餐' }
  const slide = (label: string, disabled = false) => ({ action: '', label, disabled, why: '手上的单满了，先送完一单' })
  // The due order that the task shows, and the base for the others.
  const chip: OrderChip = {
    ...{ id: 'a', stage: 'deliver', name: home, sub: '送上楼 · 12 层 · 门禁', active: true },
    ...{ due: '剩 5 分', short: '5分', mins: '5', share: 0.2, tone: 'warn' },
  }
  // The ids differ because the task card keys its rows by them. What follows the spread overrides
  // the delivery it starts from.
  const others = ['b', 'c', 'd'].map(
    (id): OrderChip => ({ ...chip, id, stage: 'pickup', name: shop, tone: 'ok', active: false }),
  )
  // 19 seconds at a share of 0.48 puts the ring in its 'warn' tone. One of three offers brings up
  // the counter and the key for the next one, and carrying nothing leaves out the load line.
  const offer: OfferCard = {
    ...{ kind: 'offer', id: '', ring: false, pay: '¥32.5', bonus: '¥6.5', merchant: shop, address: home },
    ...{
      toShop: 350,
      distance: 1234,
      how: '送上楼 12 层（步梯）',
      tags: ['雨天', '加急'],
      prep: '出餐约 4 分钟',
      slow: false,
    },
    ...{ limit: 38, left: 19, share: 0.48, index: 1, count: 3, browse: false, carrying: 0, capacity: 4 },
    eta: { tone: 'ok', text: '预计 12:05 送到 · 限时 12:20' },
  }
  // `as const` keeps the tone the literal 'late'; as a mere string it would not fit the card's
  // type.
  const eta = { tone: 'late', text: `预计超时 3 分钟 · 会让 ${home} 超时` } as const
  // Three offers nearby, so the card shows its main key and no load; a later example sets them to
  // 0 to bring the load and combo line out.
  const task: TaskCard = {
    ...{
      kind: 'task',
      rest: [],
      transfer: { id: 'a', cost: false },
      offers: 3,
      over: false,
      combo: 0,
      carrying: 1,
      capacity: 4,
    },
    next: { ...chip, events: [], type: '', steady: null },
  }
  // One of each look: the first begins with 门禁 and is drawn as 'late', the second as a note.
  const events = ['门禁：车停小区门口，走进去', '备注：家里有狗，敲门后稍等一下']
  // Used as the notification, as the message waiting for a reply and, with ids added, as the chat
  // itself.
  const line = { who: 'mom', avatar: '妈', name: '妈妈', text: '别人的饭都送到了，你自己那口呢？' }
  // The last of the seven is the deduction: index 6 gets the negative amount and the `cut` look.
  // The labels differ, as the paid card keys by them.
  const chips = ['配送费', '准时奖', '提前送达', '连击 ×3', '打赏', '冲单奖', '扣本班花销'].map((label, i) => ({
    label,
    amount: i < 6 ? '¥12.0' : '-¥3.0',
    cut: i === 6,
  }))
  // Cards shown without the map. The call has an empty `no` and so a single answer, the message
  // has both.
  const whole: Card[] = [
    { kind: 'paid', total: '+¥69.0', chips, stars: 4, comment: '有点不满意：雨天没穿雨衣', late: 0, name: home },
    { kind: 'call', name: home, label: '顾客来电', text: '到哪了？我有点急', yes: '马上到', no: '', progress: 0.7 },
    {
      kind: 'water',
      name: home,
      label: '顾客留言',
      text: '顺路帮带瓶水？送到打赏 ¥4',
      yes: '好的',
      no: '不带',
      progress: 0.4,
    },
  ]
  // The ringing offer is also browsed and one of three, which gives it all three keys at once. In
  // the example with the sleeping baby the tip ends in the very words of the strip's hint, so the
  // strip must leave its second line out. The busy card has a slide that is disabled and without a
  // label.
  return [
    {
      card: {
        kind: 'idle',
        over: false,
        title: '正在找附近的单',
        sub: '午高峰到 13:30',
        net: '¥128.5',
        delivered: 5,
        onTime: 4,
        rush: '午高峰冲单 5/7 · 奖 ¥30.0',
        rank: '青铜骑手',
        service: '4.80',
      },
      battery: null,
    },
    { card: offer, slide: slide('滑动抢单') },
    {
      ...{ preview: 'a', nav, surge: '爆单中 · 每单 +¥3 · 剩 32 分', slide: slide('滑动抢顺路单') },
      card: { ...offer, ring: true, browse: true, carrying: 3, eta, tags: ['顺路', '雨天', '加急', '门禁'] },
    },
    { nav, card: task, tip: { text: '+¥32.5 · 准时 · 顾客评 5 星 · 打赏 ¥4.0', tone: 'ok' } },
    { nav, card: { ...task, offers: 0, combo: 3, rest: others, next: { ...chip, events, type: '汤品', steady: 45 } } },
    {
      nav: there,
      card: { kind: 'shop', name: shop, drops: [home, home], ready: 0, wait: 52, report: true },
      noti: line,
    },
    { nav: there, card: { kind: 'drop', name: home, how: '放外卖柜', water: true }, slide: slide('滑动确认放外卖柜') },
    { nav, card: { kind: 'busy', label: '走到店门口', progress: 0.4 }, slide: slide('', true) },
    {
      ...{ nav, map: false, low: true, noti: line },
      card: { kind: 'inside', done: false, lift: true, name: home, room: '12 层 1203 室' },
    },
    {
      nav: { ...nav, arrived: true, place: '1203 室门口', hint: '备注：宝宝在睡觉，别敲门，放门口' },
      ...{ map: false, low: true },
      tip: { text: '顾客备注：宝宝在睡觉，别敲门，放门口', tone: 'ok' },
      card: { kind: 'inside', done: false, lift: false, name: home, room: '12 层 1203 室' },
    },
    {
      ...{ nav, map: false, low: true, surge: '爆单中 · 每单 +¥3 · 剩 32 分' },
      tip: { text: '到一楼了，从大门出去', tone: 'ok' },
      card: { kind: 'inside', done: true, lift: true, name: home, room: '' },
    },
    ...whole.map(card => ({ card, map: false })),
    {
      ...{ page: 'shift', map: false },
      shift: {
        ...{
          started: true,
          period: '午高峰 10:30–13:30',
          periodLeft: '还剩 42 分钟',
          net: '¥128.5',
          delivered: 5,
          onTime: 4,
          stars: '4.6',
          orders: [chip, others[0]],
        },
        ...{
          rush: {
            text: '午高峰冲单 5/7 单，奖 ¥30.0',
            short: '午高峰 5/7',
            label: '午高峰冲单：已送 5 单，送满 7 单奖 ¥30.0',
            share: 0.7,
          },
          rank: '青铜骑手',
          rankNext: '再送 12 单升白银',
        },
        ...{ service: '服务分 4.80', battery: { text: '电量 18%', tone: 'warn', swap: true, spare: true } },
      },
    },
    {
      page: 'family',
      map: false,
      family: { picked: true, pending: line, messages: [1, 2].map(id => ({ ...line, id })) },
    },
  ]
}

export default function show(host: HTMLElement): void {
  // A complete model with nothing special going on. The examples are spread over it one level
  // deep, so one that sets `battery` or `nav` replaces the whole object. The hash is read once per
  // call, so changing it later recolours nothing by itself.
  const usual: PhoneModel = {
    ...{
      page: 'main',
      collapsed: false,
      enabled: true,
      editable: false,
      low: false,
      clock: '12:08',
      dark: location.hash === '#night',
    },
    ...{
      battery: { text: '64%', tone: 'ok' },
      tip: null,
      noti: null,
      nav: null,
      bar: '午高峰到 13:30',
      surge: '',
      map: true,
      preview: null,
    },
    ...{ card: null, slide: null, verdict: null, shift: null, family: null },
    ...{ offers: 0, unread: false, accident: false, deadline: null },
  }
  const placed = layoutDeliveryPhone({ W: 390, H: 844, safeTop: 0, rightHand: false, backZone: false }, [], null)
  // The real layout is kept for what the examples don't care about. The frame moves into the
  // corner of its cell at full size, and the toolbar to -99, out of the cell; being left of the
  // frame, it isn't mirrored.
  const box = { ...placed, x: 4, y: 4, scale: 1, toolbar: { ...placed.toolbar, x: -99 } }
  // Each cell is positioned itself, so that the phone's coordinates count from its corner and not
  // from the page's. `act` does nothing and no `knob` is passed: presses have no effect and the
  // slides stay at rest.
  render(
    examples().map((example, i) => (
      <div key={i} class="rider-hud" style="position: relative; float: left; width: 208px; height: 428px">
        <DeliveryPhone phone={{ ...usual, ...example }} box={box} act={() => {}} />
      </div>
    )),
    host,
  )
}
