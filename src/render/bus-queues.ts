// The passengers who wait at the stops of a bus line. A look follows from the run and the place in the queue alone: so it
// stays with its passenger as he moves up, and after a reload.
import { type BufferGeometry, Group, Matrix4, type Object3D } from 'three'
import { clamp } from '../core/math'
import { memo } from '../core/memo'
import { emptyFrame } from '../world/frames'
import { Attachments } from './actors/attachments'
import { waitingGeometry } from './actors/people/figures'
import { routeLooks } from './actors/people/waiting-looks'
import { materials } from './look/materials'
import type { SceneObject } from './scene-object'

export const QUEUE_LOOKS = 8
/** figures of one look, and at one stop */
const ROOM = 48
const LONGEST = 8
/** who waits where no run says it */
const USUAL = 3
/** m from the player within which stops have their people */
const SHOWN = { behind: 120, ahead: 180 }
/** m: the first before the stop, from one to the next, from the platform's edge, every second further back; its height */
const QUEUE = { first: 2, apart: 1.15, fromEdge: 0.95, stagger: 0.55, up: 0.22 }

const frame = emptyFrame()
const place = new Matrix4()

function seedOf(key: string): number {
  let seed = 0
  for (let i = 0; i < key.length; i++) seed = (Math.imul(seed, 31) + key.charCodeAt(i)) | 0
  return seed >>> 0
}

export class BusQueues {
  readonly group = new Group()
  private readonly batches: Attachments[] = []
  private readonly shapes = memo((_profile: string): BufferGeometry[] => [])

  constructor(scene: Object3D) {
    scene.add(this.group)
  }

  /** The batch of a look, in the shape that it has on the lines of a profile. */
  make(look: number, profile = 'community'): Attachments {
    const shapes = this.shapes(profile)
    shapes[look] ??= waitingGeometry(routeLooks(profile)[look])
    if (!this.batches[look]) {
      this.batches[look] = new Attachments(shapes[look], materials().instanced, ROOM)
      this.group.add(Object.assign(this.batches[look].mesh, { visible: false }))
    }
    this.batches[look].mesh.geometry = shapes[look]
    return this.batches[look]
  }

  update(G: SceneObject): void {
    const { world, p, run } = G
    const { busStops: stops, route } = world
    this.group.visible = !!stops
    if (!stops) return
    for (let look = 0; look < QUEUE_LOOKS; look++) this.make(look, route?.profile).clear()
    const seed = seedOf(run?.runId ?? `${world.routeVersion ?? ''}`)
    for (const { index, z, edgeU } of stops) {
      if (z < p.z - SHOWN.behind || z > p.z + SHOWN.ahead) continue
      const count = clamp(G.busWaitingCount?.(index) ?? (index < stops.length - 1 ? USUAL : 0), 0, LONGEST)
      const cursor = run?.stations[index]?.boardCursor ?? 0
      for (let j = 0; j < count; j++) {
        const identity = cursor + j
        const f = world.frame(z - QUEUE.first - QUEUE.apart * j, frame)
        const u = edgeU + QUEUE.fromEdge + QUEUE.stagger * (j % 2)
        const yaw = -f.th - Math.PI / 2 + 0.07 * (((identity + index) % 3) - 1)
        place.makeRotationY(yaw).setPosition(f.x + f.rx * u, f.y + QUEUE.up, f.z + f.rz * u)
        this.batches[(seed + 3 * index + 5 * identity) % QUEUE_LOOKS].hang(place)
      }
    }
    for (const batch of this.batches) {
      batch.upload()
      batch.mesh.visible = batch.mesh.count > 0
    }
  }
}
