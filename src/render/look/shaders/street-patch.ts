// The general material of the street: night glow, wet and snowy roads, the grain of asphalt, ground and leaves. Surfaces
// are recognised by their exact colour, so that a whole street stays one batch.

import { DataTexture, type Material } from 'three'
import type { Rgb } from '../../geometry'
import { colors } from '../colors'
import { FEW, surfaces, uniforms } from '../uniforms'
import { wornFragment } from './asphalt'
import { groundFragment, groundVertex, groundVertexHead } from './ground-patch'
import { crownFragment, lightPatch } from './light-patch'
import { addPatch, dryFragment, emissivePatch, glsl, snowFragment, snowTopVertex, tunnelPatch } from './patches'

const { road, road2, bikeLane, mh, hwRoad, hwRoad2, shoulder, leaf, leaf2, leafA, leafB, leafHi } = colors

/** The squared distance of the colour `c` to the nearest of the palette's. */
const nearest = (palette: readonly Rgb[]): string =>
  palette.map(p => `apart(c, ${glsl(p)})`).reduce((all, one) => `min(${all}, ${one})`)

/** A tree crown paints each face one mix of two leaf colours: a point on one of these lines. */
const LEAVES: readonly (readonly [Rgb, Rgb])[] = [
  [leaf2, leaf],
  [leafB, leafA],
  [leaf, leafHi],
  [leafA, leafHi],
]

const vertexHead = `varying float vTop;
varying vec3 vWorld;
varying float vLeaf;
varying float vPaved;
float apart(vec3 a, vec3 b) { vec3 d = a - b; return dot(d, d); }
float offLine(vec3 c, vec3 a, vec3 b) {
  vec3 ab = b - a;
  return distance(c, a + ab * clamp(dot(c - a, ab) / dot(ab, ab), 0.0, 1.0));
}
float leafColor(vec3 c) {
  float off = ${LEAVES.map(([a, b]) => `offLine(c, ${glsl(a)}, ${glsl(b)})`).reduce((all, one) => `min(${all}, ${one})`)};
  return 1.0 - step(0.004, off);
}
float roadColor(vec3 c) { return 1.0 - step(0.00002, ${nearest([road, road2, mh, hwRoad, hwRoad2, shoulder])}); }
${groundVertexHead}`

/** Asphalt is made brighter by day than its colour says: a bike lane, which is painted on it, shall come out as it is. */
const vertexPosition = `{
  vec4 standing = vec4(transformed, 1.0);
  #ifdef USE_INSTANCING
  standing = instanceMatrix * standing;
  #endif
  vWorld = (modelMatrix * standing).xyz;
}
#ifdef USE_COLOR
vLeaf = leafColor(color.rgb);
float painted = 1.0 - step(0.00002, apart(color.rgb, ${glsl(bikeLane)}));
vPaved = max(roadColor(color.rgb), painted);
${groundVertex}
vColor.rgb *= 1.0 - painted * vec3(0.35, 0.34, 0.29);
#endif`

const head = `uniform float snow;
uniform float wet;
uniform vec3 wetSky;
uniform float groundOn;
uniform sampler2D ground;
uniform float groundGain;
uniform vec3 groundScale;
uniform float leafScale;
uniform sampler2D asphalt;
uniform vec4 mirroredLamps[${FEW.lamps}];
uniform vec4 walkerFeet[${FEW.walkers}];
uniform vec4 mirroredSignal;
uniform vec3 signalLight;
uniform vec3 waterSun;
uniform vec3 waterSunCol;
uniform vec4 headlamps;
uniform vec2 beamReach;
varying float vTop;
varying vec3 vWorld;
varying float vLeaf;
varying vec4 vGround;
varying float vPaved;
float drawnLong(vec4 lamp, vec3 spot, vec2 onward, float slope, float ripple) {
  vec3 to = lamp.xyz - spot;
  float ahead = max(dot(to.xz, onward), 0.1);
  float aside = ((to.x * onward.y - to.z * onward.x) + ripple * 0.05 * ahead) / (0.45 + 0.008 * ahead);
  float above = (to.y - slope * ahead) / (to.y + slope * ahead);
  return lamp.w * exp(-aside * aside - 7.0 * above * above) * (0.8 + 1.6 * ripple);
}
vec3 leafy(vec3 c, vec3 worldNormal) {
  vec3 w = worldNormal * worldNormal;
  w *= w;
  w /= w.x + w.y + w.z;
  vec3 p = vWorld * leafScale;
  float tone = texture2D(ground, p.zy).a * w.x + texture2D(ground, p.xz).a * w.y + texture2D(ground, p.xy).a * w.z;
  float n = sin(0.21 * vWorld.x + 2.0 * sin(0.17 * vWorld.z)) * sin(0.23 * vWorld.z + 0.05 * vWorld.x);
  return c * tone * groundGain * (1.0 + 0.12 * n) * vec3(1.0 + 0.05 * n, 1.0, 1.0 - 0.06 * n);
}`

