// The materials of signs and storefronts: the street's own, with a picture in it.
import { Mesh, MeshLambertMaterial, SRGBColorSpace, type Texture } from 'three'
import { Buf, UP, WHITE } from '../geometry'
import { addResources } from '../scene-resources'
import type { BoardArt } from './map-art'
import { addPatch } from './shaders/patches'
import { glowPatch } from './shaders/street-patch'
import { cellOf, type Sheet } from './sheet'
import { mipmapped } from './textures'

/** how much of its own colour a lit picture gives off: by day, which keeps a shop in the shade lit, and at night */
const SHINE = { day: 0.15, night: 0.9 }

/**
 * The picture repeats, and what glows is taken from its second repeat: so lit and unlit things are one mesh.
 * @param name under which its shader and picture are made ready before a drive
 */
export function boardArt(name: string, picture: Texture, sheet: Sheet): BoardArt {
  const map = Object.assign(mipmapped(picture, true), { anisotropy: 4, colorSpace: SRGBColorSpace })
  // The cells count from below.
  map.repeat.y = -1
  map.offset.y = 1
  const material = addPatch(glowPatch(new MeshLambertMaterial({ vertexColors: true, map })), {
    key: 'vq-signage-v2',
    emission: `totalEmissiveRadiance += step(1.0, vMapUv.x) * mix(${SHINE.day}, ${SHINE.night}, glow) * diffuseColor.rgb;`,
  })
  addResources({ [name]: { make: () => ({ objects: [new Mesh(sample(), material)] }) } })
  return {
    material,
    cell(key, lit) {
      const cell = cellOf(sheet, key)
      return cell && lit ? [cell[0] + 1, cell[1], cell[2], cell[3]] : cell
    },
  }
}

function sample() {
  const buffer = new Buf('t')
  buffer.quad([0, 0, 0], [1, 0, 0], [1, 0, 1], [0, 0, 1], UP, WHITE, null, Array(8).fill(0))
  return buffer.geom()!
}
