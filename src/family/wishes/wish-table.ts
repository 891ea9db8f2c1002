// What each household wishes for, in the order in which it is shown, and what it says when a wish comes true.
import type { HouseholdId } from '../households'
import type { ChatLine } from '../record'

/**
 * Pure data: nothing of a family's state is kept here. `grant` finds a wish by its id and notes
 * the day under that id in `family.wishes`; `keep` then fills a slot in `family.keeps`, and
 * `after` opens an entry in `family.big`. That entry is made only on granting, so an `after` added
 * later stays unsaid in a family whose wish has already come true.
 */
export interface Wish {
  /** The same id is the same wish in every household. */
  id: string
  /**
   * A template: it may hold placeholders such as `{sp}` or `{pup}`, so it goes through `format`
   * with the family before it is shown, as in `keepName` and `shareMilestones`.
   */
  name: string
  /** whole yuan */
  price: number
  /**
   * May hold placeholders too, like `{nai}` in `dinner`. A photo or shell promised here is only
   * words; the keepsake comes from `keep`, so the two have to change together.
   */
  hint: string
  /** what it leaves on the dashboard */
  keep?: 'photo' | 'shell' | 'draw'
  /**
   * Pairs of speaker and words, handed to the chat in one go by `grant`, so an answer has to stand
   * below the line it answers.
   */
  msgs: readonly ChatLine[]
  /** of a big one, whose day is told at home (`BIG_DAYS`): what is said about it on the days after */
  after?: readonly ChatLine[]
}

/**
 * One object that stands in all five lists, so a new price or line reaches every household. That
 * is why only `dad` and `mom` speak: a line from `cat` or `duo` would not fit each home.
 */
const PHONE: Wish = {
  id: 'phone',
  name: '给爸妈换个大字手机',
  price: 880,
  hint: '字大一点，就不用举那么远看',
  msgs: [
    ['dad', '字大，看得见。'],
    ['mom', '你爸一晚上发了十一个表情，说是手滑。'],
  ],
}

/**
 * Shared by `SOLO`, `FOLKS` and `PUP`. Each list sets its place: sixth in the first and last,
 * seventh in `FOLKS`.
 */
const CHAIR: Wish = {
  id: 'chair',
  name: '给爸妈买个按摩椅',
  price: 2200,
  hint: '爸的腰，妈的肩',
  msgs: [
    ['mom', '你爸说坐着不舒服，坐了一下午。'],
    ['dad', '我是在试机器。'],
  ],
}

const TRIP: Wish = {
  id: 'trip',
  name: '带爸妈出去旅游一趟',
  price: 5500,
  hint: '妈的丝巾去年就备好了',
  msgs: [
    ['mom', '拍了六百张照片，你爸闭着眼的占一半。'],
    ['dad', '下回别跟着小旗子走，跟上班似的。'],
  ],
}

/**
 * Needs an id apart from the retired `checkup`. Under that id, a family with the old wish granted
 * could never have this one, since `grant` returns null for an id that has a day.
 */
const FULLCHECK: Wish = {
  id: 'fullcheck',
  name: '带爸妈做一次全面体检',
  price: 5500,
  hint: '他们总说没事，查了才算',
  msgs: [
    ['mom', '都查完了，没大事。大夫让你爸少吃盐，他现在天天站灶边监工。'],
    ['dad', '血压不高，是那个袖带紧。'],
  ],
}

const LIFT: Wish = {
  id: 'lift',
  name: '帮爸妈换套有电梯的房子',
  price: 33000,
  hint: '六楼，一百零八级，他们从来不说累',
  msgs: [
    ['dad', '不用换，我上得去。'],
    ['mom', '他昨天在四楼歇了五分钟。'],
    ['dad', '我那是看风景。'],
  ],
  after: [
    ['mom', '今天买了二十斤米，一趟就上来了。太快了，我跟你爸话都没说完。'],
    ['dad', '电梯里有个小孩管我叫老师傅。我也没教过他。'],
    ['mom', '三楼那位老姐妹来住了两天，主要是坐电梯。'],
  ],
}

