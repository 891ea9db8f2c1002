/*
 * Gathers the six groups of traffic-law methods, speed limits first, into one readonly tuple.
 */
import { lamps } from './lamps'
import { roadRules } from './road-rules'
import { signalLever } from './signal-lever'
import { speedLimits } from './speed-limits'
import { turnSignal } from './turn-signal'
import { urging } from './urging'

export const lawRooms = [speedLimits, roadRules, lamps, urging, signalLever, turnSignal] as const
