/** What the phone shows of a judged accident. */
export type Grade = 'them' | 'themMain' | 'even' | 'youMain' | 'you'

/** `share`: what the other party bears; `p`: where the bar comes to rest, his part of being in the right. */
export const TIER: Readonly<Record<Grade, { share: number; p: number; seal: readonly [string, string] }>> = {
  them: { share: 1, p: 0, seal: ['对方', '全责'] },
  themMain: { share: 0.7, p: 25, seal: ['对方', '主责'] },
  even: { share: 0.5, p: 50, seal: ['同等', '责任'] },
  youMain: { share: 0.3, p: 75, seal: ['你', '主责'] },
  you: { share: 0, p: 100, seal: ['你', '全责'] },
}

export interface PlotEvent {
  /** t: the other party speaks, y: the player */
  side: 't' | 'y'
  text: string
  /** where the bar stands after this line, 0 to 100 */
  p: number
  /** ms to the next line */
  gap: number
  /** it decides the argument */
  key?: boolean
  /** a fact of this accident, not an excuse */
  ev?: boolean
  /** stays legible beside the verdict */
  hold?: boolean
}

export interface VerdictCard {
  id: number
  who: string
  sub: string
  events: PlotEvent[]
  p: number
  c: string
  verdict: Grade
  seal: [string, string]
  /** `minor` in 0.1 yuan */
  amount: { minor: number; before: string; after?: string; tone: 'pos' | 'neg' } | null
  lines: [text: string, tone: '' | 'mut' | 'neg'][]
  sound: boolean
}
