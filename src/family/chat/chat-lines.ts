// What the family writes. Everybody keeps a voice: the mother asks whether you ate, the father talks about the car, the
// daughter is six, and the animals only appear on the camera at home.
import type { HouseholdId } from '../households'
import type { ChatLine } from '../record'

type ForHousehold<Words> = Readonly<Record<HouseholdId, Words>>

/** The first day of a career, said by whoever speaks for the household. */
export const FIRST_DAY = {
  delivery: '开始送外卖啦？路上慢一点，送完记得回来吃饭。',
  freight: '开始跑跨城货运啦？货装好再出发，到了记得歇一歇。',
} as const

const MOTHER_ON_BUSES: ChatLine = ['mom', '听说你开始开 101 路公交了？一站一站慢慢来，到总站记得喝口水。']

export const BUS_HELLO: ForHousehold<readonly ChatLine[]> = {
  solo: [MOTHER_ON_BUSES, ['cat', '（家里摄像头）煤球在你的新制服上睡了一上午，制服现在是带毛的。']],
  couple: [['sp', '以后我等公交就等 101 路。先说好，我刷卡，不走后门。']],
  kid: [
    ['duo', '{ba}开的是大公交！我要坐最后面最高的那个座！'],
    ['sp', '她拿小板凳在客厅排了一路公交，我是第三站。'],
  ],
  folks: [
    ['mom', '101 路过咱家楼下吧？那我买菜就坐你的车，到站可得叫我。'],
    ['dad', '公交车长，拐弯多留一米。'],
  ],
  pup: [MOTHER_ON_BUSES, ['pup', '（家里摄像头）楼下 101 路一报站，{pup}就跑到窗台边上站好。']],
}

/** The goal of the week is reached for the first time, and something of the family rides along from now on. */
export const FIRST: ForHousehold<readonly ChatLine[]> = {
  solo: [['mom', '早上给你送饺子，顺手把煤球的拍立得贴你车上了。小目标完成了就加个餐，别又是泡面。']],
  couple: [['sp', '这周的数够了！我在你车里贴了张便利贴，不许撕，撕了我还贴。']],
  kid: [
    ['duo', '{ba}！{spk}说这周的小目标完成了！我给你画了一张画，贴在你车上了！'],
    ['sp', '她画了一晚上，非说要贴在方向盘前面。'],
  ],
  folks: [
    ['dad', '写了个“稳”字，给你放车上了。'],
    ['mom', '他写废了半本挂历才挑出这一张，还跟我说是随手写的。'],
  ],
  pup: [['mom', '小目标完成啦！{pup}那张拍立得我给你夹车上了。它拍照倒老实，一松手就把相纸叼走了。']],
}

