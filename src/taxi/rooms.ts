import { billing } from './bill'
import { following } from './chase/following'
import { chaseLanes } from './chase/lanes'
import { chaseTarget } from './chase/target'
import { comfort } from './comfort'
import { doors } from './doors'
import { expectedTime } from './expected-time'
import { fareRoute } from './fare-route'
import { hardBrakes } from './hard-brakes'
import { motionSickness } from './motion-sickness'
import { offers } from './offers'
import { orderChoices } from './order-choices'
import { orderStages } from './orders'
import { quiz } from './quiz'
import { regularOffers } from './regular-offers'
import { regularStory } from './regular-story'
import { ridePace } from './ride-pace'
import { rideSpeeding } from './ride-speeding'
import { rideTalk } from './ride-talk'
import { shiftTasks } from './shift-tasks'
import { songRequests } from './songs'
import { spots } from './spots'
import { venues } from './venues'

export const taxiRooms = [
  orderStages,
  orderChoices,
  offers,
  regularOffers,
  spots,
  venues,
  expectedTime,
  doors,
  rideTalk,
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
