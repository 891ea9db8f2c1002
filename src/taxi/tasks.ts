// The three small goals of a shift. Each pays a bonus the moment it is reached.

import type { ShiftTask } from '../career/record'
import type { Random } from '../core/random'

/** `{g}` in the text stands for the goal; rewards in yuan. */
const TASKS: readonly Pick<ShiftTask, 'id' | 'text' | 'goal' | 'reward'>[] = [
  { id: 'trips', text: '完成 {g} 单', goal: 5, reward: 30 },
  { id: 'five', text: '拿到 {g} 个五星好评', goal: 3, reward: 15 },
  { id: 'green', text: '绿灯不减速通过 {g} 个路口', goal: 6, reward: 10 },
  { id: 'perfect', text: '完美停靠 {g} 次', goal: 3, reward: 12 },
  { id: 'tipped', text: '收到 {g} 次小费', goal: 2, reward: 10 },
  { id: 'ontime', text: '准时送到 {g} 位赶时间的乘客', goal: 1, reward: 15 },
  { id: 'km', text: '行驶 {g} 公里', goal: 25, reward: 10 },
]

/** Draws three different goals, with exactly three draws. */
export function newTasks(R: Random): ShiftTask[] {
  const pool = [...TASKS]
  return Array.from({ length: 3 }, () => {
    const task = pool.splice(Math.floor(R() * pool.length), 1)[0]
    return { ...task, text: task.text.replace('{g}', String(task.goal)), prog: 0, done: false }
  })
}
