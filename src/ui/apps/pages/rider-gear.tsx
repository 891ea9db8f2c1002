/*
 * Draws the rider's shop: gear first, then a section for each kind of look, then the notice of a
 * save. Each row becomes an OfferButton through gearButton or lookButton, and offer adds the name,
 * a class and the handler for ItemCard. Both settle owned or current items before the price is
 * looked at. A pending save shuts the offer and listen buttons together.
 */
import './rider-gear.css'
import { money } from '../../../core/money'
import type { LookKind } from '../../../delivery/constants'
import { gearItem } from '../../../delivery/shop/gear'
import type { GearRow, LookRow, RiderShopModel } from '../../../delivery/shop/models'
import { Button } from '../../kit/button'
import { ItemCard } from '../../kit/garage/item-card'
import { choice, inUse, type OfferButton, forSale as priced, refusal, type Saving } from '../models/offers'
import { lookOf, type PageProps, SaveNotice, Section } from '../pieces'

/**
 * A circle of radius 2.6 as two half arcs, begun at its left edge: dot(5, 5) starts at 2.4 5. Each
 * begins with its own absolute move, so several can be joined into one path.
 */
const dot = (x: number, y: number): string => `M${x - 2.6} ${y}a2.6 2.6 0 1 0 5.2 0 2.6 2.6 0 1 0-5.2 0`

/** In a box of 24. */
const STICKERS: Record<string, string> = {
  'sticker:bolt': 'M14.5 1 4 13.8h6.3L8.8 23 20 9.6h-6.6z',
  'sticker:heart': 'M12 21.5C5 16.4 2 12.8 2 8.7a5.2 5.2 0 0 1 10-2 5.2 5.2 0 0 1 10 2c0 4.1-3 7.7-10 12.8z',
  'sticker:star': 'm12 1.5 3.2 7 7.6.9-5.6 5.2 1.5 7.5-6.7-3.8-6.7 3.8 1.5-7.5-5.6-5.2 7.6-.9z',
  'sticker:dots': dot(5, 5) + dot(19, 5) + dot(12, 12) + dot(5, 19) + dot(19, 19),
}
const NO_STICKER = 'M3 12a9 9 0 1 0 18 0 9 9 0 1 0-18 0M5.7 18.3 18.3 5.7'

/**
 * A bell has no picture and gets null. An id without an entry in STICKERS falls to the crossed
 * ring, which is stroked because its slash has no area to fill.
 */
function artOf(kind: LookKind, { id, color }: LookRow) {
  if (kind === 'bell') return null
  if (kind === 'paint') return <i class="swatch" style={{ color }} />
  return (
    <svg viewBox="0 0 24 24" width="32" height="32" style={{ color }} aria-hidden="true">
      {STICKERS[id] ? (
        <path d={STICKERS[id]} fill="currentColor" />
      ) : (
        <path d={NO_STICKER} fill="none" stroke="currentColor" stroke-width="1.8" />
      )}
    </svg>
  )
}

/**
 * gearItem must know the id and the row must carry an action; both are asserted, not checked. The
 * shared forSale gives just the reason and the disabled flag, with 1990 minor units passed as 199,
 * while the label keeps the row's own price text.
 */
function forSale({ id, price, action }: GearRow | LookRow, cash: number): OfferButton {
  const { why, disabled } = priced({ price: gearItem(id)!.priceMinor / 10 }, { cash }, action!)
  return { label: price, className: 'buy', action: action!, disabled, why }
}

/**
 * Owned is tested before idle, so gear that is both reads as owned.
 */
function gearButton(gear: GearRow, cash: number): OfferButton {
  if (gear.owned) return inUse('已拥有', '')
  return gear.idle ? refusal('用不上', gear.note) : forSale(gear, cash)
}

function lookButton(look: LookRow, cash: number): OfferButton {
  if (look.current) return inUse('使用中', '')
  return look.owned ? choice('换上', look.action!) : forSale(look, cash)
}

export function DeliveryGearShop({ snapshot, onAction }: PageProps<RiderShopModel & Saving & { cash: number }>) {
  const { gear, looks, cash, pending } = snapshot
  // Unlike whileSaving, a pending save here shuts the button but leaves its reason as it was.
  const offer = (name: string, button: OfferButton) => ({
    name,
    class: `offer ${lookOf(button)}`,
    button: { ...button, disabled: button.disabled || pending },
    onAction,
  })
  const listen = ({ name, hear }: LookRow) =>
    hear && (
      <span class="hear">
        <Button class="small" action={hear} aria-label={`试听${name}`} disabled={pending} onAction={onAction}>
          试听
        </Button>
      </span>
    )
  return (
    <div class="app-page rider-gear">
      <Section title="功能装备" aside={`存款 ${money(cash)}`}>
        <div class="app-grid">
          {gear.map(row => (
            <ItemCard key={row.id} {...offer(row.name, gearButton(row, cash))}>
              {row.note || row.effect}
            </ItemCard>
          ))}
        </div>
      </Section>
      {looks.map(({ kind, title, note, items }) => (
        <Section key={kind} title={title} aside={note}>
          <div class="app-grid">
            {items.map(row => (
              <ItemCard
                key={row.id}
                {...offer(row.name, lookButton(row, cash))}
                art={artOf(kind, row)}
                footer={listen(row)}
              >
                {row.perk}
              </ItemCard>
            ))}
          </div>
        </Section>
      ))}
      <SaveNotice saving={snapshot} retry="assist-retry" onAction={onAction} />
    </div>
  )
}