/** Later weeks that reach it, in turn. */
export const DONE: ForHousehold<readonly ChatLine[]> = {
  solo: [
    ['mom', '这周够数啦？那今晚别点外卖，菜市场的鱼收摊前便宜。'],
    ['cat', '（家里摄像头）煤球蹲在放罐头的柜子门口，一步不让。它好像会算账。'],
    ['dad', '数够了就早点收。轮胎也要歇。'],
    ['mom', '说好的，给煤球加餐，也给你自己加。上回它吃三文鱼，你吃榨菜。'],
    ['cat', '（家里摄像头）煤球把空碗从厨房推到门口，推了四分钟。'],
    ['mom', '你张阿姨问你一天到晚忙什么，我说这周又达标了。她没话了。'],
  ],
  couple: [
    ['sp', '这周达标！周末去哪儿都行，就是不许你开车。'],
    ['sp', '攒够了攒够了，我把周六的闹钟全删了。'],
    ['mom', '你俩周末上哪儿玩？走远点，别又是逛超市。'],
    ['dad', '出去玩，你{sp}指错了路也别吭声。爸的经验。'],
    ['sp', '我算过了，够吃那家烤鱼，还能加一份豆腐皮。两份。'],
    ['sp', '这周的钱我记在冰箱门上了，旁边画了个你。有点丑，但是在笑。'],
  ],
  kid: [
    ['sp', '够数了！周末去公园。朵朵把水壶背上了，睡觉都不肯摘。'],
    ['duo', '{ba}！{spk}说可以去公园了！我要坐那个大船，就是你上次吐了的那个！'],
    ['mom', '带朵朵去公园，帽子带上，水带热的。这些你{sp}都知道，我是说给你听的。'],
    ['dad', '公园东门好停车。西门那个坑还没填。'],
    ['duo', '我跟老师说，我{ba}这周考了满分。老师问考什么，我说考开车。'],
    ['sp', '你闺女在日历上写了“完成”，“完”字少一点。我没舍得改。'],
  ],
  folks: [
    ['mom', '周末请我们吃饭？行，那我头一顿少吃点。你爸已经不吃了。'],
    ['dad', '不用去大馆子。巷口羊肉面就挺好，加两份肉。'],
    ['mom', '我说随便吃点，你爸把那件呢子大衣都翻出来了。'],
    ['dad', '油钱、饭钱、这周的小目标，都齐了。账我替你记着。'],
    ['dad', '你妈跟楼下说了三遍你达标了。我在旁边听着，没拦。'],
    ['mom', '够了就早点收车。汤在灶上，火我给你关小了。'],
  ],
  pup: [
    ['mom', '周末带{pup}去郊外？多带条旧毛巾，它见着水沟跟见着亲戚似的。'],
    ['pup', '（家里摄像头）{pup}听见“郊外”两个字，把牵引绳、拖鞋和遥控器都叼到了门口。'],
    ['dad', '郊外路窄，会车慢点。车上有狗，更慢点。'],
    ['mom', '又够数啦。你跑了一个星期，也该轮到它跑一天。'],
    ['pup', '（家里摄像头）{pup}在门口转了十一圈，坐下，又起来补了一圈。'],
    ['mom', '钱够了就别省那顿肉。{pup}有的吃，你也得有的吃。'],
  ],
}

/** After a taxi shift: a regular passenger's story came to its end. There are many regulars, so these come in turn. */
export const STORY_ENDS: ForHousehold<readonly ChatLine[]> = {
  solo: [
    ['mom', '你说的那位老乘客，事情有着落了？真好。往后晚上打电话，你可得找别的事讲给我听了。'],
    ['cat', '（家里摄像头）你讲那位老乘客的结局，煤球打了个哈欠，可是一直没走。'],
    ['mom', '你讲的那个人，我跟张阿姨也说了。她让我问你：后来呢？'],
    ['mom', '又有一位圆满啦？我就说，肯跟司机说话的人，心都不坏。'],
  ],
  couple: [
    ['sp', '你那位老乘客终于有结局了！我追了这么久，比追剧费心。'],
    ['sp', '又讲完一个？我刚才光顾着听，菜里的盐放了两遍。'],
    ['sp', '你那些老乘客我一个没见过，走在街上倒总觉得认得。'],
    ['sp', '这个结局我喜欢。下一位从头讲，别又从中间开始。'],
  ],
  kid: [
    ['duo', '那个老坐你车的人，故事讲完啦？{ba}你再讲一遍，从第一次上车开始。'],
    ['sp', '她把你讲的那位乘客画下来，贴冰箱上了，旁边写着“好人”。'],
    ['duo', '{ba}，故事里那个人会来我们家吃饭吗？我把小熊的碗借给他。'],
    ['duo', '讲完就没有啦？那明天讲下一个人，不许从“后来”开始。'],
  ],
  folks: [
    ['dad', '一个客人能拉到头，说明人家信你这把方向盘。'],
    ['mom', '那位老乘客有着落了？我听着都松了口气，今晚多炒个菜。'],
    ['mom', '你爸嘴上说不听，你一讲到结局，他把电视关了。'],
    ['dad', '听完了。你这活儿，不光是开车。'],
  ],
  pup: [
    ['pup', '（家里摄像头）你隔着镜头讲那位老乘客的结局，{pup}歪着头，从头听到了尾。'],
    ['mom', '那位乘客的事圆满了？下回见着，替我道声喜。'],
    ['pup', '（家里摄像头）听见故事讲完了，{pup}把爪子搭在手机上，像是还要听。'],
    ['mom', '你开着车还替人操心，随我。汤面放好了，先吃。'],
  ],
}

