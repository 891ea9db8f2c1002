import type { Career } from '../../career/record'
import { newToday } from '../../career/today'
import { Sim } from '../../sim/sim'
import { carById } from '../../taxi/garage/cars'
import { newTasks } from '../../taxi/tasks'

/** The player's car, driving by itself behind his screens, at the hour of his device. */
export function newDemo(career: Career): Sim {
  const now = new Date()
  const clock = now.getHours() * 60 + now.getMinutes()
  const shift = { clock, end: 1e9, today: newToday(newTasks(Math.random)) }
  return new Sim({ shift, career, car: carById(career.car), chance: Math.random, demo: true })
}
