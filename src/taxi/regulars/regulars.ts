// Passengers who come back, and tell their story a ride at a time.
import type { FamilyRecord } from '../../family/record'
import type { homeStage } from '../home-stage'
import type { VoiceId } from '../passengers/visitors'
import type { AgeGroup, ChatQuestion, Sex } from '../types'

/** What a story may depend on besides the driver's own answers. */
export interface EpisodeContext {
  home: ReturnType<typeof homeStage>
  family?: FamilyRecord | null
}

/** One ride of a story. */
export interface RegularEpisode {
  dest: string
  /** fare kilometres, from and to */
  km: readonly [number, number]
  /** kind of passenger on this ride, and its own label and sensitivity */
  tag?: string
  label?: string
  mul?: number
  /** offered from this hour until that one, or in the night only */
  h?: readonly [number, number]
  night?: 1
  /** pickup after the road's name */
  from?: string
  /** on the map: a commuter's direction, and the place where he or a regular of another city waits */
  dir?: 'out' | 'back'
  at?: string
  memo?: string
  greet?: string
  /** what he talks about on the way */
  lines?: readonly string[]
  q?: ChatQuestion
  bye?: string
  /** on the bill, with four stars and more */
  cmt?: string
}

/** Some episodes depend on what the driver has answered before. */
export interface BranchingEpisode {
  pick(choices: Record<string, unknown>, context: EpisodeContext): RegularEpisode
}

/** A friend who always travels with a regular, and how he looks; `w` and `h` are breadth and height. */
export interface CompanionLook {
  name: string
  shirt: string
  pants: string
  hair: string
  skin: string
  outfit?: 'hoodie' | 'sweater' | 'jacket'
  longHair?: boolean
  bag?: 'pack' | 'tote' | 'case'
  bagColor?: string
  w: number
  h: number
}

export interface RegularPassenger {
  id: string
  name: string
  rating?: string
  tail: string
  col: string
  /** what stands in his round picture, where that is not the first character of his name */
  av?: string
  sex: Sex
  ageGroup: AgeGroup
  look: 0 | 1
  /** rides before the first one with this driver */
  rides: number
  /** comes only to a driver with a home, or with turf */
  need?: 'home' | 'turf'
  /** lives in another city, or commutes to one */
  city?: string
  route?: string
  companion?: CompanionLook
  /** who speaks, where `name` names two */
  speaker?: string
  voice?: VoiceId
  /** his own chance of a remark on another car */
  carNotice?: number
  /** a tourist: the ordinary shifts of one stay, the episodes of each stay, and the shifts until he is back, if ever */
  visit?: { shifts: number; eps: readonly (readonly number[])[]; back?: readonly [number, number] }
  eps: readonly (RegularEpisode | BranchingEpisode)[]
}

/** Empty until the passengers' texts have come. */
export const REGULARS: RegularPassenger[] = []

export const regById = (id?: string): RegularPassenger | null => (id && REGULARS.find(known => known.id === id)) || null

/** Episode `ep` as these choices have shaped it. */
export function regEp(
  { eps }: RegularPassenger,
  { ep, f }: { ep: number; f?: Record<string, unknown> },
  context: EpisodeContext = { home: 'none' },
): RegularEpisode | null {
  const episode = eps[ep]
  if (!episode) return null
  return 'pick' in episode ? episode.pick(f ?? {}, context) : episode
}
