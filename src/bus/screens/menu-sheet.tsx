// What the depot and the receipt have in common.
import './menu-sheet.css'
import type { ComponentChildren, ComponentType } from 'preact'
import { formatStars } from '../../core/figures'
import { type Envelope, passes } from '../../ui/career-sheets'
import { hic } from '../../ui/icons/draw'
import type { Act } from '../../ui/kit/actions'
import type { PointY } from '../../ui/kit/gestures/drag-scroll'
import { AppSheetFrame } from '../../ui/kit/modals/app-sheet'
import { createSheetMount } from '../../ui/kit/sheet'

/** The state of the save, as both sheets and the garage show it. */
export interface BusEnvelope extends Envelope {
  /** the company's record can't be trusted */
  blocked: boolean
  transactionKind: string
}

/**
 * The names of what the player may do at present. A button whose action is not listed is disabled
 * or left out by way of may.
 */
export interface SheetModel extends BusEnvelope {
  actions: readonly string[]
}

export interface BusSheetProps<Model> {
  model: Model
  /** it is there already, and does not slide up again */
  refresh?: boolean
  pointY?: PointY
  onAction: Act
}

/**
 * In order from the first star, so star n is found at index n - 1.
 */
export const STAR_NAMES = ['一星', '二星', '三星']

/**
 * Both conditions are needed: passes judges by the envelope, the list by what the model offers. An
 * action that is listed can still be held back by the state of the save.
 */
export const may = (model: SheetModel, action: string): boolean =>
  passes(model, action) && model.actions.includes(action)

interface MenuSheetProps extends BusSheetProps<SheetModel> {
  app: 'bus-depot' | 'bus-receipt'
  title: string
  sub?: string
  children: ComponentChildren
}

/**
 * The frame around both sheets. The children travel in the rest props together with app, title and
 * the others, so they need no mention here. The app name also serves as a class of the panel, and
 * it decides the label of the way back and whether the sheet is a dialog. Closing by the frame
 * sends the same 'back' as the button.
 */
export function BusMenuSheet({ model, onAction, ...sheet }: MenuSheetProps) {
  const isDepot = sheet.app === 'bus-depot'
  return (
    <AppSheetFrame
      {...sheet}
      bus
      icon={hic('bus-app')}
      panelClass={`bus-sheet ${sheet.app}`}
      disabled={!may(model, 'back')}
      closeAction="back"
      barAction="back-bar"
      backLabel={isDepot ? '回到公交首页' : '回车库'}
      dialog={isDepot}
      dialogLabel="选择公交线路与车辆"
      initialFocus='[aria-pressed="true"]'
      returnFocus='[data-act="business:bus"]'
      onClose={() => onAction('back')}
    />
  )
}

interface RouteBadgeProps {
  routeId: string
  routeName: string
  star: number
  /** only the line's number */
  compact?: boolean
}

/**
 * With compact only the visible text is shortened to the line's id. The aria-label keeps the full
 * name and the stars, and role img has them read as one.
 */
export const RouteBadge = ({ routeId, routeName, star, compact }: RouteBadgeProps) => (
  <p class="route-badge" data-line={routeId} role="img" aria-label={`${routeName}，线路 ${star} 星`}>
    <svg viewBox="0 0 20 20" width="18" height="18" aria-hidden="true">
      <path d="M10 1l7.5 2.6v6c0 4.4-3 7.6-7.5 9.4-4.5-1.8-7.5-5-7.5-9.4v-6z" fill="var(--line-color)" />
      <path d="M10 5l1.4 3 3.2.4-2.4 2.2.7 3.2-2.9-1.6-2.9 1.6.7-3.2-2.4-2.2 3.2-.4z" fill="#fff" />
    </svg>
    {`${compact ? routeId : routeName} · `}
    <b>{formatStars(star)}</b>
  </p>
)

/**
 * The mount lets actions through by passes alone, while the sheets use may for their buttons. The
 * scroll selectors cover the bodies of both sheets, as the one mount serves either.
 */
export const createBusMount = <Model extends SheetModel>(sheet: ComponentType<BusSheetProps<Model>>, keeps = false) =>
  createSheetMount<BusSheetProps<Model>, 'model'>(sheet, {
    snapshotProp: 'model',
    scrollSelectors: ['.hs-body', '.summary-report', '.summary-actions'],
    // A body already in the host means that the sheet was drawn before, so this drawing is a
    // refresh and does not slide in.
    componentProps: host => ({ refresh: !!host.querySelector('.hs-body') }),
    allowAction: passes,
    preserveState: keeps,
  })
