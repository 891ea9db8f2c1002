// The map's taxi as everybody outside the map's package gets it: `cityMap().taxi`.
import { airport, placeFor, REG_HOME, regularHome, spots } from './places'
import { BOOK, bookPlaces } from './road-book'
import { savedSpot, shiftCity, TaxiMapSim } from './sim'

export const taxiMap = {
  ...{ Sim: TaxiMapSim, savedSpot, shiftCity },
  ...{ placeFor, spots, airport, REG_HOME, regularHome },
  ...{ BOOK, bookPlaces },
}

export type TaxiMap = typeof taxiMap
