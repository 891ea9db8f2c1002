/*
 * Gathers the method objects of this folder into one read-only list.
 */
import { nearMisses } from './near-miss'
import { streetRace } from './race'
import { styleMoves } from './style'
import { topMode } from './top-mode'
import { turf } from './turf'

export const playRooms = [styleMoves, nearMisses, topMode, streetRace, turf] as const
