// What a vehicle shows from near, painted onto its plain faces: frames and gleams on the glass, lamps, plate and grille, the
// seams of the body, and the soft shadow that it stands in. All in metres of the vehicle's own frame.
import { lin, type Rgb } from '../../geometry'
import { colors } from '../colors'
import { glsl } from './patches'

/** The sign on a taxi's roof is known by its colour. */
export const TAXI_SIGN = lin('#f7f3e8')

export const SHAPES = `float roundBox(vec2 p, vec2 size, float radius) {
  vec2 q = abs(p) - size + radius;
  return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - radius;
}
float within(float edge, float pixel) { return clamp(0.5 - edge / pixel, 0.0, 1.0); }`

/** Signs of three dots by five, row by row. */
const DOTS: Record<string, string> = {
  A: '010 101 111 101 101',
  I: '111 010 010 010 111',
  T: '111 010 010 010 010',
  X: '101 101 010 101 101',
  0: '111 101 101 101 111',
  2: '111 001 111 100 111',
  5: '111 100 111 001 111',
  6: '111 100 111 101 111',
  8: '111 101 111 101 111',
  川: '101 111 111 111 101',
  ' ': '0',
}

/**
 * Shader text for the ink of a word at `p`, around its middle; where dots get smaller than pixels it is a faint bar.
 * @param sign shader text that picks another sign for the place `place`
 */
function word(text: string, dot: readonly [w: number, h: number], sign = 'place'): string {
  const signs = [...text].map(letter => Number.parseInt(DOTS[letter].replace(/ /g, ''), 2))
  return `const int signs[${signs.length}] = int[](${signs.join(', ')});
    vec2 extent = vec2(${2 * signs.length - 0.5}, 2.5);
    vec2 at = vec2(p.x * rightwards, -p.y) / vec2(${dot.join(', ')});
    ivec2 cell = ivec2(at + extent);
    int place = cell.x / 4;
    float ink = 0.0;
    if (all(lessThan(abs(at), extent))) {
      if (cell.x % 4 < 3) ink = float((signs[${sign}] >> (14 - 3 * cell.y - cell.x % 4)) & 1);
      ink = mix(ink, 0.4, smoothstep(1.0, 2.6, pixel / ${dot[0]}));
    }`
}

const is = (color: Rgb): string => `distance(vColor.rgb, ${glsl(color)}) < 0.005`

/** `vPanel`: the place from the middle of a face at either end, and half its size. Sets how `glazed`, `gleam`ing and `shining` it is. */
export const endsFragment = `float glazed = 1.0;
float shining = 1.0;
float gleam = 0.0;
float pixel = max(length(fwidth(vPanel.xy)), 1e-4);
float rightwards = sign(dFdx(vPanel.x));
if (visualQuality > 0.5 && vPanel.z > 0.0 && vSurface >= 0.0) {
  vec2 p = vPanel.xy;
  vec2 size = vPanel.zw;
  vec2 share = p / size;
  if (vSurface > 0.8) {
    float glass = within(roundBox(p + vec2(0.0, 0.08 * size.y), size - vec2(0.1, 0.03 + 0.08 * size.y), 0.09), pixel);
    float seats = within(roundBox(vec2(abs(p.x) - 0.36, p.y + size.y - 0.06), vec2(0.13, 0.22), 0.09), pixel + 0.05);
    float slant = share.x - 0.45 * share.y + 0.5 * dot(normalize(vViewPosition), vec3(1.0, 0.0, 0.0));
    gleam = glass * (within(abs(slant + 0.42) - 0.13, 0.06) + 0.6 * within(abs(slant + 0.17) - 0.035, 0.04));
    gleam *= 0.6 + 0.4 * share.y;
    diffuseColor.rgb = mix(vec3(0.012), diffuseColor.rgb * (0.85 - 0.5 * seats), glass);
    glazed = glass * (0.75 + 0.45 * share.y) * (1.0 - 0.5 * seats);
  } else if (vSurface > 0.6) {
    float lens = within(roundBox(p, size, 0.045), pixel);
    float core = within(roundBox(p - vec2(0.0, 0.012), size * vec2(0.8, 0.36), 0.024), pixel + 0.012);
    diffuseColor.rgb = mix(vec3(0.015), diffuseColor.rgb * mix(1.0, 3.6, core), lens);
    if (vColor.g > 0.5) diffuseColor.rgb = vColor.rgb * lens * mix(0.4, 1.2, core);
    shining = lens * mix(0.6, 1.7, core);
  } else if (${is(TAXI_SIGN)}) {
    ${word('TAXI', [0.028, 0.026])}
    diffuseColor.rgb = mix(diffuseColor.rgb, vec3(0.4, 0.03, 0.02), ink);
    shining = 1.0 - 0.95 * ink;
  } else if (${is(colors.screen)}) {
    ${word('206', [0.05, 0.032])}
    ink = max(ink, 0.5 * within(roundBox(vec2(abs(p.x) - 0.58, p.y), vec2(0.17, 0.014), 0.0), pixel));
    diffuseColor.rgb = mix(diffuseColor.rgb, ${glsl(colors.led)}, ink);
    shining = 0.04 + ink;
  } else if (${is(colors.plate)}) {
    int kind = int(vKind);
    ${word('川A28506', [0.0138, 0.016], 'place < 2 ? place : 2 + (place * (1 + kind % 4) + kind / 4) % 5')}
    ink = max(ink, 0.7 * within(abs(roundBox(p, size - 0.01, 0.012)) - 0.003, pixel));
    diffuseColor.rgb = mix(diffuseColor.rgb, vec3(0.9), ink);
  } else if (${is(colors.dark)} && size.x > 0.3) {
    diffuseColor.rgb *= 0.7 + 2.6 * within(abs(share.y - 0.62) * size.y - 0.012, pixel + 0.01);
  }
}`

