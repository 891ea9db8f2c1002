// What kind of building a destination's name stands for, and what its sign says.

export type VenueKind =
  | 'hospital'
  | 'school'
  | 'station'
  | 'rail'
  | 'metro'
  | 'airport'
  | 'mall'
  | 'market'
  | 'office'
  | 'factory'
  | 'hotel'
  | 'stadium'
  | 'resi'
  | 'park'
  | 'old'
  | 'site'
  | 'port'
  | 'shop'

/**
 * Exact names, separated by spaces, so no name may contain one. They go before the patterns: 水疗馆
 * fits none of those and would otherwise become a shop.
 */
const KNOWN: Partial<Record<VenueKind, string>> = {
  hospital: '人民医院',
  school:
    '护理培训中心 第一中学考点 实验中学考点 大学城考点 大学城 外国语学校 幼儿园 老年大学 驾校 驾考中心 大学城图书馆',
  station: '火车站 长途汽车站',
  rail: '高铁东站',
  metro: '地铁站',
  mall: '星光广场 百货商场',
  market: '家具城 建材市场 批发市场 花卉市场 二手车市场 菜市场',
  office: '科技园 国贸中心 金融街 会展中心 电视台 汽车产业园 民政局 影视基地 城市美术馆',
  factory: '老厂区 振兴机械',
  hotel: '金海湾婚礼酒店 花园酒店宴会厅 水疗馆',
  stadium: '体育馆 区体育馆 体育馆后台',
  resi: '小区东门 城北小区 幸福里小区 新家小区门口',
  park: '人民公园 城市观景台 云湖景区 玫瑰庄园',
  old: '老城区 老街口 老街民宿 老城面馆 城中村路口 酒吧街 夜市',
  site: '新楼盘工地',
  port: '南湾渔港',
}

/**
 * Turned round to look up by name; a name listed under two kinds would get the later one.
 */
const KIND_OF = new Map(
  Object.entries(KNOWN).flatMap(([kind, names]) => names.split(' ').map(name => [name, kind as VenueKind])),
)

/** For names that only a story knows: the first that fits. */
const RULES: readonly (readonly [RegExp, VenueKind])[] = [
  [/^(?!.*宠物).*(医院|诊所)/, 'hospital'],
  [/学校|中学|小学|考点|大学|幼儿园|驾校|驾考|图书馆|培训/, 'school'],
  [/机场|航站楼/, 'airport'],
  [/地铁/, 'metro'],
  [/高铁/, 'rail'],
  [/火车站|汽车站|客运站/, 'station'],
  [/市场|家具城|建材城/, 'market'],
  [/广场|商场|商城|百货|购物/, 'mall'],
  [/酒店|宾馆|宴会厅/, 'hotel'],
  [/体育|球场/, 'stadium'],
  [/小区|花园|家园|新村|公寓/, 'resi'],
  [/公园|景区|观景台|庄园|植物园/, 'park'],
  [/老街|老城|古镇|城中村|夜市|酒吧街/, 'old'],
  [/工地|楼盘/, 'site'],
  [/港|码头/, 'port'],
  [/厂/, 'factory'],
  [/中心|园区|产业园|大厦|基地|电视台|美术馆|博物馆|局$/, 'office'],
]

/**
 * The order of the rules decides: 体育中心 fits both 体育 and 中心 and becomes a stadium, as that rule
 * comes first. 宠物医院 is kept out of the hospitals, fits no other rule and ends as a shop.
 */
export const venueKind = (name: string): VenueKind =>
  KIND_OF.get(name) ?? RULES.find(([pattern]) => pattern.test(name))?.[1] ?? 'shop'

/**
 * Looked up by the whole name, before the kind has a say.
 */
const SIGNS: Record<string, string> = { 老厂区: '振兴机械', 小区东门: '东门' }

/**
 * An airport's name loses a leading 机场: "机场 T2" gives "T2 航站楼". Elsewhere one ending goes, so
 * 城中村路口 gives 城中村; a name that is nothing but such an ending stays whole, so the sign isn't blank.
 */
export function venueLabel(name: string, kind: VenueKind): string {
  if (SIGNS[name]) return SIGNS[name]
  if (kind === 'airport') return `${name.replace(/^机场\s*/, '')} 航站楼`
  return name.replace(/(门口|路口|后台)$/, '') || name
}

/** Some places take a long stretch of both sides of the road. */
export const venueCampus = (kind: VenueKind, name: string): boolean =>
  kind === 'airport' || kind === 'rail' || (kind === 'park' && /景区|庄园/.test(name))
