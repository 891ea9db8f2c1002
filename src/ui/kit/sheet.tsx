// The mount of full-screen sheets. A sheet is redrawn as a whole; its scroll places and open panels stay as they were.
import { type ComponentType, type FunctionComponent, h } from 'preact'
import type { Act, Snapshot } from './actions'
import type { PointY } from './gestures/drag-scroll'
import { createMount, type Mount, type MountOptions } from './mount'

export interface SheetOptions<S> extends MountOptions<S> {
  /** The pointer's height in app pixels, for drag scrolling. */
  pointY?: PointY
}

export interface SheetProps {
  onAction: Act
  pointY?: PointY
}

interface SheetRules<P, K extends keyof P> {
  /** The component's property that takes the snapshot. */
  snapshotProp?: K
  /** Inner elements whose scroll places survive a redraw; the host's own always does. */
  scrollSelectors?: readonly string[]
  /** More properties, read from what the host shows just before it is redrawn. */
  componentProps?(host: HTMLElement, snapshot: P[K]): Partial<P>
  /** Says which actions may pass now; the others are dropped without a word. */
  allowAction?(snapshot: P[K], action: string): boolean
  /** Keeps the component's own state and the focus while the sheet stays open. */
  preserveState?: boolean
}

export function createSheetMount<
  P extends { onAction: Act },
  K extends keyof P & string = Extract<'snapshot', keyof P>,
>(
  component: ComponentType<P>,
  rules: SheetRules<P, K> = {},
): (host: HTMLElement, options: SheetOptions<P[K]>) => Mount<P[K] & Snapshot, SheetOptions<P[K]>> {
  const { snapshotProp = 'snapshot', scrollSelectors = [], componentProps, allowAction, preserveState } = rules
  return createMount<P[K] & Snapshot, SheetOptions<P[K]>>({
    merge: true,
    keep: preserveState,
    scope: host => host.id || 'menu',
    ignores: allowAction && ((snapshot, action) => !allowAction(snapshot, action)),
    preserve(host) {
      const keepFocus = preserveState ? focusKeeper(host) : (redraw: () => void) => redraw()
      return redraw => keepScroll(host, scrollSelectors, () => keepFocus(() => keepOpenPanels(host, redraw)))
    },
    draw: (snapshot, { host, options, act }) =>
      h(component as FunctionComponent<Record<string, unknown>>, {
        [snapshotProp]: snapshot,
        ...componentProps?.(host, snapshot),
        ...(options.pointY && { pointY: options.pointY }),
        onAction: act,
      }),
  })
}

const assistPanels = (host: Element) => [...host.querySelectorAll<HTMLDetailsElement>('.vehicle-assist')]

/** The keys of the driver-assist panels that the player has open in the host. */
const openAssistPanels = (host: Element): (string | undefined)[] =>
  assistPanels(host).flatMap(panel => (panel.open ? [panel.dataset.assistKey] : []))

/** Redraws the host; panels that were open are open again, new ones start closed. */
export function keepOpenPanels(host: Element, redraw: () => void): void {
  const open = openAssistPanels(host)
  redraw()
  for (const panel of assistPanels(host)) panel.open = open.includes(panel.dataset.assistKey)
}

/** Redraws the host; it and the named elements in it stay scrolled as they were. */
export function keepScroll(host: Element, selectors: readonly string[], redraw: () => void): void {
  const scrolled = selectors.map(selector => host.querySelector(selector)?.scrollTop ?? 0)
  const own = host.scrollTop
  redraw()
  host.scrollTop = own
  selectors.forEach((selector, i) => {
    const element = host.querySelector(selector)
    if (element) element.scrollTop = scrolled[i]
  })
}

function focusKeeper(host: Element) {
  let focused: Element | null = null
  return (redraw: () => void): void => {
    const now = document.activeElement
    // Focus on the page itself means that the last redraw took the focused control away: it may come back.
    if (now && now !== document.body && now !== document.documentElement) focused = host.contains(now) ? now : null
    redraw()
    if (focused instanceof HTMLElement && host.contains(focused) && !focused.matches(':disabled')) focused.focus()
  }
}
