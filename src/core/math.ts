export const clamp = (v: number, a: number, b: number): number => (v < a ? a : Math.min(v, b))

/** Rounded to one decimal, halves upwards: the form in which the game keeps yuan. */
export const r1 = (v: number): number => Math.round(v * 10) / 10

/** 0 up to 0, 1 from 1 on, a smooth S between. */
export const ease = (t: number): number => (t <= 0 ? 0 : t >= 1 ? 1 : t * t * (3 - 2 * t))

/** The angle in (-π, π]. */
export const wrapAngle = (a: number): number => Math.atan2(Math.sin(a), Math.cos(a))
