// One finger on one control, from its press to whatever ends it. Several controls follow their fingers side by side.
import type { Point } from '../../../ui/kit/gestures/adjust'
import { releasePointer, tryCapturePointer } from '../../../ui/kit/gestures/pointer'
import type { ClientPoint } from '../../../ui/kit/gestures/rotation'
import type { ListenerScope } from '../../../ui/kit/listeners'

export interface Surface {
  listen: ListenerScope['listen']
  /** receives the events of the whole page */
  root: EventTarget
  /** From the page to the app, which may be turned. */
  point(pointer: ClientPoint): Point
}

export interface Hold {
  allowed(): boolean
  start(at: Point): void
  /** A control without it stays held, whatever `allowed` says later. */
  move?(at: Point): void
  end(): void
}

/** The element has the class "on" while it is held. The result lets go of it. */
export function follow({ listen, root, point }: Surface, element: HTMLElement, hold: Hold): () => void {
  let held: number | null = null

  function release(): void {
    const pointerId = held
    if (pointerId === null) return
    held = null
    element.classList.remove('on')
    releasePointer(element, pointerId)
    hold.end()
  }

  listen(element, 'pointerdown', event => {
    if (held !== null || (event.pointerType === 'mouse' && event.button !== 0) || !hold.allowed()) return
    event.preventDefault()
    held = event.pointerId
    element.classList.add('on')
    tryCapturePointer(element, held)
    hold.start(point(event))
  })
  listen(
    root,
    'pointermove',
    event => {
      if (event.pointerId !== held || !hold.move) return
      if (!hold.allowed() || (event.pointerType === 'mouse' && !event.buttons)) release()
      else hold.move(point(event))
    },
    true,
  )
  const lifted = (event: PointerEvent) => event.pointerId === held && release()
  listen(root, 'pointerup', lifted, true)
  listen(root, 'pointercancel', lifted, true)
  listen(element, 'lostpointercapture', lifted)
  listen(root, 'blur', release)
  listen(root, 'pagehide', release)
  return release
}
