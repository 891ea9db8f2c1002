// Made-up moments of every career for the gallery.

import { medal } from '../../cabin/medal'
import { projectEnergyPhone } from '../../energy/screens/models/phone'
import type { StationAhead } from '../../energy/view'
import { atlasSprite } from '../kit/pictures/sprites'
import type { BusStopCard } from './models/bus-card'
import type { EnergyEntry } from './models/energy-entry'
import type { FreightCard } from './models/freight-card'
import type { IdleCard } from './models/idle-card'
import { emptyPhoneMap, type PhoneMapSnapshot } from './models/map-shapes'
import type { OfferCard } from './models/offer-card'
import type { TripCard } from './models/order-cards'
import { energyView } from './models/phone-drive.fixture'
import type { RoamCard, TripTicketModel } from './models/road-trip'
import type { PhoneSnapshot } from './models/snapshot'
import type { StoreCard, StoreItem } from './models/store-card'
import { type GuideLine, stripLine } from './models/strip-line'

/**
 * Shared by the offer, the pickup, the ride and its end, so an edit here shows in all of those
 * moments. Moments with someone else spread it and replace single fields.
 */
const pax = {
  name: '张女士',
  tail: '4821',
  rating: '4.9',
  rides: '12',
  from: '科技路 · 书店门口',
  dest: '滨江公园',
  label: '',
}

const ahead: GuideLine = stripLine({
  arrow: '↑',
  distance: { value: '640', unit: '米' },
  tip: '沿科技路直行，然后右转',
})
/**
 * The usual strip: `guided` and `asked` fall back on it. A label that goes with a distance starts
 * with a space; those made by `off` have no distance and no space.
 */
const turn: GuideLine = stripLine({
  className: 'turn',
  arrow: '↱',
  distance: { value: '120', unit: '米' },
  label: ' 右转',
  tip: '到路口向右打方向',
})
const wrong: GuideLine = { ...turn, className: 'turn wrong', tip: '先减速到 30 以下再拐' }
/**
 * The chip gives an average of 124 against the 120 in the tip, hence its class over. Moments
 * without a measured section set chip to null after spreading this, or the notice would come
 * along.
 */
const highway: GuideLine = stripLine({
  className: 'hw',
  arrow: '↑',
  distance: { value: '2.4', unit: '公里' },
  label: ' 出口',
  tip: '沿机场高速直行 · 区间测速 120',
  chip: { className: 'sec over', text: '区间均速 124' },
})

/**
 * label and next are laid over what stripLine returns, so they stand word for word: the later
 * spread wins.
 */
const onTheMapWay: GuideLine = {
  ...stripLine({ className: 'turn', arrow: '↱', distance: { value: '4.1', unit: '公里' }, tip: '往秋水' }),
  ...{ label: ' 右转上秋霞高速', next: { arrow: '↱', text: '然后 右转进南门路' } },
}
/** A bus that has left its way. */
const off = (label: string, tip: string): GuideLine => ({
  ...stripLine({ className: 'wrong', arrow: '↩', label, tip }),
  status: { text: '准点', tone: 'on-time' },
})

/**
 * The plain offer: no badge, notes or map. The other offers spread it and fill in what they need.
 * The income is the fare less a tenth: 42.9 × 0.9 = 38.61, written 38.6.
 */
const offer: OfferCard = {
  kind: 'offer',
  pax,
  product: '快车',
  badge: null,
  note: '',
  rangeNote: '',
  crossNote: '',
  route: null,
  vip: false,
  seconds: 12,
  dash: '81.7',
  dashOffset: '16.3',
  pickKm: '0.8',
  km: '6.4',
  mins: 17,
  income: '38.6',
  fare: '42.9',
}

/**
 * The lines must meet: approach runs from player 40,80 to pick 57,24, and trip goes on from pick
 * to dest 176,76. Move a marker and the end of its line must move too.
 */
const route: OfferCard['route'] = {
  height: 100,
  areas: [{ kind: 'lake', points: '20,60 60,50 80,90 30,96', width: 0 }],
  streets: [
    { kind: 'street', points: '10,20 190,30' },
    { kind: 'street', points: '60,4 50,96' },
    { kind: 'corridor', points: '130,4 140,96' },
  ],
  approach: '40,80 52,76 57,24',
  trip: '57,24 132,27 137,70 176,76',
  pick: [57, 24],
  dest: [176, 76],
  player: [40, 80],
  playerRot: 60,
}

/**
 * status and go belong together: listen comes with the action halt. The moments with status halt
 * replace both, and give go whole because a spread does not merge nested objects. The first task
 * says 4/5 to agree with 4 trips.
 */
const idle: IdleCard = {
  kind: 'idle',
  medal: medal(1),
  lv: '银牌Ⅱ',
  score: '4.87',
  status: 'listen',
  product: '快车',
  note: '',
  mode: '全部',
  highway: null,
  bigLeft: null,
  go: { label: '停止接单', action: 'halt', on: false },
  weather: { text: '预报 15:30 前后有雨', className: '' },
  gross: '186.4',
  trips: 4,
  online: '2:42',
  book: false,
  tasks: [
    { text: '完成 5 单', done: false, progress: '4/5', reward: 30 },
    { text: '完美停靠 3 次', done: true, progress: '已完成', reward: 12 },
    { text: '拿到 3 个五星好评', done: false, progress: '1/3', reward: 15 },
  ],
  challenge: null,
}

