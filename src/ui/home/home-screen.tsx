// The home of the career in use: who the player is today, what he has, and where he can go, over the living street.

import { buildProfile } from '../../core/build-profile'
import { BRANDS, homeOf } from './models/brands'
import './home-screen.css'
import { useRef } from 'preact/hooks'
import type { Act } from '../kit/actions'
import { StaticArt } from '../kit/static-art'
import { AppPanel } from './app-panel'
import { Challenge, DailyChallenge, DeliveryHomeStatus, FamilyWidget, Wallet } from './cards'
import { CityKingEntry } from './city-king'
import { BusinessDock } from './dock'
import { useHomeLayout } from './layout'
import type { GarageModel } from './models/garage-model'
import { SaveNotices } from './notices'
import { CareerShiftWarning } from './shift-warning'

interface Props {
  snapshot: GarageModel
  onAction: Act
}

function Brand({ snapshot, onAction }: Props) {
  // Turning the screen is held back while a navigation is pending or a bus start is being saved.
  // busStart is an object or nothing, hence the double negation for disabled.
  const { busStart, days, land, navigation, rotationIcon, weekday } = snapshot
  // The edition in the build profile goes before that of the brand. Only null or undefined falls
  // back, so an empty string there would leave the span empty. worked is a function of the brand
  // that turns the number of days into its phrase.
  const { title, edition, kind, worked } = BRANDS[homeOf(snapshot)]
  return (
    <header class="home-brand on-street">
      <p>{`${worked(days)} · ${weekday}`}</p>
      <h1>
        {title}
        <span>{buildProfile.edition ?? edition}</span>
      </h1>
      <p>{kind}</p>
      <button
        type="button"
        class="home-rotate"
        data-act="rotate"
        aria-label={land ? '切换到竖屏' : '切换到横屏'}
        disabled={navigation.pending || !!busStart}
        onClick={event => onAction('rotate', event)}
      >
        <StaticArt markup={rotationIcon} />
      </button>
    </header>
  )
}

export function GarageScreen({ snapshot, onAction }: Props) {
  // launch only adds a class, and launchOrigin sets the point from which a transform of the whole
  // screen starts. The two belong together: without the origin an animation would not grow from
  // the place that was pressed.
  const { cityKing, daily, delivery, deliveryHome, land, launch, launchOrigin, navigation, shift } = snapshot
  const screen = useRef<HTMLDivElement>(null)
  const left = useRef<HTMLDivElement>(null)
  const right = useRef<HTMLDivElement>(null)
  // The element behind this ref is drawn even when there is no leaderboard entry, so the layout
  // hook has a place to look at in both cases.
  const king = useRef<HTMLDivElement>(null)
  // The hook takes the elements and the orientation, and answers with a class for each column and
  // whether the leaderboard has room for a card.
  const layout = useHomeLayout({ screen, left, right, king }, land)
  // Built once and placed once: in the left column in landscape, in the right one above the dock
  // in portrait. The bill of the last run is held back while a shift exists, and outside the
  // delivery home the value is false and draws nothing.
  const rider = deliveryHome && <DeliveryHomeStatus model={delivery} showReceipt={!shift} />
  return (
    <div
      ref={screen}
      class={`home ${homeOf(snapshot)}-home ${launch ? 'launch' : ''}`}
      style={{ transformOrigin: launchOrigin }}
    >
      <div ref={left} class={`home-left ${layout.left} ${cityKing ? 'with-king' : ''}`}>
        <Brand snapshot={snapshot} onAction={onAction} />
        <SaveNotices snapshot={snapshot} onAction={onAction} />
        <Challenge snapshot={snapshot} onAction={onAction} />
        <div class="home-widgets">
          <Wallet snapshot={snapshot} onAction={onAction} />
          <FamilyWidget snapshot={snapshot} onAction={onAction} />
        </div>
        {land && rider}
        {daily && <DailyChallenge daily={daily} goIcon={snapshot.goIcon} onAction={onAction} />}
        <div ref={king} class="home-king">
          {cityKing && <CityKingEntry model={cityKing} card={layout.kingCard} onAction={onAction} />}
        </div>
      </div>
      <div ref={right} class={`home-right ${layout.right}`}>
        {!land && rider}
        <BusinessDock snapshot={snapshot} onAction={onAction} />
        <AppPanel apps={snapshot.apps} navigation={navigation} onAction={onAction} />
      </div>
      {navigation.warning && <CareerShiftWarning model={navigation.warning} onAction={onAction} />}
    </div>
  )
}
