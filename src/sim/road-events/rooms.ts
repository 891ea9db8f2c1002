/*
 * Gathers the method groups of the lottery and the road events in one readonly tuple.
 */
import { ambulance } from './ambulance'
import { ebikeRide } from './ebike'
import { ebikeView } from './ebike-view'
import { lottery } from './lottery'
import { rageDriver } from './rage'
import { roadworks } from './roadworks'

export const roadEventRooms = [lottery, ambulance, ebikeRide, ebikeView, roadworks, rageDriver] as const
