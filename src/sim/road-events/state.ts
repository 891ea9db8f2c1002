export interface EventState {
  /** looks left for a shop that a rider can come out of, and s since the last */
  looks: number
  sinceLook: number
  /** roadworks already announced, by road position */
  announced: Record<number, boolean>
}

export const newEventState = (): EventState => ({ looks: 0, sinceLook: 0, announced: {} })
