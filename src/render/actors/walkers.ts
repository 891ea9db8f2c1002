// The people on the streets of a drive: those who walk, and the batches that show them.
import { type Material, type Object3D, type PerspectiveCamera, Vector3 } from 'three'
import { createStreetWalkers, type SceneOf, type WalkerDrive, type WalkerView } from '../../sim/walkers/set'
import { MirrorPass } from './mirror-pass'
import { createWalkerInstances, type WalkerKit } from './people/walker-instances'

/** rad: people take the view as so much wider than the screen, up to this half angle */
const WIDER = 0.12
const WIDEST = 1.45

const facing = new Vector3()

export function createStreetWalkers3d(scene: Object3D, material: Material, people: WalkerKit, seed?: number) {
  const { group, meshes, batches, draw, hide } = createWalkerInstances(scene, material, people)
  const logic = createStreetWalkers(seed)
  const view: WalkerView = { x: 0, z: 0, fx: 0, fz: -1, cos: 0 }
  const mirrorPass = new MirrorPass(batches)
  /** s of the drive at the last picture */
  let shownAt = Number.NaN

  /** Of the batches as they are filled now. */
  function triangles(): number {
    let sum = 0
    for (const { count, geometry } of Object.values(meshes)) sum += (count * geometry.attributes.position.count) / 3
    return sum
  }

  return {
    group,
    meshes,
    logic,
    hide,
    triangles,

    /**
     * @param t s of the drive in this picture, which may lie between two of its steps
     * @param halfFov rad, horizontal
     */
    update(G: WalkerDrive, cam: PerspectiveCamera, quality: number, t: number, halfFov: number, sceneOf?: SceneOf) {
      cam.getWorldDirection(facing).setY(0).normalize()
      view.x = cam.position.x
      view.z = cam.position.z
      view.fx = facing.x
      view.fz = facing.z
      view.cos = Math.cos(Math.min(WIDEST, halfFov + WIDER))
      logic.update(G, view, t - shownAt || 0, quality, sceneOf)
      shownAt = t
      draw(logic.out)
    },

    /** Lets a mirror take its picture without the people whom it doesn't show. Answers the triangles of the rest. */
    inMirror(camera: PerspectiveCamera, take: () => void): number {
      mirrorPass.begin()
      try {
        mirrorPass.cull(camera)
        take()
        return triangles()
      } finally {
        mirrorPass.end()
      }
    },
  }
}

export type StreetWalkers3d = ReturnType<typeof createStreetWalkers3d>
