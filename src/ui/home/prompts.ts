// What comes up by itself on the home screen: a word of thanks, a question, the news of an update, a save that was found.
import { isUnseen, NEWEST_LOG } from '../../core/newest-log'
import type { Game } from '../../shell/game'
import type { HomeSurroundings } from './home'

/** ms after a drawing, until something comes up by itself */
const PROMPT = 350
const SPONSOR = '你装过外卖Ferrow版，获得限定称号「Ferrow赞助人」，在首页「称号」里看'
/** ms between two looks whether the splash has gone */
const SPLASH = 400

type Surroundings = Pick<HomeSurroundings, 'rules' | 'fetchApps' | 'askSize'>

/** @param isShown the home of a career is drawn, and no other page in its place */
export function createPrompts(game: Game, { rules, fetchApps, askSize }: Surroundings, isShown: () => boolean) {
  let cancelPrompt: (() => void) | undefined
  let cancelNotice: (() => void) | undefined

  /** the game was updated since the player last read of it */
  let logPending = false

  /** Riders who helped an earlier edition along learn once that there is a title for it. */
  function announceSponsor(): void {
    cancelNotice?.()
    const { boot, data, mode, transactions } = game
    const { delivery, homeApp } = data.career
    if (mode !== 'garage' || homeApp !== 'delivery' || transactions.open || !delivery) return
    if (!rules.delivery.sponsorUnseen(data.career)) return
    if (boot.covered()) {
      cancelNotice = game.clock.after(SPLASH, announceSponsor)
      return
    }
    delivery.titlesSeen = true
    void game.saves.save()
    game.cockpit.toast(SPONSOR, 'good')
  }

  /** When the log does not come, or the player has gone on meanwhile, it waits for the next start. */
  async function tellOfUpdate(): Promise<void> {
    logPending = false
    if ((await game.mainParts.load('log')) && game.mode === 'garage' && isShown()) game.updateLog?.open(true)
  }

  return {
    /** One thing at a time; what doesn't come up now waits for the next drawing. */
    afterDrawing(): void {
      announceSponsor()
      cancelPrompt?.()
      cancelPrompt = game.clock.after(PROMPT, () => {
        if (game.mode !== 'garage') return
        fetchApps()
        if (game.cockpit.uiSizeWanted()) askSize()
        else if (logPending) void tellOfUpdate()
        else if (!game.loading.promptFound()) game.cloud?.prompt()
      })
    },

    checkLog(hadSave: boolean): void {
      const { career } = game.data
      if (!hadSave) career.seenVer = NEWEST_LOG
      logPending = isUnseen(NEWEST_LOG, career.seenVer)
    },
  }
}
