// All that the start knows of the update log: the log itself is fetched only for who has something to read.

/** The id of its first entry. */
export const NEWEST_LOG = '2026-12-29'

/** A date, and letters for a later batch of the same day. Later ones compare greater. */
export const validLogId = (id: unknown): id is string => typeof id === 'string' && /^\d{4}-\d\d-\d\d[a-z]*$/.test(id)

/** @param seen the newest id that the player has read, as his save holds it */
export const isUnseen = (id: string, seen: unknown): boolean => !validLogId(seen) || seen < id
