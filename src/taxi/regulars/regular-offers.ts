// Whether a regular calls for a ride, and who: those with a story under way come first.

import type { Career, Regular } from '../../career/record'
import { r1 } from '../../core/math'
import { between, pick } from '../../core/random'
import { SHOPS } from '../../world/names'
import { surgeAt } from '../fare/fare'
import { homeStage } from '../home-stage'
import { assignPassengerAppearance } from '../passengers/appearance'
import { kindOf } from '../passengers/passenger-kinds'
import { regReunion } from '../passengers/reunions'
import { regTour } from '../passengers/visitors'
import type { TaxiRoom } from '../state'
import type { RegularRide, TaxiOffer, TaxiPassenger } from '../types'
import { REGULARS, type RegularEpisode, type RegularPassenger, regEp } from './regulars'

/** s to decide */
const TTL = 20
/** Share of calls that go on with a story while others could begin */
const GO_ON = 0.75
/** Share of calls that are reunions: while a story is under way, while one could begin, and when all are told */
const REUNION = { ongoing: 0.06, fresh: 0.15, alone: 0.25 }
/** Fare kilometres to the pickup; the second for higher tiers */
const PICKUP = [0.2, 1, 0.7] as const
/** Rides that a passenger has taken between two episodes */
const RIDES = 3

interface Call {
  regular: RegularPassenger
  story: Pick<Regular, 'ep' | 'f'>
  episode: RegularEpisode
  ride: Pick<RegularRide, 'ep' | 'revisit' | 'tour'>
}

const groupOf = ({ story, ride: { tour, revisit } }: Call) =>
  tour && !tour.start ? 'visiting' : revisit ? 'reunions' : story.ep > 0 ? 'ongoing' : 'fresh'

/** Whether a regular may come to this driver at all. */
export function regReady({ need }: RegularPassenger, career: Career): boolean {
  if (need === 'home') return homeStage(career) !== 'none'
  return need !== 'turf' || Object.keys(career.roads).length > 0
}

const isAtHour = ({ h: hours, night }: RegularEpisode, h: number): boolean =>
  (!hours || (h >= hours[0] && h < hours[1])) && (!night || h >= 19 || h < 3)

export const regularOffers = {
  /** @param _back the map's way home is asked for */
  regAllowed({ city, route }: RegularPassenger, _episode?: RegularEpisode, _back = false): boolean {
    return !city && !route
  },

  regChance(): number {
    return 1
  },

  /** Fare kilometres */
  regKm(_regular: RegularPassenger, { km }: RegularEpisode): number {
    return r1(between(this.chance, km))
  },

  /** Everyone whose next episode can be told now. */
  regularsNow(h: number, back: boolean): Call[] {
    const { career } = this
    career.regs ??= {}
    const context = { home: homeStage(career), family: career.fam }
    const calls: Call[] = []
    for (const regular of REGULARS) {
      const story = career.regs[regular.id] ?? { ep: 0, last: -1, f: {} }
      if (story.last === career.days || !regReady(regular, career) || !this.regAllowed(regular, undefined, back))
        continue
      const tour = regTour(regular, story, career.taxiShifts)
      if (tour && !tour.here) continue
      const revisit = tour ? tour.ep < 0 : story.ep >= regular.eps.length
      const ep = tour && !revisit ? tour.ep : Math.min(story.ep, regular.eps.length)
      const episode = revisit ? regReunion(regular, story, context) : regEp(regular, { ep, f: story.f }, context)
      if (!episode || !this.regAllowed(regular, episode, back) || !isAtHour(episode, h)) continue
      const ride = { ep, revisit, ...(tour && { tour: { start: tour.start, last: tour.last } }) }
      calls.push({ regular, story, episode, ride })
    }
    return calls
  },

  regOffer(h: number, back = false): TaxiOffer | null {
    if (this.daily) return null
    const calls = this.regularsNow(h, back)
    const [visiting, reunions, ongoing, fresh] = ['visiting', 'reunions', 'ongoing', 'fresh'].map(group =>
      calls.filter(call => groupOf(call) === group),
    )
    const isOngoing = ongoing.length > 0 && (fresh.length === 0 || this.chance() < GO_ON)
    const share = ongoing.length > 0 ? REUNION.ongoing : fresh.length > 0 ? REUNION.fresh : REUNION.alone
    const isReunion = reunions.length > 0 && this.chance() < share
    // A tourist has few days, and goes first.
    const callers = visiting.length > 0 ? visiting : isReunion ? reunions : isOngoing ? ongoing : fresh
    return callers.length > 0 ? this.offerOf(pick(this.chance, callers), h) : null
  },

  offerOf(call: Call, h: number): TaxiOffer {
    const { regular, episode } = call
    const km = this.regKm(regular, episode)
    const pax = this.regularPassenger(call)
    const farthest = this.lv.tier.near ? PICKUP[2] : PICKUP[1]
    return this.priceOffer(pax, episode.dest, {
      km,
      pickKm: r1(between(this.chance, [PICKUP[0], farthest])),
      surge: surgeAt(h),
      rain: this.rainX(),
      weatherKind: this.snowing() ? 'snow' : 'rain',
      ttl: TTL,
      chase: false,
      big: false,
      ep: episode,
    })
  },

  regularPassenger({ regular, story, episode, ride }: Call): TaxiPassenger {
    const { id, name, rating = '5.0', tail, col, sex, rides, eps } = regular
    const kind = kindOf(episode.tag ?? 'normal')
    const before = story.ep > 0 ? regEp(regular, { ...story, ep: Math.min(story.ep, eps.length) - 1 }) : null
    return assignPassengerAppearance({
      name,
      sex,
      rating,
      tail,
      col,
      dest: episode.dest,
      tag: { id: kind.id, label: episode.label ?? kind.label, mul: episode.mul ?? kind.mul },
      from: `${this.world.road} · ${episode.from ?? `${pick(this.chance, SHOPS)}门口`}`,
      rides: rides + RIDES * story.ep,
      reg: { id, ...ride, n: eps.length, memo: before?.memo ?? '' },
    })
  },
} satisfies TaxiRoom
