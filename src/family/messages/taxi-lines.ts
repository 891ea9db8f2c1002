// What the family writes to a taxi driver. A line is read at a glance, no two are equal, and one without households is
// true in all five, for a man and for a woman. It is true at every hour and in any weather that its condition lets
// through: a night shift ends at four, so what is said before noon may be said in the dark.

import type { HouseholdId } from '../households'
import { dogChapter as chapterOf, storyDone } from '../stories/progress'
import {
  always,
  type Condition,
  evening,
  hours,
  lunch,
  MARRIED,
  type MessageRow,
  type Moment,
  night,
  raining,
  SINGLE,
} from './drive-messages'

/**
 * The facts of the shift that conditions may ask for. The caller fills them in at each ask, and
 * `candidates` adds the family as `f`.
 */
export interface TaxiMoment extends Moment {
  /**
   * Only 'daily' is ever asked about, by `challenge`. Lines for the night go by the hour `h` and
   * not by this.
   */
  kind: 'day' | 'night' | 'daily'
  /** the top mode was reached in this shift */
  king: boolean
  /**
   * Two trips open `badDay` and c13, four open `busy`.
   */
  trips: number
  /** yuan of this shift so far */
  net: number
  /** a tier that the family has not yet talked about, else 0 */
  lvNew: number
  /**
   * Independent of `rain`: a storm without rain opens the storm lines alone. With both set the two
   * groups compete, and the storm lines, at 6 to 10 apiece, outweigh those of the rain at 2 to 4.
   */
  storm: boolean
}

/**
 * A condition sees the moment and the family together, which lets p5 depend on both the hour and a
 * wish.
 */
type When = Condition<TaxiMoment>
type Rows = readonly MessageRow<TaxiMoment>[]

/**
 * Builds a condition from a wish's id. An id without an entry reads as undefined and becomes
 * false. A granted wish stays on record, so its lines can return for as long as the family keeps
 * it.
 */
const wish =
  (id: string): When =>
  ({ f }) =>
    !!f.wishes[id]
/**
 * True once the story was read to its end: 'meow' at chapter 4 opens hs1. A story belongs to one
 * household, so the rows that use this name that household as well.
 */
const story =
  (id: string): When =>
  ({ f }) =>
    storyDone(f, id)
/**
 * The imported function goes by `chapterOf` here because this builder has its name. It sets a
 * minimum and not an exact chapter: at 3 only dog-home fits, at 4 dog-wait joins it.
 */
const dogChapter =
  (least: number): When =>
  ({ f }) =>
    chapterOf(f) >= least
/**
 * Compares for equality, so news of tier 2 does not open the lines of tier 1 as well. A `lvNew` of
 * 0 matches none, since the tiers here run from 1 to 5.
 */
const tier =
  (reached: number): When =>
  ({ lvNew }) =>
    lvNew === reached

const storm: When = now => now.storm
const topMode: When = now => now.king
const busy: When = now => now.trips >= 4
/**
 * Both parts are needed: -21 yuan after two trips counts as a bad day, while -20, or -21 after a
 * single trip, does not.
 */
const badDay: When = now => now.net < -20 && now.trips >= 2
const challenge: When = now => now.kind === 'daily'
/**
 * Two windows, 11 to 14 and 17 to 20, with the ends excluded. Shared by the cat and the dog, whose
 * lines are about an empty bowl.
 */
const feedingTime: When = now => hours(11, 14)(now) || hours(17, 20)(now)
/**
 * For the two versions of the father's warning, p5 and p5b.
 */
const daytime = hours(9, 18)

/** The rows that name no households are for this one. */
const only = (household: HouseholdId, rows: Rows): Rows =>
  rows.map(([id, speaker, text, when, weight, households = [household]]) => [
    id,
    speaker,
    text,
    when,
    weight,
    households,
  ])

const WITH_PET: readonly HouseholdId[] = ['solo', 'pup']
/**
 * For lines that make sense only when the parents live elsewhere, such as the mother asking for a
 * sign that one got home. 'folks' has its own lines in their place: t5 in a storm instead of t7.
 */
const MOVED_OUT: readonly HouseholdId[] = ['solo', 'couple', 'kid', 'pup']
/**
 * Needed inside a list wrapped in `only`, where leaving the households out would limit the row to
 * that one home.
 */
const EVERYBODY: readonly HouseholdId[] = [...MOVED_OUT, 'folks']

