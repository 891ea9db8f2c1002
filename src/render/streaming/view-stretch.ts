// Highways and wide water open the view. All of it moves by small steps, one a picture, so that fog never jumps.
import { clamp } from '../../core/math'
import { C } from '../../world/constants'
import type { Segment } from '../../world/segments'
import type { World } from '../../world/world'
import { RING_R } from '../sky/sky'

const HIGHWAY = 1.35
const SEA = 1.8
const STEP = 0.01
const CLOSE = 0.004
/** segments before and behind the camera in which wide water flattens the ring of buildings */
const SHORE = 12

const towards = (value: number, target: number): number =>
  Math.abs(target - value) < CLOSE ? value : value + clamp(target - value, -STEP, STEP)

const onSeaBridge = (s: Segment): boolean => s.bridge?.style === 'sea'
const outerEdge = (s: Segment): number => Math.max(s.wL?.b[1] ?? 0, s.wR?.b[1] ?? 0)

export class ViewStretch {
  /** factors on the length of the view: on highways, and on bridges over the sea */
  Dx = 1
  seaFog = 1
  /** how far the ring of buildings is flattened beside wide water, 0 to 1 */
  shoreFade = 0

  /** True when the view got longer or shorter. Makes no road. */
  tick(world: World, z: number): boolean {
    const { Dx, seaFog } = this
    const s = world.segAt(z)
    this.Dx = towards(Dx, s?.hw === 'hw' || s?.hw === 'mrg' ? HIGHWAY : 1)
    this.seaFog = towards(seaFog, s && onSeaBridge(s) ? SEA : 1)
    this.shoreFade = clamp(this.shoreFade + (isOpenWater(world, z) ? STEP : -STEP), 0, 1)
    return this.Dx !== Dx || this.seaFog !== seaFog
  }
}

function isOpenWater(world: World, z: number): boolean {
  const i = Math.floor(z / C.SEG) - world.first
  for (let k = Math.max(0, i - SHORE); k <= Math.min(world.segs.length - 1, i + SHORE); k++) {
    const s = world.segs[k]
    if (onSeaBridge(s) || outerEdge(s) > RING_R) return true
  }
  return false
}
