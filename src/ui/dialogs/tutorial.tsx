/*
 * Draws a snapshot's notes as a numbered list above one button with the action 'ok', and hands
 * this view to the shared modal mount together with the caller's action handler.
 */
import '../kit/card.css'
import './tutorial.css'
import type { Act } from '../kit/actions'
import { Button } from '../kit/button'
import { createModalMount } from '../kit/mount'

export interface TutorialSnapshot {
  /**
   * A label is the key of its list item and a strong text the key within it, so neither may repeat
   * there.
   */
  items: readonly { label: string; parts: readonly { text: string; strong?: boolean }[] }[]
  actions: readonly 'ok'[]
}

/** The rules of the road, once before the first drive. */
export const Tutorial = ({ snapshot, onAction }: { snapshot: TutorialSnapshot; onAction: Act }) => (
  <div class="tutorial">
    <h1>上岗须知</h1>
    <ol class="card">
      {snapshot.items.map(({ label, parts }) => (
        <li key={label}>
          <p>
            <b>{label}</b>
            {parts.map(({ text, strong }) => (strong ? <b key={text}>{text}</b> : text))}
          </p>
        </li>
      ))}
    </ol>
    <Button class="primary" action="ok" onAction={onAction}>
      知道了，出车！
    </Button>
  </div>
)

export const mountTutorial = (host: HTMLElement, onAction: (action: string) => void) =>
  createModalMount(host, Tutorial, onAction)
