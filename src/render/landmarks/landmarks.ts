// What the map adds to the street and to the far view. A landmark's ground is drawn into the street's chunks; what must be
// seen from afar hangs in the scene and is placed in every frame.
import { Group, Mesh } from 'three'
import { once } from '../../core/memo'
import { cityMap } from '../../map/loaded'
import { CLOCK_RATE } from '../../sim/moment'
import type { RoadsideKinds } from '../../world/roadside-objects'
import { type LandmarkArt, mapArt } from '../look/map-art'
import type { Renderer } from '../renderer'
import type { SceneObject } from '../scene-object'
import { addResources } from '../scene-resources'
import { RING_R } from '../sky/sky'
import { airport } from './airport'
import { balloonCamp, balloons } from './balloons'
import { createBeams, type Weather } from './beams'
import { park, pavilion, tower } from './greens'
import { both, Kit, PLASTER } from './kit'
import { type BuildMoving, createMoving } from './moving'
import { overpass } from './overpass'
import { COL } from './palette'
import { groundDrawn } from './places'
import { loadSkin, skinMaterial } from './skin'
import { createSkyline, type Horizon } from './skyline'
import { citySpots } from './skyline-shape'
import { lighthouse, pier } from './waterside'
import { wheel, wheelPlaza } from './wheel'
import { flowerField, windmill } from './windmill'

/**
 * What is drawn into the ground, by the map's name for the kind. A kind without an entry draws
 * nothing. The wheel, the windmill and the balloons have an entry in MOVING as well, for the part
 * that does not stay still.
 */
export const MARKS: Record<string, ((kit: Kit, sizes: Partial<RoadsideKinds['spurMark']>) => void) | undefined> = {
  park,
  pier,
  lighthouse,
  tower,
  pavilion,
  wheel: wheelPlaza,
  windmill: flowerField,
  airport,
  balloons: balloonCamp,
}
const MOVING: Record<string, BuildMoving | undefined> = { wheel, windmill, balloons }

const material = once(skinMaterial)

/** Never shown: it has the ground's material made ready with the rest. */
function sample(): Mesh {
  const kit = Kit.apart(true)
  kit.box(both(1), both(1), both(1), COL.white, PLASTER)
  return Object.assign(new Mesh(kit.to.Lm.geom()!, material()), { visible: false })
}

/**
 * Reads the map without a check, so it may run only once a map is loaded. The root starts hidden,
 * and `frame` decides when it shows.
 */
function createFar({ scene, gl, host }: Renderer) {
  loadSkin(gl)
  const { queries, world } = cityMap()!
  const marks = world.landmarks()
  const moving = marks.flatMap(mark => (MOVING[mark.kind] ? createMoving(mark, MOVING[mark.kind]!) : []))
  const beams = marks.filter(({ kind }) => kind === 'lighthouse').map(createBeams)
  const skyline = createSkyline(queries, citySpots(queries.nodes), host.fetchPicture)
  const root = new Group().add(sample(), ...[...moving, ...beams, skyline].map(({ node }) => node))
  root.visible = false
  scene.add(root)
  return { root, moving, beams, skyline }
}

/**
 * One set of far objects for each renderer, held no longer than the renderer itself.
 */
const made = new WeakMap<Renderer, ReturnType<typeof createFar>>()

/**
 * Both the resource maker and `frame` come through here, so whichever is first builds the set and
 * the other gets the same root.
 */
function farOf(R: Renderer) {
  if (!made.has(R)) made.set(R, createFar(R))
  return made.get(R)!
}

/**
 * One object, refilled in each frame and handed to the skyline and the beams. Whoever keeps it
 * will see the next frame's values.
 */
const view: Horizon & Weather = { scale: 1, flat: 0, roadY: 0, level: 0, night: 0, gloom: 0, storm: 0 }

/**
 * Has to run before anything in `frame` reads `view`. Without a weather state, gloom and storm
 * count as 0; the daylight must already be there.
 */
function look(R: Renderer, G: SceneObject): void {
  view.scale = R.sky.ring.scale.x
  view.flat = R.stretch.shoreFade
  view.roadY = R.eye.roadY
  view.level = R.level
  view.night = R.daylight!.night
  view.gloom = G.weatherState?.gloom ?? 0
  view.storm = G.weatherState?.storm ?? 0
}

const landmarks: LandmarkArt = {
  material,

  draw(chunk, mark) {
    // Starts from the road's frame at the mark, moves along its z by -dz and turns by the mark's
    // own angle. Without a detail picture the kit is not skinned, and tiled faces go to the plain
    // buffers.
    const kit = new Kit(chunk, !!mapArt.detail, chunk.frameAt(mark.z, mark.u)).at(0, -(mark.dz ?? 0), mark.rot)
    MARKS[mark.kind]?.(kit, mark)
    // Records are matched by kind alone, so every landmark of that kind is handed this frame. It
    // counts from the chunk's origin, which is why `chunk.O` goes with it.
    for (const record of cityMap()?.world.landmarks() ?? [])
      if (record.kind === mark.kind) groundDrawn(record, kit.F, chunk.O)
  },

  overpass: (chunk, crossing) => overpass(new Kit(chunk, false, chunk.frameAt(crossing.z, crossing.u)), crossing),

  frame(R, G, hasHorizon) {
    const { world, t, shift } = G
    const camera = R.cam
    // Off the map nothing is built just to be hidden. If the set exists already, the code goes on,
    // so that the root gets switched off.
    if (!world.mapWorld && !made.has(R)) return
    const { root, moving, beams, skyline } = farOf(R)
    root.visible = !!world.mapWorld
    if (!root.visible) return
    loadSkin(R.gl)
    look(R, G)
    skyline.node.visible = hasHorizon && view.flat < 0.99
    if (skyline.node.visible) skyline.update(camera.position, t, view)
    // While the skyline shows, the landmarks must also stay in front of its ring; otherwise only
    // the camera's far plane bounds them. The 0.92 leaves a margin.
    const limit = 0.92 * (skyline.node.visible ? Math.min(camera.far, RING_R * view.scale) : camera.far)
    // A shift's clock is divided by its rate to get seconds; with no shift, or a clock that is not
    // finite, the plain time stands in.
    const shiftTime = shift && Number.isFinite(shift.clock) ? shift.clock / CLOCK_RATE : t
    for (const part of moving) part.update(camera.position, 0.85 * limit, t, shiftTime)
    // The beams get the whole limit, since `update` holds the lantern at 0.85 of it by itself and
    // lets the cones use the rest.
    for (const light of beams) light.update(camera.position, limit, t, view)
  },
}

/** The map must be there. */
export function bringLandmarks(): void {
  // A second call changes nothing, so the resources are added only once.
  if (mapArt.landmarks) return
  mapArt.landmarks = landmarks
  addResources({ landmarks: { make: R => ({ objects: [farOf(R).root] }) } })
}
