// The red and blue lights of an ambulance: two on its roof, two at the grille, which is what a mirror shows of it, and two
// at its tail, for from behind the van hides its own roof.
import { Color, Group, Sprite, SpriteMaterial } from 'three'
import type { GhostCar, TrafficCar } from '../../sim/traffic/car'
import { emptyFrame } from '../../world/frames'
import type { World } from '../../world/world'
import { radialMask } from '../look/textures'

/** m: across, from the middle to each side, above the road, and from the rear end of the 5.4 m */
const PAIRS = [
  { size: 2.2, aside: 0.36, up: 2.55, ahead: 3.6 },
  { size: 1.4, aside: 0.55, up: 0.95, ahead: 5.48 },
  { size: 1.2, aside: 0.8, up: 2.3, ahead: -0.3 },
]
/** Left and right. They take turns so often in a second. */
const COLORS = [new Color(1, 0.12, 0.1), new Color(0.2, 0.4, 1)]
const CHANGES = 5
/** Distance from the middle and opacity: a core that still has its colour in the few pixels of a mirror. */
// biome-ignore format: a table
const GLOW = [[0, 1], [0.2, 0.9], [0.45, 0.35], [1, 0]] as const

const frame = emptyFrame()

export class Siren {
  readonly group = new Group()

  constructor() {
    // Painted over, not added: added light would not show on a white van by day.
    const look = { map: radialMask(64, GLOW), depthWrite: false, fog: false }
    const glows = COLORS.map(color => new SpriteMaterial({ ...look, color, transparent: true }))
    for (const { size } of PAIRS) {
      for (const glow of glows) {
        const sprite = Object.assign(new Sprite(glow), { renderOrder: 2 })
        sprite.scale.set(size, size, 1)
        this.group.add(sprite)
      }
    }
    this.group.visible = false
  }

  /** On an ambulance of the road, whose rear is at `z`. */
  placeOnRoad({ x, len }: TrafficCar, z: number, world: World, t: number): void {
    const { rx, rz } = world.frame(z + len / 2, frame)
    frame.x += rx * x
    frame.z += rz * x
    this.place(len, t)
  }

  /** On one that goes another way than the road, `way` metres further on. */
  placeBeside({ x, y, z, th, len }: GhostCar, way: number, t: number): void {
    frame.rx = Math.cos(th)
    frame.rz = Math.sin(th)
    frame.x = x + frame.rz * way
    frame.y = y
    frame.z = z - frame.rx * way
    this.place(len, t)
  }

  /** With the ambulance's middle at `frame`. */
  private place(len: number, t: number): void {
    const f = frame
    const lit = Math.floor(t * CHANGES) % 2
    this.group.children.forEach((sprite, k) => {
      const { aside, up, ahead } = PAIRS[k >> 1]
      const u = k % 2 ? aside : -aside
      const along = ahead - len / 2
      sprite.position.set(f.x + f.rx * u + f.rz * along, f.y + up, f.z + f.rz * u - f.rx * along)
      sprite.visible = k % 2 === lit
    })
  }
}
