// What the save holds of the bus company.

export interface BusCareer {
  selectedVehicleId: string
  ownedVehicles: string[]
  lastReceipt: { acknowledged: boolean } | null
}

/** One run of a route. */
export interface BusRun {
  runId: string
  vehicleId: string
  phase: string
  complete: boolean
  fun?: object
}
