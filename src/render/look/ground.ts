// The fine structure of open country: four grey pictures in the four channels of one texture.

import { DataTexture } from 'three'
import { type GroundArt, mapArt } from './map-art'
import { pixelImage, pixelsOf } from './texture-image'
import { mipmapped } from './textures'
import { surfaces } from './uniforms'

let loading: Promise<boolean> | undefined

/** True once grass, fields, gravel and leaves have their texture. After a failure the next call tries again. */
export function groundTexture(): Promise<boolean> {
  if (loading) return loading
  const art = mapArt.ground
  if (art?.tiles.length !== 4 || typeof Image === 'undefined') return Promise.resolve(false)
  loading = install(art).then(
    () => true,
    () => {
      loading = undefined
      return false
    },
  )
  return loading
}

async function install({ tiles, gain, metres }: GroundArt): Promise<void> {
  const pictures = await Promise.all(tiles.map(pixelImage))
  const size = pictures[0].width
  const data = new Uint8Array(size * size * 4)
  pictures.forEach((picture, channel) => {
    const pixels = pixelsOf(picture, size, size)
    for (let i = 0; i < data.length; i += 4) data[i + channel] = pixels[i]
  })
  const texture = mipmapped(new DataTexture(data, size, size), true)
  texture.anisotropy = 4
  surfaces.ground.value = texture
  surfaces.groundGain.value = gain
  surfaces.groundScale.value.set(1 / metres[0], 1 / metres[1], 1 / metres[2])
  surfaces.leafScale.value = 1 / metres[3]
}
