// The driver's phone: the strip with the way, the map, the card of what he is doing, and the bar to slide. Only what
// changed is drawn again, so that a half-finished slide or scroll stays as it is.
// It is set for its smallest frame: on its side it has eight characters to a line. Inside `#ph-ui` text sizes and colours are
// variables of its own. A card begins as a `ph-block`, a hint as a `ph-note`, and a text with amounts is a `Phrase`.
import './phone.css'
import './small-phone.css'
import './mini/phone.css'
import './mini/taxi.css'
import './mini/careers.css'
import type { RefObject } from 'preact'
import { useMemo } from 'preact/hooks'
import type { PhoneNotification, ScrollState } from '../cockpit/phone/phone-view'
import { Avatar } from '../family/avatar'
import type { Act } from '../kit/actions'
import { AccidentVerdict } from '../kit/driving/verdict-card'
import type { SlideState } from '../kit/gestures/slide'
import { SlideBar } from '../kit/gestures/slide-bar'
import { careerParts } from './career-parts'
import { Choice } from './choice'
import { PhoneNav } from './guide-strip'
import { PhoneIcon } from './icons'
import { PhoneMap } from './mini-map'
import type { PhoneMapSnapshot } from './models/map-shapes'
import type { PhoneSnapshot } from './models/snapshot'
import { type CardHandle, PhoneCard } from './phone-card'
import { TripTicket } from './trip/trip-ticket'

/**
 * All that the phone shows comes in here. `snapshot`, `map` and their records must be replaced and
 * not changed in place, as the memos below compare by identity.
 */
export interface PhoneProps {
  snapshot: PhoneSnapshot
  map: PhoneMapSnapshot
  slide: SlideState
  scroll: ScrollState
  notification?: PhoneNotification | null
  /** screen pixels for one of the phone's */
  scale?: number
  /**
   * Filled by the card of a received payment while that is mounted; with other cards its `current`
   * is null.
   */
  handle?: RefObject<CardHandle | null>
  /**
   * Passed on to the verdict alone. The other buttons here carry the name of their action instead.
   */
  onAction: Act
}

/**
 * Each change runs this function again, but the costly parts are memoised on just the records they
 * show. An unchanged record gives back the same element, and Preact then leaves that subtree
 * alone. A moving slide or scroll therefore redraws neither card nor map.
 */
export function Phone({ snapshot, map, slide, scroll, notification, scale, handle, onAction }: PhoneProps) {
  const { card, nav, mapShown, targetKind, ticket, verdict } = snapshot
  const isFreight = card.kind === 'freight'
  // An interrupted card shows neither of the two, even if it still has them.
  const hasActions = !card.interrupted && Boolean(card.onePass || card.visit)
  // A chat counts only during a trip; it gives the phone the same look as a choice of stations.
  const isAsked = card.kind === 'trip' && Boolean(card.chat)
  // Whoever is on his way to one needs the map again.
  const choosesStation = card.kind === 'energy-near' && !card.cancelAction
  // For a roaming driver: an ended roam, a card without `energy` or one with a `pausedNotice` does
  // not count as low.
  const hasLowTank = card.kind === 'roam' && !card.end && card.energy && !card.energy.pausedNotice
  // A card that has the key `energyRow` is judged by that row alone. If the row is empty the
  // answer is no, without falling back on the tank.
  const isLow = 'energyRow' in card ? card.energyRow?.low : hasLowTank
  const endsInButton = choosesStation || card.kind === 'energy-arrive' || isLow
  // Several looks may hold at once, and those that don't apply are falsy and filtered out below.
  // An `energy-near` card with two items and no `cancelAction` gets at least `ph-ui-asked`,
  // `ph-ui-stations`, `ph-ui-choice` and `ph-ui-button`.
  const looks = [
    (isAsked || choosesStation) && 'ph-ui-asked',
    choosesStation && 'ph-ui-stations',
    choosesStation && card.items.length > 0 && 'ph-ui-choice',
    card.visit && 'ph-ui-visit',
    card.kind === 'roam' && card.end && 'ph-ui-end',
    card.kind === 'energy-arrive' && 'ph-ui-pump',
    endsInButton && 'ph-ui-button',
    isLow && 'ph-ui-low',
    mapShown && targetKind.startsWith('energy') && 'ph-ui-energy-nav',
    mapShown && isFreight && 'ph-ui-freight-nav',
  ]
  // Marks that there is more to scroll to above or below; a card that fits has neither.
  const cardLooks = [scroll.moreTop && 'more-t', scroll.moreBottom && 'more-b']
  // `handle` is not among the dependencies, so it has to be the same ref for the life of the
  // phone, as `mountPhone` makes it. Another ref would be taken up only with the next card.
  const cardView = useMemo(() => <PhoneCard card={card} handle={handle} />, [card])
  const strip = useMemo(() => <PhoneNav nav={nav} />, [nav])
  const { clock, recording, terminal } = snapshot
  // Depends on the single values and not on the snapshot, so the bar is drawn again when the clock
  // moves on, but not for each new snapshot.
  const status = useMemo(() => <StatusBar {...{ clock, recording, terminal }} />, [clock, recording, terminal])
  // The map and its buttons read the same record and are renewed together. Hiding the map only
  // sets a class on the element around them, so it is not built anew when it returns.
  const mapView = useMemo(
    () => (
      <div class="pm-view">
        <PhoneMap map={map} />
        <MapButtons map={map} />
      </div>
    ),
    [map],
  )
  // With a ticket open the strip, the map, the card and the stop buttons become `inert`: they take
  // neither clicks nor focus. The ticket, the message and the verdict lie outside of these and can
  // still be used.
  const covered = Boolean(ticket)
  return (
    <div id="ph-ui" class={looks.filter(Boolean).join(' ')}>
      {status}
      <div id="ph-top" inert={covered}>
        {strip}
      </div>
      <div id="ph-map" class={`pm ${snapshot.onHighway ? 'hw' : ''} ${mapShown ? '' : 'hidden'}`} inert={covered}>
        {mapView}
      </div>
      <div id="ph-card" class={cardLooks.filter(Boolean).join(' ')} inert={covered}>
        {cardView}
      </div>
      {hasActions && <StopActions card={card} covered={covered} />}
      <i
        id="ph-sb"
        class={`psb ${scroll.shown ? '' : 'hidden'}`}
        style={{ top: scroll.top, height: scroll.height }}
        aria-hidden="true"
      />
      {/* The one who moves it listens to this very element: the key keeps it, whatever comes and goes around it. */}
      <SlideBar
        key="slide"
        id="ph-slide"
        class={`${snapshot.slide ? '' : 'hidden'} ${isFreight ? 'freight-slide' : ''}`}
        label={snapshot.slide?.label ?? ''}
        disabled={snapshot.slide?.disabled}
        state={slide}
      />
      <i class="ph-home" aria-hidden="true" />
      {ticket && <TripTicket ticket={ticket} />}
      <Notification message={notification} />
      {verdict && (
        <div class="ph-verdict">
          <AccidentVerdict key={verdict.id} v={verdict} okAct="verdict-ok" scale={scale} onAction={onAction} />
        </div>
      )}
    </div>
  )
}

