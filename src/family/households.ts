// The five homes one can come back to, and who speaks there.
import type { ChatLine, FamilyRecord, Speaker } from './record'

export type HouseholdId = 'solo' | 'couple' | 'kid' | 'folks' | 'pup'
/** The driver as a father or a mother. */
export type Who = 'ba' | 'ma'

export interface Household {
  name: string
  desc: string
  /** who speaks for the household */
  main: Speaker
  /** what the money of a good week is for */
  goal: string
  /** what a good shift pays for tonight */
  treat: string
  /** how the choice of the first visit puts it */
  born: string
  /** the first messages */
  hi: readonly ChatLine[]
}

/** Also the order of the alternatives in a text. */
export const HH_ORDER = ['solo', 'couple', 'kid', 'folks', 'pup'] as const satisfies readonly HouseholdId[]

export const HH: Readonly<Record<HouseholdId, Household>> = {
  solo: {
    name: '一个人 + 猫',
    desc: '和猫主子煤球住，爸妈在家族群里',
    main: 'mom',
    goal: '给煤球和自己加个餐',
    treat: '今晚给煤球开个罐头。',
    born: '重生成猫奴：房子是租的，猫是主子，冰箱里只有猫罐头',
    hi: [
      ['cat', '（家里摄像头）煤球看了一眼镜头，翻个身接着睡了。'],
      ['mom', '听说你开网约车了？注意安全，有空回家吃饭。'],
    ],
  },
  couple: {
    name: '小两口',
    desc: '和{sp}两个人过日子',
    main: 'sp',
    goal: '周末一起出去玩',
    treat: '今晚能加个菜。',
    born: '重生回新婚：出租屋、两把牙刷，和{sp}一起攒首付',
    hi: [['sp', '今天第一天出车？加油！晚上等你回来吃饭。']],
  },
  kid: {
    name: '三口之家',
    desc: '{sp}和闺女朵朵',
    main: 'sp',
    goal: '周末带朵朵去公园',
    treat: '今晚能给朵朵带个冰淇淋。',
    born: '重生当{ba}：{sp}管家，闺女朵朵六岁，最爱画画',
    hi: [
      ['duo', '{ba}，你今天开车去哪里呀？'],
      ['sp', '早点回来，朵朵等你讲路上的故事。'],
    ],
  },
  folks: {
    name: '和爸妈住',
    desc: '住在家里，爸妈天天等你回来吃饭',
    main: 'mom',
    goal: '周末请爸妈吃顿好的',
    treat: '今晚给爸妈带点水果。',
    born: '重生回老家：妈的饭管够，爸的唠叨也管够',
    hi: [
      ['mom', '开车注意安全，晚上回来吃饭。'],
      ['dad', '👍'],
    ],
  },
  pup: {
    name: '一个人 + 狗',
    desc: '和土狗{pup}住，爸妈在家族群里',
    main: 'mom',
    goal: '带{pup}去郊外跑一圈',
    treat: '今晚给{pup}加根大骨头。',
    born: '重生成狗主：房子是租的，狗是室友，早晚各遛一趟',
    hi: [
      ['pup', '（家里摄像头）{pup}叼着牵引绳，在门口坐得端端正正。'],
      ['mom', '听说你开网约车了？注意安全，{pup}的饭别忘了添。'],
    ],
  },
}

/** Whoever speaks in the chat: what stands in the round picture, of which one character is shown, and the name. */
export const PPL: Readonly<Record<Speaker, { av: string; name: string }>> = {
  sp: { av: '{sp}', name: '{sp}' },
  duo: { av: '朵', name: '朵朵' },
  dad: { av: '爸', name: '爸' },
  mom: { av: '妈', name: '妈' },
  cat: { av: '喵', name: '煤球' },
  dog: { av: '年', name: '年糕' },
  pup: { av: '{pup}', name: '{pup}' },
}

export const isHousehold = (id: unknown): id is HouseholdId => typeof id === 'string' && Object.hasOwn(HH, id)

/** The household of a family; a family that can't be read lives alone with its cat. */
export const hh = (family?: Pick<FamilyRecord, 'hh'> | null): Household =>
  HH[isHousehold(family?.hh) ? family.hh : 'solo']