// People move, so the plan doesn't know them: a dark spot at the feet of the nearest, and a stroke away from the sun.
const walkerShadows = `if (planOn > 0.5 && vTop > 0.99 && vViewPosition.z < 45.0) {
  vec2 thrown = 1.5 * shadow.xy;
  for (int i = 0; i < ${FEW.walkers}; i++) {
    if (walkerFeet[i].w <= 0.0) break;
    vec3 from = spot - walkerFeet[i].xyz;
    float along = clamp(dot(from.xz, thrown) / dot(thrown, thrown), 0.0, 1.0);
    float strength = walkerFeet[i].w * step(abs(from.y), 0.3);
    sunlit *= 1.0 - strength * (1.0 - smoothstep(0.1, 0.32, distance(from.xz, along * thrown)));
    hidden = max(hidden, 0.5 * strength * (1.0 - smoothstep(0.1, 0.55, length(from.xz))));
  }
}`

/** Without the picture of leaves a crown has tufts, from the grit of asphalt: some look up into the light, others down. */
const tuftFragment = `vec3 side = abs(facing);
vec2 sheet = side.y > max(side.x, side.z) ? vWorld.xz : side.x > side.z ? vWorld.zy : vWorld.xy;
vec3 covered = 8.0 * fwidth(vWorld);
float texels = max(covered.x, max(covered.y, covered.z));
float soft = 0.1 + 0.2 * min(texels, 0.5);
vec2 leafAt = mat2(0.096, 0.072, -0.072, 0.096) * sheet;
float tuft = smoothstep(-soft, soft, textureLod(asphalt, leafAt, log2(texels)).r - 0.5) - 0.5;
facing.y += 0.8 * tuft;
diffuseColor.rgb *= 1.0 + 0.35 * tuft;`

// By day the sky's light would turn asphalt blue and dark: it is a warm grey that lines and shadows stand out from,
// and cooler in the low sun, which would turn it to mud. Snow on it
// is driven away in patches, and in the tracks of the wheels.
const color = `vec3 plain = diffuseColor.rgb;
float paved = vPaved;
${dryFragment}
float wetRoad = paved * vTop * wet * dry;
vec3 warmth = mix(vec3(1.6, 1.45, 1.2), vec3(1.54, 1.52, 1.4), min(sunGlow.g * sunSide.y * 2.0, 1.0) * dry);
warmth = mix(warmth, vec3(1.1), max(glow, wet) * dry);
diffuseColor.rgb *= mix(vec3(1.0), warmth, paved);
float mottle = 0.0;
float grit = 0.0;
float fine = 0.0;
float polished = 0.0;
if (visualQuality > 0.5) {
  if (vTop > mix(0.999, 0.3, max(paved, vGround.x + vGround.y + vGround.z))) {
    vec4 grain = texture2D(asphalt, vWorld.xz * 0.22) - 0.5;
    mottle = texture2D(asphalt, mat2(0.008, 0.006, -0.006, 0.008) * vWorld.xz + 0.006 * grain.rg).r - 0.5;
    grit = grain.r;
    vec4 laid = texture2D(asphalt, (paved > 0.5 ? mat2(0.6, 0.8, -0.8, 0.6) : mat2(0.04)) * vWorld.xz) - 0.5;
    fine = paved * laid.r;
    grain.r += 2.0 * fine;
    diffuseColor.rgb *= 1.0 + (grain.r * 0.14 + grain.g * 0.10 + mottle * 0.2) * mix(0.6, 1.0, paved);
    if (paved > 0.5) {
      ${wornFragment}
    } else if (plain.r > 0.75) {
      diffuseColor.rgb *= 1.0 - 0.16 * smoothstep(-0.05, 0.25, mottle - grit);
    }
    ${groundFragment}
  }
  if (vLeaf > 0.5) {
    if (groundOn * leafScale > 0.0) diffuseColor.rgb = leafy(diffuseColor.rgb, facing);
    else {
      ${tuftFragment}
    }
  }
}
${crownFragment('vLeaf > 0.5')}
diffuseColor.rgb *= 1.0 - 0.5 * wetRoad;
if (snow > 0.0) {
  float driven = mix(0.26, mix(0.44, 0.12, smoothstep(-0.02, 0.14, hidden + 0.12 * mottle + 0.09 * grit)), planned);
  ${snowFragment('mix(0.97, driven, paved)')}
}
${walkerShadows}`

