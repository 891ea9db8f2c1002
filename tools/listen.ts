// npm run listen -- WHO [--ep 2] [--from haizhou] [--to linchuan] [--place 火车站] [--hour 17.5] [--weather rain] [--car c1] [--seed 1]
// Prints every word of a ride on the map: of a regular by his id, or of a kind of passengers ("normal", "tourist").
import { parseArgs } from 'node:util'
import { overhear, type RideWanted } from '../src/taxi/map/overheard.fixture'

const text = { type: 'string' } as const
const { positionals, values } = parseArgs({
  allowPositionals: true,
  options: {
    ...{ ep: text, from: text, to: text, place: text, hour: text, weather: text, car: text, seed: text },
    ...{ silent: { type: 'boolean' }, alone: { type: 'boolean' } },
  },
})

const number = (value?: string) => (value === undefined ? undefined : Number(value))
const clock = (hour: number) =>
  `${String(Math.floor(hour)).padStart(2, '0')}:${String(Math.floor((hour % 1) * 60)).padStart(2, '0')}`

for (const who of positionals.length ? positionals : ['normal']) {
  const { weather, ep, hour, seed, ...rest } = values
  const spoken = overhear({
    ...{ who, ep: number(ep), hour: number(hour), seed: number(seed) },
    ...{ weather: weather as RideWanted['weather'], ...rest },
  })
  for (const { t, km, hour: at, place, weather: sky, who: speaker, text: words, why } of spoken) {
    const when = `${String(Math.round(t)).padStart(4)} s ${km.toFixed(1).padStart(5)} km  ${clock(at)}`
    console.log(`${when}  ${place}${sky && ` ${sky}`}  ${speaker}：${words}${why && `  [${why}]`}`)
  }
  console.log()
}
