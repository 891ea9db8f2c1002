/*
 * Draws the freight board from one snapshot and sends every press back as an action name through
 * onAction, so no game state is changed here. FreightBoard decides what appears: a notice about
 * saving, and below it the sections, which pick their own fields from that same snapshot. They
 * show the run or shift that is still open, the city with truck and reputation, the offers, and
 * the rules with the last receipt. While pending is set, the buttons that would start something
 * else are disabled, and retrying is the way on.
 */
import './board.css'
import type { Act } from '../../ui/kit/actions'
import { Button } from '../../ui/kit/button'
import { RoadsSwitch } from '../../ui/kit/garage/roads-switch'
import { CurrentVehicleBar } from '../../ui/kit/garage/vehicle-bar'
import { PendingNotice } from '../../ui/kit/pending-notice'
import { ProgressBar } from '../../ui/kit/progress-bar'
import { createSheetMount } from '../../ui/kit/sheet'
import type { SoundBoard } from '../board'
import { Fold, FreightSheet, SHEET_RULES } from './parts'
import type { BoardSnapshot } from './snapshots'
import { FreightKingWaybill, FreightWaybill } from './waybill'

/**
 * The sections are drawn only once snapshot.ok is true, so by default they may count on the fields
 * of a sound board. FreightBoard asks for the plain BoardSnapshot instead, because it must also
 * draw a board that is not sound.
 */
interface BoardProps<Board = SoundBoard & BoardSnapshot> {
  snapshot: Board
  onAction: Act
}

/**
 * Has no full stop because it serves twice: UnderWay adds one, while Offers hands the bare text to
 * the waybills as their reason.
 */
const OTHER_SHIFT = '还有其他职业的班次未结束，请先返回继续或结算该班'
/**
 * Keyed by the roads that are in use now, not by those that the switch leads to.
 */
const ROADS_NOTE = {
  legacy: '旧版路线是过渡期的临时退路，之后会下线。口碑、成长和王者联运两边共用，切回七城地图随时可以。',
  map: '不习惯七城地图，可以先切回旧版路线，旧版之后会下线。',
}

/**
 * Pending means that a change is not confirmed yet, busy that its write is running. With pending
 * alone the retry button can be pressed; with both it is disabled and says that saving goes on. An
 * error without pending leaves nothing to retry, so help with the save is offered instead. The
 * notice stands outside the check of ok, so it shows even when no section can be drawn.
 */
export function FreightBoard({ snapshot, onAction }: BoardProps<BoardSnapshot>) {
  const { cityName, district, pending, busy, error } = snapshot
  return (
    <FreightSheet
      title="城际货运"
      sub={`${cityName} · ${district || '货运中心'}`}
      pending={pending}
      onAction={onAction}
    >
      <div class="freight-board">
        {(error || pending) && (
          <PendingNotice
            title={snapshot.transactionLabel || '货运状态'}
            message={error || '正在确认保存…'}
            retryLabel={pending ? (busy ? '正在保存…' : '重试保存') : ''}
            retryDisabled={busy}
            onRetry={() => onAction('retry')}
          >
            {!pending && (
              <Button action="save-help" onAction={onAction}>
                存档帮助
              </Button>
            )}
          </PendingNotice>
        )}
        {snapshot.ok && (
          <>
            <UnderWay snapshot={snapshot} onAction={onAction} />
            <Setup snapshot={snapshot} onAction={onAction} />
            <Offers snapshot={snapshot} onAction={onAction} />
            <Foot snapshot={snapshot} onAction={onAction} />
          </>
        )}
      </div>
    </FreightSheet>
  )
}

/**
 * A shift of another job goes before a freight run, and with neither of them the block is left
 * out.
 */
function UnderWay({ snapshot: { activeOther, activeRun, pending }, onAction }: BoardProps) {
  if (activeOther) return <p class="block warning">{`${OTHER_SHIFT}。`}</p>
  if (!activeRun) return null
  const { cargo, health, king } = activeRun
  return (
    <section class="block under-way">
      <b>{`${cargo} · 完整度 ${health}%`}</b>
      <p class="quiet-line">
        {king
          ? `王者联运 ${king.index}/${king.total} · 本段前往${king.destination}，进度已保留。`
          : '货单进度已保留，继续同一趟运输。'}
      </p>
      <Button class="primary" action="continue" disabled={pending} onAction={onAction}>
        继续运输
      </Button>
    </section>
  )
}

/**
 * The roads can be switched only between shifts: a pending save, a freight run or a shift of
 * another job disables the switch, and a snapshot without roads hides it.
 */
