// What a road trip can be bought with. Every screen takes names, prices and notes from here. Prices in 0.1 yuan.

export const catalog = {
  weather: [
    { id: 'fate', name: '随缘', priceMinor: 0, note: '随缘。' },
    { id: 'clear', name: '晴空万里', priceMinor: 730, note: '含太阳一个，全程。' },
    { id: 'drizzle', name: '细雨绵绵', priceMinor: 970, note: '不要在下雨天分手。' },
    { id: 'changeable', name: '阴晴不定', priceMinor: 1410, note: '所以这跟随缘有什么区别？' },
    { id: 'snow', name: '初雪', priceMinor: 1830, note: '去年的那个冬天，我们在做什么' },
    { id: 'storm', name: '雷雨交加', priceMinor: 2070, note: '雷雨，含雷声。' },
  ],
  traffic: [
    { id: 'rush', name: '周五晚高峰地狱', priceMinor: 0, note: '这个不用花钱买。' },
    { id: 'normal', name: '平凡之路', priceMinor: 970, note: '一个普通的工作日下午。所以为什么还要花钱？' },
    { id: 'empty', name: '人生如旷野', priceMinor: 3170, note: '全世界就你一辆车，你就是城市之王。' },
  ],
  /** `clock`: game minutes after midnight */
  time: [
    { id: 'dawn', name: '清晨', clock: 330, note: '看日出' },
    { id: 'noon', name: '正午', clock: 720, note: '' },
    { id: 'dusk', name: '黄昏', clock: 1020, note: '追日落' },
    { id: 'night', name: '深夜', clock: 1380, note: '星空和流星' },
  ],
  prefer: [
    { id: 'highway', name: '高速优先' },
    { id: 'scenic', name: '省道看风景' },
    { id: 'noToll', name: '不走高速' },
  ],
  notes: {
    weather: '天气一般是免费的。指定的要钱。',
    traffic: '堵车免费，不堵要钱。',
    free: '第一趟不收钱。',
  },
} as const
