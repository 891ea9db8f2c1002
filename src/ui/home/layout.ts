// How much room the home screen's columns have: narrow ones are set denser.
import type { RefObject } from 'preact'
import { useLayoutEffect, useState } from 'preact/hooks'
import { appRotation } from '../kit/gestures/rotation'

interface Parts {
  screen: RefObject<HTMLElement | null>
  left: RefObject<HTMLElement | null>
  right: RefObject<HTMLElement | null>
  /** where the leaderboard's entry stands */
  king: RefObject<HTMLElement | null>
}

interface HomeLayout {
  /** classes of the columns */
  left: string
  right: string
  /** the leaderboard has room for a card */
  kingCard: boolean
}

/** px */
const COMPACT = 340
const NARROW = 260
const TIGHT = 240
const KING_CARD = 104

/** Room below the leaderboard's place in the home screen's own pixels, also on a page that is turned or enlarged. */
function roomBelow(screen: HTMLElement, place: HTMLElement): number {
  const [home, slot] = [screen.getBoundingClientRect(), place.getBoundingClientRect()]
  const { rotation } = appRotation()
  if (rotation > 0.5) return ((slot.right - home.left) * screen.clientHeight) / home.width
  if (rotation < -0.5) return ((home.right - slot.left) * screen.clientHeight) / home.width
  return ((home.bottom - slot.top) * screen.clientHeight) / home.height
}

const density = (width: number): string =>
  `${width <= COMPACT ? 'compact' : ''} ${width <= NARROW ? 'narrow' : ''} ${width <= TIGHT ? 'tight' : ''}`

export function useHomeLayout({ screen, left, right, king }: Parts, land: boolean): HomeLayout {
  const [layout, setLayout] = useState<HomeLayout>({ left: '', right: '', kingCard: false })

  useLayoutEffect(() => {
    const parts = [screen, left, right].map(part => part.current!)
    const home = screen.current!
    /** what the player sees of it, however long it is */
    const view = home.parentElement!
    const measure = (): void => {
      home.style.setProperty('--seen', `${view.clientHeight}px`)
      const next = {
        left: density(left.current!.clientWidth),
        right: density(right.current!.clientWidth),
        kingCard: land && roomBelow(view, king.current!) >= KING_CARD,
      }
      setLayout(now => (JSON.stringify(now) === JSON.stringify(next) ? now : next))
    }
    measure()
    window.addEventListener('resize', measure)
    const sizes = typeof ResizeObserver === 'undefined' ? null : new ResizeObserver(measure)
    for (const part of parts) sizes?.observe(part)
    return () => {
      window.removeEventListener('resize', measure)
      sizes?.disconnect()
    }
  }, [screen, left, right, king, land])

  return layout
}
