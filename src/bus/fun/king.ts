// The king of the bus lane: charged by clean driving, called with the horn, and for some seconds all make way.
import type { FunRules } from '../config'
import type { BusKingState, FunEffect } from './record'

type Effects = readonly FunEffect[]

const NOTHING: Effects = Object.freeze([])
/**
 * Charge and time are built from fractions, so a total that rounding alone leaves just short of
 * its mark still counts as having reached it.
 */
const EPS = 1e-7

export const create = (): BusKingState => ({ phase: 'charging', value: 0, remainingSec: 0, uses: 0 })

export function award(king: BusKingState, points: number, { maxValue }: FunRules): Effects {
  // Points earned while he is ready, reigning or exhausted are dropped, not saved up for the next
  // charge.
  if (king.phase !== 'charging') return NOTHING
  king.value += points
  if (king.value < maxValue - EPS) return NOTHING
  // The surplus is cut off, because a saved king passes as ready only when his charge equals the
  // maximum exactly.
  king.value = maxValue
  king.phase = 'ready'
  return [{ kind: 'ready' }]
}

export function activate(king: BusKingState, { maxUses, durationSec }: FunRules): Effects {
  if (king.phase !== 'ready' || king.uses >= maxUses) throw new Error('公交王者尚未就绪')
  // The use is counted at the start, so tick compares a count that includes this reign: with two
  // uses allowed, the first ends in charging and the second in exhausted.
  Object.assign(king, { phase: 'active', value: 0, remainingSec: durationSec, uses: king.uses + 1 })
  return [{ kind: 'activated' }]
}

function end(king: BusKingState, phase: 'charging' | 'exhausted', reason: string): Effects {
  const wasActive = king.phase === 'active'
  Object.assign(king, { phase, value: 0, remainingSec: 0 })
  return wasActive ? [{ kind: 'ended', reason }] : NOTHING
}

/** @param reason ends his reign at once */
export function tick(king: BusKingState, dt: number, reason: string | null, { maxUses }: FunRules): Effects {
  if (king.phase !== 'active') return NOTHING
  king.remainingSec -= dt
  if (!reason && king.remainingSec > EPS) return NOTHING
  return end(king, king.uses < maxUses ? 'charging' : 'exhausted', reason ?? 'expired')
}

export const finish = (king: BusKingState): Effects => end(king, 'exhausted', 'run-ended')
