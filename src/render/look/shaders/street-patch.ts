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
varying float vTop;
varying float vTree;
varying float vFinish;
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
 * `vPaved` is 1 on dry asphalt, and up to 2 the wetter it is; `vFinish` is 1 on leaves and -1 on what has a grain.
 */
const vertexPosition = `#ifdef USE_COLOR
float painted = 1.0 - step(0.00002, apart(color.rgb, ${glsl(bikeLane)}));
vPaved = max(roadColor(color.rgb), painted);
${groundVertex}
float grained = step(vPaved + dot(vGround.xyz, vec3(1.0)) > 0.5 ? 0.3 : 0.999, vTop);
vFinish = leafColor(color.rgb) > 0.5 ? 1.0 : -grained;
vColor.rgb *= 1.0 - painted * vec3(0.35, 0.34, 0.29);
if (vPaved > 0.5) {
  float open = 1.0 - step(0.0001, tunnelCover);
  vPaved += vTop * wet * open;
  vec3 warmth = mix(vec3(1.6, 1.45, 1.2), vec3(1.54, 1.52, 1.4), min(sunGlow.g * sunSide.y * 2.0, 1.0) * open);
  vColor.rgb *= mix(warmth, vec3(1.1), max(glow, wet) * open);
}
#endif`

const head = `uniform float snow;
uniform vec3 wetSky;
uniform float groundOn;
uniform sampler2D ground;
uniform float groundGain;
uniform vec3 groundScale;
uniform float leafScale;
uniform sampler2D asphalt;
uniform vec4 mirrored[${FEW.lamps + 1}];
uniform vec4 walkerFeet[${FEW.walkers}];
uniform vec4 stroke;
uniform vec3 signalLight;
uniform vec3 waterSun;
uniform vec3 waterSunCol;
uniform vec4 headlamps;
uniform vec2 beamReach;
varying float vTop;
varying float vTree;
varying float vFinish;
varying vec4 vGround;
varying float vPaved;
float drawnLong(vec4 lamp, vec3 spot, vec2 onward, float slope, float ripple) {
  vec3 to = lamp.xyz - spot;
  float ahead = max(dot(to.xz, onward), 0.1);
  float aside = ((to.x * onward.y - to.z * onward.x) + ripple * 0.05 * ahead) / (0.45 + 0.008 * ahead);
  float above = (to.y - slope * ahead) / (to.y + slope * ahead);
  return lamp.w * (0.8 + 1.6 * ripple) * exp(-aside * aside - 7.0 * above * above);
}`

// People move, so the plan doesn't know them: a dark spot at the feet of the nearest, and a stroke away from the sun.
const walkerShadows = `if (planned > 0.0 && walkerFeet[0].w > 0.0 && vTop > 0.99 && gl_FragCoord.w > ${1 / 45}) {
  for (int i = 0; i < ${FEW.walkers}; i++) {
    vec4 feet = walkerFeet[i];
    vec3 from = spot - feet.xyz;
    float near = max(1.0 - 3.3 * dot(from, from), 0.0);
    hidden = max(hidden, 0.5 * feet.w * near * near);
    from.xz -= clamp(dot(from.xz, stroke.zw), 0.0, 1.0) * stroke.xy;
    sunlit *= 1.0 - feet.w * max(1.0 - 10.0 * dot(from, from), 0.0);
  }
}`

/**
 * A crown's face takes its leaves from the side that it looks to most. Without their picture it has tufts, from the grit of
 * asphalt: some look up into the light, others down.
 */
const leafFragment = `vec3 side = abs(facing);
vec2 sheet = side.y > max(side.x, side.z) ? spot.xz : side.x > side.z ? spot.zy : spot.xy;
if (groundOn * leafScale > 0.0) tone = texture2D(ground, sheet * leafScale).a * groundGain;
else {
  float tuft = clamp(5.0 * texture2D(asphalt, mat2(0.176, 0.132, -0.132, 0.176) * sheet).r - 2.5, -0.5, 0.5);
  facing.y += 0.8 * tuft;
  tone += 0.35 * tuft;
}`

// Snow on the road is driven away in patches, and in the tracks of the wheels.
const color = `float plain = diffuseColor.r;
float paved = min(vPaved, 1.0);
float wetRoad = vPaved - paved;
float tone = 1.0;
float mottle = 0.0;
float grit = 0.0;
float fine = 0.0;
float polished = 0.0;
if (visualQuality > 0.5) {
  if (vFinish < -0.5) {
    vec4 grain = texture2D(asphalt, spot.xz * 0.22) - 0.5;
    vec2 broad = texture2D(asphalt, mat2(0.008, 0.006, -0.006, 0.008) * spot.xz + 0.006 * grain.rg).rg - 0.5;
    mottle = broad.r;
    grit = grain.r;
    vec4 laid = texture2D(asphalt, (paved > 0.5 ? mat2(0.6, 0.8, -0.8, 0.6) : mat2(0.04)) * spot.xz) - 0.5;
    fine = paved * laid.r;
    grain.r += 2.0 * fine;
    tone += (grain.r * 0.14 + grain.g * 0.10 + mottle * 0.2) * (0.6 + 0.4 * paved);
    if (paved > 0.5) {
      ${wornFragment}
    } else if (plain > 0.75) {
      tone *= 1.0 - clamp(0.55 * (mottle - grit), 0.0, 0.16);
    }
    ${groundFragment}
  }
  if (vFinish > 0.5) {
    ${leafFragment}
  }
}
${crownFragment('vFinish > 0.5')}
diffuseColor.rgb *= tone * (1.0 - 0.5 * wetRoad);
if (snow > 0.0) {
  ${dryFragment}
  float driven = mix(0.26, mix(0.44, 0.12, smoothstep(-0.02, 0.14, hidden + 0.12 * mottle + 0.09 * grit)), planned);
  ${snowFragment('mix(0.97, driven, paved)')}
}
${walkerShadows}`

