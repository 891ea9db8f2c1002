// Room on the graphics card that the pieces of a street share, so that one call draws what all of them have of a material.
import type { BufferGeometry } from 'three'
import type { StreetMesh } from './street-mesh'

/** free vertices */
interface Gap {
  at: number
  end: number
}

export class Shelf {
  /** in order, and never side by side */
  private readonly gaps: Gap[]
  private readonly leaders: StreetMesh[] = []
  private picture = 0

  /**
   * @param kind what its vertices carry
   * @param room how many there may be
   * @param pictures counts the pictures that are drawn
   */
  constructor(
    readonly kind: string,
    readonly geometry: BufferGeometry,
    private readonly room: number,
    private readonly pictures: () => number,
  ) {
    this.gaps = [{ at: 0, end: room }]
  }

  get isEmpty(): boolean {
    const [gap] = this.gaps
    return gap?.at === 0 && gap.end === this.room
  }

  private gapFor(count: number): number {
    return this.gaps.findIndex(({ at, end }) => end - at >= count)
  }

  hasRoom(count: number): boolean {
    return this.gapFor(count) >= 0
  }

  /** The first of so many vertices. */
  take(count: number): number {
    const i = this.gapFor(count)
    const gap = this.gaps[i]
    const first = gap.at
    gap.at += count
    if (gap.at === gap.end) this.gaps.splice(i, 1)
    return first
  }

  give(first: number, count: number): void {
    const { gaps } = this
    const after = gaps.findIndex(({ at }) => at > first)
    const i = after < 0 ? gaps.length : after
    const [before, next] = [gaps[i - 1], gaps[i]]
    const at = before?.end === first ? before.at : first
    const end = next?.at === first + count ? next.end : first + count
    const from = at < first ? i - 1 : i
    gaps.splice(from, i - from + (end > first + count ? 1 : 0), { at, end })
  }

  /**
   * The first mesh in a picture that has a material draws what all others have of it, those first that count from the same
   * place.
   */
  leaderOf(mesh: StreetMesh): StreetMesh {
    const { leaders } = this
    const picture = this.pictures()
    if (picture !== this.picture) leaders.length = 0
    this.picture = picture
    let first: StreetMesh | undefined
    for (const leader of leaders) {
      if (leader.material !== mesh.material) continue
      if (leader.isAt(mesh)) return leader
      first ??= leader
    }
    leaders.push(mesh)
    mesh.lead(first)
    return mesh
  }
}
