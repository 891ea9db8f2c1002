// The card below the map: what the driver is dealing with now. Its first element scrolls. The button that the moment can't
// do without is no part of that: it stands in a `ph-pinned` below. Where upright only some rows scroll, these are the
// `ph-part` of a `ph-parted`; beside the wheel all of them do.
import './phone-card.css'
import type { ComponentType, RefObject } from 'preact'
import { useEffect, useLayoutEffect, useRef, useState } from 'preact/hooks'
import { EnergyPhoneCard } from '../../energy/screens/phone-card'
import { fitAmount, routeFits } from './card-fit'
import { careerParts } from './career-parts'
import type { OfferCard } from './models/offer-card'
import type { PaidCard } from './models/order-cards'
import type { CardModel } from './models/snapshot'
import { StorePhoneCard } from './store-card'
import { Idle } from './taxi/idle-card'
import { Offer } from './taxi/offer-card'
import { Pickup, Still, Trip } from './taxi/order-cards'
import { Bill, Paid } from './taxi/payment-cards'
import { Roam } from './trip/roam-card'

export interface CardHandle {
  fitPaidAmount(): void
}

interface PhoneCardProps {
  card: CardModel
  handle?: RefObject<CardHandle | null>
}

type CardKind = CardModel['kind']
type CardOf<Kind extends CardKind> = Extract<CardModel, { kind: Kind }>

type Cards = { [Kind in CardKind]?: ComponentType<{ card: CardOf<Kind>; handle?: RefObject<CardHandle | null> }> }

/** Who draws which card. */
const CARDS: Cards = {
  offer: FittedOffer,
  idle: Idle,
  roam: Roam,
  pickup: Pickup,
  board: Still,
  ready: Still,
  trip: Trip,
  arrive: Still,
  alight: Still,
  bill: Bill,
  paid: FittedPaid,
  'energy-near': EnergyPhoneCard,
  'energy-arrive': EnergyPhoneCard,
  'sa-store': StorePhoneCard,
}

/** Those of a career that comes on demand come with it. */
export const addPhoneCards = (cards: Cards): void => void Object.assign(CARDS, cards)

export function PhoneCard({ card, handle }: PhoneCardProps) {
  const Card = CARDS[card.kind] as ComponentType<PhoneCardProps> | undefined
  return Card ? (
    <Card key={card.kind} card={card} handle={handle}>
      {card.onePass && !card.interrupted && careerParts.OnePass && <careerParts.OnePass task={card.onePass} />}
    </Card>
  ) : null
}

function FittedPaid({ card, handle }: { card: PaidCard; handle?: RefObject<CardHandle | null> }) {
  const net = useRef<HTMLParagraphElement>(null)
  const fitPaidAmount = () => fitAmount(net.current)
  useLayoutEffect(() => {
    fitPaidAmount()
    if (!handle) return
    handle.current = { fitPaidAmount }
    return () => {
      handle.current = null
    }
  })
  return <Paid card={card} net={net} />
}

/** Without enough room the map of the route becomes a button; the next offer shows its map again if it can. */
function FittedOffer({ card }: { card: OfferCard }) {
  const { pax, km, route } = card
  const key = route ? `${pax.from}>${pax.dest}:${km}` : ''
  const [folded, fold] = useState('')
  const root = useRef<HTMLDivElement>(null)
  // Once it is on the screen: to measure it at once would lay it out twice in the frame in which the order rings.
  useEffect(() => {
    if (key && folded !== key && root.current && !routeFits(root.current)) fold(key)
  })
  return <Offer card={card} folded={Boolean(key) && folded === key} root={root} />
}
