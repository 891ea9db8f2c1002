import './item-card.css'
import type { ComponentChildren } from 'preact'
import type { Act } from '../actions'
import { Button } from '../button'

export interface CardButton {
  label: string
  /** `using` for what is in use, `buy` for what costs money */
  className?: string
  action?: string
  disabled?: boolean
  why?: string
}

interface ItemCardProps {
  name: string
  /** The small product line after the name. */
  product?: string
  button: CardButton
  onAction: Act
  class?: string
  art?: ComponentChildren
  /** Stands in place of name and product. */
  heading?: ComponentChildren
  /** Stands in place of the button's label. */
  buttonContent?: ComponentChildren
  footer?: ComponentChildren
  children?: ComponentChildren
}

/** A thing one can own or use: vehicles, charms, everything in the shop. */
export function ItemCard({ name, product, button, onAction, class: look, ...parts }: ItemCardProps) {
  return (
    <article class={`item-card ${parts.footer ? 'with-assist' : ''} ${look ?? ''}`}>
      {parts.art && <div class="item-art">{parts.art}</div>}
      <div class="item-head">
        {parts.heading ?? (
          <>
            <b>{name}</b>
            {product && <small>{product}</small>}
          </>
        )}
      </div>
      <Button
        class={`small ${button.className ?? ''}`}
        action={button.action}
        disabled={button.disabled}
        why={button.why}
        onAction={onAction}
      >
        {parts.buttonContent ?? button.label}
      </Button>
      {parts.children && <div class="item-body">{parts.children}</div>}
      {parts.footer}
    </article>
  )
}
