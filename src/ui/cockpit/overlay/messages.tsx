// The column of notices, with the speech bubble on top of it.
import { render } from 'preact'
import type { Tone } from '../../../sim/events'
import type { ListenerScope } from '../../kit/listeners'
import type { Timers } from '../timers'
import { Messages, type Speech, type Toast } from './feedback'

/** ms */
const SPEECH = 3400
const [FADES, GOES] = [2200, 2700]
/** ms after a press in a sheet in which a hint is its answer: a purchase waits for its save */
const ANSWER = 800
const SHEETS = '.screen, .hs, [role="dialog"], #energy-sheet, #energy-rescue'

export function messageColumn(host: HTMLElement, timers: Timers, { listen }: ListenerScope) {
  let toasts: Toast[] = []
  let speech: Speech | null = null
  let chat: Speech | null = null
  let small = false
  let lastId = 0
  let stopSpeech = () => {}

  let pressedAt = Number.NEGATIVE_INFINITY

  const notePress = ({ target }: Event): void => {
    if (target instanceof Element && target.closest(SHEETS)) pressedAt = performance.now()
  }
  for (const press of ['pointerdown', 'click'] as const) listen(window, press, notePress, true)

  /** Long texts must not push the column over the buttons above it: then the oldest hint goes early. */
  function draw(): void {
    // A page over the drive has more room than the column beside the wheel, and its rows begin there.
    const hasPage = toasts.some(({ answer }) => answer) && !!document.querySelector('.screen:not(.hidden)')
    host.classList.toggle('over-page', hasPage)
    render(<Messages speech={speech ?? chat} small={small} toasts={toasts} />, host)
    if (toasts.length < 2) return
    const limit = Number.parseFloat(getComputedStyle(host).getPropertyValue('--limit'))
    if (host.offsetTop < limit) remove(toasts[0].id)
  }
  draw()

  function remove(id: number): void {
    toasts = toasts.filter(toast => toast.id !== id)
    draw()
  }

  return {
    /** @param most notices that there is room for */
    toast(text: string, tone?: Tone, most = 3): void {
      const id = ++lastId
      const answer = performance.now() - pressedAt < ANSWER
      toasts = [...toasts.slice(Math.max(0, toasts.length - (most || 3) + 1)), { id, text, tone, answer, out: false }]
      draw()
      timers.after(FADES, () => {
        toasts = toasts.map(toast => (toast.id === id ? { ...toast, out: true } : toast))
        draw()
      })
      timers.after(GOES, () => remove(id))
    },

    withdrawToast(text: string): void {
      toasts = toasts.filter(toast => toast.text !== text)
      draw()
    },

    say(text: string, who?: string, tone?: string): void {
      stopSpeech()
      speech = { text, who, tone }
      draw()
      stopSpeech = timers.after(SPEECH, () => {
        speech = null
        draw()
      })
    },

    /** The line that stands while nobody speaks. */
    passengerChat(message: { id: string; text: string } | null): void {
      const text = message?.text.replace(/^乘客：/, '')
      if (chat?.id === message?.id && chat?.text === text) return
      chat = message && { id: message.id, text: text!, who: '乘客' }
      draw()
    },

    chatBubbleSize(size: string): void {
      if (small === (size === 'small')) return
      small = !small
      draw()
    },

    clearToasts(): void {
      stopSpeech()
      toasts = []
      speech = chat = null
      draw()
    },
  }
}