/**
 * levelLabel repeats name and percent as text, so change them together, as littleFuel does for its
 * 20%. While pausedNotice is empty, PhoneEnergyEntry draws neither the pause nor its cancel
 * button.
 */
const energy: EnergyEntry = {
  kind: 'ev',
  tone: 'low',
  percent: 22,
  name: '电量',
  levelLabel: '电量 22%',
  rangeLabel: '续航 48 km',
  nextStop: '',
  label: '去充电',
  action: 'energy:nearby',
  guidance: '',
  pausedNotice: '',
  cancelAction: null,
  cancelLabel: '取消前往',
}

const charger: StationAhead = {
  ...{ id: 'a', name: '顺路能源 · 文化路站', kind: 'charge', typeLabel: '充电站' },
  ...{ distanceM: 2340, compatible: true, fullPriceMinor: 410, navigated: false },
}
/**
 * percent and level are the same charge on two scales, and rangeKm is that share of the 400 that
 * `charged` has when full: 0.22 × 400 = 88. The copied station gets its own id and a longer
 * distance, so the list runs from near to far.
 */
const nearStations = energyView({
  ...{ percent: 22, level: 0.22, rangeKm: 88, tone: 'low', nearOpen: true, label: '电量' },
  near: {
    onHighway: false,
    routeSearch: false,
    here: null,
    ahead: [charger, { ...charger, id: 'b', distanceM: 5120 }],
  },
})
/**
 * onRoute is true here, while onTheMap further down has false and serves as the detour.
 */
const serviceArea: StationAhead = {
  ...{
    id: 'sa',
    name: '江南服务区 · 加油',
    kind: 'sa_fuel',
    typeLabel: '服务区加油站',
    routeSearch: true,
    onRoute: true,
  },
  ...{ distanceM: 6300, compatible: true, reachable: true, fullPriceMinor: 12440, navigated: false },
}
const onTheWay = energyView({
  ...{ career: 'freight', kind: 'fuel', percent: 90, level: 0.9, rangeKm: 810, tone: 'normal', nearOpen: true },
  near: {
    onHighway: true,
    routeSearch: true,
    here: null,
    ahead: [serviceArea, { ...serviceArea, id: 'next', name: '滨海服务区 · 加油', distanceM: 31_000 }],
  },
})
/** On the map a station tells more of itself. */
const onTheMap: StationAhead = {
  ...{ id: 'map', name: '顺路能源 · 工农路站', kind: 'combo', typeLabel: '油电', routeSearch: true, onRoute: false },
  ...{ distanceM: 5800, compatible: true, reachable: true, fullPriceMinor: 3250, navigated: false },
}
/**
 * The first station lies 5800 m away. The moment 'a truck with little fuel' writes the same
 * station and 5.8 km by hand in its row, so keep the two in step. The bus moment with stations
 * uses this view too, though its career is freight.
 */
const runsLow = energyView({
  ...{ career: 'freight', kind: 'fuel', percent: 12, level: 0.12, rangeKm: 58, tone: 'low', nearOpen: true },
  near: {
    onHighway: false,
    routeSearch: true,
    here: null,
    ahead: [onTheMap, { ...onTheMap, id: 'next', name: '顺路能源 · 文化路站', distanceM: 9100 }],
  },
})
/**
 * Takes the station list from nearStations and adds the station the car stands at. trip.stationId
 * is the id of that charger, 'a', and must follow it. distanceM comes after the spread, so 2
 * replaces 2340. The preview fits a full range of 400: 0.8 × 400 = 320.
 */
const atCharger = energyView({
  ...{ percent: 22, level: 0.22, rangeKm: 88, tone: 'low', vehicleName: '云雀', fuel: '电' },
  near: {
    ...nearStations.near,
    here: {
      ...{ ...charger, canOpen: true, reason: '', distanceM: 2, inStation: true, hasBays: true },
      ...{ contactRequired: true, atBay: true },
      preview: { label: '充到 80%', targetLevel: 0.8, priceMinor: 310, minutes: 19, rangeKm: 320 },
    },
  },
  trip: {
    ...{ paused: true, stationId: 'a', stationName: '', inStation: true, reason: 'station', wasListening: true },
  },
})
/**
 * A full battery has nothing left to buy, hence no preview. near and here are spread level by
 * level, since naming just the changed field would throw away the station and the lists beside it.
 */
const charged = energyView({
  ...atCharger,
  ...{ percent: 100, level: 1, rangeKm: 400, tone: 'normal' },
  near: { ...atCharger.near, here: { ...atCharger.near.here!, preview: null } },
})

/**
 * A calm ride that other moments of the trip build on. `asked` fills chat, and 'behind another
 * car' fills chase. mins and timeLabel both say 6 and neither is derived, so change them together.
 */
