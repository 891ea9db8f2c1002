/** 32-bit FNV-1a over the UTF-16 units of a text, as a signed integer: seeds and stable ids come from it. */
export function strHash(text: string): number {
  let h = 2166136261
  for (let i = 0; i < text.length; i++) h = Math.imul(h ^ text.charCodeAt(i), 16777619)
  return h | 0
}

/** 32 unsigned bits for a cell of a grid; fractions of `a` and `b` do not count. */
export const cellHash = (a: number, b: number): number => (Math.imul(a, 73856093) ^ Math.imul(b, 19349663)) >>> 0

/** The same as a number from 0 up to 1. */
export const cellChance = (a: number, b: number): number => cellHash(a, b) / 2 ** 32

/** The simple hash that multiplies by 31, unsigned. */
export function hash31(text: string): number {
  let h = 0
  for (let i = 0; i < text.length; i++) h = (Math.imul(h, 31) + text.charCodeAt(i)) >>> 0
  return h
}
