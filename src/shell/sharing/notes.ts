// From the save to the host: the words of a note, its photo, its card, and the posting. Each operation answers with what
// the host has said, or with false when there is nothing to post.
import type { BusRunReceipt } from '../../bus/record'
import type { CareerId } from '../../career/careers'
import type { DeliveryLastRun } from '../../delivery/record'
import { treat } from '../../family/text'
import type { Milestone } from '../../family/wishes/milestones'
import type { FreightRunReceipt } from '../../freight/record'
import { commentText, snapshot } from '../../social/comment'
import { titleNote, turfNote } from '../../social/notes/collections'
import { dayCard, dayNote, type SharedDay } from '../../social/notes/day'
import { famNote } from '../../social/notes/family'
import type { Card, Note } from '../../social/notes/note'
import {
  busModel,
  deliveryModel,
  freightModel,
  type ReceiptModel,
  receiptNote,
  tripModel,
} from '../../social/notes/receipts'
import { cashNote, gameNote } from '../../social/notes/savings'
import { cut, LONGEST, type NoteRequest } from '../../social/posting'
import { turfStats } from '../../social/road-collection'
import type { PreviewKind } from '../../social/screens/preview'
import type { TaxiDaySummary } from '../../taxi/settlement'
import type { TripReceipt } from '../../trip/record'
import type { Game } from '../game'
import type { ServiceCareer } from '../save/rules'
import { earnedTitle, familyLifeOf, mortgageTerms, savingsOf, shareCareerStats } from './statistics'

/** What only a page can do. */
export interface Studio {
  /** a JPEG as a data address */
  draw(card: Card): Promise<string>
  preview(note: NoteRequest, kind: PreviewKind): unknown
}

/**
 * The career is read from `game.data` at each call and not held here, so a note follows a career
 * that has since been replaced.
 */
export function createNotes(game: Game, { draw, preview }: Studio) {
  const { share: host } = game.channel

  // The card is drawn from the note's own card and the words are cut to the host's limits first.
  // If drawing throws, nothing has reached the host yet, and the rejection goes up to
  // `savedShare`, which tells the player.
  async function post({ title, text, card }: Note): Promise<unknown> {
    const note = { title: cut(title, LONGEST.title), text: cut(text, LONGEST.text), image: await draw(card) }
    const result = await host.share(note)
    // A host may answer that it only previews. The same cut note is then shown in the page, and
    // the preview's answer replaces the host's, so that `savedShare` can wait for its `closed`.
    return result?.preview ? preview(note, 'note') : result
  }

  function dayOf(summary: TaxiDaySummary): SharedDay {
    const { career } = game.data
    // A copy, so the two figures that the note adds do not end up in the summary itself.
    return { ...summary, mortgageRemainingTerms: mortgageTerms(career), treat: treat(career.fam) }
  }

  // A receipt is shared from its career's screen, so that career has come.
  const receiptStats: Record<ServiceCareer, (receipt: never) => ReceiptModel | null> = {
    // Bus and trip look up the route or the place through their own part, while freight and
    // delivery need the receipt alone.
    bus: (receipt: BusRunReceipt) => busModel(receipt, game.bus!.share.route(receipt)),
    freight: (receipt: FreightRunReceipt) => freightModel(receipt),
    trip: (receipt: TripReceipt) => tripModel(receipt, game.trip!.receiptPlace(receipt)),
    delivery: (receipt: DeliveryLastRun) => deliveryModel(receipt),
  }

  return {
    day: (summary: TaxiDaySummary) => post(dayNote(dayOf(summary))),
    savings: () => post(cashNote(savingsOf(game))),
    game: () => post(gameNote(savingsOf(game))),
    roads: () => post(turfNote(turfStats(game.data.career))),
    // A null milestone still posts a note, unlike a missing title or receipt model, which ends in
    // false.
    family: (milestone: Milestone | null) => post(famNote(familyLifeOf(game, milestone), Math.random)),

    title(wall: CareerId, id: string) {
      const title = earnedTitle(game, wall, id)
      // An id that names no earned title ends here with false, before anything is drawn.
      return !!title && post(titleNote(title, shareCareerStats(game)))
    },

    receipt(career: ServiceCareer, receipt: unknown) {
      // The cast switches type checking off, so the caller must pass a receipt that belongs to
      // `career`.
      const model = receiptStats[career](receipt as never)
      return !!model && post(receiptNote({ ...model, mortgageRemainingTerms: mortgageTerms(game.data.career) }))
    },

    async comment(summary: TaxiDaySummary): Promise<unknown> {
      // Drawn before the way is chosen, for the host's comments and the preview use the same
      // picture.
      const [text, image] = [commentText(summary), await draw(dayCard(dayOf(summary)))]
      const inPage = () => preview({ title: '去评论区发起挑战', text, image }, 'comment')
      // The preview is used in two cases: at once when the host has no comments to offer, or later
      // when it answers with `preview`.
      if (!host.commentChallenge) return inPage()
      const result = await host.commentChallenge({
        content: text,
        snapshotInfo: snapshot(summary),
        imageDataUrl: image,
      })
      return result?.preview ? inPage() : result
    },
  }
}

export type Notes = ReturnType<typeof createNotes>
