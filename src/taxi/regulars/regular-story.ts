// What the save remembers of a ride with a regular.
import type { TaxiRoom } from '../state'
import type { RegularProgressNote, TaxiOrder } from '../types'

/**
 * Writes what the offers read back later: `last` bars a second ride on the same day, `ep` chooses
 * the next episode, and `visit`, `from` and `left` tell regTour where a tourist's stay stands.
 */
export const regularStory = {
  /** Moves the story on by the episode of this ride; his farewell are the last words then. */
  tellStory(order: TaxiOrder, opinion: { note: string; onTime: boolean }): RegularProgressNote | null {
    const { pax, ep, regFlag = '', regGift = 0 } = order
    if (!pax.reg) return null
    const { career, shift } = this
    const { today } = shift
    const { id, ep: told, n, revisit = false, tour } = pax.reg
    career.regs ??= {}
    const story = career.regs[id] ?? { ep: 0, last: -1, f: {}, reunions: 0 }
    career.regs[id] = story
    if (revisit) {
      story.reunions = (story.reunions ?? 0) + 1
    } else {
      // Kept under the episode's number, where later episodes look up the answer; an empty string
      // if the ride left no flag.
      story.f[told] = regFlag
      if (opinion.onTime) story.f[`t${told}`] = 1
      // A tourist may tell a later episode than the next one. With `ep` at 1 and episode 3 told, 1
      // and 2 go into `miss`. This has to run before `ep` moves on, or the loop would find nothing
      // to skip.
      for (let skipped = story.ep; skipped < told; skipped++) story.miss = [...(story.miss ?? []), skipped]
      story.ep = told + 1
    }
    story.last = career.days
    story.car = this.car.id
    // A new stay begins with this ride, not with the offer. `left` has to go, since regTour takes
    // a tourist as staying only while it is undefined.
    if (tour?.start) {
      story.visit = (story.visit ?? 0) + 1
      story.from = career.taxiShifts
      delete story.left
    }
    // Comes after the block above, because a stay with one episode to tell starts and ends on the
    // same ride, and `left` must survive the delete.
    if (tour?.last) story.left = career.taxiShifts
    today.regN = (today.regN ?? 0) + 1
    // `ep` has already moved on here, so it counts the episodes behind him; a reunion leaves it
    // unchanged.
    today.regLog = [...(today.regLog ?? []), { id, ep: story.ep, revisit }]
    const bye = ep?.bye ?? ''
    // Changes the caller's object; without a farewell its note stays as it was.
    if (bye) opinion.note = bye
    return { id, name: pax.name, ep: story.ep, n, revisit, bye, gift: revisit ? 0 : regGift }
  },
} satisfies TaxiRoom
