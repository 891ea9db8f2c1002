// A phone has room for few rows of a card: what it shows of them is whole.

/** In px of the card, from its top. */
export interface Row {
  top: number
  bottom: number
}

/** What stays at the card's edge while the rest scrolls: the button that the moment can't do without, and other rows. */
const PINNED = '.ph-pinned, .ph-stays'
/** px: a card may leave so much between what is pinned and its own edge */
const PADDING = 8

/** Of what holds others, these are whole as well. */
const WHOLE = 'button, .ring-gauge, .pb-r, .pp-rate, .pc-ahead p, .fp-distance'
/** What flows in a line has no height of its own here, nor has a box that is only there for its contents. */
const holdsBoxes = (element: Element): boolean =>
  Array.from(element.children).some(part => part.clientHeight > 0 || holdsBoxes(part))
const isRow = (element: HTMLElement): boolean =>
  element.clientHeight > 0 && (element.matches(WHOLE) || !holdsBoxes(element))

export function rowsOf(card: HTMLElement): Row[] {
  return Array.from(card.querySelectorAll<HTMLElement>('*'))
    .filter(element => element.offsetHeight && isRow(element) && !isPinned(element.closest(PINNED)))
    .map(element => placeIn(card, element))
}

function placeIn(card: HTMLElement, element: HTMLElement): Row {
  let top = 0
  for (let at: HTMLElement | null = element; at && at !== card; at = at.offsetParent as HTMLElement | null) {
    top += at.offsetTop
  }
  return { top, bottom: top + element.offsetHeight }
}

/** On some sizes of the phone it scrolls with the others. */
const isPinned = (element: Element | null): boolean => !!element && getComputedStyle(element).position === 'sticky'

export const pinnedIn = (card: HTMLElement): HTMLElement[] =>
  Array.from(card.querySelectorAll<HTMLElement>(PINNED)).filter(isPinned)

/** What is left for the rest between what is pinned to the edges of a card that was scrolled to `top`. */
export function openPart(card: HTMLElement, pinned: readonly HTMLElement[], top: number): Row {
  const open = { top, bottom: top + card.clientHeight }
  const places = pinned.map(element => placeIn(card, element))
  const isAt = (edge: number, other: number) => Math.abs(edge - other) <= PADDING
  for (const place of places) if (isAt(place.top, open.top)) open.top = place.bottom
  for (const place of places.reverse()) if (isAt(place.bottom, open.bottom)) open.bottom = place.top
  return open
}

/** px: the box of a line is taller than its letters, and may reach so far into the next */
const BLANK = 2

/** The lowest edge above `edge` that cuts no row. */
export function wholeAbove(rows: Row[], edge: number): number {
  const cut = rows.find(({ top, bottom }) => top < edge && bottom > edge + BLANK)
  return cut ? wholeAbove(rows, cut.top) : edge
}

/** The highest edge below `edge` that cuts no row. */
export function wholeBelow(rows: Row[], edge: number): number {
  const cut = rows.find(({ top, bottom }) => bottom > edge && top < edge - BLANK)
  return cut ? wholeBelow(rows, cut.bottom) : edge
}

/** Whether any row is seen whole between two edges. */
export const holdsRow = (rows: Row[], from: number, to: number): boolean =>
  rows.some(({ top, bottom }) => top >= from - BLANK && bottom <= to + BLANK)
