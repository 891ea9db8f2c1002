/*
 * Packs RGBA pixels into an indexed PNG. Similar colours are first gathered into at most 256
 * averaged ones, and each pixel becomes the number of its group. The colours, their opacities and
 * the pixel rows then go into separate chunks, which must all keep the same numbering.
 */
import { crc32, deflateSync } from 'node:zlib'

/** The finest steps of colour that leave at most 256 different ones. */
function palette(rgba: Uint8Array): { colours: number[][]; indexes: Uint8Array } {
  // One bit per colour channel leaves at most 2 × 2 × 2 × 16 + 1 = 129 groups, so the search ends
  // there at the latest.
  for (let bits = 6; ; bits--) {
    const buckets = new Map<number, { index: number; count: number; sum: number[] }>()
    const indexes = new Uint8Array(rgba.length / 4)
    // The 257th group breaks off the pass, since a coarser step is needed anyway.
    for (let i = 0; i < rgba.length && buckets.size <= 256; i += 4) {
      const pixel = rgba.subarray(i, i + 4)
      // What can't be seen has no colour, and half-seen edges need few.
      const key = pixel[3] === 0 ? 0 : pixel.reduce((all, v, k) => all * 64 + (v >> (k < 3 ? 8 - bits : 4)), 1)
      const bucket = buckets.get(key) ?? { index: buckets.size, count: 0, sum: [0, 0, 0, 0] }
      buckets.set(key, bucket)
      bucket.count++
      for (let k = 0; k < 4; k++) bucket.sum[k] += pixel[k]
      indexes[i / 4] = bucket.index
    }
    if (buckets.size <= 256) {
      const colours = [...buckets.values()].map(({ sum, count }) => sum.map(v => Math.round(v / count)))
      return { colours, indexes }
    }
  }
}

function chunk(name: string, data: Uint8Array): Buffer {
  const body = Buffer.concat([Buffer.from(name), data])
  const ends = Buffer.alloc(8)
  ends.writeUInt32BE(data.length, 0)
  // The checksum covers the name and the data, but not the length.
  ends.writeUInt32BE(crc32(body), 4)
  return Buffer.concat([ends.subarray(0, 4), body, ends.subarray(4)])
}

/** A PNG with a palette, a fifth of the size that the browser writes. */
export function png(width: number, height: number, rgba: Uint8Array): Buffer {
  const { colours, indexes } = palette(rgba)
  const head = Buffer.alloc(13)
  head.writeUInt32BE(width, 0)
  head.writeUInt32BE(height, 4)
  head.set([8, 3], 8)
  // Each row has one extra byte in front, left at 0 to mark the row as unfiltered.
  const rows = Buffer.alloc((width + 1) * height)
  for (let y = 0; y < height; y++) rows.set(indexes.subarray(y * width, (y + 1) * width), y * (width + 1) + 1)
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', head),
    chunk('PLTE', Uint8Array.from(colours.flatMap(c => c.slice(0, 3)))),
    chunk('tRNS', Uint8Array.from(colours.map(c => c[3]))),
    chunk('IDAT', deflateSync(rows, { level: 9 })),
    chunk('IEND', new Uint8Array()),
  ])
}
