// Makes the game's sounds: npm run sounds [part of a file name …]. It needs espeak-ng and lame; players don't.
import { mkdirSync } from 'node:fs'
import { fade, RATE, type Samples, trim } from './dsp'
import { busKing, dingdong, EFFECTS } from './effects'
import { encode } from './encode'
import { LOOPS } from './loops'
import { master } from './loudness'
import { MUSIC } from './music'
import { PHRASES, speak } from './speech'

/** LUFS */
const LOUD = -16
const QUIET = -21
/** dB by which some are softer: a door says more when it closes than when it opens. */
const SOFTER: Readonly<Record<string, number>> = {
  ...{ car_door_open: 9, slide_open: 9, trunk_open: 9, cargo_open: 9, tailgate_open: 10 },
  ...{ car_unlock: 6, car_lock: 7, bus_door_open: 5, bus_door_close: 5, msg: 4, clink: 3, eng_sport: 2.2 },
}
/** dB by which some are louder: a blow and a horn must not drown in the phone's ringing. */
const LOUDER: Readonly<Record<string, number>> = {
  ...{ crash: 5, horn_std: 6, horn_duo: 7, horn_big: 4.5, horn_suona: 7 },
  ...{ 'bike-bell': 6, 'bike-bell-dingdong': 6, 'bike-bell-chime': 6, 'bike-bell-retro': 5 },
}
const SOUND = { rate: 44100, kbits: 64 }
// It is decoded at this rate to save memory, so more would be lost anyway.
const MUSIC_FORMAT = { rate: 22050, kbits: 48 }

function twice(body: Samples): Samples {
  const laps = new Float32Array(2 * body.length)
  laps.set(body)
  laps.set(body, body.length)
  return laps
}

const each = (folder: string, table: Readonly<Record<string, () => Samples>>): [string, () => Samples][] =>
  Object.entries(table).map(([name, make]) => [`assets/${folder}/${name}.mp3`, make])

const FILES = [
  ...each('sounds', EFFECTS),
  ...each('sounds', { bus_dingdong: dingdong, bus_king: busKing }),
  ...Object.entries(PHRASES).map(([name, text]): [string, () => Samples] => [
    `assets/sounds/${name}.mp3`,
    () => speak(text),
  ]),
  ...each('sounds', LOOPS).map(([file, make]): [string, () => Samples] => [file, () => twice(make())]),
  ...each('music', MUSIC),
]

const wanted = process.argv.slice(2)
for (const folder of ['sounds', 'music']) mkdirSync(`assets/${folder}`, { recursive: true })
for (const [file, make] of FILES) {
  if (wanted.length && !wanted.some(part => file.includes(part))) continue
  const isMusic = file.startsWith('assets/music')
  const name = file.slice(file.lastIndexOf('/') + 1, -'.mp3'.length)
  const sound = master(make(), isMusic ? QUIET : LOUD + (LOUDER[name] ?? 0) - (SOFTER[name] ?? 0))
  encode(isMusic ? fade(trim(sound, 0.0015), 0.01, 2) : sound, file, isMusic ? MUSIC_FORMAT : SOUND)
  console.log(`${file}  ${(sound.length / RATE).toFixed(2)} s`)
}
