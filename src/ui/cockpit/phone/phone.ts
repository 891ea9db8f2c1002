// Keeps the phone on the dashboard up to date, and turns what is pressed on it into actions.
import { activeCareer, shiftKind } from '../../../career/careers'
import type { Game } from '../../../shell/game'
import type { SimEvents } from '../../../sim/events'
import { appPoint } from '../../kit/gestures/rotation'
import { createPhoneSlideController, type SlideController } from '../../kit/gestures/slide'
import type { ListenerScope } from '../../kit/listeners'
import type { PhoneSnapshot } from '../../phone/models/snapshot'
import type { PhoneCard } from '../geometry/phone'
import { cockpitLayout } from '../layout-record'
import type { DrivingView } from '../overlay/overlay'
import { createPhoneActions } from './phone-actions'
import { createPhoneScroll } from './phone-scroll'
import type { PhoneModels, PhoneView } from './phone-view'

export interface Phone {
  /** The phone shows what holds now. */
  updatePhone(): void
  /** In every frame: what follows a new card takes its time, so that each has a frame of its own. */
  followPhone(): void
  /** Its card has another size: the indicator beside it follows. */
  phFit(): void
  /** what its map led to when it was shown last */
  mapKind(): PhoneSnapshot['targetKind']
  /** Does what a button of the phone, or of the sheets around it, stands for. */
  doAct(action: string): void
  showBoarding(boarding: SimEvents['bus-board'][0]): void
  /** Passengers walk through the doors of a bus: in every frame while these are open. */
  showPassengers: PhoneView['flow']
  /** A message of the family lies over the phone; null takes it away. */
  showFamilyMessage: PhoneView['notify']
  /** Puts the phone of a driver away who takes no more orders. */
  putPhoneAway(): void
  bringBackPhone(): void
  /** The road trip's button shows a phone that is put away, or the arrow that does it. */
  setPhoneCollapsed(collapsed: boolean): void
  /** Ends a press, a scroll and a half-finished slide. */
  dropPhoneGesture(): void
  bindPhone(page: ListenerScope): void
}

/** What the verdict card may play. */
const VERDICT_SOUNDS = ['msg', 'blink_on', 'tick', 'coin', 'fine']
const VERDICT_SOUND = 'verdict-sfx:'

/** Which least width the card needs. */
export function cardWidth({ stage, card }: PhoneSnapshot, freight: boolean): PhoneCard {
  if (stage === 'paid') return 'paid'
  if (card.kind === 'sa-store') return 'store'
  const hasEntry = !freight && (card.kind === 'idle' || card.kind === 'roam') && !!card.energy
  return hasEntry || card.kind.startsWith('energy-') ? 'energy' : 'other'
}

/** What the card is about. Some cards tell something else first once their driver sets out, or arrives. */
function sceneOf({ stage, card }: PhoneSnapshot): string {
  let about: unknown
  if (card.kind === 'roam') about = card.end ? 'end' : card.nav?.dest
  else if (card.kind === 'bus') about = card.approaching
  else if (card.kind === 'freight') about = card.arriving
  return `${stage} ${card.kind} ${about}`
}

interface PhoneParts {
  app: HTMLElement
  /** the phone's frame */
  host: HTMLElement
  mount(host: HTMLElement, onAction: (action: string) => void): PhoneView
  models: PhoneModels
}

