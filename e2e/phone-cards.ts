// What is asked of every card of the phone, in whatever browser.
import { type Demands, illegible } from './legible'
import type { GamePage } from './page'

/** Sizes of the screen; and in px the smallest text, what is read at a glance, and what a finger needs. */
const SCREENS = [
  { width: 844, height: 390, leastText: 8, atOnce: 11, leastPress: 32 },
  { width: 740, height: 360, leastText: 7.7, atOnce: 9.7, leastPress: 30 },
  { width: 667, height: 375, leastText: 8, atOnce: 10, leastPress: 32 },
  { width: 390, height: 844, leastText: 9 },
  { width: 360, height: 640, leastText: 9 },
  { width: 1440, height: 900, leastText: 14 },
]

/** What the moment can't do without: each is pressed in its middle. */
const NEEDED = '.seal, .tk-ok, .pq-a button, #ph-card:not([inert]) :is(.phone-primary-action, .ph-pinned button)'

const SEEN = `.po-to, .po-money b, .po-skip, .pb-sum, .pb-net, .pq-q, .pq-t, .pp-net, ${NEEDED}`

/** What a driver must understand at a glance, from the phone beside the wheel. */
const AT_ONCE = [
  '.pc-listen > b, .pc-halt, .en-station > b, .en-card header > b, .en-compare b',
  '.po-money b, .po-ring b, .po-dist b, .po-to, .po-skip, .slide-knob + span, .psl > span',
  '.pn-distance, .pn-tx > p:first-child, .wrong .pn-tip, .ph-ui-asked .pn-then b',
  '.pc-order > .place, .pc-still .pc-big, .pk-tail, .pt-meter b, .pk-warn',
  '.pq-q:not(.long), .pq-a button:not(.long), .pb-net b, .pp-net',
  '.bp-stops li:first-child b, .fp-distance, .fp-sway, .pc-road b, .pc-eta b, .pc-nav-go, .seal, .tk-ok',
].join(', ')

/**
 * What a small phone leaves out or shows in other words, and, beside the wheel, what only names a card, or is said by the
 * strip above.
 */
const NARROW = '.pb-plain, .pb-h span, .pc-tasks, .pc-score, .pt-way, .po-fare, .pp-grow'
const MINI = `${NARROW}, .po-far, .po-kind, .pb-h b, .pc-head > b, .en-near header > b, .bd-name i, .po-mins, .bus-phone-card [role="status"], .bd-feedback`

/** Each size of the screen, with its page of all the cards and what is demanded of them there. */
export const CARDS = SCREENS.map(({ width, height, atOnce, ...least }, i) => ({
  leftOut: atOnce ? MINI : width < 370 ? `${NARROW}, .po-all` : '.po-far',
  size: `${width} × ${height}`,
  stage: `tools/stage.html?phone#${width}x${height}${i % 2 ? ',color' : ''}`,
  demands: {
    ...least,
    screens: '#phone',
    exempt: atOnce ? '.pm-lim, svg' : '.ps, .pm-lim, svg',
    inSight: atOnce ? SEEN : `${SEEN}, .po .ptag${width < 370 ? '' : ', .po-from'}`,
    ...(atOnce && { atOnce: { parts: AT_ONCE, leastText: atOnce } }),
    scrolling: '#ph-card > :not(.ph-pinned), .verdict-feed',
    scrollSign: '.psb, .verdict',
  } satisfies Demands,
}))

/** @returns the faults, in words */
export async function faultsOf(
  browser: Pick<GamePage, 'open' | 'read' | 'until'>,
  { stage, demands, leftOut }: (typeof CARDS)[number],
): Promise<string[]> {
  // Where a stage is shown already, only the end of the address would change.
  await browser.open('tools/stage.html')
  await browser.open(stage)
  await browser.until(() => 'ready' in document.body.dataset)
  const faults = [browser.read(illegible, demands), browser.read(unread, leftOut), browser.read(farDistances)]
  return (await Promise.all(faults)).flat()
}

/** The words of a card that no scroll shows whole, and those that a button lies on. Runs in the page. */
function unread(_: unknown, leftOut: string): string[] {
  const faults = new Set<string>()
  for (const card of document.querySelectorAll<HTMLElement>('#ph-card:not([inert])')) {
    const phone = card.closest('#phone')!
    if (phone.querySelector('.verdict, .pnt:not(.hidden)')) continue
    phone.scrollIntoView({ block: 'center' })
    const name = phone.closest('figure')!.querySelector('figcaption')!.textContent
    const texts: Text[] = []
    for (const part of phone.querySelectorAll('#ph-card, #ph-foot')) {
      const walker = document.createTreeWalker(part, NodeFilter.SHOW_TEXT)
      while (walker.nextNode()) {
        const text = walker.currentNode as Text
        if (text.data.trim() && !text.parentElement!.closest(leftOut)) texts.push(text)
      }
    }
    /** What is seen of a line: an edge that cuts less than its letters counts for none. */
    const seenOf = (text: Text, { left, right, top, bottom, height }: DOMRect) => {
      let [from, to] = [top, bottom]
      for (let outer = text.parentElement!; outer !== phone; outer = outer.parentElement!) {
        const { overflowY, display } = getComputedStyle(outer)
        if (overflowY === 'visible' || display === 'contents') continue
        const box = outer.getBoundingClientRect()
        if (box.left > left + 1 || box.right < right - 1) return null
        from = Math.max(from, box.top)
        to = Math.min(to, box.bottom)
      }
      return to - from > 0.3 * height ? { y: (from + to) / 2, isWhole: to - from > 0.75 * height } : null
    }

    /** the lines of each text that some scroll shows; a text may stand in two places, for two kinds of phone */
    const seen = new Map<string, Set<number>>()
    const look = () => {
      for (const text of texts) {
        const range = new Range()
        range.selectNode(text)
        const lines = [...range.getClientRects()].filter(({ width }) => width > 0)
        const known = seen.get(text.data) ?? new Set(lines.keys())
        if (lines.length) seen.set(text.data, known)
        lines.forEach((line, i) => {
          const part = seenOf(text, line)
          if (!part) return
          const over = document.elementFromPoint((line.left + line.right) / 2, part.y)?.closest('button, .ph-pinned')
          const { top = 0, bottom = 0 } = over?.getBoundingClientRect() ?? {}
          // A button reaches further than it shows.
          if (part.y > top && part.y < bottom && !over!.contains(text)) faults.add(`${name}: covered: ${text.data}`)
          else if (part.isWhole) known.delete(i)
        })
      }
    }
    const rows = card.querySelector('.ph-part')
    const part = rows?.clientHeight ? rows : card.firstElementChild!
    const { scrollTop } = part
    for (let top = 0, end = part.scrollHeight - part.clientHeight; top < end + 12; top += 12) {
      part.scrollTop = top
      look()
    }
    part.scrollTop = scrollTop
    for (const { data } of texts) if (seen.get(data)?.size !== 0) faults.add(`${name}: never seen: ${data}`)
  }
  return [...faults]
}

/** The strips whose distance has slipped into the line below the arrow. */
function farDistances(): string[] {
  const strips = [...document.querySelectorAll('#phone .pn')].filter(strip => strip.querySelector('.pn-distance'))
  const boxOf = (strip: Element, part: string) => strip.querySelector(part)!.getBoundingClientRect()
  const isBelow = (strip: Element) => {
    const { top, height } = boxOf(strip, '.pn-ar')
    return boxOf(strip, '.pn-distance').top > top + height / 2
  }
  return strips.filter(isBelow).map(({ textContent }) => `far below its arrow: ${textContent}`)
}
