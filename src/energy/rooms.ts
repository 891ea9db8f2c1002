/*
 * Lists what the energy modules export in one readonly tuple, in a fixed order.
 */
import { driving } from './driving'
import { listening } from './listening'
import { onMap } from './on-map'
import { stations } from './stations'
import { stops } from './stops'
import { energyScreen } from './view'

export const energyRooms = [driving, stations, stops, listening, onMap, energyScreen] as const
