// The general material of the street: night glow, wet and snowy roads, the grain of asphalt, ground and leaves. Surfaces
// are recognised by their exact colour, so that a whole street stays one batch.

import { DataTexture, type Material } from 'three'
import type { Rgb } from '../../geometry'
import { colors } from '../colors'
import { FEW, surfaces, uniforms } from '../uniforms'
import { wornFragment } from './asphalt'
import { groundFragment, groundVertex, groundVertexHead } from './ground-patch'
import { crownFragment, crownVertex, lightPatch } from './light-patch'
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

const vertexHead = `uniform float wet;
uniform float glow;
uniform vec3 sunGlow;
uniform vec3 sunSide;
varying float vTop;
varying float vTree;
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

/**
 * By day the sky's light would turn asphalt blue and dark: it is a warm grey that lines and shadows stand out from, and
 * cooler in the low sun, which would turn it to mud. A bike lane, which is painted on it, shall come out as it is.
 */
const vertexPosition = `#ifdef USE_COLOR
vLeaf = leafColor(color.rgb);
float painted = 1.0 - step(0.00002, apart(color.rgb, ${glsl(bikeLane)}));
vPaved = max(roadColor(color.rgb), painted);
${groundVertex}
vColor.rgb *= 1.0 - painted * vec3(0.35, 0.34, 0.29);
if (vPaved > 0.5) {
  float open = 1.0 - step(0.0001, tunnelCover);
  vec3 warmth = mix(vec3(1.6, 1.45, 1.2), vec3(1.54, 1.52, 1.4), min(sunGlow.g * sunSide.y * 2.0, 1.0) * open);
  vColor.rgb *= mix(warmth, vec3(1.1), max(glow, wet) * open);
}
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
varying float vTree;
varying float vLeaf;
varying vec4 vGround;
varying float vPaved;
float drawnLong(vec4 lamp, vec3 spot, vec2 onward, float slope, float ripple) {
  vec3 to = lamp.xyz - spot;
  float ahead = max(dot(to.xz, onward), 0.1);
  float aside = ((to.x * onward.y - to.z * onward.x) + ripple * 0.05 * ahead) / (0.45 + 0.008 * ahead);
  float above = (to.y - slope * ahead) / (to.y + slope * ahead);
  return lamp.w * exp(-aside * aside - 7.0 * above * above);
}
vec3 leafy(vec3 c, vec3 spot, vec3 worldNormal) {
  vec3 w = worldNormal * worldNormal;
  w *= w;
  vec3 p = spot * leafScale;
  float tone = texture2D(ground, p.zy).a * w.x + texture2D(ground, p.xz).a * w.y + texture2D(ground, p.xy).a * w.z;
  return c * (tone * groundGain / (w.x + w.y + w.z));
}`

// People move, so the plan doesn't know them: a dark spot at the feet of the nearest, and a stroke away from the sun.
const walkerShadows = `if (planOn > 0.5 && walkerFeet[0].w > 0.0 && vTop > 0.99 && vViewPosition.z < 45.0) {
  vec2 thrown = 1.5 * shadow.xy;
  vec2 share = thrown / dot(thrown, thrown);
  for (int i = 0; i < ${FEW.walkers}; i++) {
    if (walkerFeet[i].w <= 0.0) break;
    vec3 from = spot - walkerFeet[i].xyz;
    float along = clamp(dot(from.xz, share), 0.0, 1.0);
    float strength = walkerFeet[i].w * step(abs(from.y), 0.3);
    vec2 off = from.xz - along * thrown;
    sunlit *= 1.0 - strength * max(1.0 - 10.0 * dot(off, off), 0.0);
    float near = max(1.0 - 3.3 * dot(from.xz, from.xz), 0.0);
    hidden = max(hidden, 0.5 * strength * near * near);
  }
}`

/** Without the picture of leaves a crown has tufts, from the grit of asphalt: some look up into the light, others down. */
const tuftFragment = `vec3 side = abs(facing);
vec2 sheet = side.y > max(side.x, side.z) ? spot.xz : side.x > side.z ? spot.zy : spot.xy;
vec3 covered = 8.0 * fwidth(spot);
float texels = max(covered.x, max(covered.y, covered.z));
float soft = 0.1 + 0.2 * min(texels, 0.5);
vec2 leafAt = mat2(0.096, 0.072, -0.072, 0.096) * sheet;
float tuft = smoothstep(-soft, soft, textureLod(asphalt, leafAt, log2(texels)).r - 0.5) - 0.5;
facing.y += 0.8 * tuft;
diffuseColor.rgb *= 1.0 + 0.35 * tuft;`

// Snow on the road is driven away in patches, and in the tracks of the wheels.
const color = `float plain = diffuseColor.r;
float paved = vPaved;
${dryFragment}
float wetRoad = paved * vTop * wet * dry;
float mottle = 0.0;
float grit = 0.0;
float fine = 0.0;
float polished = 0.0;
if (visualQuality > 0.5) {
  if (vTop > mix(0.999, 0.3, max(paved, vGround.x + vGround.y + vGround.z))) {
    vec4 grain = texture2D(asphalt, spot.xz * 0.22) - 0.5;
    vec2 broad = texture2D(asphalt, mat2(0.008, 0.006, -0.006, 0.008) * spot.xz + 0.006 * grain.rg).rg - 0.5;
    mottle = broad.r;
    grit = grain.r;
    vec4 laid = texture2D(asphalt, (paved > 0.5 ? mat2(0.6, 0.8, -0.8, 0.6) : mat2(0.04)) * spot.xz) - 0.5;
    fine = paved * laid.r;
    grain.r += 2.0 * fine;
    diffuseColor.rgb *= 1.0 + (grain.r * 0.14 + grain.g * 0.10 + mottle * 0.2) * mix(0.6, 1.0, paved);
    if (paved > 0.5) {
      ${wornFragment}
    } else if (plain > 0.75) {
      diffuseColor.rgb *= 1.0 - 0.16 * smoothstep(-0.05, 0.25, mottle - grit);
    }
    ${groundFragment}
  }
  if (vLeaf > 0.5) {
    if (groundOn * leafScale > 0.0) diffuseColor.rgb = leafy(diffuseColor.rgb, spot, facing);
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
  float level = inversesqrt(dot(ray.xz, ray.xz));
  vec2 onward = ray.xz * level;
  float slope = abs(ray.y) * level;
  float hollow = sin(0.73 * spot.x + sin(0.31 * spot.z)) * sin(0.91 * spot.z);
  float puddles = smoothstep(0.75, 0.87, 0.5 + 0.4 * hollow + 0.7 * mottle + hidden);
  float open = 1.0 - smoothstep(0.05, 0.6, abs(vViewPosition.x / vViewPosition.z));
  float lamps = 0.0;
  vec3 signal = vec3(0.0);
  if (planOn > 0.5) {
    float ripple = (texture2D(asphalt, spot.xz * 0.09).r - 0.5) * (1.0 - 0.7 * puddles);
    float walls = 0.0;
    for (float far = 8.0; far < 80.0; far *= 2.0) {
      float reach = far * (1.0 + 0.22 * ripple);
      vec4 there = planAt(spot.xz + onward * reach);
      walls += (1.0 - walls) * 0.5 * smoothstep(-5.0, 9.0, there.r - slope * reach);
      lamps += 0.06 * there.b * (1.0 - smoothstep(2.0, 6.0, slope * reach));
    }
    open = mix(open, 1.0 - walls, planned);
    lamps *= planned;
    float broken = 0.8 + 1.6 * ripple;
    if (lampLight.r > 0.0) {
      for (int i = 0; i < ${FEW.lamps}; i++) {
        if (mirroredLamps[i].w <= 0.0) break;
        lamps += broken * drawnLong(mirroredLamps[i], spot, onward, slope, ripple);
      }
    }
    if (mirroredSignal.w > 0.0) {
      signal = 1.5 * broken * signalLight * drawnLong(mirroredSignal, spot, onward, slope, ripple);
    }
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
    lit *= lit * clamp(14.0 * beam.y + 5.6, 0.0, 1.0);
    lit *= lit * max(facing.y, -dot(facing.xz, onward)) * clamp(0.75 + 0.5 * (cameraPosition.y - spot.y), 0.0, 1.0);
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
    vertexEnd: crownVertex,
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
