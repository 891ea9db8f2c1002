// The paper slip at the end of a road trip.
import './receipt-sheet.css'
import { formatYuan } from '../../core/figures'
import { Button } from '../../ui/kit/button'
import { ShareButton } from '../../ui/kit/receipt/share-button'
import { createSheetMount } from '../../ui/kit/sheet'
import { SHEET_RULES, TripFrame, type TripSheetProps } from './frame'
import type { CostRow, ReceiptModel } from './models'

type Props = TripSheetProps<ReceiptModel>

/**
 * The sign comes from the flag and not from the number, whose own sign is dropped. An amount of
 * -500 with income set is printed with a plus.
 */
const signed = (minor: number, income?: boolean): string => `${income ? '+' : '−'}${formatYuan(Math.abs(minor))}`

/**
 * Zero is tested first, so a waived fee of 0 reads ¥0 and isn't struck through. Other waived fees
 * are crossed out with their amount still legible.
 */
const Rows = ({ rows, waived }: { rows: readonly CostRow[]; waived?: boolean }) => (
  <>
    {rows.map(({ label, minor, income }) => (
      <p key={label} class={`slip-row ${income ? 'income' : ''}`}>
        <span>{label}</span>
        {!minor ? <b>¥0</b> : waived ? <s>{signed(minor)}</s> : <b>{signed(minor, income)}</b>}
      </p>
    ))}
  </>
)

/**
 * The route is drawn in the order of the receipt, with an arrow before each city but the first.
 * The line of roads disappears when the list is empty.
 */
function Way({ headline, cities, roads, km, minutes, maxKmh }: ReceiptModel) {
  const figures = [
    ['里程', km.toFixed(1), 'km'],
    ['用时', minutes, '分钟'],
    ['最高车速', maxKmh, 'km/h'],
  ]
  return (
    <section class="slip-way" aria-label="这一趟">
      <h3>{headline}</h3>
      <p class="slip-cities">
        {cities.map((city, i) => (
          <span key={city}>
            {i > 0 && ' → '}
            <b>{city}</b>
          </span>
        ))}
      </p>
      {roads.length > 0 && <p class="trip-note">{roads.join(' · ')}</p>}
      <div class="slip-figures">
        {figures.map(([label, value, unit]) => (
          <p key={label}>
            <small>{label}</small>
            <b>{value}</b> {unit}
          </p>
        ))}
      </div>
    </section>
  )
}

/**
 * A negative spentMinor means the trip brought in more than it cost: -300 changes the caption and
 * is signed with a plus, 300 gets a minus, and 0 has no sign. The late toll is a note and not a
 * row, as the toll row is said to contain it already.
 */
const Costs = ({ start, free, road, lateToll, spentMinor }: ReceiptModel) => (
  <section class="slip-costs" aria-label="花费">
    <h4>出发费</h4>
    <Rows rows={start} waived={free} />
    {free && <p class="trip-note">第一趟不收钱，出发费没有扣。</p>}
    <h4>路上</h4>
    <Rows rows={road} />
    {lateToll > 0 && <p class="trip-note">结束时还在高速上，已走路段的过路费 {formatYuan(lateToll)} 已算进过路费。</p>}
    <p class="slip-row slip-total">
      <span>{spentMinor < 0 ? '这趟反而进账' : '这趟一共花了'}</span>
      <b>{spentMinor ? signed(spentMinor, spentMinor < 0) : '¥0'}</b>
    </p>
  </section>
)

/**
 * Each line stands alone: no new cities, no new roads or null totals simply leave theirs out.
 */
const Footprint = ({ newCities, newRoads, totals }: ReceiptModel) => (
  <section class="slip-footprint" aria-label="足迹">
    {newCities.length > 0 && <p class="slip-stamp">新去过：{newCities.join('、')}</p>}
    {newRoads.length > 0 && <p>新开过：{newRoads.join('、')}</p>}
    {totals && (
      <p class="trip-note">
        一共走了 {totals.trips} 趟、{totals.km} km，七城去过 {totals.cities} 座。
      </p>
    )}
  </section>
)

/**
 * With a renewal present, its button is the primary one and setting out again steps back. If the
 * renewal is refused, the block stays with its reason and a disabled button. Pending disables the
 * renewal and both ways onward, and receiptModel has cleared canShare by then.
 */
function Onward({ model: { renew, pending, canShare, shareBusy }, onAction }: Props) {
  return (
    <div class={`trip-onward ${renew ? 'renewable' : ''}`}>
      {renew && (
        <>
          <div class="trip-renewal">
            <b>这张票到点了</b>
            <p class="trip-note">从停下的地方附近接着开，天气车流照旧。</p>
            {renew.why && <p class="trip-warning">{renew.why}</p>}
          </div>
          <Button class="primary trip-renew" action="renew" disabled={pending || !renew.ok} onAction={onAction}>
            续一张票 · {formatYuan(renew.payMinor)}
          </Button>
        </>
      )}
      {canShare && <ShareButton label="分享这一趟" busy={shareBusy} onAction={onAction} />}
      <Button class={renew ? '' : 'primary'} action="again" disabled={pending} onAction={onAction}>
        再出发
      </Button>
      <Button action="back" disabled={pending} onAction={onAction}>
        回首页
      </Button>
    </div>
  )
}

/**
 * The frame gets the whole props, and the model is spread over the three parts of the slip, so
 * each part picks the fields it prints.
 */
function TripReceipt(props: Props) {
  const { model } = props
  const notice = { title: '旅程结算', message: model.pendingMessage, retry: '重试同一笔结算' }
  return (
    <TripFrame {...props} title="路书小票" sub={model.clock} notice={notice} foot={<Onward {...props} />}>
      <div class="trip-slip">
        <Way {...model} />
        <Costs {...model} />
        <Footprint {...model} />
      </div>
    </TripFrame>
  )
}

export const mountTripReceipt = createSheetMount<Props, 'model'>(TripReceipt, SHEET_RULES)
