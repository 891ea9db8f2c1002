// Everything the player can choose on his phone, and on what lies around it, by the id of the action.
import { activeCareer } from '../../../career/careers'
import type { Drive, Game } from '../../../shell/game'
import type { TripPlace } from '../../../trip/record'
import { splitAction } from '../../kit/actions'

/** What only some drives can be asked through the phone. */
export interface PhoneCommands {
  navTo?(place: string): boolean
  navCancel?(): void
  navMapToggle?(): void
  /** a place where the road trip may end */
  endOffer?: TripPlace | null
  endSkip?(): void

  requestVisit?(): void
  requestDoor?(): void
  recover?(): void
}

/**
 * Shown in place of a second message or call while the passenger is still to be picked up.
 */
const CONTACTED = { msg: '已给乘客发过消息，请继续前往上车点', call: '已联系过乘客，请继续前往上车点' }
const CANCEL = '取消订单会扣服务分，确定吗？'

export function createPhoneActions(game: Game): (action: string) => void {
  const sim = () => game.sim as Drive & PhoneCommands
  const save = (): void => void game.saves.save()

  function contact(way: 'msg' | 'call'): void {
    const { order } = sim()
    // The key is built from the way, so "msg" looks at cd.cmsg and "call" at cd.ccall. At any
    // other stage the request goes straight to the drive.
    if (order?.stage === 'pickup' && order.cd[`c${way}`]) game.cockpit.toast(CONTACTED[way], 'info')
    else sim().contact(way)
  }

  // Runs once the player has confirmed. The update at the end of the action does not wait for that
  // answer, so the phone is updated here again.
  function cancelOrder(): void {
    sim().cancel()
    game.cockpit.updatePhone()
  }

  function openShop(): void {
    // Hands itself over as the callback, so a later call goes through the same check before the
    // shop opens.
    if (game.mainParts.prepare('garage', openShop)) game.shop?.open()
  }

  function listen(on: boolean): void {
    // A refused change makes no sound and saves nothing.
    if (!(on ? sim().startListen() : sim().stopListen())) return
    game.sound.play('tick')
    save()
  }

  function openSheet(name: 'mapSheet' | 'roadbook'): void {
    // The pause is checked at the moment of opening, which may come later than the press if the
    // part had to be prepared first.
    const open = () => !game.paused && game[name]?.open()
    if (game.mainParts.prepare('mapSheets', open)) open()
  }

  function navigate(action: string): void {
    const [verb, place] = splitAction(action)
    if (verb === 'map') sim().navMapToggle?.()
    else if (verb === 'sheet' || verb === 'book') openSheet(verb === 'book' ? 'roadbook' : 'mapSheet')
    else if (verb === 'cancel') {
      sim().navCancel?.()
      // A drive that finds no way returns false, and the player is told so.
      game.cockpit.toast('已取消导航', 'info')
    } else if (verb === 'go' && !sim().navTo?.(place)) game.cockpit.toast('算不出去那儿的路', 'bad')
  }

  function endTrip(action: string): void {
    const { endOffer } = sim()
    // Without an offered place there is nothing to end or to skip, so both actions are ignored.
    if (!endOffer) return
    if (action === 'end-skip') sim().endSkip?.()
    else if (action === 'end-here') game.trip?.endAt(endOffer)
  }

  // Keyed by the action's verb; the rest is text, which is why stars and choices are turned into
  // numbers.
  const taxi: Record<string, (rest: string) => void> = {
    accept: () => sim().accept(),
    reject: () => sim().reject(),
    start: () => sim().startTrip(),
    end: () => sim().endTrip(),
    collect: () => sim().collect(),
    msg: () => contact('msg'),
    call: () => contact('call'),
    cancel: () => void game.askConfirm(CANCEL, cancelOrder),
    rate: stars => sim().ratePax(Number(stars)),
    chat: choice => sim().chatAnswer(Number(choice)),
    shop: openShop,
    fam: () => game.family.reply(),
    listen: () => game.cockpit.cycleListen(),
    halt: () => listen(false),
    resume: () => listen(true),
  }
  const bus: Record<string, () => void> = {
    'one-pass-info': () => game.bus?.openHelp(),
    visit: () => sim().requestVisit?.(),
    door: () => sim().requestDoor?.(),
    recover: () => sim().recover?.(),
  }

  /** What every career's phone has. */
  const common: Record<string, (rest: string) => void> = {
    energy: action => game.energy.act(action),
    store(action) {
      const [verb, item] = splitAction(action)
      // Saves only when the purchase went through.
      if (verb === 'buy' && sim().storeBuy(item)) save()
    },
    // A drive without navTo ignores all navigation, the map and cancelling included.
    nav: action => sim().navTo && navigate(action),
    'verdict-ok': () => sim().verdictClose(),
  }

  function actOfCareer(verb: string, rest: string): void {
    const career = activeCareer(game.data)
    // Trip actions are handled before the career is looked at, so they work in each of them. A bus
    // or freight career never falls through to the taxi's table.
    if (verb === 'trip') rest === 'ticket-ok' ? game.trip?.closeTicket() : endTrip(rest)
    else if (career === 'bus') verb === 'bus' && bus[rest]?.()
    else if (career === 'freight') {
      if (verb === 'freight') game.freight?.operate(rest as 'load')
      else if (verb === 'fam') game.family.reply()
    } else taxi[verb]?.(rest)
  }

  return action => {
    if (game.transactions.open || !game.sim || game.paused) return
    game.sound.unlock()
    const [verb, rest] = splitAction(action)
    // The common table comes first: a verb found there never reaches the career's own actions.
    if (common[verb]) common[verb](rest)
    else actOfCareer(verb, rest)
    // Updates the phone even if the verb was unknown or the action was refused.
    game.cockpit.updatePhone()
  }
}