const trip: TripCard = {
  kind: 'trip',
  pax,
  km: '2.1',
  mins: 6,
  fare: '23.6',
  meterStopped: false,
  meterPaused: false,
  meterWaiting: false,
  timeReduced: false,
  timeLabel: '6 分钟',
  hurry: '',
  chips: [
    { on: true, text: '快送 4:12' },
    { on: true, text: '不超速 ✓' },
  ],
  moodValue: 92,
  chat: null,
  chase: null,
}

/**
 * Driving about with no goal. A moment with a goal sets nav and one at a place to stop sets end;
 * both also clear go and give their own ahead, or the spread would carry the old suggestions
 * along.
 */
const roam: RoamCard = {
  kind: 'roam',
  road: '滨海高速',
  where: '落霞 → 海州',
  nav: null,
  tags: [
    { kind: 'km', text: '这趟 48.2 公里' },
    { kind: 'time', text: '开了 1 小时 12 分' },
    { kind: 'sun', text: '晴' },
  ],
  ahead: [
    { kind: 'sa', name: '东湖服务区', d: '6.2 公里' },
    { kind: 'city', name: '到海州', d: '31.0 公里' },
  ],
  energyNext: '',
  energy: null,
  book: true,
  end: null,
  go: { id: 'spot:1', name: '北国山顶观景台' },
}

/**
 * Built on the electric entry, so its kind and texts are replaced to speak of fuel, while the tone
 * low and the action energy:nearby are inherited.
 */
const littleFuel: EnergyEntry = {
  ...{ ...energy, kind: 'fuel', percent: 20, name: '油量', levelLabel: '油量 20%', rangeLabel: '续航 96 km' },
  ...{ nextStop: '前方 2.8 km 顺路能源 · 建设大道站 · 油够', label: '去加油' },
}

/**
 * A ticket shortly after its start. It runs for 24 hours from 17:00, so 23:41 left means 19
 * minutes gone, and 19 / 1440 is the 1.3 percent in used.
 */
const ticket: TripTicketModel = {
  no: '0007',
  origin: '落霞',
  renewed: false,
  weather: '晴空万里',
  traffic: '平凡之路',
  start: '黄昏 17:00',
  free: false,
  price: '¥170',
  until: '明天 17:00',
  phase: 'ok',
  hours: '23',
  minutes: '41',
  short: '23:41',
  grace: 60,
  used: 1.3,
}

/**
 * One id does three jobs: it names the item, picks the picture from the sa-store atlas and ends
 * the action, so water gives store:buy:water. A reason in why takes the action away, the same rule
 * that Choice keeps for its buttons.
 */
const storeItem = (id: string, name: string, priceLabel: string, effect: string, why = ''): StoreItem => ({
  id,
  name,
  image: atlasSprite('sa-store', id),
  priceLabel,
  effect,
  action: why ? null : `store:buy:${id}`,
  why,
})

/**
 * ready and statusLabel tell the same state, once as a flag and once in words, so change both. The
 * items give no why, so all three can be bought.
 */
const store: StoreCard = {
  kind: 'sa-store',
  title: '服务区便利店',
  note: '和乘客一起吃点、喝点 · 每单一次',
  ready: true,
  statusLabel: '已停稳，可以购买',
  fatigue: null,
  fatigueTone: '',
  fatigueLabel: '疲劳',
  fatigueRecovering: false,
  canNap: false,
  fresh: false,
  items: [
    storeItem('water', '矿泉水', '¥3.0', '舒适 +3'),
    storeItem('coffee', '咖啡', '¥18.0', '舒适 +8'),
    storeItem('noodles', '方便面', '¥8.0', '舒适 +6'),
  ],
}

/**
 * Shares are cut, not rounded: 2 of 7 is 28.57, written 28%, and 18 aboard of 40 makes a load of
 * 45%. stations starts at index 3, the same as stopNo. onePass at 1 of 3 in state ready makes
 * BusOnePass draw one lit light, a second that is current and ready, and a third left plain.
 */
const bus: BusStopCard = {
  kind: 'bus',
  interrupted: false,
  recoverReason: '偏离线路，请返回安全位置',
  recoverLabel: '返回线路',
  canRecover: true,
  complete: false,
  open: false,
  atStop: false,
  approaching: false,
  stopNo: 3,
  totalStops: 8,
  stopName: '科技路东',
  distance: { value: '420', unit: '米' },
  doorPhase: 'closed',
  doorLabel: '车门已关闭',
  alightDone: 1,
  alightTotal: 2,
  boardDone: 2,
  boardTotal: 7,
  alightProgress: '50%',
  boardProgress: '28%',
  load: '45%',
  alightCount: 12,
  waiting: 10,
  onboardCount: 18,
  capacity: 40,
  serviceScore: 92,
  goodRunScore: 90,
  goodRunPossible: true,
  stations: [
    { name: '滨江公园', index: 3 },
    { name: '人民医院', index: 4 },
  ],
  canPass: false,
  passReason: '',
  arrivalHint: '再往前 12 米',
  dockingWarning: false,
  review: '',
  excellent: true,
  flow: { phase: 'boarding', profile: 'community', alightTotal: 2, boardTotal: 7, alightCursor: 2, boardCursor: 2.5 },
  energyRow: { text: '前方 1.2 km 充电站 · 充电', action: 'energy:nearby', label: '去充电' },
  onePass: { runId: 'a', progress: 1, target: 3, done: false, state: 'ready' },
}

