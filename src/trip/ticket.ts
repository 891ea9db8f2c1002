// The ticket of a road trip: it follows from the shift alone, and nothing of it is stored. Game minutes.

export const TICKET_MIN = 1440
/** to find a place to park once it has run out */
const TICKET_GRACE = 60
/** left when the driver is warned */
const TICKET_SOON = 120

export interface Ticket {
  until: number
  left: number
  grace: number
  phase: 'ok' | 'soon' | 'over' | 'done'
}

export function ticket({ start = 0, clock }: { start?: number; clock: number }): Ticket {
  const until = start + TICKET_MIN
  const left = Math.max(0, until - clock)
  const grace = Math.max(0, until + TICKET_GRACE - clock)
  return { until, left, grace, phase: grace === 0 ? 'done' : left === 0 ? 'over' : left <= TICKET_SOON ? 'soon' : 'ok' }
}
