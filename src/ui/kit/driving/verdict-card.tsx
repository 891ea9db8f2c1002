/*
 * Shows an accident dispute as a chat dialog and ends it with the verdict. The playback keeps the
 * time and hands over whole scenes, which become state; a render takes from the card only what the
 * scene has reached, such as the first few events. The feed hook then scrolls to what is new,
 * unless the player is reading. A press on the dialog jumps to the end, while the button reports
 * that the player is finished. Texts come from the card, and moving values such as the bar and the
 * money come from the scene.
 */
import '../button.css'
import './verdict-card.css'
import { useLayoutEffect, useRef, useState } from 'preact/hooks'
import type { VerdictCard } from '../../../sim/accident/card'
import type { Act } from '../actions'
import { Dots } from '../dots'
import { Phrase } from '../phrase'
import { useVerdictFeed } from './verdict-feed'
import { playVerdict, VERDICT_START, type VerdictPlayback } from './verdict-playback'

interface AccidentVerdictProps {
  v: VerdictCard
  /** The scale at which the phone is drawn; the button stays large enough for a finger. */
  scale?: number
  /** The action id marked on the button. */
  okAct?: string
  /**
   * Gets two kinds of call: `verdict-sfx:` plus a sound name, without a payload, and `verdict-ok`
   * with the press event.
   */
  onAction: Act
}

/** The dispute after an accident, played as a chat, with its verdict. */
export function AccidentVerdict({ v, scale = 1, okAct, onAction }: AccidentVerdictProps) {
  const [scene, setScene] = useState(VERDICT_START)
  const playback = useRef<VerdictPlayback>(null)
  // The playback is started once and outlives many renders. Its sound callback reads this ref, so
  // it reaches the handler of the latest render and not the one from the first.
  const act = useRef(onAction)
  act.current = onAction

  // One accident is one card; its host makes a new one for the next.
  useLayoutEffect(() => {
    // The effect has no dependencies, so a changed `v` doesn't restart the scene. When `v.sound`
    // is false the cues are dropped here, and the timing stays the same.
    const playing = playVerdict(v, setScene, sound => v.sound && act.current(`verdict-sfx:${sound}`))
    playback.current = playing
    // The opening timer is already set when `playVerdict` returns, so this skip cancels it before
    // any line is played and shows the end state.
    if (matchMedia('(prefers-reduced-motion: reduce)').matches) playing.skip()
    // Clears the pending timer at unmount. The wait behind it then never resolves, so no later
    // step calls `setScene`.
    return playing.stop
  }, [])

  const feed = useVerdictFeed(scene)
  const { lines, typing, status, done, tug } = scene
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: a press only hurries the scene; the button is for the keyboard
    <div
      class={`verdict ${scene.result} ${done ? 'over' : ''}`}
      role="dialog"
      aria-label="事故定责"
      onClick={() => playback.current?.skip()}
    >
      <header>
        <svg viewBox="0 0 32 32" aria-hidden="true">
          <path class="shield" d="M16 2.5 27 6.5V15c0 7-4.5 12-11 14.5C9.5 27 5 22 5 15V6.5z" />
          <path class="scales" d="M16 9v13M11.5 22h9M9 11.5h14M9 11.5 6.5 17h5zM23 11.5 20.5 17h5z" />
        </svg>
        <p>
          <b>事故定责</b>
          <small>
            <Phrase>{v.sub}</Phrase>
          </small>
        </p>
        {!done && (
          <span class="gathering">
            取证中
            <Dots />
          </span>
        )}
      </header>
      <div class="verdict-feed" {...feed}>
        <p class="verdict-names">
          <span>{v.who}</span>
          <span>你</span>
        </p>
        <ol aria-live="polite">
          {v.events.slice(0, lines).map(({ side, text, key, hold: kept }) => (
            <li key={text} class={`${side} ${key ? 'key' : ''} ${done && !kept ? 'faded' : ''}`}>
              {text}
            </li>
          ))}
        </ol>
        {typing && (
          <p class={`typing ${typing}`} role="status" aria-label="正在输入">
            <Dots />
          </p>
        )}
        <p class="verdict-status">{status}</p>
        <div class="tug" role="img" aria-label={`占理：对方 ${Math.round(tug)}%`}>
          <i style={{ width: `${tug}%` }} />
        </div>
        <p class="verdict-sides">
          <span>对方占理</span>
          <span>你占理</span>
        </p>
        {done && <Ending v={v} money={scene.money} />}
        {scene.coins.map(({ side, rise, fall, delay }) => (
          <i
            class="coin"
            key={delay}
            style={{ '--x': `${side}px`, '--up': `${-rise}px`, '--down': `${fall}px`, animationDelay: `${delay}ms` }}
          />
        ))}
      </div>
      <button
        type="button"
        class="btn primary"
        style={{ '--finger': `${Math.max(30, 44 / scale)}px` }}
        data-act={okAct || undefined}
        onClick={event => {
          // Without this the press would also reach the dialog's own click handler and skip the
          // scene.
          event.stopPropagation()
          onAction('verdict-ok', event)
        }}
      >
        知道了
      </button>
    </div>
  )
}

/**
 * Drawn only once the scene is done. The amount comes in as `money` because it rolls through
 * random numbers before it settles: a `minor` of 235 ends as 23.5 between the card's `before` and
 * `after`.
 */
const Ending = ({ v, money }: { v: VerdictCard; money: string }) => (
  <div class="verdict-end">
    <p class="seal">
      {v.seal.map(word => (
        <span key={word}>{word}</span>
      ))}
    </p>
    {v.amount && (
      <p class={`verdict-money ${v.amount.tone}`}>
        <Phrase>
          {v.amount.before}
          {money}
          {v.amount.after}
        </Phrase>
      </p>
    )}
    {v.lines.map(([text, tone]) => (
      <p class={tone} key={text}>
        <Phrase>{text}</Phrase>
      </p>
    ))}
  </div>
)
