// A scripted ride through the district. The hash names the moment; with #play he rides on for as long as one watches.
import { PerspectiveCamera, type WebGLRenderer } from 'three'
import type { Pose } from '../../delivery/district/geometry'
import { FRAME } from '../../delivery/drive/test-rider.fixture'
import { world } from '../../delivery/world'
import { fullCanvas, type Script, scriptedRide } from './scripted-ride.fixture'

/**
 * Turns the page's hash into one staged scene: the default export looks the name up in a table of
 * moments and hands the one it finds a renderer on the full canvas. A riding moment starts a
 * scripted ride, lets some seconds pass, draws, and leaves a global function that carries the same
 * ride on. Others place the rider or the camera themselves, run in a loop, or only publish the
 * means to start a ride.
 */
declare global {
  /** Where somebody rides: goes on for some seconds, and draws the next picture. */
  var rideOn: ((seconds: number) => void) | undefined
}

type Moment = (gl: WebGLRenderer) => void

const riding =
  (script: Script, seconds: number, steer?: number): Moment =>
  gl => {
    const { pass, draw, scene } = scriptedRide(gl, script)
    scene.setLook({ paint: { value: '#406b70' }, sticker: { style: 'bolt', value: '#ffd34a' } })
    pass(seconds)
    // Without a steer, or with 0, this is skipped. Otherwise the time adds up: `lock` draws after
    // 1 + 0.5 = 1.5 s, with the bar turned and the brake on at the end.
    if (steer) pass(0.5, { source: 'bar', x: steer, brake: true })
    draw()
    globalThis.rideOn = seconds => {
      pass(seconds)
      draw()
    }
  }

/**
 * Steps back against the heading and keeps the yaw, so the result faces the pose it came from. Yaw
 * 0 looks along +z: 4 metres before x 10, z 20 is x 10, z 16.
 */
const before = ({ x, z, yaw }: Pose, metres: number): Pose => ({
  x: x - Math.sin(yaw) * metres,
  z: z - Math.cos(yaw) * metres,
  yaw,
})

/** Every shop, and one address of each kind. */
const doors =
  (hour: number): Moment =>
  gl => {
    const { map, ride, scene } = scriptedRide(gl, { hour, chase: true })
    // A later address of a kind replaces the earlier one, so the last of each is shown.
    const kinds = new Map(map.addresses.map(address => [address.kind, address]))
    const columns = innerWidth > innerHeight ? 6 : 3
    // The grid has 24 cells: 4 rows of 6 in a wide window, 8 rows of 3 otherwise. A 25th door
    // would land below the canvas.
    const [w, h] = [innerWidth / columns, innerHeight / (24 / columns)]
    const camera = new PerspectiveCamera(58, w / h, 0.1, 650)
    gl.setScissorTest(true)
    for (const [i, { door }] of [...map.merchants, ...kinds.values()].entries()) {
      const { x, z } = before(door, 4)
      // The viewport counts y from the bottom, so the top row begins at innerHeight - h. The
      // missing pixel leaves a line between the cells.
      const cell = [(i % columns) * w, innerHeight - (Math.floor(i / columns) + 1) * h, w - 1, h - 1] as const
      camera.position.set(x, 1.8, z)
      camera.lookAt(door.x, 2.3, door.z)
      gl.setViewport(...cell)
      // The viewport does not limit a clear; the scissor does, and so keeps the cells already
      // drawn.
      gl.setScissor(...cell)
      scene.render(ride, gl, camera, FRAME, true)
    }
  }

const stageOf = (gl: WebGLRenderer) => ({ gl, start: (script: Script) => scriptedRide(gl, script) })
export type RiderStage = ReturnType<typeof stageOf>

const MOMENTS: Record<string, Moment> = {
  noon: riding({}, 3),
  lock: riding({}, 1, 1),
  dusk: riding({ hour: 18.6, from: { x: 131.8, z: 200, yaw: Math.PI } }, 3),
  evening: riding({ hour: 17 }, 3),
  sunset: riding({ hour: 18.5, from: { x: 230, z: 101.8, yaw: -Math.PI / 2 } }, 2),
  night: riding({ hour: 22 }, 3),
  'night-rain': riding({ hour: 22, rain: true, from: { x: 131.8, z: 200, yaw: Math.PI } }, 3),
  'night-chase': riding({ hour: 22, chase: true }, 2),
  /** He waits at the largest crossing, and watches it. */
  crossing(gl) {
    const { pass, draw } = scriptedRide(gl, { chase: true, from: { x: 268.25, z: 125, yaw: Math.PI } })
    globalThis.rideOn = seconds => {
      pass(seconds, { brake: true })
      draw()
    }
    globalThis.rideOn(20)
  },
  junction: riding({ hour: 17, chase: true }, 6, -0.5),
  chase(gl) {
    const { area } = world().map.alleys[0]
    const from = { x: (area.x0 + area.x1) / 2, z: area.z0 + 4, yaw: 0 }
    riding({ chase: true, from, goal: 'address:blk01:1' }, 1.5)(gl)
  },
  walk(gl) {
    const { id, door } = world().map.merchants[0]
    // The inner step stands 1.2 m in front of the door, the quarter turn looks along the front,
    // and the outer step goes 10 m back. For a door at 0, 0 with yaw 0 he starts at x -10, z -1.2.
    const from = before({ ...before(door, 1.2), yaw: door.yaw + Math.PI / 2 }, 10)
    const { ride, scene, view, pass, draw } = scriptedRide(gl, { chase: true, from, goal: `merchant:${id}` })
    ride.dismount()
    scene.holdBag = true
    scene.placeBag(door)
    pass(1.6, { y: 1, sprint: true })
    pass(0.3, { y: 1 })
    view.turn(-25, -20)
    pass(FRAME, { y: 1 })
    draw()
  },
  parked(gl) {
    const pavilion = world().map.landmarks.find(({ kind }) => kind === 'pavilion')!
    const { ride, pass, draw } = scriptedRide(gl, { chase: true, from: before({ ...pavilion, yaw: 0.3 }, 7) })
    pass(FRAME, {})
    ride.dismount()
    pass(3, { x: 0.3, y: -1 })
    draw()
  },
  shops: doors(12),
  'shops-night': doors(22),
  lobby: gl => scriptedRide(gl, {}).visit('b', 'lobby'),
  corridor: gl => scriptedRide(gl, {}).visit('b', 'corridor'),
  bend: gl => scriptedRide(gl, {}).visit('a', 'corridor'),
  rain: riding({ hour: 12, rain: true }, 1, -0.6),
  play(gl) {
    const { pass, draw } = scriptedRide(gl, { hour: 18 })
    // Each callback passes one FRAME, however long the display took.
    gl.setAnimationLoop(() => {
      pass(FRAME)
      draw()
    })
  },
  /** Draws nothing by itself: page tests and measurements ride. */
  idle: gl => void Object.assign(globalThis, { rider: stageOf(gl) }),
}

export default function rider(host: HTMLElement): void {
  // An empty hash means `noon`; a name that is not in the table throws.
  MOMENTS[location.hash.slice(1) || 'noon'](fullCanvas(host))
}