/**
 * Not wrapped in `only`, so a row without households is heard in all five homes. Since a row is a
 * tuple, one that names its households has to write out its weight first, even if that is 1. p5
 * and p5b exclude each other through the phone wish, and the wrong character in p5 is meant: p5b
 * apologises for it.
 */
const PARENTS: Rows = [
  ['p1', 'mom', '水杯里的水，是今天的吗？', always],
  ['p2', 'dad', '左后胎我看着有点瘪。得空打个气。', always],
  ['p3', 'mom', '肚子垫了没有？豆浆不算，那是水。', hours(0, 12)],
  ['p4', 'mom', '晚上更得正经吃，别拿饼干对付。', hours(18, 3)],
  ['p5', 'dad', '开车别看手几。', now => daytime(now) && !now.f.wishes.phone],
  ['p5b', 'dad', '开车别看手机。上次打错字了。', now => daytime(now) && !!now.f.wishes.phone],
  ['p6', 'mom', '没事，就是试试这个群还响不响。', always],
  ['p7', 'dad', '新手机能看路况。红的地方你别去。', wish('phone'), 2],
  ['p8', 'mom', '这手机字真大，我炒着菜都看得见你没回。', wish('phone')],
  ['p9', 'mom', '坐久了下来走两步，给自己买口热乎的。', always],
  ['p10', 'dad', '听说你开成王者了。王者也得打灯。', topMode, 3],
  ['p11', 'dad', '跟车远一点。近那两米，早不了。', always],
  ['p12', 'mom', '张阿姨有个亲戚，跟你同岁。我就说一声。', always, 1, SINGLE],
  ['p13', 'mom', '一单接一单的，嘴也得接上啊。', busy, 1, SINGLE],
  ['p14', 'mom', '今天不顺就不顺，妈这儿添双筷子的事。', badDay, 3, SINGLE],
  ['p15', 'mom', '你们那个挑战赛，管饭吗？', challenge, 3, SINGLE],
  ['p16', 'mom', '全家福我又擦了一遍，就数你脸小，得补。', wish('photo'), 1, ['kid', 'folks']],
  ['p17', 'mom', '［转发］常开车的人，要多吃这五样', always],
  ['p18', 'dad', '早高峰，让着点。人家都要迟到了。', hours(7, 10)],
  ['p19', 'mom', '晌午了，找个有凳子的地方吃。', lunch],
  ['p20', 'dad', '车里要是有响动，录下来我听听。', always],
  ['p21', 'mom', '你爸会发语音了。六十秒，全是电视声。', wish('phone'), 2],
  ['p22', 'dad', '会车关远光。人家不关，你也关。', night],
  ['p23', 'mom', '手套箱里塞了俩橘子，别等它成陈皮。', always],
  ['p24', 'dad', '跑了不少了。下车踢踢轮胎，算歇着。', busy, 1, SINGLE],
  ['p25', 'mom', '都当上王者啦？王者想吃点什么？', topMode, 3, SINGLE],
  ['p26', 'mom', '赔的那点就当买了菜，没做好，倒了。', badDay, 2, SINGLE],
  ['p27', 'dad', '比赛也是那条路。照平时开。', challenge, 2, SINGLE],
  ['p28', 'mom', '我先躺下了，手机搁枕头边。到家发个句号。', night, 1, MOVED_OUT],
]

/**
 * High weights make the weather win over small talk without silencing it. In the rain a solo home
 * has r1, r4, r5, r7, r8 and r10, together 4 + 3 + 2 + 3 + 2 + 3 = 17 shares, against 1 for an
 * ordinary line. A new row should keep to this scale, or it crowds out its neighbours.
 */
