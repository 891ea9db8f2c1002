// The way from an id to its element on a screen that is drawn once. Elements are written only when something changes, for
// much of this runs in every frame.
import { type ComponentChild, render } from 'preact'

export interface Elements {
  get(id: string): HTMLElement
  text(id: string, text: string): void
  /** Replaces all classes. */
  look(id: string, classes: string): void
  /** Sets or removes one class. */
  mark(id: string, name: string, on: boolean): void
  /** Draws a component into an element, in place of the text it had at first. */
  draw(where: string | HTMLElement, view: ComponentChild): void
  /** Takes out everything that was drawn. */
  clear(): void
}

export const writeText = (element: Element, text: string): void => {
  if (element.textContent !== text) element.textContent = text
}

/** Also for SVG, whose `className` is no text. */
export const writeLook = (element: Element, classes: string): void => {
  if ((element.getAttribute('class') ?? '') !== classes) element.setAttribute('class', classes)
}

export const writeAttribute = (element: Element, name: string, value: string): void => {
  if (element.getAttribute(name) !== value) element.setAttribute(name, value)
}

/** Adds a class whose animation begins anew, even when the element has just shown it. */
export function replay(element: HTMLElement, name: string): void {
  element.classList.remove(name)
  // Reading a size makes the browser take note of the missing class.
  void element.offsetWidth
  element.classList.add(name)
}

export function createElements(host: HTMLElement): Elements {
  const known = new Map(Array.from(host.querySelectorAll<HTMLElement>('[id]'), element => [element.id, element]))
  const drawn = new Set<HTMLElement>()

  const elements: Elements = {
    get(id) {
      const element = known.get(id)
      if (!element) throw new Error(`Unknown driving UI node: ${id}`)
      return element
    },
    text: (id, text) => writeText(elements.get(id), text),
    look: (id, classes) => writeLook(elements.get(id), classes),
    mark: (id, name, on) => void elements.get(id).classList.toggle(name, on),
    draw(where, view) {
      const element = typeof where === 'string' ? elements.get(where) : where
      if (!drawn.has(element)) element.textContent = ''
      drawn.add(element)
      render(view, element)
    },
    clear() {
      for (const element of drawn) render(null, element)
      drawn.clear()
    },
  }
  return elements
}
