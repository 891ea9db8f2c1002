// The company between two runs: the lines, the bus, and how business stands.
import '../../ui/kit/card.css'
import './depot.css'
import { formatMoney, formatStars } from '../../core/figures'
import type { DepotEnergy } from '../../energy/screens/lines'
import { BusForecast } from '../../ui/home/dock'
import { Button } from '../../ui/kit/button'
import { Card } from '../../ui/kit/card'
import { CurrentVehicleBar } from '../../ui/kit/garage/vehicle-bar'
import { PendingNotice } from '../../ui/kit/pending-notice'
import { ProgressBar } from '../../ui/kit/progress-bar'
import { ReceiptRow } from '../../ui/kit/receipt/receipt'
import type { DepotModel, SoundDepot } from '../depot-model'
import { kindNameOf, projectBusForecast } from '../forecast'
import {
  type BusEnvelope,
  BusMenuSheet,
  type BusSheetProps,
  createBusMount,
  may,
  RouteBadge,
  type SheetModel,
  STAR_NAMES,
} from './menu-sheet'
import { BusRoutePicker } from './route-picker'

/**
 * The model as it comes from the save. It may be unsound, so ok must be checked before the fields
 * of SoundDepot are read.
 */
export type DepotState = DepotModel & BusEnvelope & { energyWarning?: string }
export type DepotSheet = DepotState & SheetModel
/**
 * What the parts below Operations need. BusDepot gets to it by testing model.ok, which narrows the
 * type.
 */
type Sound = DepotSheet & SoundDepot
type Bus = SoundDepot['vehicles'][number] & { energy?: DepotEnergy | null }

/**
 * The level is added only if the tank asks for it: an electric bus for 40 at 63 percent reads "载客
 * 40 人 · 电量 63%", and without showLevel just "载客 40 人".
 */
function busSpec({ capacity, energy }: Bus): string {
  const level = energy?.showLevel ? ` · ${energy.kind === 'ev' ? '电量' : '油量'} ${energy.percent}%` : ''
  return `载客 ${capacity} 人${level}`
}

/**
 * A null nextStarGoodRuns means that there is no further star, and the bar is then drawn full as 1
 * of 1. STAR_NAMES counts from zero while star counts from one, so STAR_NAMES[star] names the next
 * star: at star 1 it is 二星. For the same reason the current benefit is the one where i + 1 equals
 * star.
 */
function Rating({ star, goodRuns, nextStarGoodRuns: needed, goodRunScore, starBenefits }: Sound) {
  return (
    <Card caption="线路星级 " aside="口碑按线路累计，换车保留" figure={formatStars(star)}>
      <ProgressBar value={needed === null ? 1 : goodRuns} max={needed ?? 1} label="好评班" />
      <p>
        {needed === null ? `已到三星 · 好评班 ${goodRuns}` : `好评班 ${goodRuns} / ${needed} → ${STAR_NAMES[star]}`}
      </p>
      <p class="note">{`完整跑完、不漏站、服务分 ${goodRunScore} 以上算 1 个好评班`}</p>
      <ol class="star-benefits">
        {starBenefits.map((benefit, i) => (
          <li key={STAR_NAMES[i]} aria-current={i + 1 === star}>
            <b>{STAR_NAMES[i]}</b>
            {benefit}
          </li>
        ))}
      </ol>
    </Card>
  )
}

/**
 * Stands in for Tours on lines that have passes. Amounts go to formatMoney in minor units as they
 * are, unlike the calls of money in the garage, which first divide by 10. Bookings for the next
 * cycle are shown apart and are not added to the active members.
 */
const Passes = (depot: Sound) => (
  <Card caption={`本期月卡 · 第 ${depot.cycleId} 期`} aside={`存款 ${formatMoney(depot.cashMinor)}`}>
    <div class="figures">
      <p>
        <b>{depot.activeMembers}</b>
        <span>本期有效月卡</span>
      </p>
      <p>
        <b>{depot.pendingNew}</b>
        <span>下期预约</span>
      </p>
      <p>
        <b>{depot.slotsLeft}</b>
        {` / ${depot.totalSlots}`}
        <span>可新开班次</span>
      </p>
    </div>
    <ReceiptRow label="本期月卡收入" tone="pos">
      {formatMoney(depot.earnedMinor)}
      <small class="note">{` / 上限 ${formatMoney(depot.budgetMinor)}`}</small>
    </ReceiptRow>
    <p class="note">月卡按本期实际服务计入收入；预约在下期生效。退出游戏不会产生收入，未完成的服务不能补领。</p>
  </Card>
)

/**
 * The aside is false while nothing has been collected, so no line about zero souvenirs appears. T1
 * has its own caption and text, and the other lines without passes share the second pair.
 */
