// What stands beside the road, by itself. The hash names it, the hour and the driver's place and view:
// #show=hospital&hour=21&z=-20&u=1.75&h=1.25&yaw=0.3, &left=1 for the
// other side, &art=1 with the map's pictures. Without a name: all houses.
import { DirectionalLight, Fog, HemisphereLight, PerspectiveCamera, Scene, WebGLRenderer } from 'three'
import { C } from '../../world/constants'
import { type RoadsideObject, startOf } from '../../world/roadside-objects'
import type { Segment } from '../../world/segments'
import type { Rgb } from '../geometry'
import { colors } from '../look/colors'
import { mapArt } from '../look/map-art'
import { materials } from '../look/materials'
import { daylightAt, shineOn } from '../sky/daylight'
import { createSky } from '../sky/sky'
import { atOrigin } from './builder'
import { hangArt } from './made-up-art.fixture'
import { sprite } from './objects'
import { exhibits, houses, onTheLeft, straightRoad } from './roadside.fixture'

/**
 * Renders a single picture and keeps no loop or listener: a changed hash or window size shows only
 * when this runs again.
 */
export default async (host: HTMLElement): Promise<void> => {
  const given = new URLSearchParams(location.hash.slice(1))
  // The default stands in only for a name that is absent. Text that is no number becomes NaN.
  const number = (name: string, otherwise: number) => Number(given.get(name) ?? otherwise)
  // Must be finished before `street` runs, because the street looks at `mapArt` while it is built.
  // The mere presence of the name counts, whatever its value, and so it does for `left`.
  if (given.has('art')) await hangArt(true)
  const light = daylightAt(number('hour', 10))

  const scene = new Scene()
  const fog = new Fog('#fff', 90, 700)
  const hemi = new HemisphereLight()
  const sun = new DirectionalLight()
  scene.fog = fog
  const sky = createSky(scene)
  const shown = exhibits[given.get('show') ?? '']
  // One group or many, it is a list of groups from here on. A name that is not among the exhibits
  // also ends up with all houses.
  const things = shown ? [shown] : Object.values(houses)
  scene.add(hemi, sun, street(given.has('left') ? things.map(things => things.map(onTheLeft)) : things))
  shineOn({ fog, hemi, sun }, light)
  sky.paint(light)
  materials().pts.opacity = light.ptsOpacity

  const gl = new WebGLRenderer({ antialias: true })
  // The host needs a size by now: the aspect of the camera is W / H.
  const { clientWidth: W, clientHeight: H } = host
  gl.setPixelRatio(devicePixelRatio)
  gl.setSize(W, H)
  host.append(gl.domElement)
  host.style.overflow = 'hidden'
  const camera = new PerspectiveCamera(number('fov', 60), W / H, 0.3, 900)
  // Ahead is negative z in the world. The default of -20 puts the camera at world z 20, 20 m
  // before the first exhibit.
  camera.position.set(number('u', 1.75), number('h', 1.25), -number('z', -20))
  // Three turns left for a positive angle about y, hence the minus: a positive yaw looks right.
  // With the order YXZ the pitch follows the yaw, so the horizon stays level.
  camera.rotation.set(number('pitch', 0), -number('yaw', 0.3), 0, 'YXZ')
  sky.follow(camera, { roadY: 0, t: 0, shoreFade: 0, ring: true })
  gl.render(scene, camera)
}

/** One exhibit behind the other. */
function street(exhibits: readonly RoadsideObject[][]) {
  const chunk = atOrigin({ x: 0, z: 0 })
  // Has to be set before the first strip, since drawing asks the chunk's world for positions.
  chunk.world = straightRoad({ mapWorld: !!mapArt.flora })
  chunk.strip(-100, 300, -C.HALF - C.OW, C.HALF, 0, colors.road)
  for (const [side, kerb, far] of [
    [1, C.HALF, colors.ground],
    [-1, C.HALF + C.OW, colors.grass],
  ] as const) {
    // Takes distances outwards from the road's middle; `side` turns them into signed ones, so both
    // sides share the same numbers.
    const band = (from: number, to: number, color: Rgb) => chunk.strip(-100, 300, side * from, side * to, 0.15, color)
    chunk.curbFace(-100, 300, side * kerb, -side)
    band(kerb, kerb + 0.3, colors.curb)
    band(kerb + 0.3, kerb + C.WALK, colors.walk)
    band(kerb + C.WALK, 200, far)
  }
  exhibits.forEach((things, i) => {
    for (const thing of things) {
      const moved = movedOn(thing, 45 * i)
      // The index is taken from the moved object, so it fits the place where the thing finally
      // stands.
      sprite(chunk, { i: Math.floor(startOf(moved) / C.SEG), sp: [] } as unknown as Segment, moved)
    }
  })
  return chunk.mesh()
}

/**
 * Shifts only the keys that a record has, in a new object: z 15 and z1 25 become 60 and 70 in the
 * second group. A venue's `dz` is a place on the road too, in spite of its name. Records inside
 * the object stay where they are, which makes no difference to venues, as they are shown alone
 * with a shift of 0.
 */
function movedOn(object: RoadsideObject, dz: number): RoadsideObject {
  const places = Object.entries(object).filter(([key]) => ['z', 'z0', 'z1', 'z2', 'dz'].includes(key))
  return { ...object, ...Object.fromEntries(places.map(([key, z]) => [key, z + dz])) } as RoadsideObject
}
