// An angry face above the car of the driver in a rage. It has its size in pixels, in the windscreen and in each mirror.
import { Box3, type CanvasTexture, type Object3D, type PerspectiveCamera, Sprite, SpriteMaterial, Vector3 } from 'three'
import { memo } from '../../core/memo'
import type { TrafficCar, VehicleType } from '../../sim/traffic/car'
import { emptyFrame } from '../../world/frames'
import type { VehicleBatch } from '../actors/vehicle-batch'
import { canvas, tex } from '../geometry'
import type { SceneObject } from '../scene-object'

/** page pixels across */
const SIZE = { mirror: 14, intro: 44, plain: 38 }
/** s for which it bears its name; m above the roof, and up to which it shows */
const INTRO = 3
const ABOVE = 0.35
const FURTHEST = 150
/** s after cutting in from which and for which it swells, and by how much */
const SWELL = { from: 0.4, time: 0.5, by: 0.18 }
/** pixels of the picture: the face, and the name above it */
const FACE = 160
const LABEL = 56
/** share of a mirror's height that shows the street above its middle; m before the car at which a badge floats that had to sink */
const MIRROR_HEADROOM = 0.38
const BEFORE = 0.6
const INK = { red: '#ed573b', cream: '#fff2d9', dark: '#4a201d' }

const frame = emptyFrame()
const seen = new Vector3()
const bounds = new Box3()

function badge(hasLabel: boolean): CanvasTexture {
  const picture = canvas(FACE, FACE + (hasLabel ? LABEL : 0))
  const g = picture.getContext('2d')!
  const fill = (color: string, shape: string) => {
    g.fillStyle = color
    g.fill(new Path2D(shape))
  }
  const stroke = (lineWidth: number, shape: string) => {
    Object.assign(g, { lineWidth, lineCap: 'round', strokeStyle: INK.dark })
    g.stroke(new Path2D(shape))
  }
  const oval = (x: number, y: number, rx: number, ry = rx) =>
    `M${x - rx} ${y}a${rx} ${ry} 0 1 0 ${2 * rx} 0a${rx} ${ry} 0 1 0 ${-2 * rx} 0`
  if (hasLabel) {
    fill('#50251d', 'M19 3H141Q155 3 155 17V37Q155 51 141 51H19Q5 51 5 37V17Q5 3 19 3')
    Object.assign(g, {
      font: 'bold 36px sans-serif',
      fillStyle: '#fff5e9',
      textAlign: 'center',
      textBaseline: 'middle',
    })
    g.fillText('路怒车', 80, 27)
    g.translate(0, LABEL)
  }
  fill(INK.cream, oval(80, 73, 61))
  fill(INK.red, oval(80, 73, 54))
  fill(INK.red, 'M66 128L80 148L94 128')
  stroke(9, 'M48 49L69 60M112 49L91 60')
  fill(INK.cream, oval(57, 73, 8, 10) + oval(103, 73, 8, 10))
  stroke(7, 'M61 103Q80 88 99 103')
  return tex(picture, false)
}

export function createRageMarker3d(scene: Object3D, models: ReadonlyMap<VehicleType, VehicleBatch>) {
  const textures = [badge(false), badge(true)] as const
  const material = new SpriteMaterial({ map: textures[0], transparent: true, depthWrite: false, fog: false })
  material.toneMapped = false
  const sprite = Object.assign(new Sprite(material), { name: 'rage-marker', renderOrder: 12, visible: false })
  sprite.center.set(0.5, 0)
  scene.add(sprite)
  const stillness = matchMedia('(prefers-reduced-motion: reduce)')
  const roofOf = memo((type: VehicleType) => {
    const { meshes } = models.get(type) ?? models.get('car')!
    return Math.max(...meshes.map(({ geometry }) => bounds.setFromArray(geometry.attributes.position.array).max.y))
  })
  /** the car that bears it, and since when */
  let marked: TrafficCar | null = null
  let started = 0

  /**
   * @param sinceStep s since the last step of the drive: his car is that much further on
   * @param height page pixels of the picture that the camera takes
   * @param headroom page pixels above its middle in which nothing covers it
   */
  function update(
    { rage, cars, world, t }: SceneObject,
    camera: PerspectiveCamera,
    sinceStep: number,
    height: number,
    mirror: boolean,
    headroom = height * (mirror ? MIRROR_HEADROOM : 0.5),
  ): void {
    sprite.visible = false
    if (!rage?.car.rage || !cars.includes(rage.car)) {
      marked = null
      return
    }
    // Nothing tells of him before his time.
    if (rage.phase === 'come') return
    const { car } = rage
    if (car !== marked) started = t
    marked = car
    const f = world.frame(car.z + car.len / 2 + car.v * sinceStep, frame)
    sprite.position.set(f.x + f.rx * car.x, f.y + roofOf(car.type) + ABOVE, f.z + f.rz * car.x)
    camera.updateMatrixWorld()
    const depth = -seen.copy(sprite.position).applyMatrix4(camera.matrixWorldInverse).z
    if (depth <= camera.near || depth >= Math.min(camera.far, FURTHEST)) return

    const isIntro = !mirror && t - started < INTRO
    const phase = rage.phase === 'cut' && !stillness.matches ? (rage.cutT - SWELL.from) / SWELL.time : 0
    const pulse = phase > 0 && phase < 1 ? 1 + SWELL.by * Math.sin(Math.PI * phase) : 1
    const pixels = SIZE[mirror ? 'mirror' : isIntro ? 'intro' : 'plain'] * pulse
    const tall = isIntro ? (FACE + LABEL) / FACE : 1
    const pixel = (2 * Math.tan((camera.fov * Math.PI) / 360)) / Math.max(1, height)
    // Above a near car it would be out of sight: it sinks, and comes nearer so that the car doesn't hide it.
    const highest = (headroom - pixels * tall) * pixel * depth
    if (seen.y > highest) {
      const nearer = Math.max(2 * camera.near, depth - car.len / 2 - BEFORE) / depth
      sprite.position.copy(seen.setY(highest).multiplyScalar(nearer)).applyMatrix4(camera.matrixWorld)
    }
    const size = -seen.z * pixel * pixels
    material.map = textures[isIntro ? 1 : 0]
    sprite.scale.set(size, size * tall, 1)
    sprite.visible = true
  }

  function destroy(): void {
    if (!sprite.parent) return
    sprite.removeFromParent()
    for (const thing of [material, ...textures]) thing.dispose()
  }

  return { sprite, textures, update, destroy }
}

export type RageBadge = ReturnType<typeof createRageMarker3d>
