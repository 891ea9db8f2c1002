// The six lines. What a manifest says is part of every plan's identity and lies in saved runs: a line of text is
// corrected in route-texts.ts, and a change of the road raises the line's `version`: runs under way keep their old road.
import { lookUp } from '../core/plain-data'
import { BUS_CONFIG, type BusConfig, type DoorRules, type KindConfig } from './config'
import { type BusRoute, bend, EVERY_ROUTE, meandersOf, type RouteProfile, stopsAt } from './manifest'
import type { BusCareer } from './record'

/** What is special about one run. */
export interface Scenario {
  /**
   * Best results in a save are keyed by manifest version, scenario and bus, joined with colons. An
   * id that is renamed loses its old records, and one with a colon in it would blur the key.
   */
  id: string
  /** for the forecast */
  text: string
  /** at this stop, `factor` times the usual riders get on, at `boardRate` times the usual pace */
  index?: number
  /**
   * In the catalogue it comes only together with `index`. A scenario without both, such as
   * `night-rain` or `tour-photo`, singles out no stop.
   */
  factor?: number
  boardRate?: number
  rain?: true
}

interface RouteFacts {
  id: string
  name: string
  theme: string
  passengers: string
  duration: string
  limitText: string
  /** complete runs, on any line, that open it */
  unlockRuns: number
  /** sells monthly passes; else its service bonus grows with its stars */
  passes: boolean
  profile: RouteProfile
  fareMinor?: number
  /**
   * Laid over the common door rules key by key, so a line names just what differs.
   */
  doors?: Partial<DoorRules>
  /**
   * Unlike `doors`, this replaces the common rates as a whole.
   */
  scheduleRates?: BusConfig['scheduleRates']
  scenarios?: Scenario[]
}

/** What it leaves out is as on line 101. */
export interface BusRouteDefinition extends RouteFacts, Partial<Pick<BusConfig, 'kinds' | 'destinationWeights'>> {
  route: BusRoute
}

/**
 * What is written by hand for a road. `line` derives the id, name, profile and length, and the
 * fields of `EVERY_ROUTE` are the same for all roads built there, so the type keeps them out.
 */
type Road = Omit<BusRoute, 'id' | 'name' | 'profile' | 'length' | keyof typeof EVERY_ROUTE>
type Departure = [name: string, startClock: number, singleDemand: number[]]

interface Timetable {
  targetSeconds: number
  /** at the peak */
  density: number
  peak: Departure
  offpeak: Departure
}

const OFFPEAK_TRAFFIC = 0.8

/**
 * Builds a full definition from what differs between lines. `road` and `timetable` are taken out
 * of the facts and come back as `route`, `kinds` and `destinationWeights`, the shapes that
 * `routeConfig` lays over `BUS_CONFIG`.
 */
function line({ road, timetable, ...facts }: RouteFacts & { road: Road; timetable: Timetable }): BusRouteDefinition {
  const { id, name, profile } = facts
  const { version, ...way } = road
  const { stops } = way
  const { targetSeconds, density, peak, offpeak } = timetable
  const last = stops.length - 1
  // The `density` here is the parameter, which hides the one of the timetable: off the peak it is
  // the lowered value. The same demand array serves as `singleDemand` and as `originWeights`, so
  // changing one in place changes the other.
  const kind = ([name, startClock, singleDemand]: Departure, density: number, chance: number): KindConfig => ({
    name,
    startClock,
    targetSeconds,
    density,
    singleDemand,
    passTripProbability: chance,
    originWeights: singleDemand,
  })
  // A tour group rides all the way.
  const [onTheWay, terminal] = profile === 'tour' ? [0, 1] : [1, 2]
  // Measured from the first stop, not from 0: with stops from 30 to 4430 it is 4400. The stops
  // must therefore stand in the order of travel.
  const length = stops[last].z - stops[0].z
  return {
    ...facts,
    route: { id, version, name: `${id} ${name}`, profile, ...EVERY_ROUTE, length, ...way },
    kinds: { peak: kind(peak, density, 0.5), offpeak: kind(offpeak, density * OFFPEAK_TRAFFIC, 0.3) },
    destinationWeights: stops
      .slice(0, last)
      .map((_, from) => stops.map((_, to) => (to <= from ? 0 : to === last ? terminal : onTheWay))),
  }
}

/**
 * Not built by `line`: its road is that of `BUS_CONFIG`, and `routeConfig` recognises this very
 * object and returns `BUS_CONFIG` whole. A fare or door rule added here would have no effect
 * there; it belongs in `BUS_CONFIG`.
 */
