// What is said aloud. The words are spoken by espeak-ng and then brought closer: less metal, a little room.
import { execFileSync } from 'node:child_process'
import { add, fade, filter, RATE, room, type Samples, trim } from './dsp'

const STOPS: Readonly<Record<string, string>> = {
  anju: '安居小区',
  market: '菜市场',
  hospital: '市二院',
  school: '实验学校',
  shopping: '商业街',
  square: '文化广场',
  park: '滨江公园',
  sports: '体育中心',
  coach: '客运中心',
  rail: '火车站',
}

export const PHRASES: Readonly<Record<string, string>> = {
  nav_left: '请左转',
  nav_right: '请右转',
  nav_far_left: '前方五百米，左转',
  nav_far_right: '前方五百米，右转',
  nav_ramp: '请靠右，进入匝道',
  nav_into_highway: '进入高速',
  nav_exit_far: '前方，驶出高速',
  nav_dest: '目的地就在前方',
  nav_reroute: '已重新规划路线',
  nav_speed_80: '限速八十，您已严重超速',
  nav_speed_120: '限速一百二十，您已严重超速',
  nav_speed: '您已严重超速',
  ...Object.fromEntries(Object.entries(STOPS).map(([key, name]) => [`bus_stop_${key}`, `${name}，到了`])),
  bus_voice_welcome_101: '欢迎乘坐，一零一路公交车',
  bus_voice_alight: '下车请走后门',
  bus_voice_belongings: '终点站到了，请带好随身物品',
}

/** Words that the voice would misread. It changes a third tone before another by itself. */
const SPELLED: Readonly<Record<string, string>> = {
  重新: 'chong2 xin1',
  目的地: 'mu4 di4 di4',
  欢迎: 'huan1 ying2',
  一百: 'yi4 bai3',
  一零一: 'yao1 ling2 yao1',
  终点站: 'zhong1 dian3 zhan4',
}

const spell = (text: string): string =>
  Object.entries(SPELLED).reduce((spelled, [word, sounds]) => spelled.replace(word, ` ${sounds} `), text)

/** The samples of a WAV of one channel and 16 bits. */
function readWav(file: Buffer): { rate: number; samples: Samples } {
  const from = file.indexOf('data') + 8
  const samples = new Float32Array((file.length - from) >> 1)
  for (let i = 0; i < samples.length; i++) samples[i] = file.readInt16LE(from + 2 * i) / 32768
  return { rate: file.readUInt32LE(24), samples }
}

function resample(sound: Samples, rate: number): Samples {
  const out = new Float32Array(Math.floor((sound.length * RATE) / rate))
  for (let i = 0; i < out.length; i++) {
    const at = (i * rate) / RATE
    const k = Math.floor(at)
    out[i] = sound[k] + (at - k) * ((sound[k + 1] ?? 0) - sound[k])
  }
  return out
}

/** The voices that come with espeak-ng are too low and too flat for the tones of Mandarin. */
const VOICE = ['--load', '-v', 'tools/sounds/woman.voice', '-s', '195']
/** s of room after the last word */
const ECHO = 0.12

export function speak(text: string): Samples {
  const spoken = readWav(execFileSync('espeak-ng', [...VOICE, '--stdout', spell(text)]))
  const words = trim(resample(spoken.samples, spoken.rate))
  const voice = new Float32Array(words.length + ECHO * RATE)
  voice.set(filter(filter(words, 'high', 140), 'low', 7500))
  const warm = add(voice, filter(voice, 'band', 320, 0.8), 0, 0.35)
  return fade(add(warm, room(warm, { decay: 0.25, size: 0.35, dark: 2600 }), 0, 0.22), 0.005, 0.06)
}
