/** What an edition of the game may set at its build. Whatever is absent keeps its usual value. */
export interface BuildProfile {
  /** name of the save's keys and database */
  storageNamespace?: string
  /** shown beside the title, and in the settings */
  edition?: string
  build?: { date: string; commit: string; dirty?: boolean }
  /** yuan */
  initialCash?: number
  freightUnlocked?: boolean
  /** yuan for each vehicle that is not free, and for each career's App */
  vehiclePrice?: number
  modeUnlockPrice?: number
  share?: boolean
  rank?: boolean
  cloudSave?: boolean
}

/** Put in by the build. */
declare const __BUILD_PROFILE__: BuildProfile | undefined

export const buildProfile: Readonly<BuildProfile> = typeof __BUILD_PROFILE__ === 'undefined' ? {} : __BUILD_PROFILE__

/** The price of a vehicle in yuan: a free one stays free in every edition. */
export const vehiclePrice = (usual: number): number => usual && (buildProfile.vehiclePrice ?? usual)

/** The price of a career's App in yuan. */
export const appPrice = (usual: number): number => buildProfile.modeUnlockPrice ?? usual
