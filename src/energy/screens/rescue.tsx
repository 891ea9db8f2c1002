// Whoever has run dry stands here until help comes, or the shift ends.
import './rescue.css'
import { useLayoutEffect, useRef, useState } from 'preact/hooks'
import type { Act } from '../../ui/kit/actions'
import { Button } from '../../ui/kit/button'
import { EnergyKindIcon } from '../../ui/kit/energy/energy-icon'
import { useDialogFocus } from '../../ui/kit/modals/dialog-focus'
import { Phrase } from '../../ui/kit/phrase'
import { ProgressBar } from '../../ui/kit/progress-bar'
import { firstButton } from './focus'
import type { EnergyRescueModel } from './models/rescue'

export interface EnergyRescueProps {
  model: EnergyRescueModel
  onAction: Act
}

/**
 * A function rather than a value, handed over as `covered`, so the pause screen can be looked up
 * at the moment it matters and not just at render. An absent element counts as not shown.
 */
const pauseShown = (): boolean => !!document.querySelector('#pause:not(.hidden)')

export function EnergyRescue({ model, onAction }: EnergyRescueProps) {
  const { kind, title, body, warning, waiting, primary, secondary, link, confirm } = model
  // The action whose question is open; the empty string means none.
  const [asked, ask] = useState('')
  const panel = useRef<HTMLDivElement>(null)
  // While waiting, a question left open is not shown, whatever `asked` still holds. An action
  // without an entry in `confirm` gives no question either.
  const question = waiting ? undefined : confirm[asked]
  const stage = waiting ? 'waiting' : question ? 'question' : 'offer'
  useDialogFocus(panel, { active: true, onEscape: () => ask(''), escapes: !!question, covered: pauseShown })
  // Runs when the stage changes, not on every model update, so a new percent while waiting doesn't
  // pull the focus. Entering `waiting` clears the question, which could otherwise reopen once the
  // waiting ends. A question puts the focus on its back button, not on the one that agrees; the
  // panel is the last resort and can take focus thanks to its tabIndex.
  useLayoutEffect(() => {
    if (stage === 'waiting') ask('')
    const back = panel.current?.querySelector<HTMLElement>('.back')
    const first = stage === 'question' ? back : firstButton(panel.current)
    ;(first ?? panel.current)?.focus({ preventScroll: true })
  }, [stage])

  /** Some choices are asked about first. */
  const choose: Act = action => (confirm[action] ? ask(action) : onAction(action))
  // Goes straight to onAction: through choose, an action with an entry in `confirm` would only ask
  // its question again. The primary button skips choose as well, so it is not asked about.
  const agree: Act = action => {
    ask('')
    onAction(action)
  }

  return (
    <div class="rescue-mask">
      <div
        ref={panel}
        class="rescue-panel"
        role="alertdialog"
        aria-modal="true"
        aria-label={question?.title ?? title}
        tabIndex={-1}
      >
        {question ? (
          <>
            <h2>{question.title}</h2>
            <p>
              <Phrase>{question.text}</Phrase>
            </p>
            <Button class="primary" action={asked} onAction={agree}>
              {question.label}
            </Button>
            <Button class="back" action="back" onAction={() => ask('')}>
              返回
            </Button>
          </>
        ) : (
          <>
            <h2>
              <EnergyKindIcon kind={kind} />
              {waiting ? waiting.label : title}
            </h2>
            {waiting && <ProgressBar value={waiting.percent} label="救援进度" />}
            {body.map(line => (
              <p key={line}>
                <Phrase>{line}</Phrase>
              </p>
            ))}
            {warning && (
              <p class="warn">
                <Phrase>{warning}</Phrase>
              </p>
            )}
            {primary && (
              <Button class="primary" action={primary.action} onAction={onAction}>
                {primary.label}
              </Button>
            )}
            {secondary && (
              <Button action={secondary.action} onAction={choose}>
                {secondary.label}
              </Button>
            )}
            {link && (
              <Button class="quiet" action={link.action} onAction={choose}>
                {link.label}
              </Button>
            )}
          </>
        )}
      </div>
    </div>
  )
}