/**
 * Exported because `wishes.ts` recognises it in two ways: `onOffer` looks for this very object and
 * appends it where a list lacks it, and `grant` starts `dogStory` on its id. A copy with equal
 * fields would not satisfy `includes`, and the dog would be listed twice.
 */
export const DOG: Wish = {
  id: 'dog',
  name: '领养小狗年糕',
  price: 2750,
  hint: '领养准备、体检和用品 · 开启《回家有年糕》',
  msgs: [
    ['dog', '（到家记录）年糕，一岁半，十一斤。路上没吐，进门先找了个墙角。'],
    ['mom', '刚到家都这样，别急着抱它。找件旧毛衣给它垫着。'],
  ],
}

/** No longer on offer; shown where they came true. */
export const RETIRED: readonly Wish[] = [
  { id: 'checkup', name: '带爸妈做个体检', price: 900, hint: '', msgs: [['mom', '']] },
  { id: 'fund', name: '给朵朵存一笔教育金', price: 5000, hint: '', msgs: [['sp', '']] },
]

/**
 * The order does not follow the price: `home` at 19800 stands before `course` at 6600. Ids must be
 * unique within a list, as `wish` returns the first match. Each list needs `photo` and `sea` under
 * exactly these ids, because `keepName` asks for them to tell how an empty slot is filled; without
 * them it would name the weekly goal.
 */
const SOLO: readonly Wish[] = [
  {
    id: 'can',
    name: '给煤球买一箱罐头',
    price: 330,
    hint: '它看你的眼神会客气一点',
    msgs: [['cat', '（家里摄像头）煤球坐在罐头箱子上，谁也不让碰，包括付钱的人。']],
  },
  {
    id: 'tea',
    name: '给爸买两罐好茶叶',
    price: 440,
    hint: '他总说茶叶末子也一样喝',
    msgs: [
      ['dad', '茶收到了。先放着。'],
      ['mom', '他每天打开闻一下，又盖上了。'],
    ],
  },
  PHONE,
  {
    id: 'photo',
    name: '和煤球拍一套写真',
    price: 660,
    hint: '车里多一张合照',
    keep: 'photo',
    msgs: [
      ['mom', '照片我看了，煤球比你会找镜头。'],
      ['cat', '（家里摄像头）煤球对着合照看了很久，舔了舔自己那半边。'],
    ],
  },
  {
    id: 'concert',
    name: '去看一场演唱会',
    price: 1100,
    hint: '那首歌你在车里放了八百遍',
    msgs: [['mom', '嗓子怎么哑了？听歌的人能把嗓子听哑？']],
  },
  CHAIR,
  {
    id: 'sea',
    name: '去海边住两晚',
    price: 3850,
    hint: '车里多一个贝壳',
    keep: 'shell',
    msgs: [
      ['mom', '贝壳你爸放耳朵边听了半天，说里头有海。听完让你拿回车上去。'],
      ['cat', '（家里摄像头）煤球闻了闻你的行李，打开嘴，没说话。'],
    ],
  },
  TRIP,
  {
    id: 'home',
    name: '搬进带阳台的房子（首付）',
    price: 19800,
    hint: '有了阳台，煤球能有一整块太阳',
    msgs: [['mom', '定下来就好。锅我给你带一口，别买新的，新的粘。']],
    after: [
      ['mom', '阳台别光晒猫，被子也拿出来晒晒。'],
      ['cat', '（家里摄像头）煤球坐在阳台门口，等人给它开门。门开着。'],
      ['dad', '礼拜天我过去，把晾衣杆给你装高点。电钻我带。'],
    ],
  },
  {
    id: 'course',
    name: '报个班，学点自己想学的',
    price: 6600,
    hint: '驾照之外，再来一张证',
    msgs: [
      ['mom', '学上啦？学什么都行，坐直了学，别驼背。'],
      ['dad', '本子买厚点的。'],
    ],
  },
  FULLCHECK,
  {
    id: 'island',
    name: '一个人自驾环岛一周',
    price: 9900,
    hint: '五天，不接单，只看海',
    msgs: [['mom', '一个人去？一个人也得吃热的。煤球放我这儿，你别惦记。']],
    after: [
      ['mom', '煤球在我这儿胖了八两。你爸说不怪他，怪饭。'],
      ['cat', '（家里摄像头）煤球看见你进门，先走开，绕了一圈，回来坐在你的包上。'],
      ['dad', '环岛那段弯多，刹车片回来查了没有？'],
    ],
  },
  LIFT,
]

