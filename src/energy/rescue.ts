// Who runs dry waits for a van that brings a little fuel or charge. Money in minor units of 0.1 yuan, times in minutes.
import { asked, type EnergySession, minutesAfter, minutesFor, newSession, VENUE_FACTOR } from './refuelling'
import type { EnergyProfile } from './vehicles'

interface RescueQuote {
  priceMinor: number
  minutes: number
  level: number
  feeMinor: number
}

const RESCUE = {
  /** for coming, by career */
  feeMinor: { taxi: 300, freight: 300, bus: 600 } as Readonly<Record<string, number>>,
  level: 0.15,
  waitMinutes: 15,
} as const

export function rescueQuote(profile: EnergyProfile): RescueQuote {
  const { feeMinor, level, waitMinutes } = RESCUE
  const fee = feeMinor[profile.career] ?? feeMinor.taxi!
  return {
    priceMinor: asked(fee + Math.round(level * profile.fullCostMinor * VENUE_FACTOR.rescue), profile),
    minutes: waitMinutes + minutesFor(profile, 0, level, 'rescue'),
    level,
    feeMinor: asked(fee, profile),
  }
}

/** A rescue on its way. */
export function rescueSession(
  { seq, orderStage, clock }: Pick<EnergySession, 'seq' | 'orderStage'> & { clock: number },
  profile: EnergyProfile,
): EnergySession {
  const { priceMinor, minutes, level } = rescueQuote(profile)
  const session = newSession({
    seq,
    stationId: 'rescue',
    stationName: '道路救援',
    venue: 'rescue',
    stationKind: profile.kind === 'ev' ? 'charge' : 'fuel',
    orderStage,
    level: 0,
    clock,
  })
  return {
    ...session,
    option: 'rescue',
    targetLevel: level,
    minutesTotal: minutes,
    phase: 'running',
    rescuePriceMinor: priceMinor,
  }
}

/** Nothing flows before the van is there: the level changes with the last minute. */
export function advanceRescue(session: EnergySession, minutes: number): EnergySession {
  if (session.phase !== 'running') return session
  const minutesDone = minutesAfter(session, minutes)
  if (minutesDone < session.minutesTotal) return { ...session, minutesDone }
  const { targetLevel, rescuePriceMinor = 0 } = session
  return { ...session, minutesDone, level: targetLevel, paidMinor: rescuePriceMinor, phase: 'done' }
}
