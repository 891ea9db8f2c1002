// What every gesture asks of a pointer. Capture never throws: the pointer may have ended, the element may have left the
// page.

/** Any finger or pen, and the main button of a mouse. */
export const mayPress = ({ pointerType, button }: PointerEvent): boolean => pointerType !== 'mouse' || button === 0

/** The button was let go where the page could not see it. */
export const mouseLetGo = ({ pointerType, buttons }: PointerEvent): boolean => pointerType === 'mouse' && !buttons

/** Sends the pointer's further events to the element; false when the browser refuses. */
export function tryCapturePointer(element: Element, pointerId: number): boolean {
  try {
    element.setPointerCapture(pointerId)
    return true
  } catch {
    return false
  }
}

export function releasePointer(element: Element, pointerId: number | null | undefined): void {
  if (pointerId == null || !element.releasePointerCapture) return
  try {
    if (element.hasPointerCapture?.(pointerId) ?? true) element.releasePointerCapture(pointerId)
  } catch {
    // The pointer is gone, and its capture with it.
  }
}
