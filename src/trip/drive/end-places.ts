// Where a trip can end in style: at a landmark or a service area. And the landmark that is worth the way today.
import { requireMap } from '../../sim/map-drive'
import type { Sim } from '../../sim/sim'
import type { Journey, TripPlace } from '../record'

export interface EndPlace extends TripPlace {
  /** of a landmark, its id as a destination */
  key: string
  kind: 'spot' | 'sa'
}

export interface Suggestion {
  id: string
  name: string
  why: string
}

/** km/h below which the car stands, s for which it has to, and km/h from which it has driven on */
export const STILL = { kmh: 1, hold: 2, gone: 8 }

export const kmhOf = ({ p }: Sim): number => Math.abs(p.v) * 3.6

export function endPlaceAt({ world, p }: Sim): EndPlace | null {
  const s = world.segAt(p.z)
  if (s?.hw === 'sa' && s.sa !== undefined) {
    const name = world.gores.find(({ id }) => id === s.sa)?.rt.sa?.name
    return name ? { key: `sa:${s.sa}`, kind: 'sa', name } : null
  }
  const map = requireMap()
  for (const { id, edge, name, mark, x, y, r } of map.world.endSpots()) {
    const at = edge === s?.mapAt?.edge && map.routing.pose(map.world.locate(world, p.z)!)
    if (at && Math.hypot(at[0] - x, at[1] - y) <= r) return { key: id, kind: 'spot', name, mark }
  }
  return null
}

export class EndWatch {
  offer: EndPlace | null = null
  /** of the place where the car is */
  private key: string | undefined
  private stood = 0
  /** he has chosen to drive on from here */
  private isSkipped = false

  tick(dt: number, place: EndPlace | null, kmh: number): void {
    if (place?.key !== this.key) {
      this.key = place?.key
      this.stood = 0
      this.offer = null
      this.isSkipped = false
    }
    if (!place || this.isSkipped) return
    this.stood = kmh < STILL.kmh ? this.stood + dt : 0
    if (kmh >= STILL.gone) this.offer = null
    else if (this.stood >= STILL.hold) this.offer ??= place
  }

  skip(): void {
    if (this.offer) this.isSkipped = true
    this.offer = null
  }
}

/** By the time of departure: kinds of landmarks in order, and what there is to see. */
const SUGGEST = new Map<string, Record<string, string>>([
  [
    'dawn',
    {
      lighthouse: '看日出',
      balloons: '看热气球升空',
      wheel: '看海上日出',
      tower: '看湖上晨雾',
      windmill: '看清早的花田',
    },
  ],
  ['noon', { windmill: '看花田', pier: '看江上行船', wheel: '坐摩天轮', tower: '看湖' }],
  [
    'dusk',
    {
      tower: '看湖上日落',
      balloons: '看晚霞里的热气球',
      pier: '看江上日落',
      wheel: '看海边晚霞',
      windmill: '看夕阳下的花田',
    },
  ],
  [
    'night',
    { pavilion: '看星星', wheel: '看彩灯', lighthouse: '看灯塔的光', tower: '看湖上的月亮', airport: '看夜里的航站楼' },
  ],
])
const IN_SNOW = ['pavilion', '去山顶看雪'] as const

/** The first that fits the hour in a city that he has not seen, or else the first at all. */
export function suggestFor({ options, visited }: Journey, seenBefore: readonly string[] = []): Suggestion | null {
  const { routing, queries } = requireMap()
  const byTime = Object.entries(SUGGEST.get(options.time) ?? SUGGEST.get('dusk')!)
  const landmarks = routing.destinations().filter(goal => goal.kind === 'spot')
  const matches = [...(options.weather === 'snow' ? [IN_SNOW] : []), ...byTime].flatMap(([mark, why]) =>
    landmarks.filter(({ edge }) => queries.edge(edge)?.mark === mark).map(goal => ({ ...goal, why })),
  )
  const pick = matches.find(({ city }) => !seenBefore.includes(city) && !visited.cities.includes(city)) ?? matches[0]
  return pick ? { id: pick.id, name: pick.name, why: pick.why } : null
}
