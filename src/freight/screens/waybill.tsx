/*
 * Draws the offers of the board as waybills, one form for plain orders and one for king orders.
 * Both take the chosen route through routeOf(), so choosing another road changes fees, deadline
 * and estimate together. The estimate comes from takeHome(), and the king form adds its delivery
 * bonus on top. Presses leave as route and start actions that carry the offer's id. When an offer
 * has energy data, fuel is left out of the sums and described in words instead.
 */
import './waybill.css'
import type { ComponentChildren } from 'preact'
import { fmtG, formatYuan } from '../../core/figures'
import type { Act } from '../../ui/kit/actions'
import { Button } from '../../ui/kit/button'
import { Phrase } from '../../ui/kit/phrase'
import { ReceiptRow } from '../../ui/kit/receipt/receipt'
import { percent, type Waybill, type WaybillRoute } from '../board'
import { RELATION } from '../offers'
import { Fold, KingIcon, signed, Way } from './parts'

/**
 * Everything but the offer is handed on to the buttons by spreading, so names here must match the
 * props of Button.
 */
export interface WaybillProps {
  offer: Waybill
  disabled: boolean
  /** why it can't be taken, when a press may ask */
  why: string
  onAction: Act
}

/**
 * The amount carries its sign: positive for income, negative for what is taken off.
 */
type Fee = readonly [label: string, minor: number]

/** The marks on a crate: keep dry, fragile, and haste. */
const MARKS = {
  boxes: 'M3 7l9-4 9 4-9 4zM2.5 8.6l8.7 3.9V22l-8.7-4zM21.5 8.6l-8.7 3.9V22l8.7-4z',
  fragile: 'M6 2h6l-1.5 3.5L13 7l-1 2.5L15 7l-2-2 1-3h4v6a6 6 0 0 1-5 5.9V20h4v2H7v-2h4v-6.1A6 6 0 0 1 6 8z',
  urgent: 'M14 1L4 14h6l-1 9 11-14h-7z',
}

/**
 * An unknown routeId falls back to the first route, so an offer must have at least one.
 */
const routeOf = ({ routes, routeId }: Waybill): WaybillRoute => routes.find(({ id }) => id === routeId) ?? routes[0]

/** Fuel that is paid at the pump is in no estimate. */
const fuelOf = (offer: Waybill): Fee[] => (offer.energy ? [] : [['预计油费', -routeOf(offer).energyMinor]])

/**
 * What is left of the fixed fare after the costs known in advance. A quote of 3000 with commission
 * 300, toll 200 and fuel 400 leaves 2100; with fuel paid at the pump it is 2500. Rewards, tips,
 * fines and repairs are not in it.
 */
function takeHome(offer: Waybill): number {
  const { quoteMinor, commissionMinor, tollMinor, energyMinor } = routeOf(offer)
  return quoteMinor - commissionMinor - tollMinor - (offer.energy ? 0 : energyMinor)
}

/**
 * Labels are the keys, so the rows of one list need different labels.
 */
const Fees = ({ fees }: { fees: readonly Fee[] }) => (
  <>
    {fees.map(([label, minor]) => (
      <ReceiptRow key={label} label={label} value={signed(minor)} />
    ))}
  </>
)

/**
 * Draws nothing for an offer without energy data, whose fuel is already an amount in the fee list.
 */
const Fuel = ({ offer: { energy }, suffix = '' }: { offer: Waybill; suffix?: string }) =>
  energy && (
    <p class="fuel">
      <Phrase>{energy.text + suffix}</Phrase>
      {energy.warn && <em>{energy.warn}</em>}
    </p>
  )

interface SlipProps extends WaybillProps {
  caption: string
  minor: number
  label: string
  children?: ComponentChildren
}

/**
 * The estimate with the button that takes the order. The remaining props, such as disabled and
 * why, go to the button first; class and action follow the spread, so they can't be overridden.
 */
const Slip = ({ offer, caption, minor, label, children, ...button }: SlipProps) => (
  <div class="slip">
    <p>
      <small>{caption}</small>
      <strong>{signed(minor)}</strong>
      <small>{`固定运费 ${formatYuan(routeOf(offer).quoteMinor)}`}</small>
      {children}
    </p>
    <Button
      {...button}
      class="primary"
      action={`start:${offer.id}`}
      aria-label={`${label}：${offer.cargoName}，${offer.originName}到${offer.destinationName}`}
    >
      {`${label} →`}
    </Button>
  </div>
)

