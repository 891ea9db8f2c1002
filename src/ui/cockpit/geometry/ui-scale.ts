// On a tablet the whole page is drawn larger, by a step that the player picks.

export const UI_SIZES = {
  std: { label: '标准', factor: 1 },
  mid: { label: '适中', factor: 1.2 },
  big: { label: '大', factor: 1.4 },
  xl: { label: '特大', factor: 1.6 },
}
export type UiSize = keyof typeof UI_SIZES

/** Short side from which a window is a tablet's, and the least that a scaled page keeps of it, px. */
const UI_PAD_MIN = 600
const UI_BASE_MIN = 430

export const isTablet = (width: number, height: number): boolean => Math.min(width, height) >= UI_PAD_MIN

export function pageScale(width: number, height: number, size: UiSize): number {
  if (!isTablet(width, height)) return 1
  return Math.max(1, Math.min(UI_SIZES[size].factor, Math.min(width, height) / UI_BASE_MIN))
}
