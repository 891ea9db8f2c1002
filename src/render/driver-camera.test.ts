import { PerspectiveCamera } from 'three'
import { beforeEach, expect, test, vi } from 'vitest'
import { DriverCamera } from './driver-camera'
import type { SceneObject } from './scene-object'

// `DriverCamera` asks for reduced motion when it is constructed, so the stub has to be there
// first. With `matches: false` the sag of the truck's cab counts.
beforeEach(() => void vi.stubGlobal('matchMedia', () => ({ matches: false })))

/** A car on a road that climbs 10 %, heading north. */
function scene(more: object = {}): SceneObject {
  const p = { z: 100, x: 0, v: 0, psi: 0 }
  // The road's distance runs against the world's z: at 100 m the car is at z = -100 and 10 m up.
  const frame = (z: number, o: object) => Object.assign(o, { x: 0, y: z / 10, z: -z, th: 0, rx: 1, rz: 0 })
  // Reads `p.psi` at each call, so a test can turn the car between two pictures.
  const pose = () => ({ x: 0, y: 10, z: -100, th: p.psi })
  return { world: { frame }, p, t: 1, bump: 0, playerPose: pose, ...more } as unknown as SceneObject
}

test('the driver sits on the left, looks along the slope, and the other way when the car is turned round', () => {
  const cam = new PerspectiveCamera()
  const eye = new DriverCamera(cam)
  const G = scene()
  eye.place(G)
  expect(cam.position.toArray()).toEqual([expect.closeTo(-0.35), expect.closeTo(11.25), expect.closeTo(-100.06)])
  const up = cam.rotation.x
  // The road rises 0.3 m over the 3 m looked ahead: atan(0.1) = 0.0997, and 0.9 of it is 0.0897.
  expect(up).toBeCloseTo(0.09, 2)
  G.p.psi = Math.PI
  eye.place(G)
  expect(cam.rotation.x).toBeCloseTo(-up)
  expect(cam.position.x).toBeCloseTo(0.35)
})

test('the driver of a truck sits where his seat is', () => {
  const cam = new PerspectiveCamera()
  const body = { front: 3, rear: 6, width: 2.5, wheelbase: 5, driverForward: 2, driverLeft: 0.8, cameraHeight: 2.4 }
  new DriverCamera(cam).place(scene({ body, cargoCameraOffset: () => -0.04 }))
  // The height is 10 + 2.4 - 0.04 = 12.36, with the cargo's offset in it; 2 m forward takes z from
  // -100 to -102.
  expect(cam.position.toArray()).toEqual([expect.closeTo(-0.8), expect.closeTo(12.36), expect.closeTo(-102)])
})

test('a standing clock moves nothing', () => {
  const cam = new PerspectiveCamera()
  const eye = new DriverCamera(cam)
  const G = scene({ king: null })
  // At 108 km/h the road shakes the eye, so equal pictures prove that the trembling hangs on the
  // drive's clock.
  G.p.v = 30
  const look = () => {
    eye.place(G)
    return [eye.dt, ...cam.position.toArray(), ...cam.rotation.toArray(), eye.focal(G, 500, 800, true)]
  }
  look()
  expect(look()).toEqual(look())
})

test('a display with 90 pictures a second shows an even way, though the drive takes 60 steps', () => {
  const cam = new PerspectiveCamera()
  const eye = new DriverCamera(cam)
  const at = (step: number) => ({ x: 0, y: 10, z: -100 - 0.2 * step, th: 0.01 * step })
  const seen = Array.from({ length: 12 }, (_, picture) => {
    const time = picture / 90
    // The tiny addend keeps a product that rounding left just below a whole number from losing a
    // step.
    const step = Math.floor(time * 60 + 1e-9)
    const G = scene({ t: step / 60, playerPose: (out: object) => Object.assign(out, at(step)) })
    G.p.v = 12
    eye.place(G, time - step / 60)
    // Adding 0.35 m times the sine of the heading takes out the sideways seat, which swings as the
    // car turns. What is left is the way of the car itself.
    return [cam.position.z + 0.35 * Math.sin(-cam.rotation.y), cam.rotation.y] as const
  }).slice(3)
  // Both z and the camera's yaw fall as the car goes on and turns, hence earlier minus later. A
  // step is 0.2 m, and a picture lasts 60 / 90 of a step, so each shows 0.133 m.
  const ways = seen.slice(1).map(([z, th], i) => [seen[i][0] - z, seen[i][1] - th])
  for (const way of ways) expect(way).toEqual([expect.closeTo(0.2 / 1.5, 2), expect.closeTo(0.01 / 1.5, 4)])
})

test('a car that was towed a step aside and turned round stands where it was put', () => {
  const eye = new DriverCamera(new PerspectiveCamera())
  const before = { x: 0, y: 10, z: -100, th: 1.5 }
  const after = { x: 1, y: 10, z: -101, th: 0 }
  // At a standstill 1/60 s explains at most 3 / 60 = 0.05 m, but the car moved 1.41 m. So no pace
  // is taken from the jump, and the 0.01 s after the step add nothing.
  for (const [t, place] of [before, after].entries()) {
    eye.place(scene({ t: t / 60, playerPose: (out: object) => Object.assign(out, place) }), 0.01)
  }
  expect(eye.car).toEqual(after)
})

test('speed opens half the angle of view by 6 % at 100 km/h and by 9 % at most', () => {
  const half = (focal: number) => Math.atan(400 / focal)
  const wider = (kmh: number, more: object = {}) => {
    // A new camera starts at the wanted width at once; one used before would ease towards it.
    const G = scene(more)
    G.p.v = kmh / 3.6
    return half(new DriverCamera(new PerspectiveCamera()).focal(G, 500, 800, true)) / half(500)
  }
  // At 200 km/h the square law would give 0.06 * 4 = 0.24, so the cap of 0.09 holds.
  expect([0, 100, 200].map(kmh => wider(kmh))).toEqual([1, expect.closeTo(1.06), expect.closeTo(1.09)])
  // The top mode adds 0.03 to the 0.06 of 100 km/h.
  expect(wider(100, { king: {} })).toBeCloseTo(1.09)
})
