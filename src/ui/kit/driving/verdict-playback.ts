// Plays the argument after an accident as a staged scene. It keeps the time and says what is to be seen; the card draws.
import { clamp } from '../../../core/math'
import type { PlotEvent, VerdictCard } from '../../../sim/accident/card'

export interface Coin {
  /** px: to the side, up, then down */
  side: number
  rise: number
  fall: number
  /** ms */
  delay: number
}

export interface VerdictScene {
  /** How many lines of the script stand in the feed. */
  lines: number
  typing: PlotEvent['side'] | null
  /** The other party's part of the bar, percent. */
  tug: number
  status: string
  done: boolean
  money: string
  result: '' | 'win' | 'lose'
  coins: Coin[]
}

export const VERDICT_START: VerdictScene = {
  lines: 0,
  typing: null,
  tug: 50,
  status: '',
  done: false,
  money: '',
  result: '',
  coins: [],
}

export type VerdictSound = 'msg' | 'blink_on' | 'tick' | 'coin' | 'fine'

export interface VerdictPlayback {
  /** Jumps to the end, without sounds or coins; nothing once the verdict is out. */
  skip(): void
  stop(): void
}

/** Milliseconds. */
const OPENING = 380
const TYPING = 650
const CHECKING = 1200
const AFTER_REVEAL = 280
const COINS_FLY = 1400

const moneyText = ({ amount }: VerdictCard): string => (amount ? String(amount.minor / 10) : '')

/** While the facts are checked, the bar may lean the wrong way just before the verdict. */
function wrongLean(p: number, random: () => number): number {
  if (p === 50) return random() < 0.5 ? 36 : 64
  return p < 50 ? 66 + random() * 12 : 34 - random() * 12
}

const coin = (i: number, random: () => number): Coin => ({
  side: random() * 180 - 90,
  rise: 30 + random() * 50,
  fall: 24 + random() * 50,
  delay: 25 * i,
})

export function playVerdict(
  card: VerdictCard,
  show: (scene: VerdictScene) => void,
  cue: (sound: VerdictSound) => void,
  random: () => number = Math.random,
): VerdictPlayback {
  let scene = VERDICT_START
  let timer: ReturnType<typeof setTimeout> | undefined
  const set = (change: Partial<VerdictScene>) => {
    scene = { ...scene, ...change }
    show(scene)
  }
  /** A stopped scene never comes back from here. */
  const wait = (ms: number) =>
    new Promise<void>(resolve => {
      timer = setTimeout(resolve, ms)
    })

  async function argue(): Promise<void> {
    for (const [i, { side, key, p, gap }] of card.events.entries()) {
      if (key) {
        set({ typing: side })
        await wait(TYPING + random() * 400)
      }
      set({ typing: null, lines: i + 1, tug: p })
      cue('msg')
      await wait(key ? Math.max(TYPING, gap) : gap)
    }
  }

  async function check(): Promise<void> {
    set({ status: '现场核实中…' })
    const { tug } = scene
    const duration = CHECKING + random() * 500
    const lean = random() < 0.5 ? wrongLean(card.p, random) : undefined
    const start = performance.now()
    for (let t = 0; t < 1; t = (performance.now() - start) / duration) {
      const shaken = tug + (random() * 2 - 1) * (28 * (1 - t) + 4)
      set({ tug: clamp(t > 0.78 && lean !== undefined ? lean : shaken, 6, 94) })
      cue('blink_on')
      await wait(90 + 190 * t)
    }
  }

  async function reveal(): Promise<void> {
    set({ status: card.c, tug: card.p, done: true })
    cue('tick')
    await wait(AFTER_REVEAL)
    for (let i = 0; card.amount && i < 11; i++) {
      set({ money: String(10 + Math.floor(random() * 51)) })
      await wait(40 + 9 * i)
    }
    const result = card.p < 50 ? 'win' : card.p > 50 ? 'lose' : ''
    const coins = result === 'win' ? Array.from({ length: 12 }, (_, i) => coin(i, random)) : []
    set({ money: moneyText(card), result, coins })
    cue(result === 'win' ? 'coin' : result === 'lose' ? 'fine' : 'tick')
    if (!coins.length) return
    await wait(COINS_FLY)
    set({ coins: [] })
  }

  async function play(): Promise<void> {
    await wait(OPENING)
    await argue()
    await check()
    await reveal()
  }

  const stop = () => clearTimeout(timer)
  void play()
  return {
    stop,
    skip() {
      if (scene.done) return
      stop()
      set({ lines: card.events.length, typing: null, tug: card.p, status: card.c, done: true, money: moneyText(card) })
    },
  }
}
