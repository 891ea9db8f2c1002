// The one yes-or-no question of the game. While it is open, keys, focus and touches belong to it alone.
import '../button.css'
import './confirm.css'
import { render } from 'preact'
import { listenerScope } from '../listeners'
import { ModalFrame } from './modal-frame'

const POINTING = [
  'pointerdown',
  'pointerup',
  'mousedown',
  'mouseup',
  'touchstart',
  'touchend',
  'click',
  'wheel',
] as const

export function ConfirmDialog({ message, onAnswer }: { message: string; onAnswer(yes: boolean): void }) {
  return (
    <ModalFrame
      class="game-confirm"
      title="请确认"
      titleId="game-confirm-title"
      role="alertdialog"
      descriptionId="game-confirm-message"
      closeDisabled
      actions={
        <div class="confirm-actions">
          <button type="button" class="btn" data-confirm="cancel" onClick={() => onAnswer(false)}>
            取消
          </button>
          <button type="button" class="btn primary" data-confirm="accept" onClick={() => onAnswer(true)}>
            确定
          </button>
        </div>
      }
    >
      <p id="game-confirm-message">{message}</p>
    </ModalFrame>
  )
}

/** Ends the open question with an answer; absent while there is none. */
let finish: ((yes: boolean) => void) | undefined

function hostIn(app: HTMLElement): HTMLElement {
  const known = document.getElementById('game-confirm-root')
  if (known) return known
  const host = document.createElement('div')
  host.id = 'game-confirm-root'
  return app.appendChild(host)
}

/** Takes an element out of reach; the result gives it back as it was. */
function shut(element: Element): () => void {
  const [inert, hidden] = [element.hasAttribute('inert'), element.getAttribute('aria-hidden')]
  element.toggleAttribute('inert', true)
  element.setAttribute('aria-hidden', 'true')
  return () => {
    element.toggleAttribute('inert', inert)
    if (hidden === null) element.removeAttribute('aria-hidden')
    else element.setAttribute('aria-hidden', hidden)
  }
}

function ask(app: HTMLElement, message: string, resolve: (yes: boolean) => void): void {
  const host = hostIn(app)
  const focused = document.activeElement
  const siblings = [...app.children].filter(child => child !== host)
  const page = listenerScope()
  let reopen: (() => void)[] = []

  const close = (yes: boolean) => {
    if (finish !== close) return
    finish = undefined
    page.dispose()
    render(null, host)
    for (const open of reopen) open()
    if (focused instanceof HTMLElement && focused.isConnected) focused.focus({ preventScroll: true })
    resolve(yes)
  }
  finish = close

  const button = (name: string) => host.querySelector<HTMLElement>(`[data-confirm=${name}]`)
  const focus = (name: string) => button(name)?.focus({ preventScroll: true })
  const accepting = () => document.activeElement === button('accept')

  const own = (event: Event) => {
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  page.listen(window, 'keyup', own, true)
  page.listen(
    window,
    'keydown',
    event => {
      own(event)
      if (event.repeat || event.isComposing) return
      if (event.key === 'Escape') close(false)
      else if (event.key === 'Tab') focus(document.activeElement === button('cancel') ? 'accept' : 'cancel')
      else if (event.key === 'Enter' || event.key === ' ') close(accepting())
    },
    true,
  )
  const outside = (event: Event) => !host.contains(event.target as Node)
  page.listen(document, 'focusin', event => outside(event) && focus('cancel'), true)
  for (const type of POINTING) {
    page.listen(window, type, event => outside(event) && own(event), { capture: true, passive: false })
    page.listen(host, type, event => event.stopPropagation())
  }
  page.listen(window, 'pagehide', () => close(false))
  page.listen(document, 'visibilitychange', () => document.hidden && close(false))

  render(<ConfirmDialog message={message} onAnswer={close} />, host)
  focus('cancel')
  // Only now: an inert element would have lost the focus to the page before the button had it.
  reopen = siblings.map(shut)
}

/** Asks the player; leaving the page is a no, and so is a second question while one is open. */
export const confirm = Object.assign(
  (message: unknown): Promise<boolean> => {
    const app = document.getElementById('app')
    if (finish || !app) return Promise.resolve(false)
    return new Promise(resolve => ask(app, String(message), resolve))
  },
  { isOpen: (): boolean => finish !== undefined },
)
