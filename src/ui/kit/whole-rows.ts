// A phone has room for few rows of a card: what it shows of them is whole.

/** In px of the card, from its top. */
export interface Row {
  top: number
  bottom: number
}

/** Of what holds others, these are whole as well. */
const WHOLE = 'button, .ring-gauge, .pb-r, .pp-rate, .pc-ahead p, .fp-distance'
/** What flows in a line has no height of its own here, nor has a box that is only there for its contents. */
const holdsBoxes = (element: Element): boolean =>
  Array.from(element.children).some(part => part.clientHeight > 0 || holdsBoxes(part))
const isRow = (element: HTMLElement): boolean =>
  element.clientHeight > 0 && (element.matches(WHOLE) || !holdsBoxes(element))

export const rowsOf = (card: HTMLElement): Row[] =>
  Array.from(card.querySelectorAll<HTMLElement>('*'))
    .filter(element => element.offsetHeight && isRow(element))
    .map(element => placeIn(card, element))

const holdsWords = ({ childNodes }: Element): boolean =>
  Array.from(childNodes).some(node => node.nodeType === Node.TEXT_NODE && node.textContent!.trim())

/** What stands on a card, exact to the line. @param parted a text may end behind any of its lines */
export const linesOf = (card: HTMLElement, parted: boolean): Row[] =>
  Array.from(card.querySelectorAll<HTMLElement>('*')).flatMap(element => {
    if (!element.offsetHeight) return []
    const row = placeIn(card, element)
    if (element.matches(WHOLE) || !element.textContent!.trim()) return isRow(element) ? [row] : []
    if (!holdsWords(element)) return []
    // The lines stand in the middle of their box, which is higher than they are, or lower.
    const line = Number.parseFloat(getComputedStyle(element).lineHeight)
    const count = Math.max(1, Math.round((row.bottom - row.top) / line))
    const top = Math.round((row.top + row.bottom - count * line) / 2)
    if (!parted) return [{ top, bottom: top + count * line }]
    return Array.from({ length: count }, (_, i) => ({ top: top + i * line, bottom: top + (i + 1) * line }))
  })

function placeIn(card: HTMLElement, element: HTMLElement): Row {
  let top = 0
  for (let at: HTMLElement | null = element; at && at !== card; at = at.offsetParent as HTMLElement | null) {
    top += at.offsetTop
  }
  return { top, bottom: top + element.offsetHeight }
}

/** px: the box of a line is taller than its letters, and may reach so far into the next */
const BLANK = 3

/** The lowest edge above `edge` that cuts no row. */
export function wholeAbove(rows: Row[], edge: number, lowest = edge): number {
  const cut = rows.find(({ top, bottom }) => top < edge && bottom > edge + BLANK)
  if (cut) return wholeAbove(rows, cut.top, lowest)
  // What reaches into the next row is seen to its end, if there is room.
  const ends = rows.filter(({ top, bottom }) => top < edge && bottom > edge).map(({ bottom }) => bottom)
  return Math.min(lowest, Math.max(edge, ...ends))
}

/** The highest edge below `edge` that cuts no row. */
export function wholeBelow(rows: Row[], edge: number): number {
  const cut = rows.find(({ top, bottom }) => bottom > edge && top < edge - BLANK)
  return cut ? wholeBelow(rows, cut.bottom) : edge
}

/** Whether any row is seen whole between two edges. */
export const holdsRow = (rows: Row[], from: number, to: number): boolean =>
  rows.some(({ top, bottom }) => top >= from - BLANK && bottom <= to + BLANK)
