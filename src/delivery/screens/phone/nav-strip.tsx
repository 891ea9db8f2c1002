import { formatDistance } from '../../../core/figures'
import { Phrase } from '../../../ui/kit/phrase'
import type { NavStrip } from '../../drive/shift/records'
import { distanceText } from './cards'

const ARROWS: Record<string, string> = {
  straight: 'M12 21V4M6 10l6-6 6 6',
  right: 'M6 21v-8a4 4 0 0 1 4-4h10M15 4l5 5-5 5',
  left: 'M18 21v-8a4 4 0 0 0-4-4H4M9 4 4 9l5 5',
  uturn: 'M18 21V9a5 5 0 0 0-10 0v9M3.5 14 8 18.5l4.5-4.5',
  arrive: 'M12 21.5S5 15 5 9.7a7 7 0 0 1 14 0C19 15 12 21.5 12 21.5zM12 9.2a.6.6 0 1 0 .01 0',
}
/** m from which the distance is worth telling */
const FAR_ENOUGH: Record<string, number> = { arrive: 30, uturn: 8 }

interface Props {
  nav: NavStrip
  brief: boolean
  /** the message above it */
  tip?: string
}

/** What to do next, and where it all leads; that can wait while he looks at an offer, or reads it in a message. */
export function DeliveryNavStrip({ nav, brief, tip = '' }: Props) {
  const { arrived, eta, kind, place, toNext } = nav
  const { value, unit } = formatDistance(toNext, 1, toNext < 100 ? 5 : 10)
  const whole = `去 ${place} · 全程 ${distanceText(nav.remaining)}${eta ? ` · 约 ${eta} 分钟` : ''}`
  const more = arrived ? nav.hint : !brief && (nav.sub || whole)
  return (
    <div class={`rp-nav ${arrived ? 'arrived' : ''} ${arrived && nav.ban ? 'ban' : ''}`} role="status">
      <svg viewBox="0 0 24 24" aria-hidden="true">
        <path d={ARROWS[arrived ? 'arrive' : kind] ?? ARROWS.straight} />
      </svg>
      <p class="rp-turn">
        {!arrived && toNext >= (FAR_ENOUGH[kind] ?? 0) && (
          <b>
            {value}
            <small>{unit}</small>{' '}
          </b>
        )}
        {arrived ? <Phrase>已到达 {place}</Phrase> : [nav.text, nav.road, nav.side].filter(Boolean).join(' ')}
      </p>
      {more && !tip.endsWith(more) && (
        <p class="rp-whither">
          <Phrase>{more}</Phrase>
        </p>
      )}
    </div>
  )
}
