// What the map of seven cities is made of, in the order in which it is installed.
import { cityMap } from '../../map/loaded'
import landmarksAddress from '../../render/landmarks/landmarks.package?package'
import detailAddress from '../../render/map-pictures/detail.package?package'
import groundAddress from '../../render/map-pictures/ground.package?package'
import plantsAddress from '../../render/map-pictures/plants.package?package'
import signsAddress from '../../render/map-pictures/signs.package?package'
import storefrontsAddress from '../../render/map-pictures/storefronts.package?package'
import mapAddress from './map.package?package'
import type { MapPart, MapSource } from './map-package'
import { packageModule } from './packages'

function signTexts(): string[] {
  // The map part must be installed by now: the loader calls this only after going through its
  // parts, and a failed map part stops it before that.
  const { queries, world } = cityMap()!
  const hubTexts = queries.hubs.flatMap(hub => [hub.name, `${queries.edge(hub.to.edge)!.name} →`])
  // Edges may share a name, and a hub's name may equal another text, so the set keeps one of each.
  return [...new Set([...queries.edges.map(edge => edge.name), '枢纽', ...hubTexts, ...world.signTexts()])]
}

const optional = (name: string, address: string): MapPart => ({
  name,
  load: packageModule(address),
  optional: true,
})

/**
 * The map comes first because it alone is required: if it fails, loading ends there and a new try
 * starts with it again. A picture that fails is passed over.
 */
export const mapParts: MapSource = {
  parts: [
    { name: 'map', load: packageModule(mapAddress) },
    optional('detail', detailAddress),
    optional('ground', groundAddress),
    optional('plants', plantsAddress),
    optional('landmarks', landmarksAddress),
  ],
  art: [optional('storefronts', storefrontsAddress), optional('signs', signsAddress)],
  signTexts,
}
