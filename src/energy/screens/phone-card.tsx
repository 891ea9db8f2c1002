// Refuelling on the phone: the stations nearby, and the one at hand.
import './phone-card.css'
import type { ComponentChildren } from 'preact'
import { EnergyKindIcon } from '../../ui/kit/energy/energy-icon'
import { Phrase } from '../../ui/kit/phrase'
import { AtlasImage } from '../../ui/kit/pictures/atlas-image'
import { Choice } from '../../ui/phone/choice'
import { Meter } from './meter'
import type { ArriveCard, NearCard, StationRow } from './models/phone'

/**
 * Both cards take the same slot for children, so a caller can append to either without knowing
 * which one is drawn.
 */
interface CardProps<Card> {
  card: Card
  /** what else scrolls with it */
  children?: ComponentChildren
}

/**
 * `kind` decides the layout: `energy-near` lists stations, and the other branch relies on the type
 * being narrowed to ArriveCard.
 */
export const EnergyPhoneCard = ({ card, children }: CardProps<NearCard | ArriveCard>) =>
  card.kind === 'energy-near' ? <Nearby card={card}>{children}</Nearby> : <AtStation card={card}>{children}</AtStation>

/**
 * The header has one control: while the card has a cancelAction, cancelling takes the place of the
 * close button. An empty list shows emptyText, but the notices and the children don't depend on
 * it.
 */
function Nearby({ card, children }: CardProps<NearCard>) {
  const { energyKind, tone, levelLabel, items, cancelAction, pausedNotice } = card
  return (
    <section class="ph-block ph-parted en-card en-near">
      <header>
        <b>附近补能</b>
        {cancelAction ? (
          <Choice action={cancelAction}>{card.cancelLabel}</Choice>
        ) : (
          <Choice class="en-close" action={card.closeAction} label="关闭附近补能">
            ×
          </Choice>
        )}
      </header>
      <div class="en-near-content ph-part">
        <p class={`en-level tone-${tone}`}>
          <EnergyKindIcon kind={energyKind} />
          <Phrase>{levelLabel}</Phrase>
        </p>
        {pausedNotice && <p class="en-note">{pausedNotice}</p>}
        {items.map(station => (
          <Station key={station.id} station={station} />
        ))}
        {!items.length && <p class="en-note">{card.emptyText}</p>}
        {card.estimateNote && (
          <p class="en-note">
            <Phrase>{card.estimateNote}</Phrase>
          </p>
        )}
        {children}
      </div>
    </section>
  )
}

/**
 * `compatible` splits the row. A station that fits shows reach and price, with the dot between
 * them only when both are there; one that doesn't gets the class `off` and its reason instead. The
 * navigation button depends on navAction alone, so the model decides who may be driven to.
 */
function Station({ station }: { station: StationRow }) {
  const { name, typeLabel, routeLabel, distanceLabel, compatible, navAction, reachLabel, reachable, priceLabel } =
    station
  return (
    <div class={`en-station ${compatible ? '' : 'off'}`}>
      <b>{name}</b>
      <p>
        {typeLabel && <small class="en-kind">{typeLabel}</small>}
        {routeLabel && <small class="en-route">{routeLabel}</small>}
        <small>
          <Phrase>{distanceLabel}</Phrase>
        </small>
        {compatible ? (
          <small>
            {reachLabel && <span class={reachable ? '' : 'warn'}>{reachLabel}</span>}
            {reachLabel && priceLabel && ' · '}
            {priceLabel && <span class="en-price">{priceLabel}</span>}
          </small>
        ) : (
          <small>{station.reason}</small>
        )}
      </p>
      {navAction && <Choice action={navAction}>{station.navLabel || '导航'}</Choice>}
      {compatible && station.navigated && <span class="en-going">前往中</span>}
    </div>
  )
}

/**
 * `ready` and `preview` together decide what is drawn. Ready without a preview means full: the
 * status, the next-step note and the pinned button are left out. When not ready, all three stay,
 * and statusLabel serves both as the warning line and as the button's reason.
 */
function AtStation({ card, children }: CardProps<ArriveCard>) {
  const { energyKind, percent, preview, vehicleIcon, ready, statusLabel, cancelAction } = card
  // Who has just filled up drives on: there is nothing left to choose.
  const isFull = ready && !preview
  // The fragment keeps the pinned button beside the section rather than inside it. A missing
  // preview drops the second column, leaves the meter without a target and puts emptyLabel where
  // the estimate would stand.
  return (
    <>
      <section class="ph-block en-card">
        <header>
          <b>{card.name}</b>
        </header>
        {!isFull && (
          <p class={ready ? 'ready' : 'warn'}>
            <Phrase>{statusLabel}</Phrase>
          </p>
        )}
        <div class="en-type">
          <EnergyKindIcon kind={energyKind} />
          <span>{card.typeLabel}</span>
          {cancelAction && <Choice action={cancelAction}>取消导航</Choice>}
        </div>
        <p class="en-vehicle">
          {vehicleIcon && <AtlasImage sprite={vehicleIcon} width={40} height={27} />}
          <Phrase>{card.vehicleLabel}</Phrase>
        </p>
        <div class="en-compare">
          <p>
            <small>当前{energyKind === 'ev' ? '电量' : '油量'}</small>
            <b>{percent}%</b>
            <small>
              <Phrase>{card.rangeLabel}</Phrase>
            </small>
          </p>
          {preview && (
            <p class="after">
              <small>{preview.title}后</small>
              <b>{preview.percent}%</b>
              <small>
                <Phrase>{preview.rangeLabel}</Phrase>
              </small>
            </p>
          )}
        </div>
        <Meter percent={percent} target={preview?.percent} />
        {preview ? (
          <p class="en-note">
            <Phrase>{`预计 ${preview.priceLabel} · 游戏${preview.timeLabel}`}</Phrase>
          </p>
        ) : (
          <p class="en-note en-full">{card.emptyLabel}</p>
        )}
        {!isFull && <p class="en-note en-next">下一步选择补能方案</p>}
        {children}
      </section>
      {!isFull && (
        <div class="ph-pinned">
          <Choice class="phone-primary-action" action={card.action} why={ready ? null : statusLabel}>
            {card.label}
          </Choice>
        </div>
      )}
    </>
  )
}
