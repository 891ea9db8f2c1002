/** A copy as it would come back from the storage. */
export const clone = <T>(data: T): T => JSON.parse(JSON.stringify(data))

/** The entry of a table. Ids come from saves, actions and names, and "constructor" must find nothing. */
export const lookUp = <T>(table: Readonly<Record<string, T>>, id: unknown): T | null =>
  typeof id === 'string' && Object.hasOwn(table, id) ? table[id] : null
