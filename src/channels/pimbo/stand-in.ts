// Stands in for the app "pimbo". Its options: `storage` and `cloud`, false when it has none; `board`, the state of its
// leaderboard.
import { rng } from '../../core/random'
import type { Leaderboard, RankRow } from '../../social/city-king/answers'
import { controls, hostError, type Shelf, standInStorage, withFaults } from '../stand-in'

/** A file in the player's cloud. `fileId` changes with every upload. */
export interface Archive {
  uuid: string
  fileId: string
  name: string
}

/**
 * Each archive is one shelf entry: its uuid is the key, and the value is JSON text that holds the
 * save text in `data`. Thus two hosts over one shelf see the same cloud.
 */
function standInCloud(shelf: Shelf) {
  const stored = async (uuid: string): Promise<Archive & { data: string }> => {
    const text = await shelf.get(uuid)
    if (!text) throw hostError('archive not found', 404)
    return JSON.parse(text)
  }
  const unique = () => Math.random().toString(36).slice(2, 10)
  // The new `fileId` on each write is what lets `updateArchive` tell a stale caller from a current
  // one.
  async function store(uuid: string, name: string, data: string): Promise<Archive> {
    const archive = { uuid, fileId: unique(), name }
    await shelf.set(uuid, JSON.stringify({ ...archive, data }))
    return archive
  }
  return {
    capabilities() {
      // Only an explicit false takes the cloud away; an unset option leaves it there.
      const there = controls().options.cloud !== false
      return { host: true, cloud: there, files: there, directory: there }
    },
    ...withFaults({
      async getArchiveList(): Promise<unknown> {
        const all = await Promise.all((await shelf.keys()).map(stored))
        return { saves: all.map(({ data: _, ...archive }) => archive) }
      },
      getArchiveData: async ({ uuid }: Archive): Promise<unknown> => ({
        filePath: `user/${(await stored(uuid)).uuid}`,
      }),
      readFile: async (path: string): Promise<unknown> => ({ data: (await stored(path.slice('user/'.length))).data }),
      // A new uuid each time, also for a name that exists, so two devices that both create end up
      // with two archives.
      createArchive: ({ name, data }: { name: string; data: string }): Promise<unknown> => store(unique(), name, data),
      async updateArchive({ uuid, fileId, name, data }: Archive & { data: string }): Promise<unknown> {
        // Two devices that both hold file id f1 can't update one after the other: the first update
        // makes it f2, and the second, still naming f1, gets 409.
        if ((await stored(uuid)).fileId !== fileId) throw hostError('archive has changed', 409)
        return store(uuid, name, data)
      },
    }),
  }
}

export type HostCloud = ReturnType<typeof standInCloud>

const PLAYERS = 120
/** Only so many places are told. */
const LISTED = 100
const DAY = 86_400_000
const BEIJING = 8 * 3_600_000
const PLACES = ['落霞', '海州', '江城', '老街', '码头', '城南', '桥西', '北站', '夜班', '山路', '河畔', '巷口']
const NAMES = [
  '老周',
  '阿珍',
  '小马哥',
  '王师傅',
  '开得稳的李姐',
  '大刘',
  '不急不急',
  '豆豆爸',
  '何师傅',
  '一脚油门到天亮',
]
/** yuan of the best made-up player */
const BEST: Record<string, number> = { day: 620, week: 5200, all: 9800 }

function standInLeaderboard(shelf: Shelf): Leaderboard {
  function keyOf(board: number, period: string): string {
    // Days turn at midnight in Beijing. With Thursday as day 0, Sunday is day 3 and gives week 0,
    // and Monday is day 4 and gives 7 / 7 = 1.
    const day = Math.floor((Date.now() + BEIJING) / DAY)
    // Weeks begin on Monday, and the first of all days was a Thursday.
    return `${board}/${period}/${period === 'day' ? day : period === 'week' ? Math.floor((day + 3) / 7) : 0}`
  }

  async function ranking(board: number, period: string) {
    const R = rng(board * 7 + period.length)
    // The 12 places and 10 names give 120 pairs, and the two indexes meet each pair once, so no
    // nickname repeats. The best day value is near 620 yuan, or 6200 tenths, and each place lies
    // about 3.5 percent lower.
    const others = Array.from({ length: PLAYERS }, (_, i) => ({
      tenths: Math.round(BEST[period] * 10 * 0.965 ** (i + R())),
      nickname: PLACES[(i * 5 + board) % PLACES.length] + NAMES[Math.floor(i / PLACES.length + i) % NAMES.length],
    }))
    const own = await shelf.get(keyOf(board, period))
    // The player is last before the sort, so an equal score ranks below the made-up one.
    const all = own ? [...others, { tenths: Number(own), nickname: '我' }] : others
    const rows = all
      .sort((a, b) => b.tenths - a.tenths)
      .map(({ tenths, nickname }, i): RankRow => ({ rank: i + 1, score: tenths / 10, nickname, avatar: '' }))
    return { rows, own: rows.find(({ nickname }) => nickname === '我') }
  }

  type Query = { board: number; period: string }
  return {
    status: () => String(controls().options.board ?? 'ok'),
    ...withFaults({
      async submitScore({ board, score }: { board: number; score: number }) {
        // Every period keeps its own best, in whole tenths: 62.34 yuan is stored as 623, and a
        // later 50 leaves it.
        for (const key of Object.keys(BEST).map(period => keyOf(board, period))) {
          const best = Number((await shelf.get(key)) ?? Number.NEGATIVE_INFINITY)
          await shelf.set(key, String(Math.max(best, Math.round(score * 10))))
        }
      },
      getRankList: async ({ board, period }: Query) => ({ data: (await ranking(board, period)).rows.slice(0, LISTED) }),
      async getMyRank({ board, period }: Query) {
        const { own } = await ranking(board, period)
        if (!own) return { status: 'NO_SCORE' as const }
        const { rank, score } = own
        // The rank counts everyone, up to 121, but past 100 only the score is told.
        return rank > LISTED ? { status: 'OVER_LIMIT' as const, score } : { status: 'EXACT' as const, rank, score }
      },
    }),
  }
}

export const standInHost = (shelf: (name: 'device' | 'cloud' | 'boards') => Shelf) => ({
  storage: standInStorage(shelf('device')),
  cloud: standInCloud(shelf('cloud')),
  leaderboard: standInLeaderboard(shelf('boards')),
  hostInfo: (): string => 'Pimbo 替身 1.0',
})
