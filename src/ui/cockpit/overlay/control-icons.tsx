// One-colour icons of the driving screen, in a box of 24 × 24; they take the text colour of their place.
import type { ComponentChildren } from 'preact'

const icon = (name: string, shapes: ComponentChildren) => (props: { id?: string }) => (
  <svg {...props} class={`icon-${name}`} viewBox="0 0 24 24" aria-hidden="true">
    {shapes}
  </svg>
)

/** A driver who raises his hand: he takes orders. */
export const HandIcon = icon(
  'hand',
  <>
    <circle cx="10" cy="8" r="3.4" />
    <path d="M3.5 20c0-4 2.7-6.3 6.5-6.3 1.7 0 3.1.4 4.2 1.2l3.8-3.2V5.5" />
  </>,
)

export const TicketIcon = icon(
  'ticket',
  <path d="M3.5 7h17v3.2a1.8 1.8 0 0 0 0 3.6V17h-17v-3.2a1.8 1.8 0 0 0 0-3.6zM14.5 7.5v1.5M14.5 11.2v1.6M14.5 15v1.5" />,
)

export const CrownIcon = icon('crown', <path d="m4 8 4 3.6L12 5l4 6.6L20 8l-1.6 10H5.6z" />)

export const ParcelIcon = icon('parcel', <path d="M4 8l8-4 8 4v8.5l-8 4-8-4zM4 8l8 4 8-4M12 12v8.5" />)

export const DoorIcon = icon('door', <path d="M4.5 4h15v16h-15zM12 4v16M7 7.5h2.5v6H7zM14.5 7.5H17v6h-2.5z" />)

/** A headlamp: its housing and two sets of strokes, of which the low ones stand for the low beam. */
export const LampIcon = icon(
  'lamp',
  <>
    <path d="M13 5.5c5 0 8 2.6 8 6.5s-3 6.5-8 6.5c-1-4-1-9 0-13z" />
    <path class="high" d="M9.5 7H3M9 10.3H3M9 13.7H3M9.5 17H3" />
    <path class="low" d="M9.5 7 3.5 9M9 10.3l-6 2M9 13.7l-6 2M9.5 17l-6 2" />
  </>,
)