export function createPhone(game: Game, view: DrivingView, { app, host, mount, models }: PhoneParts): Phone {
  const act = createPhoneActions(game)
  /** The rider's screen has a phone of its own. */
  const doAct = (action: string): void => {
    if (!game.delivery?.open) act(action)
  }
  const phone = mount(host, action => {
    const sound = action.startsWith(VERDICT_SOUND) ? action.slice(VERDICT_SOUND.length) : ''
    if (game.sim && !game.paused && VERDICT_SOUNDS.includes(sound)) game.sound.play(sound)
  })
  const scroll = createPhoneScroll(host, phone, {
    act: doAct,
    explain: why => game.cockpit.toast(why, 'info'),
    contentScale: () => cockpitLayout.ph.s * cockpitLayout.ph.uiS,
  })

  let slider: SlideController | undefined
  let shown = { slide: undefined as string | undefined, scene: '', question: undefined as unknown, verdict: false }

  function slidable(): string | undefined {
    return game.delivery?.open ? undefined : shown.slide
  }

  function project(): PhoneSnapshot {
    const sim = game.sim!
    const snapshot = models.project(sim, game)
    const saving = game.transactions.open?.scope === 'freight'
    if (saving && activeCareer(game.data) === 'freight') snapshot.slide = { label: '正在保存…', disabled: true }
    return snapshot
  }

  let mapKind: PhoneSnapshot['targetKind'] = 'free'

  /** the order that rings, whose way has been worked out; it is shown in the next frame */
  let ringing: unknown = null
  let isDue = false
  /** the card that was drawn last, and has not been measured yet; where the map leads that is to be drawn next */
  let unfitted: PhoneSnapshot | null = null
  let nextMap: PhoneSnapshot | null = null

  /** By now the browser has laid the card out: to measure it at once would have it done twice. */
  function followPhone(): void {
    if (!game.sim) return
    if (isDue) {
      updatePhone()
      return
    }
    if (unfitted) {
      const card = unfitted
      unfitted = null
      follow(card)
      return
    }
    const map = nextMap && host.querySelector<HTMLElement>('#ph-map')
    if (!map) return
    const { targetZ, targetKind } = nextMap!
    nextMap = null
    const { offsetWidth: width, offsetHeight: height } = map
    phone.updateMap(models.projectMap(game.sim, targetZ, targetKind, { width, height }))
  }

  /** A new scene starts at the top, a new question comes into view. */
  function follow(snapshot: PhoneSnapshot): void {
    const scene = sceneOf(snapshot)
    const question = snapshot.stage === 'trip' ? game.sim?.order?.chatQ : undefined
    const before = shown
    shown = { ...before, scene, question }
    if (scene !== before.scene) scroll.scrollToTop()
    scroll.phFit()
    if (!question && before.question) scroll.goBack()
    if (scene !== before.scene || (question && question !== before.question)) scroll.reveal()
  }

  /** A slide for something else starts over. */
  function followSlide({ slide }: PhoneSnapshot): void {
    const action = slide?.disabled ? undefined : slide?.action
    if (action !== shown.slide) slider?.reset()
    shown.slide = action
  }

  function updatePhone(): void {
    if (!game.sim) return
    const { offer } = game.sim
    isDue = !!offer && offer !== ringing
    ringing = offer
    if (isDue) {
      models.prepareOffer(game.sim)
      return
    }
    const snapshot = project()
    const verdict = !!snapshot.verdict
    if (verdict !== shown.verdict) {
      shown.verdict = verdict
      app.classList.toggle('phone-verdict', verdict)
      // Whoever caused an accident sees the phone, wherever it was.
      game.trip?.refreshPhone()
    } else if (!verdict && game.trip?.phoneAway()) return

    if (snapshot.door) view.setBusDoor(snapshot.door)
    view.controlClass('btn-orders', 'halted', game.sim.halt)
    view.controlClass('btn-orders', 'hidden', shiftKind(game.data) !== 'taxi')
    const { card } = snapshot
    const line = (!game.paused && card.kind === 'bus' && card.passengerChat) || null
    view.passengerChat(line)
    game.cockpit.fitPhone(cardWidth(snapshot, activeCareer(game.data) === 'freight'))
    phone.update(snapshot)
    phone.refreshLayout()
    followSlide(snapshot)
    unfitted = snapshot
    nextMap = snapshot.mapShown ? snapshot : null
    mapKind = snapshot.mapShown ? snapshot.targetKind : mapKind
    game.cockpit.layoutStopPanel()
  }

  return {
    updatePhone,
    followPhone,
    phFit: scroll.phFit,
    doAct,
    mapKind: () => mapKind,
    showBoarding: phone.board,
    showPassengers: phone.flow,
    showFamilyMessage: phone.notify,
    putPhoneAway: () => app.classList.add('os-phone-off'),
    bringBackPhone: () => app.classList.remove('os-phone-off'),
    setPhoneCollapsed: collapsed => view.setPhoneCollapsed(collapsed),
    dropPhoneGesture() {
      scroll.dropPress()
      slider?.reset()
    },
    bindPhone(page) {
      scroll.bind(page)
      const bar = host.querySelector<HTMLElement>('#ph-slide')
      if (!bar) return
      slider = createPhoneSlideController({
        host: bar,
        view: phone,
        point: appPoint,
        action: slidable,
        allowed: () => game.cockpit.drivingInput(),
        onAction: doAct,
        onStart: () => game.sound.unlock(),
        onComplete: () => game.sound.play('tick'),
      })
    },
  }
}