/**
 * energyRow.text repeats energy, so edit both. low moves the button: EnergyLine leaves it out of
 * the row, and LowTank draws one below the card. Nothing is derived here, so the tired driver
 * replaces the fatigue of 46 together with its tone, flag and label.
 */
const freight: FreightCard = {
  kind: 'freight',
  phaseName: '前往提货',
  pickup: false,
  loading: false,
  operating: false,
  loaded: true,
  arriving: false,
  king: null,
  cargoName: '瓷器',
  weight: 820,
  vehicleId: 'freight_box',
  cargo: 'fragile',
  loadUnits: 2,
  operationProgress: 0,
  operationLabel: '已停稳，可装货',
  canOperate: true,
  remainingLabel: '38.4 km',
  wholeRemainingLabel: '96.0 km',
  destination: '海州',
  health: 96.4,
  urgent: true,
  late: false,
  timeLabel: '12:40',
  swayWarning: false,
  fatigue: 46,
  fatigueTone: 'warn',
  tired: false,
  fatigueLabel: '疲劳',
  fatigueRecovering: false,
  rest: null,
  canNap: false,
  energy: '前方 12 km 服务区 · 加油',
  energyRow: { text: '前方 12 km 服务区 · 加油', action: 'energy:nearby', label: '去加油', low: true },
}

/**
 * Offers write this after the spread of none, whose null slide would win the other way round.
 */
const result = { accept: { action: 'accept', label: '滑动接单' } }
/**
 * A blank start without slide, strip or map. It is spread first, so that what a moment names
 * itself wins.
 */
const none = { slide: null, nav: null, mapShown: false }
const slide = (action: string, label: string) => ({ ...none, slide: { action, label } })
/**
 * The start for a moment on the road. Its strip is the right turn, so a moment with another way,
 * or with no strip at all, must name nav after the spread.
 */
const guided = { slide: null, nav: turn, mapShown: true }

/**
 * A ride in which the passenger asks something: chat replaces the null of trip. nav is named again
 * because none clears it, while the map stays hidden. The last argument swaps the strip, as for
 * the question before two turns.
 */
const asked = (question: string, answers: string[], nav = turn): Partial<PhoneSnapshot> => ({
  ...none,
  nav,
  stage: 'trip',
  recording: true,
  card: { ...trip, chat: { question, answers, width: '80%' } },
})

/**
 * The moments of a ride in rough order, from waiting to being paid, each with just its part of a
 * snapshot. The sums are written by hand and add up. In the bill, 15.00 + 17.60 + 8.50 = 41.10,
 * times 1.4 gives 57.5; less 5.8, plus 6.2 and 7.8, that is 65.7. In the longest bill 540.8 × 1.75
 * = 946.4, and the toll of 25.0 stays out of the net 1015.8. The four chips of the paid card make
 * its total, 1671.4.
 */
