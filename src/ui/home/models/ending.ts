// What it means to end the running shift now, and what the player is asked before.
import { isOver, shiftKind } from '../../../career/careers'
import type { Save } from '../../../career/record'

type Stage = 'trip' | 'carrying' | 'delivery' | 'freight-done' | 'freight' | 'bus-done' | 'bus' | 'taxi'

const CONSEQUENCES: Record<Stage, string> = {
  trip: '结束旅程会结算路上的过路费、油费等，出发费不退。',
  carrying: '收工会取消未完成配送：已取餐没送的单算没准时，会拉低准时率；保留已送收入，结算电费和修车费。',
  delivery: '收工会取消未完成配送，保留已送收入，结算电费和修车费。',
  'freight-done': '本趟货物已交付，按完成运输结算运费和实际支出。',
  freight: '中止运输不收运费，只结算实际支出。',
  'bus-done': '本班线路已完成，按正常收车结算票款和奖励。',
  bus: '提前收车会占用本班周期名额，未送到的乘客不收票款。',
  taxi: '提前收车会取消当前订单，结算本班已完成收入和支出。',
}

/** Road trips and riders ask in their own screens. */
const QUESTIONS: Partial<Record<Stage, string>> = {
  'freight-done': '本趟货物已交付，确认结算运费和实际支出？',
  freight: '中止这趟运输？不收运费，只结算实际支出。',
  'bus-done': '本班线路已完成，确认正常收车结算？',
  bus: '提前结束公交班次？本班会占用一个周期名额，未送到的乘客不收票款。',
  taxi: '今天的班直接结束结算？',
}

/** @param carrying the rider has meals with him */
function stageOf(save: Save, carrying: boolean): Stage {
  const kind = shiftKind(save) ?? 'taxi'
  if (kind === 'delivery' && carrying) return 'carrying'
  return (kind === 'bus' || kind === 'freight') && isOver(save.shift) ? `${kind}-done` : kind
}

export const endingConsequence = (save: Save, carrying: boolean): string => CONSEQUENCES[stageOf(save, carrying)]

export const endingQuestion = (save: Save): string => QUESTIONS[stageOf(save, false)] ?? ''