/**
 * The one list that holds `DOG` itself, so the dog keeps its eighth place instead of going to the
 * end. The order also decides who is talked about first: with the cards of `home` and `honeymoon`
 * both read, `bigFollowUp` finishes the three lines of `home` before it starts on the other.
 */
const COUPLE: readonly Wish[] = [
  {
    id: 'hotpot',
    name: '去吃那家要排队的火锅',
    price: 330,
    hint: '排号两小时，毛肚十五秒',
    msgs: [['sp', '值了。衣服明天再洗，今晚先让它香着。']],
  },
  {
    id: 'anniv',
    name: '过一个正经的纪念日',
    price: 880,
    hint: '去年是在加油站过的',
    msgs: [['sp', '还知道带花！花上贴着“特价”，我没撕，这是证据。']],
  },
  PHONE,
  {
    id: 'photo',
    name: '拍一套情侣写真',
    price: 880,
    hint: '车里多一张合照',
    keep: 'photo',
    msgs: [['sp', '摄影师说自然一点，你就真打了个哈欠。我选的就是那张。']],
  },
  {
    id: 'projector',
    name: '买个投影仪，在家看电影',
    price: 1320,
    hint: '白墙有了，就差一束光',
    msgs: [['sp', '开场十分钟你就睡着了。后面的我讲给你听，讲得比电影好。']],
  },
  {
    id: 'camp',
    name: '带上帐篷去露营',
    price: 1650,
    hint: '后备箱也该装一回自己的行李',
    msgs: [['sp', '帐篷搭了两个钟头，半夜下雨又拆了一个钟头。下次还去。']],
  },
  {
    id: 'visit',
    name: '去看看{sp}的爸妈',
    price: 2200,
    hint: '不能空着手，也不能拿太多',
    msgs: [
      ['sp', '我妈说你瘦了。我爸把你的车擦了一遍，边擦边夸。'],
      ['mom', '在人家家里，你抢着洗碗没有？'],
    ],
  },
  DOG,
  {
    id: 'sea',
    name: '两个人去看海',
    price: 4400,
    hint: '车里多一个贝壳',
    keep: 'shell',
    msgs: [['sp', '那天退潮，走了好远才碰到水。贝壳是你踩着的，算你的。']],
  },
  {
    id: 'home',
    name: '换个带阳台的新家（首付）',
    price: 19800,
    hint: '出租屋也看得见阳台，是隔壁的',
    msgs: [['sp', '钥匙拿到了！你慢慢开回来，我先在空屋子里喊两声。']],
    after: [
      ['sp', '旧钥匙我串在新钥匙旁边了，别扔，那是咱们头一个家。'],
      ['mom', '新房子多开几天窗。有没有味儿，你俩的鼻子不算数。'],
      ['sp', '物业打电话来，管我叫业主。你听听，业主。'],
    ],
  },
  FULLCHECK,
  {
    id: 'ring',
    name: '补一对戒指',
    price: 8800,
    hint: '当年说好了以后再买',
    msgs: [['sp', '戴上了。揉面的时候摘了一回，找了半个钟头，最后在面里。']],
  },
  {
    id: 'honeymoon',
    name: '补一次蜜月旅行',
    price: 16500,
    hint: '结婚那年欠下的，连本带利',
    msgs: [['sp', '订好了，不能退！你现在就去跟平台请假。']],
    after: [
      ['sp', '照片洗出来了，二百张里有一百张，你在看别人停车。'],
      ['mom', '红枣收到了。往后别给我寄东西……还有吗？'],
      ['sp', '捆箱子的绳子我收起来了。箱子可以换，绳子不换。'],
    ],
  },
  LIFT,
]

/**
 * `art` is the only wish that keeps a `draw`. `grant` stores 2 for it instead of 1, and
 * `hasNewDrawing` looks for that 2 in a `kid` household to swap the picture and its name. The
 * number is part of the milestone id as well, so `kid:keep:draw:2` is new even to those who shared
 * `kid:keep:draw:1`.
 */
