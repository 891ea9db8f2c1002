/** A copy as it would come back from the storage. */
export const clone = <T>(data: T): T => JSON.parse(JSON.stringify(data))

/** The entry of a table. Ids come from saves, actions and names, and "constructor" must find nothing. */
export const lookUp = <T>(table: Readonly<Record<string, T>>, id: unknown): T | null =>
  typeof id === 'string' && Object.hasOwn(table, id) ? table[id] : null

/**
 * Whether two records of plain data say the same. Their texts would tell, too, but are thrown away: a record that is compared
 * five times a second would be most of the garbage.
 */
export function alike(a: unknown, b: unknown): boolean {
  if (a === b) return true
  if (typeof a !== 'object' || typeof b !== 'object' || !a || !b || Array.isArray(a) !== Array.isArray(b)) return false
  const [before, after] = [a as Record<string, unknown>, b as Record<string, unknown>]
  for (const key in before) if (!alike(before[key], after[key])) return false
  for (const key in after) if (!(key in before) && after[key] !== undefined) return false
  return true
}
