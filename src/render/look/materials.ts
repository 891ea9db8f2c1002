// The one set of materials that every street, vehicle, person and sign is drawn with. It lives as long as the page: a
// street that is gone frees its geometry only, and a new one compiles nothing.

import {
  AdditiveBlending,
  DoubleSide,
  MeshBasicMaterial,
  MeshLambertMaterial,
  PointsMaterial,
  type Texture,
} from 'three'
import type { Cell } from '../geometry'
import { buildFacade } from './atlases/facade-atlas'
import { createNameAtlas, type NameAtlas } from './atlases/name-atlas'
import { buildText } from './atlases/text-atlas'
import { windowLights } from './atlases/window-lights'
import { facadePatch } from './shaders/facade-patch'
import { figurePatch } from './shaders/figure-patch'
import { lightPatch } from './shaders/light-patch'
import { textPatch, tunnelPatch } from './shaders/patches'
import { glowPatch } from './shaders/street-patch'
import { paintPatch, tailLampPatch, vehiclePatch, vehicleSnowPatch } from './shaders/vehicle-patch'
import { waterPatch } from './shaders/water-patch'
import { dotTex, glowTex, surfaceTex } from './textures'
import { surfaces } from './uniforms'

export interface Materials {
  /** most of the street, and the people in it */
  base: MeshLambertMaterial
  /**
   * The same for instances. Each kind needs another shader, which the library would look for anew in every picture if they
   * shared one material.
   */
  instanced: MeshLambertMaterial
  /** people who walk, in colours of their own, and those with bones */
  walkers: MeshLambertMaterial
  skinned: MeshLambertMaterial
  /** building fronts, with windows from the facade atlas */
  facade: MeshLambertMaterial
  /** signs, with texts from the text atlas */
  text: MeshBasicMaterial
  /** water under bridges */
  water: MeshLambertMaterial
  /** destination signs, with names from the name atlas */
  venueText: MeshBasicMaterial
  /** light points of lamps at night */
  pts: PointsMaterial
  /** instanced vehicle bodies in their paint */
  carBody: MeshLambertMaterial
  /** instanced glass, wheels, lamps and trim */
  vehicleFixed: MeshLambertMaterial
  /** instanced brake lamps */
  brake: MeshBasicMaterial
  /** lenses of signals, bright in any haze */
  lens: MeshBasicMaterial
  /** digits of a signal's countdown */
  sigText: MeshBasicMaterial
  sky: MeshBasicMaterial
  /** the zone to stop in; cloned for docks and bays */
  zone: MeshBasicMaterial
  glowTex: Texture
  dotTex: Texture
}

let set: Materials | undefined
let names: NameAtlas | undefined

const nameAtlas = (): NameAtlas => {
  names ??= createNameAtlas()
  return names
}

/** The cell of a destination's name in the name atlas. */
export const venueCell = (text: string, vertical?: boolean): Cell => nameAtlas().cell(text, vertical)

/** Builds the set on the first call, once the routes and names that signs carry are known. */
export function materials(): Materials {
  set ??= create()
  return set
}

function create(): Materials {
  const texts = buildText()
  const facadeByDay = buildFacade()
  surfaces.asphalt.value = surfaceTex()
  surfaces.windowLights.value = windowLights()
  const signs = { vertexColors: true, alphaTest: 0.45, alphaToCoverage: true }
  const glow = glowTex()
  const plain = () => glowPatch(new MeshLambertMaterial({ vertexColors: true }))
  const figure = () => figurePatch(new MeshLambertMaterial({ vertexColors: true }))
  return {
    base: plain(),
    instanced: plain(),
    walkers: figure(),
    skinned: figure(),
    facade: facadePatch(new MeshLambertMaterial({ vertexColors: true, map: facadeByDay })),
    text: textPatch(new MeshBasicMaterial({ ...signs, map: texts })),
    water: waterPatch(new MeshLambertMaterial({ vertexColors: true })),
    venueText: textPatch(new MeshBasicMaterial({ ...signs, map: nameAtlas().tex })),
    pts: new PointsMaterial({
      map: glow,
      size: 3.6,
      sizeAttenuation: true,
      transparent: true,
      depthWrite: false,
      blending: AdditiveBlending,
      color: '#ffd9a0',
      opacity: 0,
    }),
    carBody: paintPatch(tunnelPatch(lightPatch(new MeshLambertMaterial({ color: '#fff', vertexColors: true })), false)),
    vehicleFixed: vehiclePatch(vehicleSnowPatch(new MeshLambertMaterial({ vertexColors: true }))),
    brake: tailLampPatch(new MeshBasicMaterial({ color: '#fff' })),
    lens: new MeshBasicMaterial({ vertexColors: true, fog: false }),
    sigText: textPatch(new MeshBasicMaterial({ ...signs, map: texts, fog: false })),
    sky: new MeshBasicMaterial({ vertexColors: true, side: DoubleSide, fog: false, depthWrite: false }),
    zone: new MeshBasicMaterial({ color: '#28dc78', transparent: true, opacity: 0.42, depthWrite: false }),
    glowTex: glow,
    dotTex: dotTex(),
  }
}
