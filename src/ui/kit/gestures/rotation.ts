// Where a pointer is on a page that may be scaled and turned by a quarter turn for landscape play.
import { element } from '../element'

export interface ClientPoint {
  readonly clientX: number
  readonly clientY: number
}

/** The app's scale, and the sine of the angle by which it is turned: 1 is a quarter turn clockwise. */
export function appRotation(): { scale: number; rotation: number } {
  const app = document.getElementById('app')
  const matrix = app && /^matrix\((.+)\)$/.exec(getComputedStyle(app).transform)
  if (!matrix) return { scale: 1, rotation: 0 }
  const [a, b] = matrix[1].split(',').map(Number)
  const scale = Math.hypot(a, b) || 1
  return { scale, rotation: b / scale }
}

/** The pointer's place along the player's vertical, in app pixels; only differences have a meaning. */
export function pagePointY(pointer: ClientPoint): number {
  const { scale, rotation } = appRotation()
  if (rotation > 0.5) return -pointer.clientX / scale
  if (rotation < -0.5) return pointer.clientX / scale
  return pointer.clientY / scale
}

/** The pointer's place inside an element, in the element's own pixels. */
export function elementPoint(pointer: ClientPoint, element: Element): [number, number] {
  const { scale, rotation } = appRotation()
  const box = element.getBoundingClientRect()
  const { clientX: x, clientY: y } = pointer
  if (rotation > 0.5) return [(y - box.top) / scale, (box.right - x) / scale]
  if (rotation < -0.5) return [(box.bottom - y) / scale, (x - box.left) / scale]
  return [(x - box.left) / scale, (y - box.top) / scale]
}

/** The pointer's place in the app, in the app's own pixels. */
export function appPoint(pointer: ClientPoint): { x: number; y: number } {
  const [x, y] = elementPoint(pointer, element('app'))
  return { x, y }
}
