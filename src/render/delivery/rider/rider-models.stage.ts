// Bike and rider from four sides, every paint and sticker, and the rider of the traffic.
import { Color, DirectionalLight, Group, HemisphereLight, Mesh, type Object3D, PerspectiveCamera, Scene } from 'three'
import { deliveryConfig } from '../../../delivery/constants'
import { DeliveryRide } from '../../../delivery/drive/ride'
import { world } from '../../../delivery/world'
import { ebikeGeom } from '../../actors/ebike/in-traffic'
import { labelMaterial, riderLabelTexture } from '../../actors/people/uniform'
import { fullCanvas } from '../scripted-ride.fixture'
import { RiderParts } from './rider-parts'
import { RiderPose } from './rider-pose'
import { ScopedResources } from './scopes'

/**
 * Both riders draw on this one pool, so a plain material or a colour asked for twice is made once.
 */
const resources = new ScopedResources()

function trafficRider(): Object3D {
  const { fixed, body, label } = ebikeGeom()
  const print = labelMaterial(riderLabelTexture(true))
  return new Group().add(
    new Mesh(fixed, resources.plain),
    new Mesh(body, resources.mat('#1f8fff')),
    new Mesh(label, print),
  )
}

/**
 * Draws nine pictures, once each, into a grid of ten cells: five by two on a wide screen, two by
 * five on a tall one. One set of parts is posed anew for each picture, which works because `show`
 * renders at once.
 */
export default function riderModels(host: HTMLElement): void {
  const gl = fullCanvas(host)
  const parts = new RiderParts(resources)
  const pose = new RiderPose(parts, { height: () => 0 })
  const ride = new DeliveryRide(world().map, { x: 0, z: 0, yaw: 0 })
  const own = new Group().add(parts.rider.root, parts.model.bike, parts.shadow)
  const sun = new DirectionalLight('#fff', 2)
  sun.position.set(6, 12, 8)
  const columns = innerWidth > innerHeight ? 5 : 2
  const [w, h] = [innerWidth / columns, innerHeight / (10 / columns)]
  const camera = new PerspectiveCamera(30, w / h, 0.1, 20)
  let cell = 0
  // A scene with a background colour clears before it draws. The scissor confines that to one
  // cell; without it each picture would wipe out those before it.
  gl.setScissorTest(true)

  function show(model: Object3D, angle: number, height: number): void {
    const scene = new Scene().add(model, sun, new HemisphereLight('#fff', '#bba', 2))
    // y counts from the bottom, so the row is taken off the height: with five columns, cell 6 is
    // the second of the lower row. The pixel less each way leaves a line between cells.
    const area = [(cell % columns) * w, innerHeight - (Math.floor(cell++ / columns) + 1) * h, w - 1, h - 1] as const
    scene.background = new Color('#c3ced2')
    camera.position.set(4.3 * Math.sin(angle), height, 4.3 * Math.cos(angle))
    camera.lookAt(0, 0.92, 0)
    gl.setViewport(...area)
    gl.setScissor(...area)
    gl.render(scene, camera)
  }

  const { paint, sticker } = deliveryConfig.looks
  for (const [i, angle] of [0.5, Math.PI / 2, Math.PI, -1.2, 2.6, -2.6, 3].entries()) {
    // The index runs 0, 0, 0, 1, 2, 3, 4: seven paints, but five stickers.
    const [style, , value] = sticker[Math.max(0, i - 2)]
    parts.setLook({ paint: { value: paint[i][2] }, sticker: { style, value } })
    pose.update(ride, 0, true, true, { firstPerson: false, holdBag: false })
    show(own, angle, i < 3 ? 1.6 : 3.4)
  }
  ride.mode = 'walking'
  pose.update(ride, 0, true, false, { firstPerson: false, holdBag: true })
  // An object has one parent: adding him to a new scene takes him out of `own`, and the bike stays
  // behind.
  show(parts.rider.root, 0.7, 1.6)
  show(trafficRider(), 0.6, 2)
}