/** After a taxi shift: a car is new, it got late, or money was lost. */
export const TAXI_REPLIES: Readonly<Record<'car' | 'night' | 'rough', ForHousehold<ChatLine>>> = {
  car: {
    solo: ['cat', '（家里摄像头）煤球闻了闻新车钥匙，把它从桌上推了下去。'],
    couple: ['sp', '新车买好了，周末一起去兜兜风吧。'],
    kid: ['duo', '{ba}，新车有名字吗？我起了三个，你挑一个，不能挑别的。'],
    folks: ['dad', '新车头一千公里别踩狠了。说明书我先看，看完给你。'],
    pup: ['pup', '（家里摄像头）{pup}隔着窗户冲楼下的新车叫了两声，看见下来的是你，又坐好了。'],
  },
  night: {
    solo: ['mom', '才到家？上回给你冻的饺子在最下面那层，水开了再下。'],
    couple: ['sp', '我没等你，我就是起来喝口水，喝到现在。面给你留了，坨了自己负责。'],
    kid: ['sp', '开门轻点，朵朵睡了。她给你留了半根香蕉，叫你别嫌黑。'],
    folks: ['mom', '门没反锁，粥在锅里温着。你爸在装睡，别理他。'],
    pup: ['pup', '（家里摄像头）夜深了，{pup}趴在门垫上没动，耳朵朝着电梯那边。'],
  },
  rough: {
    solo: ['cat', '（家里摄像头）煤球把它的老鼠玩具放进了你的拖鞋。今天算它请客。'],
    couple: ['sp', '亏了就亏了，回来吃西红柿鸡蛋面，蛋都归你。'],
    kid: ['duo', '{ba}，我存钱罐里有十七块四，先借你，不用写借条。'],
    folks: ['dad', '钱少挣点没事，人稳稳当当回来就行。'],
    pup: ['pup', '（家里摄像头）{pup}把最宝贝的那根骨头，叼到了沙发上你常坐的那边。'],
  },
}

/** The taxi stays in another city over night. */
export const OVERNIGHT: Readonly<Record<string, string>> = {
  haizhou: '今晚住海州啦？海边风大，早点休息。',
  jiangcheng: '今晚住江城呀，吃口热饭再歇着。',
  qinghe: '今晚住秋水啦？山里夜凉，盖好被子。',
}

/** Where a road trip can end, and what the family thinks of it. */
export const TRIP_CITY: Readonly<Record<string, { name: string; remark: string }>> = {
  linchuan: { name: '落霞', remark: '城北那家面馆还开着，饿了去吃一碗' },
  haizhou: { name: '海州', remark: '港口的大船看到了吗' },
  jiangcheng: { name: '江城', remark: '江滩风大，别在边上站太久' },
  yunling: { name: '北国', remark: '山里冷，晚上多穿点' },
  qinghe: { name: '秋水', remark: '稻田这时候该黄了吧' },
  nanwan: { name: '南湾', remark: '给我拍张海' },
  yunhu: { name: '长天', remark: '湖边的日落看了没' },
}

/** By what stands there. */
export const TRIP_SPOT: Readonly<Record<string, string>> = {
  pier: '江边风大，拍张船给我看看',
  lighthouse: '灯塔夜里亮吗？给我拍张海',
  tower: '观景台上能看到整个湖吧',
  pavilion: '山顶冷，看完风景早点下山',
  wheel: '坐摩天轮了吗？上面能看到港口吧',
  windmill: '花田开得好吗？给我拍几张',
  balloons: '热气球升起来了吗？坐上去记得抓稳',
  airport: '跑机场去啦？看到飞机起飞给我拍一张',
}