export const taxiMoments: Record<string, Partial<PhoneSnapshot>> = {
  'waiting for orders': { ...none, stage: 'idle', card: idle },
  'in a daily challenge': { ...none, stage: 'idle', card: { ...idle, status: 'daily' } },
  'with little charge': { ...none, stage: 'idle', card: { ...idle, energy, mode: '大单优先', bigLeft: 1 } },
  'taking none': {
    ...none,
    stage: 'idle',
    card: { ...idle, status: 'halt', go: { label: '开始接单', action: 'resume', on: true } },
  },
  'taking none at the pump': {
    ...none,
    stage: 'idle',
    card: {
      ...idle,
      status: 'halt',
      go: {
        label: '补能期间暂停新单',
        action: 'resume',
        on: false,
        disabled: true,
        why: '正在补能，补能结束后才能接新单',
      },
      energy: {
        ...energy,
        pausedNotice: '站内补能，已暂停新单',
        cancelAction: 'energy:nav-cancel',
        cancelLabel: '取消导航',
      },
    },
  },
  'stations nearby': { ...none, stage: 'idle', card: projectEnergyPhone(nearStations)! },
  'at the charger': { ...none, stage: 'idle', card: projectEnergyPhone(atCharger)! },
  charged: { ...none, stage: 'idle', card: projectEnergyPhone(charged)! },
  'an order rings': { ...none, slide: result.accept, ring: true, stage: 'offer', card: offer },
  'a long ride': {
    ...none,
    slide: result.accept,
    ring: true,
    stage: 'offer',
    card: {
      ...offer,
      ...{ km: '14.2', mins: 54, income: '142.6', fare: '158.4', crossNote: '跨城 · 去海州 · 约 54 分钟' },
      badge: { className: 'po-chase', text: '走高速 · 远途 ×1.3' },
    },
  },
  'a regular in a storm': {
    ...none,
    slide: result.accept,
    ring: true,
    stage: 'offer',
    card: {
      ...offer,
      badge: { className: 'po-reg', text: '熟客' },
      note: '熟客老周 · 故事 2/5 · 上次：修好了收音机',
      rangeNote: '续航约 6.4 km，本单约 7 km',
      pax: { ...pax, name: '老周', label: '带行李' },
    },
  },
  'the longest offer': {
    ...none,
    slide: result.accept,
    ring: true,
    stage: 'offer',
    card: {
      ...offer,
      ...{ product: '豪华专车', pickKm: '12.4', km: '114.2', mins: 154, income: '1142.6', fare: '1258.4' },
      badge: { className: 'po-chase', text: '走高速 · 远途 ×1.35' },
      crossNote: '跨城 · 去海州 · 约 154 分钟',
      rangeNote: '续航约 96.4 km，本单约 127 km',
      note: '走机场高速 · 区间测速 120 · 高速费乘客出',
      pax: { ...pax, name: '欧阳女士', dest: '机场大道 · 落霞机场', label: '容易晕车' },
    },
  },
  'an order on the map': {
    ...none,
    slide: result.accept,
    ring: true,
    stage: 'offer',
    card: {
      ...offer,
      route,
    },
  },
  "a regular's order on the map": {
    ...none,
    slide: result.accept,
    ring: true,
    stage: 'offer',
    card: {
      ...offer,
      ...{ route, badge: { className: 'po-reg', text: '熟客' }, note: '熟客范先生 · 故事 2/5 · 上次：修好了收音机' },
      pax: { ...pax, name: '范先生', from: '人民路 · 水果店门口', dest: '中山路 · 金融街' },
    },
  },
  'the first order of a morning': {
    ...none,
    slide: result.accept,
    ring: true,
    stage: 'offer',
    card: {
      ...offer,
      ...{ route, badge: { className: 'po-surge', text: '加价 1.4 倍' } },
      pax: { ...pax, from: '人民路 · 包子铺', dest: '友谊大街 · 新楼盘工地' },
    },
  },
  'to the passenger': {
    ...guided,
    nav: ahead,
    targetKind: 'pax',
    stage: 'pickup',
    card: {
      kind: 'pickup',
      pax,
      km: '6.4',
      msgUsed: true,
      callUsed: false,
      warn: '',
      ...{ wait: 2, patience: '74%', patienceValue: 74 },
    },
  },
  'getting in': { ...none, stage: 'board', card: { kind: 'board', pax, km: '6.4' } },
  'ready to go': {
    ...slide('start', '滑动开始计费'),
    stage: 'ready',
    recording: true,
    card: { kind: 'ready', pax, km: '6.4' },
  },
  'on the way': { ...guided, stage: 'trip', recording: true, card: trip },
  'too fast for the turn': {
    ...guided,
    nav: wrong,
    stage: 'trip',
    recording: true,
    card: {
      ...trip,
      hurry: '赶时间 · 还剩 3 分钟',
      moodValue: 44,
      chips: [
        { on: false, text: '快送已过' },
        { on: false, text: '已超速' },
        { className: 'penalty', text: '乘客恶心，请开稳些' },
      ],
    },
  },
  'a question': asked('朋友借钱半年没还，我怎么开口？', ['三年多，越跑越熟', '刚开始，请多包涵', '专心开车，不聊了']),
  'a question in four breaths': asked('徒弟跟了八年，说要单干。放不放？', [
    '放，那是您教得好',
    '再留他两年',
    '教会徒弟饿死师父',
  ]),
  'a question in a foreign tongue': asked('My Zhongwen... zenmeyang? Be honest!', [
    'Very good! 很棒',
    '多练 Practice',
    '听不懂 Sorry',
  ]),
  'a question before two turns': asked(
    '我刚才跟人吵架没发挥好，气死了',
    ['来，跟我重吵一遍', '赢了也没奖金', '我替别人顶过那么多回。是该开一次口。'],
    { ...turn, next: { arrow: '↰', text: '然后 左转进云湖路' } },
  ),
  'behind another car': {
    ...guided,
    nav: stripLine({
      className: 'chase',
      arrow: '⚑',
      distance: { value: '180', unit: '米' },
      tip: '跟紧前方红色目标车',
    }),
    targetKind: 'chase',
    stage: 'trip',
    card: { ...trip, chase: { kind: 'on', progress: 42, distance: 180, className: 'mid', width: '46%', warn: '' } },
  },
  'on the highway': { ...guided, nav: highway, onHighway: true, stage: 'trip', card: trip },
  arrived: {
    ...slide('end', '滑动结束计费'),
    stage: 'arrive',
    recording: true,
    card: { kind: 'arrive', pax, km: '6.4' },
  },
  'the bill': {
    ...slide('collect', '滑动发起收款'),
    stage: 'bill',
    card: {
      kind: 'bill',
      km: '6.4',
      mins: 17,
      rows: [
        { label: '起步价（含 2 公里）', amount: '¥15.00' },
        { label: '里程费 4.4 公里', amount: '¥17.60' },
        { label: '时长费 17 分钟', amount: '¥8.50' },
        { label: '时段加价', amount: '+40%' },
        { label: '合计车费', amount: '¥57.5', className: 'pb-sum' },
        { label: '平台服务费 10%', amount: '-¥5.8', className: 'pb-cut' },
        { label: '极速送达奖励', amount: '+¥6.2', className: 'pb-bn' },
        { label: '全程不超速奖励', amount: '+¥7.8', className: 'pb-bn' },
        { label: '本单收入', amount: '¥65.7', className: 'pb-net' },
      ],
    },
  },
  'the longest bill': {
    ...slide('collect', '滑动发起收款'),
    stage: 'bill',
    card: {
      kind: 'bill',
      km: '114.2',
      mins: 154,
      rows: [
        { label: '起步价（含 2 公里）', amount: '¥15.00' },
        { label: '里程费 112.2 公里', amount: '¥448.80' },
        { label: '时长费 154 分钟', amount: '¥77.00' },
        { label: '远途大单', amount: '+35%', className: 'pb-bn' },
        { label: '加价合计 · 先相加再计费', amount: '×1.75' },
        { label: '长时间停留减免', amount: '12 分钟不收费', className: 'pb-cut' },
        { label: '合计车费', amount: '¥946.4', className: 'pb-sum' },
        { label: '高速费（乘客承担）', amount: '¥25.0', className: 'pb-toll' },
        { label: '平台服务费 10%', amount: '-¥94.6', className: 'pb-cut' },
        { label: '极速送达奖励', amount: '+¥106.2', className: 'pb-bn' },
        { label: '全程不超速奖励', amount: '+¥127.8', className: 'pb-bn' },
        { label: '错过终点扣费 · 2 次', amount: '-¥20.0', className: 'pb-cut' },
        { label: '乘客吐车清洁费', amount: '-¥50.0', className: 'pb-cut' },
        { label: '本单收入', amount: '¥1015.8', className: 'pb-net' },
      ],
    },
  },
  paid: {
    ...none,
    stage: 'paid',
    card: {
      kind: 'paid',
      paid: '1417.9',
      toll: 9,
      total: '1671.4',
      totalNegative: false,
      chips: [
        { label: '车费', amount: 1296.2 },
        { label: '极速送达', amount: 136.7 },
        { label: '不超速', amount: 190.2 },
        { label: '乘客小费', amount: 48.3 },
      ],
      grow: '1',
      big: false,
      score: '4.88',
      stars: '★★★★★',
      comment: '师傅开得又快又稳，下次还坐您的车。',
      rated: '',
    },
  },
}

