/*
 * Shows a roadside shop on the phone: its state, the driver's fatigue where that is known, and the
 * goods to buy. `StorePhoneCard` takes everything from its card, texts and prices included, and
 * gives each item to a `StorePhoneItem`. The only state kept here is whether an item's picture
 * failed to load. Buying and napping just name an action, and the result arrives with the next
 * card.
 */
import './store-card.css'
import { useState } from 'preact/hooks'
import { Phrase } from '../kit/phrase'
import { AtlasImage } from '../kit/pictures/atlas-image'
import { RingGauge, type RingTone } from '../kit/ring-gauge'
import { Choice } from './choice'
import type { StoreCard, StoreItem } from './models/store-card'

/**
 * Turns a level of fatigue into a tone of the gauge: `tired` becomes `bad`. A level that is not
 * listed gives undefined.
 */
export const FATIGUE_TONES: Record<string, RingTone> = { ok: 'ok', warn: 'warn', tired: 'bad' }

export function StorePhoneCard({ card }: { card: StoreCard }) {
  const { title, note, ready, items, fatigue, fatigueTone, rest } = card
  // Rest takes away only the `tired` class. The ring still goes by `fatigueTone`, so a tired
  // driver at rest keeps the `bad` tone. The gauge is left out for a `fatigue` of null, but not
  // for 0.
  const isTired = fatigueTone === 'tired' && !rest
  return (
    <div class="en-card sa-store-card ph-block">
      <p class="sa-title">{title}</p>
      {note && <p class="sa-note en-note">{note}</p>}
      {items.length > 0 && (
        <p class={`sa-status ${ready ? 'ready' : 'warn'}`}>
          <Phrase>{card.statusLabel}</Phrase>
        </p>
      )}
      {fatigue !== null && (
        <div class={`sa-fatigue ${isTired ? 'tired' : ''} ${card.fatigueRecovering ? 'recovering' : ''}`}>
          <span data-level={fatigueTone}>
            <RingGauge value={fatigue} label="疲劳" tone={FATIGUE_TONES[fatigueTone]} />
          </span>
          <b>{card.fatigueLabel}</b>
          {card.canNap && (
            <p>
              停车休息中
              <Choice action="freight:nap">小睡一会</Choice>
            </p>
          )}
        </div>
      )}
      {items.length > 0 ? (
        <ul aria-label="便利店商品">
          {items.map(item => (
            <StorePhoneItem key={item.id} item={item} />
          ))}
        </ul>
      ) : (
        <p class="sa-status en-note">{card.door ? '本班已请过团客' : '本单已购买完成'}</p>
      )}
    </div>
  )
}

function StorePhoneItem({ item }: { item: StoreItem }) {
  // One flag for each row, held by the item's id as key. Once a picture has failed it stays away
  // until the row is mounted anew, and the text and the button remain usable without it.
  const [failed, setFailed] = useState(false)
  const { image, name, priceLabel, effect, action, why } = item
  return (
    <li>
      {image && !failed && <AtlasImage sprite={image} width={40} height={40} onError={() => setFailed(true)} />}
      <p>
        <b>{name}</b>
        <span>{priceLabel}</span>
        {effect && (
          <small>
            <Phrase>{effect}</Phrase>
          </small>
        )}
      </p>
      <Choice action={action} why={why} label={`购买${name}，${priceLabel}`}>
        购买
      </Choice>
    </li>
  )
}
