/** What the phone shows of a judged accident. */
export type Grade = 'them' | 'themMain' | 'even' | 'youMain' | 'you'

export interface PlotEvent {
  /** t: the other party speaks, y: the player */
  side: 't' | 'y'
  text: string
  /** where the bar stands after this line, 0 to 100 */
  p: number
  /** ms to the next line */
  gap: number
  key?: boolean
  ev?: boolean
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