const WEATHER: Rows = [
  ['r1', 'mom', '下雨了，鞋湿了别焐着，喝口热的。', raining, 4, SINGLE],
  ['r2', 'sp', '下雨了。你的伞在门口，替你干着呢。', raining, 4, MARRIED],
  ['r3', 'duo', '下雨啦！你的车在免费洗澡！', raining, 3, ['kid']],
  ['r4', 'cat', '（家里摄像头）煤球隔着玻璃，按住了一滴雨。', raining, 3, ['solo']],
  ['r5', 'dad', '雨天白线滑，别压着它刹车。', raining, 2, SINGLE],
  ['r6', 'sp', '衣服我抢回来了。你的袜子牺牲了一只。', raining, 3, MARRIED],
  ['r7', 'mom', '这雨下得凉，姜我都切好了。', raining, 3, SINGLE],
  ['r8', 'dad', '过水坑收着油。路边有人。', raining, 2],
  ['r9', 'duo', '{ba}，雨刮器一直摇头，它不同意什么？', raining, 2, ['kid']],
  ['r10', 'cat', '（家里摄像头）雨声里，煤球睡成了一个句号。', raining, 3, ['solo']],

  ['t1', 'mom', '雨跟倒下来似的！靠边躲躲，不差这顿饭钱。', storm, 10, SINGLE],
  ['t2', 'sp', '好大的雷。这回不开玩笑，你慢点。', storm, 10, MARRIED],
  ['t3', 'duo', '打雷了，我不怕。是小熊怕，你快回来。', storm, 8, ['kid']],
  ['t4', 'cat', '（家里摄像头）一声雷，煤球只剩床底一截尾巴。', storm, 8, ['solo']],
  ['t5', 'dad', '咱家路口淹了。回来走北门。', storm, 6, ['folks']],
  ['t6', 'sp', '窗都关严了，就剩你一个还在外头。', storm, 8, MARRIED],
  ['t7', 'dad', '暴雨别钻桥洞。看不见底的水，不过。', storm, 6, MOVED_OUT],
  ['t8', 'mom', '这么大雨还跑？到家先喝碗热汤再说话。', storm, 6, MARRIED],
]

/** Their ids begin with "lv": that tells the caller that the news is out. */
const NEW_TIER: Rows = [
  ['lv1a', 'mom', '银牌车主！那牌子发不发？我好腾个地方。', tier(1), 30, SINGLE],
  ['lv2a', 'dad', '金牌了。我开半辈子，就得过一个茶缸。', tier(2), 30, SINGLE],
  ['lv3a', 'mom', '白金比黄金还贵吧？那得炖只整鸡。', tier(3), 30, SINGLE],
  ['lv4a', 'mom', '卖豆腐的都知道你是钻石车主了。我说的。', tier(4), 30, SINGLE],
  ['lv5a', 'dad', '星耀，到顶了。往后我坐你车，不吭声。', tier(5), 30, SINGLE],
  ['lv1b', 'sp', '哟，银牌。在家你也排第二，挺配。', tier(1), 30, ['couple']],
  ['lv2b', 'sp', '金牌车主，晚上带回来，我咬一口验验。', tier(2), 30, ['couple']],
  ['lv3b', 'sp', '听说你白金了。那我坐副驾，涨价吗？', tier(3), 30, ['couple']],
  ['lv4b', 'sp', '咱家头一颗钻石，居然是你本人。', tier(4), 30, ['couple']],
  ['lv5b', 'sp', '星耀了啊。我眼光真好，替我高兴一下。', tier(5), 30, ['couple']],
  ['lv1c', 'duo', '你得银牌啦！我的银色蜡笔终于能用了！', tier(1), 30, ['kid']],
  ['lv2c', 'duo', '{ba}，你的金牌剥开，里面有巧克力吗？', tier(2), 30, ['kid']],
  ['lv3c', 'duo', '白金到底是白的还是金的？我都涂上了。', tier(3), 30, ['kid']],
  ['lv4c', 'duo', '我说我{ba}是钻石的，同桌想来摸一下。', tier(4), 30, ['kid']],
  ['lv5c', 'duo', '星耀就是变成星星吗？那你还回家吃饭吗？', tier(5), 30, ['kid']],
]

/**
 * Some rows here name wider households and so are heard beyond this home: s7, s12, s13 and sw5
 * also with the dog, sw3 in all three homes of SINGLE. The cat's name is written out in the texts,
 * unlike the dog's, which is a marker.
 */
