/** What passengers say, by pool name. Read through `line`, and never copied: the picker remembers each array. */
export const L: Record<string, readonly string[]> = {}
