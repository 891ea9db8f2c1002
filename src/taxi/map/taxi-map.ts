// The map's taxi as everybody outside the map's package gets it: `cityMap().taxi`.
import { curbTarget } from '../../sim/on-map/kerbs'
import { TAXI_CITIES } from '../cities'
import { SIGHT } from './landmark-lines'
import { airport, placeFor, REG_HOME, regularHome, spots } from './places'
import { BOOK, bookPlaces } from './road-book'
import { savedSpot, shiftCity, TaxiMapSim } from './sim'
import { chaseStop } from './street-events'

/**
 * Gathers the class, functions and tables under one object, so that callers depend on it and not
 * on the single modules. `curbTarget` is called `target` here.
 */
export const taxiMap = {
  ...{ Sim: TaxiMapSim, CITIES: TAXI_CITIES, savedSpot, shiftCity },
  ...{ placeFor, spots, airport, REG_HOME, regularHome, target: curbTarget },
  ...{ BOOK, bookPlaces, SIGHT, chaseStop },
}

/**
 * Derived from the object, so a new member needs no second declaration.
 */
export type TaxiMap = typeof taxiMap