const SOLO = only('solo', [
  ['s1', 'cat', '（家里摄像头）画面全黑。是煤球凑得太近。', always, 2],
  ['s2', 'cat', '（家里摄像头）煤球睡着了，尾巴尖还醒着。', hours(14, 19)],
  ['s3', 'cat', '（家里摄像头）煤球把笔推到桌边，看了看镜头。', always],
  ['s4', 'cat', '（家里摄像头）屋里黑着，门口亮着两只眼睛。', hours(20, 3)],
  ['s5', 'cat', '（家里摄像头）碗底露出一小块，煤球开始喊了。', feedingTime],
  ['s6', 'mom', '煤球吃饭都有钟点，你学学它。', hours(11, 14)],
  ['s7', 'mom', '给你寄了箱吃的。腊肠是你的，别让它闻见。', always, 1, WITH_PET],
  ['sw1', 'cat', '（家里摄像头）煤球绕着罐头箱，巡了第三遍。', wish('can'), 2],
  ['sw2', 'cat', '（家里摄像头）新阳台的门一响，煤球先出去验收。', wish('home'), 2],
  ['sw3', 'mom', '叫你爸起来，他说按摩椅还没放他走。', wish('chair'), 1, SINGLE],
  ['s8', 'cat', '（家里摄像头）煤球钻进纸箱，溢出来一半。', always],
  ['s9', 'cat', '（家里摄像头）煤球跳冰箱没跳上，就地洗起了脸。', always],
  ['s10', 'cat', '（家里摄像头）你的枕头上，煤球正在揉面。', always],
  ['s11', 'cat', '（家里摄像头）楼道有钥匙响，煤球走到一半，不是。', evening],
  ['s12', 'mom', '你那冰箱我看过了，灯倒是挺亮。', always, 1, WITH_PET],
  ['s13', 'dad', '你屋那个门锁发涩，抹点铅笔灰。', always, 1, WITH_PET],
  ['sw4', 'cat', '（家里摄像头）装过茶叶的礼盒，现在装着煤球。', wish('tea')],
  ['sw5', 'mom', '演唱会那首歌我也会了，剁馅正合适。', wish('concert'), 1, WITH_PET],
  ['sw6', 'mom', '旅游背回来的酱菜快见底了，还去吗？', wish('trip')],
  ['s14', 'cat', '（家里摄像头）检测到移动：煤球换了只爪子垫头。', always],
  ['s15', 'mom', '煤球又圆了。你俩的饭是不是吃反了？', always],
])

/**
 * {pup} is replaced by the name of the pet, so a text must stay within 28 characters even with a
 * long one; the test tries four. No row here names households, so all of them stay in this home.
 * Rain and storm lines may stand here as well as in WEATHER, because everything ends up in one
 * pool.
 */
const PUP = only('pup', [
  ['pd1', 'pup', '（家里摄像头）{pup}睡得肚皮朝天，舌头歪在一边。', hours(14, 19), 2],
  ['pd2', 'pup', '（家里摄像头）{pup}追上了尾巴，不知道怎么办。', always],
  ['pd3', 'pup', '（家里摄像头）垃圾桶倒了。{pup}坐得离它很远。', always],
  ['pd4', 'pup', '（家里摄像头）{pup}枕着你的拖鞋，困得直点头。', hours(20, 3)],
  ['pd5', 'pup', '（家里摄像头）{pup}把饭盆舔得转了三圈。', feedingTime],
  ['pd6', 'mom', '{pup}中午有肉吃，你呢？拍来我看看。', lunch],
  ['pd7', 'pup', '（家里摄像头）到遛弯的点了，{pup}看看绳，看看门。', evening],
  ['pd8', 'dad', '后座的狗毛，戴胶皮手套一抹就掉。', always],
  ['pd9', 'pup', '（家里摄像头）{pup}打了个喷嚏，把自己吓了一跳。', always],
  ['pdr1', 'pup', '（家里摄像头）{pup}望着窗外的雨，叹了口气。', raining, 3],
  ['pdr2', 'pup', '（家里摄像头）雷一响，{pup}钻进了你的外套。', storm, 8],
  ['pdw1', 'pup', '（家里摄像头）{pup}藏好磨牙骨，又去看还在不在。', wish('bone'), 2],
  ['pdw2', 'pup', '（家里摄像头）院里来了只野猫，{pup}亲自送客。', wish('home'), 2],
  ['pdw3', 'mom', '{pup}洗完澡香了几天？我猜两天。', wish('groom')],
  ['pdw4', 'mom', '那家民宿的土鸡蛋好，再带{pup}去，捎一篮。', wish('stay')],
  ['pd10', 'pup', '（家里摄像头）{pup}把球放到镜头前，退后，等着。', always],
  ['pd11', 'dad', '带{pup}坐车，窗户开条缝就够。', always],
])

