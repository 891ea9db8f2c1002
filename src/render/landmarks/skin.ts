// The street's material with the grain of brick, wood or cloth multiplied into it. Until the picture is decoded it is plain.
import { MeshLambertMaterial, type Texture, type WebGLRenderer } from 'three'
import { mapArt } from '../look/map-art'
import { addPatch } from '../look/shaders/patches'
import { glowPatch } from '../look/shaders/street-patch'
import { pictureTexture } from '../look/texture-image'
import { mipmapped } from '../look/textures'

/** The gain is 0 without the picture. */
const uniforms = { skin: { value: null as Texture | null }, skinGain: { value: 0 } }
let asked = false

export function loadSkin(gl: WebGLRenderer): void {
  const art = mapArt.detail
  if (asked || !art) return
  asked = true
  pictureTexture(art.atlas).then(
    picture => {
      uniforms.skin.value = mipmapped(picture)
      // Now, and not when the first landmark comes into view.
      gl.initTexture(uniforms.skin.value)
      uniforms.skinGain.value = art.gain
    },
    error => console.warn('[map] landmark detail', error),
  )
}

const VARYING = 'varying vec2 vRepeat;\nvarying vec4 vCell;'

export const skinMaterial = (): MeshLambertMaterial =>
  addPatch(glowPatch(new MeshLambertMaterial({ vertexColors: true })), {
    key: 'vq-landmark-skin-v1',
    uniforms,
    vertexHead: `attribute vec4 arect;\n${VARYING}`,
    vertexPosition: 'vRepeat = uv;\nvCell = arect;',
    head: `uniform sampler2D skin;\nuniform float skinGain;\n${VARYING}`,
    // The gradients are those of the unwrapped coordinates, or every seam would show a line.
    color: `{
  vec2 spot = vCell.xy + (0.004 + 0.992 * fract(vRepeat)) * vCell.zw;
  spot.y = 1.0 - spot.y;
  float grain = textureGrad(skin, spot, dFdx(vRepeat) * vCell.zw, dFdy(vRepeat) * vCell.zw).r;
  if (skinGain > 0.0) diffuseColor.rgb *= grain * skinGain;
}`,
  })
