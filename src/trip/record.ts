// What the save holds of road trips.

export interface TripCareer {
  schemaVersion: number
  /** of all settled trips */
  totals: { km: number }
  footprint: { cities: string[]; roads: string[] }
}

export interface Journey {
  schemaVersion: number
}
