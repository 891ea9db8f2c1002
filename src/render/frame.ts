// One picture of a drive, stage by stage. Whatever is drawn joins here, at its place.

import { C } from '../world/constants'
import { isNewFocal } from './driver-camera'
import { isBehindTurn } from './guides/markers'
import { feet } from './light/feet'
import { finishAt, finishWith, indoors } from './light/finish'
import { withoutPlan } from './light/ground-plan'
import { mapArt } from './look/map-art'
import { materials } from './look/materials'
import { uniforms } from './look/uniforms'
import type { Renderer } from './renderer'
import type { SceneObject } from './scene-object'
import { type Daylight, daylightAt, daylightKey, fogFar, shineOn } from './sky/daylight'
import { halfAngle } from './streaming/visibility'

export function drawFrame(R: Renderer, G: SceneObject): void {
  R.sky.loadArt()
  if (R.lost) return
  composeFrame(R, G)
  R.gl.render(R.scene, R.cam)
  // People don't count against the mirrors: those would stutter whenever somebody passes.
  R.mirrors.draw(G, R.gl.info.render.triangles - R.makeWalkers().triangles())
}

/** Puts everything in its place, and draws nothing. */
export function composeFrame(R: Renderer, G: SceneObject): void {
  makeCareer(R, G)

  const light = shine(R, G)
  if (R.stretch.tick(G.world, G.p.z)) R.viewChanged()
  R.scenery.update(G.world, G.p.z, G)

  // From here on the camera stands.
  const sinceStep = R.tempShot ? 0 : R.sinceStep
  R.eye.place(G, sinceStep)
  if (!R.tempShot) openView(R, G)
  finish(R, G, light)
  R.precipitation.update(G, R.cam, R.weatherFx, R.q < 2, light.night)
  const { roadTh, roadY } = R.eye
  const { shoreFade } = R.stretch
  const ring = hasCityAround(G)
  const hasMapHorizon = G.world.mapWorld && mapArt.landmarks
  const scale = R.sky.follow(R.cam, { roadY, t: G.t, shoreFade, ring: ring && !hasMapHorizon })
  mapArt.landmarks?.frame(R, G, ring)
  const stage = { cam: R.cam, scale, roadTh, roadY }
  R.topModeSky.update(G, light.night, R.kingFx, R, stage)
  R.lightning.update(R.bolt, light, stage)
  R.headlights.update(G, R.eye.car, light, R.tempShot)
  R.fog.near = light.fogNear0 + R.headlights.push

  feet.begin(R.cam.position)
  R.traffic.update(G, {
    eye: R.cam.position,
    road: R.scenery.roadView!,
    ranges: R.visibleRanges(G.p.z, G.p.psi),
    q: R.q,
    light,
    sinceStep,
  })
  R.tollArms.update(G)
  R.signals.update(G, R.pixel(), light.lampN)
  const walkers = R.makeWalkers()
  if (R.noWalkers) walkers.hide()
  else walkers.update(G, R.cam, R.q, G.t + sinceStep, halfAngle(R.cam), R.scenery.sceneOf)
  R.markers.update(G, R.view() * C.SEG, {
    cam: R.cam,
    W: R.W,
    H: R.H,
    hz: R.L.hz,
    pixel: R.pixel(),
    sinceStep,
    mirrors: [...(R.mirror ? [R.mirror] : []), ...(R.sideMirrors ?? [])],
    traffic: R.traffic.batches.values(),
  })
  R.passenger.update(G, R.markers.target)
  R.flashes.update(G, R.kingFx && !R.tempShot)
  if (G.rage) R.makeRageBadge()
  R.placeRageBadge(G)
  feet.end()
  R.busQueues.update(G)
  R.danger.update(G)
  const hasDock = R.busDock.update(G)
  // To place a zone that is out of sight, all the road up to it would be laid at once.
  if (G.zone && !hasDock && G.zone.z0 < G.p.z + R.view() * C.SEG && !isBehindTurn(G)) R.stopZone.show(G.world, G.zone)
  else R.stopZone.hide()
  R.energyBay.update(G)
}

const careers = new WeakMap<Renderer, string>()

/** A drive that nobody prepared still gets all that it shows before its first picture. */
function makeCareer(R: Renderer, { demo, freight, world }: SceneObject): void {
  const career = freight ? 'freight' : world.bus ? 'bus' : 'taxi'
  if (demo || careers.get(R) === career) return
  R.create({ career, busProfile: world.route?.profile })
  careers.set(R, career)
}

/** The light of the hour and the weather. */
function shine(R: Renderer, G: SceneObject) {
  const key = daylightKey(G.hour(), G.weatherState?.gloom, G.weatherState?.storm)
  if (R.daylight?.key !== key) {
    const now = daylightAt(G.hour(), G.weatherState?.gloom, G.weatherState?.storm)
    R.daylight = { ...now, key }
    R.sky.paint(now)
    R.fog.far = fogFar(now, R.view(), R.stretch.seaFog)
  }
  const light = R.daylight
  // Every time: the delivery district lights its scenes with the same values.
  shineOn(R, light)
  materials().pts.opacity = light.ptsOpacity
  uniforms.wet.value = G.weatherState?.wet ?? 0
  uniforms.snow.value = G.weatherState?.snowCover ?? 0
  uniforms.visualQuality.value = R.q > 0 ? 1 : 0
  uniforms.waterTime.value = G.t
  return light
}

/** Steps of an hour in which nobody sees a shadow move. */
const SHADOW_STEPS = 600
let shade = { step: -1, night: 0, gloom: 0, snow: 0, now: indoors() }

/** Shade and lamps around the camera. Shadows follow the clock itself: in steps of five minutes they would jump. */
function finish(R: Renderer, G: SceneObject, { night, gloom }: Daylight): void {
  const step = Math.round(G.hour() * SHADOW_STEPS)
  const snow = G.weatherState?.snowCover ?? 0
  if (step !== shade.step || night !== shade.night || gloom !== shade.gloom || snow !== shade.snow) {
    shade = { step, night, gloom, snow, now: finishAt(step / SHADOW_STEPS, { night, gloom, snow }) }
  }
  const { now } = shade
  finishWith(now)
  // A picture for a card has no next frame in which to catch up.
  if (R.tempShot) R.groundPlan.forget()
  if (R.q > 0) R.groundPlan.update(R.gl, R.scene, R.cam, now.shadows)
  else withoutPlan()
}

/** The view widens with speed. */
function openView(R: Renderer, G: SceneObject): void {
  const focal = R.eye.focal(G, R.f0, R.fullH, R.kingFx)
  if (!isNewFocal(focal, R.fv)) return
  R.fv = focal
  R.setFov(focal)
}

/** No ring of buildings around the open fields of a bus's country lines, nor around a bridge over the sea. */
function hasCityAround({ world, p }: SceneObject): boolean {
  const s = world.segAt(p.z)
  return !(world.bus && s?.fld) && s?.bridge?.style !== 'sea'
}
