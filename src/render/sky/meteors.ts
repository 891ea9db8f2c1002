// Falling stars ahead of the road.
import { AdditiveBlending, BufferAttribute, BufferGeometry, DynamicDrawUsage, type Scene, Vector3 } from 'three'
import { runTex, type SkyStage, skyMesh } from './sky-mesh'

const METEORS = 18
/** Chance a second that a free place begins a new one. */
const BIRTHS = 0.8
/** m */
const FAR = 600

interface Meteor {
  /** s: its age, and how long it lives */
  t: number
  life: number
  /** where its head began, and where it flies */
  head: Vector3
  way: Vector3
  /** m/s and m */
  speed: number
  len: number
}

const between = (a: number, b: number): number => a + Math.random() * (b - a)

export class Meteors {
  private readonly position = new BufferAttribute(new Float32Array(METEORS * 12), 3).setUsage(DynamicDrawUsage)
  /**
   * An age at or past its life marks a free place, so the sky starts empty.
   */
  private readonly meteors = Array.from(
    { length: METEORS },
    (): Meteor => ({ t: 1, life: 0, head: new Vector3(), way: new Vector3(), speed: 0, len: 0 }),
  )
  private readonly tip = new Vector3()
  private readonly tail = new Vector3()
  private readonly across = new Vector3()
  readonly mesh

  constructor(scene: Scene) {
    const geometry = new BufferGeometry()
    const uv = Array.from({ length: METEORS }, () => [0, 0, 1, 0, 0, 1, 1, 1]).flat()
    geometry.setAttribute('position', this.position)
    geometry.setAttribute('uv', new BufferAttribute(new Float32Array(uv), 2))
    geometry.setIndex(Array.from({ length: METEORS }, (_, k) => [0, 1, 2, 1, 3, 2].map(i => 4 * k + i)).flat())
    this.mesh = skyMesh(geometry, { map: streakTex(), blending: AdditiveBlending })
    scene.add(this.mesh)
  }

  update(opacity: number, dt: number, { cam, scale, roadTh }: SkyStage): void {
    const { mesh } = this
    mesh.visible = opacity > 0.01
    // While hidden they do not age: a meteor in flight goes on where it was once the mesh shows
    // again.
    if (!mesh.visible) return
    mesh.material.opacity = opacity
    mesh.position.copy(cam.position)
    mesh.scale.setScalar(scale)
    this.meteors.forEach((meteor, k) => {
      meteor.t += dt
      // A free place waits 1 / 0.8 = 1.25 s on average and a life lasts about 1.05 s, so some 8 of
      // the 18 are in flight at a time.
      if (meteor.t >= meteor.life && Math.random() < BIRTHS * dt) begin(meteor, roadTh)
      // Comes after begin, so that a new one is written in the same frame. A free place gets
      // zeros: four corners in one point draw nothing.
      if (meteor.t < meteor.life) this.write(meteor, 4 * k)
      else this.position.array.fill(0, 12 * k, 12 * k + 12)
    })
    this.position.needsUpdate = true
  }

  /** Tail and head on one side, then on the other. It grows out of nothing, and thins as it goes. */
  private write({ t, life, head, way, speed, len }: Meteor, at: number): void {
    const done = t / life
    const { tip, tail, across, position } = this
    tip.copy(head).addScaledVector(way, speed * t)
    // The tail has its full length after a quarter of the life: with 1.2 s to live, after 0.3 s.
    tail.copy(tip).addScaledVector(way, -len * Math.min(1, 4 * done))
    // The camera is the mesh's origin, so tip is also the line of sight; across, at right angles
    // to it and to the flight, turns the ribbon's breadth to the viewer. Half the breadth at the
    // head shrinks from 10 towards 4, and the tail has a fifth of that.
    across
      .crossVectors(way, tip)
      .normalize()
      .multiplyScalar(10 * (1 - 0.6 * done))
    position.setXYZ(at, tail.x - 0.2 * across.x, tail.y - 0.2 * across.y, tail.z - 0.2 * across.z)
    position.setXYZ(at + 1, tip.x - across.x, tip.y - across.y, tip.z - across.z)
    position.setXYZ(at + 2, tail.x + 0.2 * across.x, tail.y + 0.2 * across.y, tail.z + 0.2 * across.z)
    position.setXYZ(at + 3, tip.x + across.x, tip.y + across.y, tip.z + across.z)
  }
}

/** From the faint tail to the white head, without hard edges. */
function streakTex() {
  const map = runTex(64, 16, [
    [0, 'rgba(160, 200, 255, 0)'],
    [0.75, 'rgba(200, 225, 255, 0.55)'],
    [0.95, '#fff'],
    [1, 'rgba(255, 255, 255, 0)'],
  ])
  const pen = map.image.getContext('2d')!
  const across = pen.createLinearGradient(0, 0, 0, 16)
  for (const [at, alpha] of [
    [0, 0],
    [0.35, 0.35],
    [0.5, 1],
    [0.65, 0.35],
    [1, 0],
  ])
    across.addColorStop(at, `rgba(0, 0, 0, ${alpha})`)
  // Keeps the colours already there and multiplies their alpha by that of the fill, so the
  // gradient's black never shows and the long edges fade out.
  pen.globalCompositeOperation = 'destination-in'
  pen.fillStyle = across
  pen.fillRect(0, 0, 64, 16)
  return map
}

function begin(meteor: Meteor, roadTh: number): void {
  const az = roadTh + between(-0.35, 0.35)
  const el = between(0.12, 0.38)
  const side = Math.random() < 0.5 ? -1 : 1
  const flat = Math.cos(el)
  meteor.head.set(Math.sin(az) * flat, Math.sin(el), -Math.cos(az) * flat).multiplyScalar(FAR)
  // Sideways at right angles to the bearing, and 29 to 44 degrees downwards. Normalised, because
  // speed and len are metres along it.
  meteor.way.set(Math.cos(az) * side, -between(0.55, 0.95), Math.sin(az) * side).normalize()
  meteor.t = 0
  meteor.life = between(0.7, 1.4)
  meteor.speed = between(160, 280)
  meteor.len = between(90, 170)
}
