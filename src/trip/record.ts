// What the save holds of road trips.

export interface TripCareer {
  schemaVersion: number
}

export interface Journey {
  schemaVersion: number
}
