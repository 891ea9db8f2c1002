// What a card may say of the career whose home screen the player has. Amounts are yuan.

/** A bus line in the words of its cards. */
export interface RoutePresentation {
  id: string
  name: string
  /** it sells monthly passes */
  passes: boolean
  theme?: string
  passengers: string
  heading: string
  lead: string
  note: string
}

export interface BusFigures {
  app: 'bus'
  busRuns: number
  busComplete: number
  busRoute: RoutePresentation
  busKm: number
  busStars: number
  busMembers: number
  /** of the last run on this line, or empty */
  busHighlight: string
}

export interface FreightFigures {
  app: 'freight'
  freightRuns: number
  freightDelivered: number
  freightKm: number
  freightPoints: number
  freightCity: string
  freightVehicles: number
}

export interface DeliveryFigures {
  app: 'delivery'
  deliveryRuns: number
  deliveryDelivered: number
  deliveryIncome: number
  deliveryCost: number
  deliveryShops: number
  deliveryCommunities: number
}

export type CareerStats = { mortgageRemainingTerms: number } & (
  | { app: 'taxi' }
  | BusFigures
  | FreightFigures
  | DeliveryFigures
)

/** What a driver does on a line. */
export const routeCopy = ({ name, lead, passes }: RoutePresentation): string =>
  `驾驶 ${name}，${lead}${passes ? '经营线路口碑和月卡，收入带回家。' : '照顾旅客、经营线路口碑，收入带回家。'}`

/** "101 社区线口碑 2 星，本期月卡 18 人" */
export const routeStanding = ({ busRoute, busStars, busMembers }: BusFigures): string =>
  `${busRoute.name}口碑 ${busStars} 星${busRoute.passes ? `，本期月卡 ${busMembers} 人` : ''}`

/** Who rides a line, as a cell of a card. */
export const riders = ({ busRoute, busMembers }: BusFigures): [string, string] =>
  busRoute.passes ? ['本期月卡', `${busMembers} 人`] : ['服务乘客', busRoute.passengers]
