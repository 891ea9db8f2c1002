// What the pages of the Apps and the shop have in common.
import './pieces.css'
import type { ComponentChildren } from 'preact'
import { charmIcon } from '../cockpit/cabin/charms'
import type { Act } from '../kit/actions'
import { SaveHelpButton } from '../kit/button'
import { ItemCard } from '../kit/garage/item-card'
import { PendingNotice } from '../kit/pending-notice'
import { StaticArt } from '../kit/static-art'
import type { CharmOffer, OfferButton, Saving } from './models/offers'

export interface PageProps<Model> {
  snapshot: Model
  onAction: Act
  /** the page was open already */
  refresh?: boolean
}

/** A page is made anew at each drawing. What the result gives outlives that, until the page is opened again. */
export function keptWhileOpen<Kept>(begin: () => Kept): (refresh?: boolean) => Kept {
  let kept: Kept | undefined
  return refresh => {
    if (!refresh || !kept) kept = begin()
    return kept
  }
}

/** How a card tells without words that its thing is in use, can be paid, or is out of reach. */
export function lookOf({ className, disabled, action }: OfferButton): string {
  if (className === 'using') return 'in-use'
  if (className === 'buy') return disabled ? 'dear' : 'affordable'
  return action ? 'owned' : 'locked'
}

interface SectionProps {
  title: string
  /** small, opposite the title */
  aside?: ComponentChildren
  class?: string
  children?: ComponentChildren
}

export const Section = ({ title, aside, class: look = '', children }: SectionProps) => (
  <section class={`app-section ${look}`}>
    <h3>
      {title}
      {aside && <small>{aside}</small>}
    </h3>
    {children}
  </section>
)

/** A purchase that is being written, or that failed. It floats, so that nothing moves under the finger. */
export function SaveNotice({ saving, retry, onAction }: { saving: Saving; retry: string; onAction: Act }) {
  const { pending, busy, error, label } = saving
  if (!pending) return null
  return (
    <div class={`save-notice ${error ? '' : 'writing'}`}>
      <PendingNotice
        message={error || `正在${label}…`}
        retryLabel={busy ? '正在保存…' : '重试保存'}
        retryAct={retry}
        retryDisabled={busy}
        onRetry={event => onAction(retry, event)}
      >
        <SaveHelpButton onAction={onAction} />
      </PendingNotice>
    </div>
  )
}

export const Charms = ({ charms, onAction }: { charms: readonly CharmOffer[]; onAction: Act }) => (
  <Section title="车内挂件">
    <div class="app-grid">
      {charms.map(({ id, name, perk, button }) => (
        <ItemCard
          key={id}
          class={`offer chm ${lookOf(button)}`}
          art={<StaticArt markup={charmIcon(id)} />}
          {...{ name, button, onAction }}
        >
          {perk}
        </ItemCard>
      ))}
    </div>
  </Section>
)
