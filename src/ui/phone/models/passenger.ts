import type { TaxiPassenger } from '../../../taxi/types'

/** What the phone tells of whoever rides. */
export interface PhonePassenger {
  name: string
  /** last digits of his phone number */
  tail: string
  rating: string
  rides: string
  from: string
  dest: string
  /** what kind of passenger, empty for an ordinary one */
  label: string
}

export const phonePax = ({ name, tail, rating, rides, from, dest, tag }: TaxiPassenger): PhonePassenger => ({
  name,
  tail,
  rating,
  rides: String(rides),
  from,
  dest,
  label: tag.label || '',
})

export const starString = (stars: number): string => [1, 2, 3, 4, 5].map(k => (k <= stars ? '★' : '☆')).join('')
