// The street's light on any lit material: the shade of houses and trees, a warm side towards the sun, the dark at the foot
// of things, and at night the pools of lamps and shops. Where they lie is looked up in the ground plan.

import type { Material } from 'three'
import { PLAN_M, PLAN_REACH } from '../../light/ground-plan'
import { lighting, uniforms } from '../uniforms'
import { addPatch } from './patches'
import { mayBePlain, switchOf } from './plain-shaders'

/**
 * Faces are flat, so the lights of the scene fall on a whole face alike, and are worked out for its corners: `vSky` comes
 * from all sides, `vSun` from one. The glow makes up for what the true sun leaves undone, most on walls that it only grazes.
 */
const vertexHead = `uniform vec3 ambientLightColor;
uniform vec3 sunSide;
uniform vec3 sunGlow;
uniform vec3 skyGain;
#if NUM_HEMI_LIGHTS > 0
struct HemisphereLight { vec3 direction; vec3 skyColor; vec3 groundColor; };
uniform HemisphereLight hemisphereLights[NUM_HEMI_LIGHTS];
#endif
#if NUM_DIR_LIGHTS > 0
struct DirectionalLight { vec3 direction; vec3 color; };
uniform DirectionalLight directionalLights[NUM_DIR_LIGHTS];
#endif
varying vec3 spot;
varying vec3 vFacing;
varying vec3 vSky;
varying vec3 vSun;`

const vertexPlace = `spot = cameraPosition + mvPosition.xyz * mat3(viewMatrix);
vFacing = vNormal * mat3(viewMatrix);
vSky = ambientLightColor;
vSun = vec3(0.0);
#if NUM_HEMI_LIGHTS > 0
for (int i = 0; i < NUM_HEMI_LIGHTS; i++) {
  float upwards = 0.5 + 0.5 * dot(vNormal, hemisphereLights[i].direction);
  vSky += mix(hemisphereLights[i].groundColor, hemisphereLights[i].skyColor, upwards);
}
#endif
#if NUM_DIR_LIGHTS > 0
vSun = RECIPROCAL_PI * max(dot(vNormal, directionalLights[0].direction), 0.0) * directionalLights[0].color;
#endif
vSky *= RECIPROCAL_PI * skyGain;
float turned = max(0.8 * dot(vFacing, sunSide) + 0.2 + 0.2 * max(vFacing.z, 0.0) - 0.1 * vFacing.y, 0.0);
vSun += max(sunGlow * turned - 0.5 * (1.0 - abs(vFacing.y)) * vSun, 0.0);`

const head = `uniform sampler2D plan;
${switchOf('planOn')}
${switchOf('visualQuality')}
uniform vec2 planMiddle;
uniform vec3 lampLight;
uniform float evenLamps;
uniform vec4 faded;
uniform float ownBeam;
uniform vec3 shadow;
uniform float shadeDepth;
varying vec3 spot;
varying vec3 vFacing;
varying vec3 vSky;
varying vec3 vSun;
vec4 planAt(vec2 spot) { return textureLod(plan, spot * ${1 / PLAN_M}, 0.0); }`

// A wall looks itself up a step before its face, or it would stand in its own shade.
const place = `vec3 facing = vFacing;
float sunlit = 1.0;
float hidden = 0.0;
float lamplit = evenLamps * max(facing.y, 0.3);
float planned = 0.0;
if (planOn > 0.5) {
  vec4 here = planAt(spot.xz + 0.45 * facing.xz);
  vec2 off = (spot.xz - planMiddle) * ${(1 / PLAN_REACH).toFixed(6)};
  planned = clamp(${(PLAN_REACH / 60).toFixed(1)} * (1.0 - dot(off, off)), 0.0, 1.0);
  float up = max(facing.y, 0.0);
  float height = spot.y - here.a;
  float level = max(height - 1.5 * up, 0.0);
  float onStreet = planned * clamp(2.0 + 0.4 * height, 0.0, 1.0);
  float soft = 0.45 + 0.12 * level;
  sunlit -= onStreet * smoothstep(-soft, soft, here.r - level);
  hidden = onStreet * here.g * (0.75 + 0.25 * up) * (1.0 - smoothstep(0.0, mix(11.0, 1.0, up), level));
  lamplit = mix(lamplit, here.b * (0.5 + 0.5 * up) * (1.0 - smoothstep(1.0, 10.0, height)), onStreet);
}`

// A pale wall in the low sun would burn out to white: the brightest light is pressed together, and keeps its hue.
const output = `{
  float shade = shadeDepth * (1.0 - sunlit) * (0.72 + 0.22 * facing.y);
  vec3 lit = diffuseColor.rgb * (vSky * (1.0 - shade * max(facing.y, 0.0) * vec3(0.2, 0.13, 0.02)) + vSun * (1.0 - shade));
  #if NUM_SPOT_LIGHTS > 0
  getSpotLightInfo(spotLights[0], geometryPosition, directLight);
  lit += diffuseColor.rgb * directLight.color * (RECIPROCAL_PI * max(dot(normal, directLight.direction), 0.0));
  #endif
  lit = mix(lit, dot(lit, vec3(0.3, 0.5, 0.2)) * faded.rgb, faded.a) * (1.0 - hidden * vec3(1.1, 1.0, 0.8));
  lit += diffuseColor.rgb * lampLight * lamplit * (1.0 - 0.5 * hidden);
  float over = max(max(lit.r, lit.b) - 0.8, 0.0);
  outgoingLight = lit * ((0.8 + 3.4 * over) / ((1.0 + 3.0 * over) * (0.8 + over))) + totalEmissiveRadiance;
}`

/**
 * Before every patch that changes the lit colour. Later ones may read `spot` and `facing` (place and normal in the world),
 * `sunlit`, `hidden`, `lamplit`, `planned` and `visualQuality`.
 */
export const lightPatch = <M extends Material>(material: M): M =>
  addPatch(mayBePlain(material), {
    uniforms: { ...lighting, visualQuality: uniforms.visualQuality },
    vertexHead,
    vertexPlace,
    head,
    place,
    output,
  })

/** No tree is quite like the next: told by its corners, for the leaves lie close together. */
export const crownVertex =
  'vTree = sin(0.53 * spot.x + 1.7 * sin(0.29 * spot.z)) * sin(0.47 * spot.z + 1.3 * sin(0.23 * spot.x));'

/** Leaves: dark from below, warm on top, no tree quite like the next, and dark at night but for a lamp, which shines through. */
export const crownFragment = (mask: string): string => `if (${mask}) {
  float top = smoothstep(-0.75, 0.85, facing.y);
  vec3 leaves = mix(diffuseColor.rgb, vec3(dot(diffuseColor.rgb, vec3(0.3, 0.6, 0.1))), 0.26);
  leaves *= mix(vec3(0.42, 0.52, 0.6), vec3(1.32, 1.16, 0.86), top) * (1.0 + vTree * vec3(0.3, 0.13, -0.05));
  diffuseColor.rgb = leaves * (1.0 - 0.35 * glow);
  lamplit = 2.2 * max(lamplit, 1.5 * evenLamps);
}`
