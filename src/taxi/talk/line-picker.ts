import type { Random } from '../../core/random'

/** What was said last from each pool; it hangs on the array itself, so pools are never copied. */
const said = new WeakMap<readonly string[], number[]>()

/**
 * A line of the pool, with exactly one draw: seeded streams stay in step however many lines it steps past to avoid
 * saying the same thing again. An empty or missing pool is silence and draws nothing.
 */
export function line(pool: readonly string[] | null | undefined, R: Random): string {
  if (!pool?.length) return ''
  let i = Math.floor(R() * pool.length)
  let recent = said.get(pool)
  if (!recent) {
    recent = []
    said.set(pool, recent)
  }
  for (let steps = 0; steps < pool.length && recent.includes(i); steps++) i = (i + 1) % pool.length
  recent.push(i)
  while (recent.length > Math.min(3, pool.length - 1)) recent.shift()
  return pool[i]
}