/**
 * Wet asphalt catches the sky, most where one looks along it, and in scattered puddles. The plan tells where houses stand
 * before that sky; without one the gap between them is where the driver looks. Lamps are drawn long towards the eye.
 */
const wetFragment = `if (wetRoad > 0.0) {
  vec3 ray = normalize(spot - cameraPosition);
  float level = length(ray.xz);
  vec2 onward = ray.xz / level;
  float slope = abs(ray.y) / level;
  float hollow = sin(0.73 * vWorld.x + sin(0.31 * vWorld.z)) * sin(0.91 * vWorld.z);
  float puddles = smoothstep(0.75, 0.87, 0.5 + 0.4 * hollow + 0.7 * mottle + hidden);
  float open = 1.0 - smoothstep(0.05, 0.6, abs(vViewPosition.x / vViewPosition.z));
  float lamps = 0.0;
  vec3 signal = vec3(0.0);
  if (planOn > 0.5) {
    float ripple = (texture2D(asphalt, vWorld.xz * 0.09).r - 0.5) * (1.0 - 0.7 * puddles);
    float walls = 0.0;
    for (float far = 8.0; far < 80.0; far *= 1.7) {
      float reach = far * (1.0 + 0.22 * ripple);
      vec4 there = planAt(spot.xz + onward * reach);
      walls += (1.0 - walls) * 0.5 * smoothstep(-5.0, 9.0, there.r - slope * reach);
      lamps += 0.05 * there.b * (1.0 - smoothstep(2.0, 6.0, slope * reach));
    }
    open = mix(open, 1.0 - walls, planned);
    lamps *= planned;
    if (lampLight.r > 0.0) {
      for (int i = 0; i < ${FEW.lamps}; i++) lamps += drawnLong(mirroredLamps[i], spot, onward, slope, ripple);
    }
    if (mirroredSignal.w > 0.0) signal = 1.5 * signalLight * drawnLong(mirroredSignal, spot, onward, slope, ripple);
  }
  float grazing = (1.0 - abs(ray.y)) * (1.0 - abs(ray.y));
  vec3 mirrored = wetSky * mix(vec3(0.16, 0.18, 0.22), vec3(2.3, 2.45, 2.7), open) + 0.68 * lampLight * lamps + signal;
  outgoingLight = mix(outgoingLight, mirrored, wetRoad * grazing * (0.1 + 0.4 * grazing * grazing + 0.42 * puddles));
}`

/** Dry asphalt shines towards a low sun, most where wheels have polished it. */
const sheenFragment = `float lowSun = shadeDepth * visualQuality * (1.0 - waterSun.y / 0.75);
if (lowSun > 0.0 && wetRoad <= 0.0 && paved > 0.5) {
  vec3 ray = normalize(spot - cameraPosition);
  float glint = max(dot(ray * vec3(1.0, -1.0, 1.0), waterSun), 0.0) * (1.0 + ray.y);
  glint *= glint;
  glint *= glint;
  outgoingLight += waterSunCol * (lowSun * sunlit * glint * (0.38 + 0.14 * polished + 0.7 * fine));
}`

/** The driver's own headlamps: lines and grit shine back, and asphalt takes most of their light. */
const beamFragment = `if (ownBeam > 0.0) {
  vec2 off = spot.xz - headlamps.xy;
  vec2 onward = vec2(headlamps.z, -headlamps.w);
  vec2 beam = vec2(dot(off, headlamps.wz), dot(off, onward)) * beamReach;
  float lit = 1.0 - dot(beam, beam);
  if (lit > 0.0) {
    lit *= lit * smoothstep(-0.4, -0.33, beam.y);
    lit *= lit * max(facing.y, -dot(facing.xz, onward)) * smoothstep(-1.6, 0.6, cameraPosition.y - spot.y);
    lit *= (1.0 - paved * (0.25 + 0.35 * wet)) * (1.0 + 0.25 * grit + 1.1 * fine + 0.12 * polished);
    outgoingLight += diffuseColor.rgb * vec3(1.0, 0.73, 0.36) * (3.0 * ownBeam * lit);
  }
}`

export function glowPatch<M extends Material>(material: M): M {
  lightPatch(emissivePatch(material))
  addPatch(material, {
    uniforms: { ...uniforms, ...surfaces },
    vertexHead,
    vertexNormal: snowTopVertex,
    vertexPosition,
    head,
    color,
    output: `${wetFragment}\n${sheenFragment}\n${beamFragment}`,
    edit() {
      surfaces.ground.value ??= white()
    },
  })
  return tunnelPatch(material, true)
}

/** Stands in until the ground pictures are there. */
function white(): DataTexture {
  const texture = new DataTexture(new Uint8Array([255, 255, 255, 255]), 1, 1)
  texture.needsUpdate = true
  return texture
}
