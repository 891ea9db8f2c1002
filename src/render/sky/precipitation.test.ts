/*
 * Runs rain, snow, lightning and the rainbow without a renderer and checks the numbers they leave:
 * particle counts, flake positions, light intensity and corner coordinates. `scene` casts a bare
 * object to a SceneObject, so a field that `update` newly reads must be added there.
 */
import { Fog, HemisphereLight, PerspectiveCamera, Scene } from 'three'
import { expect, it } from 'vitest'
import { World } from '../../world/world'
import type { SceneObject } from '../scene-object'
import { daylightAt } from './daylight'
import { Lightning } from './lightning'
import { Precipitation } from './precipitation'
import { rainbowPos } from './top-mode-sky'

const world = new World(1)
const camera = new PerspectiveCamera()
const scene = (weatherState: object, more = {}) =>
  ({ t: 0, world, p: { z: 30, x: 3.5, psi: 0 }, weatherState, ...more }) as unknown as SceneObject

interface Place {
  /** on a weak phone */
  low?: boolean
  /** switched off in the settings */
  off?: boolean
  /** in a tunnel */
  sheltered?: boolean
}
const noCounts = { rainCount: 0, snowCount: 0 }

// Rain without a storm falls at 0.88 of full strength: 320 * 0.88 gives 282, and 140 * 0.88 gives
// 123 on a weak phone. Sleet halves that to 141, and any snow at all keeps the ripples away.
it.each([
  ['a storm', { wet: 1, storm: 1 }, {}, { rainCount: 320, ripples: 32 }],
  ['rain', { wet: 1 }, {}, { rainCount: 282, ripples: 32 }],
  ['rain on a weak phone', { wet: 1 }, { low: true }, { rainCount: 123, ripples: 0 }],
  ['sleet', { wet: 0.5, snow: 0.5 }, {}, { rainCount: 141, snowCount: 110, ripples: 0 }],
  ['rain that nobody wants to see', { wet: 1 }, { off: true }, { ripples: 0 }],
  ['rain over a tunnel', { wet: 1 }, { sheltered: true }, { ripples: 0 }],
] as const)('in %s so much falls', (_, weather, { low = false, off = false, sheltered = false }: Place, seen) => {
  const precipitation = new Precipitation()
  precipitation.update(scene(weather, { sheltered: () => sheltered }), camera, !off, low, 0)
  const { rainCount, snowCount, ripples } = precipitation
  expect({ rainCount, snowCount, ripples: ripples.count }).toEqual({ ...noCounts, ...seen })
})

it('it stands while the game is paused, and never falls into the driver’s face', () => {
  const precipitation = new Precipitation()
  const { position } = precipitation.snow.mesh.geometry.attributes
  const at = (t: number) => {
    // An unchanged `t` makes a time step of 0, so nothing may move.
    precipitation.update(scene({ snow: 1 }, { t }), camera, true, false, 0)
    return [...position.array]
  }
  const paused = at(5)
  expect(at(5)).toEqual(paused)
  let nearest = Number.POSITIVE_INFINITY
  // Steps of 0.1 s are the longest that `update` lets through; larger ones would be cut.
  for (let t = 5; t < 60; t += 0.1) {
    const flakes = at(t)
    // The camera stays at the origin, so x and z alone give the level distance to it.
    for (let i = 0; i < flakes.length; i += 3) nearest = Math.min(nearest, Math.hypot(flakes[i], flakes[i + 2]))
  }
  expect(nearest).toBeGreaterThan(2.9)
})

it('lightning raises the light of the hour, and leaves nothing behind', () => {
  const light = daylightAt(15, 1, 1)
  const stage = { cam: camera, scale: 1, roadTh: 0, roadY: 0 }
  const lit = { scene: new Scene(), hemi: new HemisphereLight(), fog: new Fog('#000') }
  const lightning = new Lightning(lit)
  const show = (a: number) => {
    // Set back before each update, so the ratio holds only what this one flash adds.
    lit.hemi.intensity = light.hemiI
    lightning.update(a ? { a, near: 0.3, az: 0, flip: false } : null, light, stage)
    return lit.hemi.intensity / light.hemiI
  }
  expect(show(1)).toBeCloseTo(1 + 1.4 * 0.65)
  expect(show(0)).toBe(1)
  expect(lit.scene.children).toHaveLength(0)
})

it('the rainbow meets the ground 50° from the road’s middle, however high it is', () => {
  for (const apex of [7, 16, 26]) {
    const corners = rainbowPos(apex, new Float32Array(65 * 6))
    // Each of the 65 steps across the bow has two corners of three numbers, the inner one first.
    const inner = Array.from({ length: 65 }, (_, k) => [corners[6 * k], corners[6 * k + 1]])
    // Step 32 is the middle, and offset 4 the height of its outer corner: about 80.3 for an apex
    // of 16°.
    expect(corners[32 * 6 + 4]).toBeCloseTo(280 * Math.tan((apex * Math.PI) / 180), 1)
    const foot = inner.findIndex(([, y]) => y >= 0)
    // 280 * tan 50° is about 333.7, so the inner edge must cross the ground between 333 and 334.
    expect(Math.abs(inner[foot][0])).toBeLessThan(334)
    expect(Math.abs(inner[foot - 1][0])).toBeGreaterThan(333)
  }
})
