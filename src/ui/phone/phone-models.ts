// Which career shows what on the phone.
import { projectEnergyPhone } from '../../energy/screens/models/phone'
import type { PhoneModels } from '../cockpit/phone/phone-view'
import { projectPhoneMap } from './models/mini-map'
import { projectOfferRoute } from './models/offer-route'
import { projectPhone } from './models/snapshot'

interface Pictures {
  /** the owner's medal of a tier */
  medal(tier: number): string
}

export const createPhoneModels = ({ medal }: Pictures): PhoneModels => ({
  project(sim, game) {
    // A career with a phone of its own answers for the whole snapshot; nothing below, the verdict
    // included, is added to it.
    const own = game.driveEntry.career()?.phone?.(sim)
    if (own) return own
    const snapshot = projectPhone(sim, {
      career: game.data.career,
      challenge: game.data.challenge,
      ticketOpen: Boolean(game.trip?.ticketOpen()),
      medal,
      familyText: game.family.fx,
      energyCard: projectEnergyPhone,
    })
    // The verdict comes straight from the drive and is null without one, so the key is there in
    // each of these snapshots.
    return { ...snapshot, verdict: sim.verdictView?.model ?? null }
  },
  // Called for its effect alone: the result is dropped, and without an offer nothing happens.
  prepareOffer: sim => void (sim.offer && projectOfferRoute(sim, sim.offer)),
  // `roads` is spread in last, so the career's roads win over any in `size`.
  projectMap: (sim, targetZ, kind, size) => projectPhoneMap(sim, targetZ, kind, { ...size, roads: sim.career.roads }),
})
