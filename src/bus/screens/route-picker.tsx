/*
 * Draws the bus lines as cards to choose from and reports a choice to its owner. The picker passes
 * its own properties on to every card, and each card asks routeRefusal whether a press needs an
 * explanation or may go through. Nothing is remembered here: a press only sends an action, and the
 * chosen card changes when the owner supplies new routes.
 */
import './route-picker.css'
import { formatStars } from '../../core/figures'
import type { Act } from '../../ui/kit/actions'
import type { SoundDepot } from '../depot-model'

type Route = SoundDepot['routes'][number]

interface RoutePickerProps {
  routes: readonly Route[]
  blocked: boolean
  activeRun: boolean
  actions: readonly string[]
  onAction: Act
}

/** What one sees on each line, in a box of 72 × 40: far behind, and near. */
const SKYLINES: Record<string, readonly [far: string, near: string]> = {
  101: [
    'M6 40V12h13v28zM40 40V6h14v34zM57 40V18h12v22z',
    'M0 40V28l9-7 9 7v12zM21 40V15h17v25h-6v-7h-5v7zM24 19v4h4v-4zM31 19v4h4v-4zM48 40v-8a7 7 0 1 1 3 0v8z',
  ],
  202: [
    'M0 40V26q16-12 34-2t38-4v20z',
    'M0 40v-4q36-6 72 0v4zM10 35V25H7l11-9 11 9h-3v9h-6v-6h-4v6zM53 34v-8a9 9 0 1 1 4 0v8z',
  ],
  301: [
    'M0 40V24h14v16zM58 40V24h14v16z',
    'M14 21l22-12 22 12zM17 23h5v13h-5zM28 23h5v13h-5zM39 23h5v13h-5zM50 23h5v13h-5zM11 37h50v3H11z',
  ],
  402: [
    'M0 40V22h11v-8h12v26zM44 40V24h13v-5h15v21z',
    'M52 1a8 8 0 1 0 9 11 7 7 0 0 1-9-11zM20 40V18h20v22zM24 22v4h4v-4zM32 22v4h4v-4zM24 30v4h4v-4z',
  ],
  501: ['M18 34L42 6l24 28z', 'M0 33L19 11l21 22zM0 40v-3q6-4 12 0t12 0 12 0 12 0 12 0 12 0v3zM62 6a4 4 0 1 0 .1 0z'],
  T1: ['M2 29L20 8l16 19L52 8l18 21z', 'M19 5h3v24h28V5h3v24h19v3H53v8h-3v-8H22v8h-3v-8H0v-3h19z'],
}

/** Why a card that could be pressed does nothing; the chosen one and a blocked picker have nothing to explain. */
function routeRefusal(route: Route, blocked: boolean, activeRun: boolean): string {
  // The order decides which reason is told. During a run a locked line also says that the shift
  // must end first, and its unlock condition gives way to that.
  if (blocked || route.selected) return ''
  if (activeRun) return '本班还没收车，收车后才能换线'
  if (!route.unlocked) return route.unlockText
  // Reached by an unlocked line with no active run that still can't be selected.
  return route.canSelect ? '' : '还有班次未结束，结束后才能换线'
}

function RouteCard({ route, blocked, activeRun, actions, onAction }: RoutePickerProps & { route: Route }) {
  const { id, name, selected, unlocked } = route
  // The same form is used in the list of allowed actions and is cut apart again in depotAct, so
  // the prefix must stay equal in all three places.
  const action = `route:${id}`
  // A card with a reason is not truly disabled, since a disabled button gets no clicks; it is only
  // marked so and carries the reason in data-why. Without a reason, a blocked picker, an active
  // run or an action that is not allowed disables it.
  const why = routeRefusal(route, blocked, activeRun)
  // A line without a drawing of its own borrows that of 101.
  const [far, near] = SKYLINES[id] ?? SKYLINES[101]
  return (
    <button
      type="button"
      class={`route-card ${unlocked ? '' : 'locked'}`}
      data-line={id}
      data-act={action}
      aria-pressed={selected}
      aria-disabled={!!why || undefined}
      data-why={why || undefined}
      disabled={!why && (blocked || activeRun || !actions.includes(action))}
      onClick={() => !why && !selected && onAction(action)}
    >
      <span class="route-plate">
        <b>{id}</b>
        <svg viewBox="0 0 72 40" fill="#fff" fill-rule="evenodd" aria-hidden="true">
          <path d={far} opacity=".28" />
          <path d={near} opacity=".88" />
        </svg>
      </span>
      <span class="route-text">
        <span class="route-name">
          <b>{name}</b>
          {selected ? <em>已选线路</em> : unlocked && <i>{formatStars(route.star)}</i>}
        </span>
        <span>{route.theme}</span>
        <small>{`${route.duration} · ${route.passengers}`}</small>
        <small>{`限速 · ${route.limitText} km/h`}</small>
        {!unlocked && <small class="warn">{route.unlockText}</small>}
      </span>
    </button>
  )
}

export function BusRoutePicker(picker: RoutePickerProps) {
  const next = picker.activeRun ? '收车后可以换线。' : '选好线路，需要换车点下方“换车”，再返回首页选择班次出发。'
  return (
    <section class="route-picker" aria-label="选择公交线路">
      {picker.routes.map(route => (
        <RouteCard key={route.id} {...picker} route={route} />
      ))}
      <p class="note">{`线路口碑与经营分别保留，已购车辆共用。${next}`}</p>
    </section>
  )
}
