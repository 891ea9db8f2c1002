// The business of the career: what it is, and the buttons with which a shift begins, goes on or ends.
import '../kit/card.css'
import './dock.css'
import { useEffect } from 'preact/hooks'
import type { Act } from '../kit/actions'
import { Button, SaveHelpButton } from '../kit/button'
import { PendingNotice } from '../kit/pending-notice'
import { StaticArt } from '../kit/static-art'
import { BRANDS, homeOf } from './models/brands'
import type { BusForecastModel, GarageModel, RunningShift } from './models/garage-model'

interface Props {
  snapshot: GarageModel
  onAction: Act
}

function TaxiRoads({ snapshot, onAction }: Props) {
  // The assertion holds because BusinessDock draws this only when taxiRoads is there. legacy tells
  // which map is in use, and the action names the other one: on the old streets the button sends
  // "taxi-roads:map".
  const { legacy, locked } = snapshot.taxiRoads!
  return (
    <p>
      {legacy ? '旧版将下线 · ' : '不习惯？'}
      <button
        type="button"
        class="home-roads"
        data-act={legacy ? 'taxi-roads:map' : 'taxi-roads:legacy'}
        disabled={snapshot.navigation.pending || locked}
        onClick={event => onAction(legacy ? 'taxi-roads:map' : 'taxi-roads:legacy', event)}
      >
        {legacy ? '切回七城地图' : '切回旧版街道'}
      </button>
    </p>
  )
}

/**
 * The compact form keeps title, weather, scenario and peak demand, and leaves out the vehicle
 * advice and the challenges. BusinessDock uses it so that several forecasts fit above the buttons.
 */
export function BusForecast({ model, compact }: { model: BusForecastModel; compact?: boolean }) {
  return (
    <div class="bus-forecast" data-plan-id={model.planId}>
      <b>
        {model.title}
        <small>{model.weatherText}</small>
      </b>
      <p>{`${model.scenarioText} · 最高在车需求 ${model.peakRangeText}`}</p>
      {!compact && (
        <>
          <p>{model.vehicleAdvice}</p>
          <p>{`技术挑战：${model.challenges.join(' · ')}`}</p>
        </>
      )}
    </div>
  )
}

function resumeText({ bus, clock, day, delivery, freight, trip }: RunningShift): string {
  // A trip is named by its starting place and shows no clock, so it returns before the common
  // ending is added. Without any of the flags the shift counts as a taxi day: day 3 at 08:30 reads
  // "继续第 3 天 · 08:30".
  if (trip) return `继续旅程 · 从${trip}出发`
  const work = delivery ? '继续外卖配送' : freight ? '继续本趟货运' : bus ? '继续公交本班' : `继续第 ${day} 天`
  return `${work} · ${clock}`
}

function endText({ bus, delivery, freight, trip }: RunningShift): string {
  // Delivery is tested before trip, the same order in which finish in career-switch.ts picks the
  // settlement. Keep the two in step, or the button could announce a different ending.
  if (delivery) return '收工结算'
  if (trip) return '结束旅程结算'
  return freight ? '中止本趟货运' : bus ? '公交提前收车' : '直接收车结算'
}

function ShiftButtons({ snapshot, onAction }: Props) {
  // The notice for the map choice has two faces. Without an error it only says that saving goes
  // on; with one it shows the error, a retry label and the help button. Retrying is blocked while
  // busy, and each shift button is disabled by its own flag or by a pending navigation.
  const { navigation, shiftButtons, taxiRoads } = snapshot
  return (
    <>
      {taxiRoads?.pending && (
        <PendingNotice
          plain
          message={taxiRoads.error || '正在保存养家地图选择…'}
          retryLabel={taxiRoads.error && '重试保存地图选择'}
          retryAct="taxi-roads-retry"
          retryDisabled={taxiRoads.busy}
          onRetry={event => onAction('taxi-roads-retry', event)}
        >
          {taxiRoads.error && <SaveHelpButton onAction={onAction} />}
        </PendingNotice>
      )}
      <div class="shift-buttons">
        {shiftButtons.map(({ action, label, clock, style, icon, disabled, busy }) => (
          <Button
            key={action}
            class={`primary shift-button ${style}`}
            action={action}
            disabled={disabled || navigation.pending}
            busy={busy}
            onAction={onAction}
          >
            <StaticArt markup={icon} />
            <span>
              <b>{label}</b>
              {clock && <small>{clock}</small>}
            </span>
          </Button>
        ))}
      </div>
    </>
  )
}

