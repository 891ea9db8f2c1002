// A ride through the real district and its traffic, without a shift: for stages, page tests and measurements.
import { WebGLRenderer } from 'three'
import type { Pose } from '../../delivery/district/geometry'
import { DeliveryInterior } from '../../delivery/drive/interior'
import { DeliveryRide } from '../../delivery/drive/ride'
import type { RideIntent } from '../../delivery/drive/ride-input'
import { navOf } from '../../delivery/drive/routes/graph'
import { Guide, type GuideState } from '../../delivery/drive/routes/guide'
import { alongTheLine, busyStreet, FRAME } from '../../delivery/drive/test-rider.fixture'
import { world } from '../../delivery/world'
import { DeliveryChaseCamera } from './cameras/chase-camera'
import { DeliveryHeadCamera } from './cameras/head-camera'
import { DeliveryInteriorCamera } from './cameras/interior-camera'
import { DeliveryInteriorView } from './district/interior-view'
import { Scene } from './scene'

/**
 * What is left out gets its default in `scriptedRide`: noon, no rain, the head camera and the goal
 * `merchant:noodle`. Only `from` has none there, so a missing one reaches `DeliveryRide` as
 * undefined.
 */
export interface Script {
  hour?: number
  rain?: boolean
  chase?: boolean
  from?: Pose
  goal?: string
}

/** A canvas that fills the page. */
export function fullCanvas(host: HTMLElement): WebGLRenderer {
  // With `preserveDrawingBuffer` the picture stays in the canvas after the browser has shown it,
  // so it can still be read out later.
  const gl = new WebGLRenderer({ antialias: true, preserveDrawingBuffer: true })
  host.style.overflow = 'hidden'
  host.append(gl.domElement)
  gl.domElement.style.display = 'block'
  gl.setPixelRatio(devicePixelRatio)
  gl.setSize(innerWidth, innerHeight)
  return gl
}

export function scriptedRide(
  gl: WebGLRenderer,
  { hour = 12, rain = false, chase = false, from, goal = 'merchant:noodle' }: Script,
) {
  const { map } = world()
  const ride = Object.assign(new DeliveryRide(map, from), { rain })
  const street = busyStreet(map, ride, 3)
  const guide = new Guide(navOf(map), goal)
  const view = chase ? new DeliveryChaseCamera() : new DeliveryHeadCamera()
  const scene = new Scene(map)
  // The guide is asked once before the first step, so that `pass` has a line to follow and `draw`
  // a ribbon to show even if no time has passed.
  let state: GuideState | null = guide.update(ride, FRAME)
  view.resize(innerWidth, innerHeight)
  scene.firstPerson = !chase
  scene.attachTraffic(street.traffic)
  scene.attachWalkers(street.walkers)
  scene.setSky(hour, rain)

  /** Without an intent he follows the guide. */
  function pass(seconds: number, intent?: RideIntent): void {
    // A fraction of a frame counts as a whole one: 2.5 frames' worth of seconds makes 3 steps.
    for (let frame = 0; frame < seconds / FRAME; frame++) {
      // A given intent holds for the whole pass. Otherwise he follows the line, and once arrived
      // he brakes only while faster than 0.3 m/s.
      ride.step(
        FRAME,
        intent ?? (state && !state.arrived ? alongTheLine(ride, state) : { source: 'bar', brake: ride.v > 0.3 }),
      )
      street.step(FRAME)
      state = guide.update(ride, FRAME)
      view.update(ride, map, FRAME, false)
      // `draw` poses the rider too. After a pass of a single frame that is enough; in a longer one
      // the pose has to advance with each step, or it would lag behind the ride.
      if (seconds > FRAME) scene.pose(ride, FRAME, false, true)
    }
  }

  function draw(): void {
    // m/s become whole km/h, also when rolling backwards: -1.5 m/s shows 5.
    scene.setDash(Math.round(Math.abs(ride.v) * 3.6), 0.72)
    scene.render(ride, gl, view.camera, FRAME, false, state)
  }

  /** One picture in a building; its name decides the shape of the corridor. */
  function visit(building: string, zone: 'lobby' | 'corridor'): void {
    const layout = new DeliveryInterior({ building, name: '', floor: 3, room: 302, lift: 'elevator', elevator: true })
    const walker = new DeliveryRide(layout, zone === 'lobby' ? layout.start : layout.landing)
    const inside = { walker, view: new DeliveryInteriorView(layout), camera: new DeliveryInteriorCamera() }
    walker.mode = 'walking'
    // He walks 70 steps before the picture, so that he is seen in the middle of his gait and off
    // the starting spot.
    for (let frame = 0; frame < 70; frame++) walker.step(FRAME, { y: 1 })
    scene.holdBag = true
    // An object in three.js has one parent, so this takes the rider out of the street. He has to
    // be carried back before the room is destroyed, or the next `draw` would show the district
    // without him.
    scene.carry(inside.view.scene)
    inside.camera.resize(innerWidth, innerHeight)
    inside.camera.update(walker, layout, FRAME, false)
    inside.view.update(layout.goal(zone), FRAME, false)
    scene.renderInside(inside, gl, 0.2, false)
    scene.carry(scene.scene)
    inside.view.destroy()
  }

  return { map, ride, scene, view, pass, draw, visit }
}
