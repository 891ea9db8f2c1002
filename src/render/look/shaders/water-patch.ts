// Water that reflects the sky and the sun without a camera of its own.
import type { Material } from 'three'
import { waterNormalTex } from '../textures'
import { surfaces, uniforms } from '../uniforms'
import { firstPatch } from './patches'

const head = `uniform vec3 wetSky;
uniform float visualQuality;
uniform float waterTime;
uniform vec3 waterTop;
uniform vec3 waterSun;
uniform vec3 waterSunCol;
uniform float waterHaze;
uniform sampler2D waterNormal;
varying vec3 vWorld;`

// Far ripples are flattened, or the water would sparkle. Waves lean to the eye and show the sky above the horizon, so that
// the sea ends before it. The water's haze starts nearer than the fog on land.
const output = `{
  vec3 away = cameraPosition - vWorld;
  float far = length(away);
  vec3 V = away / far;
  vec3 N = vec3(0.0, 1.0, 0.0);
  if (visualQuality > 0.5) {
    vec2 a = texture2D(waterNormal, vWorld.xz * 0.043 + waterTime * vec2(0.011, 0.006)).xy * 2.0 - 1.0;
    vec2 b = texture2D(waterNormal, vWorld.xz * 0.117 + waterTime * vec2(-0.015, 0.012)).xy * 2.0 - 1.0;
    vec2 ripple = (a + 0.5 * b) * (1.0 - 0.65 * smoothstep(40.0, 500.0, far));
    N = normalize(vec3(ripple.x, 4.6, ripple.y));
  }
  float fresnel = pow(1.0 - max(dot(N, V), 0.0), 3.0);
  vec3 R = reflect(-V, N);
  vec3 sky = mix(wetSky, waterTop, clamp(0.45 + 1.8 * R.y, 0.0, 1.0));
  outgoingLight = mix(outgoingLight, sky, clamp(0.1 + 0.7 * fresnel, 0.0, 0.78));
  float haze = waterHaze * 0.85 * (1.0 - exp(-far / 450.0));
  outgoingLight += waterSunCol * pow(max(dot(R, waterSun), 0.0), 160.0) * 1.8 * (1.0 - haze);
  outgoingLight = mix(outgoingLight, wetSky, haze);
}`

export const waterPatch = <M extends Material>(material: M): M =>
  firstPatch(material, {
    key: 'vq-water-v3',
    uniforms: { ...uniforms, waterNormal: surfaces.waterNormal },
    vertexHead: 'varying vec3 vWorld;',
    vertexPosition: 'vWorld = (modelMatrix * vec4(transformed, 1.0)).xyz;',
    head,
    output,
    edit() {
      surfaces.waterNormal.value ??= waterNormalTex()
    },
  })
