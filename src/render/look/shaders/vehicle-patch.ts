// Cars: turning wheels, snow on the roof, glass and chrome that catch the sky, and the light before the headlamps.

import { AdditiveBlending, CustomBlending, type Material, MeshBasicMaterial, OneFactor } from 'three'
import { uniforms } from '../uniforms'
import { lightPatch } from './light-patch'
import { addPatch, dryFragment, emissivePatch, firstPatch, snowFragment, snowTopVertex, tunnelPatch } from './patches'
import { switchOf } from './plain-shaders'
import { bodyFragment, endsFragment, SHAPES, shadowFragment, shadowVertex } from './vehicle-finish'

/** Parts of a vehicle take snow but no road look; its contact shadow never whitens. */
export function vehicleSnowPatch<M extends Material>(material: M): M {
  lightPatch(emissivePatch(material))
  addPatch(material, {
    uniforms: { snow: uniforms.snow },
    vertexHead: 'varying float vTop;',
    vertexNormal: snowTopVertex,
    head: 'uniform float snow;\nvarying float vTop;',
    color: `${dryFragment}\n${snowFragment('0.97 * step(0.0, vSurface)')}`,
  })
  return tunnelPatch(material, true)
}

/** Turns a pair of height and fore-aft about the wheel's hub; a growing angle carries the top towards the front. */
const turned = (pair: string): string =>
  `vec2(${pair}.x * cos(wheelSpin) + ${pair}.y * sin(wheelSpin), -${pair}.x * sin(wheelSpin) + ${pair}.y * cos(wheelSpin))`

/** The render order of what is drawn with `vehiclePatch`. */
export const AFTER_GROUND = 1

/** `vKind`: a number that differs between kinds of vehicles, as their lengths do. */
const ENDS =
  'uniform float wet;\nvarying float vSurface;\nvarying vec4 vPanel;\nvarying vec2 vCast;\nvarying float vKind;'
const BODY = 'varying vec3 vBody;\nvarying vec3 vBodyNormal;\nvarying vec2 vBuild;'

// What stands before the driver at night stands in his headlamps.
export const inOwnBeam = `if (ownBeam > 0.0) {
  vec3 lit = vViewPosition;
  float cone = smoothstep(0.0, 1.0, 1.2 + 0.14 * lit.z - abs(lit.x)) * smoothstep(-1.6, 0.6, lit.y);
  outgoingLight += diffuseColor.rgb * vec3(1.0, 0.92, 0.76) * ownBeam * cone * max(normal.z, 0.0) / (0.8 + 0.006 * lit.z * lit.z);
}`

const EDGE = 'float edge = 1.0 - clamp(dot(normal, normalize(vViewPosition)), 0.0, 1.0);'

/** It blends, for the soft shadow below: so its meshes are drawn after the ground (`AFTER_GROUND`). */
export const vehiclePatch = <M extends Material>(material: M): M =>
  addPatch(Object.assign(material, { blending: CustomBlending, blendSrcAlpha: OneFactor }), {
    key: 'vq-vehicle-snow-tunnel-quality-wheel-v4',
    uniforms: { glow: uniforms.glow, wet: uniforms.wet, wetSky: uniforms.wetSky },
    vertexHead: `attribute float vehicleSurface;
attribute vec2 wheelHub;
attribute float wheelSpin;
attribute vec4 panel;
${switchOf('visualQuality')}
uniform vec3 shadow;
${ENDS}`,
    vertexNormal: `if (wheelHub.x > 0.0) objectNormal.yz = ${turned('objectNormal.yz')};`,
    vertexPosition: `vSurface = vehicleSurface;
vPanel = panel;
vKind = floor(20.0 * abs(position.z) + 0.25) + 0.5;
${shadowVertex}
if (wheelHub.x > 0.0) {
  vec2 spoke = transformed.yz - wheelHub;
  transformed.yz = wheelHub + ${turned('spoke')};
}`,
    head: `uniform vec3 wetSky;\n${ENDS}\n${SHAPES}`,
    color: endsFragment,
    output: `${inOwnBeam}
if (visualQuality > 0.5) {
  float day = (1.0 - 0.94 * clamp(glow, 0.0, 1.0)) * (1.0 - vCover);
  ${EDGE}
  float pane = smoothstep(0.8, 0.95, vSurface);
  float bright = step(0.2, vSurface) * (1.0 - pane);
  outgoingLight = mix(outgoingLight, wetSky * 0.74, pane * glazed * day * (0.08 + 0.30 * edge * edge));
  outgoingLight += gleam * (0.13 * wetSky + 0.04 * lampLight * lamplit) + vEcol * glow * (shining - 1.0);
  outgoingLight += vec3(0.11, 0.12, 0.12) * bright * day * pow(edge, 4.0);
}
${shadowFragment}`,
  })

