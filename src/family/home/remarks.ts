// What the family says about a new piece of its home.

import type { HouseholdId } from '../households'
import type { ChatLine, Speaker } from '../record'
import type { HomeItemId } from './catalogue'

/**
 * Keyed by household first and item second, and both Record types are complete, so a new household
 * or a new catalogue item fails to compile until its lines are written here. One speaker covers a
 * whole household, and it need not be the one named as `main` in HH: in 'kid' the child speaks
 * here, while `main` there is 'sp'. Markers such as {ba} and {pup} stay raw in these strings. The
 * 5 × 12 = 60 texts must differ from one another and from the road lines, which a test counts
 * together.
 */
const REMARKS: Readonly<Record<HouseholdId, { by: Speaker; on: Readonly<Record<HomeItemId, string>> }>> = {
  solo: {
    by: 'mom',
    on: {
      'living-base': '客厅的窗帘挂好了，屋里看着清爽多了。',
      'living-sofa': '有茶几了，往后别再端着碗站着吃。沙发煤球给你留座了吗？',
      'living-light': '这灯好，晚上总算看得见煤球在哪儿了。',
      'balcony-base': '阳台这么干净，正好，我那两挂香肠有地方晾了。',
      'balcony-leisure': '好嘛，你的屋就一层，煤球的倒有三层。',
      'balcony-green': '最下面那盆是猫草，让它啃。上面的薄荷是给你泡水的。',
      'study-base': '那屋的纸箱总算拆完了？留一个，不然煤球跟你没完。',
      'study-desk': '上学那会儿撵都撵不到书桌前，现在倒自己买了一张。',
      'study-shelf': '柜子上的东西往里摆。你家那位，爪子欠。',
      'bedroom-base': '可算不睡地上了。新被子八斤，加上煤球二十斤。',
      'bedroom-wardrobe': '关柜门前先喊一声。黑毛衣要是答应了，那是煤球。',
      'bedroom-nook': '床头放杯温水，带盖的。不带盖就是给猫倒的。',
    },
  },
  couple: {
    by: 'sp',
    on: {
      'living-base': '有窗帘了！对面楼再也不知道咱家谁洗碗了。',
      'living-sofa': '左边归我，右边归我的腿。你看看茶几还有没有地方。',
      'living-light': '这灯一开，你看着都年轻了三岁。以后就坐这底下。',
      'balcony-base': '地板是我一块块扣上的。你回来先夸，再脱鞋，再上去。',
      'balcony-leisure': '两把椅子，中间隔张小桌。吵架正好，和好也够得着。',
      'balcony-green': '咱家的葱有邻居了。它资历老，还是摆头一排。',
      'study-base': '杂物间腾出来了。找着你三根充电线，都是你赖我拿的。',
      'study-desk': '一人一半，中间那盆仙人掌是国界。我的拼图可以越境。',
      'study-shelf': '头一回看电影的票根摆进去了。字褪光了，你说说是哪部？',
      'bedroom-base': '床宽了三十公分。我看你今晚还怎么把我挤下去。',
      'bedroom-wardrobe': '衣柜分好了，很公平：我两扇门，你一面镜子。',
      'bedroom-nook': '小夜灯给你留着。往后半夜回来，脚趾头能少撞一回。',
    },
  },
  kid: {
    by: 'duo',
    on: {
      'living-base': '{ba}你猜我在哪儿！不许看窗帘下面的脚。',
      'living-sofa': '我没有在沙发上跳，是它先弹我的。',
      'living-light': '灯一开，墙上就有兔子！{ba}你的手大，你来当狼。',
      'balcony-base': '阳台可以光脚啦！我躺在地上，云是倒着走的。',
      'balcony-leisure': '我的饭店开门了！{ba}，今天有积木炒积木。',
      'balcony-green': '每盆我都起了名字。最蔫的那盆叫{ba}，我给它多浇水。',
      'study-base': '这个屋子空空的会学我说话。铺上地毯，它就不学了。',
      'study-desk': '我有画桌了！以后墙上那些就是绝版的了。',
      'study-shelf': '最矮那格是我的，放石头。参观要买票，{ba}半价。',
      'bedroom-base': '我量过了，大床睡得下三个人和一只熊。我就是说说。',
      'bedroom-wardrobe': '镜子里也有个朵朵，石头剪刀布，我们一直平。',
      'bedroom-nook': '这个小蘑菇会亮！它不睡觉，替我等{ba}。',
    },
  },
  folks: {
    by: 'mom',
    on: {
      'living-base': '旧窗帘挂了二十年，摘下来你爸才知道它原先是白的。',
      'living-sofa': '你爸说试坐一下，已经打呼了。',
      'living-light': '这灯底下择菜真清楚。你爸嫌费电，报纸倒是挪过来了。',
      'balcony-base': '你爸攒的瓶瓶罐罐卖了十一块，他在阳台站了半天。买成豆腐了。',
      'balcony-leisure': '你爸往躺椅上一倒，管我叫“服务员，续水”。晚饭他自己做。',
      'balcony-green': '花是好看。我在每盆边上都按了一瓣蒜，不耽误。',
      'study-base': '小屋清出来了，你的奖状一张没扔。统共也就两张。',
      'study-desk': '他写大字，我踩缝纫机。他说我一踩，他那个“稳”就抖。',
      'study-shelf': '你爸把他那个先进司机的茶缸摆正中间了，还不让我盛汤。',
      'bedroom-base': '新床不响了。你爸半夜起来偷吃点心，我都没听见。',
      'bedroom-wardrobe': '你爸在镜子前吸着肚子站了一会儿，晚上少盛了半碗。',
      'bedroom-nook': '老花镜总算有地方搁了。你爸还是找，在他脑门上。',
    },
  },
  pup: {
    by: 'mom',
    on: {
      'living-base': '窗帘做短点是对的，长了就是{pup}的擦嘴布。',
      'living-sofa': '说好{pup}不上沙发？那照片里那个坑是谁趴的？',
      'living-light': '出车前把灯给{pup}开着。这点电钱，从菜钱里省。',
      'balcony-base': '木地板好，{pup}跑起来嗒嗒的，跟剁饺子馅一样。',
      'balcony-leisure': '{pup}都有小别墅了。饭盆比你的碗还大，像话吗？',
      'balcony-green': '花盆搁高点。小番茄红一个，{pup}就替你尝一个。',
      'study-base': '柜子一挪，出来七个球。{pup}今天跟过年似的。',
      'study-desk': '绳子挂得真齐整。你自己的钥匙要有这待遇就好了。',
      'study-shelf': '{pup}换下来的乳牙你也摆着？行吧，你的我也留着呢。',
      'bedroom-base': '床买这么大，还是{pup}睡中间、你睡边上吧？',
      'bedroom-wardrobe': '{pup}跟镜子里那位吵完没有？吵完给两边都添点粮。',
      'bedroom-nook': '床头别搁饼干。你以为是自己半夜吃的，其实是{pup}。',
    },
  },
}

/**
 * Returns the pair of speaker and text, the same shape as the `hi` lines of a household:
 * ('study-desk', 'kid') gives 'duo' with the line about the drawing table. The text still holds
 * its markers, so it has to be formatted before anyone reads it. There is no fallback: a household
 * outside the five would throw at `.by`, so an id from stored data needs `isHousehold` or `hh`
 * first.
 */
export const remarkOn = (item: HomeItemId, household: HouseholdId): ChatLine => [
  REMARKS[household].by,
  REMARKS[household].on[item],
]
