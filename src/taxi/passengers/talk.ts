// Now and then a passenger knows what the medal of the top tier means.
import type { Sim } from '../../sim/sim'
import type { TaxiOrder } from '../types'

/** Empty until the passengers' texts have come. */
export const STAR_GREET: string[] = []

/** The others have their own matters on their minds. */
const STAR_TAGS = 'normal chatty elder student tourist bags date fish house gym neighbor snack pet'.split(' ')
const TOP_TIER = 5
/** the second ride of a shift, and every third after it */
const EVERY = 3

export function starDialoguePool({ daily, lv, shift }: Sim, { ep, pax }: TaxiOrder): readonly string[] | null {
  const knows = !ep && !pax.reg && !daily && lv.t >= TOP_TIER && STAR_TAGS.includes(pax.tag.id)
  return knows && shift.today.trips % EVERY === 1 && STAR_GREET.length ? STAR_GREET : null
}
