// Keeps the keyboard inside an open dialog and gives the focus back when it goes.
import type { RefObject } from 'preact'
import { useLayoutEffect, useRef } from 'preact/hooks'

const FOCUSABLE =
  'button, a[href], input, select, textarea, summary, [tabindex], [contenteditable]:not([contenteditable="false"])'

const isShown = (element: Element) => element.getClientRects().length > 0
const canFocus = (element: HTMLElement) => !element.matches(':disabled') && isShown(element)

function focusable(panel: HTMLElement): HTMLElement[] {
  return [...panel.querySelectorAll<HTMLElement>(FOCUSABLE)].filter(it => it.tabIndex >= 0 && canFocus(it))
}

/** Where Tab must be sent by hand; nothing when the browser's own way stays inside. */
function tabTarget(panel: HTMLElement, back: boolean): HTMLElement | undefined {
  const all = focusable(panel)
  const at = all.indexOf(document.activeElement as HTMLElement)
  if (at >= 0 && at !== (back ? 0 : all.length - 1)) return undefined
  return (back ? all.at(-1) : all[0]) ?? panel
}

const onPage = (element: EventTarget | null) =>
  !element || element === document.body || element === document.documentElement || element === document

interface DialogFocus {
  /** Off: the panel is no dialog. */
  active: boolean
  /** Escape was pressed. */
  onEscape(): void
  /** Off: there is nothing to close, and Escape is the page's own. */
  escapes?: boolean
  /** Another screen lies over the dialog, and takes its keys. */
  covered?(): boolean
  /** Selector inside the panel; waits while its element is disabled. */
  initialFocus?: string
  /** A redraw that takes the focused button away, or disables it, gives the focus as at first. */
  regains?: boolean
  /** Selector in the page for the time after; else the focus goes back to where it was. */
  returnFocus?: string
}

/** Escape is consumed, and reports once for each press. */
export function useDialogFocus(panel: RefObject<HTMLElement | null>, options: DialogFocus): void {
  const latest = useRef(options)
  latest.current = options
  /** The element for the first focus was disabled when the dialog opened. */
  const waiting = useRef(false)
  const { active } = options

  const wanted = () => {
    const { initialFocus } = latest.current
    return initialFocus ? panel.current?.querySelector<HTMLElement>(initialFocus) : null
  }

  useLayoutEffect(() => {
    const root = panel.current
    if (!active || !root) return
    const before = document.activeElement

    const within = (element: EventTarget | null) => onPage(element) || root.contains(element as Node)
    const onKey = (event: KeyboardEvent) => {
      const key = event.key
      if (!isShown(root) || !within(document.activeElement) || !within(event.target)) return
      const { covered, escapes = true } = latest.current
      if (covered?.() || (key === 'Escape' && !escapes)) return
      const target = key === 'Tab' ? tabTarget(root, event.shiftKey) : undefined
      if (key !== 'Escape' && !target) return
      event.preventDefault()
      event.stopImmediatePropagation()
      if (target) target.focus()
      else if (!event.repeat) latest.current.onEscape()
    }
    document.addEventListener('keydown', onKey, true)

    const open = () => {
      if (!root.isConnected || !isShown(root)) return
      const first = wanted()
      waiting.current = !!first?.matches(':disabled')
      const target = waiting.current ? root : first && isShown(first) ? first : (focusable(root)[0] ?? root)
      target.focus({ preventScroll: true })
    }
    // The owner may show the host right after it filled it; a key can't come in between.
    if (isShown(root)) open()
    else queueMicrotask(open)

    return () => {
      document.removeEventListener('keydown', onKey, true)
      // The panel is still in the page at this moment, and a new drawing of it may take the focus.
      queueMicrotask(() => {
        const { returnFocus } = latest.current
        const target = returnFocus ? document.querySelector(returnFocus) : before
        if (onPage(document.activeElement) && target instanceof HTMLElement && canFocus(target)) {
          target.focus({ preventScroll: true })
        }
      })
    }
  }, [active, panel])

  useLayoutEffect(() => {
    const root = panel.current
    const focused = document.activeElement
    if (!active || !options.regains || !root || !isShown(root)) return
    if (!onPage(focused) && !(root.contains(focused) && focused?.matches(':disabled'))) return
    const first = wanted()
    ;(first && canFocus(first) ? first : (focusable(root)[0] ?? root)).focus({ preventScroll: true })
  })

  useLayoutEffect(() => {
    if (!waiting.current) return
    const focused = document.activeElement
    const target = wanted()
    if (focused !== panel.current && !onPage(focused)) waiting.current = false
    else if (target && canFocus(target)) {
      waiting.current = false
      target.focus({ preventScroll: true })
    }
  })
}