const COMMUNITY: BusRouteDefinition = {
  id: '101',
  name: '社区线',
  theme: '熟悉的街坊，熟悉的站台',
  passengers: '社区居民',
  duration: '约 10–12 分钟',
  limitText: '城区 55',
  unlockRuns: 0,
  passes: true,
  profile: 'community',
  route: BUS_CONFIG.route,
}

/**
 * Scenarios and encounters name a stop by its index from 0, so 2 is 乡镇集市 and 3 is 卫生院. A stop put
 * in before them shifts them all. The names matter too: route-texts.ts finds what passengers say
 * by the name of the stop.
 */
const COUNTRY = line({
  id: '202',
  name: '慢慢郊区线',
  theme: '慢一点，等爷爷奶奶坐稳',
  passengers: '全员老人',
  duration: '约 8–10 分钟',
  limitText: '全线 40',
  unlockRuns: 0,
  passes: true,
  profile: 'elder',
  fareMinor: 700,
  doors: { boardRate: 0.8, alightRate: 1, seatingSeconds: 2.2 },
  scheduleRates: { boardRate: 1.8, alightRate: 2.2 },
  timetable: {
    targetSeconds: 600,
    density: 0.55,
    peak: ['赶集早班', 420, [5, 3, 5, 3, 3, 2]],
    offpeak: ['午后慢班', 810, [3, 2, 3, 4, 2, 3]],
  },
  scenarios: [
    { id: 'elder-market', text: '赶集日，菜篮多，上下车慢一些', index: 2, factor: 1.35 },
    { id: 'elder-clinic', text: '卫生院复诊日，留足老人落座时间', index: 3, factor: 1.35 },
    { id: 'elder-dance', text: '河边广场活动，最后几站也要停稳', index: 4, factor: 1.4 },
  ],
  road: {
    version: 2,
    seed: 202261007,
    limit: 40,
    scenery: 'country',
    stops: stopsAt({
      柳树村口: 30,
      菜地路口: 660,
      乡镇集市: 1390,
      卫生院: 2170,
      老街茶馆: 2940,
      河边广场: 3680,
      榕树新村: 4430,
    }),
    signals: [{ z: 1850, off: 12 }],
    turns: [bend('202-river', 860, 1080, 0.45), bend('202-field', 3200, 3440, -0.45)],
    meanders: meandersOf([160, 530, 0.12], [1500, 1740, -0.08], [2320, 2800, -0.14]),
    structures: [{ kind: 'bridge', start: 3800, end: 4140, name: '柳溪桥' }],
    fuel: [{ z: 2040, name: '乡道加油站' }],
    encounters: [
      { id: 'market-friend', index: 2, name: '张奶奶的菜篮', text: '张奶奶掀开菜篮：“刚摘的黄瓜，师傅拿两根解解渴。”' },
      { id: 'clinic-friend', index: 3, name: '陈爷爷的复诊', text: '陈爷爷扶着车门笑：“回回复诊都坐你的车，稳当。”' },
    ],
    stories: [
      '王奶奶：这篮鸡蛋给孙女攒的，一个都没舍得吃。',
      '李爷爷：我年轻那会儿进趟城，得走掉一双草鞋。',
      '赵奶奶：老头子，别翻啦，老花镜在你头顶上呢。',
      '孙爷爷：啥？大点声，我这只耳朵比我退休还早。',
      '刘奶奶：闺女教了三遍视频，我还是只照见个脑门。',
    ],
  },
})

/**
 * Demand moves with the time of day: in the morning it is highest at stop 1 (13), after school at
 * stop 3 (9). Two of the stories are keys in `CORRECTED` in route-texts.ts. They must stay here
 * letter for letter, or the lookup misses and the old wording is shown.
 */