/**
 * The steady level is tested before the known one, since a steady shipper passes both tests. Below
 * them the word depends on the offer and no longer on the past runs.
 */
function relationWord({ relationship, exclusive }: Waybill): string {
  if (relationship >= RELATION.steady) return '稳定合作'
  if (relationship >= RELATION.known) return '熟悉司机 · 优先单'
  return exclusive ? '口碑委托' : '普通委托'
}

/**
 * Only urgent cargo has a countdown. It depends on the chosen road, so it may change with the
 * route.
 */
function handling(offer: Waybill): string {
  if (offer.cargo !== 'urgent') return `${offer.cargo === 'fragile' ? '轻转慢弯' : '普通运输'} · 无倒计时`
  // The deadline is in seconds: 125 reads as 2分5秒, while 120 leaves the seconds out and reads as
  // 2分.
  const { deadline } = routeOf(offer)
  return `${offer.serviceName} · 装货后 ${Math.floor(deadline / 60)}分${deadline % 60 ? `${deadline % 60}秒` : ''} 内到货`
}

/**
 * The price from base fare to costs, in the order of calculation that the player can follow.
 */
function feesOf(offer: Waybill): Fee[] {
  const { priceBreakdown: price, commissionMinor, tollMinor } = routeOf(offer)
  // Labels are built for every adjustment, even those that don't apply; the filter below removes
  // the ones worth zero. A negative batch amount is a discount and changes its label.
  const adjustments: Fee[] = [
    [price.batchMinor < 0 ? '轻货减价' : '整批加价', price.batchMinor],
    [`${offer.cargo === 'fragile' ? '易碎' : '急件'}加价 ${percent(price.premiumRate)}%`, price.premiumMinor],
    [`专属加价 ${percent(price.exclusiveRate)}%`, price.exclusiveMinor],
    ['合作加价', price.cooperationMinor],
  ]
  return [
    ['基础运费', price.baseMinor],
    ...adjustments.filter(([, minor]) => minor),
    [`平台抽成 ${offer.commissionPercent}%`, -commissionMinor],
    ...fuelOf(offer),
    ['过路费', -tollMinor],
  ]
}

/**
 * The form for plain orders. A route button stays pressed while its id equals the offer's routeId,
 * and pressing another sends its id behind the offer's.
 */
export function FreightWaybill(props: WaybillProps) {
  // Taking the offer out leaves the props that each route button shares.
  const { offer, ...button } = props
  return (
    <article class={`waybill ${offer.cargo} ${offer.exclusive ? 'exclusive' : ''}`}>
      <header>
        <b>
          <svg viewBox="0 0 24 24" aria-hidden="true">
            <path d={MARKS[offer.cargo]} />
          </svg>
          {(offer.exclusive ? '专属 · ' : '') + offer.label}
        </b>
        <small>{`${offer.shipperName} · ${relationWord(offer)}`}</small>
      </header>
      <Way from={offer.originName} to={offer.destinationName} />
      <p class="apart">
        <b>{offer.cargoName}</b>
        <span class="quiet-line">{`${offer.weight} kg · ${offer.destinationDistrict}`}</span>
      </p>
      <p class="apart quiet-line">
        <span>{offer.batchName}</span>
        <span class="handling">{handling(offer)}</span>
      </p>
      <fieldset aria-label="本单运输道路">
        {offer.routes.map(({ id, name, minutes, tollMinor, energyMinor }) => (
          <Button {...button} key={id} action={`route:${offer.id}:${id}`} aria-pressed={id === offer.routeId}>
            <b>{id === offer.routeId ? `${name} ✓` : name}</b>
            <small>{`约 ${minutes} 分`}</small>
            <Phrase>
              {tollMinor ? `过路费 ${formatYuan(tollMinor)}` : '免过路费'}
              {!offer.energy && ` · 油费约 ${formatYuan(energyMinor)}`}
            </Phrase>
          </Button>
        ))}
      </fieldset>
      <Fuel offer={offer} suffix=" · 油费加油时付" />
      <Slip {...props} caption="预计基本到手" minor={takeHome(offer)} label="接这单" />
      <Fold title="费用明细与运输说明">
        <Fees fees={feesOf(offer)} />
        <p>{`${offer.rewards} · 合作 ${offer.relationship} 单`}</p>
        <p>
          {offer.batchNote}
          <br />
          {offer.note}
        </p>
        <p>
          {offer.energy
            ? '奖励按抽成后运费计算。预计基本到手不含奖励、罚款、修车费和油费；油费在加油时付款，计入本趟实际油费。'
            : '奖励按抽成后运费计算。预计基本到手不含奖励、罚款和修车费，实际油费含提货、倒车和绕路。'}
        </p>
      </Fold>
    </article>
  )
}

