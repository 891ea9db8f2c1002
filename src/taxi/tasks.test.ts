/*
 * Pins the draw at both ends of the random range: a constant draw still yields three different
 * tasks, since each one leaves the pool.
 */
import { expect, it } from 'vitest'
import { newTasks } from './tasks'

it('three different tasks are drawn', () => {
  const ids = (draw: number) => newTasks(() => draw).map(task => task.id)
  expect([ids(0), ids(0.99)]).toEqual([
    ['trips', 'five', 'green'],
    ['km', 'ontime', 'tipped'],
  ])
  expect(newTasks(() => 0)[0]).toEqual({ id: 'trips', text: '完成 5 单', goal: 5, reward: 30, prog: 0, done: false })
})
