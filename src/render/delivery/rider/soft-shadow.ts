// The shadow of the rider and of his bike: dark below them, fading outwards, and thrown by the sun as far as houses let it.
import { MeshBasicMaterial, type Vector3Like } from 'three'
import { PLAN_M } from '../../light/ground-plan'
import { firstPatch } from '../../look/shaders/patches'
import { SHAPES } from '../../look/shaders/vehicle-finish'
import { lighting } from '../../look/uniforms'

/** The scale of a mesh of 2 by 2 m for what it lies below: half the width, the height, and half the length. */
export const SHADOW_OF = {
  rider: { x: 0.2, y: 1.5, z: 0.74 },
  bike: { x: 0.17, y: 0.95, z: 0.74 },
  walker: { x: 0.17, y: 1.7, z: 0.17 },
} satisfies Record<string, Vector3Like>

/** m over which it fades */
const SPREAD = 0.42

const SHARED = `varying vec2 vSpot;
varying vec2 vHalf;
varying vec2 vThrown;
varying float vBikeShare;
varying float vSunlit;`

/** All in metres along the bike's axes. Whether the sun shines is asked once, where he stands. */
const vertexPosition = `vHalf = vec2(length(modelMatrix[0]), length(modelMatrix[2]));
float height = length(modelMatrix[1]);
vThrown = height * (vec3(shadow.x, 0.0, shadow.y) * mat3(modelMatrix)).xz / vHalf;
vBikeShare = min(${SHADOW_OF.bike.y} / height, 1.0);
vSunlit = shadow.z;
if (planOn > 0.5) {
  float shade = textureLod(plan, modelMatrix[3].xz / ${PLAN_M}.0, 0.0).r;
  vSunlit *= 1.0 - smoothstep(-0.45, 0.45, shade);
}
vec2 outwards = sign(transformed.xz);
vSpot = outwards * (vHalf + ${SPREAD} + max(outwards * vThrown, 0.0));
transformed.xz = vSpot / vHalf;`

/** What a box throws that moves along `way` while it rises. */
const thrownBy = `float thrownBy(vec2 size, vec2 way) {
  vec2 entry = (vSpot * sign(way) - size + 0.16) / max(abs(way), 0.01);
  float along = clamp(max(entry.x, entry.y), 0.0, 1.0);
  return 1.0 - smoothstep(-0.05, 0.06 + 0.16 * along, roundBox(vSpot - along * way, size, 0.16));
}`

// Above the bike there is only the man.
const alpha = `float below = 1.0 - smoothstep(-0.12, ${SPREAD}, roundBox(vSpot, vHalf, 0.16));
float thrown = max(thrownBy(vHalf, vBikeShare * vThrown), thrownBy(min(vHalf, 0.2), vThrown));
diffuseColor.a = 1.0 - (1.0 - 0.7 * below * below) * (1.0 - 0.55 * vSunlit * thrown);`

export function softShadow(): MeshBasicMaterial {
  const { plan, planOn, shadow } = lighting
  return firstPatch(new MeshBasicMaterial({ color: '#03060f', transparent: true, depthWrite: false }), {
    key: 'vq-soft-shadow-v1',
    uniforms: { plan, planOn, shadow },
    vertexHead: `uniform sampler2D plan;\nuniform float planOn;\nuniform vec3 shadow;\n${SHARED}`,
    vertexPosition,
    head: `${SHARED}\n${SHAPES}\n${thrownBy}`,
    alpha,
  })
}
