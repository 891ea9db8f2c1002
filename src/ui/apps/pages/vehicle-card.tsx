/*
 * Draws the garage: notices, one card per vehicle, charms with a way to the shop if the snapshot
 * has charms, and the state of a save. Everything shown comes from the snapshot, and every press
 * goes up through the one onAction. The only thing kept between drawings is the set of pictures
 * that failed to load; it is handed down to each card, and the pictures add to it.
 */
import './vehicle-card.css'
import { useState } from 'preact/hooks'
import { ICON } from '../../icons/lines'
import { VEHICLE_ART } from '../../icons/vehicle-art'
import type { Act } from '../../kit/actions'
import { Button } from '../../kit/button'
import { EnergyVehicleLine } from '../../kit/energy/energy-line'
import { ItemCard } from '../../kit/garage/item-card'
import { VehicleAssist } from '../../kit/garage/vehicle-assist'
import { AtlasImage } from '../../kit/pictures/atlas-image'
import { ProgressBar } from '../../kit/progress-bar'
import { StaticArt } from '../../kit/static-art'
import type { Fleet, VehicleCardModel } from '../models/fleets'
import type { Saving } from '../models/offers'
import { Charms, keptWhileOpen, lookOf, type PageProps, SaveNotice, Section } from '../pieces'

interface CardProps {
  vehicle: VehicleCardModel
  /** pictures that did not come */
  failed: Set<string>
  onAction: Act
}

/**
 * Gives both the pips and the spoken maximum: level 3 lights the pips 1, 2 and 3 and is read out
 * as "3 / 5".
 */
const LEVELS = [1, 2, 3, 4, 5]
/**
 * Held at module level because a drawing makes the cards anew. A refresh gets the same set back;
 * opening the page again starts an empty one, so each picture is tried once more.
 */
const failedPictures = keptWhileOpen(() => new Set<string>())

function Picture({ vehicle: { image, name }, failed }: Omit<CardProps, 'onAction'>) {
  const [isLost, setLost] = useState(!!image && failed.has(image.sprite.src))
  if (!image) return null
  // A lost picture without a fallback goes on to the AtlasImage below, as there is nothing to put
  // in its place.
  if (isLost && image.fallback) {
    return (
      <span class="stand-in">
        <StaticArt markup={VEHICLE_ART[image.fallback]} />
      </span>
    )
  }
  // Both steps are needed: the set tells later drawings, but changing it redraws nothing; the
  // state swaps this picture now.
  const giveUp = () => {
    failed.add(image.sprite.src)
    setLost(true)
  }
  return <AtlasImage sprite={image.sprite} label={image.fallback && name} onError={giveUp} />
}

/** In the same places on every card, so that the eye can run down them. */
const Figures = ({ speed, handling }: VehicleCardModel) => (
  <div class="vehicle-figures">
    <span>
      城里极速
      <span>
        <b>{speed}</b> km/h
      </span>
    </span>
    {handling.map(({ id, label, level }) => (
      <span key={id} role="img" aria-label={`${label} ${level} / ${LEVELS.length}`}>
        {label}
        <span class="levels">
          {LEVELS.map(pip => (
            <i key={pip} class={pip <= level ? 'on' : ''} />
          ))}
        </span>
      </span>
    ))}
  </div>
)

/**
 * Each block depends on its own part of the model. Speed is compared with null, so a 0 would still
 * bring the figures. Notes are keyed by their text, so the notes of one vehicle must differ.
 */
function Body({ vehicle, onAction }: Omit<CardProps, 'failed'>) {
  const { name, lines, speed, energy, fill, unlock, notes } = vehicle
  return (
    <>
      {speed !== null && <Figures {...vehicle} />}
      {energy && <EnergyVehicleLine energy={energy} />}
      {lines.length > 0 && <p class="vehicle-lines">{lines.join(' · ')}</p>}
      {fill && (
        <Button
          class="bus-energy-fill buy"
          action={fill.action}
          disabled={fill.disabled}
          why={fill.why}
          busy={fill.busy}
          onAction={onAction}
        >
          {fill.label}
        </Button>
      )}
      {fill?.note && <p>{fill.note}</p>}
      {unlock && (
        <div class="vehicle-unlock">
          <p>
            {unlock.label}
            <b>{`${unlock.value} / ${unlock.target}`}</b>
          </p>
          <ProgressBar value={unlock.value} max={unlock.target} label={`${name} 解锁进度：${unlock.label}`} />
          <p>{unlock.note}</p>
        </div>
      )}
      {notes.map(note => (
        <p key={note}>{note}</p>
      ))}
    </>
  )
}

/**
 * Locked goes before the look of the button: lookOf is asked only for a vehicle that is not
 * locked. In the mark it is the other way round, where owned wins over locked.
 */
function VehicleCard({ vehicle, failed, onAction }: CardProps) {
  const { career, name, tag, owned, locked, assists, button } = vehicle
  const stage = (
    <>
      <Picture vehicle={vehicle} failed={failed} />
      {(owned || locked) && <span class="vehicle-mark">{owned ? '✓ 已拥有' : <StaticArt markup={ICON.lock} />}</span>}
    </>
  )
  return (
    <ItemCard
      class={`offer vehicle-card vehicle-${career} ${locked ? 'locked' : lookOf(button)}`}
      art={stage}
      product={tag}
      footer={<VehicleAssist rows={assists} onAction={onAction} />}
      {...{ name, button, onAction }}
    >
      <Body vehicle={vehicle} onAction={onAction} />
    </ItemCard>
  )
}

export function GarageVehicleCards({ snapshot, refresh, onAction }: PageProps<Fleet & Saving & { cash: string }>) {
  const { heading, cash, cars, charms, notice, energyWarning, fixedNote, pending } = snapshot
  const failed = failedPictures(refresh)
  return (
    <div class="app-page">
      {[notice, energyWarning].filter(Boolean).map(text => (
        <p key={text} class="app-notice" role="status">
          {text}
        </p>
      ))}
      <Section title={heading} aside={`存款 ${cash}`}>
        {fixedNote && <p class="app-help">{fixedNote}</p>}
        <div class="app-grid">
          {cars.map(vehicle => (
            <VehicleCard key={vehicle.id} {...{ vehicle, failed, onAction }} />
          ))}
        </div>
      </Section>
      {charms && <Charms charms={charms} onAction={onAction} />}
      {charms && (
        <Button action="shop" disabled={pending} onAction={onAction}>
          逛逛：喇叭、氛围灯，还有更多
        </Button>
      )}
      <SaveNotice saving={snapshot} retry="assist-retry" onAction={onAction} />
    </div>
  )
}