/**
 * c1, c5, c7, c8 and c13 name MARRIED and so are heard in 'kid' too, which means that they must
 * not assume a home without a child. The two dog rows name EVERYBODY, as the dog can come to any
 * home. cw2 joins a wish with `h >= 17`, which ends at midnight, whereas `hours(17, 3)` would run
 * on past it.
 */
const COUPLE = only('couple', [
  ['c1', 'sp', '你那半边床凉了，我先占着。', hours(0, 9.5), 1, MARRIED],
  ['c2', 'sp', '晚上吃什么？说“随便”的人洗碗。', hours(16, 20)],
  ['c3', 'sp', '下班了，挤地铁呢。家里有司机，用不上。', hours(17, 19.5), 2],
  ['c4', 'sp', '王者大人，回宫路上带瓶酱油。', topMode, 3],
  ['c5', 'sp', '给你留了灯。电费从你那份里扣。', hours(21.5, 3), 1, MARRIED],
  ['c6', 'sp', '没事。查个岗，顺便想你一下。', always],
  ['c7', 'sp', '生意这么好？我跟你说句话要排队吗？', busy, 1, MARRIED],
  ['c8', 'sp', '今天不顺吧？没事，当初也不是图你挣钱。', badDay, 3, MARRIED],
  ['c9', 'sp', '挑战赛好好跑，我跟同事把牛都吹出去了。', challenge, 3],
  ['dog-home', 'dog', '（家里摄像头）年糕叼着碗，换了个地方等开饭。', dogChapter(2), 1, EVERYBODY],
  ['dog-wait', 'dog', '（家里摄像头）年糕把左脚那只拖鞋摆到了门口。', dogChapter(4), 1, EVERYBODY],
  ['cw1', 'sp', '年糕今天先跟我摇的尾巴。通知你一下。', wish('dog'), 2],
  ['cw2', 'sp', '投影仪架好了。今晚争取撑过片头？', now => !!now.f.wishes.projector && now.h >= 17, 2],
  ['cw3', 'sp', '那件外套还有火锅味，闻一下就饿。', wish('hotpot')],
  ['c10', 'sp', '路过菜场捎把香菜。上回那个叫芹菜。', hours(15, 20)],
  ['c11', 'sp', '冰箱里最后一块蛋糕不见了，你别查。', always],
  ['c12', 'sp', '你对乘客那么客气，回家也给我来一套。', always],
  ['c13', 'sp', '今天拉着什么有意思的人没？攒着，回来讲。', now => now.trips >= 2, 1, MARRIED],
  ['c14', 'sp', '午饭在你包里。煎糊的那面我朝下放了。', lunch],
  ['c15', 'mom', '你俩别老点外卖，那锅是摆着看的？', always],
  ['cw4', 'sp', '帐篷总算晾干了。就是塞不回袋子里。', wish('camp')],
  ['cw5', 'sp', '你那束特价花还活着，比正价的争气。', wish('anniv')],
  ['cw6', 'sp', '我妈来电话，问了你十分钟，问了我一句。', wish('visit')],
  ['c16', 'sp', '窗外过去一辆跟你一样的车，白招手了。', always],
  ['c17', 'sp', '那个剧我没先看。就是知道凶手是谁了。', evening],
])

/**
 * Child and spouse take turns, and the hours follow the child's day. At 14, n2 (11 to 17) and k7
 * (14 to 19) fit, while k4 is already over, because `lunch` ends at 13.5. {ba} and {spk} are
 * filled in when the text is formatted, so a line must read well with whatever stands there.
 */
