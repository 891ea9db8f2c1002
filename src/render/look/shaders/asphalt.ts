// What wheels, tar and time have done to asphalt and to the lines on it. All of it is worked out from where on the road a
// point lies, and what is narrower than a pixel fades away: so nothing crawls, however fast one drives.
import { C } from '../../../world/constants'

/**
 * Asphalt says by its emission where on the road it lies (`street/roadway/worn-lanes.ts`), in numbers so small that nothing
 * shines: m to the right of `zero`, m from the far end of its segment towards the next joint, and where a patch lies.
 * Zeroes stand for asphalt without lanes, on which the tracks come out at their mean.
 */
export const ASPHALT = { share: 100_000, zero: C.LANE / 8 }

/** m: half the breadth of a joint, and half the size of a patch */
const JOINT = 0.065
const PATCH = 'vec2(0.95, 1.35)'

/** Sets how `polished` wheels have made it, -1 to 1, and darkens the `tone`. Needs `grit` and `mottle`, around 0. */
export const wornFragment = `vec3 lanes = vEcol * ${ASPHALT.share}.0;
vec2 blur = fwidth(lanes.xy) + 0.001;
vec2 pixels = 1.0 / blur;
float between = clamp(1.5 - blur.x, 0.0, 1.0);
float track = 2.0 * fract(${(2 / C.LANE).toFixed(4)} * lanes.x) - 1.0;
polished = between * 4.0 * track * (abs(track) - 1.0);
float ragged = 0.05 * grit + 0.3 * mottle;
float toJoint = ${C.SEG}.0 - lanes.y + ragged;
vec2 sharp = clamp(1.15 - 4.0 * blur, 0.0, 1.0);
float tar = clamp((${JOINT} - toJoint) * pixels.y + 0.5, 0.0, 1.0) * sharp.y;
if (lanes.z != 0.0) {
  vec2 off = abs(vec2(lanes.x - lanes.z, lanes.y - ${C.SEG / 2})) - ${PATCH};
  vec2 inside = clamp(0.5 - off * pixels, 0.0, 1.0);
  vec2 seam = clamp((0.03 - abs(off + ragged)) * pixels + 0.5, 0.0, 1.0) * sharp;
  tone *= 1.0 - 0.2 * inside.x * inside.y;
  tar = max(tar, max(seam.x * inside.y, seam.y * inside.x));
}
tone *= (1.0 + 0.13 * polished) * (1.0 - 0.35 * tar);`
