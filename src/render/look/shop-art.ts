// The materials of signs and storefronts: the street's own, with a picture in it.
import { Mesh, MeshLambertMaterial, SRGBColorSpace, Texture } from 'three'
import { Buf, UP, WHITE } from '../geometry'
import { addResources } from '../scene-resources'
import type { BoardArt } from './map-art'
import { addPatch } from './patches'
import { cellOf, type Sheet } from './sheet'
import { glowPatch } from './street-patch'
import { mipmapped } from './textures'

/** how much of its own colour a lit picture gives off at night */
const SHINE = 0.9

/** @param name under which its shader and picture are made ready before a drive */
export function boardArt(name: string, picture: HTMLImageElement, sheet: Sheet): BoardArt {
  const map = Object.assign(mipmapped(new Texture(picture)), { anisotropy: 4, colorSpace: SRGBColorSpace })
  const [flat, lit] = [0, SHINE].map(shine =>
    addPatch(glowPatch(new MeshLambertMaterial({ vertexColors: true, map })), {
      key: 'vq-signage-v1',
      uniforms: { shine: { value: shine } },
      head: 'uniform float shine;',
      emission: 'totalEmissiveRadiance += shine * glow * diffuseColor.rgb;',
    }),
  ) as [MeshLambertMaterial, MeshLambertMaterial]
  addResources({ [name]: { make: () => ({ objects: [flat, lit].map(material => new Mesh(sample(), material)) }) } })
  return { cell: key => cellOf(sheet, key), material: isLit => (isLit ? lit : flat) }
}

function sample() {
  const buffer = new Buf('t')
  buffer.quad([0, 0, 0], [1, 0, 0], [1, 0, 1], [0, 0, 1], UP, WHITE, null, Array(8).fill(0))
  return buffer.geom()!
}
