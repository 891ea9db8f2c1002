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

/** Each size of the screen, with its page of all the cards and what is demanded of them there. */
export const CARDS = SCREENS.map(({ width, height, atOnce, ...least }, i) => ({
  size: `${width} × ${height}`,
  stage: `tools/stage.html?phone#${width}x${height}${i % 2 ? ',color' : ''}`,
  demands: {
    ...least,
    screens: '#phone',
    exempt: atOnce ? '.pm-lim, svg' : '.ps, .pm-lim, svg',
    inSight: atOnce ? SEEN : `${SEEN}, .po-from, .po .ptag`,
    ...(atOnce && { atOnce: { parts: AT_ONCE, leastText: atOnce } }),
    wholeRows: atOnce ? '*' : '.ph-part, .en-compare',
    scrolling: '#ph-card > :not(.ph-pinned), .verdict-feed',
    scrollSign: '.psb, .verdict',
  } satisfies Demands,
}))

/** @returns the faults, in words */
export async function faultsOf(
  browser: Pick<GamePage, 'open' | 'read' | 'until'>,
  { stage, demands }: (typeof CARDS)[number],
): Promise<string[]> {
  // Where a stage is shown already, only the end of the address would change.
  await browser.open('tools/stage.html')
  await browser.open(stage)
  await browser.until(() => 'ready' in document.body.dataset)
  return [...(await browser.read(illegible, demands)), ...(await browser.read(farDistances))]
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