const CAMPUS = line({
  id: '301',
  name: '早八大学城线',
  theme: '装得下早八，也接得住放学',
  passengers: '大学生',
  duration: '约 8–10 分钟',
  limitText: '城区 50–55',
  unlockRuns: 1,
  passes: true,
  profile: 'student',
  fareMinor: 450,
  timetable: {
    targetSeconds: 600,
    density: 0.95,
    peak: ['早八接驳', 450, [10, 13, 4, 3, 3, 2, 2]],
    offpeak: ['放学接驳', 1020, [2, 3, 5, 9, 7, 5, 4]],
  },
  scenarios: [
    { id: 'campus-exam', text: '考试周，地铁站与教学区客流集中', index: 1, factor: 1.35 },
    { id: 'campus-graduate', text: '毕业季，有同学带行李，耐心等上车', index: 3, factor: 1.3, boardRate: 0.8 },
  ],
  road: {
    version: 2,
    seed: 301261007,
    limit: 55,
    scenery: 'campus',
    stops: stopsAt({
      北苑宿舍: 30,
      大学城地铁: 780,
      图书馆: 1640,
      教学东区: 2530,
      实验中心: 3420,
      体育馆: 4310,
      南苑食堂: 5180,
      研究生公寓: 6030,
    }),
    signals: [
      { z: 1250, off: 11 },
      { z: 2920, off: 27 },
      { z: 4760, off: 5 },
    ],
    turns: [bend('301-east', 1930, 2160, 0.55), bend('301-south', 3700, 3940, -0.55)],
    meanders: meandersOf(
      [160, 650, 0.12],
      [900, 1150, -0.08],
      [3060, 3300, 0.08],
      [4440, 4660, -0.07],
      [5320, 5890, -0.13],
    ),
    speedZones: [{ start: 2150, end: 2800, limit: 50, reason: '教学区' }],
    structures: [],
    fuel: [{ z: 4100, name: '学府路加油站' }],
    encounters: [
      {
        id: 'campus-memory',
        index: 6,
        name: '毕业前的约定',
        text: '抱着学士服的同学喊：“师傅，说好了，离校那天还坐你的车！”',
      },
    ],
    stories: [
      '大一新生：开学一个月了，我找教室还得开导航。',
      '赶课的同学：完了完了，室友说老师已经掏出点名册了。',
      '考研的学姐：单词书背了三轮，最熟的还是第一页。',
      '戴耳机的男生：谁懂啊，才到月中，生活费先毕业了。',
      '大四学长：论文今天就得交，我只写好了致谢。',
    ],
  },
})

/**
 * The tunnel, from 850 to 1450, fits between the stops at 740 and 1520. Keep such gaps when moving
 * either.
 */
const NIGHT = line({
  id: '402',
  name: '夜归末班车',
  theme: '把最后一批晚归的人送回家',
  passengers: '医护与夜班人群',
  duration: '约 7–9 分钟',
  limitText: '全线 50',
  unlockRuns: 2,
  passes: true,
  profile: 'night',
  fareMinor: 650,
  timetable: {
    targetSeconds: 540,
    density: 0.5,
    peak: ['交班夜车', 1260, [6, 6, 4, 3, 4, 2]],
    offpeak: ['最后一班', 1380, [4, 5, 4, 4, 3, 2]],
  },
  scenarios: [
    { id: 'night-hospital', text: '医院交班，接上刚下夜班的医护', index: 0, factor: 1.4 },
    { id: 'night-market', text: '夜市散场，收摊的人也在等末班车', index: 1, factor: 1.4 },
    { id: 'night-rain', text: '有夜雨，给晚归乘客稳稳的一程', rain: true },
  ],
  road: {
    version: 2,
    seed: 402261007,
    limit: 50,
    scenery: 'night',
    stops: stopsAt({
      市医院: 30,
      夜市东门: 740,
      商务园: 1520,
      餐饮街: 2290,
      夜班工厂: 3110,
      安居东里: 3880,
      灯火家园: 4630,
    }),
    signals: [
      { z: 500, off: 20 },
      { z: 2690, off: 7 },
    ],
    turns: [bend('402-night', 1770, 2010, -0.5), bend('402-home', 3420, 3630, 0.5)],
    meanders: meandersOf([160, 390, -0.08], [2420, 2600, 0.07], [4010, 4500, 0.12]),
    structures: [{ kind: 'tunnel', start: 850, end: 1450, name: '夜归下穿隧道' }],
    fuel: [{ z: 2930, name: '夜间加油站' }],
    encounters: [
      {
        id: 'last-rider',
        index: 5,
        name: '最后一站也不落下',
        text: '常坐末班的大姐轻声说：“再晚也有你这趟车，我就不慌。”',
      },
    ],
    stories: [
      '夜班护士：一个班走了两万步，全在同一条走廊里。',
      '急诊医生：谁的手机在响？吓我一跳，还当是呼叫铃。',
      '代驾小哥：净给别人开车了，总算轮到我坐一回。',
      '实习护士：三床的奶奶要出院了，硬塞给我一个橘子。',
      '保洁阿姨：我眯一会儿，到站了劳驾推我一把。',
    ],
  },
})

/**
 * The slow zones enclose the bends: 350 to 2350 holds the first two, 2800 to 3500 the third. The
 * last bend, from 4210, has none and keeps the line's 40. Move a bend and its zone together.
 */
