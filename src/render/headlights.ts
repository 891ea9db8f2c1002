// What the car's lamps do to the picture: light on the road, fog that begins farther away, and a flash on the car ahead.
import { AdditiveBlending, type Scene, Sprite, SpriteMaterial } from 'three'
import { clamp } from '../core/math'
import type { WorldPose } from '../sim/state'
import { emptyFrame } from '../world/frames'
import { materials } from './look/materials'
import { lighting } from './look/uniforms'
import type { SceneObject } from './scene-object'
import { realNow } from './streaming/build-queue'

/** s of a flash */
const FLASH = 0.35
/** m by which high beams push the fog away on a dark road, and how far ahead a flash is seen on a car */
const PUSH = 50
const REACH = 70
/** m that light reaches on the road: to either side, along it, and how far before the nose its middle lies */
const DIPPED = { across: 6, along: 21.25, middle: 4.5 }
/** how much farther high beams reach */
const HIGH = { across: 1.5, along: 3 }
/** m from the middle of a car to its nose */
const NOSE = 2

export class Headlights {
  /** strength of the light on the road, 0 to 1 */
  pool = 0
  /** darkness that the driver sees in his cabin, 0 to 1 */
  cabinDark = 0
  /** m by which the fog begins later */
  push = 0
  readonly flash: Sprite
  private eased = 0
  private at = Number.NaN
  private readonly frame = emptyFrame()

  constructor(scene: Scene) {
    const look = { map: materials().glowTex, blending: AdditiveBlending, depthWrite: false, fog: false }
    this.flash = new Sprite(new SpriteMaterial({ ...look, color: '#fff4d8', opacity: 0 }))
    this.flash.scale.set(3.4, 1.8, 1)
    this.flash.renderOrder = 2
    this.flash.visible = false
    scene.add(this.flash)
  }

  /**
   * @param car where it is in this picture
   * @param tempShot a picture between two frames: its fog is pushed at once, and the next frame goes on from the last
   */
  update(G: SceneObject, car: WorldPose, { night, gloom }: { night: number; gloom: number }, tempShot = false): void {
    const beam = G.beam?.() ?? 0
    const cover = G.world.tunnelCover(G.p.z, G.p.x) * 0.8
    const dark = Math.max(night, gloom * 0.55, cover)
    const flash = clamp((G.flashT ?? 0) / FLASH, 0, 1)
    const isHigh = beam === 2
    const isDark = dark > 0.05
    this.cabinDark = Math.max(night, gloom * 0.5, cover)
    this.pool = Math.max(
      beam && isDark ? dark * (isHigh ? 0.5 : 0.36) + 0.2 * flash : 0,
      flash ? 0.28 + 0.27 * flash : isHigh ? 0.13 : 0,
    )
    const push = (isHigh || flash) && isDark ? PUSH * dark : 0
    this.push = tempShot ? push : this.ease(push)
    this.flashOn(G, flash)
    this.shine(car, G.body?.front ?? NOSE, isHigh)
  }

  /** Whatever the street draws shines back by itself (`look/shaders/street-patch.ts`): lines more than asphalt. */
  private shine({ x, z, th }: WorldPose, nose: number, isHigh: boolean): void {
    const { across, along } = isHigh ? HIGH : { across: 1, along: 1 }
    const middle = nose + along * DIPPED.middle
    const [sin, cos] = [Math.sin(th), Math.cos(th)]
    lighting.headlamps.value.set(x + sin * middle, z - cos * middle, sin, cos)
    lighting.beamReach.value.set(1 / (across * DIPPED.across), 1 / (along * DIPPED.along))
    lighting.ownBeam.value = this.pool
  }

  /** By the real clock: a flash can be seen while the game is paused, too. */
  private ease(target: number): number {
    const now = realNow()
    const seconds = clamp((now - this.at) / 1000 || 0, 0, 0.1)
    this.at = now
    this.eased += (target - this.eased) * Math.min(1, 8 * seconds)
    if (Math.abs(target - this.eased) < 0.5) this.eased = target
    return this.eased
  }

  private flashOn(G: SceneObject, strength: number): void {
    const car = (strength && G.aheadCar?.(REACH)) || null
    this.flash.visible = !!car
    if (!car) return
    const f = G.world.frame(car.z - 0.3, this.frame)
    this.flash.position.set(f.x + f.rx * car.x, f.y + 1, f.z + f.rz * car.x)
    this.flash.material.opacity = 0.95 * strength
  }
}