/** m around a vehicle that it darkens */
const SPREAD = 0.55

/**
 * The quad below a vehicle grows by its soft edge and by what the sun throws, or on a wet road by its dark
 * reflection, which points at the eye. Those drawn later lie a hair higher.
 */
export const shadowVertex = `vCast = vec2(0.0);
#ifdef USE_INSTANCING
if (vehicleSurface < 0.0) {
  if (visualQuality > 0.5) {
    vec3 toEye = cameraPosition - instanceMatrix[3].xyz;
    vec3 thrown = mix(vec3(shadow.x, 0.0, shadow.y), toEye * min(0.3, 5.0 / length(toEye)), wet);
    vCast = (thrown * mat3(instanceMatrix)).xz * mix(panel.w > 2.5 ? 2.3 : 1.1, 1.0, wet);
  }
  vec2 outwards = sign(transformed.xz);
  transformed.xz += outwards * (${SPREAD} + max(outwards * vCast, 0.0));
  transformed.y += 0.0004 * float(min(gl_InstanceID, 3)) + 0.25 * instanceMatrix[2].y * transformed.z;
  vPanel.xy = transformed.xz;
}
#endif`

export const shadowFragment = `if (vSurface < 0.0) {
  vec2 p = vPanel.xy;
  vec2 entry = (p * sign(vCast) - vPanel.zw + 0.4) / max(abs(vCast), 0.01);
  float along = clamp(max(entry.x, entry.y), 0.0, 1.0);
  float thrown = within(roundBox(p - along * vCast, vPanel.zw - 0.3 * along, 0.45), 0.15 + 0.35 * along);
  float below = 1.0 - smoothstep(-0.3, ${SPREAD - 0.05}, roundBox(p, vPanel.zw, 0.3));
  outgoingLight = vec3(0.002, 0.005, 0.016) * (1.0 - 0.8 * clamp(glow, 0.0, 1.0));
  diffuseColor.a = 1.0 - (1.0 - 0.85 * below * below) * (1.0 - 0.5 * thrown * mix(shadow.z * sunlit, 1.0 - along, wet) * (1.0 - vCover));
}`

/**
 * `vBuild`: half the width, and the lower edge of the tail lamps. Paint darkens to the sill and around the corners,
 * and keeps its colour between two lamps.
 */
export const bodyFragment = `float shoulder = 0.0;
lamplit = max(lamplit, 2.0 * evenLamps);
float pixel = max(length(fwidth(vBody)), 1e-4);
if (visualQuality > 0.5 && vBuild.x > 0.0) {
  float tail = vBuild.y;
  vec2 p = vec2(abs(vBody.x), vBody.y);
  float atEnd = smoothstep(0.3, 0.6, abs(vBodyNormal.z));
  float tone = mix(0.52, 1.06, smoothstep(0.25, tail + 0.3, p.y));
  tone *= 1.0 - 0.3 * atEnd * smoothstep(vBuild.x - 0.24, vBuild.x, p.x);
  float crease = p.y - tail + 0.075;
  tone *= 1.0 - 0.4 * atEnd * within(abs(crease) - 0.006, pixel);
  shoulder = atEnd * within(abs(crease + 0.026) - 0.012, pixel + 0.012);
  shoulder += (1.0 - vBodyNormal.y) * within(abs(p.y - tail - 0.215) - 0.016, pixel + 0.04);
  if (vBodyNormal.z > 0.02 && tail > 0.6) {
    float top = vBuild.x > 1.2 ? 1.68 : tail + 0.27;
    float lid = roundBox(p - vec2(0.0, 0.5 * (top + tail - 0.04)), vec2(vBuild.x - 0.5, 0.5 * (top - tail + 0.04)), 0.05);
    tone *= 1.0 - 0.6 * within(abs(lid) - 0.006, pixel);
    if (vBuild.x > 1.2) tone *= 1.0 - 0.55 * within(lid + 0.14, pixel) * within(abs(mod(p.y, 0.08) - 0.04) - 0.016, pixel);
    else {
      float badge = within(abs(length((p - vec2(0.0, tail + 0.08)) * vec2(0.75, 1.0)) - 0.026) - 0.008, pixel);
      diffuseColor.rgb = mix(diffuseColor.rgb, vec3(0.9), badge);
    }
    tone *= 1.0 - 0.3 * within(roundBox(p - vec2(0.0, tail - 0.19), vec2(0.3, 0.1), 0.04), pixel) * step(tail, 0.85);
  }
  diffuseColor.rgb *= tone;
}`