const KID: readonly Wish[] = [
  {
    id: 'bike',
    name: '给朵朵买辆小自行车',
    price: 440,
    hint: '要带辅助轮的，铃铛要响',
    msgs: [['duo', '我会骑了！{ba}你不许松手！……你是不是松手了？']],
  },
  {
    id: 'dinner',
    name: '和{sp}单独吃顿晚饭',
    price: 550,
    hint: '那天晚上，朵朵归{nai}管',
    msgs: [['sp', '说好了不聊孩子，结果聊了一晚上孩子。']],
  },
  {
    id: 'zoo',
    name: '带朵朵去动物园',
    price: 660,
    hint: '她有个问题要当面问长颈鹿',
    msgs: [['duo', '长颈鹿不理我，它在吃饭。{spk}说吃饭不说话，它比你乖。']],
  },
  PHONE,
  {
    id: 'photo',
    name: '拍一套全家福',
    price: 880,
    hint: '车里多一张全家福',
    keep: 'photo',
    msgs: [
      ['sp', '五个人里只有你爸看了镜头。洗出来一看，还挺像一家子。'],
      ['duo', '我没有闭眼睛！我在心里数三二一。'],
    ],
  },
  {
    id: 'art',
    name: '给朵朵报个画画班',
    price: 1100,
    hint: '车里那张画会换成新画的',
    keep: 'draw',
    msgs: [
      ['duo', '老师说我画的车会动！{ba}，我挑了最好的一张，贴你车上了。'],
      ['sp', '四个轮子画在同一边。老师说，这叫风格。'],
    ],
  },
  {
    id: 'coat',
    name: '给{sp}买件大衣',
    price: 990,
    hint: '路过那家店三回，都说不喜欢',
    msgs: [['sp', '谁让你买的……袖子倒是正好。']],
  },
  {
    id: 'piano',
    name: '给朵朵买台电子琴',
    price: 1650,
    hint: '楼下邻居还不知道这件事',
    msgs: [
      ['duo', '我会弹《两只老虎》了！现在会弹第一只。'],
      ['sp', '再给她买个耳机吧。算我求你。'],
    ],
  },
  {
    id: 'summer',
    name: '送朵朵去夏令营',
    price: 3300,
    hint: '三天两夜，她说她不会想家',
    msgs: [
      ['duo', '{ba}，我没有哭，是枕头哭了，枕头湿了一点点。'],
      ['sp', '老师说她带了你的一只旧手套去，夜里塞在枕头底下。'],
    ],
  },
  {
    id: 'sea',
    name: '带朵朵去看海',
    price: 4400,
    hint: '朵朵说要捡一个贝壳送你',
    keep: 'shell',
    msgs: [['duo', '{ba}，贝壳里有海的声音。我给你放车上，堵车的时候听。']],
  },
  {
    id: 'home',
    name: '换个带阳台的新家（首付）',
    price: 19800,
    hint: '朵朵想要一扇自己的门',
    msgs: [
      ['duo', '我有房间了！我要带小熊去认一认！'],
      ['sp', '首付交完了。今晚吃面，一人卧一个蛋，庆祝一下。'],
    ],
    after: [
      ['duo', '{ba}，我的房间给你留了一个位子，在小熊旁边，要脱鞋。'],
      ['sp', '她在门上贴了张纸：请敲门。她自己进出也敲。'],
      ['mom', '让她自己睡，可别心软。……昨晚睡住了没有？'],
    ],
  },
  {
    id: 'telescope',
    name: '给朵朵买台天文望远镜',
    price: 5500,
    hint: '她想看看月亮上堵不堵车',
    msgs: [['duo', '我看见月亮了，上面全是坑！{ba}，月亮也该修路了。']],
  },
  FULLCHECK,
  {
    id: 'abroad',
    name: '全家出国玩一趟',
    price: 19800,
    hint: '朵朵的第一本护照，还一个章都没有',
    msgs: [
      ['duo', '外国小朋友也用蜡笔吗？我带上我的，可以换。'],
      ['sp', '机票订了。你的护照过期两年了，明天就去办。'],
    ],
    after: [
      ['duo', '{ba}，我们班的人不信我在天上吃过饭，你去跟他们说。'],
      ['dad', '那边的车靠左走。我看了一路，没敢吭声。'],
      ['sp', '你妈把那边超市的小票都带回来了，说要研究研究。'],
    ],
  },
  LIFT,
]

