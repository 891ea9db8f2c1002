/*
 * Runs the rider's cameras without a renderer, over the real delivery map or a made-up interior,
 * and checks where they stand, where they look and what falls into the picture. Most tests place a
 * ride by hand and update only the view, so the camera moves while he stays put.
 */
import { Vector3 } from 'three'
import { expect, test } from 'vitest'
import { DeliveryInterior } from '../../../delivery/drive/interior'
import { DeliveryRide } from '../../../delivery/drive/ride'
import { navOf } from '../../../delivery/drive/routes/graph'
import { Guide } from '../../../delivery/drive/routes/guide'
import { alongTheLine } from '../../../delivery/drive/test-rider.fixture'
import { world } from '../../../delivery/world'
import { DeliveryChaseCamera } from './chase-camera'
import { DeliveryHeadCamera } from './head-camera'
import { DeliveryInteriorCamera } from './interior-camera'

const { map } = world()
const DT = 1 / 20

/**
 * With `seconds` equal to `dt` this is a single update, which puts a new camera in its place.
 */
function settle(view: DeliveryChaseCamera | DeliveryHeadCamera, ride: DeliveryRide, seconds: number, dt = DT): void {
  for (let t = 0; t < seconds; t += dt) view.update(ride, map, dt, false)
}

test('the chase camera stands in no wall on the way to any address, nor when he turns his back to it', () => {
  const inWalls = map.addresses.filter(({ id, door }) => {
    const ride = new DeliveryRide(map)
    const guide = new Guide(navOf(map), `address:${id}`)
    const view = new DeliveryChaseCamera()
    function isInWall(): boolean {
      view.update(ride, map, DT, false)
      const { x, y, z } = view.camera.position
      return map.solidAt(x, y, z, 0.1)
    }
    // A ride that hasn't arrived after 200 s is given up, and its address is then reported like
    // one with a camera in a wall.
    for (let state = guide.update(ride, DT)!; !state.arrived && ride.time < 200; state = guide.update(ride, DT)!) {
      ride.step(DT, alongTheLine(ride, state))
      if (isInWall()) return true
    }
    Object.assign(ride, door, { mode: 'walking', v: 0 })
    // Lets the view jump to the door instead of gliding there from where the ride ended.
    view.ready = false
    for (let frame = 0; frame < 80; frame++) {
      ride.step(DT, { y: 1, basis: door.yaw })
      // 12 pixels are 12 * -0.008 = -0.096 rad, so 80 frames ask for 7.68 rad, more than a full
      // circle.
      view.turn(12, 0)
      if (isInWall()) return true
    }
    return !guide.arrived
  })
  expect(inWalls.map(({ id }) => id)).toEqual([])
})

test.each([
  ['near', 6.82],
  ['far', 10.39],
  ['anything', 8.52],
])('at full speed and "%s" it follows at %f m, even at ten pictures a second', (distance, metres) => {
  const ride = Object.assign(new DeliveryRide(map), { v: 14 })
  const view = Object.assign(new DeliveryChaseCamera(), { distance })
  // Steps of 0.1 s are longer than a spring may take at once, so it splits each into three.
  settle(view, ride, 8, 0.1)
  expect(view.camera.position.z - ride.z).toBeCloseTo(metres, 1)
  // Speed adds 4 degrees here: 0.35 * 14 = 4.9 is cut to 4.
  expect(view.camera.fov).toBeCloseTo(74, 1)
})

test.each([
  ['riding', 0],
  ['walking', -0.8],
] as const)('while %s, %f rad are left of a drag', (mode, left) => {
  const ride = Object.assign(new DeliveryRide(map), { mode, yaw: 0 })
  const view = new DeliveryChaseCamera()
  settle(view, ride, DT)
  view.turn(100, 0)
  // The drag of 100 * -0.008 = -0.8 rad is still whole after 1.4 s in both modes; only after a
  // longer wait does the view swing back, and only while he rides.
  settle(view, ride, 1.4)
  expect(view.heading).toBeCloseTo(-0.8)
  settle(view, ride, 6)
  expect(view.heading).toBeCloseTo(left)
})