const SCENIC = line({
  id: '501',
  name: '山海景区线',
  theme: '穿过茶园，沿山湖驶向海湾',
  passengers: '观景游客',
  duration: '约 10–12 分钟',
  limitText: '40 · 山路 25–30',
  unlockRuns: 3,
  passes: false,
  profile: 'scenic',
  fareMinor: 750,
  timetable: {
    targetSeconds: 720,
    density: 0.4,
    peak: ['清晨看山', 450, [12, 7, 7, 6]],
    offpeak: ['午后看海', 840, [10, 7, 8, 6]],
  },
  scenarios: [
    { id: 'scenic-tea', text: '采茶季，茶园站游客较多', index: 1, factor: 1.4 },
    { id: 'scenic-lake', text: '山湖看云，停稳后可收集风景明信片', index: 2, factor: 1.3 },
  ],
  road: {
    version: 2,
    seed: 501261007,
    limit: 40,
    scenery: 'scenic',
    stops: stopsAt({ 山脚游客中心: 30, 青坡茶园: 1200, 云岭观景台: 2590, 山湖栈道: 3760, 海湾公园: 5030 }),
    signals: [],
    turns: [
      bend('501-tea', 450, 920, 0.8),
      bend('501-cloud', 1600, 2210, -1.05),
      bend('501-lake', 2920, 3460, 0.65),
      bend('501-bay', 4210, 4710, -0.4),
    ],
    meanders: meandersOf([160, 400, -0.08], [1330, 1550, 0.08], [2720, 2890, -0.06], [3890, 4150, 0.09]),
    hills: [{ start: 340, end: 3640, height: 22 }],
    speedZones: [
      { start: 350, end: 2350, limit: 30, reason: '盘山路' },
      { start: 2800, end: 3500, limit: 25, reason: '山湖弯道' },
    ],
    structures: [],
    fuel: [{ z: 4870, name: '海湾加油站' }],
    visits: [
      {
        id: 'cloud-card',
        index: 2,
        name: '云岭明信片',
        action: '拍一张云岭',
        text: '山脊一层叠着一层，小小的公交停在云边上。',
      },
      {
        id: 'lake-card',
        index: 3,
        name: '山湖明信片',
        action: '拍一张山湖',
        text: '栈道弯向湖心，把水里的青山轻轻分成两半。',
      },
    ],
    stories: [
      '徒步大叔：装备全换成新的了，就这膝盖还是原装的。',
      '摄影爱好者：背了八斤镜头，到头来还是手机拍得多。',
      '小朋友：妈妈，我捡的松果也要买票吗？',
      '背包客：这趟没做攻略，哪儿好看就在哪儿下。',
      '结伴的姑娘：说好来爬山的，你包里怎么全是零食？',
    ],
  },
})

/**
 * The demand of 0 at stop 2 means that nobody joins at the service area, and by the tour weights
 * all ride to the end. The zones of 80 reach a little beyond the highway on both sides, and meet
 * the zone of 40 at 5200 and 5800 without overlapping.
 */
const TOUR = line({
  id: 'T1',
  name: '跨城旅游线',
  theme: '出城、穿山、过江，驶向另一座城',
  passengers: '预约旅游团',
  duration: '约 13–16 分钟',
  limitText: '城区 40 · 高速 80',
  unlockRuns: 4,
  passes: false,
  profile: 'tour',
  fareMinor: 1300,
  timetable: {
    targetSeconds: 960,
    density: 0.55,
    peak: ['晨光旅行团', 480, [22, 7, 0]],
    offpeak: ['午后旅行团', 780, [20, 8, 0]],
  },
  scenarios: [
    { id: 'tour-family', text: '家庭旅行团，古镇接齐后一路送到海城', index: 1, factor: 1.15 },
    { id: 'tour-photo', text: '摄影旅行团，古镇与服务区可自选留影' },
  ],
  road: {
    version: 2,
    seed: 710261007,
    limit: 40,
    scenery: 'tour',
    stops: stopsAt({ 江城客运中心: 30, 青石古镇: 1040, 云岭服务区: 5540, 海城游客中心: 10330 }),
    signals: [
      { z: 500, off: 6 },
      { z: 9700, off: 12 },
    ],
    turns: [bend('T1-hill', 2200, 2800, 0.35), bend('T1-bay', 7750, 8350, -0.35)],
    meanders: meandersOf(
      [650, 900, 0.08],
      [1560, 2080, -0.12],
      [2900, 3130, 0.07],
      [3950, 4480, 0.12],
      [4570, 4920, -0.1],
      [6100, 6650, -0.13],
      [8480, 9040, 0.13],
      [9300, 9580, -0.09],
      [9840, 10190, 0.1],
    ),
    highway: [
      { start: 1450, end: 5000 },
      { start: 6000, end: 9200 },
    ],
    speedZones: [
      { start: 1300, end: 5200, limit: 80, reason: '跨城高速' },
      { start: 5800, end: 9250, limit: 80, reason: '跨城高速' },
      { start: 5200, end: 5800, limit: 40, reason: '服务区' },
    ],
    structures: [
      { kind: 'mountain', start: 3260, end: 3820, name: '云岭山体隧道' },
      { kind: 'bridge', start: 6810, end: 7350, name: '海城跨江大桥' },
    ],
    visits: [
      {
        id: 'old-town',
        index: 1,
        name: '青石古镇合影',
        action: '古镇合影',
        text: '全团挤在牌坊下，一声“茄子”惊飞了檐上的麻雀。',
      },
      {
        id: 'tour-rest',
        index: 2,
        name: '云岭休息纪念',
        action: '服务区留影',
        text: '大家捧着热水靠在车旁，身后是连绵的云岭。',
      },
    ],
    stories: [
      '导游：各位团友，请认准我手里这面小黄旗。',
      '团里的阿姨：我带了好几条丝巾，拍照够用了。',
      '导游：我再点一遍人数，大家先别换座位。',
      '团里的大叔：上车睡觉，下车拍照，这流程我熟。',
      '小团员：爸爸，还有多久才到呀？',
    ],
  },
})

