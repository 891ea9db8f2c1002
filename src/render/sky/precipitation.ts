// Rain and snow around the car, in the scene itself: near drops pass before the houses, and the mirrors show them, too.
import { Group, type PerspectiveCamera, type Scene, Vector3 } from 'three'
import { clamp } from '../../core/math'
import type { Random } from '../../core/random'
import { emptyFrame } from '../../world/frames'
import type { World } from '../../world/world'
import type { SceneObject } from '../scene-object'
import { Air, FLAKES, RADIUS, Rain, Snow, STREAKS } from './falling'
import { RainRipples } from './rain-ripples'

/** Particles at full strength, and on weak devices. */
const MOST = { rain: STREAKS, snow: FLAKES }
const FEWER = { rain: 140, snow: 100 }

/** A stream of its own: a scene shows the same rain each time. */
function stream(seed: number): Random {
  let state = seed | 0
  return () => {
    state = (Math.imul(state, 1664525) + 1013904223) | 0
    return (state >>> 0) / 2 ** 32
  }
}

export class Precipitation {
  readonly group = new Group()
  /** particles in the last picture */
  rainCount = 0
  snowCount = 0
  private readonly air: Air
  readonly rain: Rain
  readonly snow: Snow
  readonly ripples = new RainRipples()
  private t = Number.NaN
  /** where they were placed; null before that */
  private world: World | null = null
  private readonly right = new Vector3()
  private readonly frame = emptyFrame()

  constructor(scene?: Scene, seed = 173498) {
    const r = stream(seed)
    this.air = new Air(r)
    this.rain = new Rain(r)
    this.snow = new Snow(r)
    this.group.name = 'outside-weather'
    this.group.visible = false
    this.group.add(this.rain.mesh, this.snow.mesh, this.ripples.mesh)
    scene?.add(this.group)
  }

  /**
   * Lets it fall until the time of a drive.
   * @param enabled the player wants to see it
   * @param low few particles, and no ripples
   * @param night 0 to 1
   */
  update(G: SceneObject, camera: PerspectiveCamera, enabled: boolean, low: boolean, night: number): void {
    const { t, world } = G
    let dt = clamp(t - this.t || 0, 0, 0.1)
    this.t = t
    const wet = clamp(G.weatherState?.wet ?? 0, 0, 1)
    const snowing = clamp(G.weatherState?.snow ?? 0, 0, 1)
    const storm = clamp(G.weatherState?.storm ?? 0, 0, 1)
    const most = low ? FEWER : MOST
    const falls = enabled && !G.sheltered?.()
    this.rainCount = falls ? Math.min(STREAKS, Math.round(most.rain * wet * (0.88 + 0.12 * storm))) : 0
    this.snowCount = falls ? Math.round(most.snow * snowing) : 0
    this.rain.mesh.visible = this.rainCount > 0
    this.snow.mesh.visible = this.snowCount > 0
    this.group.visible = this.rainCount + this.snowCount > 0
    this.ripples.hide()
    if (!this.rainCount) this.ripples.scatter()
    if (!this.group.visible) return

    const moved = this.follow(G, camera)
    if (this.world !== world || moved > RADIUS) {
      this.world = world
      dt = 0
      this.rain.scatter(this.air)
      this.snow.scatter(this.air)
      this.ripples.scatter()
    }
    camera.updateMatrixWorld()
    this.right.setFromMatrixColumn(camera.matrixWorld, 0)
    this.air.dt = dt
    this.air.storm = storm
    this.rain.move(this.air, this.rainCount, this.right)
    this.snow.move(this.air, this.snowCount, t)
    if (this.rainCount && !low && !snowing) this.ripples.update(world, G.p, t, wet, storm)
    this.rain.mesh.material.opacity = 0.52 - 0.08 * night + 0.08 * storm
    this.snow.mesh.material.opacity = 0.8 - 0.12 * night
  }

  /** Takes the camera's new place, and answers how far it is from the last. */
  private follow({ world, p }: SceneObject, { position: { x, z } }: PerspectiveCamera): number {
    const { air } = this
    const moved = Math.hypot(x - air.x, z - air.z)
    const road = world.frame(p.z, this.frame)
    Object.assign(air, { x, y: road.y, z, th: road.th + p.psi })
    return moved
  }

  destroy(): void {
    this.group.removeFromParent()
    for (const { geometry, material } of [this.rain.mesh, this.snow.mesh, this.ripples.mesh]) {
      geometry.dispose()
      material.map?.dispose()
      material.dispose()
    }
  }
}
