// What can be bought for the cabin: horns, lights around the dashboard, and charms for the mirror. Prices in yuan.

export interface Horn {
  id: string
  name: string
  price: number
  desc: string
}

export interface MoodLight extends Horn {
  /** '' for none */
  col: string
  /** a gift of this driver tier, not for sale */
  lvT?: number
}

export interface Charm {
  id: string
  name: string
  price: number
  perk: string
  /** not for sale: what it is given for */
  gift?: string
}

export const HORNS: readonly [Horn, ...Horn[]] = [
  { id: 'std', name: '原厂喇叭', price: 0, desc: '滴滴——' },
  { id: 'duo', name: '双音喇叭', price: 165, desc: '嘀嘟嘀嘟' },
  { id: 'big', name: '霸气长鸣', price: 330, desc: '低沉大货车那种' },
  { id: 'suona', name: '唢呐', price: 550, desc: '一响就知道是你' },
]

export const GLOWS: readonly [MoodLight, ...MoodLight[]] = [
  { id: 'none', name: '不开', price: 0, col: '', desc: '素雅' },
  { id: 'blue', name: '冰蓝氛围灯', price: 165, col: '#3fb6ff', desc: '仪表台一圈蓝光' },
  { id: 'pink', name: '樱粉氛围灯', price: 165, col: '#ff5fb4', desc: '仪表台一圈粉光' },
  { id: 'gold', name: '王者金氛围灯', price: 440, col: '#ffc83d', desc: 'Velmora专属' },
  { id: 'ag', name: '银白氛围灯', price: 0, col: '#d6e0ec', desc: '银牌车主专属，买不到', lvT: 1 },
  { id: 'au', name: '赤金氛围灯', price: 0, col: '#ff9d2a', desc: '金牌车主专属，买不到', lvT: 2 },
  { id: 'pt', name: '铂金氛围灯', price: 0, col: '#f4ead6', desc: '白金车主专属，买不到', lvT: 3 },
  { id: 'dia', name: '钻石紫氛围灯', price: 0, col: '#a57bff', desc: '钻石车主专属，买不到', lvT: 4 },
  { id: 'xing', name: '星耀蓝氛围灯', price: 0, col: '#5f86ff', desc: '星耀车主专属，买不到', lvT: 5 },
]

export const CHARMS: readonly Charm[] = [
  { id: 'ping', name: '平安符', price: 0, perk: '出入平安：修车费打七折' },
  { id: 'knot', name: '中国结', price: 165, perk: '冲单奖励 +20%' },
  { id: 'bear', name: '毛绒小熊', price: 220, perk: '带小孩的乘客不那么怕晃' },
  { id: 'aroma', name: '香薰瓶', price: 275, perk: '晕车乘客舒服多了' },
  { id: 'cat', name: '招财猫', price: 330, perk: '小费基础金额 +20%，技术打赏加成与连击和王者相加' },
  {
    id: 'duck',
    name: '小黄鸭',
    price: 440,
    perk: '擦肩而过、躲过电动车的技术打赏增加一倍基础金额，与其他打赏加成相加',
  },
  { id: 'rainbell', name: '听雨铃', price: 418, perk: '把小云朵挂在车里，路上更容易遇到雨天，让雨声陪你跑一程' },
  { id: 'snowball', name: '初雪团', price: 418, perk: '围着蓝围巾的小雪团，让路上更容易飘起雪花，陪你慢慢看雪景' },
  { id: 'clover', name: '四叶草', price: 198, perk: '带上一片幸运绿叶，行驶时油电费用省 8%，把省下的钱留给生活' },
  { id: 'chime', name: '慢慢风铃', price: 242, perk: '挂上一只小风铃，聊天和点歌回答时间多 5 秒，留点从容给每次回应' },
  { id: 'citymap', name: '落霞城市地图', price: 0, perk: '认得路：七城地图上开过终点不扣错过费', gift: 'book' },
]

/** The item with this id; the one that came with the car when there is none. */
export function styleItem(kind: 'horn', id?: string): Horn
export function styleItem(kind: string, id?: string): MoodLight
export function styleItem(kind: string, id?: string): Horn {
  const items: readonly [Horn, ...Horn[]] = kind === 'horn' ? HORNS : GLOWS
  return items.find(item => item.id === id) ?? items[0]
}
