// The shop of a service area: a taxi driver shares something with his passenger, a truck driver drinks against being tired,
// a bus driver treats his group.
import { clamp } from '../../../core/math'
import type { StoreView } from '../../../sim/highway/store'
import { companionTreatNames, fatigueLabel } from '../../kit/energy/energy-texts'
import { atlasSprite, type Sprite } from '../../kit/pictures/sprites'
import type { PhoneDrive } from './drive'

export interface StoreCard {
  kind: 'sa-store'
  title: string
  note: string
  ready: boolean
  statusLabel: string
  /** percent, null for drivers who don't get tired */
  fatigue: number | null
  fatigueTone: '' | 'tired' | 'warn' | 'ok'
  fatigueLabel: string
  fatigueRecovering: boolean
  rest?: StoreView['rest']
  canNap: boolean
  fresh: boolean
  items: StoreItem[]
  /** of a bus */
  door?: unknown
}

export interface StoreItem {
  id: string
  name: string
  image: Sprite | null
  priceLabel: string
  effect: string
  action: string | null
  why: string
}

const TIRED = 70
const WEARY = 40
const PARK_FIRST = '停到便利店门口'

export function projectStoreCard(sim: Pick<PhoneDrive, 'storeView'>): StoreCard | null {
  const view = sim.storeView()
  if (!view) return null
  const { ready, rest, fatigue = Number.NaN, tired = TIRED } = view
  const getsTired = Number.isFinite(fatigue)
  const isTired = fatigue >= tired
  const isFresh = Boolean(view.fresh)
  const why = ready ? '' : view.reason || PARK_FIRST
  return {
    kind: 'sa-store',
    title: view.title,
    note: view.note ?? '',
    ready,
    statusLabel: ready ? '已停稳，可以购买' : why,
    fatigue: getsTired ? clamp(Math.round(fatigue), 0, 100) : null,
    fatigueTone: getsTired ? (isTired ? 'tired' : fatigue >= WEARY ? 'warn' : 'ok') : '',
    fatigueLabel: fatigueLabel(rest, isTired, isFresh),
    fatigueRecovering: Boolean(rest) || (isFresh && !isTired),
    rest,
    canNap: Boolean(view.canNap),
    fresh: isFresh,
    items: view.items.map(({ id, name, priceLabel, effect = '' }) => ({
      id,
      name: shortName(id, name),
      image: atlasSprite('sa-store', id),
      priceLabel,
      effect: effect.replace(/^乘客舒适 /, '舒适'),
      action: ready ? `store:buy:${id}` : null,
      why,
    })),
  }
}

/** On a list of things to share, what they are is enough. */
const shortName = (id: string, name: string): string =>
  (name.startsWith('和乘客一起') && (companionTreatNames as Partial<Record<string, string>>)[id]) || name
