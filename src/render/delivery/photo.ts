// A street photo of the rider on his bike, for the cards that he shares.
import { Vector2, type WebGLRenderer } from 'three'
import { wrapAngle } from '../../core/math'
import { inside, type Pose } from '../../delivery/district/geometry'
import type { Grid } from '../../delivery/district/grid'
import { DeliveryRide } from '../../delivery/drive/ride'
import { DeliveryChaseCamera } from './cameras/chase-camera'
import type { Scene } from './scene'

const PHOTO = { width: 720, height: 340 }
/** m: how far he looks, in what steps and how high; and by how much another way must be more open to turn to it */
const VIEW = { far: 80, step: 2, height: 3, better: 4 }
const HEADINGS = [0, Math.PI / 2, Math.PI, -Math.PI / 2]

/** The heading along the streets with the longest view; of two alike, that which is nearer to his own. */
function openView({ x, z, yaw }: Pose, map: Grid): number {
  const turn = (heading: number) => Math.abs(wrapAngle(heading - yaw))
  const best = { heading: yaw, open: -1 }
  for (const heading of [...HEADINGS].sort((a, b) => turn(a) - turn(b))) {
    let open = VIEW.step
    for (; open < VIEW.far; open += VIEW.step) {
      const [px, pz] = [x + Math.sin(heading) * open, z + Math.cos(heading) * open]
      if (map.solidAt(px, VIEW.height, pz) || !inside(map.streets, px, pz)) break
    }
    if (open > best.open + VIEW.better) Object.assign(best, { heading, open })
  }
  return best.heading
}

/** The renderer and the scene are as before afterwards, also when it throws. */
export function posterShot(gl: WebGLRenderer, scene: Scene, { bike, yaw, rain }: DeliveryRide): HTMLCanvasElement {
  const { map, firstPerson } = scene
  const { width, height } = PHOTO
  const size = gl.getSize(new Vector2())
  const ratio = gl.getPixelRatio()
  const sitter = Object.assign(new DeliveryRide(map, { ...bike, yaw: openView({ ...bike, yaw }, map) }), { rain })
  const view = new DeliveryChaseCamera()
  const photo = Object.assign(document.createElement('canvas'), PHOTO)
  view.resize(width, height)
  view.update(sitter, map, 1, true)
  try {
    scene.firstPerson = false
    gl.setDrawingBufferSize(width, height, 1)
    scene.render(sitter, gl, view.camera, 0, true, null)
    photo.getContext('2d')!.drawImage(gl.domElement, 0, 0)
    return photo
  } finally {
    scene.firstPerson = firstPerson
    gl.setDrawingBufferSize(size.x, size.y, ratio)
  }
}
