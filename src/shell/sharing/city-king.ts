// The weekly leaderboard in the game, on a host that has one. A settlement is counted on its candidate, and sent once it
// is confirmed. The sheet is the part "cityKing".
import type { CareerId } from '../../career/careers'
import type { Career } from '../../career/record'
import { dateKey } from '../../core/dates'
import type { Leaderboard } from '../../social/city-king/answers'
import { createRankClient, type RankClient } from '../../social/city-king/client'
import { createRises } from '../../social/city-king/rise'
import { addSettlement, isRanked, type RankedCareer, weekTotal } from '../../social/city-king/totals'
import { homeEntry, receiptLine } from '../../social/screens/rank-lines'
import type { TaxiDaySummary } from '../../taxi/settlement'
import type { CityKingModel } from '../../ui/home/models/garage-model'
import type { RankLine } from '../../ui/kit/receipt/rank-line'
import type { ChannelAdapter } from '../channel'
import type { Game } from '../game'
import { refreshShareState } from './redraw'

export interface CityKing {
  readonly client: RankClient
  sheet?: { open(career: RankedCareer, daily: boolean): void; render(): void }
  /** for the home screen, while there is a board for its career */
  entry(career: CareerId): CityKingModel | null
  /** for a receipt @param daily it counts as today's challenge */
  line(career: RankedCareer, key: string, daily: boolean): RankLine | null
  /** @param daily on the board of today's challenge */
  open(career: CareerId, daily?: boolean): void
  /** Adds a receipt to the week of a candidate. The answer is called when that has become the live save. */
  count(scope: string, receipt: unknown, candidate: Career): (() => void) | undefined
}

/** Of a bus or a truck. */
interface RunReceipt {
  runId: string
  money: { netMinor: number }
  adBuff?: { totalMinor: number }
  /** it was settled before */
  duplicate?: true
}

export function createCityKing(game: Game, leaderboard: Leaderboard, store: ChannelAdapter['storage']): CityKing {
  const { clock } = game
  const client = createRankClient(leaderboard, clock, () => refreshShareState(game))
  const { rise, begin } = createRises(store, clock.now)

  /** The challenge has the device's date, its board Beijing's. */
  function dailyFacts({ daily, dailyN, net, trips }: TaxiDaySummary) {
    const counts = !!daily && !!dailyN
    const isToday = daily?.key === dateKey(new Date(clock.now()))
    return { dailyExpired: counts && !isToday, dailyNet: counts && isToday && trips > 0 ? net : 0 }
  }

  function countShift(summary: TaxiDaySummary, candidate: Career) {
    summary.rankKey = clock.now().toString(36)
    const record = !!addSettlement(candidate, 'taxi', summary.net, clock.now())?.record
    const key = `taxi:${summary.rankKey}`
    return () => void client.afterSettle(game.data.career, 'taxi', { key, record, ...dailyFacts(summary) })
  }

  function countRun(scope: RankedCareer, { runId, money, adBuff, duplicate }: RunReceipt, candidate: Career) {
    if (duplicate) return undefined
    const net = (money.netMinor + (adBuff?.totalMinor ?? 0)) / 10
    const record = !!addSettlement(candidate, scope, net, clock.now())?.record
    const settled = { key: `${scope}:${runId}`, record, dailyExpired: false, dailyNet: 0 }
    return () => {
      begin(settled.key)
      void client.afterSettle(game.data.career, scope, settled)
    }
  }

  const cityKing: CityKing = {
    client,
    entry: career => (isRanked(career) && client.isOn() ? homeEntry(client, career) : null),

    line(career, key, daily) {
      const week = weekTotal(game.data.career, career, clock.now())
      return client.isOn() ? receiptLine(client, { career, key, daily, week, rise }) : null
    },

    open(wanted, daily = false) {
      if (!client.isOn() || !game.mainParts.prepare('cityKing', () => cityKing.open(wanted, daily))) return
      const career = isRanked(wanted) ? wanted : 'taxi'
      void client.syncWeek(game.data.career)
      cityKing.sheet?.open(career, daily && career === 'taxi')
    },

    count(scope, receipt, candidate) {
      if (scope === 'taxi') return countShift(receipt as TaxiDaySummary, candidate)
      return isRanked(scope) ? countRun(scope, receipt as RunReceipt, candidate) : undefined
    },
  }
  return cityKing
}