const KID = only('kid', [
  ['m2', 'duo', '我梦见你的车会飞，天上也堵车。', hours(0, 12)],
  ['n2', 'duo', '午睡我从来没睡着，可是我装得最像。', hours(11, 17)],
  ['a2', 'sp', '我去接朵朵。她嫌我没有四个轮子。', hours(15, 17.5)],
  ['e1', 'sp', '陪写作业中。咱俩换换，我去堵车。', hours(18, 22)],
  ['e2', 'duo', '{ba}晚安。你回来亲我一下，我睡着也算。', hours(20.5, 22.5)],
  ['k1', 'duo', '{ba}是王者！那我是不是公主了？', topMode, 3],
  ['kd1', 'duo', '我有一颗牙在晃，我让它等你回来再掉。', always],
  ['kd2', 'duo', '{ba}，红灯的时候，你可以想我。', always],
  ['g3', 'duo', '我画了你的车。红色用完了，现在是紫的。', always],
  ['d1', 'duo', '比赛加油！最后一名我也给你小红花。', challenge, 3],
  ['w1', 'duo', '我骑车拉了小熊一单，收了它一块饼干。', wish('bike'), 2],
  ['w2', 'sp', '上回那顿饭不错。下回争取聊十分钟咱俩。', wish('dinner')],
  ['w6', 'duo', '画画班教画人了，你终于有脖子了！', wish('art'), 2],
  ['w7', 'sp', '同事问大衣哪儿买的，我说司机送的。', wish('coat')],
  ['w8', 'duo', '贝壳里的海还在吗？你别给听完了。', wish('sea'), 2],
  ['w9', 'duo', '我在我自己的房间里给你发的！', wish('home'), 2],
  ['wz', 'duo', '长颈鹿吃完饭了吗？我还没问它呢。', wish('zoo')],
  ['wp', 'duo', '第二只老虎我也会弹了！还差尾巴。', wish('piano'), 2],
  ['k2', 'duo', '我没有把花瓶怎么样。就是先跟你说一下。', always],
  ['k3', 'duo', '你的车晚上在外面睡，它怕黑吗？', always],
  ['k4', 'duo', '我把胡萝卜吃了，你中午也不许挑食。', lunch],
  ['k5', 'sp', '给她洗完澡了。我也差不多洗了一遍。', hours(19.5, 22)],
  ['k6', 'duo', '{spk}的手机在我手里。嘘。', always],
  ['k7', 'sp', '你闺女安静十分钟了，我不敢去看。', hours(14, 19)],
  ['k8', 'duo', '我给王者做了个皇冠，胶水还没干！', topMode, 3],
  ['k10', 'duo', '{ba}别难过，我今天也把鞋穿反了。', badDay, 3],
  ['kw1', 'duo', '我骑车拐弯也打灯，用嘴打，滴答滴答。', wish('bike')],
  ['kw2', 'duo', '楼下阿姨问我每天几点练琴，她肯定爱听。', wish('piano')],
  ['kw3', 'duo', '夏令营教的叠被子，我把你的也叠成球了。', wish('summer'), 2],
  ['k11', 'duo', '我数到一百了，你怎么还没回来？', always],
  ['k12', 'sp', '刚翻到老师通知，要交手工灯笼。你手巧，对吧？', always],
])

/**
 * Here the parents are at home and wait, so the lines are about supper, the parking space and the
 * player's room. f5 runs from 21.5 across midnight to 3 and f6 from 0 to 9.5, so between 0 and 3
 * both fit. After the chair wish this home hears fw5 and also sw3, which stands in SOLO.
 */
const FOLKS = only('folks', [
  ['f1', 'mom', '排骨炖上了。几点回？我好下土豆。', hours(16, 20), 2],
  ['f2', 'dad', '楼下车位给你占着呢。放了把椅子。', always],
  ['f3', 'mom', '在菜场呢，吃鱼还是吃虾？算了，都买了。', hours(15, 19)],
  ['f4', 'dad', '玻璃水给你加满了。不用谢，顺手。', always],
  ['f5', 'mom', '饭扣在锅里。你爸说不等了，电视还开着。', hours(21.5, 3)],
  ['f6', 'mom', '桌上的鸡蛋又没拿！我起来喝水才看见。', hours(0, 9.5)],
  ['fw1', 'dad', '新竿开张了。不大，没拍照。', wish('rod'), 2],
  ['fw2', 'mom', '隔壁舞队过来俩人，冲咱这音箱来的。', wish('speaker'), 2],
  ['fw3', 'dad', '大电视看天气预报好。云彩清楚。', wish('tv')],
  ['fw4', 'mom', '新厨房亮堂，我没事就进去切点什么。', wish('reno'), 2],
  ['f7', 'dad', '你妈问你渴不渴。她手机在充电。', always],
  ['f8', 'mom', '你屋我没动，就收出来三个碗。', always],
  ['f9', 'dad', '楼道灯坏了。到楼下说一声，我打手电。', night],
  ['f10', 'mom', '顺路就回来吃，面条两分钟就好。', lunch],
  ['f12', 'dad', '王者，嗯。起步那几下是我教的。', topMode, 3],
  ['f13', 'mom', '今天比赛？赢了吃饺子，输了也吃饺子。', challenge, 3],
  ['fw5', 'dad', '按摩椅三挡最好。跟当年跑土路一样。', wish('chair')],
  ['fw6', 'mom', '自助餐那个小蛋糕，我拿电饭锅蒸出来了。', wish('buffet')],
  ['fw7', 'dad', '上回旅游那大巴，司机换挡不如你。', wish('trip')],
  ['f14', 'mom', '我去活动室跳舞了，给你留的菜别让你爸尝。', evening],
  ['f15', 'dad', '下棋输给老李了。没事。你好好开。', always],
])

