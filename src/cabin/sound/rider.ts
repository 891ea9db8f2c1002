// What a rider hears: the hub motor under him, and the district around him.
import type { Surroundings } from '../sound'
import type { VolumeKey } from '../volumes'
import { addFilter, addGain, addLoop, approach, type Desk, type Graph, silence } from './graph'
import { addMotor, type Motor, type Vehicles } from './vehicles'

/** m/s from which the motor sounds the same */
const TOP = 60 / 3.6
/** m/s below which he stands */
const STANDING = 0.15

/**
 * Runs from source through filter and, if there is one, panner to gain. Only traffic has a panner,
 * and only where the browser offers it.
 */
interface Voice {
  source: AudioBufferSourceNode
  filter: BiquadFilterNode
  gain: GainNode
  panner: StereoPannerNode | null
}
type Place = 'wind' | 'traffic' | 'room' | 'rain'

const CHANNELS: Readonly<Record<Place, VolumeKey>> = {
  wind: 'road',
  traffic: 'road',
  room: 'effects',
  rain: 'weather',
}
const PLACES = Object.keys(CHANNELS) as Place[]

const roomLevel = (room: string): number => (room === 'lift' ? 0.014 : room === 'quiet' ? 0 : 0.012)
/**
 * Hz of the lowpass: a lift keeps just its rumble, a café lets more of the hiss through.
 */
const roomTone = (room: string): number => (room === 'lift' ? 140 : room === 'coffee' || room === 'tea' ? 1400 : 480)

/**
 * Wind grows up to 1 and is capped there: 0.5 gives 0.0175. Indoors a trace of traffic and rain
 * remains.
 */
const levels = ({ outside, wind, traffic, room, rain }: Surroundings): Record<Place, number> => ({
  wind: outside ? Math.min(0.035, 0.035 * wind) : 0,
  traffic: outside ? 0.034 * traffic : 0.0015,
  room: outside ? 0 : roomLevel(room),
  rain: rain ? (outside ? 0.03 : 0.005) : 0,
})

/**
 * For rain this is a highpass, so the lower value indoors lets deeper sound in; for the others it
 * is a lowpass.
 */
const tones = ({ outside, wind, room }: Surroundings): Record<Place, number> => ({
  wind: 800 + 1000 * wind,
  traffic: outside ? 1050 : 260,
  room: roomTone(room),
  rain: outside ? 1100 : 350,
})

export interface Rider {
  ride(speed: number, active: boolean): void
  surround(around: Surroundings | null, dispose?: boolean): void
}

/** The rider's voices in one context. */
export function createRider(desk: Desk, graph: Graph, vehicles: Vehicles): Rider {
  const { context, channels, noise } = graph
  let motor: Motor | null = null
  let district: Record<Place, Voice> | null = null

  // Built from the channel backwards, as each node needs its target. The 500 Hz only hold until
  // surround sets the tone.
  function addVoice(place: Place): Voice {
    const gain = addGain(context, channels[CHANNELS[place]])
    const panner = place === 'traffic' && 'createStereoPanner' in context ? context.createStereoPanner() : null
    panner?.connect(gain)
    const filter = addFilter(context, panner ?? gain, place === 'rain' ? 'highpass' : 'lowpass', 500)
    const source = addLoop(context, filter, noise)
    source.start()
    return { source, filter, gain, panner }
  }

  return {
    // At 10 m/s the motor gets 430 and 1060 Hz at levels 0.015 and 0.0022. It is made at the first
    // movement and then kept: standing only fades it to 0.
    ride(speed, active) {
      const v = Math.min(TOP, Math.abs(speed))
      const moving = active && desk.on && v > STANDING
      vehicles.ride(Math.min(0.045, 0.003 * v), moving)
      if (moving) motor ??= addMotor(graph, [1, 0.16, 0.06, 0.025])
      motor?.steer([210 + 22 * v, 680 + 38 * v], 0.18)
      motor?.fade(moving ? [0.009 + 0.0006 * v, 0.001 + 0.00012 * v] : [0, 0], 0.06)
    },

    // Voices are made when first heard. Without surroundings, or with sound off, they fade quickly
    // but stay for reuse, keeping their last tone and pan.
    surround(around, dispose) {
      const heard = desk.on ? around : null
      if (heard) district ??= Object.fromEntries(PLACES.map(place => [place, addVoice(place)])) as Record<Place, Voice>
      if (!district) return
      const level = heard && levels(heard)
      const tone = heard && tones(heard)
      for (const place of PLACES) {
        const { source, filter, gain, panner } = district[place]
        approach(context, gain.gain, level?.[place] ?? 0, level ? 0.22 : 0.035)
        if (tone) approach(context, filter.frequency, tone[place], 0.25)
        if (heard && panner) approach(context, panner.pan, heard.pan, 0.16)
        if (dispose) silence(source, gain)
      }
      // A source can't be started twice, so the next surroundings need new voices.
      if (dispose) district = null
    },
  }
}
