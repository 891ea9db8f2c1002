// What the save holds of the delivery rider.

export interface DeliveryCareer {
  schemaVersion: number
  runs: number
  titlesSeen?: boolean
}

export interface DeliveryRun {
  schemaVersion: number
}
