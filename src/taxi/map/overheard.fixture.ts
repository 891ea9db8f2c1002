// Writes down every word of a ride on the map, as the player hears it.
import { cities } from '../../atlas/cities'
import type { Career, Regular } from '../../career/record'
import { rng } from '../../core/random'
import { newFam } from '../../family/record'
import { format } from '../../family/text'
import { newGame } from '../../shell/save/defaults'
import { bringMap } from '../../sim/on-map/city-map'
import { dayShift, testOptions } from '../../sim/test-drive.fixture'
import type { WeatherPlan } from '../../sim/weather-plan'
import { carById } from '../garage/cars'
import { drawPassenger } from '../orders/new-passenger'
import { regReunion } from '../passengers/reunions'
import { installTexts } from '../passengers/texts/install'
import { regById, regEp } from '../regulars/regulars'
import type { TaxiOffer } from '../types'
import { cabbie } from './cabbie.fixture'
import { placeTarget, roadUnder } from './kerbs'
import { crossPlace } from './places'
import { LonelyTaxi } from './shift.fixture'
import { TaxiMapSim } from './sim'

export interface RideWanted {
  /** a regular's id, or a kind of passengers */
  who: string
  /** a regular's episode; the one after his last is a reunion */
  ep?: number
  from?: string
  to?: string
  /** a place in that city */
  place?: string
  hour?: number
  weather?: 'dry' | 'rain' | 'storm' | 'snow'
  car?: string
  seed?: number
  /** without other cars and what happens on the road, and so much faster */
  alone?: boolean
  /** the driver leaves every question unanswered */
  silent?: boolean
}

export interface Spoken {
  /** s and fare kilometres since the meter's start */
  t: number
  km: number
  /** of the way, 0 to 1 */
  share: number
  hour: number
  place: string
  weather: string
  who: string
  text: string
  /** the pool or the occasion */
  why: string
}

const DRIVER = '您'
/** s in which the driver thinks of an answer */
const THINKS = 4
/** s after which a ride has failed */
const ENDLESS = 2400

function skyOf(weather: RideWanted['weather']): WeatherPlan | null {
  if (!weather || weather === 'dry') return null
  const always = { a: -1e3, b: 1e5 }
  if (weather === 'snow') return { ...always, kind: 'snow' }
  return weather === 'storm' ? { ...always, sa: -1e3, sb: 1e5 } : always
}

/** How far a story has come, with the answer of the same place to each question. */
function storyOf(id: string, ep: number, answer: number): Regular {
  const f: Regular['f'] = {}
  for (let told = 0; told < ep; told++) {
    f[told] = regEp(regById(id)!, { ep: told, f })?.q?.a[answer][4] ?? String(answer)
  }
  return { ep, last: -1, f, reunions: 0 }
}

function offerFor(sim: TaxiMapSim, { who, ep = 0, seed = 1 }: RideWanted): TaxiOffer {
  let offer = sim.makeOffer()
  for (let tries = 0; !offer?.mapPick || offer.chase; tries++) {
    if (tries > 99) throw new Error('Nobody calls')
    offer = sim.makeOffer()
  }
  const regular = regById(who)
  if (!regular) {
    const pax = drawPassenger(sim.chance, who, offer.pax.dest, sim.world.road)
    return { ...offer, pax, sight: undefined }
  }
  const story = storyOf(who, ep, seed % 3)
  sim.career.regs = { [who]: story }
  const revisit = ep >= regular.eps.length
  const context = { home: 'none' } as const
  const episode = revisit ? regReunion(regular, story, context)! : regEp(regular, story, context)!
  const call = { regular, story, episode, ride: { ep, revisit } }
  const { pax } = sim.offerOf(call, sim.hour())
  return { ...offer, pax, ep: episode, sight: undefined }
}

/** Drives the ride to its bill. */
export function overhear(wanted: RideWanted): Spoken[] {
  const { from = 'linchuan', to = from, hour = 10, weather = 'dry', car = 'c1', seed = 1 } = wanted
  installTexts()
  bringMap()
  const said: Spoken[] = []
  let order: TaxiMapSim['order'] = null
  const note = (who: string, text: string, why: string) => {
    if (!order) return
    const { p, t } = sim
    const begun = order.stage !== 'pickup' && order.stage !== 'board' && order.stage !== 'ready'
    said.push({
      t: begun ? t - order.startT : 0,
      km: begun ? ((p.z - order.startZ) * 4) / 1000 : 0,
      share: begun ? (p.z - order.startZ) / Math.max(1, order.destZ - order.startZ) : 0,
      hour: sim.hour(),
      place: `${cities[sim.mapCity() as 'linchuan'].name} ${roadUnder(sim)?.name ?? ''}`,
      weather: sim.snowing() ? '雪' : sim.stormy() ? '暴雨' : sim.raining() ? '雨' : '',
      ...{ who, text: format(text, newFam()), why },
    })
  }
  let reason = ''
  const Taxi = wanted.alone ? LonelyTaxi : TaxiMapSim
  const sim = new Taxi(
    testOptions(seed, {
      shift: dayShift({
        ...{ day: 1, clock: hour * 60, end: 1e5, taxiMap: { city: from }, rain: skyOf(weather) },
        ...{ bridgeVersion: 1, tunnelVersion: 4, energyStationVersion: 1, taxiStationLayoutVersion: 2 },
      }),
      career: { ...newGame().career, days: 12, trips: 5 } as Career,
      car: carById(car),
      emit: (type, ...[text, who]) => {
        if (type === 'say') note(who as string, text as string, reason)
      },
    }),
  )
  const { sayAs } = sim
  Object.assign(sim, {
    listenForOrders() {},
    sayAs(...[why, ...words]: Parameters<typeof sayAs>) {
      reason = why
      sayAs.call(sim, why, ...words)
      reason = ''
    },
  })
  sim.listening.suburbWait = true
  const offer = offerFor(sim, wanted)
  const goal = crossPlace(wanted.place ?? offer.pax.dest, to)
  if (!goal) throw new Error(`No taxi goes to such a place in ${to}`)
  if (!offer.ep) offer.pax.dest = goal.name
  Object.assign(sim, { offer: { ...offer, mapDest: placeTarget(goal), cross: to === from ? undefined : to } })
  sim.accept()
  order = sim.order!
  const draw = rng(seed)
  let thinks = 0
  for (let steps = 0; order.stage !== 'paid'; steps++) {
    if (steps > ENDLESS * 60) throw new Error(`Stuck on ${sim.world.road}: take another seed`)
    order.patience = 1e5
    sim.world.ensure(Math.floor((sim.p.z + 600) / 5))
    cabbie(sim)
    if (order.stage === 'ready' || order.stage === 'arrive') sim.primary()
    thinks = order.chatQ ? thinks + 1 : 0
    if (thinks < THINKS * 60 || wanted.silent) continue
    const n = Math.floor(draw() * 3)
    note(DRIVER, order.chatQ!.a[n], 'answer')
    sim.chatAnswer(n)
  }
  return said
}
