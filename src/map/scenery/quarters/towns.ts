// What tells the other cities from the home city and from each other: the colours of their walls, and how high they
// build. It follows from the houses alone: nothing is drawn for it, and none moves.
import { type CityId, HOME_CITY } from '../../../atlas/cities'
import type { RoadsideObject } from '../../../world/roadside-objects'
import type { Building } from '../../../world/street/building-record'

interface Town {
  /** walls of shops and flats, by the colour that the street gave them */
  walls: readonly number[]
  /** its houses' height, as a share of what the street gave them */
  rise: number
}

/** Flats of no more floors may have a pitched roof. */
const PITCHED = 7
/** m: lower towers go without a crown */
const CROWNED = 40
/** m: a crane looks over every house of its town */
const CRANE = 34

const TOWNS: Readonly<Record<Exclude<CityId, typeof HOME_CITY>, Town>> = {
  // White and blue towers by the harbour
  haizhou: { walls: [30, 1, 8, 34, 1, 30, 34, 23], rise: 1 },
  // Blocks of red brick around the works
  jiangcheng: { walls: [24, 29, 23, 25, 24, 28, 32, 4], rise: 0.7 },
  // Grey stone and moss in the mountains
  yunling: { walls: [27, 23, 32, 33, 9, 22, 27, 23], rise: 0.4 },
  // Ochre and cream among the fields
  qinghe: { walls: [28, 26, 35, 5, 28, 10, 22, 26], rise: 0.35 },
  // Bleached by sun and salt
  nanwan: { walls: [30, 31, 5, 34, 8, 31, 30, 5], rise: 0.5 },
  // White walls by the lake
  yunhu: { walls: [8, 30, 27, 26, 30, 8, 27, 30], rise: 0.4 },
}

export function dressTown(o: RoadsideObject, city: CityId): void {
  if (city === HOME_CITY) return
  const { walls, rise } = TOWNS[city]
  if (o.t === 'crane') o.h = Math.max(CRANE, rise * o.h)
  if (o.t !== 'box') return
  const b: Building = o
  if (b.st === 'shop' || b.st === 'resi') b.col = walls[b.col] ?? b.col
  if (b.st === 'office') {
    b.h *= rise
    b.crown &&= b.h > CROWNED
  } else if (b.st === 'resi') {
    const floors = Math.floor((b.h - b.gf! - 1) / 3)
    const kept = Math.max(3, Math.round(rise * floors))
    b.h -= 3 * (floors - kept)
    if (b.roof && kept <= PITCHED)
      Object.assign(b, { form: 'gable', rc: city === 'nanwan' || city === 'jiangcheng' ? 1 : 0, roof: false })
  }
}
