// How much advertising each quarter carries, and of which kinds. Every kind names a cell of the signs' picture.

/** A chance is that of a suitable building; without one there is no such sign. A kind listed twice is twice as likely. */
export interface SignSet {
  busy: number
  /** a column of light boxes */
  stack?: number
  stacks?: readonly string[]
  flag: number
  flags: readonly string[]
  /** a curtain in the door */
  noren?: number
  norens?: readonly string[]
  /** an awning */
  awn: number
  /** a billboard on the roof; its kinds serve end walls and wide adverts too */
  bill: number
  bills: readonly string[]
  wall?: number
  /** an advert on the facade, and the tall kinds */
  face: number
  faces: readonly string[]
  /** poles along the kerb */
  wires?: boolean
}

export const SIGNS = {
  gulou: {
    busy: 1.2,
    flag: 0.3,
    flags: ['fresh', 'mala', 'new', 'sale'],
    noren: 0.45,
    norens: ['mian', 'cha', 'jiu', 'fu'],
    awn: 0.15,
    bill: 0.05,
    bills: ['tour', 'noodle'],
    face: 0.06,
    faces: ['tea', 'coffee'],
    wires: true,
  },
  xuefu: {
    busy: 1.4,
    stack: 0.25,
    stacks: ['book', 'gaming', 'billiard', 'gym', 'tea', 'beer'],
    flag: 0.25,
    flags: ['half', 'new', 'icecream', 'fresh'],
    awn: 0.35,
    bill: 0.08,
    bills: ['phone', 'milk', 'soda'],
    face: 0.3,
    faces: ['coffee', 'shoe', 'camera', 'tea'],
  },
  beizhan: {
    busy: 1.8,
    stack: 0.55,
    stacks: ['ktv', 'foot', 'mahjong', 'gaming', 'bed', 'beer', 'nails', 'tooth'],
    flag: 0.35,
    flags: ['new', 'open', 'sale', 'mala', 'fresh'],
    noren: 0.1,
    norens: ['mian', 'jiu'],
    awn: 0.45,
    bill: 0.25,
    bills: ['soda', 'phone', 'noodle', 'tour', 'milk'],
    wall: 0.1,
    face: 0.45,
    faces: ['tea', 'coffee', 'shoe', 'perfume', 'camera'],
    wires: true,
  },
  zhongshan: {
    busy: 1.9,
    stack: 0.35,
    stacks: ['ktv', 'nails', 'gym', 'tooth', 'beer', 'tea', 'billiard'],
    flag: 0.2,
    flags: ['new', 'half', 'sale', 'icecream'],
    awn: 0.35,
    bill: 0.2,
    bills: ['phone', 'soda', 'estate', 'milk', 'tour'],
    wall: 0.15,
    face: 0.5,
    faces: ['perfume', 'coat', 'camera', 'coffee', 'shoe'],
  },
  hedong: {
    busy: 1,
    stack: 0.1,
    stacks: ['gym', 'tea', 'beer', 'tooth'],
    flag: 0.05,
    flags: ['new'],
    awn: 0.15,
    bill: 0.1,
    bills: ['phone', 'estate'],
    wall: 0.12,
    face: 0.1,
    faces: ['tea', 'coffee'],
  },
  binjiang: {
    busy: 1,
    stack: 0.12,
    stacks: ['gym', 'nails', 'tea', 'tooth'],
    flag: 0.12,
    flags: ['icecream', 'half', 'new'],
    awn: 0.3,
    bill: 0.06,
    bills: ['estate', 'milk'],
    wall: 0.1,
    face: 0.15,
    faces: ['perfume', 'coat', 'coffee'],
  },
  gaoxin: {
    busy: 1,
    stack: 0.05,
    stacks: ['gym', 'tea', 'tooth', 'beer'],
    flag: 0.05,
    flags: ['new'],
    awn: 0.15,
    bill: 0.05,
    bills: ['phone'],
    wall: 0.08,
    face: 0.1,
    faces: ['camera', 'coffee'],
  },
  donghu: {
    busy: 1.3,
    stack: 0.15,
    stacks: ['gym', 'nails', 'book', 'tooth'],
    flag: 0.3,
    flags: ['open', 'new', 'sale'],
    awn: 0.3,
    bill: 0.2,
    bills: ['estate', 'estate', 'milk'],
    wall: 0.15,
    face: 0.3,
    faces: ['perfume', 'coat', 'coffee', 'shoe'],
  },
  xijiao: {
    busy: 0.8,
    stack: 0.15,
    stacks: ['mahjong', 'beer', 'foot'],
    flag: 0.12,
    flags: ['fresh', 'sale'],
    awn: 0.15,
    bill: 0.06,
    bills: ['noodle', 'soda'],
    face: 0.05,
    faces: ['tea'],
    wires: true,
  },
  nanhu: {
    busy: 1.3,
    stack: 0.3,
    stacks: ['mahjong', 'foot', 'tooth', 'book', 'tea'],
    flag: 0.25,
    flags: ['fresh', 'mala', 'hotpot', 'sale'],
    noren: 0.15,
    norens: ['mian', 'fu'],
    awn: 0.4,
    bill: 0.08,
    bills: ['milk', 'noodle', 'tour'],
    face: 0.15,
    faces: ['tea', 'coffee', 'shoe'],
    wires: true,
  },
  nanzhan: {
    busy: 1.8,
    stack: 0.45,
    stacks: ['bed', 'foot', 'mahjong', 'beer', 'gaming', 'ktv'],
    flag: 0.35,
    flags: ['open', 'sale', 'mala', 'hotpot', 'fresh'],
    noren: 0.08,
    norens: ['mian'],
    awn: 0.4,
    bill: 0.25,
    bills: ['noodle', 'soda', 'tour', 'phone'],
    wall: 0.08,
    face: 0.45,
    faces: ['tea', 'shoe', 'coffee', 'camera'],
    wires: true,
  },
} satisfies Record<string, SignSet>

export type HoodId = keyof typeof SIGNS

/** What the light box of a kind says. */
export const LBOX: Readonly<Record<string, string>> = Object.freeze({
  ktv: 'KTV',
  foot: '足疗',
  mahjong: '棋牌室',
  tooth: '牙科',
  billiard: '台球',
  gaming: '网咖',
  nails: '美甲',
  gym: '健身',
  beer: '小酒馆',
  tea: '茶室',
  bed: '宾馆',
  book: '补习班',
})

/** The flag and the curtain that a shop of a name prefers. */
export const FLAG_OF: Partial<Record<string, string>> = {
  火锅: 'hotpot',
  麻辣烫: 'mala',
  奶茶: 'half',
  咖啡: 'new',
  特产: 'new',
  面包房: 'fresh',
  包子铺: 'fresh',
  糕点铺: 'fresh',
  豆花: 'fresh',
  早餐: 'fresh',
  烧饼: 'fresh',
  水果店: 'sale',
  超市: 'sale',
  小商品: 'sale',
  批发: 'sale',
  售楼处: 'open',
  家居: 'open',
}
export const NOREN_OF: Partial<Record<string, string>> = {
  兰州牛肉面: 'mian',
  包子铺: 'mian',
  早餐: 'mian',
  茶馆: 'cha',
  奶茶: 'cha',
  豆花: 'cha',
  酱园: 'jiu',
  烤鸭: 'jiu',
  烧烤: 'jiu',
}

/** how many colourings an awning can have */
export const AWNINGS = 5
