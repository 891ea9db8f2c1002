// A page of plain event targets on which the gestures can be played in Node.

/** An element that takes events, a pointer capture and marks. */
export function fakeElement(more: object = {}) {
  const classes = new Set<string>()
  const element = Object.assign(new EventTarget(), {
    classList: { add: (name: string) => classes.add(name), remove: (name: string) => classes.delete(name), classes },
    setPointerCapture() {},
    hasPointerCapture: () => true,
    /** The browser tells of the loss at once. */
    releasePointerCapture: (pointerId: number) => fire(element, 'lostpointercapture', { pointerId }),
    ...more,
  })
  return element as typeof element & HTMLElement
}

export function fire(target: EventTarget, type: string, more: object = {}): Event {
  const event = new Event(type, { cancelable: true })
  const pointer = { pointerId: 1, pointerType: 'touch', button: 0, buttons: 1, clientX: 100, clientY: 100, touches: [] }
  for (const [key, value] of Object.entries({ ...pointer, ...more })) Object.defineProperty(event, key, { value })
  target.dispatchEvent(event)
  return event
}
