// Open ground in the general material: lawns, fields, bare plots and paving. Each is known by its colour, once for a corner
// and not for every pixel, and takes its unevenness from the picture that gives asphalt its grain.
import { mulc, type Rgb } from '../../geometry'
import { colors } from '../colors'
import { glsl } from './patches'

const { hill1, hill2, grass, grass2, grass3, field1, field2, field3, field4, field5, ground } = colors
const { gasG, court, alley, walk2, plaza } = colors

/** Without a root: a street has many corners. */
const near = (...palette: readonly Rgb[]): string => {
  const off = palette.map(c => `apart(c, ${glsl(c)})`).reduce((all, one) => `min(${all}, ${one})`)
  return `1.0 - step(0.00005, ${off})`
}

const hue = (c: Rgb): string => glsl(mulc(c, 1 / c[1]))

/**
 * `apart` is the squared distance of two colours, `offLine` that of a colour from those between two: all paving lies
 * between the same, and all hills between two hues, however dark they are.
 */
export const groundVertexHead = `varying vec4 vGround;
vec4 groundKind(vec3 c) {
  float hill = 1.0 - step(0.01, offLine(c / max(c.g, 0.01), ${hue(hill1)}, ${hue(hill2)}));
  float slabs = 1.0 - step(0.012, offLine(c, ${glsl(walk2)}, ${glsl(plaza)}));
  return vec4(max(hill, ${near(grass, grass2, grass3)}), ${near(field1, field2, field3, field4, field5)},
    ${near(ground)}, max(slabs, ${near(gasG, court, alley)}));
}`

/** In the sun the green of lawns and fields would be the loudest colour of the picture. */
export const groundVertex = `vGround = groundKind(color.rgb);
vColor.rgb = mix(vColor.rgb, dot(vColor.rgb, vec3(0.3, 0.6, 0.1)) * vec3(0.9, 1.0, 0.55), 0.4 * max(vGround.x, vGround.y));`

/**
 * Lawns are fresh here and dry there, weeds grow on bare plots, crops stand in rows, and slabs lie in courses.
 * `grain`, `broad` and `laid` are the asphalt's picture, repeated every 5, 100 and 25 m, around 0.
 */
export const groundFragment = `if (dot(vGround, vec4(1.0)) > 0.5) {
  float arid = clamp(0.45 + 1.4 * broad.g + 1.6 * mottle + 0.8 * laid.r, 0.0, 1.0);
  float weeds = clamp(3.0 * (arid + laid.r) - 1.2, 0.0, 1.0);
  float joint = clamp(-3.6 * laid.b - 0.4, 0.0, 0.16);
  vec4 tones = vec4(1.0 + 0.5 * laid.r + 0.4 * grain.r, (1.0 + 0.4 * broad.g) * (1.0 + 0.6 * laid.a), 1.0 + 0.4 * laid.r,
    (1.0 + 0.8 * grain.b) * (1.0 + 0.6 * max(laid.b, -0.04) - joint));
  vec3 hue = vec3(1.0) + vGround.x * mix(vec3(-0.28, -0.16, -0.18), vec3(0.2, 0.08, -0.08), arid)
    + vGround.z * mix(vec3(0.04, 0.0, -0.08), vec3(-0.38, -0.22, -0.58), weeds);
  diffuseColor.rgb *= hue;
  tone *= dot(tones, vGround);
  lamplit = max(lamplit, 0.06 * vGround.w);
  if (groundOn > 0.5 && vGround.w < 0.5) {
    float scale = dot(groundScale, vGround.xyz);
    tone *= mix(1.0, dot(texture2D(ground, spot.xz * scale).rgb, vGround.xyz) * groundGain, 0.85);
  }
}`
