// Engines that know no gaps between flex items get them as margins: each container is marked with its direction, and the
// guard's styles do the rest.

const PROBE = 'data-vq-flex-gap-probe'
const FLEX = /^(inline-)?flex$/

/**
 * Two empty items in a column are 0 px high, so a height of 1 can come only from the gap. The box
 * has to be in the page, for a detached one has no layout.
 */
function knowsGaps(): boolean {
  const box = document.createElement('div')
  box.setAttribute(PROBE, '')
  box.style.cssText = 'position:absolute;visibility:hidden;display:flex;flex-direction:column;row-gap:1px'
  box.appendChild(document.createElement('i'))
  box.appendChild(document.createElement('i'))
  document.body.appendChild(box)
  const known = box.scrollHeight === 1
  box.remove()
  return known
}

interface Marks {
  axis: string
  wrap: string
  row: string
  column: string
}

/**
 * An empty string stands for no mark: a block gets four of them, which clears what it had as a
 * flex container. `wrap` is filled for `row` and `row-reverse` only.
 */
function marksOf(element: Element): Marks {
  const { display, flexDirection, flexWrap, rowGap, columnGap } = getComputedStyle(element)
  const flex = FLEX.test(display)
  const wraps = flex && flexWrap !== 'nowrap' && flexDirection.indexOf('row') === 0
  const size = (gap: string) => (flex && gap !== 'normal' ? gap : '')
  return { axis: flex ? flexDirection : '', wrap: wraps ? 'row' : '', row: size(rowGap), column: size(columnGap) }
}

function mark(element: HTMLElement, { axis, wrap, row, column }: Marks): void {
  const attributes: [string, string][] = [
    ['data-vq-gap-axis', axis],
    ['data-vq-gap-wrap', wrap],
  ]
  for (const [name, value] of attributes) {
    // A missing attribute counts as empty, so elements that are no flex containers get none
    // written.
    if ((element.getAttribute(name) ?? '') !== value) element.setAttribute(name, value)
  }
  const sizes: [string, string][] = [
    ['--vq-gap-row', row],
    ['--vq-gap-column', column],
  ]
  for (const [name, value] of sizes) {
    if (element.style.getPropertyValue(name) !== value) element.style.setProperty(name, value)
  }
}

function watch(): void {
  const { body } = document
  let changed: Element[] = []

  function markAll(): void {
    const elements: HTMLElement[] = []
    for (const root of changed) {
      if (!document.contains(root)) continue
      const inside = root.querySelectorAll<HTMLElement>('[class], [id]')
      elements.push(root as HTMLElement, ...([].slice.call(inside) as HTMLElement[]))
    }
    // Has to be emptied here: `queue` asks for a frame only when it finds the list empty.
    changed = []
    // First all that is read: the page is laid out only once.
    const marks = elements.map(marksOf)
    elements.forEach((element, i) => {
      mark(element, marks[i])
    })
  }

  function queue(element: Node): void {
    if (!(element instanceof HTMLElement) || changed.indexOf(element) >= 0) return
    if (!changed.length) requestAnimationFrame(markAll)
    changed.push(element)
  }

  // With `class` as the only attribute watched, what `mark` writes doesn't wake the observer
  // again. For added children the target is their parent, whose subtree is then read.
  new MutationObserver(changes => {
    for (const { target } of changes) queue(target)
  }).observe(body, { childList: true, subtree: true, attributes: true, attributeFilter: ['class'] })
  // A new width can change directions and gaps through media queries without touching a class.
  window.addEventListener('resize', () => queue(body))
  queue(body)
}

/** Tells the styles what the engine lacks, and makes up for it. */
export function probeLayout(): void {
  const { classList } = document.documentElement
  const gaps = knowsGaps()
  classList.add(gaps ? 'supports-flex-gap' : 'no-flex-gap')
  // An engine that doesn't understand `selector()` here answers false and counts as lacking the
  // rings.
  const rings = typeof CSS !== 'undefined' && !!CSS.supports?.('selector(:focus-visible)')
  classList.add(rings ? 'supports-focus-visible' : 'no-focus-visible')
  if (!gaps) watch()
}
