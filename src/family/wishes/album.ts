// What the family looks back on.
import type { Career } from '../../career/record'
import { ROSTER } from '../../taxi/regulars/roster'
import type { FamilyRecord } from '../record'
import { dadView, dogView, storyView } from '../stories/stories'
import { format } from '../text'
import { bigWish } from './big-wishes'
import { wishes } from './wishes'

/**
 * The ids carry a prefix for wishes, regulars and household stories, so the same key in two tables
 * cannot clash.
 */
export interface AlbumEntry {
  id: string
  kind: '家里的故事' | '心愿' | '熟客'
  title: string
  text: string
  lines?: string[]
  /** key in the atlas of home photos */
  photo?: string
}

/** What a regular passenger left behind, and after which episode where it isn't the last. `late`: the mark of a ride in time is missing. */
const REG_ALBUM: Readonly<Record<string, { line: string; ep?: number; late?: { mark: string; line: string } }>> = {
  xiaogezi: { line: '小格子和安心带着猫狗去旅行了，说回来给你看画本。' },
  zhou: {
    line: '小周考研那天，是你准时送他进的考场。',
    late: { mark: 't2', line: '小周考研差了五分。他回去上班了，书还留着。' },
  },
  wang: { line: '王阿姨织的坐垫，冬天坐着不冰。' },
  lin: { line: '林女士宝宝的满月红包，沾了一份喜气。' },
  jie: { line: '阿杰的《夜班司机》，在你车里放过一回。' },
  liu: { line: '大刘拿到驾照那天，他妈妈塞给你一袋橘子。' },
  zhang: { line: '张大爷自己学会发的第一个红包，发给了你。' },
  mei: { line: '小美送的一束向日葵。' },
  chen: { line: '陈师傅退休后的第一个早晨，是你送他去的公园。' },
  zhao: { line: '老赵徒弟开业，给你也包了个红包。' },
  he: { line: '小何乔迁的喜糖钱，说请你喝杯咖啡。' },
  sun: { line: '孙姐塞给你的一袋热包子。' },
  wu: { line: '小吴考上主管护师那晚，给你带了份夜宵。' },
  leo: { line: 'Leo 的喜糖钱，他说婚礼一定要来。' },
  sato: { line: '佐藤回国前，送了你一份日本带来的小礼物。' },
  acheng: { line: '阿成提车那天，约好路上碰见就闪两下灯。' },
  fang: { line: '方老师退休那天，坐的是学生们给她叫的你的车。' },
  jiyeon: { line: '智妍和秀彬从首尔带来的小零食。', ep: 3 },
  luca: { line: 'Luca 拍的照片：你的车停在老街口。', ep: 3 },
}

/** Yuan from which an ordinary wish is a memory. */
const MEMORABLE = 3500

/**
 * Only finished stories are remembered. For the household's own story the hint serves as text,
 * because a complete story has its closing words there.
 */
function stories(family: FamilyRecord): AlbumEntry[] {
  const kind = '家里的故事'
  const entries: AlbumEntry[] = []
  const story = storyView(family)
  if (story?.complete) {
    entries.push({ id: `story-${story.id}`, kind, title: story.title, text: story.hint, photo: story.photo })
  }
  const [dad, dog] = [dadView(family), dogView(family)]
  if (dad.complete) entries.push({ id: 'dad', kind, title: dad.title, text: '车本收在家里，夹着爸年轻时的老照片。' })
  if (dog.complete) entries.push({ id: 'dog', kind, title: dog.title, text: '年糕的全家合照，家里和车上各留了一张。' })
  return entries
}

/**
 * A wish needs to have come true, to cost at least 3500 yuan and to have a first message that is
 * not empty. The filter must run first, since the mapping reads `msgs[0][1]` without a check.
 */
const wishEntries = (family: FamilyRecord): AlbumEntry[] =>
  wishes(family)
    .filter(({ id, price, msgs }) => family.wishes[id] && price >= MEMORABLE && msgs[0]?.[1])
    .map(({ id, name, msgs }) => {
      // Null for an ordinary wish, which then shows its name and first message instead of a card.
      const card = bigWish(id, family)
      const entry = { id: `wish-${id}`, kind: '心愿' } as const
      if (card) return { ...entry, title: card.title, text: card.wish, lines: card.lines, photo: card.photo }
      return { ...entry, title: format(name, family), text: format(msgs[0][1], family) }
    })

/**
 * Goes by the roster, so entries keep its order and not the order in which the stories ended.
 */
const regularEntries = ({ regs }: Career): AlbumEntry[] =>
  ROSTER.flatMap(({ id, name, episodes }) => {
    const [memory, story] = [REG_ALBUM[id], regs[id]]
    // Without an `ep` of its own the memory waits for the last episode; `jiyeon` is remembered
    // from episode 3 on.
    if (!memory || !story || story.ep < (memory.ep ?? episodes)) return []
    // For `zhou` the mark `t2` decides: with it the line tells of the ride in time, without it the
    // `late` line is used.
    const { line } = memory.late && !story.f[memory.late.mark] ? memory.late : memory
    return [{ id: `reg-${id}`, kind: '熟客', title: name, text: line }]
  })

/**
 * Empty until a household is picked, even if regulars have finished their stories.
 */
export const album = (career: Career): AlbumEntry[] =>
  career.fam.picked ? [...stories(career.fam), ...wishEntries(career.fam), ...regularEntries(career)] : []
