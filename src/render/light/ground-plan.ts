// The street from above, as its light needs it: where houses and trees hide the sun, where lamps and shops shine. One small
// picture that travels with the camera and wraps around at its edges, so only the tiles that come into reach are painted.
// The materials look themselves up in it (`look/shaders/light-patch.ts`): shade and pools cost no draw call and no triangle.
import {
  type Camera,
  DataTexture,
  HalfFloatType,
  LinearFilter,
  type Object3D,
  RepeatWrapping,
  RGBAFormat,
  Vector2,
  Vector3,
  Vector4,
  type WebGLRenderer,
} from 'three'
import { FEW, lighting } from '../look/uniforms'
import type { Mark } from './marks'
import { NearestFew } from './nearest'
import { paintTile, type Shadows, TILE, TILE_M } from './tile'

/** tiles along an edge */
const TILES = 8
/** m along an edge, and from the middle to where the picture is sure to be painted */
export const PLAN_M = TILES * TILE_M
export const PLAN_REACH = (PLAN_M - TILE_M) / 2
/** m from the camera to the middle */
const AHEAD = 56
/** m from the camera within which a mark may reach into the picture */
const CONCERNED = AHEAD + PLAN_M / 2 + 3 * TILE_M
/** m by which the tip of a tree's shadow may be out of date for each metre of its height */
const SUN_STEP = 0.012
/** With more tiles missing than this the camera has jumped: they are painted at once. */
const JUMP = 2 * TILES

/** The share of the lamps' light that lies on everything where the plan doesn't tell. */
const EVEN_LAMPS = 0.06

interface Slot {
  /** which tile of the world it holds, and of which edition of street and sun */
  column: number
  row: number
  edition: number
}

const halfFloats = (size: number, data: Uint16Array | null) =>
  new DataTexture(data, size, size, RGBAFormat, HalfFloatType)

const mirrored = new NearestFew(lighting.mirrored.value.slice(0, FEW.lamps), 240, 40)
const lamp = new Vector4()
const facing = new Vector3()
const corner = new Vector2()

export class GroundPlan {
  private readonly texture = halfFloats(TILES * TILE, null)
  private readonly texels = new Float32Array(4 * TILE * TILE)
  /** the texels once more, as bits: numbers that are handed to a function would be garbage, 16,000 for a tile */
  private readonly bits = new Uint32Array(this.texels.buffer)
  private readonly packed = new Uint16Array(this.texels.length)
  private readonly tile = halfFloats(TILE, this.packed)
  private readonly slots: Slot[] = Array.from({ length: TILES ** 2 }, () => ({ column: NaN, row: NaN, edition: 0 }))
  private edition = 0
  private sources: (readonly Mark[])[] = []
  private marks: Mark[] = []
  private lamps: Mark[] = []
  private shadows: Shadows = { x: 1, z: 0, ofHouses: 1, ofThings: 1, strength: 0 }

  constructor() {
    const { texture } = this
    texture.wrapS = texture.wrapT = RepeatWrapping
    texture.minFilter = texture.magFilter = LinearFilter
    texture.source.dataReady = false
    texture.needsUpdate = true
  }

  /** Before a picture. The marks are those of the groups that hang in `street`. */
  update(gl: Pick<WebGLRenderer, 'copyTextureToTexture'>, street: Object3D, camera: Camera, shadows: Shadows): void {
    this.gather(street, camera.position)
    this.follow(shadows)
    const { position } = camera
    camera.getWorldDirection(facing)
    const middle = lighting.planMiddle.value.set(position.x + AHEAD * facing.x, position.z + AHEAD * facing.z)
    const column = Math.round(middle.x / TILE_M) - TILES / 2
    const row = Math.round(middle.y / TILE_M) - TILES / 2
    let missing = 0
    for (let i = 0; i < TILES ** 2; i++) if (!holds(this.slots[i], column, row)) missing++
    for (let n = missing > JUMP ? TILES ** 2 : missing ? 2 : 1; n > 0; n--) this.paintNext(gl, column, row, position)
    lighting.plan.value = this.texture
    lighting.planOn.value = 1
    this.mirrorLamps(position)
  }

  /** The next picture paints everything anew. */
  forget(): void {
    for (const slot of this.slots) slot.column = NaN
  }

  dispose(): void {
    this.texture.dispose()
    if (lighting.plan.value === this.texture) withoutPlan()
  }

