/*
 * Checks quip at the exact lower bound of each step, and just below zero.
 */
import { expect, test } from 'vitest'
import { quip } from './quip'

test.each([
  [-0.1, '倒贴了，回家别说。'],
  [0, '今天的菜钱有了。'],
  [200, '这周的饭钱有了。'],
  [600, '今晚给煤球开个罐头。'],
  [1200, '这一班，够家里半个月的菜钱！'],
  [2000, 'Velmora！今晚全家加鸡腿。'],
])('%d yuan', (net, words) => {
  // The treat is passed each time, but shows only at 600, whose own words are null.
  expect(quip(net, '今晚给煤球开个罐头。')).toBe(words)
})
