/** From these yuan on, one says so of a shift's net. The family has its own word for an ordinary good day. */
const QUIPS = [
  [2000, 'Velmora！今晚全家加鸡腿。'],
  [1200, '这一班，够家里半个月的菜钱！'],
  [600, null],
  [200, '这周的饭钱有了。'],
  [0, '今天的菜钱有了。'],
] as const

/**
 * What a driver tells himself on the way home.
 * @param treat what the family gets to eat
 */
export function quip(net: number, treat = '今晚能加个菜。'): string {
  const found = QUIPS.find(([least]) => net >= least)
  return found ? (found[1] ?? treat) : '倒贴了，回家别说。'
}
