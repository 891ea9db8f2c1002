// Puts the shared materials and their pictures within reach of the page tests.
import {
  AmbientLight,
  Fog,
  InstancedBufferAttribute,
  InstancedMesh,
  type Material,
  Matrix4,
  Mesh,
  PerspectiveCamera,
  Points,
  Scene,
  SRGBColorSpace,
  WebGLRenderer,
  WebGLRenderTarget,
} from 'three'
import { Buf, type Point } from '../geometry'
import { facade } from './atlases/facade-atlas'
import { text } from './atlases/text-atlas'
import { colors } from './colors'
import { type Materials, materials, venueCell } from './materials'
import { headlightPoolMaterial } from './shaders/vehicle-patch'
import { uniforms } from './uniforms'

type Levels = Partial<Record<'glow' | 'snow' | 'wet' | 'visualQuality' | 'groundOn', number>>

interface Surface {
  color: keyof typeof colors
  emissive?: keyof typeof colors
  cover?: number
  levels?: Levels
}

/**
 * The lab shares one renderer, scene, camera and material set, so a measurement must leave nothing
 * behind: the levels are set afresh for each picture, and each mesh leaves the scene after it.
 */
export default (host: HTMLElement) => {
  const gl = new WebGLRenderer({ antialias: true })
  host.append(gl.domElement)
  const scene = new Scene()
  scene.fog = new Fog('#fff', 500, 900)
  // The strength at which a surface shows its own colour.
  scene.add(new AmbientLight('#fff', Math.PI))
  const camera = new PerspectiveCamera(40, 1, 0.1, 1000)
  camera.position.set(0, 2, 4)
  camera.lookAt(0, 0, 0)
  const target = new WebGLRenderTarget(8, 8)
  // The bytes read back are thus sRGB, on the scale of the hex codes that colours are written in,
  // not linear light.
  target.texture.colorSpace = SRGBColorSpace
  const M = materials()

  function floor({ color, emissive, cover = 0 }: Surface, kind: 'b' | 'f' | 't' = 'b') {
    const B = new Buf(kind)
    const at = (x: number, z: number): Point => Object.assign([x, 0, z] as const, { cover })
    const uv = [0, 0, 1, 0, 1, 1, 0, 1]
    const glow = emissive && colors[emissive]
    // The corners run counterclockwise as seen from above, so the front of the floor faces the
    // camera, as its normal does.
    B.quad(at(-9, 9), at(9, 9), at(9, -9), at(-9, -9), [0, 1, 0], colors[color], glow, uv, facade.rect('resi'))
    return B.geom()!
  }

  /** The colour in the middle of what the scene shows, 0 to 255. */
  function look(levels: Levels = {}): number[] {
    // The uniforms are shared and keep their last value, so all five levels are written each time:
    // after a picture with snow 1, look() draws with snow 0 again.
    for (const [name, value] of Object.entries({
      glow: 0,
      snow: 0,
      wet: 0,
      visualQuality: 1,
      groundOn: 0,
      ...levels,
    })) {
      uniforms[name as keyof Levels].value = value
    }
    gl.setRenderTarget(target)
    gl.render(scene, camera)
    const pixel = new Uint8Array(4)
    // Of 8 by 8 pixels, (4, 4) touches the centre, where the camera's aim meets the floor. The
    // read gives four bytes, of which alpha is dropped.
    gl.readRenderTargetPixels(target, 4, 4, 1, 1, pixel)
    gl.setRenderTarget(null)
    return [...pixel.slice(0, 3)]
  }

  function shown<T>(mesh: Mesh | Points, see: () => T): T {
    scene.add(mesh)
    const seen = see()
    scene.remove(mesh)
    // Only the geometry goes with the mesh: the materials stay, and with them the compiled
    // programs that drawAll counts.
    mesh.geometry.dispose()
    return seen
  }

  const lab = {
    /** A floor of the general material. */
    street: (surface: Surface) => shown(new Mesh(floor(surface), M.base), () => look(surface.levels)),

    /** Draws something with every material there is. Returns how many programs that took. */
    drawAll(visualQuality: number): number {
      const own: [string, Material][] = [['pool', headlightPoolMaterial()]]
      for (const [name, material] of [...Object.entries(M), ...own]) {
        // The set also holds glowTex and dotTex, which are textures and cannot be drawn with.
        if (!(material as Material).isMaterial) continue
        const geometry = floor({ color: 'road' }, name === 'facade' ? 'f' : /text|pool/i.test(name) ? 't' : 'b')
        if (name === 'carBody' || name === 'vehicleFixed') {
          for (const [part, size] of [
            ['wheelSpin', 1],
            ['tunnelCover', 1],
          ] as const) {
            geometry.setAttribute(part, new InstancedBufferAttribute(new Float32Array(size), size))
          }
          const cars = new InstancedMesh(geometry, material, 1)
          cars.setMatrixAt(0, new Matrix4())
          shown(cars, () => look({ visualQuality }))
        } else {
          shown(name === 'pts' ? new Points(geometry, material) : new Mesh(geometry, material), () =>
            look({ visualQuality }),
          )
        }
      }
      // The renderer's list also holds programs from earlier calls, and materials that need the
      // same program share one entry.
      return gl.info.programs!.length
    },

    /** The pixels of the facades by day, as a text. */
    facadePixels(rows: number): string {
      const picture = M.facade.map!.image as HTMLCanvasElement
      const { data } = picture.getContext('2d')!.getImageData(0, 0, picture.width, rows)
      // A rolling hash kept to 32 bits: from 7, a first byte of 255 gives 7 * 31 + 255 = 472. The
      // text may begin with a minus.
      return data.reduce((hash, byte) => (Math.imul(hash, 31) + byte) | 0, 7).toString(36)
    },
    facade,
    text,
    venueCell,
    materials: M as Materials,
  }
  Object.assign(globalThis, { VQ: lab })
}
