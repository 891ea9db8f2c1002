// Draws the game's pictures: npm run pictures [part of a file name …]

import { mkdirSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { BUFFS, buff, kingBadge } from './badges'
import { at, svg } from './brush'
import { busBands } from './bus'
import { busAtStop, busVehicles, riderInLane, truckBetweenCities } from './careers'
import { garageCars } from './cars'
import { charms } from './charms'
import { firstDrawing, secondDrawing } from './crayon'
import { HOME_PICTURES } from './home/pictures'
import { dadPhoto, dogPhoto, HOUSEHOLDS, homePhotos } from './home-photos'
import {
  calligraphy,
  catPortrait,
  couple,
  type Driver,
  dogPortrait,
  family,
  folks,
  METAL_NAMES,
  medal,
  pup,
  shell,
  solo,
  stickyNote,
} from './keeps'
import { freightAnimation } from './loading'
import { freightMap } from './log-map'
import { MAP_PICTURES } from './map/pictures'
import { bill, coin } from './money'
import type { Grey } from './noise'
import { passengers } from './passengers'
import { createPress } from './press'
import { RIDER_CONTROLS } from './rider-controls'
import { roofSwitch } from './roof-switch'
import { bands, clouds, moon, skyline } from './sky'
import { stopPanel } from './stop-panel'
import { store } from './store'
import { freightVehicles } from './trucks'

/**
 * One file to make. `draw` gives either the shapes inside an SVG, which the loop below wraps, or a
 * finished Grey.
 */
interface Picture {
  /** the ending says how it is kept */
  file: string
  /**
   * Width and height size the SVG around drawn shapes. A Grey brings its own size, so for one of
   * those they are not passed on.
   */
  width: number
  height: number
  draw: () => string | Grey
  /** of a bitmap, 0 to 1 */
  quality?: number
}

/**
 * Object.keys is typed as plain strings; the cast gives back the names that `buff` takes.
 */
const KINDS = Object.keys(BUFFS) as (keyof typeof BUFFS)[]

/** The driver is a man or a woman. */
const posed = (name: string, draw: (who: Driver) => () => string): Picture[] =>
  (['female', 'male'] as const).map(who => photo(`${name}-${who}`, draw(who)))
/**
 * `posed` calls this from above its definition, which works because nothing calls `posed` until
 * PICTURES is built; both have to stay above that table.
 */
const photo = (name: string, draw: () => string, width = 400, height = 300): Picture => ({
  file: `public/assets/keeps/${name}.jpg`,
  width,
  height,
  draw,
  quality: 0.82,
})
/**
 * No quality is set here, so the press gets undefined and falls to its own choice.
 */
const ofHome = (name: string, draw: () => string): Picture => ({
  file: `public/assets/home/${name}.webp`,
  width: 800,
  height: 600,
  // The drawing is made inside the arrow, so it costs nothing unless this picture is chosen.
  draw: () => at(0, 0, draw(), 2),
})
/**
 * PNG can keep clear parts, which the JPEG of `photo` cannot, and it loses nothing, so there is no
 * quality to give.
 */
const cutOut = (name: string, width: number, height: number, draw: () => string): Picture => ({
  file: `public/assets/keeps/${name}.png`,
  width,
  height,
  draw,
})

/**
 * The order here is the order of writing. Entries hold functions, not drawings; calls such as
 * `medal(metal)` or `buff(kind, size)` only bind their arguments and return the function to run
 * later. A buff is kept at 48 and 128, but the empty one at 64 alone.
 */
const PICTURES: Picture[] = [
  { file: 'public/assets/garage-cars.svg', width: 400, height: 136, draw: garageCars },
  { file: 'public/assets/freight-vehicles.svg', width: 368, height: 248, draw: freightVehicles },
  { file: 'public/assets/bus-vehicles.svg', width: 368, height: 124, draw: busVehicles },
  { file: 'public/assets/install-bus.svg', width: 400, height: 260, draw: busAtStop },
  { file: 'public/assets/install-freight.svg', width: 400, height: 260, draw: truckBetweenCities },
  { file: 'public/assets/install-delivery.svg', width: 400, height: 260, draw: riderInLane },
  { file: 'assets/log-freight-map.svg', width: 400, height: 200, draw: freightMap },
  { file: 'public/assets/charms.svg', width: 660, height: 588, draw: charms },
  { file: 'public/assets/sa-store.svg', width: 500, height: 100, draw: store },
  { file: 'public/assets/coin.svg', width: 24, height: 24, draw: coin },
  { file: 'public/assets/bill.svg', width: 52, height: 26, draw: bill },
  { file: 'public/assets/roof-switch-v1.webp', width: 96, height: 96, draw: roofSwitch, quality: 0.9 },
  { file: 'public/assets/freight-king-icon.webp', width: 192, height: 192, draw: kingBadge },
  { file: 'public/assets/bus-flow/door-v1.webp', width: 1536, height: 1024, draw: busBands },
  { file: 'public/assets/bus-flow/passengers-v2.webp', width: 1810, height: 1086, draw: passengers },
  { file: 'public/assets/freight-anim.webp', width: 324, height: 516, draw: freightAnimation, quality: 0.9 },
  // Read as pixels by the renderer, which takes them into the page's own code.
  { file: 'assets/sky/clouds.webp', width: 1024, height: 1024, draw: clouds, quality: 0.6 },
  { file: 'assets/sky/bands.webp', width: 512, height: 192, draw: bands, quality: 0.6 },
  { file: 'assets/sky/moon.webp', width: 256, height: 256, draw: moon, quality: 0.7 },
  { file: 'assets/sky/skyline.webp', width: 1024, height: 234, draw: skyline, quality: 0.6 },
  { file: 'assets/stop-panel.webp', width: 256, height: 512, draw: stopPanel, quality: 0.5 },
  { file: 'public/assets/home-photos.svg', width: 1420, height: 856, draw: homePhotos },
  ...HOUSEHOLDS.map(who => ofHome(`dog-photo-${who}`, dogPhoto(who))),
  ofHome('dad-photo', dadPhoto),
  ...HOME_PICTURES,
  ...MAP_PICTURES,
  ...RIDER_CONTROLS,
  ...posed('solo', solo),
  ...posed('folks', folks),
  ...posed('pup', pup),
  photo('couple', couple),
  photo('family', family),
  photo('meiqiu', catPortrait, 280, 270),
  photo('puppy', dogPortrait, 280, 270),
  photo('draw1', firstDrawing, 600, 430),
  photo('draw2', secondDrawing, 600, 430),
  cutOut('note', 420, 420, stickyNote),
  cutOut('brush', 300, 440, calligraphy),
  cutOut('shell', 260, 200, shell),
  ...METAL_NAMES.map(metal => cutOut(`medal-${metal}`, 200, 232, medal(metal))),
  ...KINDS.flatMap(kind =>
    (kind === 'empty' ? [64] : [48, 128]).map(size => ({
      file: `public/assets/buffs/${kind}-${size}.webp`,
      width: size,
      height: size,
      draw: buff(kind, size),
      quality: 0.9,
    })),
  ),
]

/**
 * The first two entries are node and the script itself.
 */
const wanted = process.argv.slice(2)
/**
 * Without arguments every picture is made. Otherwise one matching part is enough, and it may lie
 * anywhere in the path, folders included: `moon coin` takes both moon.webp and coin.svg.
 */
const chosen = PICTURES.filter(({ file }) => !wanted.length || wanted.some(part => file.includes(part)))
/**
 * One press serves the whole run, and the pictures go through it one after the other.
 */
const press = createPress()
for (const { file, width, height, draw, quality } of chosen) {
  // Called once for each picture, since some drawings are long work.
  const drawn = draw()
  const picture = typeof drawn === 'string' ? svg(width, height, drawn) : drawn
  // An SVG is written as the text it is. Shapes meant for a bitmap and each Grey go to the press,
  // which also gets the path; the check of the type keeps a Grey from being written raw.
  const data =
    typeof picture === 'string' && file.endsWith('.svg') ? picture : await press.print(picture, file, quality)
  // With `recursive`, missing parents are made and an existing folder is no error. Paths are
  // relative, so the run has to start in the project's root.
  mkdirSync(dirname(file), { recursive: true })
  writeFileSync(file, data)
  // For an SVG the length counts characters of the string, not bytes, so Chinese text makes the
  // file larger than shown. A length of 2560 prints as 2.5 KB.
  console.log(`${file}  ${(data.length / 1024).toFixed(1)} KB`)
}
// Only after the last print has been awaited, as the loop needs the press until then.
await press.close()
