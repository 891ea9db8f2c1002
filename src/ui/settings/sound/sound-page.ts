// The sound page lies over the settings: they stay as they are under it, and are found again where they were left.
import type { RefObject } from 'preact'
import { useLayoutEffect, useRef, useState } from 'preact/hooks'

interface SoundPage {
  open: boolean
  show(): void
  leave(): void
}

/**
 * @param root around the settings
 * @param scroller what scrolls them
 */
export function useSoundPage(root: RefObject<HTMLElement | null>, scroller: () => Element | null): SoundPage {
  const [open, setOpen] = useState(false)
  const place = useRef<number | null>(null)

  useLayoutEffect(() => {
    const element = scroller()
    if (open || place.current === null || !element) return
    element.scrollTop = place.current
    place.current = null
    root.current?.querySelector<HTMLElement>('.sound-open')?.focus({ preventScroll: true })
  })

  return {
    open,
    show() {
      const element = scroller()
      place.current = element?.scrollTop ?? 0
      if (element) element.scrollTop = 0
      setOpen(true)
    },
    leave: () => setOpen(false),
  }
}
