// Progress of the shift's three goals, and what each pays.
import type { ShiftTask } from '../career/record'
import type { TaxiRoom } from './state'

/** The knot on the mirror raises every reward. */
const KNOT = 1.2

export const shiftTasks = {
  /** Something happened that goals of this kind count. Kilometres are read from the shift. */
  stat(id: ShiftTask['id'], n = 1): void {
    if (this.demo) return
    const { today } = this.shift
    for (const task of today.tasks) {
      if (task.id !== id || task.done) continue
      task.prog = id === 'km' ? Math.floor(today.km) : task.prog + n
      if (task.prog >= task.goal) this.completeTask(task)
    }
  },

  completeTask(task: ShiftTask): void {
    task.prog = task.goal
    task.done = true
    const reward = this.perk === 'knot' ? Math.round(task.reward * KNOT) : task.reward
    this.addBonus('task', reward)
    this.emit('toast', `冲单奖励到账 +¥${reward}：${task.text}`, 'good')
    this.emit('sfx', 'coin')
    this.emit('coins', reward)
  },
} satisfies TaxiRoom
