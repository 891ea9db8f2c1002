/*
 * Small pieces that name a passenger or a place for the taxi cards. An empty label makes Tag draw
 * nothing, so callers needn't test it, and onlyName suits a card that prints the other details
 * elsewhere.
 */
import type { ComponentChildren } from 'preact'
import type { PhonePassenger } from '../models/passenger'

export const Tag = ({ label }: { label: string }) => (label ? <span class="ptag">{label}</span> : null)

export const PhonePax = ({ pax, onlyName }: { pax: PhonePassenger; onlyName?: boolean }) => (
  <p class="pk-who">
    <b>{pax.name}</b>
    {!onlyName && (
      <>
        <Tag label={pax.label} />
        <span class="pk-more">
          尾号{pax.tail} · ★{pax.rating}
        </span>
      </>
    )}
  </p>
)

/** A place, with the colour in which it is marked on the road. */
export const Place = ({ at, children }: { at: 'pickup' | 'dest'; children: ComponentChildren }) => (
  <p class={`pk-sub place ${at}`}>
    <span>{children}</span>
  </p>
)
