// Cars: turning wheels, snow on the roof, glass and chrome that catch the sky, and the light before the headlamps.
import { AdditiveBlending, type Material, MeshBasicMaterial } from 'three'
import { addPatch, dryFragment, emissivePatch, firstPatch, snowFragment, snowTopVertex, tunnelPatch } from './patches'
import { uniforms } from './uniforms'

/** Parts of a vehicle take snow but no road look; its contact shadow never whitens. */
export function vehicleSnowPatch<M extends Material>(material: M): M {
  emissivePatch(material)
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

const EDGE = 'float edge = 1.0 - clamp(dot(normal, normalize(vViewPosition)), 0.0, 1.0);'

export const vehiclePatch = <M extends Material>(material: M): M =>
  addPatch(material, {
    key: 'vq-vehicle-snow-tunnel-quality-wheel-v3',
    uniforms: { glow: uniforms.glow, wetSky: uniforms.wetSky, visualQuality: uniforms.visualQuality },
    vertexHead: `attribute float vehicleSurface;
attribute vec2 wheelHub;
attribute float wheelSpin;
varying float vSurface;`,
    vertexNormal: `if (wheelHub.x > 0.0) objectNormal.yz = ${turned('objectNormal.yz')};`,
    vertexPosition: `vSurface = vehicleSurface;
if (wheelHub.x > 0.0) {
  vec2 spoke = transformed.yz - wheelHub;
  transformed.yz = wheelHub + ${turned('spoke')};
}`,
    head: 'uniform vec3 wetSky;\nuniform float visualQuality;\nvarying float vSurface;',
    output: `if (visualQuality > 0.5) {
  float day = (1.0 - 0.94 * clamp(glow, 0.0, 1.0)) * (1.0 - vCover);
  ${EDGE}
  float pane = smoothstep(0.8, 0.95, vSurface);
  float bright = step(0.2, vSurface) * (1.0 - pane);
  outgoingLight = mix(outgoingLight, wetSky * 0.74, pane * day * (0.08 + 0.30 * edge * edge));
  outgoingLight += vec3(0.11, 0.12, 0.12) * bright * day * pow(edge, 4.0);
}`,
  })

/** A thin clear coat that takes the sky's colour and keeps the paint's. */
export const paintPatch = <M extends Material>(material: M): M =>
  addPatch(material, {
    key: 'vq-car-paint-tunnel-quality-v2',
    uniforms: { glow: uniforms.glow, wetSky: uniforms.wetSky, visualQuality: uniforms.visualQuality },
    head: 'uniform float glow;\nuniform vec3 wetSky;\nuniform float visualQuality;',
    output: `if (visualQuality > 0.5) {
  float day = (1.0 - clamp(glow, 0.0, 1.0)) * (1.0 - vCover);
  ${EDGE}
  float coat = day * (0.015 + 0.11 * edge * edge * edge);
  outgoingLight = mix(outgoingLight, wetSky * 0.85 + 0.35 * outgoingLight, coat);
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