const Tours = ({ routeId, souvenirs }: Sound) => (
  <Card
    caption={routeId === 'T1' ? '预约旅行团' : '风景接驳'}
    aside={souvenirs.length > 0 && `已收集 ${souvenirs.length} 份旅途纪念`}
    line="观景站停稳后可留影，收藏在完整收班后保存到本线路。"
  >
    {routeId === 'T1'
      ? '古镇接齐团客，经高速、山体隧道和跨江大桥送往海城。'
      : '沿途游客单次乘车，到正确站点送达后结算。'}
  </Card>
)

/**
 * Drawn only for a sound model that is not blocked. With a run going on, continuing it is the
 * primary button and going back is a plain one; without a run, going back is primary, because the
 * kind of run is chosen on the home screen. Stop indexes count from zero, so nextStopIndex 4 is
 * shown as stop 5.
 */
function Operations({ model, onAction }: BusSheetProps<Sound>) {
  const { activeRun: run, lastReceipt, selectedVehicleId, energyWarning } = model
  // Holds back continuing and the choice of a line while a save is under way or unconfirmed, or
  // while a taxi shift is open. The other buttons go by may alone, so the player can still leave.
  const locked = model.busy || model.pending || model.activeTaxi
  // Relies on one vehicle being marked as selected. With none, reading the name of bus below would
  // throw.
  const bus = model.vehicles.find(({ selected }) => selected)!
  return (
    <>
      {run && (
        <Card
          caption="已有正在运营的班次"
          aside={kindNameOf(run)}
          line="继续同一班车，保留已经处理的乘客、停靠和线路进度。"
          class="running"
        >
          <b>{`${run.vehicleName} · 下一站第 ${run.nextStopIndex + 1} 站 · 车内 ${run.onboardCount} 人`}</b>
          <Button class="primary" action="continue" disabled={locked || !may(model, 'continue')} onAction={onAction}>
            继续本班
          </Button>
        </Card>
      )}
      <h3>选择线路</h3>
      <BusRoutePicker {...model} blocked={locked} activeRun={!!run} onAction={onAction} />
      <CurrentVehicleBar name={bus.name} spec={busSpec(bus)} disabled={!may(model, 'garage')} onAction={onAction} />
      {energyWarning && <p class="warn">{energyWarning}</p>}
      <Button class={run ? '' : 'primary way-home'} action="back" disabled={!may(model, 'back')} onAction={onAction}>
        {run ? '返回公交首页' : '返回首页选班次'}
      </Button>
      <details open>
        <summary>线路预报与经营</summary>
        <div class="business">
          <RouteBadge {...model} />
          {model.forecasts.map(forecast => (
            <BusForecast key={forecast.kind} model={projectBusForecast(forecast, selectedVehicleId)} />
          ))}
          <Rating {...model} />
          {model.passes ? <Passes {...model} /> : <Tours {...model} />}
          {lastReceipt && (
            <Card caption="上一班提醒">
              <p>{lastReceipt.review}</p>
              <Button action="receipt" disabled={!may(model, 'receipt')} onAction={onAction}>
                查看上一班收车单
              </Button>
            </Card>
          )}
        </div>
      </details>
    </>
  )
}

/**
 * Tells the state of the save from the top down: first the warning, then a pending save, and the
 * business itself only if the model is sound and not blocked. The warning takes error before
 * reason, and a fixed sentence if blocked comes with neither. A pending save that is busy says to
 * wait; one that is not busy can be retried.
 */
function BusDepot(props: BusSheetProps<DepotSheet>) {
  const { model, onAction } = props
  // These also exist on a model that is not ok, so they can be read before the type is narrowed.
  const { error, reason, blocked, pending, busy } = model
  return (
    <BusMenuSheet {...props} app="bus-depot" title={model.routeName} sub="线路运营">
      {!model.ok && <p class="note">开稳、停好，让更多乘客愿意常坐这班车。</p>}
      {(error || reason || blocked) && (
        <p class="warn" role="alert">
          {error || reason || '当前还不能开启新的公交班次。'}
        </p>
      )}
      {pending && (
        <PendingNotice
          title={model.transactionLabel || '确认本次公交进度'}
          message={busy ? '正在确认保存，请稍候…' : '保存尚未确认，请先重试保存。'}
          retryLabel={busy ? '正在保存…' : '重试保存'}
          retryDisabled={!may(model, 'retry')}
          onRetry={() => onAction('retry')}
        />
      )}
      {model.ok && model.activeTaxi && (
        <p class="warn">还有一班网约车尚未收车。请返回车库，继续或结算该班后再开公交。</p>
      )}
      {blocked && may(model, 'save-help') && (
        <Button action="save-help" onAction={onAction}>
          查看存档帮助
        </Button>
      )}
      {model.ok && !blocked && <Operations model={model} onAction={onAction} />}
    </BusMenuSheet>
  )
}

/**
 * The second argument turns on preserveState of the mount, which is off by default.
 */
export const mountBusDepot = createBusMount(BusDepot, true)
