// Whether a regular calls for a ride, and who: those with a story under way come first.

import type { Career, Regular } from '../career/record'
import { r1 } from '../core/math'
import { between, pick } from '../core/random'
import type { Sim } from '../sim/sim'
import { SHOPS } from '../world/names'
import { assignPassengerAppearance } from './appearance'
import { surgeAt } from './fare'
import { homeStage } from './home-stage'
import { kindOf } from './passenger-kinds'
import { REGULARS, type RegularEpisode, type RegularPassenger, regEp } from './regulars'
import type { TaxiOffer, TaxiPassenger } from './types'

/** s to decide */
const TTL = 20
/** Share of calls that go on with a story while others could begin */
const GO_ON = 0.75
/** Fare kilometres to the pickup; the second for higher tiers */
const PICKUP = [0.2, 1, 0.7] as const
/** Rides that a passenger has taken between two episodes */
const RIDES = 3

interface Call {
  regular: RegularPassenger
  story: Pick<Regular, 'ep' | 'f'>
  episode: RegularEpisode
}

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
      const episode = regEp(regular, story, context)
      if (!episode || !this.regAllowed(regular, episode, back) || !isAtHour(episode, h)) continue
      calls.push({ regular, story, episode })
    }
    return calls
  },

  regOffer(h: number, back = false): TaxiOffer | null {
    if (this.daily) return null
    const calls = this.regularsNow(h, back)
    const ongoing = calls.filter(({ story }) => story.ep > 0)
    const fresh = calls.filter(({ story }) => story.ep === 0)
    const isOngoing = ongoing.length > 0 && (fresh.length === 0 || this.chance() < GO_ON)
    const callers = isOngoing ? ongoing : fresh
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

  regularPassenger({ regular, story, episode }: Call): TaxiPassenger {
    const { id, name, rating = '5.0', tail, col, sex, rides, eps } = regular
    const kind = kindOf(episode.tag ?? 'normal')
    const before = story.ep > 0 ? regEp(regular, { ...story, ep: story.ep - 1 }) : null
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
      reg: { id, ep: story.ep, n: eps.length, revisit: false, memo: before?.memo ?? '' },
    })
  },
} satisfies ThisType<Sim>
