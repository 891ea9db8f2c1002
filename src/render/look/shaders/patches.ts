// How the game extends the library's materials: pieces of shader text set in at named stages, stacked in the order in
// which they are applied. No patch costs a draw call, a pass or a camera.
import type { IUniform, Material, WebGLProgramParametersWithUniforms } from 'three'
import type { Rgb } from '../../geometry'
import { uniforms } from '../uniforms'

type Shader = WebGLProgramParametersWithUniforms

/** Where a piece of text goes. All stand right after their stage but `output`, which stands right before it. */
const STAGES = {
  vertexHead: ['vertexShader', '#include <common>'],
  vertexNormal: ['vertexShader', '#include <beginnormal_vertex>'],
  vertexPosition: ['vertexShader', '#include <begin_vertex>'],
  vertexPlace: ['vertexShader', '#include <project_vertex>'],
  vertexEnd: ['vertexShader', '#include <fog_vertex>'],
  head: ['fragmentShader', '#include <common>'],
  place: ['fragmentShader', '#include <logdepthbuf_fragment>'],
  color: ['fragmentShader', '#include <color_fragment>'],
  emission: ['fragmentShader', '#include <emissivemap_fragment>'],
  alpha: ['fragmentShader', '#include <alphatest_fragment>'],
  output: ['fragmentShader', '#include <opaque_fragment>'],
} as const

export interface Patch extends Partial<Record<keyof typeof STAGES, string>> {
  /** stands in every program's cache key; the last patch names the whole stack */
  key?: string
  uniforms?: Record<string, IUniform>
  /** for what no stage offers */
  edit?: (shader: Shader) => void
}

/** Starts a material's stack anew. */
export function firstPatch<M extends Material>(material: M, patch: Patch): M {
  material.onBeforeCompile = shader => apply(shader, patch)
  if (patch.key) material.customProgramCacheKey = () => patch.key!
  return material
}

/** Adds to what the material already does. */
export function addPatch<M extends Material>(material: M, patch: Patch): M {
  const before = material.onBeforeCompile
  material.onBeforeCompile = (shader, renderer) => {
    before.call(material, shader, renderer)
    apply(shader, patch)
  }
  if (patch.key) material.customProgramCacheKey = () => patch.key!
  return material
}

function apply(shader: Shader, patch: Patch): void {
  Object.assign(shader.uniforms, patch.uniforms)
  patch.edit?.(shader)
  for (const stage of Object.keys(STAGES) as (keyof typeof STAGES)[]) {
    const text = patch[stage]
    if (!text) continue
    const [part, mark] = STAGES[stage]
    shader[part] = shader[part].replace(mark, stage === 'output' ? `${text}\n${mark}` : `${mark}\n${text}`)
  }
}

/** A colour as shader text. Surfaces are recognised by colour within 0.002, so it keeps six digits. */
export const glsl = (c: Rgb): string => `vec3(${c.map(v => v.toFixed(6)).join(', ')})`

/** Windows, signs and lamps shine in their own colour at night. */
export const emissivePatch = <M extends Material>(material: M): M =>
  firstPatch(material, {
    uniforms: { glow: uniforms.glow },
    vertexHead: 'attribute vec3 ecol;\nvarying vec3 vEcol;',
    vertexPosition: 'vEcol = ecol;',
    head: 'uniform float glow;\nvarying vec3 vEcol;',
    emission: 'totalEmissiveRadiance += vEcol * glow;',
  })

/** Under a tunnel's cover a surface takes the same warm light at any hour, and lamps burn at full strength. */
export const tunnelPatch = <M extends Material>(material: M, emission: boolean): M =>
  addPatch(material, {
    key: emission ? 'vq-glow-weather-tunnel-ground-v6' : 'vq-car-tunnel-v1',
    vertexHead: 'attribute float tunnelCover;\nvarying float vCover;',
    vertexPosition: 'vCover = tunnelCover;',
    head: 'varying float vCover;',
    output: `outgoingLight = mix(outgoingLight, diffuseColor.rgb * vec3(0.76, 0.73, 0.68)${
      emission ? ' + 1.2 * vEcol' : ''
    }, vCover);`,
  })

export const SNOW_COLOR = 'vec3(0.86, 0.91, 0.96)'

/** How far a surface looks up, for snow and rain. */
export const snowTopVertex = 'vTop = smoothstep(0.25, 0.85, normalize(objectNormal).y);'

/** Whitens the surface by its `mask`; yellow markings, lights and what lies in a tunnel stay clear. */
export const snowFragment = (mask: string): string => `{
  float marking = step(0.65, diffuseColor.r) * step(0.3, diffuseColor.g) * (1.0 - step(0.08, diffuseColor.b));
  float snowed = vTop * snow * (${mask}) * (1.0 - step(0.01, length(vEcol))) * (1.0 - marking) * dry;
  diffuseColor.rgb = mix(diffuseColor.rgb, ${SNOW_COLOR}, snowed);
}`

/** 1 in the open, 0 under any tunnel's cover. */
export const dryFragment = 'float dry = 1.0 - step(0.0001, vCover);'

/** Keeps far signs readable: the smaller a text, the more of its thin strokes would fall below the alpha test. */
export const textPatch = <M extends Material>(material: M): M =>
  firstPatch(material, {
    key: 'vq-text-v1',
    color: `{
  vec2 texel = vMapUv * vec2(textureSize(map, 0));
  vec2 across = dFdx(texel);
  vec2 down = dFdy(texel);
  float level = 0.5 * log2(max(1.0, min(dot(across, across), dot(down, down))));
  diffuseColor.a *= 1.0 + 0.35 * level;
}`,
  })
