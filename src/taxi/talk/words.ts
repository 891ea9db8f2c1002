// Finds words for a passenger: true here and now, and new from his mouth.
import { HOME_CITY } from '../../atlas/cities'
import type { TaxiCity } from '../cities'
import type { TaxiRoom } from '../state'
import { hasNews, line, type Moment, type Pool, type When } from './line-picker'
import { L } from './lines'

const isWithin = (hour: number, [from, until]: readonly [number, number]): boolean =>
  (hour >= from && hour < until) || hour + 24 < until

/** Before the place may stand its street, which may lead to an airport without being one. */
const STATION = /(?:^|· )(?!地铁)[^·]*(?:站|航站楼|机场(?: T\d)?)$/

export const words = {
  /** The city that a passenger means by "here". */
  talkCity(): TaxiCity {
    return HOME_CITY
  },

  /** Whether there are houses beside the road. */
  amongHouses(): boolean {
    return !this.hz
  },

  trueHere({ h, cities, street, dry, station, ages, not }: When): boolean {
    const pax = this.order?.pax
    return (
      (!h || isWithin(this.hour(), h)) &&
      (!cities || cities.includes(this.talkCity())) &&
      (!street || this.amongHouses()) &&
      (!dry || !this.precipitating()) &&
      (!station || STATION.test(pax?.dest ?? '')) &&
      (!ages || ages.includes(pax?.ageGroup ?? 'adult')) &&
      !(pax && not?.includes(pax.tag.id))
    )
  },

  /** The passenger says what anyone might: a line of the pool of that name. */
  sayLine(key: string): void {
    this.sayAs(key, this.wordsFrom(L[key]))
  },

  talkMoment(): Moment {
    return { said: this.order?.said, isTrue: when => this.trueHere(when) }
  },

  /** A line of the pool, with one draw. */
  wordsFrom(pool: Pool): string {
    return line(pool, this.chance, this.talkMoment())
  },

  /** Whether he could say something new. */
  hasNews(pool: Pool): boolean {
    return hasNews(pool, this.talkMoment())
  },
} satisfies TaxiRoom
