// Which career shows what on the phone.
import { activeCareer, type CareerId } from '../../career/careers'
import { projectEnergyPhone } from '../../energy/screens/models'
import type { Drive, Game } from '../../shell/game'
import type { PhoneModels } from '../cockpit/phone-view'
import type { PhoneDrive } from './models/drive'
import { projectPhoneMap } from './models/mini-map'
import { type PhoneSnapshot, projectPhone } from './models/snapshot'

/** A career whose phone is not that of a taxi. */
type Projection = (sim: Drive, game: Game) => PhoneSnapshot

interface Pictures {
  /** the owner's medal of a tier */
  medal(tier: number): string
}

export const createPhoneModels = (
  { medal }: Pictures,
  careers: Partial<Record<CareerId, Projection>> = {},
): PhoneModels => ({
  project(sim, game) {
    const career = careers[activeCareer(game.data) ?? 'taxi']
    if (career) return career(sim, game)
    const drive: PhoneDrive = sim
    const snapshot = projectPhone(drive, {
      career: game.data.career,
      challenge: game.data.challenge,
      ticketOpen: Boolean(game.trip?.ticketOpen()),
      medal,
      familyText: game.family?.fx,
      energyCard: projectEnergyPhone,
    })
    return { ...snapshot, verdict: drive.verdictView?.model ?? null }
  },
  projectMap: (sim, targetZ, kind, size) => projectPhoneMap(sim, targetZ, kind, { ...size, roads: sim.career.roads }),
})