/**
 * A shop, road trips, buses and trucks. Bus moments at a station take their card from
 * projectEnergyPhone with hasOrder false and add onePass from bus, so the lights stay in view
 * beside the stations; the truck moments leave that option out. A nested object such as energyRow
 * is spread on its own before low or text is replaced, or its action and label would be lost.
 */
export const otherMoments: Record<string, Partial<PhoneSnapshot>> = {
  'a shop with a passenger': { ...none, nav: turn, mapShown: false, stage: 'trip', card: store },
  'on the road': { ...guided, nav: null, targetKind: 'free', stage: 'roam', card: roam },
  'to a place': {
    ...guided,
    nav: {
      ...highway,
      ...{ arrow: '↑', label: ' 直行走海州连接线', tip: '海州枢纽 · 别上海江高速', chip: null },
      next: { arrow: '↱', text: '然后 右转进云湖路' },
    },
    targetKind: 'free',
    stage: 'roam',
    card: {
      ...roam,
      tags: [],
      ahead: [{ kind: 'hub', name: '海州枢纽 · 海江高速', d: '2.0 公里' }],
      go: null,
      nav: { dest: '云湖', at: '18:24', left: '12.4 公里', span: '45 分钟', chain: ['落霞', '滨海高速', '云湖'] },
    },
  },
  'a place to stop': {
    ...guided,
    nav: turn,
    targetKind: 'free',
    stage: 'roam',
    card: {
      ...roam,
      tags: [],
      ahead: [],
      go: null,
      end: { name: '落霞热气球营地', kind: 'spot', line: '这趟 148.2 公里 · 到过 2 座城' },
    },
  },
  'little fuel on the way to a place': {
    ...guided,
    nav: {
      ...highway,
      ...{ distance: { value: '7.1', unit: '公里' }, label: ' 直行走海州连接线', tip: '海州枢纽 · 别上海江高速' },
      ...{ chip: null, next: { arrow: '↑', text: '然后 进海州' } },
    },
    targetKind: 'free',
    stage: 'roam',
    card: {
      ...roam,
      ...{ road: '霞海高速', tags: [], ahead: [], go: null, energy: littleFuel },
      nav: { dest: '海州', at: '20:41', left: '28.4 公里', span: '1小时22分', chain: ['霞海高速', '海州'] },
    },
  },
  'little fuel where a trip may end': {
    ...guided,
    nav: turn,
    targetKind: 'free',
    stage: 'roam',
    card: {
      ...roam,
      ...{ tags: [], ahead: [], go: null, energy: littleFuel },
      end: { name: '云湖观景台', kind: 'spot', line: '这趟 69.5 公里 · 到过 1 座城' },
    },
  },
  'refuelled where a trip may end': {
    ...guided,
    nav: turn,
    targetKind: 'free',
    stage: 'roam',
    card: {
      ...roam,
      ...{ tags: [], ahead: [], go: null },
      energy: { ...littleFuel, tone: 'normal', percent: 100, rangeLabel: '续航 480 km', pausedNotice: '站内补能' },
      end: { name: '东岸服务区', kind: 'sa', line: '这趟 148.2 公里 · 到过 2 座城' },
    },
  },
  'the ticket': { ...guided, nav: null, targetKind: 'free', stage: 'roam', card: roam, ticket },
  'the ticket ran out': {
    ...guided,
    nav: null,
    targetKind: 'free',
    stage: 'roam',
    card: roam,
    ticket: { ...ticket, phase: 'over', hours: '0', minutes: '00', grace: 42, used: 100, renewed: true },
  },
  'a bus between stops': {
    ...guided,
    nav: {
      ...ahead,
      className: 'to',
      distance: { value: '12.6', unit: '公里' },
      tip: '沿T1 跨城旅游线直行',
      status: { text: '准点', tone: 'on-time' },
    },
    targetKind: 'stop',
    stage: 'bus-closed',
    dark: true,
    terminal: { routeId: '12', routeName: '滨江线', night: false },
    card: bus,
  },
  'a scenic stop': {
    ...guided,
    nav: ahead,
    targetKind: 'stop',
    stage: 'bus-closed',
    dark: true,
    terminal: { routeId: '12', routeName: '滨江线', night: false },
    card: { ...bus, approaching: true, visit: { label: '拍照留影', done: false }, energyRow: null },
  },
  'a bus at the pump': {
    ...guided,
    nav: { ...ahead, className: 'to', status: { text: '准点', tone: 'on-time' } },
    targetKind: 'stop',
    stage: 'bus-closed',
    dark: true,
    terminal: { routeId: '12', routeName: '滨江线', night: false },
    card: { ...projectEnergyPhone(atCharger, { hasOrder: false })!, onePass: bus.onePass },
  },
  'a view at the pump': {
    ...guided,
    nav: { ...ahead, className: 'to', status: { text: '延误', tone: 'late' } },
    targetKind: 'stop',
    stage: 'bus-closed',
    terminal: { routeId: 'T1', routeName: '跨城旅游线', night: false },
    card: {
      ...projectEnergyPhone(atCharger, { hasOrder: false })!,
      onePass: bus.onePass,
      visit: { label: '服务区留影', done: false },
    },
  },
  'stations for a bus': {
    ...guided,
    nav: ahead,
    targetKind: 'stop',
    stage: 'bus-closed',
    terminal: { routeId: '12', routeName: '滨江线', night: false },
    card: { ...projectEnergyPhone(runsLow, { hasOrder: false })!, onePass: bus.onePass },
  },
  'a bus with little charge before a bend': {
    ...guided,
    nav: {
      ...{ ...turn, arrow: '↖', label: ' 左弯', tip: '提前减速，沿弯道行驶' },
      status: { text: '准点', tone: 'on-time' },
    },
    targetKind: 'stop',
    stage: 'bus-closed',
    dark: true,
    terminal: { routeId: '402', routeName: '夜归末班车', night: false },
    card: { ...bus, energyRow: { ...bus.energyRow!, low: true } },
  },
  'a bus off its route': {
    ...guided,
    nav: off('返回线路', '偏离线路，请返回安全位置'),
    targetKind: 'stop',
    stage: 'bus-closed',
    dark: true,
    terminal: { routeId: '12', routeName: '滨江线', night: false },
    card: { ...bus, interrupted: true, onePass: null },
  },
  'a bus past its terminal': {
    ...guided,
    nav: off('返回终点', '驶过终点，请返回终点停靠'),
    targetKind: 'stop',
    stage: 'bus-closed',
    dark: true,
    terminal: { routeId: '101', routeName: '社区线', night: false },
    card: { ...bus, interrupted: true, recoverReason: '驶过终点，请返回终点停靠', recoverLabel: '返回终点' },
  },
  'a truck that loads': {
    ...slide('freight:load', '滑动装货'),
    stage: 'freight-loading',
    card: {
      ...freight,
      loaded: false,
      operating: true,
      loading: true,
      phaseName: '装货中',
      operationProgress: 50,
      operationLabel: '货箱装入车厢',
      energyRow: null,
    },
  },
  'a truck on its way': {
    ...guided,
    nav: { ...highway, chip: null },
    targetKind: 'dest',
    stage: 'freight-transit',
    card: freight,
  },
  'a truck with little fuel': {
    ...guided,
    nav: onTheMapWay,
    targetKind: 'dest',
    stage: 'freight-transit',
    card: {
      ...freight,
      energyRow: { ...freight.energyRow!, text: '绕行 5.8 km 顺路能源 · 工农路站 · 油够' },
    },
  },
  'stations for a truck': {
    ...guided,
    nav: onTheMapWay,
    targetKind: 'dest',
    stage: 'freight-transit',
    card: projectEnergyPhone(runsLow)!,
  },
  'the way to a long name': {
    ...guided,
    nav: { ...turn, label: '', tip: '即将到达江城装备物流中心，请提前靠右' },
    targetKind: 'dest',
    stage: 'freight-transit',
    card: freight,
  },
  'stations on the way': {
    ...guided,
    nav: { ...highway, chip: null, tip: '海州枢纽 · 往海州', label: ' 靠右走海州连接线' },
    targetKind: 'dest',
    stage: 'freight-transit',
    card: projectEnergyPhone(onTheWay)!,
  },
  'a tired driver': {
    ...guided,
    nav: ahead,
    targetKind: 'dest',
    stage: 'freight-transit',
    card: {
      ...freight,
      king: { index: 2, total: 3 },
      fatigue: 82,
      fatigueTone: 'tired',
      tired: true,
      fatigueLabel: '疲劳驾驶 · 交付无守法奖',
      swayWarning: true,
      rest: 'rest',
      canNap: true,
    },
  },
}