/**
 * Not wrapped in `only`: each row has to name the homes whose wish or story it speaks of. lw1
 * names none and is heard wherever 'fullcheck' was granted. lw2 and lw3 leave out 'folks', like
 * the other lines for parents who live elsewhere.
 */
const LATER_ON: Rows = [
  ['lw1', 'mom', '我俩都查过了，下回该你。先把早饭吃上。', wish('fullcheck')],
  ['lw2', 'dad', '这电梯起步稳，停得也准。好司机。', wish('lift'), 1, MOVED_OUT],
  ['lw3', 'mom', '有了电梯，我现在敢买整个的西瓜了。', wish('lift'), 1, MOVED_OUT],
  ['lw4', 'mom', '你从岛上带的杨桃，切开还真是星星。', wish('island'), 1, ['solo']],
  ['lw5', 'sp', '今天指什么都用戴戒指那只手，有点酸。', wish('ring'), 1, ['couple']],
  ['lw6', 'sp', '想蜜月那个码头了。连六十八的面都想。', wish('honeymoon'), 1, ['couple']],
  ['lw7', 'duo', '我用望远镜找你的车，找到一个烟囱。', wish('telescope'), 2, ['kid']],
  ['lw8', 'duo', '我用外语跟小卖部要冰淇淋，他也给了！', wish('abroad'), 1, ['kid']],
  ['lw9', 'dad', '阳台结了根黄瓜。就一根，等你回来摘。', wish('garden'), 2, ['folks']],
  ['lw10', 'mom', '纪念宴那道四喜丸子，我琢磨出来了。', wish('banquet'), 1, ['folks']],
  ['lw11', 'mom', '邮轮上一天五顿，你爸到现在下午还等茶点。', wish('cruise'), 1, ['folks']],
  ['lw12', 'pup', '（家里摄像头）{pup}跨过拖把，回头等人鼓掌。', wish('agility'), 2, ['pup']],
  ['lw13', 'mom', '草原的奶片还有没？你爸跟{pup}都惦记。', wish('prairie'), 1, ['pup']],
  ['hs1', 'cat', '（家里摄像头）橘猫来了，煤球让出半个窗台。', story('meow'), 2, ['solo']],
  ['hs2', 'sp', '抽查：钥匙扣还在吗？上面四个字念一遍。', story('anniv'), 2, ['couple']],
  ['hs3', 'duo', '各位乘客请系好安全带！你也这么说了吗？', story('school'), 2, ['kid']],
  ['hs4', 'dad', '枣树苗出新叶了。三片。', story('hometown'), 2, ['folks']],
  ['hs5', 'pup', '（家里摄像头）听见脚步，{pup}在毕业照下坐好了。', story('train'), 2, ['pup']],
]

/**
 * dn1 and dn2 share the late hours between the two kinds of home: at 21 a single driver may hear
 * the mother and a married one the spouse. dn3 is for all five.
 */
const DAY_AND_NIGHT: Rows = [
  ['dn1', 'mom', '差不多就收吧。钱跑不完，粥可要凉了。', hours(20, 23), 1, SINGLE],
  ['dn2', 'sp', '师傅，最后一单接我的：终点咱家。', evening, 1, MARRIED],
  ['dn3', 'dad', '早上车凉，头两公里慢着点。', hours(6, 9)],
]

/**
 * The one pool that `pickMsg` draws from. Order does not change the odds, but it decides which row
 * a given random number hits: 0 takes the first that fits. Ids must be unique across all the lists
 * and the rider's pool, since `used` and `seen` block by id, and a test pins the number of rows at
 * 198, so it changes with every line added or removed.
 */
export const MSGS: Rows = [
  ...PARENTS,
  ...WEATHER,
  ...NEW_TIER,
  ...SOLO,
  ...PUP,
  ...COUPLE,
  ...KID,
  ...FOLKS,
  ...LATER_ON,
  ...DAY_AND_NIGHT,
]
