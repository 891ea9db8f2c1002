// Draws the game's pictures into public/assets: npm run pictures [part of a file name …]
import { mkdirSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { svg } from './brush'
import { garageCars } from './cars'
import { charms } from './charms'
import { freightAnimation } from './loading'
import { createPress } from './press'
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

const PICTURES: Picture[] = [
  { file: 'garage-cars.svg', width: 400, height: 136, draw: garageCars },
  { file: 'freight-vehicles.svg', width: 368, height: 248, draw: freightVehicles },
  { file: 'charms.svg', width: 660, height: 588, draw: charms },
  { file: 'sa-store.svg', width: 500, height: 100, draw: store },
  { file: 'freight-anim.webp', width: 324, height: 516, draw: freightAnimation, quality: 0.9 },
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
