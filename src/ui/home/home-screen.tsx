// The home of the career in use: who the player is today, what he has, and where he can go, over the living street.
import { buildProfile } from '../../core/build-profile'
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

type Home = 'taxi' | 'bus' | 'freight' | 'delivery'

export const TITLE = 'Velmora'

const BRANDS: Record<Home, { title: string; edition: string; kind: string }> = {
  taxi: { title: TITLE, edition: 'Tessaline', kind: '第一人称 · 网约车司机模拟' },
  bus: { title: TITLE, edition: 'Quilmet', kind: '第一人称 · 公交司机模拟' },
  freight: { title: TITLE, edition: 'Culvane', kind: '第一人称 · 城际货运司机模拟' },
  delivery: { title: 'Oribel', edition: 'Dorrim', kind: '第一人称 · 外卖骑手模拟' },
}

export const homeOf = ({ busHome, freightHome, deliveryHome }: GarageModel): Home =>
  busHome ? 'bus' : freightHome ? 'freight' : deliveryHome ? 'delivery' : 'taxi'

const DAYS: Record<Home, (days: number) => string> = {
  taxi: days => `出车 ${days} 天`,
  freight: days => `出车 ${days} 天`,
  bus: days => `运营 ${days} 班`,
  delivery: days => `配送 ${days} 班`,
}

function Brand({ snapshot, onAction }: Props) {
  const { busStart, days, land, navigation, rotationIcon, weekday } = snapshot
  const home = homeOf(snapshot)
  const { title, edition, kind } = BRANDS[home]
  return (
    <header class="home-brand">
      <p>{`${DAYS[home](days)} · ${weekday}`}</p>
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
  const { cityKing, daily, delivery, deliveryHome, land, launch, launchOrigin, navigation, shift } = snapshot
  const screen = useRef<HTMLDivElement>(null)
  const left = useRef<HTMLDivElement>(null)
  const right = useRef<HTMLDivElement>(null)
  const king = useRef<HTMLDivElement>(null)
  const layout = useHomeLayout({ screen, left, right, king }, land)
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