function Setup({ snapshot, onAction }: BoardProps) {
  const { cityName, forecast, vehicles, growth, roads, pending } = snapshot
  // Relies on one vehicle being selected; without one, reading the name below would throw.
  const truck = vehicles.find(({ selected }) => selected)!
  // Takes the first locked truck, so the order of the list decides which one is named as the next
  // to buy.
  const locked = vehicles.find(one => one.locked)
  return (
    <div class="setup">
      <p class="apart city">
        <b>{`当前在 ${cityName}`}</b>
        <span class={`quiet-line ${forecast.kind}`}>{forecast.label}</span>
      </p>
      <CurrentVehicleBar name={truck.name} spec={`载重 ${truck.capacity} kg`} disabled={pending} onAction={onAction} />
      <section class="block reputation">
        <p class="apart">
          <b>
            <small>我的承运名片</small>
            {growth.title}
          </b>
          <b>
            <small>口碑</small>
            {growth.points}
          </b>
        </p>
        <ProgressBar value={growth.progress} label="称号成长" />
        <p class="apart small-print">
          <span>
            {growth.next
              ? `距「${growth.next.name}」还差 ${growth.remaining} 口碑`
              : '金牌称号已达成，继续积累交付徽章'}
          </span>
          <span>送达 +1～3 口碑</span>
        </p>
        <p class="small-print">{`${locked ? `口碑 ${locked.unlockPoints} 可买${locked.name} · ` : ''}${growth.unlockHint}`}</p>
      </section>
      {roads && (
        <RoadsSwitch
          label="货运路线"
          legacyLabel="旧版路线"
          actionPrefix="roads:"
          legacy={roads.legacy}
          note={ROADS_NOTE[roads.legacy ? 'legacy' : 'map']}
          disabled={pending || snapshot.activeOther || !!snapshot.activeRun}
          onAction={onAction}
        />
      )}
    </div>
  )
}

/**
 * Two passes over one list put the king offers first, while both groups keep the order that the
 * snapshot gave them.
 */
function Offers({ snapshot: { offers, pending, activeRun, activeOther }, onAction }: BoardProps) {
  // A pending save gives no reason here, as the notice above already speaks of it. That is why
  // disabled has to test pending as well: with pending and an active run, why is empty and the
  // waybills are still disabled.
  const why = pending ? '' : activeRun ? '本趟运输还没结束，先继续当前货单' : activeOther ? OTHER_SHIFT : ''
  const state = { disabled: pending || !!why, why, onAction }
  return (
    <>
      <h3 class="apart heading">
        可接货单
        <span class="quiet-line">{`${offers.length} 单可选`}</span>
      </h3>
      {!offers.length && (
        <div class="block" role="status">
          <b>暂无可接货单</b>
          <p class="quiet-line">当前城市与车型没有可接货单。可点上方“换车”查看其他已拥有的货车，或先返回主屏。</p>
        </div>
      )}
      <div class="waybills">
        {offers.map(offer => offer.king && <FreightKingWaybill key={offer.id} offer={offer} {...state} />)}
        {offers.map(offer => !offer.king && <FreightWaybill key={offer.id} offer={offer} {...state} />)}
      </div>
    </>
  )
}

/**
 * The note on estimates is chosen once for the whole board. A single offer with energy brings the
 * text in which fuel is paid at the pump; with none, or with no offers at all, the text says that
 * fuel is already deducted.
 */
const Foot = ({ snapshot: { growth, tipGuide, offers, lastReceipt, pending }, onAction }: BoardProps) => (
  <>
    <section class="block folds">
      <Fold title="交付目标与徽章" aside={`${growth.badges.length} / ${growth.goals.length} 已达成`}>
        <p>{growth.kingHint}</p>
        <ul class="goals">
          {growth.goals.map(({ id, name, note, value, target, done }) => (
            <li key={id} class={done ? 'done' : ''}>
              <b>{done ? `✓ ${name}` : name}</b>
              <span>{`${value} / ${target}`}</span>
              <small>{note}</small>
            </li>
          ))}
        </ul>
        <p>目标长期累计，无需连续出车；完成后自动获得徽章。</p>
      </Fold>
    </section>
    <section class="block folds">
      <Fold title="运输与结算规则">
        <p>
          {tipGuide}
          <br />
          {offers.some(({ energy }) => energy)
            ? '普通货单的预计基本到手已扣平台抽成和过路费，不含奖励、罚款、修车及油费；王者单已计入交付奖。油费在加油时付款。'
            : '预计基本到手已扣平台抽成、路线油费和过路费，不含奖励、罚款及修车；实际油费含提货、倒车和绕路。'}
          急件迟到仅失去准时奖，运费不变。
        </p>
      </Fold>
    </section>
    {lastReceipt && (
      <Button action="receipt" disabled={pending} onAction={onAction}>
        查看上一单收据
      </Button>
    )}
  </>
)

export const mountFreightBoard = createSheetMount(FreightBoard, SHEET_RULES)
