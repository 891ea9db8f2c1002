// What a player says of the game in his notes. He tells friends about it; he doesn't advertise.
import type { CareerId } from '../../career/careers'
import type { HouseholdId } from '../../family/households'

const STORM = '这游戏会下雨，急了还打雷闪电，雨刮得自己拨，拨慢了真看不见路。'

/** By what the picture shows. */
export const MOMENT = {
  king: '开得够稳会进王者模式：头顶挂彩虹，前车让道，一路绿灯。',
  storm: STORM,
  bolt: STORM,
  rain: STORM,
  night: '早班晚班随便挑，我偏爱晚班，看着满城的窗户一格一格亮起来。',
  snow: '赶上下雪天，路边会慢慢积起一层白，只好收着油门，开着雨刮往前蹭。',
  dusk: '傍晚那一阵，天会从粉变成紫，我等红灯的时候都看走神了。',
  fast: '偶尔派来个高速单，过了收费站就出城，总算能痛快踩一脚。',
  dawn: '早班七点发车，天刚蒙蒙亮，街上还没什么人。',
  day: '拉过的乘客还会再上车，接着讲上回没讲完的事；每天还有一班挑战，所有人跑的都一样。',
}

export type Moment = keyof typeof MOMENT

export const HOME: Record<HouseholdId, string> = {
  solo: '游戏里我一个人住，家里只有猫主子煤球。',
  couple: '游戏里是小两口，和{sp}一起攒首付。',
  kid: '游戏里家里有{sp}和六岁的闺女朵朵，攒钱周末带她去公园。',
  folks: '游戏里和爸妈住，每天收车回家有饭吃。',
  pup: '游戏里我一个人住，和土狗{pup}作伴，收车回家先遛狗。',
}

/** First lines of a family's note. */
export const LEAD = {
  milestone: '游戏里一单一单攒下的钱，给家里换来一件高兴事',
  freight: '最近在游戏里跑货运，自己挑单，自己倒进月台装货。',
  delivery: '在游戏里当上了骑手，抢到单就往店里冲，取了餐再送到楼下，有时还得爬楼。',
  king: '今天手感太顺，一路把王者值攒满了 👑',
  fresh: '刚上手，路还没认全，目标不高，先把今天的菜钱挣出来。',
  owing: (days: number) => `跑了 ${days} 天，账上还是负的。没办法，一家子都指着我呢。`,
  rain: '外头下着雨，雨刮一下一下地摆，单还是照接。',
  storm: '雨大得雨刮开到最快都刮不过来，可这种天打车的人最多。',
  night: '今天跑的晚班，全城的灯都亮了，我还在路上。',
  dusk: '本来想收车，抬头看见天粉了，又接了一单。',
  fast: '接到个出城的大单，直接拐上了高速。',
  dawn: '起了个大早，就为了赶上早高峰那几单。',
}

/** In the place of the picture's moment. */
export const CLOSING = {
  milestone: '每次收班回去，家里都比上回多一点样子，就冲这个还想再跑一班。',
  freight: '赶时间走高速，想省钱走省道；货稳稳卸完，再捎一单回程的。',
  delivery: '跟着导航在车流里钻，眼睛还得盯着倒计时，比想的紧张多了。',
  bus: '开车、靠站、开门都得自己来，先下后上，做得好不好会影响线路口碑',
}

/** What follows the game's name. */
export const GAME_LINE: Record<Exclude<CareerId, 'bus'>, string> = {
  taxi: '是个第一人称的网约车小游戏：滑一下接单，靠边接人，把人送到，攒下的钱拿去圆家里的心愿。',
  freight: '是个开货车的 3D 小游戏：装好货，出了城，一路送到另一座城去。',
  delivery: '是个第一人称的 3D 送外卖小游戏：骑车挣的和别的职业挣的，养的是同一个家。',
}

/** Of the notes about savings: what the work is, and a word at the end. */
export const SAVINGS = {
  bus: { end: '进站停稳一点，等上车的人扶好了再走，钱就是这么攒出来的。' },
  freight: { work: '里装货、出城，再送到港口', end: '每趟都要纠结一下：高速快，省道省。' },
  delivery: {
    work: '里骑着电动车满落霞街区跑，到店取餐，有的送到楼下，有的送上楼',
    end: '跟紧导航，躲着车，不抢红灯，照样能准时。',
  },
}

export const GAME_PITCH =
  '最近在玩一个第一人称的 3D 网约车游戏：滑一下接单，自己靠边停车，存下的钱能给家里人圆心愿。老乘客会回来接着讲自己的事，每天还有一班挑战，大家跑的一模一样。'
