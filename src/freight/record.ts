// What the save holds of the freight career.

export interface FreightCareer {
  owned: string[]
  lastReceipt: { acknowledged: boolean } | null
}

/** One load, from its pickup to its settlement. */
export interface FreightRun {
  seq: number
  vehicleId: string
  phase: 'pickup' | 'loading' | 'transit' | 'unloading' | 'completed'
}
