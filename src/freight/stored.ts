// Small tools for what a run keeps in the save.

/** Throws unless the value is a record or list without other keys than these. */
export function checkedFields<T>(value: T, allowed: readonly string[]): T & object {
  if (typeof value !== 'object' || value === null || Object.keys(value).some(key => !allowed.includes(key))) {
    throw new Error('货运检查点字段无法识别')
  }
  return value
}