/**
 * Has neither `LIFT` nor `home`; the big ones are `reno`, `banquet` and `cruise`, and their
 * follow-ups come in that order.
 */
const FOLKS: readonly Wish[] = [
  {
    id: 'speaker',
    name: '给妈买个跳舞用的音箱',
    price: 330,
    hint: '广场上那台快没声了',
    msgs: [
      ['mom', '声音真响！领头的位置都让给我了。'],
      ['dad', '我在家里都听见了。'],
    ],
  },
  {
    id: 'rod',
    name: '给爸买根新鱼竿',
    price: 550,
    hint: '旧的那根缠了三道胶布',
    msgs: [
      ['dad', '竿子不错。是鱼今天没来。'],
      ['mom', '还拎回来一条，说是钓的。鳞都刮好了。'],
    ],
  },
  {
    id: 'buffet',
    name: '带爸妈去吃自助餐',
    price: 660,
    hint: '妈已经定好战术，先吃贵的',
    msgs: [['mom', '你爸空着肚子去的，上来先喝了两碗粥。白教了。']],
  },
  PHONE,
  {
    id: 'photo',
    name: '拍一套全家福',
    price: 880,
    hint: '车里多一张全家福',
    keep: 'photo',
    msgs: [['mom', '你爸怎么都不肯笑。摄影师说白送一张大的，他就笑了。']],
  },
  {
    id: 'tv',
    name: '给家里换台大电视',
    price: 2200,
    hint: '老电视里的人，脸都是绿的',
    msgs: [
      ['mom', '这回看得清了。原来那个演员也老了。'],
      ['dad', '遥控器上四十个键，我用两个。'],
    ],
  },
  CHAIR,
  {
    id: 'sea',
    name: '陪爸妈去看海',
    price: 4400,
    hint: '车里多一个贝壳',
    keep: 'shell',
    msgs: [['mom', '你爸说就看一眼，卷着裤腿在水边站了一下午。贝壳是他挑的。']],
  },
  TRIP,
  {
    id: 'reno',
    name: '把老房子装修一下',
    price: 15400,
    hint: '厨房那个龙头，滴了你整个中学',
    msgs: [
      ['dad', '师傅我来盯，你跑你的车。'],
      ['mom', '他盯师傅，我盯他。'],
    ],
    after: [
      ['mom', '新灶火大，头一锅菜糊了。你爸说香。'],
      ['dad', '门框那根木头我刷了遍清漆，印子还看得见。'],
      ['mom', '楼上老李来参观三回了，我给他备了双拖鞋。'],
    ],
  },
  FULLCHECK,
  {
    id: 'garden',
    name: '把阳台改成小菜园',
    price: 6600,
    hint: '妈的葱，泡沫箱已经装不下了',
    msgs: [
      ['mom', '头一茬小白菜，虫吃一半，咱们吃一半。'],
      ['dad', '虫那一半长得好。'],
    ],
  },
  {
    id: 'banquet',
    name: '给爸妈办一场结婚纪念宴',
    price: 13200,
    hint: '当年就摆了两桌，还下着雨',
    msgs: [
      ['dad', '简单点。'],
      ['mom', '办就办吧。烫头的钱算不算在里头？'],
    ],
    after: [
      ['mom', '你大姨问我那张纸上写的什么，我说是菜单。'],
      ['dad', '剩菜够吃三天。办得好。'],
      ['mom', '你爸今天自己洗的碗。洗完问我，这个是不是可以年年办。'],
    ],
  },
  {
    id: 'cruise',
    name: '带爸妈坐一次邮轮',
    price: 19800,
    hint: '爸说船有什么好坐的，然后查了三天',
    msgs: [
      ['mom', '船上有热水没有？我带个暖壶。'],
      ['dad', '带什么暖壶。……带小的。'],
    ],
    after: [
      ['mom', '下了船走平地还晃。你爸说他不晃，是扶着墙说的。'],
      ['dad', '船上的面包咸。海是好海。'],
      ['mom', '跟我打拳的那几位都加上了，天天问我什么时候再开船。'],
    ],
  },
]