/**
 * The form for king orders. There is no choice of road here; the legs of the route are listed
 * instead.
 */
export function FreightKingWaybill(props: WaybillProps) {
  const { offer } = props
  const { cityChain, energy } = offer
  // The caller must pass an offer that has king terms; a plain one would throw here.
  const { completionRate, growthMultiplier, trial } = offer.king!
  // The stops below compare their index with legs.length: three legs join four cities, so index 3
  // is the place of unloading and those between are passed through.
  const { quoteMinor, commissionMinor, priceBreakdown, tollMinor, minutes, km, legs = [] } = routeOf(offer)
  // The bonus is a share of the fare after commission. A quote of 3000 less 300 at a rate of 0.5
  // gives 1350, rounded to a whole minor unit.
  const bonus = Math.round((quoteMinor - commissionMinor) * completionRate)
  // Shown as a factor on the fare after commission, so a rate of 0.5 reads as 1.5.
  const multiplier = fmtG(1 + completionRate)
  const fees: Fee[] = [
    ['基础运费', priceBreakdown.baseMinor],
    ['长途加价', priceBreakdown.kingMinor ?? 0],
    ['王者交付奖', bonus],
    ['平台抽成', -commissionMinor],
    ...fuelOf(offer),
    ['全程过路费', -tollMinor],
  ]
  // The estimate in the slip includes the bonus, unlike that of a plain order, and its caption
  // says that it holds after delivery.
  return (
    <article class="waybill king" aria-label="王者联运货单">
      <header>
        <KingIcon size={48} />
        <h3>
          <small>{offer.kingTitle}</small>
          {offer.label}
        </h3>
        {!trial && <em class="tag">口碑委托</em>}
      </header>
      <ol aria-label="全程城市路线">
        {cityChain.map((city, i) => (
          <li key={city}>
            <b>{city}</b>
            <small>{i === 0 ? '提货' : i === legs.length ? '卸货' : '过境'}</small>
          </li>
        ))}
      </ol>
      <p class="apart">
        <b>{`约 ${minutes} 分钟`}</b>
        <span class="quiet-line">{`${km} km · ${offer.weight} kg`}</span>
      </p>
      <Fuel offer={offer} />
      <p class="quiet-line">{offer.kingNote}</p>
      <p class="quiet-line">{offer.kingForecast?.label}</p>
      <Slip {...props} caption="交付后基本到手" minor={takeHome(offer) + bonus} label="接王者单">
        <small class="reward">{`王者奖励 ×${multiplier}`}</small>
      </Slip>
      <Fold title="路线、费用与奖励">
        {legs.map((leg, i) => (
          <ReceiptRow
            key={leg.origin}
            label={`${cityChain[i]} → ${cityChain[i + 1]}`}
            value={`${leg.name} · ${leg.km} km`}
          />
        ))}
        <Fees fees={fees} />
        <p>{`基本到手已含王者交付奖，并扣除平台抽成、${energy ? '过路费，油费在加油时付款' : '预计油费和过路费'}；守法奖、货主小费、罚款及修车另计。固定运费 ${formatYuan(quoteMinor)}，停车不增加运费${energy ? '' : '，实际油费含提货和绕路'}。`}</p>
        <p>{`王者奖励 ${multiplier} 倍：以抽成后运费为基数，完成交付后额外增加 ${formatYuan(bonus)}，与其他奖励相加。`}</p>
        <p>{`${offer.rewards}。运费与王者交付奖在终点卸货完成后一起结算，未完成交付不获运费或交付奖。预计时长按正常驾驶估算，无到货倒计时。`}</p>
        <p>城际熟手起可遇到王者订单，承运级别越高越容易遇到。刷新、换车或取消订单不会增加出现机会。</p>
        {growthMultiplier === 2 && <p>完成交付的口碑按普通订单的两倍计算，货主合作进度沿用普通订单规则。</p>}
      </Fold>
    </article>
  )
}
