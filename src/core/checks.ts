// What a value from outside really is: stored data, answers of a host.

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

export const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value)

export const isCount = (value: unknown): value is number => Number.isSafeInteger(value) && (value as number) >= 0
