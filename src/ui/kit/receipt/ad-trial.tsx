import './ad-trial.css'
import { useState } from 'preact/hooks'
import type { Act } from '../actions'
import { Button } from '../button'

/** The invitation to watch an advert for a blessing on the next shifts. */
export interface AdTrial {
  title: string
  note: string
  /** What the button says that hides it for good. */
  hide: string
  disabled?: boolean
}

interface AdTrialPromptProps {
  trial?: AdTrial | null
  /** It stands on a paper receipt. */
  paper?: boolean
  onAction: Act
}

export function AdTrialPrompt({ trial, paper, onAction }: AdTrialPromptProps) {
  const [hidden, setHidden] = useState(false)
  if (!trial || hidden) return null
  const hide: Act = (action, event) => {
    setHidden(true)
    onAction(action, event)
  }
  return (
    <div class={`ad-trial ${paper ? 'paper' : ''}`}>
      <Button action="adtrial-open" disabled={trial.disabled} onAction={onAction}>
        <svg viewBox="0 0 24 24" width="20" height="20" fill="currentColor" aria-hidden="true">
          <path d="M11 3q1 7 8 8-7 1-8 8-1-7-8-8 7-1 8-8zM19 15q.4 2.6 3 3-2.6.4-3 3-.4-2.6-3-3 2.6-.4 3-3z" />
        </svg>
        {trial.title}
      </Button>
      <p>
        <small>{trial.note}</small>
        <Button class="quiet small" action="adtrial-hide" disabled={trial.disabled} onAction={hide}>
          {trial.hide}
        </Button>
      </p>
    </div>
  )
}
