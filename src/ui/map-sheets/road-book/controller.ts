// Opens the road book over a waiting drive: the taxi's places, or the map on which a road trip chooses where to go.
import type { Game } from '../../../shell/game'
import { drivesOnMap } from '../../../sim/map-state'
import { holdDrive, releaseDrive } from '../../cockpit/drive-sheet'
import type { Mount } from '../../kit/mount'
import { onRealMap } from '../../phone/models/map-shapes'
import { type PlaceBook, projectTaxiBook } from './place-book'
import { projectTripBook, type RoadbookArt, type TripBook } from './trip-book'

export type RoadbookSnapshot = PlaceBook | TripBook

type View = Pick<Mount<RoadbookSnapshot>, 'show' | 'hide' | 'isOpen'>

/** ms between two requests for the painting */
const ASK_AGAIN = 20_000

/**
 * Ties the book to the game: `open` holds the drive, `close` releases it, and each action in
 * between changes the state and draws again. The painting is kept from one opening to the next,
 * the page isn't.
 */
export function createRoadbook(game: Game, mount: (act: (action: string) => void) => View): Game['roadbook'] {
  // Undefined stands for the page on which the car is.
  let page: string | undefined
  let art: RoadbookArt | null = null
  let askedAt = Number.NEGATIVE_INFINITY
  const book = mount(act)

  function project(): RoadbookSnapshot | null {
    const { sim } = game
    const map = sim && onRealMap(sim)
    if (!sim || !map || !drivesOnMap(sim)) return null
    return sim instanceof map.taxi.Sim ? projectTaxiBook(sim, map, page) : projectTripBook(sim, map, art)
  }

  /** The book works without it. */
  async function fetchArt(): Promise<void> {
    // Set before the wait, so that drawing in the meantime doesn't send a second request.
    askedAt = game.clock.now()
    art = (await game.packages.load('roadbook').catch(() => null)) as RoadbookArt | null
    // The book may have been closed while the painting was loading.
    if (art && book.isOpen()) draw()
  }

  /** The drive never waits for a book that isn't there. */
  function draw(snapshot = project()): void {
    if (!snapshot) return
    try {
      book.show(snapshot)
    } catch (error) {
      console.error('[map]', error)
      close()
    }
    if (!snapshot.taxi && !art && game.clock.now() - askedAt >= ASK_AGAIN) void fetchArt()
  }

  function close(): void {
    book.hide()
    releaseDrive(game)
  }

  function act(action: string): void {
    if (action === 'close' || action === 'go') close()
    else choose(action)
  }

  // What is neither `cancel` nor `page:` is read as a destination: `to:city:yunhu` becomes
  // `city:yunhu`.
  function choose(action: string): void {
    const { sim, cockpit } = game
    if (!sim || !drivesOnMap(sim)) return
    if (action === 'cancel') sim.navCancel()
    else if (action.startsWith('page:')) page = action.slice('page:'.length)
    else if (sim.navTo(action.slice('to:'.length))) game.sound.play('tick')
    else cockpit.toast('算不出去那里的路，换一个地方试试', 'bad')
    draw()
    cockpit.updatePhone()
  }

  return {
    open() {
      page = undefined
      askedAt = Number.NEGATIVE_INFINITY
      const snapshot = game.mode === 'drive' ? project() : null
      if (!snapshot) return
      // After the check, so that no drive is held without a book, and before drawing, so that a
      // failing `show` can release it through `close`.
      holdDrive(game)
      draw(snapshot)
    },
    isOpen: book.isOpen,
    close,
  }
}
