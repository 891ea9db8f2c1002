/*
 * Gathers the taxi game's rooms from the chase, comfort, fare, orders, regulars and talk folders,
 * with the shift tasks added, into one constant list. The array holds the imported values
 * themselves, not copies.
 */
import { following } from './chase/following'
import { chaseLanes } from './chase/lanes'
import { chaseTarget } from './chase/target'
import { comfort } from './comfort/comfort'
import { hardBrakes } from './comfort/hard-brakes'
import { motionSickness } from './comfort/motion-sickness'
import { ridePace } from './comfort/ride-pace'
import { rideSpeeding } from './comfort/ride-speeding'
import { billing } from './fare/bill'
import { fareRoute } from './fare/fare-route'
import { doors } from './orders/doors'
import { expectedTime } from './orders/expected-time'
import { offers } from './orders/offers'
import { orderChoices } from './orders/order-choices'
import { orderStages } from './orders/orders'
import { spots } from './orders/spots'
import { venues } from './orders/venues'
import { regularOffers } from './regulars/regular-offers'
import { regularStory } from './regulars/regular-story'
import { shiftTasks } from './shift-tasks'
import { quiz } from './talk/quiz'
import { rideTalk } from './talk/ride-talk'
import { songRequests } from './talk/songs'
import { regularTalk } from './talk/story'
import { words } from './talk/words'

/**
 * `as const` makes this a readonly tuple that keeps the type of each entry at its place; without
 * it they would merge into a plain array of one union type. An import alone doesn't put a room in
 * the list: it has to be named here too.
 */
export const taxiRooms = [
  orderStages,
  orderChoices,
  offers,
  regularOffers,
  spots,
  venues,
  expectedTime,
  doors,
  words,
  rideTalk,
  regularTalk,
  quiz,
  songRequests,
  rideSpeeding,
  comfort,
  hardBrakes,
  ridePace,
  motionSickness,
  following,
  chaseTarget,
  chaseLanes,
  fareRoute,
  billing,
  regularStory,
  shiftTasks,
] as const
