// Roadside plants and far woods of the map, cut from one picture. Without it the country stands without them.

import { DataTexture, DoubleSide, MeshLambertMaterial, SRGBColorSpace } from 'three'
import type { Cell } from '../geometry'
import { letGo } from './let-go'
import { type FloraArt, mapArt } from './map-art'
import { crownFragment, crownVertex, lightPatch } from './shaders/light-patch'
import { addPatch, SNOW_COLOR } from './shaders/patches'
import { pixelImage, pixelsOf } from './texture-image'
import { mipmapped } from './textures'
import { uniforms } from './uniforms'

/**
 * Transparent rows above each band of wood. Far woods are a few pixels high: without the gap their smallest mipmaps
 * would show the roots of the plants above as specks in the sky.
 */
const FLORA_PAD = 64

/** Snow lies on the leaves that look up and catch the light. */
const DUSTED = `diffuseColor.rgb = mix(diffuseColor.rgb, ${SNOW_COLOR},
  0.8 * snow * smoothstep(0.1, 0.8, facing.y) * smoothstep(0.08, 0.26, diffuseColor.g));`

/**
 * Two cards cross in every plant. One that is seen from its edge would be a streak through the crown, and the other shows
 * all of it: so that one goes. Woods, which lie lowest in the picture, are single bands along the road and stay.
 */
const faceOn = (woodsEnd: number): string => `vec3 across = normalize(cross(dFdx(vViewPosition), dFdy(vViewPosition)));
float shown = smoothstep(0.12, 0.4, abs(dot(across, normalize(vViewPosition))));
diffuseColor.a *= max(shown, step(vMapUv.y, ${woodsEnd.toFixed(4)}));`

/**
 * A card that is seen from behind would show its picture the wrong way round, and the two halves that one sees of a plant
 * would be the same one. Its tile is turned over: all plants stand in columns of one width.
 */
const rightWayRound = (column: number, woodsEnd: number): string => `vec2 leafAt = vMapUv;
if (!gl_FrontFacing && leafAt.y > ${woodsEnd.toFixed(4)}) {
  leafAt.x = (2.0 * floor(leafAt.x / ${column.toFixed(6)}) + 1.0) * ${column.toFixed(6)} - leafAt.x;
}
diffuseColor *= texture2D(map, leafAt);`

interface Plants {
  material: MeshLambertMaterial
  /** the tiles' places in the padded picture, in the order of the art's names */
  tiles: Cell[]
}

let plants: Plants | undefined
let loading: Promise<boolean> | undefined

export const flora = {
  /** True once the plants are there. After a failure the next call tries again. */
  load(): Promise<boolean> {
    if (loading) return loading
    const art = mapArt.flora
    if (!art?.color || !art.alpha || typeof Image === 'undefined') return Promise.resolve(false)
    loading = create(art).then(
      made => {
        plants = made
        return true
      },
      () => {
        loading = undefined
        return false
      },
    )
    return loading
  },
  ready: (): boolean => !!plants,
  material: (): MeshLambertMaterial | undefined => plants?.material,
  tiles: (): readonly Cell[] => plants?.tiles ?? [],
}

async function create(art: FloraArt): Promise<Plants> {
  const [color, alpha] = await Promise.all([pixelImage(art.color), pixelImage(art.alpha)])
  const { width, height } = color
  const padded = padWoods(art.names, art.tiles, height)
  // Built from pixels, because a canvas forgets the colour of what is transparent, and every leaf would get a dark rim.
  const paint = () => {
    const picture = pixelsOf(color, width, height)
    const opacity = pixelsOf(alpha, width, height)
    for (let i = 0; i < picture.length; i += 4) picture[i + 3] = opacity[i]
    const row = width * 4
    const data = new Uint8Array(row * padded.height)
    for (const { from, to, rows } of padded.strips) {
      data.set(picture.subarray(from * row, (from + rows) * row), to * row)
    }
    return { data, width, height: padded.height }
  }
  const map = letGo(mipmapped(new DataTexture(paint().data, width, padded.height)), paint)
  map.colorSpace = SRGBColorSpace
  map.flipY = true
  const woods = padded.tiles.filter((_, i) => art.names[i].startsWith('woods-'))
  const woodsEnd = Math.max(0, ...woods.map(([, bottom, , h]) => bottom + h))
  const cutOut = { alphaTest: 0.5, alphaToCoverage: true }
  const material = new MeshLambertMaterial({ vertexColors: true, map, side: DoubleSide, ...cutOut })
  addPatch(lightPatch(material), {
    key: 'vq-plants-v3',
    uniforms: { glow: uniforms.glow, snow: uniforms.snow },
    vertexHead: 'varying float vTree;',
    vertexEnd: crownVertex,
    head: 'uniform float glow;\nuniform float snow;\nvarying float vTree;',
    color: `${crownFragment('true')}\n${DUSTED}\n${faceOn(woodsEnd)}`,
    edit(shader) {
      const [[, , column]] = art.tiles
      shader.fragmentShader = shader.fragmentShader.replace('#include <map_fragment>', rightWayRound(column, woodsEnd))
    },
  })
  return { material, tiles: padded.tiles }
}

/** Where rows and tiles go when every band of wood gets its gap. Rows count from the top. */
export function padWoods(names: readonly string[], tiles: readonly Cell[], height: number) {
  const rowsOf = ([, bottom, , h]: Cell) => ({
    top: Math.round((1 - bottom - h) * height),
    rows: Math.round(h * height),
  })
  const woods = tiles
    .filter((_, i) => names[i].startsWith('woods-'))
    .map(tile => rowsOf(tile).top)
    .sort((a, b) => a - b)
  const moved = (y: number) => y + FLORA_PAD * woods.filter(top => top <= y).length
  const total = height + FLORA_PAD * woods.length
  const starts = [0, ...woods]
  return {
    height: total,
    strips: starts.map((from, i) => ({
      from,
      to: i ? moved(from) : 0,
      rows: (starts[i + 1] ?? height) - from,
    })),
    tiles: tiles.map((tile): Cell => {
      const { top, rows } = rowsOf(tile)
      return [tile[0], 1 - (moved(top) + rows) / total, tile[2], rows / total]
    }),
  }
}
