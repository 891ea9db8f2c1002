// What cards say of a career, gathered from the save. Nothing here changes it.
import { cityName } from '../../atlas/cities'
import { type CareerId, shownCareer } from '../../career/careers'
import type { Career, Save } from '../../career/record'
import { lifetime } from '../../delivery/profile'
import { titleConfig as riderTitles } from '../../delivery/shop/titles'
import { deliveryCityCount, world } from '../../delivery/world'
import { mortgageView } from '../../family/home/mortgage'
import { HH } from '../../family/households'
import { newFam } from '../../family/record'
import { format } from '../../family/text'
import type { Milestone } from '../../family/wishes/milestones'
import { recordOf } from '../../freight/career'
import { titleConfig as freightTitles } from '../../freight/honours'
import type { CareerStats, DeliveryFigures, FreightFigures } from '../../social/notes/career-stats'
import type { EarnedTitle } from '../../social/notes/collections'
import type { FamilyLife } from '../../social/notes/family'
import type { Savings } from '../../social/notes/savings'
import { HOME } from '../../social/notes/texts'
import { growOf, level } from '../../taxi/driver/tiers'
import { TDESC, TNAME, TORDER, TREAL } from '../../taxi/driver/titles'
import type { Game } from '../game'
import { inspect } from '../save/rules'

/**
 * Only the save and the bus part are read here, so a caller can pass less than a whole game.
 */
type Sources = Pick<Game, 'data' | 'bus'>

/**
 * Where there is no mortgage view the answer is 0, so the cards always get a number.
 */
export const mortgageTerms = (career: Career): number => mortgageView(career)?.remainingTerms ?? 0

function freightFigures({ career }: Save): FreightFigures {
  const { totals, points, city, owned } = recordOf(career)
  return {
    app: 'freight',
    freightRuns: totals.runs,
    freightDelivered: totals.delivered,
    freightKm: totals.km,
    freightPoints: points,
    freightCity: cityName(city),
    freightVehicles: owned.length,
  }
}

/**
 * Money is kept in tenths and leaves as whole units with a decimal: an incomeMinor of 125 becomes
 * 12.5. Shops and communities are counted from the world and not from the career.
 */
function deliveryFigures({ career }: Save): DeliveryFigures {
  const { runs, delivered, incomeMinor, costMinor } = lifetime(career.delivery)
  return {
    app: 'delivery',
    deliveryRuns: runs,
    deliveryDelivered: delivered,
    deliveryIncome: incomeMinor / 10,
    deliveryCost: costMinor / 10,
    deliveryShops: world().merchants.size,
    deliveryCommunities: deliveryCityCount('communities'),
  }
}

/** Of the home screen's career; one whose record can't be trusted speaks as the taxi. */
export function shareCareerStats({ data, bus }: Sources): CareerStats {
  const home = shownCareer(data.career)
  // The taxi has no entry, as it has no figures of its own here, and the bus entry is undefined
  // while the bus part is absent.
  const own = { bus: bus?.share.figures, freight: freightFigures, delivery: deliveryFigures }
  // The record is inspected before its figures are read, so a reader never has to cope with a
  // broken one. The taxi, a failed inspection and an absent bus part all end in a falsy value,
  // which the next line turns into the taxi's card.
  const figures = home !== 'taxi' && inspect(home, data).ok && own[home]?.(data)
  return { ...(figures || { app: 'taxi' }), mortgageRemainingTerms: mortgageTerms(data.career) }
}

export function savingsOf(game: Sources): Savings {
  // A save without km or stGood counts them as 0. The share of good ones is null and not 0 while
  // stN is 0 or missing, so that no rating differs from a bad one; 47 of 50 gives 94.
  const { cash, score, trips, days, km = 0, stN, stGood = 0, titles, fam } = game.data.career
  return {
    ...{ cash, score, trips, days, km },
    good: stN ? Math.round((stGood / stN) * 100) : null,
    titles: TORDER.filter(id => titles[id]).length,
    hh: fam.picked ? format(HH[fam.hh].name, fam) : '',
    ...shareCareerStats(game),
  }
}

export function familyLifeOf(game: Sources, milestone: Milestone | null): FamilyLife {
  const { career } = game.data
  // A career without a family gets a new one for this card only; it is not put into the save.
  const { cash, score, trips, days, fam = newFam() } = career
  const { short: lv, name: lvName } = level(growOf(career))
  const home = format(HOME[fam.hh], fam)
  return {
    kind: 'snow',
    staged: true,
    cash,
    score,
    trips,
    days,
    lv,
    lvName,
    home,
    milestone,
    ...shareCareerStats(game),
  }
}

type WallRow = { id: string; name: string; desc: string; real?: boolean; n?: number }

/**
 * Copies each row, so the shared title lists stay as they are. An id without a count gets n
 * undefined, which earnedTitle takes as not earned.
 */
const counted = (wall: readonly WallRow[], counts: Partial<Record<string, number>> = {}): WallRow[] =>
  wall.map(title => ({ ...title, n: counts[title.id] }))

/**
 * Each wall lists the titles still to be earned as well, because earnedTitle takes its total from
 * the length.
 */
const WALLS: Record<CareerId, (game: Sources) => WallRow[]> = {
  taxi: ({ data }) =>
    TORDER.map(id => ({ id, name: TNAME[id], desc: TDESC[id], real: TREAL.includes(id), n: data.career.titles[id] })),
  bus: ({ bus }) => bus?.titlesModel(true).titles.map(it => ({ ...it, desc: it.condition, n: it.count })) ?? [],
  // A career without a freight record still shows its full wall, with nothing earned on it.
  freight: ({ data }) => counted(freightTitles, data.career.freight?.titles?.counts),
  delivery: ({ data }) => counted(riderTitles, data.career.delivery?.titles),
}

/** Null unless it is earned, and hangs on the wall of the home screen's career. */
export function earnedTitle(game: Sources, career: CareerId, id: string): EarnedTitle | null {
  // Any career but the shown one gets an empty wall, so the search below finds nothing and the
  // answer is null.
  const wall = career === shownCareer(game.data.career) ? WALLS[career](game) : []
  // A count of 0 is dropped like a missing one, which is why n can be asserted below. With 3 of 12
  // titles earned, got is 3 and all is 12.
  const earned = wall.filter(({ n }) => n)
  const title = earned.find(title => title.id === id)
  if (!title) return null
  return { name: title.name, desc: title.desc, n: title.n!, real: !!title.real, got: earned.length, all: wall.length }
}
