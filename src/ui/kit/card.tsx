import './card.css'
import type { ComponentChildren } from 'preact'
import type { Act } from './actions'

interface CardProps {
  /** As a screen reader says it, where the contents don't tell what a press does. */
  label?: string
  caption?: ComponentChildren
  /** Opposite the caption. */
  aside?: ComponentChildren
  /** The one thing the card says. */
  figure?: ComponentChildren
  /** Small, after the figure. */
  unit?: ComponentChildren
  /** The quiet line below. */
  line?: ComponentChildren
  /** With an action the whole card is pressed. */
  action?: string
  disabled?: boolean
  onAction?: Act
  class?: string
  children?: ComponentChildren
}

/** A card has one message: a small caption, one large figure, one quiet line. */
export function Card({ caption, aside, figure, unit, line, action, disabled, onAction, ...card }: CardProps) {
  const content = (
    <>
      {(caption || aside) && (
        <span class="card-caption">
          <span>{caption}</span>
          <span>{aside}</span>
        </span>
      )}
      {figure && (
        <span class="card-figure">
          <b>{figure}</b>
          {unit && <small>{unit}</small>}
        </span>
      )}
      {card.children}
      {line && <span class="card-line">{line}</span>}
    </>
  )
  const look = `card ${card.class ?? ''}`
  if (!action) return <section class={look}>{content}</section>
  return (
    <button
      type="button"
      class={look}
      data-act={action}
      aria-label={card.label}
      disabled={disabled}
      onClick={event => onAction?.(action, event)}
    >
      {content}
    </button>
  )
}