function CareerPrimaryActions({ snapshot, onAction }: Props) {
  const { navigation, shift } = snapshot
  // A shift that waits replaces the start buttons entirely, so a second one cannot be begun from
  // here; it can only be resumed or ended.
  if (!shift) return <ShiftButtons snapshot={snapshot} onAction={onAction} />
  return (
    <div class="running-shift">
      {navigation.activeLabel && <p>{navigation.activeLabel}</p>}
      <Button class="primary" action="resume" disabled={navigation.pending} onAction={onAction}>
        {resumeText(shift)}
      </Button>
      <Button class="red" action="end-saved" disabled={navigation.pending} onAction={onAction}>
        {endText(shift)}
      </Button>
    </div>
  )
}

/** A change that is being written, or can be tried again. */
function Pending({ snapshot, onAction }: Props) {
  // The two saves are independent, so both notices can stand here at once. A bus start that is
  // tried again may still carry its old error while busy: the label then says that it is saving,
  // and the retry is disabled.
  const { busStart, navigationSave } = snapshot
  const startError = busStart?.error
  // Under the forecasts it lies beyond the edge of a small screen.
  useEffect(() => {
    // The button is found by its data-act, so that name must stay the same as retryAct below.
    // "nearest" leaves the page still when the button is already in view, and the optional call
    // covers the case that it is not drawn.
    if (startError) document.querySelector('[data-act="bus-start-retry"]')?.scrollIntoView({ block: 'nearest' })
  }, [startError])
  // The effect above depends on the error text alone: a new text scrolls again, while other
  // renders leave the player's scroll position as it is.
  return (
    <>
      {navigationSave && (
        <PendingNotice
          plain
          message={navigationSave.error || `${navigationSave.label}…`}
          retryLabel={navigationSave.error && '重试保存职业选择'}
          retryAct="career-save-retry"
          retryDisabled={navigationSave.busy}
          onRetry={event => onAction('career-save-retry', event)}
        >
          {navigationSave.error && <SaveHelpButton onAction={onAction} />}
        </PendingNotice>
      )}
      {busStart && (
        <PendingNotice
          plain
          messageClass={busStart.error ? 'error' : ''}
          message={busStart.error || '正在保存出班信息…'}
          retryLabel={busStart.error && (busStart.busy ? '正在保存…' : '重试保存并出班')}
          retryAct="bus-start-retry"
          retryDisabled={busStart.busy}
          onRetry={event => onAction('bus-start-retry', event)}
        />
      )}
    </>
  )
}

/**
 * Puts the dock together from top to bottom: the brand, the state of the career, forecasts,
 * warnings, the shift buttons and last the saves in progress. Forecasts are for choosing a shift
 * and so disappear once one exists.
 */
export function BusinessDock({ snapshot, onAction }: Props) {
  const { energyWarning, forecasts, freight, freightHome, shift, taxiCity, taxiRoads } = snapshot
  // Title, role and motto follow the home in use. When there is a choice of taxi roads, it takes
  // the place of the motto.
  const { business, role, motto } = BRANDS[homeOf(snapshot)]
  // Without a next stage there is no distance to tell, so the freight line speaks of the delivery
  // badges instead.
  const next = freight?.growth.next
  return (
    <section class="card home-dock">
      <header>
        <h2>
          {business}
          <span>{role}</span>
        </h2>
        {taxiRoads ? <TaxiRoads snapshot={snapshot} onAction={onAction} /> : motto && <p>{motto}</p>}
      </header>
      {freightHome && freight && (
        <p>
          {`${freight.vehicle} · ${next ? `距「${next.name}」还差 ${freight.growth.remaining} 口碑` : '继续挑战交付徽章'}`}
        </p>
      )}
      {!shift && forecasts.map(forecast => <BusForecast key={forecast.planId} model={forecast} compact />)}
      {energyWarning && (
        <p class="warn" role="status">
          {energyWarning}
        </p>
      )}
      {taxiCity && <p>{`车停在${taxiCity} · 这一班从${taxiCity}出车`}</p>}
      <CareerPrimaryActions snapshot={snapshot} onAction={onAction} />
      <Pending snapshot={snapshot} onAction={onAction} />
    </section>
  )
}
