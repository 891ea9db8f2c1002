// Building fronts: a wall is one quad in the building's colour, its windows come from the facade atlas.
import type { Material } from 'three'
import { firstPatch } from './patches'
import { surfaces, uniforms } from './uniforms'

// The slopes are taken before the tile repeats, or every seam would show the smallest mipmap. The atlas carries
// premultiplied colours: transparent where the wall shows.
const color = `vec2 tileX = dFdx(vMapUv) * vTile.zw;
vec2 tileY = dFdy(vMapUv) * vTile.zw;
vec2 tileAt = vTile.xy + fract(vMapUv) * vTile.zw;
vec4 front = textureGrad(map, tileAt, tileX, tileY);
diffuseColor.rgb = diffuseColor.rgb * (1.0 - front.a) + front.rgb;`

// A wall stands upright, so a pane shows the sky as high above the horizon as one looks at it, and below it the street.
// What is dark in the picture is a pane; frames and curtains are brighter.
const output = `if (visualQuality > 0.5) {
  float pane = front.a * (1.0 - smoothstep(0.1, 0.3, dot(front.rgb, vec3(0.3, 0.6, 0.1))));
  vec3 away = -normalize(vViewPosition);
  float rise = dot(away, (viewMatrix * vec4(0.0, 1.0, 0.0, 0.0)).xyz);
  float edge = 1.0 - clamp(-dot(normal, away), 0.0, 1.0);
  float above = smoothstep(-0.04, 0.06, rise);
  vec3 sky = mix(wetSky, waterTop, smoothstep(0.05, 0.7, rise)) * mix(0.5, 1.0, above);
  outgoingLight = mix(outgoingLight, sky, pane * (1.0 - glow) * mix(0.4, 1.0, above) * (0.2 + 0.14 * edge * edge));
}`

export const facadePatch = <M extends Material>(material: M): M =>
  firstPatch(material, {
    key: 'vq-facade-detail-v2',
    uniforms: {
      glow: uniforms.glow,
      visualQuality: uniforms.visualQuality,
      wetSky: uniforms.wetSky,
      waterTop: uniforms.waterTop,
      litWindows: surfaces.litWindows,
    },
    vertexHead: 'attribute vec4 arect;\nvarying vec4 vTile;',
    vertexPosition: 'vTile = arect;',
    head: `uniform float glow;
uniform float visualQuality;
uniform vec3 wetSky;
uniform vec3 waterTop;
uniform sampler2D litWindows;
varying vec4 vTile;`,
    color,
    emission: 'totalEmissiveRadiance += textureGrad(litWindows, tileAt, tileX, tileY).rgb * glow;',
    output,
    edit(shader) {
      shader.fragmentShader = shader.fragmentShader.replace('#include <map_fragment>', '')
    },
  })
