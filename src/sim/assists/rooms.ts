/*
 * Gathers the four assist rooms in one readonly tuple, keeping their types apart.
 */
import { assists } from './assists'
import { blindSpots } from './blind-spot'
import { emergencyBraking } from './emergency-braking'
import { obstaclesAhead } from './obstacles-ahead'

export const assistRooms = [assists, emergencyBraking, blindSpots, obstaclesAhead] as const
