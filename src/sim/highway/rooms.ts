/*
 * Joins the method groups of the highway into one readonly tuple. Those groups whose code is here
 * run with the simulation as `this`, and so reach one another's methods through it.
 */
import { forkGhosts } from './fork-ghosts'
import { forks } from './forks'
import { highwayGuide } from './guide'
import { passedRamp } from './passed-ramp'
import { section } from './section'
import { serviceAreaTraffic } from './service-area'
import { store } from './store'
import { toll } from './toll'
import { highwayTraffic } from './traffic'
import { highwayTrip } from './trip'

export const highwayRooms = [
  highwayTrip,
  highwayGuide,
  section,
  forks,
  forkGhosts,
  passedRamp,
  toll,
  highwayTraffic,
  serviceAreaTraffic,
  store,
] as const
