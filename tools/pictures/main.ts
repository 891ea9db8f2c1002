// Draws the game's pictures into public/assets: npm run pictures [part of a file name …]
import { mkdirSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { BUFFS, buff, kingBadge } from './badges'
import { svg } from './brush'
import { busBands } from './bus'
import { garageCars } from './cars'
import { charms } from './charms'
import { freightAnimation } from './loading'
import { bill, coin } from './money'
import { passengers } from './passengers'
import { createPress } from './press'
import { roofSwitch } from './roof-switch'
import { store } from './store'
import { freightVehicles } from './trucks'

interface Picture {
  /** below public/assets; the ending says how it is kept */
  file: string
  width: number
  height: number
  draw: () => string
  /** of a bitmap, 0 to 1 */
  quality?: number
}

const KINDS = Object.keys(BUFFS) as (keyof typeof BUFFS)[]

const PICTURES: Picture[] = [
  { file: 'garage-cars.svg', width: 400, height: 136, draw: garageCars },
  { file: 'freight-vehicles.svg', width: 368, height: 248, draw: freightVehicles },
  { file: 'charms.svg', width: 660, height: 588, draw: charms },
  { file: 'sa-store.svg', width: 500, height: 100, draw: store },
  { file: 'coin.svg', width: 24, height: 24, draw: coin },
  { file: 'bill.svg', width: 52, height: 26, draw: bill },
  { file: 'roof-switch-v1.webp', width: 96, height: 96, draw: roofSwitch, quality: 0.9 },
  { file: 'freight-king-icon.webp', width: 192, height: 192, draw: kingBadge },
  { file: 'bus-flow/door-v1.webp', width: 1536, height: 1024, draw: busBands },
  { file: 'bus-flow/passengers-v2.webp', width: 1810, height: 1086, draw: passengers },
  { file: 'freight-anim.webp', width: 324, height: 516, draw: freightAnimation, quality: 0.9 },
  ...KINDS.flatMap(kind =>
    (kind === 'empty' ? [64] : [48, 128]).map(size => ({
      file: `buffs/${kind}-${size}.webp`,
      width: size,
      height: size,
      draw: buff(kind, size),
      quality: 0.9,
    })),
  ),
]

const wanted = process.argv.slice(2)
const chosen = PICTURES.filter(({ file }) => !wanted.length || wanted.some(part => file.includes(part)))
const press = createPress()
for (const { file, width, height, draw, quality } of chosen) {
  const picture = svg(width, height, draw())
  const data = file.endsWith('.svg') ? Buffer.from(picture) : await press.print(picture, file, quality)
  const path = `public/assets/${file}`
  mkdirSync(dirname(path), { recursive: true })
  writeFileSync(path, data)
  console.log(`${path}  ${(data.length / 1024).toFixed(1)} KB`)
}
await press.close()
