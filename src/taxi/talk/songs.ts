// Some passengers ask for a song of the player's playlist, once in a ride and in a calm moment.

import type { Career } from '../../career/record'
import { pick, rng } from '../../core/random'
import { kindOf } from '../passengers/passenger-kinds'
import { regVoice } from '../passengers/visitors'
import type { TaxiRoom } from '../state'
import type { ChatQuestion, TaxiOrder } from '../types'
import { playlistSongs, rememberSong } from './playlist'

/** For players without a playlist. */
const POPULAR = ['晚风路过街口', '回家的路灯', '后座的星星']

/** How likely a passenger asks at all. */
const WANTS: Readonly<Record<string, number>> = { chatty: 0.7, date: 0.7, kid: 0.55, tourist: 0.55 }
const WANTS_MOST = 0.35
/** Streams of their own: the drive's draws don't move with the music. */
const PLAN_SEED = 9389
const SONG_SEED = 4711
const WORDS_SEED = 2203

/** s from the start of the ride, and for who wants less talk */
const SETTLED = { normal: 30, less: 80 }
/** m to a turn, to a light that isn't green, and to the destination */
const TURN = 140
const LIGHT = 90
const DESTINATION = 150
/** rad off the road's heading */
const STRAIGHT = 0.12

interface Talk {
  q: string
  /** to the first two answers */
  replies: readonly [string, string]
}

/** Every third passenger asks, so there is more than one way to. The first suits everybody. */
const ANYONE: readonly Talk[] = [
  { q: '师傅，歌单里挑首你喜欢的吧？', replies: ['这首我会，轻轻跟着哼两句。', '哈哈，师傅也是个音乐人。'] },
  { q: '车里放点音乐吧？我不挑。', replies: ['就是它！我洗澡必唱的那首。', '您这嗓子，听着比原唱亲。'] },
  { q: '这条路，您觉得配首什么歌？', replies: ['配！连路灯都踩着拍子。', '有调就行。没调……也行。'] },
  { q: '我手机快没电了，听听您的歌行吗？', replies: ['好听，您这歌单里有故事。', '这版我头一回听，挺好的。'] },
]
const TALK: Readonly<Record<string, Talk>> = {
  kid: { q: '师傅，放首歌给小朋友听吧？', replies: ['小朋友跟着节奏晃起了脑袋。', '孩子笑了：师傅也会唱！'] },
  tourist: { q: '看着窗外，想听听你的歌单。', replies: ['这段路配这首歌，记住了。', '这趟车，坐得像出来旅行。'] },
  labor: { q: '师傅，放点什么，让我分分心。', replies: ['好……我跟着它呼气。', '噗，别逗我笑，一笑就疼。'] },
  date: { q: ANYONE[0].q, replies: ['这首好听，一会儿分享给对象。', '师傅，你这车里气氛真好。'] },
}
const SAME_SONG = '师傅，上回那首歌还在吗？'
const OTHER_SONG = '还记得上回的歌，今天换一首？'
const NO_SONG = '好，安全第一，不打扰你。'

export interface SongChoice {
  name: string
  /** what the regular heard last time, '' for nothing */
  previous: string
}

/** Avoids what was played lately, and what this regular heard last; a daily challenge remembers neither. */
export function chooseSong(
  career: Partial<Pick<Career, 'playlist' | 'songRecent' | 'regSongs'>>,
  seed: number,
  regular?: string | null,
  daily = false,
): SongChoice {
  const own = [...new Set(playlistSongs(career.playlist))]
  const songs = own.length ? own : POPULAR
  const known: unknown = daily ? [] : career.songRecent
  const recent: unknown[] = Array.isArray(known) ? known : []
  const heard: unknown = regular && !daily ? career.regSongs?.[regular] : ''
  const previous = typeof heard === 'string' ? heard : ''
  let fresh = songs.filter(song => !recent.includes(song) && song !== previous)
  if (!fresh.length) fresh = songs.filter(song => song !== recent.at(-1))
  if (!fresh.length) fresh = songs
  return { name: fresh[Math.floor(rng(seed)() * fresh.length)], previous }
}

export const songRequests = {
  /** Whether the passenger has just asked for a song. */
  songTick(): boolean {
    const { order, career } = this
    if (order?.stage !== 'trip' || order.songAsked) return false
    const { id } = order.pax.tag
    if (id === 'chase' || kindOf(id).quiet || regVoice(order)?.song === null) return false
    const seed = this.songSeed(order)
    order.songPlanned ??= rng(seed ^ PLAN_SEED)() < (WANTS[id] ?? WANTS_MOST)
    if (!order.songPlanned || !this.isTimeForSong(order)) return false

    const { reg } = order.pax
    const song = chooseSong(career, seed ^ SONG_SEED, reg?.id, this.daily !== null)
    const src = this.songRequest(order, song)
    order.songAsked = true
    if (!this.daily) rememberSong(career, song.name)
    const left = this.answerTime(true)
    const a = src.a.map(([answer]) => answer)
    this.openQuestion(order, { src, q: src.q, a, left, left0: left, song: true, songName: song.name })
    return true
  },

  songSeed({ pax, startZ, z }: TaxiOrder): number {
    return (Number(pax.tail) || 0) ^ Math.imul(this.shift.day ?? 1, 313) ^ Math.round(startZ || z || 0)
  },

  isTimeForSong(order: TaxiOrder): boolean {
    const { p, t, career } = this
    const settled = order.startT + (career.chatFrequency === 'less' ? SETTLED.less : SETTLED.normal)
    if (t < settled || t < (order.songAfter ?? 0) || (order.ep?.q && !order.regAsked)) return false
    if (this.junction || this.crashCd > 0 || p.gear === 'R' || Math.abs(p.psi) > STRAIGHT) return false
    if (!order.hw && order.destZ - p.z < DESTINATION) return false
    const light = this.aheadLight()
    if (light && light.s !== 'g' && light.d < LIGHT) return false
    return (this.nextTurn()?.d ?? Number.POSITIVE_INFINITY) >= TURN
  },

  songRequest(order: TaxiOrder, { name, previous }: SongChoice): ChatQuestion {
    const foreign = regVoice(order)?.song
    const { reg, tag } = order.pax
    // A regular has a voice of his own, and cares of which these know nothing: he keeps to the plainest.
    const { q, replies } = TALK[tag.id] ?? (reg ? ANYONE[0] : pick(rng(this.songSeed(order) ^ WORDS_SEED), ANYONE))
    const again = previous === name ? SAME_SONG : OTHER_SONG
    const question = foreign ? (previous ? foreign.again : foreign.q)[0] : previous ? again : q
    const [first, second] = foreign?.replies ?? replies
    return {
      q: question,
      a: [
        [`来首《${name}》`, 5, 1, first],
        ['我轻轻哼两句', 3, 2, second],
        ['先专心开车', 0, 0, foreign?.skip[0] ?? NO_SONG],
      ],
      song: true,
    }
  },
} satisfies TaxiRoom
