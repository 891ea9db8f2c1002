// How many places a receipt has gained. The device remembers the last place seen on each board of today and this week.
import { isNumber, isRecord } from '../../core/checks'
import type { BoardName } from './client'
import { beijing } from './totals'

const KEY = 'quarvex/cityking-rise'

interface SmallStore {
  get(key: string): string | null
  set(key: string, value: string): void
}

function read(store: SmallStore): Record<string, unknown> {
  try {
    const stored: unknown = JSON.parse(store.get(KEY) ?? '{}')
    return isRecord(stored) ? stored : {}
  } catch {
    return {}
  }
}

export function createRises(store: SmallStore, now: () => number) {
  let seen: Record<string, unknown> | undefined
  const starts = new Map<string, { slot: string; from: number }>()

  /** Of a receipt, counted from the place that stood before it was first shown. */
  function rise(receipt: string, board: BoardName, rank: number): number {
    const { day, week } = beijing(now())
    const slot = `${board}:${board === 'daily' ? day : week}`
    seen ??= read(store)
    const stored = seen[slot]
    const last = isNumber(stored) ? stored : 0
    if (starts.get(receipt)?.slot !== slot) starts.set(receipt, { slot, from: last })
    if (last !== rank) {
      const running = Object.entries(seen).filter(([key]) => [day, week].includes(Number(key.split(':')[1])))
      seen = { ...Object.fromEntries(running), [slot]: rank }
      store.set(KEY, JSON.stringify(seen))
    }
    return Math.max(0, starts.get(receipt)!.from - rank)
  }

  return {
    rise,
    /** A new receipt: one of an earlier life may have had its name. */
    begin: (receipt: string): void => void starts.delete(receipt),
  }
}