/**
 * A terminal puts its route in the place of signal and battery, which are fixed drawings and
 * follow no value. The recording text stays in the tree and is only hidden, and either of the two
 * adds `ps-says`.
 */
const StatusBar = ({ clock, recording, terminal }: Pick<PhoneSnapshot, 'clock' | 'recording' | 'terminal'>) => (
  <div class={`ps ${recording || terminal ? 'ps-says' : ''}`}>
    <span class="ps-clock">{clock}</span>
    <span class={`ps-rec ${recording ? '' : 'hidden'}`}>行程录音中</span>
    {terminal ? (
      <span class="ps-terminal">
        <b class="ps-route">{terminal.routeId}</b> {terminal.routeName}
      </span>
    ) : (
      <span class="ps-system">
        <svg viewBox="0 0 14 10" aria-hidden="true">
          <path d="M1 7h2v3H1zM4.5 5h2v5h-2zM8 2.8h2V10H8zM11.5 0h2v10h-2z" />
        </svg>
        <span>5G</span>
        <svg class="battery" viewBox="0 0 20 10" aria-hidden="true">
          <path d="M2 .5h13A1.5 1.5 0 0 1 16.5 2v6A1.5 1.5 0 0 1 15 9.5H2A1.5 1.5 0 0 1 .5 8V2A1.5 1.5 0 0 1 2 .5zM18 3.5v3" />
          <path class="charge" d="M2 2h10.5v6H2z" />
        </svg>
      </span>
    )}
  </div>
)

/**
 * No sign is drawn for a limit of null, though a limit of 0 would get one. Three digits need more
 * room: 80 is drawn as usual, 100 gets `wide`. `toggle` is both the condition for the last button
 * and the text on it.
 */
const MapButtons = ({ map: { open, limit, toggle } }: { map: PhoneMapSnapshot }) => (
  <>
    {open && <Choice class="pm-open" action="nav:sheet" label="打开大地图，可以放大缩小" />}
    {limit !== null && (
      <span class={`pm-lim ${limit >= 100 ? 'wide' : ''}`} role="img" aria-label={`限速 ${limit}`}>
        {limit}
      </span>
    )}
    {toggle && (
      <Choice class="pm-mode" action="nav:map" label={`地图现在看${toggle}，点按换一档`}>
        {toggle}
        <PhoneIcon name="down" />
      </Choice>
    )}
  </>
)

/**
 * The one-pass task needs its data as well as the component of a loaded career. A visit already
 * done keeps its button and passes the reason as `why`; null means that there is none.
 */
const StopActions = ({ card: { onePass, visit }, covered }: { card: PhoneSnapshot['card']; covered: boolean }) => (
  <div id="ph-foot" class="phone-stop-actions" inert={covered}>
    {onePass && careerParts.OnePass && <careerParts.OnePass task={onePass} />}
    {visit && (
      <Choice class="pc-energy-go" action="bus:visit" why={visit.done ? '这一站已经留过影了' : null}>
        {visit.label}
      </Choice>
    )}
  </div>
)

/**
 * The outer element stays, hidden, when there is no message, so that it keeps its place and id;
 * its contents are made only for a message.
 */
const Notification = ({ message }: { message?: PhoneNotification | null }) => (
  <div id="ph-noti" class={`pnt ${message ? '' : 'hidden'}`}>
    {message && (
      <>
        <Avatar who={message.who} avatar={message.avatar} />
        <p>
          <b>{message.name}</b> 家人群
        </p>
        <Choice action="fam">回语音</Choice>
        <p class="pnt-text">{message.text}</p>
      </>
    )}
  </div>
)
