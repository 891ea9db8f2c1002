import type { Page } from '../../home/app-sheet'
import { InstallPage } from './install'
import { GarageLedger } from './ledger'
import { GarageLevel } from './level'
import { GaragePlaylist } from './playlist'
import { GarageRegulars } from './regulars'
import { DeliveryGearShop } from './rider-gear'
import { GarageTitles } from './titles'
import { GarageTurf } from './turf'
import { GarageVehicleCards } from './vehicle-card'

/** By the id of their App. */
export const APP_PAGES = {
  'bus-install': InstallPage,
  'freight-install': InstallPage,
  'delivery-install': InstallPage,
  garage: GarageVehicleCards,
  dgear: DeliveryGearShop,
  regs: GarageRegulars,
  playlist: GaragePlaylist,
  turf: GarageTurf,
  level: GarageLevel,
  ledger: GarageLedger,
  titles: GarageTitles,
} as Record<string, Page>