/**
 * The speaker `pup` is not the `dog` of `DOG`. `onOffer` adds that wish to the end of this list as
 * well, so a household can have both.
 */
const PUP: readonly Wish[] = [
  {
    id: 'bone',
    name: '给{pup}买一箱磨牙骨',
    price: 330,
    hint: '家里的拖鞋也能松口气',
    msgs: [['pup', '（家里摄像头）{pup}把骨头埋进沙发缝，又坐上去保护现场。']],
  },
  {
    id: 'leash',
    name: '给{pup}换条新牵引绳',
    price: 440,
    hint: '旧的那条，是它自己咬断的',
    msgs: [['pup', '（家里摄像头）{pup}叼着新牵引绳，在客厅里把自己遛了一圈。']],
  },
  PHONE,
  {
    id: 'photo',
    name: '和{pup}拍一套写真',
    price: 660,
    hint: '车里多一张合照',
    keep: 'photo',
    msgs: [['mom', '照片收到了。你俩歪头都往一边歪，像。']],
  },
  {
    id: 'groom',
    name: '带{pup}去洗澡修毛',
    price: 880,
    hint: '它会假装不认识那条路',
    msgs: [['mom', '这是{pup}？瘦了一半，敢情全是毛。']],
  },
  CHAIR,
  {
    id: 'stay',
    name: '带{pup}去住一回民宿',
    price: 2200,
    hint: '能带狗的那种，院子里有草',
    msgs: [['mom', '老板夸{pup}有礼貌了？你呢，人家没说？']],
  },
  {
    id: 'sea',
    name: '带{pup}去看海',
    price: 3850,
    hint: '车里多一个贝壳',
    keep: 'shell',
    msgs: [['mom', '浪退了它追，浪来了它跑，就这么玩一下午？贝壳上那个牙印，也是{pup}的吧。']],
  },
  {
    id: 'home',
    name: '搬进带小院的房子（首付）',
    price: 19800,
    hint: '十几步的草地，够它跑出一百个圈',
    msgs: [['mom', '带院子？那能种葱了。……给{pup}留一块也行。']],
    after: [
      ['mom', '石榴少浇点水，{pup}天天都在浇。'],
      ['pup', '（家里摄像头）{pup}把早上送来的快递放进了坑里，一点没咬。'],
      ['dad', '院门的合页响，是缺油。礼拜天我带油壶过去。'],
    ],
  },
  {
    id: 'agility',
    name: '给{pup}报个敏捷训练班',
    price: 5500,
    hint: '跳杆、钻洞、听话，它打算学前两样',
    msgs: [['dad', '比赛录像看了。{pup}绕开了所有的杆，时间第一。']],
  },
  FULLCHECK,
  {
    id: 'prairie',
    name: '带{pup}自驾去草原',
    price: 9900,
    hint: '让它一直跑到不想跑为止',
    msgs: [
      ['mom', '草原夜里冷，给{pup}也带床被子。'],
      ['dad', '备胎看一眼。'],
    ],
    after: [
      ['pup', '（家里摄像头）{pup}睡着了，四条腿还在跑。'],
      ['mom', '车里的草籽抖干净，别过两天在我家阳台上长出来。'],
      ['dad', '三千公里，机油该换了。人也歇两天。'],
    ],
  },
  LIFT,
]

/**
 * Looked up by `family.hh`; the `Record` type makes a household without a list a type error. For a
 * given family ask `wishes`, which adds the dog and the retired ones that came true. A wish
 * deleted here and not moved to `RETIRED` is no longer found: its milestone disappears and
 * `repairBig` drops its progress.
 */
export const WISHES: Readonly<Record<HouseholdId, readonly Wish[]>> = {
  solo: SOLO,
  couple: COUPLE,
  kid: KID,
  folks: FOLKS,
  pup: PUP,
}
