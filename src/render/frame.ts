// One picture, stage by stage.
import { C } from '../world/constants'
import { daylightAt, daylightKey, fogFar, shineOn } from './daylight'
import { materials } from './look/materials'
import { uniforms } from './look/uniforms'
import type { Renderer } from './renderer'
import type { SceneObject } from './scene-object'

export function drawFrame(R: Renderer, G: SceneObject): void {
  R.sky.loadArt()
  if (R.lost) return
  light(R, G)
  R.scenery.update(G.world, G.p.z, G)
  placeCamera(R, G)
  R.sky.follow(R.cam, { roadY: G.playerPose().y, t: G.t, shoreFade: R.shoreFade, ring: true })
  R.gl.render(R.scene, R.cam)
}

const keys = new WeakMap<Renderer, number>()

function light(R: Renderer, G: SceneObject): void {
  const key = daylightKey(G.hour(), G.gloom, G.storm)
  if (keys.get(R) !== key) {
    keys.set(R, key)
    R.daylight = daylightAt(G.hour(), G.gloom, G.storm)
    shineOn(R, R.daylight)
    R.sky.paint(R.daylight)
    R.fog.near = R.daylight.fogNear0
    R.fog.far = fogFar(R.daylight, R.view(), R.seaFog)
    materials().pts.opacity = R.daylight.ptsOpacity
  }
  uniforms.wet.value = G.wet ?? 0
  uniforms.snow.value = G.snowCover ?? 0
}

function placeCamera({ cam }: Renderer, G: SceneObject): void {
  const pose = G.playerPose()
  cam.position.set(pose.x, pose.y + C.CAM_H + G.bump, pose.z)
  cam.rotation.set(0, -pose.th, 0)
}
