// The family's home as the player uses it. Who he is, whom he lives with and ordinary wishes change in the live save;
// everything else is a transaction.
import { homeCareer } from '../../career/careers'
import type { Game } from '../../shell/game'
import type { FamilyHome } from '../../ui/family/family'
import { splitAction } from '../../ui/kit/actions'
import { chatFeed } from '../chat/chat'
import type { Space } from '../home/catalogue'
import type { FamilyRecord } from '../record'
import { backgroundActs } from './acts/background'
import { createDesk, type Handlers, type HomeAct } from './acts/desk'
import { purchaseActs } from './acts/purchases'
import { storyActs } from './acts/stories'
import { FIRST_MESSAGES, type Fold, type HomeTab, newHomeState } from './home-snapshot'
import type { HomePage } from './page'

/**
 * The first step goes up to this number, later ones add it: with 33 messages the limit runs 5, 20,
 * 33.
 */
const MORE_MESSAGES = 20

/** Somebody who drove before households could be chosen finds his own marked. */
const hasHistory = ({ log, busLog, freightLog, wishes }: FamilyRecord): boolean =>
  [log, busLog, freightLog, Object.keys(wishes)].some(({ length }) => length > 0)

/**
 * act is a hoisted function, so it can be given to mount before the handler tables exist. The page
 * must not call it until this function has run through.
 */
export function createFamilyHome(game: Game, mount: (act: HomeAct) => HomePage): FamilyHome {
  const page = mount(act)
  const desk = createDesk(game, page)
  const { change, family, hide, project, render } = desk

  // Reads the state at the moment of the press, so each press turns the fold round.
  const toggle = (fold: Fold) => () => desk.unfold(fold, !desk.state.unfolded[fold])

  /** These go on while a change waits to be confirmed. */
  const looking: Handlers = {
    'home-save-help': () => game.saveHelp.open(),
    'home-save-retry': () => game.transactions.retry(),
    'home-tab'(tab) {
      // Pressing the tab he is on keeps his scroll position; only a real change goes back to the
      // top.
      if (tab === desk.state.tab) return
      change({ tab: tab as HomeTab })
      page.scrollTo(0)
    },
    'home-space': space => change({ space: space as Space }),
    'home-story-toggle': toggle('story'),
    'home-dog-toggle': toggle('dog'),
    'home-dad-toggle': toggle('dad'),
    'home-wish-done-toggle': toggle('wish-done'),
    'home-chat-more'() {
      const { chatLimit } = desk.state
      const wanted = chatLimit === FIRST_MESSAGES ? MORE_MESSAGES : chatLimit + MORE_MESSAGES
      change({ chatLimit: Math.min(chatFeed(family()).length, wanted) })
    },
    'home-chat-collapse': () => change({ chatLimit: FIRST_MESSAGES }),
  }

  // Kept apart from looking so that act can refuse all of these at once while a transaction is
  // open.
  const changing: Handlers = {
    ...storyActs(desk),
    ...purchaseActs(desk),
    ...backgroundActs(desk),
    famshare: () => game.share?.postFamily(),
    close() {
      hide()
      // The career he came from is put back before the home screen is drawn, and then forgotten,
      // so a second close cannot set it again.
      const { returnCareer } = desk.state
      if (returnCareer) game.data.career.homeApp = returnCareer
      desk.state.returnCareer = null
      game.home.render()
    },
  }

  /** Only actions of the snapshot come here, so their arguments are known ones. */
  function act(...[action, payload, snapshot]: Parameters<HomeAct>): unknown {
    game.sound.unlock()
    const [verb, argument] = splitAction(action)
    // A verb that is unknown, or barred by an open transaction, gives no handler, and the press
    // quietly does nothing.
    const handler = looking[verb] ?? (game.transactions.open ? undefined : changing[verb])
    return handler?.(argument, payload, snapshot)
  }

  return {
    render,
    hide,
    project,
    // Callers outside the page have no snapshot in hand, so a fresh one is made for the handler.
    act: (action, payload) => act(action, payload, project()),
    isOpen: page.isOpen,

    open() {
      game.preparation.cancel()
      // Opens only from the garage and with no transaction under way. The preparation has been
      // cancelled by then even if the opening is refused.
      if (game.mode !== 'garage' || game.transactions.open) return
      hide()
      // Only somebody with history and no picked household finds one marked; with null he has to
      // choose before he can begin.
      const selected = !family().picked && hasHistory(family()) ? family().hh : null
      const { space } = desk.state
      // Of the last visit only the room he was in is kept; tab, folds and message limit start
      // afresh.
      desk.state = { ...newHomeState(), space, selected, returnCareer: homeCareer(game.data.career) }
      game.home.hide()
      render()
      page.scrollTo(0)
    },
  }
}
