// Building fronts: a wall is one quad in the building's colour, its windows come from the facade atlas.
import type { Material } from 'three'
import { firstPatch } from './patches'
import { surfaces, uniforms } from './uniforms'

// The slopes are taken before the tile repeats, or every seam would show the smallest mipmap. The atlas carries
// premultiplied colours: transparent where the wall shows.
const color = `vec2 tileX = dFdx(vMapUv) * vTile.zw;
vec2 tileY = dFdy(vMapUv) * vTile.zw;
vec2 tileAt = vTile.xy + fract(vMapUv) * vTile.zw;
vec4 front = textureGrad(map, tileAt, tileX, tileY);
diffuseColor.rgb = diffuseColor.rgb * (1.0 - front.a) + front.rgb;`

export const facadePatch = <M extends Material>(material: M): M =>
  firstPatch(material, {
    key: 'vq-facade-detail-v2',
    uniforms: { glow: uniforms.glow, litWindows: surfaces.litWindows },
    vertexHead: 'attribute vec4 arect;\nvarying vec4 vTile;',
    vertexPosition: 'vTile = arect;',
    head: 'uniform float glow;\nuniform sampler2D litWindows;\nvarying vec4 vTile;',
    color,
    emission: 'totalEmissiveRadiance += textureGrad(litWindows, tileAt, tileX, tileY).rgb * glow;',
    edit(shader) {
      shader.fragmentShader = shader.fragmentShader.replace('#include <map_fragment>', '')
    },
  })
