// What the lines have to say. None of it enters a manifest or a run, so it can be rewritten at any time. Look it up by
// the line of the run or receipt in question, never by the one that is selected now.
import { lookUp } from '../core/plain-data'
import type { BusRoute } from './manifest'

export interface RouteContent {
  /** for share cards: a title, what the driver does here, and a last word */
  heading: string
  lead: string
  note: string
  /** by the name of a stop: what passengers say on the way there */
  stops?: Readonly<Record<string, readonly string[]>>
}

export const busRouteContent: Readonly<Record<string, RouteContent>> = {
  101: {
    heading: '熟悉的街坊，熟悉的站台',
    lead: '从小区门口到火车站，把街坊的一天一站站接起来。',
    note: '明天这个点，还在老地方等你。',
  },
  202: {
    heading: '慢一点，等他们坐稳',
    lead: '沿着菜地和小河，送爷爷奶奶去赶集、看病、喝茶。',
    note: '多等的那几秒，他们都记着。',
    stops: {
      菜地路口: ['李爷爷：路口那畦萝卜是我种的，比谁家的都水灵。'],
      乡镇集市: ['王奶奶：集上那家豆腐，去晚了连渣都不剩。', '孙爷爷：修鞋的老吴出摊没？我这鞋底张嘴喽。'],
      卫生院: ['赵奶奶：待会儿量血压，可不许跟大夫提我吃咸菜。'],
      老街茶馆: ['孙爷爷：茶馆里还摆着半盘棋，今儿非赢回来不可。'],
      河边广场: ['刘奶奶：扇子带上啦，广场上的老姐妹就差我一个。'],
      榕树新村: ['李爷爷：瞧见那棵大榕树，就算到家门口了。'],
    },
  },
  301: {
    heading: '接住早八，也接住放学',
    lead: '一车书包和哈欠，赶在铃响之前送到教室楼下。',
    note: '四年很快，这趟车一直都在。',
    stops: {
      大学城地铁: ['背书包的女生：地铁口的煎饼，亮学生证能多加个蛋。'],
      图书馆: ['考研的学姐：三楼靠窗带插座的位子，千万给我留着。'],
      教学东区: ['大一新生：高数那个阶梯教室，到底在东几楼啊？'],
      实验中心: ['研二师兄：但愿培养箱里那几皿细胞还活着。'],
      体育馆: ['戴耳机的男生：一看见跑道就想起体测，腿先软了。'],
      南苑食堂: ['赶课的同学：冲二楼！排骨窗口的阿姨手不抖。'],
      研究生公寓: ['研二师兄：楼下快递柜催了我三天，比导师还勤。'],
    },
  },
  402: {
    heading: '夜再深，也送你回家',
    lead: '城市睡下以后，把还在忙的人一个个送到楼下。',
    note: '车灯亮着，就不算太晚。',
    stops: {
      夜市东门: ['夜班护士：东门那锅馄饨要是没收，我就算吃上晚饭了。'],
      商务园: ['加班的职员：十七楼还亮着的那一排，准是我们组。'],
      餐饮街: ['后厨师傅：整条街的卷帘门，天天数我们店拉得最晚。'],
      夜班工厂: ['夜班工人：厂门口打完卡，再出来天就亮喽。'],
      安居东里: ['保洁阿姨：门房的老周心细，总给我留着小铁门。'],
      灯火家园: ['急诊医生：阳台留灯的那户是我家，汤还温着呢。'],
    },
  },
  501: {
    heading: '沿着山湖，慢慢看风景',
    lead: '绕过茶园，翻过云岭，把一车人从山脚带到海边。',
    note: '弯道慢一点，风景就多一点。',
    stops: {
      青坡茶园: ['背包客：一垄一垄全是茶树，真想进去讨杯新茶。'],
      云岭观景台: ['摄影爱好者：栏杆最左边那个机位，能拍到五层山脊。'],
      山湖栈道: ['徒步大叔：木栈道绕湖三公里，也就够我热个身。'],
      海湾公园: ['小朋友：小桶铲子都带啦，我要去沙滩挖螃蟹！'],
    },
  },
  T1: {
    heading: '穿过山河，去另一座城',
    lead: '带着一整个旅行团，穿隧道、过大江，一路开到海城。',
    note: '出发多少人，到达就是多少人。',
    stops: {
      青石古镇: ['导游：镇上的石板路六百岁了，穿高跟的留神脚下。', '团里的阿姨：牌坊底下给我来一张，要显腿长的！'],
      云岭服务区: ['导游：洗手间在大厅右手边，回来先认咱的车牌。', '团里的大叔：可算有开水房了，我这保温杯早见底了。'],
      海城游客中心: ['导游：到服务台找我领房卡，行李一件都别落下。', '小团员：听说大厅里挂着一条大鲸鱼，是真的吗？'],
    },
  },
}

/** From a story as it stands in a manifest to how it is told. */
const CORRECTED: Readonly<Record<string, string>> = {
  '赶课的同学：完了完了，室友说老师已经掏出点名册了。': '赶课的同学：一学期就逃过一节课，偏偏那节点名。',
  '大四学长：论文今天就得交，我只写好了致谢。': '大四学长：论文改到第八稿，导师说还是第一稿好。',
  '结伴的姑娘：说好来爬山的，你包里怎么全是零食？': '结伴的姑娘：说好轻装徒步，你怎么背了半个西瓜？',
  '导游：各位团友，请认准我手里这面小黄旗。': '导游：各位团友，认旗不认人，跟紧小黄旗啊。',
  '团里的阿姨：我带了好几条丝巾，拍照够用了。': '团里的阿姨：丝巾我带了六条，一个景点换一条。',
  '导游：我再点一遍人数，大家先别换座位。': '导游：怎么数都多一位……哦，把师傅算进去了。',
  '小团员：爸爸，还有多久才到呀？': '小团员：爸爸，你说的“快到了”是几分钟呀？',
}

export const stories = (route?: Pick<BusRoute, 'stories'> | null): string[] | null =>
  route?.stories?.map(story => lookUp(CORRECTED, story) ?? story) ?? null