/**
 * Four fields change together because they tell one state: the doors are open at a stop. Counts
 * and flow come from bus, so BusStopPanel reads 2/7 with its bar at 28, and its footer says 本站优秀停靠
 * since review is empty and excellent is true.
 */
export const busAtStop: BusStopCard = {
  ...bus,
  open: true,
  atStop: true,
  doorPhase: 'boarding',
  doorLabel: '乘客上车中',
}

/**
 * Several fields tell one ruling and must agree: p is 0, verdict is them, the seal reads 对方全责 in
 * two halves, and the first line says 0%. The amount and the second line name the same sum, 460
 * minor units and ¥46, so ten minor units make a yuan here.
 */
export const accident: PhoneSnapshot['verdict'] = {
  ...{
    id: 1,
    who: '私家车主',
    sub: '私家车主 · 碰撞 29 km/h',
    p: 0,
    c: '对方没保持安全车距，你当时已经停稳，对方全责',
    verdict: 'them',
    seal: ['对方', '全责'],
    sound: false,
  },
  events: [
    { side: 't', text: '我开了二十年车，奖状都有。', p: 68, gap: 100 },
    { side: 'y', text: '您看撞的是我车屁股，这还用审？', p: 20, gap: 100, key: true, ev: true, hold: true },
  ],
  amount: { minor: 460, before: '对方保险赔你 ¥', tone: 'pos' },
  lines: [
    ['你无责 · 承担 0%', ''],
    ['自付修车 ¥0 · 对方保险赔你 ¥46', ''],
    ['已记进今天的保险赔付', ''],
    ['乘客受了点惊吓，不算你的', 'mut'],
  ],
}

