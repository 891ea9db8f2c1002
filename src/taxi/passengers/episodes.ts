// How a story is written down. What depends on the past is data, and one resolver makes an episode of it.
import { DOG_LENGTH, dogChapter } from '../../family/stories/progress'
import type { BranchingEpisode, EpisodeContext, RegularEpisode, RegularPassenger } from '../regulars/regulars'
import type { ChatQuestion } from '../types'
import type { HomeLines, Reunion } from './reunions'

/**
 * One of several versions. `by` names an earlier episode's answer ('1'), its mark for being in time ('t1', with the value
 * 1), the driver's housing ('home') or the animals on his dashboard ('pets'). Whatever is not listed takes `else`.
 */
export interface Variant<T> {
  by: string
  else: T | Variant<T>
  [value: string]: T | Variant<T> | string
}

type Varied<T> = T | Variant<T>
type Text = Varied<string>

interface Scene extends Omit<RegularEpisode, 'memo' | 'greet' | 'lines' | 'q'> {
  memo: Text
  greet: Text | { join: readonly Text[] }
  lines: readonly Text[]
  q: Varied<ChatQuestion>
  bye: string
  cmt: string
}

/** All that one regular ever says. His id and name are the roster's. */
export interface Person extends Omit<RegularPassenger, 'id' | 'name' | 'eps'> {
  story: readonly Varied<Scene>[]
  reunion: Omit<Reunion, 'line'> & { line: Text }
  home: HomeLines
  /** his own remark on another car */
  car?: string
}

type Exchange = readonly [answer: string, reply: string]
const GIFT_MOODS = [6, 6, 5]

/** A present can't be turned down: every answer gets the same yuan. */
export const gift = (yuan: number, q: string, ...answers: [Exchange, Exchange, Exchange]): ChatQuestion => ({
  q,
  a: answers.map(([answer, reply], i) => [answer, GIFT_MOODS[i], yuan, reply]),
  gift: true,
})

/** Who lives alone has a cat, and any household may have taken in the dog. */
function petsOnShow({ family }: EpisodeContext): string {
  if (!family) return ''
  const hasDogPhoto = !!family.wishes && dogChapter(family) === DOG_LENGTH
  const hasPhoto = hasDogPhoto || !!(family.keeps?.draw || family.keeps?.photo)
  const cat = hasPhoto && family.hh === 'solo'
  const dog = hasDogPhoto || (hasPhoto && family.hh === 'pup')
  return cat ? (dog ? 'both' : 'cat') : dog ? 'dog' : ''
}

function resolve(node: unknown, read: (by: string) => unknown): unknown {
  if (typeof node !== 'object' || node === null) return node
  const each = (child: unknown) => resolve(child, read)
  if (Array.isArray(node)) return node.map(each)
  if ('join' in node) return (node.join as unknown[]).map(each).join('')
  if (!('by' in node)) return Object.fromEntries(Object.entries(node).map(([key, child]) => [key, each(child)]))
  const { by, else: otherwise, ...versions } = node as Variant<unknown>
  const value = read(by)
  // A save may hold anything.
  const isListed = (typeof value === 'string' || typeof value === 'number') && Object.hasOwn(versions, value)
  return each(isListed ? versions[value] : otherwise)
}

const varies = (node: unknown): boolean =>
  typeof node === 'object' && node !== null && ('by' in node || Object.values(node).some(varies))

export function episodeOf(scene: Varied<Scene>): RegularEpisode | BranchingEpisode {
  if (!varies(scene)) return scene as RegularEpisode
  return {
    pick: (choices, context) =>
      resolve(scene, by =>
        by === 'home' ? context.home : by === 'pets' ? petsOnShow(context) : choices[by],
      ) as RegularEpisode,
  }
}

export const reunionOf = ({ reunion }: Person): Reunion => ({
  ...reunion,
  line: choices => resolve(reunion.line, by => choices[by]) as string,
})
