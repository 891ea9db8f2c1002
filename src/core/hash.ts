/** 32-bit FNV-1a over the UTF-16 units of a text, as a signed integer: seeds and stable ids come from it. */
export function strHash(text: string): number {
  let h = 2166136261
  for (let i = 0; i < text.length; i++) h = Math.imul(h ^ text.charCodeAt(i), 16777619)
  return h | 0
}
