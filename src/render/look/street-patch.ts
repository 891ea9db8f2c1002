// The general material of the street: night glow, wet and snowy roads, the grain of asphalt, ground and leaves. Surfaces
// are recognised by their exact colour, so that a whole street stays one batch.
import { DataTexture, type Material } from 'three'
import type { Rgb } from '../geometry'
import { colors } from './colors'
import { addPatch, dryFragment, emissivePatch, glsl, snowFragment, snowTopVertex, tunnelPatch } from './patches'
import { surfaces, uniforms } from './uniforms'

const { road, road2, mh, hwRoad, hwRoad2, shoulder, ground, grass, grass2, leaf, leaf2, leafA, leafB, leafHi } = colors
const { field1, field2, field3, field4, field5 } = colors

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
float offLine(vec3 c, vec3 a, vec3 b) {
  vec3 ab = b - a;
  return distance(c, a + ab * clamp(dot(c - a, ab) / dot(ab, ab), 0.0, 1.0));
}
float leafColor(vec3 c) {
  float off = ${LEAVES.map(([a, b]) => `offLine(c, ${glsl(a)}, ${glsl(b)})`).reduce((all, one) => `min(${all}, ${one})`)};
  return 1.0 - step(0.004, off);
}`

const vertexPosition = `{
  vec4 standing = vec4(transformed, 1.0);
  #ifdef USE_INSTANCING
  standing = instanceMatrix * standing;
  #endif
  vWorld = (modelMatrix * standing).xyz;
}
#ifdef USE_COLOR
vLeaf = leafColor(color.rgb);
#endif`

const head = `uniform float snow;
uniform float wet;
uniform vec3 wetSky;
uniform float visualQuality;
uniform float groundOn;
uniform sampler2D ground;
uniform float groundGain;
uniform vec3 groundScale;
uniform float leafScale;
uniform sampler2D asphalt;
varying float vTop;
varying vec3 vWorld;
varying float vLeaf;
float apart(vec3 a, vec3 b) { vec3 d = a - b; return dot(d, d); }
float is(float squared) { return 1.0 - smoothstep(0.002, 0.006, sqrt(squared)); }
float roadColor(vec3 c) { return is(${nearest([road, road2, mh, hwRoad, hwRoad2, shoulder])}); }
float grassColor(vec3 c) { return is(${nearest([grass, grass2])}); }
float fieldColor(vec3 c) { return is(${nearest([field1, field2, field3, field4, field5])}); }
float dirtColor(vec3 c) { return is(${nearest([ground])}); }
vec3 leafy(vec3 c, vec3 worldNormal) {
  vec3 w = worldNormal * worldNormal;
  w *= w;
  w /= w.x + w.y + w.z;
  vec3 p = vWorld * leafScale;
  float tone = texture2D(ground, p.zy).a * w.x + texture2D(ground, p.xz).a * w.y + texture2D(ground, p.xy).a * w.z;
  float n = sin(0.21 * vWorld.x + 2.0 * sin(0.17 * vWorld.z)) * sin(0.23 * vWorld.z + 0.05 * vWorld.x);
  return c * tone * groundGain * (1.0 + 0.12 * n) * vec3(1.0 + 0.05 * n, 1.0, 1.0 - 0.06 * n);
}`

// The sky's light would turn asphalt blue and dark: it is a warm grey that lines and shadows stand out from. Snow on it is
// driven away in patches.
const color = `const vec3 warmth = vec3(1.56, 1.38, 1.14);
vec3 plain = diffuseColor.rgb;
float paved = roadColor(plain);
${dryFragment}
diffuseColor.rgb *= mix(vec3(1.0), warmth, paved);
float wetRoad = paved * vTop * wet * dry;
if (visualQuality > 0.5) {
  if (paved > 0.5 && vTop > 0.5) {
    vec2 grain = texture2D(asphalt, vWorld.xz * 0.22).rg - 0.5;
    diffuseColor.rgb *= 1.0 + grain.r * 0.14 + grain.g * 0.10;
  }
  if (groundOn > 0.5) {
    vec3 kind = vec3(grassColor(plain), fieldColor(plain), dirtColor(plain));
    if (kind.x + kind.y + kind.z > 0.5) {
      float scale = kind.x > 0.5 ? groundScale.x : kind.y > 0.5 ? groundScale.y : groundScale.z;
      float tone = dot(texture2D(ground, vWorld.xz * scale).rgb, kind) * groundGain;
      diffuseColor.rgb *= mix(1.0, tone, 0.85);
    } else if (leafScale > 0.0 && vLeaf > 0.5) {
      diffuseColor.rgb = leafy(diffuseColor.rgb, normalize((vec4(normalize(vNormal), 0.0) * viewMatrix).xyz));
    }
  }
}
diffuseColor.rgb *= 1.0 - 0.3 * wetRoad;
float driven = 0.48 + 0.15 * sin(0.9 * vWorld.x + 1.3 * sin(0.11 * vWorld.z)) * sin(0.17 * vWorld.z + 0.4 * sin(0.7 * vWorld.x));
${snowFragment('mix(0.97, driven, paved)')}`

/**
 * Street lamps warm the ground at night. Wet asphalt catches the sky, most where one looks along it: in scattered puddles,
 * and before the gap between the houses, which is where the driver looks. At night it catches the lit street as well.
 */
const output = `{
  float hollow = sin(0.73 * vWorld.x + sin(0.31 * vWorld.z)) * sin(0.91 * vWorld.z);
  float shore = sin(2.3 * vWorld.x + 2.0 * sin(1.1 * vWorld.z)) * sin(1.9 * vWorld.z + 1.3 * sin(1.7 * vWorld.x));
  float puddles = smoothstep(0.78, 0.9, 0.5 + 0.5 * hollow + 0.09 * shore);
  float grazing = 1.0 - clamp(dot(normal, normalize(vViewPosition)), 0.0, 1.0);
  vec3 street = vec3(0.26, 0.16, 0.08) * glow * glow * (0.6 + 0.4 * sin(1.9 * vWorld.x + 0.4 * vWorld.z));
  outgoingLight += diffuseColor.rgb * vec3(0.11, 0.08, 0.035) * glow * glow * vTop;
  float gap = 1.0 - smoothstep(0.05, 0.6, abs(vViewPosition.x / vViewPosition.z));
  float mirrored = wetRoad * grazing * grazing * (0.12 + (0.5 - 0.35 * glow) * gap + 0.4 * puddles);
  outgoingLight = mix(outgoingLight, wetSky * mix(0.7, 1.0, gap) + street, mirrored);
}`

export function glowPatch<M extends Material>(material: M): M {
  emissivePatch(material)
  addPatch(material, {
    uniforms: { ...uniforms, ...surfaces },
    vertexHead,
    vertexNormal: snowTopVertex,
    vertexPosition,
    head,
    color,
    output,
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
