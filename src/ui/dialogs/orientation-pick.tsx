// The first question to a new player: how he holds the phone, and where he wants the wheel.

import { buildProfile } from '../../core/build-profile'
import { BRANDS } from '../home/models/brands'
import './orientation-pick.css'
import type { PickAction, PickSnapshot } from '../../shell/start/first-screen'
import type { Act } from '../kit/actions'
import { Button } from '../kit/button'
import { createModalMount } from '../kit/mount'
import { PhonePreview } from '../settings/phone-preview'

/**
 * One answer with its picture: land and left describe what the preview draws, on whether this
 * answer is the current one.
 */
interface Choice {
  action: PickAction
  label: string
  note?: string
  on: boolean
  land: boolean
  left: boolean
}

/**
 * A press only reports the action. The tick moves when the owner sends a snapshot with the new
 * choice.
 */
function Question({ title, choices, onAction }: { title: string; choices: Choice[]; onAction: Act }) {
  return (
    <section>
      <h2>{title}</h2>
      <div class="pick-choices">
        {choices.map(({ action, label, note, on, land, left }) => (
          <button
            type="button"
            key={action}
            class={on ? 'on' : ''}
            data-act={action}
            aria-pressed={on}
            onClick={event => onAction(action, event)}
          >
            <i>✓</i>
            <PhonePreview land={land} left={left} />
            <b>{label}</b>
            {note && <small>{note}</small>}
          </button>
        ))}
      </div>
    </section>
  )
}

/**
 * Without orient only the side of the wheel is asked. The title then calls it a new feature,
 * except where only portrait exists, as there the first question is missing for another reason.
 */
export function OrientationPick({ snapshot, onAction }: { snapshot: PickSnapshot; onAction: Act }) {
  const { orient, land, left, portraitOnly } = snapshot
  // Each preview joins its own answer with the current one to the other question: with the wheel
  // on the left, both ways to hold the phone show it on the left.
  const hold: Choice[] = [
    { action: 'land', label: '横屏', note: '推荐 · 视野更宽', on: land, land: true, left },
    { action: 'port', label: '竖屏', note: '单手也能开', on: !land, land: false, left },
  ]
  // The mirror case: the side is fixed by each answer, and the way to hold the phone comes from
  // the snapshot.
  const side: Choice[] = [
    { action: 'wl', label: '左舵车', note: '推荐', on: left, land, left: true },
    { action: 'wr', label: '右舵车', on: !left, land, left: false },
  ]
  return (
    <div class={`first-pick ${orient ? 'two' : ''}`}>
      <header class="on-street">
        <h1>
          {BRANDS.taxi.title} <em>{buildProfile.edition ?? BRANDS.taxi.edition}</em>
        </h1>
        <p>{BRANDS.taxi.kind}</p>
      </header>
      <div class="pick-questions">
        {orient && <Question title="你想怎么拿手机开车？" choices={hold} onAction={onAction} />}
        <Question
          title={orient || portraitOnly ? '方向盘放哪边？' : '新功能：方向盘可以放左边了'}
          choices={side}
          onAction={onAction}
        />
      </div>
      <footer>
        <Button class="primary" action="go" onAction={onAction}>
          就这样，出发
        </Button>
        <p>
          {portraitOnly ? '竖屏游玩，方向盘位置可在设置里调整' : '以后在车库底部和开车时左上角的「设置」里都能随时切换'}
        </p>
      </footer>
    </div>
  )
}

/**
 * The choices and the start button report through the same onAction, so the caller tells them
 * apart by the string.
 */
export const mountOrientationPick = (host: HTMLElement, onAction: (action: string) => void) =>
  createModalMount(host, OrientationPick, onAction)
