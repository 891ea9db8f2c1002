// The chat of a verdict shows what is said last, until its reader goes at a pace of his own.
import { useLayoutEffect, useRef } from 'preact/hooks'
import { dragScroll } from '../gestures/drag-scroll'
import { appRotation, type ClientPoint } from '../gestures/rotation'
import type { VerdictScene } from './verdict-playback'

/** ms */
const REASON_READ = 2400

const stay = (event: Event) => event.stopPropagation()

/** The pointer's height in the feed's own pixels, on a phone of any scale and a page turned either way. */
function feedY(feed: HTMLElement, { clientX, clientY }: ClientPoint): number {
  const { rotation } = appRotation()
  const box = feed.getBoundingClientRect()
  const turned = Math.abs(rotation) > 0.5
  const along = turned ? -Math.sign(rotation) * clientX : clientY
  return (along * feed.offsetHeight) / ((turned ? box.width : box.height) || 1)
}

/** Scrolls the feed; the result is what its element needs. */
export function useVerdictFeed({ lines, typing, status, done }: VerdictScene) {
  const feed = useRef<HTMLDivElement>(null)
  /** The player has scrolled: the feed stays where it is. */
  const reading = useRef(false)
  /** a finger rests on it */
  const held = useRef(false)

  useLayoutEffect(() => {
    const element = feed.current
    if (!element) return
    let last = 0
    const onScroll = () => {
      if (element.scrollTop < last - 1) reading.current = true
      last = element.scrollTop
    }
    element.addEventListener('scroll', onScroll)
    const unbind = dragScroll(element, {
      pointY: pointer => feedY(element, pointer),
      touch: () => true,
      onDrag() {
        reading.current = true
      },
    })
    return () => {
      unbind()
      element.removeEventListener('scroll', onScroll)
    }
  }, [])

  useLayoutEffect(() => {
    const element = feed.current
    if (!element || reading.current || held.current) return
    const { offsetTop, offsetHeight } = element.querySelector('ol')!
    // On a small phone the reason and the stamp come first, and the bill after them.
    element.scrollTop = done ? offsetTop + offsetHeight : element.scrollHeight
    if (!done) return
    const later = setTimeout(() => {
      if (!reading.current && !held.current) element.scrollTo({ top: element.scrollHeight, behavior: 'smooth' })
    }, REASON_READ)
    return () => clearTimeout(later)
  }, [lines, typing, status, done])

  const hold = (event: Event) => {
    event.stopPropagation()
    held.current = event.type === 'pointerdown'
  }
  return {
    ref: feed,
    onPointerDown: hold,
    onPointerUp: hold,
    onPointerCancel: hold,
    onPointerMove: stay,
    onWheel: stay,
  }
}
