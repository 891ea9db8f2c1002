import { nearMisses } from './near-miss'
import { styleMoves } from './style'
import { topMode } from './top-mode'
import { turf } from './turf'

export const playRooms = [styleMoves, nearMisses, topMode, turf] as const