/**
 * This order is the order of `routeIds`. Ids must differ: of two alike, `routes` would keep the
 * later, while the list would show both.
 */
const LINES = [COMMUNITY, COUNTRY, CAMPUS, NIGHT, SCENIC, TOUR]

export const routes: Readonly<Record<string, BusRouteDefinition>> = Object.fromEntries(LINES.map(it => [it.id, it]))

/** As they are listed. */
export const routeIds: readonly string[] = LINES.map(({ id }) => id)

/** Of a line that has no scenarios of its own. */
export const GENERAL_SCENARIOS = ['normal', 'market', 'school', 'stadium'] as const

export const scenarioIds: readonly string[] = [
  ...GENERAL_SCENARIOS,
  ...LINES.flatMap(({ scenarios = [] }) => scenarios.map(({ id }) => id)),
]

/** No stored run or record of this game has a higher `version`. */
export const newestManifest = (): number => Math.max(...LINES.map(({ route }) => route.version))

/**
 * Takes anything, so an id from a save can be passed as it is. An unknown one gives null, which
 * callers have to handle.
 */
export const routeDefinition = (id: unknown): BusRouteDefinition | null => lookUp(routes, id)

/**
 * Read by star, at index `star - 1`: the bonus is 20% at one star and 30% at three. The zeros keep
 * passes and members out of lines that sell none.
 */
const WITHOUT_PASSES = { serviceBonusRates: [0.2, 0.25, 0.3], conversionRates: [0, 0, 0], memberCaps: [0, 0, 0] }

/** The rules from which a run on that line starts. They share their records with the catalogue: copy what you keep. */
export function routeConfig(id = '101'): BusConfig | null {
  const definition = routeDefinition(id)
  if (!definition || definition === COMMUNITY) return definition && BUS_CONFIG
  const { route, kinds, fareMinor, destinationWeights, doors, scheduleRates, passes } = definition
  // Later entries win, so the order counts: the line's own values cover the common ones, and
  // `WITHOUT_PASSES` comes last. On a line with passes that spread is of `false`, which adds
  // nothing.
  return {
    ...BUS_CONFIG,
    route,
    kinds: kinds!,
    initialMembers: 0,
    fareMinor: fareMinor!,
    destinationWeights: destinationWeights!,
    doors: { ...BUS_CONFIG.doors, ...doors },
    scheduleRates: scheduleRates ?? BUS_CONFIG.scheduleRates,
    ...(!passes && WITHOUT_PASSES),
  }
}

export const selectedRoute = (bus?: BusCareer | null): string => bus?.selectedRouteId ?? '101'

/**
 * Counts complete runs over all lines, not on the one asked for. With two of them 101, 202, 301
 * and 402 are open. Without a record the count is 0, which still opens 101 and 202; an unknown id
 * is never open.
 */
export function routeUnlocked(bus: BusCareer | null | undefined, id: string): boolean {
  const definition = routeDefinition(id)
  return !!definition && (bus?.totals.completeRuns ?? 0) >= definition.unlockRuns
}