/**
 * Wet asphalt catches the sky, most where one looks along it, and in scattered puddles. The plan tells where houses stand
 * before that sky; without one the gap between them is where the driver looks. Lamps are drawn long towards the eye.
 */
const wetFragment = `float level = inversesqrt(dot(ray.xz, ray.xz));
  vec2 onward = ray.xz * level;
  float slope = abs(ray.y) * level;
  vec2 hollow = texture2D(asphalt, spot.xz * 0.09).rg - 0.5;
  float puddles = smoothstep(0.75, 0.87, 0.5 + 1.3 * hollow.g + 0.7 * mottle + hidden);
  float open = 1.0 - smoothstep(0.05, 0.5, abs(dot(onward, vec2(viewMatrix[0].x, viewMatrix[2].x))));
  vec3 lamps = vec3(0.0);
  if (planOn > 0.5) {
    float ripple = hollow.r * (1.0 - 0.7 * puddles);
    float walls = 0.0;
    float shops = 0.0;
    for (float far = 8.0; far < 80.0; far *= 2.0) {
      float reach = far * (1.0 + 0.22 * ripple);
      vec4 there = planAt(spot.xz + onward * reach);
      walls += (1.0 - walls) * 0.5 * smoothstep(-5.0, 9.0, there.r - slope * reach);
      shops += there.b * (1.0 - smoothstep(2.0, 6.0, slope * reach));
    }
    open = mix(open, 1.0 - walls, planned);
    float all = 0.06 * shops * planned;
    float signal = 0.0;
    for (int i = lampLight.r > 0.0 ? 0 : ${FEW.lamps}; i <= ${FEW.lamps}; i++) {
      signal = drawnLong(mirrored[i], spot, onward, slope, ripple);
      all += signal;
    }
    lamps = 0.68 * lampLight * (all - signal) + 1.5 * signalLight * signal;
  }
  float grazing = (1.0 - abs(ray.y)) * (1.0 - abs(ray.y));
  vec3 mirror = wetSky * mix(vec3(0.16, 0.18, 0.22), vec3(2.3, 2.45, 2.7), open) + lamps;
  outgoingLight = mix(outgoingLight, mirror, wetRoad * grazing * (0.1 + 0.4 * grazing * grazing + 0.42 * puddles));`

/** Dry asphalt shines towards a low sun, most where wheels have polished it; with all of its gold it would be sand. */
const sheenFragment = `float glint = max(dot(ray * vec3(1.0, -1.0, 1.0), waterSun), 0.0) * (1.0 + ray.y);
  glint *= glint;
  glint *= glint;
  float shine = lowSun * sunlit * glint * (0.27 + 0.08 * polished + 0.7 * fine);
  outgoingLight += waterSunCol * vec3(0.54, 0.64, 0.85) * shine;`

const shineFragment = `float lowSun = shadeDepth * visualQuality * (1.0 - waterSun.y / 0.75);
if (paved > 0.5 && max(wetRoad, lowSun) > 0.0) {
  vec3 ray = normalize(spot - cameraPosition);
  if (wetRoad > 0.0) {
    ${wetFragment}
  } else {
    ${sheenFragment}
  }
}`

/** The driver's own headlamps: lines and grit shine back, and asphalt takes most of their light. */
const beamFragment = `if (ownBeam > 0.0) {
  vec4 car = headlamps;
  vec2 off = spot.xz - car.xy;
  vec2 onward = vec2(car.z, -car.w);
  vec2 beam = vec2(dot(off, car.wz), dot(off, onward)) * beamReach;
  float lit = 1.0 - dot(beam, beam);
  if (lit > 0.0) {
    lit *= lit * clamp(14.0 * beam.y + 5.6, 0.0, 1.0);
    lit *= lit * max(facing.y, 0.3 - 0.7 * dot(facing.xz, onward)) * clamp(0.75 + 0.5 * (cameraPosition.y - spot.y), 0.0, 1.0);
    lit *= (1.0 - 0.25 * paved - 0.35 * wetRoad) * (1.0 + 0.25 * grit + 1.1 * fine + 0.12 * polished);
    outgoingLight += diffuseColor.rgb * vec3(1.0, 0.78, 0.5) * (2.8 * ownBeam * lit);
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
    output: `${shineFragment}\n${beamFragment}`,
    edit(shader) {
      surfaces.ground.value ??= white()
      // All colour lies in the corners.
      shader.fragmentShader = shader.fragmentShader
        .replace('vec4( diffuse, opacity )', 'vec4(1.0)')
        .replace('= emissive;', '= vec3(0.0);')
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
