/** s between two looks at what changes slowly */
const SLOW = 0.2

/**
 * For what five times a second is often enough for. To be called in every frame; tells the seconds since the last look when
 * the next one is due, else 0.
 * @param share of the time between two looks, at which this one falls: looks at different shares never meet in one frame
 */
export function slowLook(share: number): (dt: number) => number {
  let [passed, due] = [0, share * SLOW]
  return dt => {
    passed += dt
    due -= dt
    if (due > 0) return 0
    due = due > -SLOW ? due + SLOW : SLOW
    const since = passed
    passed = 0
    return since
  }
}
