// The map of seven cities: its roads, the world around them and the pictures of it. It is fetched before the first drive
// on it: all parts side by side. They are installed in order, and a new try goes on where the last one stopped.
import { text } from '../../render/look/atlases/text-atlas'
import { groundTexture } from '../../render/look/ground'
import { flora } from '../../render/look/plants'
import type { Clock } from '../clock'
import type { Game } from '../game'
import { type Answer, settle } from '../storage/store'
import { PATIENCE, type PackageSource } from './packages'

interface Installer {
  /** Brings the part to where the game looks for it; a second time it changes nothing. */
  install(): void | Promise<void>
}

export interface MapPart {
  name: string
  /** Fetches a module that exports an `Installer`. */
  load: PackageSource
  /** without it only some pictures are missing */
  optional?: boolean
}

export interface MapSource {
  parts: readonly MapPart[]
  /**
   * Art of signs and shops, as large as all the rest: it is fetched after the parts, and nobody waits for it. Streets that
   * were built without it are built again.
   */
  art: readonly MapPart[]
  /** what the signs on the map say, once it is there */
  signTexts(): string[]
}

export interface MapPackage {
  readonly ready: boolean
  /** Begins the downloads, for whoever knows early that the map comes next. */
  fetch(): void
  /** True once the map is there, false when a part of it did not come. */
  load(): Promise<boolean>
  /**
   * Resolves when neither it nor its art is being fetched, or after 8 s: on a narrow line, whatever loads beside them
   * delays them.
   */
  idle(): Promise<unknown>
  /** True when the map is there. Else the player waits for it, and `proceed` follows if he is still where he was. */
  prepare(proceed: () => void): boolean
}

const WAITING = { waiting: '正在加载地图，请稍候', failed: '地图加载失败，请重试' }

export function createMapPackage(game: Game, { parts, art, signTexts }: MapSource, clock: Clock): MapPackage {
  const arrived = new Set<MapPart>()
  const artLoading = new Map<MapPart, Promise<unknown>>()
  const downloads = new Map<MapPart, Promise<Installer>>()
  const attempts = new Map<MapPart, number>()
  /** how many parts are done */
  let at = 0
  /** how many downloads have come */
  let came = 0
  let running: Promise<boolean> | null = null

  const ready = (): boolean => at === parts.length

  /** The one that is under way or has come, else a new one. */
  function download(part: MapPart): Promise<Installer> {
    const known = downloads.get(part)
    if (known) return known
    const attempt = attempts.get(part) ?? 0
    attempts.set(part, attempt + 1)
    const begun = part.load(attempt).then(module => module.default as Installer)
    downloads.set(part, begun)
    begun.then(
      () => came++,
      () => downloads.get(part) === begun && downloads.delete(part),
    )
    return begun
  }

  async function bring(part: MapPart, installer: Promise<Installer>): Promise<void> {
    await (await installer).install()
    arrived.add(part)
  }

  /** On a narrow line the downloads slow each other: the wait goes on for as long as any of them comes. */
  async function patiently(work: Promise<void>): Promise<Answer<void>> {
    const before = came
    const answer = await settle(work, PATIENCE, clock)
    return !answer.ok && answer.timeout && came > before ? patiently(work) : answer
  }

  function rebuildStreets(): void {
    game.renderer.world = null
  }

  /** Names and plants of the map join those of the generated city. */
  function furnish(): void {
    try {
      if (text.ensure(signTexts())) rebuildStreets()
    } catch (error) {
      console.warn('[map]', error)
    }
    void groundTexture()
    void flora.load()
  }

  /** The downloads that are still to be installed. */
  const fetchParts = () =>
    new Map(parts.slice(at).flatMap(part => (arrived.has(part) ? [] : [[part, download(part)] as const])))

  async function loadParts(): Promise<boolean> {
    // Held here: one that fails before its turn is not asked for a second time.
    const wanted = fetchParts()
    void Promise.allSettled(wanted.values()).then(loadArt)
    /** The pictures have one patience between them. */
    let deadline: number | undefined
    for (; !ready(); at++) {
      const part = parts[at]
      if (arrived.has(part)) continue
      const work = bring(part, wanted.get(part)!)
      if (part.optional) deadline ??= clock.now() + PATIENCE
      const answer = await (part.optional ? settle(work, Math.max(0, deadline! - clock.now()), clock) : patiently(work))
      if (answer.ok) continue
      console.warn(`[map] ${part.name}`, answer.error ?? 'timeout')
      downloads.delete(part)
      if (!part.optional) return false
    }
    furnish()
    return true
  }

  async function idle(): Promise<unknown> {
    const all = async () => {
      await Promise.allSettled(downloads.values())
      await running
      await Promise.all(artLoading.values())
    }
    return settle(all(), PATIENCE, clock)
  }

  function loadArt(): void {
    for (const part of art) {
      if (arrived.has(part) || artLoading.has(part)) continue
      const loaded = bring(part, download(part))
        // Only the map's own streets show it.
        .then(() => ready() && game.renderer.world?.mapWorld && rebuildStreets())
        .catch(error => console.warn(`[map] ${part.name}`, error))
        .finally(() => artLoading.delete(part))
      artLoading.set(part, loaded)
    }
  }

  async function load(): Promise<boolean> {
    if (ready()) {
      loadArt()
      return true
    }
    running ??= loadParts().finally(() => {
      running = null
    })
    return running
  }

  async function insist(): Promise<void> {
    if (!(await load())) throw new Error('The map did not come')
  }

  return {
    get ready() {
      return ready()
    },
    fetch: () => void fetchParts(),
    load,
    idle,
    prepare(proceed) {
      if (ready()) loadArt()
      else game.preparation.waitFor(insist, WAITING, proceed)
      return ready()
    },
  }
}