  private gather({ children }: Object3D, eye: Vector3): void {
    let count = 0
    let isSame = true
    for (let i = 0; i < children.length; i++) {
      const { marks } = children[i].userData
      if (marks && marks !== this.sources[count++]) isSame = false
    }
    if (isSame && count === this.sources.length) return
    const before = this.sources
    this.sources = children.map(child => child.userData.marks).filter(Boolean)
    // Another street may lie in the same place.
    if (!this.sources.some(marks => before.includes(marks))) this.forget()
    this.marks = this.sources.flat()
    this.lamps = this.marks.filter(({ kind }) => kind === 'lamp')
    // Most street comes and goes far beyond the picture.
    const changed = [...before, ...this.sources].filter(
      marks => before.includes(marks) !== this.sources.includes(marks),
    )
    const isNear = ({ x, z }: Mark) => Math.abs(x - eye.x) < CONCERNED && Math.abs(z - eye.z) < CONCERNED
    if (changed.some(marks => marks.some(isNear))) this.edition++
  }

  private follow(now: Shadows): void {
    const was = this.shadows
    const moved = Math.hypot(now.x * now.ofThings - was.x * was.ofThings, now.z * now.ofThings - was.z * was.ofThings)
    if (moved < SUN_STEP && Math.abs(now.strength - was.strength) < 0.1) return
    this.shadows = now
    this.edition++
  }

  /** What is missing comes before what is out of date, and the nearest first. */
  private paintNext(gl: Pick<WebGLRenderer, 'copyTextureToTexture'>, left: number, top: number, eye: Vector3): void {
    let next = -1
    let least = Infinity
    for (let k = 0; k < TILES ** 2; k++) {
      const column = left + (k % TILES)
      const row = top + Math.floor(k / TILES)
      const slot = this.slotOf(column, row)
      const isThere = slot.column === column && slot.row === row
      if (isThere && slot.edition === this.edition) continue
      const away = Math.sqrt(((column + 0.5) * TILE_M - eye.x) ** 2 + ((row + 0.5) * TILE_M - eye.z) ** 2)
      const wait = isThere ? away + PLAN_M : away
      if (wait >= least) continue
      least = wait
      next = k
    }
    if (next < 0) return
    const column = left + (next % TILES)
    const row = top + Math.floor(next / TILES)
    const { texels, bits, packed, edition } = this
    Object.assign(this.slotOf(column, row), { column, row, edition })
    paintTile(texels, column * TILE_M, row * TILE_M, this.marks, this.shadows)
    toHalfFloats(bits, packed)
    gl.copyTextureToTexture(this.tile, this.texture, null, corner.set(wrapped(column) * TILE, wrapped(row) * TILE))
  }

  private slotOf(column: number, row: number): Slot {
    return this.slots[wrapped(row) * TILES + wrapped(column)]
  }

  /** The nearest lamps before the camera, for a wet road to mirror. */
  private mirrorLamps(eye: Vector3): void {
    mirrored.begin()
    for (let i = 0; i < this.lamps.length; i++) {
      const { x, y, z, height } = this.lamps[i]
      lamp.set(x, y + height, z, Math.sqrt((x - eye.x) ** 2 + (z - eye.z) ** 2))
      if ((x - eye.x) * facing.x + (z - eye.z) * facing.z > 0.5 * lamp.w) mirrored.offer(lamp)
    }
    mirrored.end()
    // A country road has no lamps in the distance either.
    lighting.evenLamps.value = EVEN_LAMPS * lighting.mirrored.value[2].w
  }
}

/** Cuts numbers of 32 bits to 16; the smallest become 0. None is too large. */
function toHalfFloats(bits: Uint32Array, halves: Uint16Array): void {
  for (let i = 0; i < bits.length; i++) {
    const b = bits[i]
    const exponent = ((b >>> 23) & 255) - 112
    halves[i] = exponent > 0 ? ((b >>> 16) & 0x8000) | (exponent << 10) | ((b >>> 13) & 0x3ff) : 0
  }
}

const wrapped = (n: number): number => n & (TILES - 1)

const holds = ({ column, row }: Slot, left: number, top: number): boolean =>
  column >= left && column < left + TILES && row >= top && row < top + TILES

/** For a picture that has no plan: sun everywhere, and an even share of the lamps' light. */
export function withoutPlan(): void {
  lighting.planOn.value = 0
  lighting.plan.value = null
  lighting.evenLamps.value = EVEN_LAMPS
}
