// The panes of the mirrors: each holds a picture of the street behind and is pasted over the main one, left to right.
import {
  BufferAttribute,
  BufferGeometry,
  Color,
  Mesh,
  OrthographicCamera,
  Scene,
  ShaderMaterial,
  SRGBColorSpace,
  type WebGLRenderer,
  WebGLRenderTarget,
} from 'three'
import type { Rect } from '../../ui/cockpit/layout-record'

/** points of a rounded corner, less one */
const STEPS = 8

/** A fan of triangles in the shape that the cabin leaves clear; the picture on it is mirrored. */
function glassGeom(w: number, h: number, r: number): BufferGeometry {
  const position = [0, 0, -1]
  const uv = [0.5, 0.5]
  const index: number[] = []
  const corners = [
    [w - r, h - r],
    [r, h - r],
    [r, r],
    [w - r, r],
  ] as const
  corners.forEach(([cx, cy], corner) => {
    for (let step = 0; step <= STEPS; step++) {
      const angle = ((corner + step / STEPS) * Math.PI) / 2
      const x = cx + r * Math.cos(angle)
      const y = cy + r * Math.sin(angle)
      position.push((2 * x) / w - 1, (2 * y) / h - 1, -1)
      uv.push(1 - x / w, y / h)
    }
  })
  const points = position.length / 3 - 1
  for (let i = 1; i <= points; i++) index.push(0, i, (i % points) + 1)
  return new BufferGeometry()
    .setIndex(index)
    .setAttribute('position', new BufferAttribute(new Float32Array(position), 3))
    .setAttribute('uv', new BufferAttribute(new Float32Array(uv), 2))
}

/** What is seen where no picture is. */
const DARK = new Color('#1c1f25').convertLinearToSRGB()

/** The picture holds colours as the screen shows them: they are passed on as they are. */
const pane = () =>
  new ShaderMaterial({
    uniforms: { picture: { value: null }, light: { value: 1 }, dark: { value: DARK }, live: { value: 1 } },
    vertexShader: 'varying vec2 at; void main() { at = uv; gl_Position = vec4(position.xy, 0.0, 1.0); }',
    fragmentShader: `uniform sampler2D picture; uniform float light; uniform float live; uniform vec3 dark; varying vec2 at;
      void main() { gl_FragColor = vec4(live > 0.5 ? texture2D(picture, at).rgb * light : dark, 1.0); }`,
    depthTest: false,
    depthWrite: false,
  })

/** The shader places the corners itself; three wants a camera all the same. */
const camera = new OrthographicCamera()

export class MirrorGlass {
  readonly target = createTarget()
  private readonly scene = new Scene()
  private readonly mesh = new Mesh(new BufferGeometry(), pane())
  private shapeKey = ''

  constructor() {
    this.mesh.frustumCulled = false
    this.scene.add(this.mesh)
  }

  shape({ w, h }: Rect, r: number): void {
    const key = `${w}|${h}|${r}`
    if (key === this.shapeKey) return
    this.shapeKey = key
    this.mesh.geometry.dispose()
    this.mesh.geometry = glassGeom(w, h, r)
  }

  /** True when the picture has another size or smoothness than before, and is gone. */
  fit(width: number, height: number, samples: number): boolean {
    const { target } = this
    if (target.width === width && target.height === height && target.samples === samples) return false
    target.dispose()
    target.samples = samples
    target.setSize(width, height)
    return true
  }

  /** @param light 1 shows the picture as it is, 0 dark glass */
  paste(gl: WebGLRenderer, { x, y, w, h }: Rect, canvas: { W: number; H: number }, light: number): void {
    const { uniforms } = this.mesh.material
    uniforms.picture!.value = this.target.texture
    uniforms.light!.value = light
    uniforms.live!.value = light ? 1 : 0
    const bottom = canvas.H - (y + h)
    const { autoClear } = gl
    gl.autoClear = false
    gl.setScissorTest(true)
    gl.setScissor(x, bottom, w, h)
    gl.setViewport(x, bottom, w, h)
    gl.render(this.scene, camera)
    gl.setScissorTest(false)
    gl.setViewport(0, 0, canvas.W, canvas.H)
    gl.autoClear = autoClear
  }
}

/**
 * It takes colours as the screen does. So the street's shaders serve for both, and nothing is compiled when a mirror shows
 * it for the first time.
 */
export function createTarget(): WebGLRenderTarget {
  const target = new WebGLRenderTarget(16, 16, { colorSpace: SRGBColorSpace, generateMipmaps: false })
  // The names by which three knows a target that stands for the screen, and bytes that nothing converts.
  Object.assign(target, { isXRRenderTarget: true })
  target.texture.internalFormat = 'RGBA8'
  return target
}
