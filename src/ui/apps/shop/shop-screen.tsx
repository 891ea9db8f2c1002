/*
 * Draws the shop from a single snapshot: cash in the header, then cars, charms and styles as
 * cards, and a notice while a purchase is being saved. It keeps no state of its own; presses leave
 * as action ids through onAction, and the result shows with the next snapshot.
 */
import './shop-screen.css'
import { medalTx } from '../../../cabin/medal'
import { ICON } from '../../icons/lines'
import type { Act } from '../../kit/actions'
import { Button } from '../../kit/button'
import { ItemCard } from '../../kit/garage/item-card'
import { AppIcon } from '../../kit/pictures/app-icon'
import { AtlasImage } from '../../kit/pictures/atlas-image'
import { vehicleSprite } from '../../kit/pictures/sprites'
import { createSheetMount } from '../../kit/sheet'
import { StaticArt } from '../../kit/static-art'
import type { ShopSnapshot } from '../models/shop'
import { Charms, lookOf, SaveNotice, Section } from '../pieces'

interface Props {
  snapshot: ShopSnapshot
  onAction: Act
}

/**
 * Each id among the cars must have a sprite: the exclamation mark only quiets the type check.
 */
const Cars = ({ snapshot, onAction }: Props) => (
  <Section title="汽车">
    {snapshot.busy && <p class="app-notice">正在跑单：买的、换的车这单结账后换上（车费按接单时的车算）。</p>}
    <div class="app-grid">
      {snapshot.cars.map(({ id, name, product, desc, button }) => (
        <ItemCard
          key={id}
          class={`offer shop-car ${lookOf(button)}`}
          art={<AtlasImage sprite={vehicleSprite(id)!} width={72} height={48} />}
          {...{ name, product, button, onAction }}
        >
          {desc}
        </ItemCard>
      ))}
    </div>
  </Section>
)

/**
 * The outer id is renamed to kind because the items have ids of their own. Kind "glow" shows a
 * swatch in the item's colour, any other the note of a horn. A button with a medal gets drawn
 * content that includes its label.
 */
const Styles = ({ snapshot, onAction }: Props) => (
  <Section title="排面">
    {snapshot.styles.map(({ id: kind, label, items }) => (
      <div key={kind} class="app-grid">
        <h4>{label}</h4>
        {items.map(({ id, name, desc, color, button }) => (
          <ItemCard
            key={id}
            class={`offer ${lookOf(button)}`}
            art={kind === 'glow' ? <i class="swatch lit" style={{ color }} /> : <i class="shop-horn">♪</i>}
            buttonContent={button.medal ? <StaticArt markup={medalTx(button.medal, button.label)} /> : undefined}
            {...{ name, button, onAction }}
          >
            {desc}
          </ItemCard>
        ))}
      </div>
    ))}
  </Section>
)

/**
 * Both close buttons are disabled while a save is pending. That includes a failed one, which stays
 * pending until it is settled, so the way on is the retry in the notice at the end.
 */
function ShopScreen({ snapshot, onAction }: Props) {
  const { cash, charms, closeLabel, hasShift, saving } = snapshot
  return (
    <div class="shop app-page">
      <header>
        <AppIcon app="shop" icon={ICON.bag} />
        <h2>
          逛逛<small>车主好物 · 包邮到车</small>
        </h2>
        <p class="shop-cash">
          存款 <b>{cash}</b>
          {hasShift && <small>今天挣的钱收车后才到账</small>}
        </p>
        <Button class="small" action="close" disabled={saving.pending} onAction={onAction}>
          关闭
        </Button>
      </header>
      <Cars snapshot={snapshot} onAction={onAction} />
      <Charms charms={charms} onAction={onAction} />
      <Styles snapshot={snapshot} onAction={onAction} />
      <Button class="primary" action="close" disabled={saving.pending} onAction={onAction}>
        {closeLabel}
      </Button>
      <SaveNotice saving={saving} retry="asset-retry" onAction={onAction} />
    </div>
  )
}

export const mountShop = createSheetMount(ShopScreen)
