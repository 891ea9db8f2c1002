import type { GarageModel } from './garage-model'

/** The save transaction that is open. */
export interface OpenChange {
  scope: string
  kind: string
  label: string
  busy: boolean
  error: string
  /** a bus shift begun from the home screen */
  homeStart: boolean
}

/** While one of these is saved, the home screen offers nothing but to try again. */
const RETRIES: Record<string, string> = {
  navigation: 'career-save-retry',
  titles: 'title-guide-retry',
  assist: 'assist-retry',
  'taxi-roads': 'taxi-roads-retry',
}

const WARNING = ['career-warning-close', 'career-warning-resume', 'career-warning-end']

function shiftActions({ shift, busHome, freightHome, deliveryHome }: Shown, riderInstalled: boolean): string[] {
  if (shift) return ['resume', 'end-saved']
  if (deliveryHome) return riderInstalled ? ['business:delivery'] : []
  if (freightHome) return ['business:freight']
  return busHome ? ['bus-start:peak', 'bus-start:offpeak'] : ['day', 'night', 'daily']
}

type Shown = Omit<GarageModel, 'actions'>

/** What may be pressed now. Everything else stays in sight and does nothing. */
export function homeActions(model: Shown, change: OpenChange | null, riderInstalled: boolean): string[] {
  const { apps, busStart, challenge, cityKing, foundProgress, navigation, provisional, readWarning } = model
  const retry = change && RETRIES[change.scope === 'taxi' ? `taxi-${change.kind}` : change.scope]
  if (retry) return [retry, 'save-help']
  if (navigation.warning) return WARNING
  const king = cityKing ? ['cityking'] : []
  if (busStart) return ['bus-start-retry', ...king]
  return [
    ...['app:ledger', 'home', 'rotate'],
    ...apps.map(({ action }) => action),
    ...navigation.alternatives.map(({ action }) => action),
    ...shiftActions(model, riderInstalled),
    ...(readWarning || provisional || foundProgress ? ['save-help'] : []),
    ...(model.taxiRoads && !model.taxiRoads.locked ? ['taxi-roads:map', 'taxi-roads:legacy'] : []),
    ...(model.shareCash ? ['share-cash'] : []),
    ...(challenge?.action ? [challenge.action] : []),
    ...(model.sheet?.actions ?? []),
    ...king,
  ]
}
