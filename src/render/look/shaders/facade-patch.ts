// Building fronts: a wall is one quad in the building's colour, its windows come from the facade atlas.

import type { Material } from 'three'
import { behindPane } from '../atlases/window-lights'
import { surfaces, uniforms } from '../uniforms'
import { lightPatch } from './light-patch'
import { addPatch } from './patches'

/** A shop's windows are the lowest storey of their tile, taken one tile further down: by that the shader knows them. */
export const SHOP_STOREY = -4

// The fascia shades the top of each pane, and behind it one guesses a room: no two as bright, a counter, some shelves.
const shopWindow = `vec2 pane = fract(4.0 * vMapUv);
float bay = floor(4.0 * vMapUv.x) + floor(37.0 * vColor.r + 0.5);
vec3 lot = fract(sin(bay * vec3(12.99, 78.23, 37.72)) * 43.7585);
float counter = smoothstep(0.0, 0.03, pane.y - 0.16 - 0.2 * lot.y);
float shelves = step(0.45, lot.z) * smoothstep(0.3, 0.4, abs(fract(5.0 * pane.y) - 0.5)) * step(pane.y, 0.7);
shelves *= 1.0 - smoothstep(0.28, 0.32, abs(pane.x - 0.52));
room = mix(vec3(0.4, 0.24, 0.13), vec3(1.0, 0.86 + 0.14 * lot.y, 0.62 + 0.38 * lot.y), counter * (1.0 - 0.6 * shelves));
room *= (0.55 + 0.65 * lot.x) * (0.55 + 0.75 * pane.y);
float fascia = 1.0 - 0.7 * smoothstep(0.8, 0.9, pane.y);
diffuseColor.rgb = (diffuseColor.rgb * vec3(0.7, 1.1, 1.3) * (0.7 + lot.z) + room * room * lot.y * lot.y * vec3(0.46, 0.32, 0.13) * step(0.08, pane.x)) * fascia;
front.a *= (0.15 + 0.85 * lot.z) * pane.y * fascia;`

// The slopes are taken before the tile repeats, or every seam would show the smallest mipmap. The atlas carries
// premultiplied colours: transparent where the wall shows.
const color = `vec2 tileX = dFdx(vMapUv) * vTile.zw;
vec2 tileY = dFdy(vMapUv) * vTile.zw;
vec2 tileAt = vTile.xy + fract(vMapUv) * vTile.zw;
vec4 front = textureGrad(map, tileAt, tileX, tileY);
vec4 within = behind(4.0 * vMapUv);
vec3 tint = mix(vec3(1.0), 2.0 * diffuseColor.rgb, within.a);
diffuseColor.rgb = diffuseColor.rgb * (1.0 - front.a) + front.rgb * tint;
vec3 room = within.rgb;
if (visualQuality > 0.5 && vMapUv.y < -0.5) {
${shopWindow}
}`

// A pane shows the sky behind the driver with its clouds, warm on the sun's side, and below it the street; a tower shows
// more of it the higher one looks. What is dark in the picture is a pane; frames and curtains are brighter.
const output = `if (visualQuality > 0.5 && glow < 0.95) {
  float pane = front.a * (1.0 - smoothstep(0.1, 0.3, dot(front.rgb, vec3(0.3, 0.6, 0.1))));
  vec3 away = normalize(spot - cameraPosition);
  float head = dot(away, facing);
  vec3 back = away - 2.0 * head * facing;
  float above = smoothstep(-0.04, 0.06, back.y);
  float cloud = sin(7.0 * back.y + 4.0 * back.x + 3.0 * within.a) * sin(5.0 * back.z - 6.0 * back.y + 1.3 * back.x);
  vec3 sky = mix(wetSky, waterTop, smoothstep(0.05, 0.7, back.y) * (0.55 - 0.45 * cloud)) * mix(0.5, 1.0, above);
  sky *= tint * (1.1 + 0.8 * sunGlow * dot(facing, sunSide));
  float high = clamp((spot.y - cameraPosition.y) / 70.0, 0.0, 1.0);
  float mirror = (0.95 - glow) * mix(0.4, 1.0, above) * (0.2 + 0.14 * (1.0 + head) * (1.0 + head) + 0.3 * within.a * high);
  outgoingLight = mix(outgoingLight, sky, pane * mirror * min(1.0, 12.0 * within.a));
}`

export const facadePatch = <M extends Material>(material: M): M =>
  addPatch(lightPatch(material), {
    key: 'vq-facade-detail-v4',
    uniforms: {
      glow: uniforms.glow,
      wetSky: uniforms.wetSky,
      waterTop: uniforms.waterTop,
      litWindows: surfaces.litWindows,
      windowLights: surfaces.windowLights,
    },
    vertexHead: 'attribute vec4 arect;\nvarying vec4 vTile;',
    vertexPosition: 'vTile = arect;',
    head: `uniform float glow;
uniform vec3 wetSky;
uniform vec3 waterTop;
uniform vec3 sunSide;
uniform vec3 sunGlow;
uniform sampler2D litWindows;
${behindPane}
varying vec4 vTile;`,
    color,
    // Bare wall and most rooms are dark by night, too: there one needs no look at what shines.
    emission: `if (glow * front.a * max(room.r, room.b) > 0.002) {
  totalEmissiveRadiance += textureGrad(litWindows, tileAt, tileX, tileY).rgb * room * glow;
}`,
    output,
    edit(shader) {
      shader.fragmentShader = shader.fragmentShader.replace('#include <map_fragment>', '')
    },
  })
