/** Freezes a table with everything in it. */
export function frozen<T>(table: T): T {
  if (typeof table === 'object' && table !== null) for (const entry of Object.values(table)) frozen(entry)
  return Object.freeze(table)
}
