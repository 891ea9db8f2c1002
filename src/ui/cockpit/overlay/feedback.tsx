// What comes and goes over the driving screen.
import './feedback.css'
import type { CSSProperties } from 'preact'
import type { Tone } from '../../../sim/events'
import { Phrase } from '../../kit/phrase'
import { StaticArt } from '../../kit/static-art'

export interface Speech {
  id?: string
  text: string
  who?: string
  tone?: string
}

/** What a passenger or companion says. */
const ConversationBubble = ({ message, small }: { message: Speech | null; small?: boolean }) => (
  <div
    id="say"
    class={`conversation-bubble${message ? '' : ' hidden'}${small ? ' say-small' : ''}${message?.tone === 'sickness' ? ' say-sickness' : ''}`}
    data-chat-id={message?.id}
    role="status"
  >
    {message?.who && <b>{message.who}</b>}
    <Phrase>{message?.text}</Phrase>
  </div>
)

export interface Toast {
  id: number
  text: string
  tone?: Tone
  /** It answers a press in a sheet, and lies above that. */
  answer: boolean
  /** It fades. */
  out: boolean
}

interface MessagesProps {
  speech: Speech | null
  small: boolean
  toasts: readonly Toast[]
}

export const Messages = ({ speech, small, toasts }: MessagesProps) => (
  <>
    <ConversationBubble message={speech} small={small} />
    {toasts.map(({ id, text, tone, answer, out }) => (
      <div key={id} class={`tst ${tone ?? ''}${answer ? ' answer' : ''}${out ? ' out' : ''}`}>
        <Phrase>{text}</Phrase>
      </div>
    ))}
  </>
)

export const Banner = ({ text }: { text: string }) => (
  <>
    <b>Velmora</b>
    <span id="kingban-s">{text}</span>
  </>
)

/** A charm on its cord; `art` is a picture of the game's own. */
export const Charm = ({ art }: { art: string }) => (
  <>
    <i class="cord" />
    <div class="chs">
      <StaticArt markup={art} />
    </div>
  </>
)

export interface Coin {
  id: number
  x: number
  y: number
  /** Flies with the top mode's burst, and ends with its effects. */
  king: boolean
  /** Where it flies to, once it has started. */
  flight?: string
}

export const Coins = ({ coins }: { coins: readonly Coin[] }) => (
  <>
    {coins.map(({ id, x, y, flight }) => (
      <i key={id} class="coin" style={{ left: `${x}px`, top: `${y}px`, transform: flight, opacity: flight && 0.2 }} />
    ))}
  </>
)

export interface Keepsake {
  id: string
  style: CSSProperties
  art: string
}

export const Keepsakes = ({ items }: { items: readonly Keepsake[] }) => (
  <>
    {items.map(({ id, style, art }) => (
      <div key={id} class="kp" data-k={id} style={style}>
        <StaticArt markup={art} />
      </div>
    ))}
  </>
)
