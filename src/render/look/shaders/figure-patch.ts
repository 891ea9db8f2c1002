// People, and what they ride and carry: they stand in the street's light, and stand out from a dark street.
import type { Material } from 'three'
import { uniforms } from '../uniforms'
import { lightPatch } from './light-patch'
import { addPatch, SNOW_COLOR } from './patches'
import { inOwnBeam } from './vehicle-patch'

/** Lamps shine from above, and their light on a face is less yellow than on the road. */
export const figurePatch = <M extends Material>(material: M): M =>
  addPatch(lightPatch(material), {
    key: 'vq-figure-v1',
    uniforms: { snow: uniforms.snow, wetSky: uniforms.wetSky },
    head: 'uniform float snow;\nuniform vec3 wetSky;',
    color: `lamplit = max(lamplit, 3.5 * evenLamps) * (0.85 + 0.4 * facing.y);
diffuseColor.rgb = mix(diffuseColor.rgb, ${SNOW_COLOR}, 0.9 * snow * smoothstep(0.4, 0.9, facing.y));`,
    output: `outgoingLight += diffuseColor.rgb * lampLight.r * lamplit * vec3(-0.05, 0.08, 0.12);
${inOwnBeam}
float edge = 1.0 - clamp(dot(normal, normalize(vViewPosition)), 0.0, 1.0);
outgoingLight += edge * edge * edge * (0.1 * wetSky + 0.1 * lampLight * lamplit);`,
  })