export const message = { who: 'sp', avatar: '妻', name: '老婆', text: '晚饭给你留了，路上慢点开' }

/**
 * kind may hold two words, as in street turf; points are x,y pairs parted by spaces.
 */
const street = (kind: string, points: string) => ({ kind, points })

/**
 * What a map doesn't set comes from emptyPhoneMap. Markers and lines are tied by hand: the first
 * route starts at player 100,119 and ends at 154,42, where its pin is moved to. In the second the
 * route ends at the passenger's pin, 132,98, and job goes on from that same point. Streets of the
 * first map run from y 190 to -10 at a height of 170, so their ends lie outside the frame.
 */
export const maps: Record<string, PhoneMapSnapshot> = {
  'streets around the car': {
    ...emptyPhoneMap,
    ...{ height: 170, open: true, toggle: '附近', limit: 60, player: [100, 119], playerRot: 4 },
    areas: [
      { kind: 'lake', points: '-10,-10 70,-10 60,40 20,64 -10,50', width: 0 },
      { kind: 'river', points: '-10,150 60,140 130,165 220,150', width: 9 },
    ],
    streets: [
      ...[
        street('street', '100,190 100,80 92,-10'),
        street('street turf', '-10,86 210,80'),
        street('street', '40,190 44,60 210,30'),
      ],
      ...[street('street', '150,190 154,-10'), street('corridor', '190,190 180,90 210,-10')],
    ],
    route: '100,119 100,83 154,81 154,42',
    pin: { shown: true, transform: 'translate(154,42)', kind: 'dest', label: '终' },
  },
  'the whole way': {
    ...emptyPhoneMap,
    ...{ height: 170, mode: 'all', open: true, toggle: '全程', player: [46, 128], playerRot: 40 },
    areas: [
      { kind: 'sea', points: '120,-10 210,-10 210,90 170,70 140,20', width: 0 },
      { kind: 'city', points: '20,110 60,104 74,130 50,158 16,146', width: 0 },
      { kind: 'city', points: '128,88 160,84 168,112 140,122', width: 0 },
    ],
    streets: [
      ...[street('street', '24,120 70,132'), street('street', '46,106 44,156'), street('street', '132,100 164,104')],
      ...[street('corridor', '56,118 90,80 146,102'), street('prov', '50,140 110,150 150,112')],
    ],
    route: '46,128 56,118 90,80 132,98',
    job: '132,98 146,102 150,112',
    labels: [
      { x: '44', y: '146', text: '落霞' },
      { x: '148', y: '112', text: '海州' },
    ],
    pin: { shown: true, transform: 'translate(132,98)', kind: 'pax', label: '起' },
    pin2: { shown: true, transform: 'translate(152,110)', kind: 'dest', label: '终' },
  },
}
