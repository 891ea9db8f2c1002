// What a player can read and press, measured on the page.

export interface Demands {
  /** the elements that are looked at, each for itself */
  screens: string
  /** px on the screen */
  leastText: number
  /** what may be smaller: drawings and the like */
  exempt: string
  /** what must be seen whole without scrolling */
  inSight: string
  /** what scrolls, and what shows that it does */
  scrolling: string
  scrollSign?: string
  /** what must be understood at a glance is larger */
  atOnce?: { parts: string; leastText: number }
  /** px that a finger needs of whatever can be pressed */
  leastPress?: number
}

/** Runs in the page, and sees nothing of this file. @returns the faults, in words */
export function illegible(
  _: unknown,
  { screens, leastText, exempt, inSight, scrolling, scrollSign, atOnce, leastPress }: Demands,
): string[] {
  const faults = new Set<string>()
  const AMOUNT = /[+\-×]?¥?\d+(\.\d+)?( ?(km|公里|分钟|米|%))?/g
  const shown = (element: Element) => element.checkVisibility({ visibilityProperty: true })
  const boxOf = (element: Element) => element.getBoundingClientRect()
  const rectsOf = (from: Node, start: number, to: Node, end: number) => {
    const range = new Range()
    range.setStart(from, start)
    range.setEnd(to, end)
    return [...range.getClientRects()].filter(rect => rect.width > 0)
  }

  for (const screen of document.querySelectorAll<HTMLElement>(screens)) {
    screen.scrollIntoView({ block: 'center', inline: 'center' })
    const name = screen.closest('figure')?.querySelector('figcaption')?.textContent ?? screen.id
    const fault = (what: string, text: string | null) => faults.add(`${name}: ${what}: ${text?.slice(0, 24)}`)
    const all = (selector: string) => [...screen.querySelectorAll<HTMLElement>(selector)].filter(shown)

    const texts: Text[] = []
    const walker = document.createTreeWalker(screen, NodeFilter.SHOW_TEXT)
    while (walker.nextNode()) {
      const parent = walker.currentNode.parentElement!
      if (shown(parent) && !parent.closest(exempt)) texts.push(walker.currentNode as Text)
    }

    for (const text of texts.filter(({ data }) => data.trim())) {
      const parent = text.parentElement!
      // A line of a chat that still flies in.
      if (parent.getAnimations().length) continue
      let size = Number.parseFloat(getComputedStyle(parent).fontSize)
      let shortened = false
      let clamped = false
      const rects = rectsOf(text, 0, text, text.length)
      for (let outer: HTMLElement | null = parent; outer; outer = outer.parentElement) {
        const style = getComputedStyle(outer)
        const { c, d } = new DOMMatrix(style.transform)
        size *= Math.hypot(c, d)
        clamped ||= style.webkitLineClamp !== 'none'
        shortened ||= style.textOverflow === 'ellipsis' || clamped
        const clips = style.overflowX !== 'visible' || outer.matches('button')
        if (!clips || style.display === 'contents' || !screen.contains(outer)) continue
        const box = boxOf(outer)
        // The box of a line is taller than its letters.
        const above = (rect: DOMRect) => Math.max(box.top - rect.top, rect.bottom - box.bottom) > 0.25 * rect.height
        const beside = (rect: DOMRect) => Math.max(box.left - rect.left, rect.right - box.right) > 0.6
        if ((!shortened && rects.some(beside)) || (!clamped && !parent.closest(scrolling) && rects.some(above)))
          fault('cut', text.data)
      }
      const least = atOnce && parent.closest(atOnce.parts) ? atOnce.leastText : leastText
      if (size < least) fault(`${size.toFixed(1)} px`, text.data)
    }

    // An amount may be written in several pieces.
    const lineOf = (text: Text) => {
      let element = text.parentElement!
      while (getComputedStyle(element).display === 'inline') element = element.parentElement!
      return element
    }
    for (const line of new Set(texts.map(lineOf))) {
      const letters = texts
        .filter(text => lineOf(text) === line)
        .flatMap(text => text.data.split('').map((letter, at) => ({ text, letter, at })))
      for (const { 0: amount, index } of letters
        .map(({ letter }) => letter)
        .join('')
        .matchAll(AMOUNT)) {
        const [first, last] = [letters[index], letters[index + amount.length - 1]].map(
          ({ text, at }) => rectsOf(text, at, text, at + 1)[0],
        )
        if (first && last && last.left < first.left && !line.querySelector('br')) fault('parted', amount)
      }
    }

    for (const element of all(inSight)) {
      const { left, right, top, height } = boxOf(element)
      const points = [0.2, 0.5, 0.8].map(share => document.elementFromPoint((left + right) / 2, top + share * height))
      if (!points.every(hit => element.contains(hit))) fault('out of sight', element.textContent || element.className)
    }

    const scrolls = all(scrolling).some(
      part => getComputedStyle(part).overflowY === 'hidden' && part.scrollHeight > part.clientHeight + 2,
    )
    if (scrollSign && scrolls && all(scrollSign).length === 0) fault('scrolls unseen', '')

    const pressed = (x: number, y: number) => document.elementFromPoint(x, y)?.closest('button')
    for (const button of leastPress ? all('button') : []) {
      const { left, right, top, bottom } = boxOf(button)
      // Who wants to press what is scrolled in by half scrolls on.
      const part = button.closest(scrolling)
      if (part && bottom > boxOf(part).bottom) continue
      const [x, y] = [(left + right) / 2, (top + bottom) / 2]
      let [from, to] = [y, y]
      while (pressed(x, from) === button) from--
      while (pressed(x, to) === button) to++
      if (to > y && to - from < leastPress!) fault(`${to - from} px high`, button.textContent || button.ariaLabel)
    }
    for (const button of all('button + button')) {
      const [a, b] = [boxOf(button.previousElementSibling!), boxOf(button)]
      const [x, y] =
        b.left >= a.right - 1
          ? [(a.right + b.left) / 2, b.top + b.height / 2]
          : [b.left + b.width / 2, (a.bottom + b.top) / 2]
      const inReach = pressed(b.left + b.width / 2, b.top + b.height / 2) === button && a.width > 0
      if (inReach && !pressed(x, y)) fault('no touch before', button.textContent)
    }
  }
  return [...faults]
}
