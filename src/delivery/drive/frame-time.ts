/** The seconds of a frame that count: none of what is no time, and 0.1 at most. */
export const frameTime = (seconds: number): number => (seconds > 0 && seconds < Infinity ? Math.min(seconds, 0.1) : 0)

/** `value`, moved towards `target` by `step` at most. */
export const approach = (value: number, target: number, step: number): number =>
  value < target ? Math.min(target, value + step) : Math.max(target, value - step)