test('the eye glides to its new place when he gets off', () => {
  const ride = new DeliveryRide(map)
  const view = new DeliveryHeadCamera()
  settle(view, ride, DT)
  const seated = view.camera.position.clone()
  expect(seated.y).toBeCloseTo(1.72)
  ride.dismount()
  settle(view, ride, DT)
  // A cut would show at once in this first update; the full way, down from 1.72 to 1.6 m, is done
  // 2 s later.
  expect(view.camera.position.distanceTo(seated)).toBeLessThan(0.3)
  settle(view, ride, 2)
  expect(view.camera.position.x).toBeCloseTo(ride.x)
  expect(view.camera.position.y).toBeCloseTo(1.6)
})

test('inside, the view cuts from the lobby to the corridor', () => {
  const layout = new DeliveryInterior({ building: 'b', name: '', floor: 3, room: 302, lift: 'stairs', elevator: false })
  const walker = new DeliveryRide(layout)
  const view = new DeliveryInteriorCamera()
  view.update(walker, layout, DT, false)
  view.update(Object.assign(walker, layout.landing), layout, DT, false)
  // Compared exactly, after one update on the landing: a view that still turned would only come
  // near. It looks along +x, and so stands 4.6 m before him on that axis.
  expect(view.heading).toBe(Math.PI / 2)
  expect(view.camera.position.x).toBeCloseTo(layout.landing.x - 4.6)
})

test.each([
  { size: [360, 640], aside: -88, lift: true },
  { size: [390, 844], aside: -94, lift: true },
  { size: [390, 844], aside: -94, lift: false },
  { size: [390, 844], aside: 94, lift: false },
] as const)(
  'upright, the hall fills the picture wherever he walks, and his phone hides neither him nor his way: %j',
  row => {
    const { aside, lift } = row
    const [w, h] = row.size
    const spec = {
      building: 'b',
      name: '',
      floor: 3,
      room: 302,
      lift: lift ? 'elevator' : 'stairs',
      elevator: lift,
    } as const
    const layout = new DeliveryInterior(spec)
    const goal = layout.goal('lobby')
    const view = new DeliveryInteriorCamera()
    view.resize(w, h)
    view.aside = aside
    const seen = (x: number, y: number, z: number) => {
      // No renderer does this here, and `project` would otherwise use the matrices of an earlier
      // place.
      view.camera.updateMatrixWorld()
      const point = new Vector3(x, y, z).project(view.camera)
      // From -1 to 1 with y up, to pixels with y down: the centre of a picture 360 wide comes out
      // at 180.
      return { x: ((point.x + 1) * w) / 2, y: ((1 - point.y) * h) / 2 }
    }
    for (const z of [1, 3, goal.z]) {
      // On the straight line from x = 4 at z = 1 to the goal, so the last of the three places is
      // the goal itself.
      const x = 4 + ((goal.x - 4) * (z - 1)) / (goal.z - 1)
      view.update(Object.assign(new DeliveryRide(layout), { x, z }), layout, DT, true, goal)
      // A point 2.6 m up at z = 6 must lie in the top 12 % of the picture, below 77 px of 640, so
      // that little is seen above it.
      expect(seen(x, 2.6, 6).y).toBeLessThan(0.12 * h)
      // The sign of `aside` tells his half of the picture: negative the left, positive the right.
      // He is measured from that edge.
      const fromEdge = aside < 0 ? seen(x, 1, z).x : w - seen(x, 1, z).x
      expect(fromEdge).toBeGreaterThan(30)
      expect(fromEdge).toBeLessThan(0.5 * w)
      const door = seen(goal.x, 1, 6).x
      // The smaller distance to either edge is above 0 only if the door's x lies inside the
      // picture.
      expect(Math.min(door, w - door)).toBeGreaterThan(0)
    }
  },
)
