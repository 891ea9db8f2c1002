// The street's material with the grain of brick, wood or cloth multiplied into it. Without the picture it is plain.
import { MeshLambertMaterial, type Texture, type WebGLRenderer } from 'three'
import { mapArt } from '../look/map-art'
import { addPatch, glsl } from '../look/shaders/patches'
import { glowPatch } from '../look/shaders/street-patch'
import { mipmapped } from '../look/textures'
import { FLOODLIGHT } from './palette'

/** The gain is 0 without the picture. */
const uniforms = { skin: { value: null as Texture | null }, skinGain: { value: 0 } }

export function loadSkin(gl: WebGLRenderer): void {
  const art = mapArt.detail
  if (uniforms.skin.value || !art) return
  uniforms.skin.value = mipmapped(art.atlas)
  // Now, and not when the first landmark comes into view.
  gl.initTexture(art.atlas)
  uniforms.skinGain.value = art.gain
}

const VARYING = 'varying vec2 vRepeat;\nvarying vec4 vCell;'

export const skinMaterial = (): MeshLambertMaterial =>
  addPatch(glowPatch(new MeshLambertMaterial({ vertexColors: true })), {
    key: 'vq-landmark-skin-v2',
    uniforms,
    vertexHead: `attribute vec4 arect;\n${VARYING}`,
    vertexPosition: 'vRepeat = uv;\nvCell = arect;',
    // By night walls and roofs are floodlit. What lies flat is ground, planks or flowers.
    vertexEnd: `vEcol += (1.0 - smoothstep(0.6, 0.95, abs(normalize(objectNormal).y))) * ${glsl(FLOODLIGHT)} * color.rgb;`,
    head: `uniform sampler2D skin;\nuniform float skinGain;\n${VARYING}`,
    // The gradients are those of the unwrapped coordinates, or every seam would show a line.
    color: `{
  vec2 spot = vCell.xy + (0.004 + 0.992 * fract(vRepeat)) * vCell.zw;
  spot.y = 1.0 - spot.y;
  float grain = textureGrad(skin, spot, dFdx(vRepeat) * vCell.zw, dFdy(vRepeat) * vCell.zw).r;
  if (skinGain > 0.0) diffuseColor.rgb *= grain * skinGain;
}`,
  })