/** A thin clear coat that takes the sky's colour and keeps the paint's. */
export const paintPatch = <M extends Material>(material: M): M =>
  addPatch(material, {
    key: 'vq-car-paint-tunnel-quality-v3',
    uniforms: { glow: uniforms.glow, wetSky: uniforms.wetSky },
    vertexHead: `attribute vec2 build;\n${BODY}`,
    vertexPosition: 'vBody = position;\nvBodyNormal = normal;\nvBuild = build;',
    head: `uniform float glow;\nuniform vec3 wetSky;\n${BODY}\n${SHAPES}`,
    color: bodyFragment,
    output: `${inOwnBeam}
if (visualQuality > 0.5) {
  float day = (1.0 - clamp(glow, 0.0, 1.0)) * (1.0 - vCover);
  ${EDGE}
  float coat = day * (0.015 + 0.11 * edge * edge * edge);
  outgoingLight = mix(outgoingLight, wetSky * 0.85 + 0.35 * outgoingLight, coat);
  outgoingLight += shoulder * (0.06 * wetSky + 0.2 * outgoingLight + 0.05 * lampLight * lamplit);
}`,
  })

/** A burning tail lamp: red to its rounded edge, with a core so bright that it is nearly white. */
export const tailLampPatch = <M extends Material>(material: M): M =>
  firstPatch(material, {
    key: 'vq-tail-lamp-v1',
    vertexHead: 'varying vec2 vLens;',
    vertexPosition: 'vLens = 2.0 * uv - 1.0;',
    head: `varying vec2 vLens;\n${SHAPES}`,
    output: `{
  vec2 p = vLens * vec2(0.205, 0.07);
  float pixel = length(fwidth(p)) + 1e-4;
  float near = 1.0 - smoothstep(0.04, 0.12, pixel);
  float core = within(roundBox(p - vec2(0.0, 0.012), vec2(0.16, 0.022), 0.022), pixel + 0.025);
  float rim = 1.0 - within(roundBox(p, vec2(0.2, 0.066), 0.045), pixel + 0.015);
  vec3 heart = vec3(0.5, 0.42, 0.24) * outgoingLight.r * vec3(1.0, outgoingLight.rr);
  outgoingLight = mix(outgoingLight, outgoingLight * vec3(0.8, 0.3, 0.3) * (1.0 - 0.85 * rim) + core * heart, near);
}`,
  })

/** The light that headlamps throw on the road: a new material each call, dark until its opacity is set. */
export const headlightPoolMaterial = (): MeshBasicMaterial =>
  firstPatch(
    new MeshBasicMaterial({
      color: '#fff0cd',
      transparent: true,
      depthWrite: false,
      blending: AdditiveBlending,
      opacity: 0,
      fog: false,
    }),
    {
      key: 'vq-headlight-pool-v1',
      vertexHead: 'varying vec2 vPool;',
      vertexPosition: 'vPool = uv;',
      head: 'varying vec2 vPool;',
      alpha: `{
  float fade = 1.0 - smoothstep(0.0, 1.0, length((vPool - vec2(0.5, 0.25)) * vec2(2.0, 1.6)));
  float edge = smoothstep(0.0, 0.06, vPool.x) * smoothstep(0.0, 0.06, 1.0 - vPool.x)
    * smoothstep(0.0, 0.04, vPool.y) * smoothstep(0.0, 0.08, 1.0 - vPool.y);
  diffuseColor.a *= 0.8 * fade * fade * edge;
}`,
    },
  )
