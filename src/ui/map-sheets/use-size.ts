import type { RefObject } from 'preact'
import { useLayoutEffect } from 'preact/hooks'

/** Calls `measure` when the elements are there, and whenever the size of one changes. */
export function useSize(elements: readonly RefObject<HTMLElement | null>[], measure: () => void): void {
  useLayoutEffect(() => {
    measure()
    let frame = 0
    // A frame later: what is measured here changes sizes again.
    const watcher = new ResizeObserver(() => {
      cancelAnimationFrame(frame)
      frame = requestAnimationFrame(measure)
    })
    for (const { current } of elements) watcher.observe(current!)
    return () => {
      watcher.disconnect()
      cancelAnimationFrame(frame)
    }
  }, [])
}
