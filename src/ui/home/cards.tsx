// The cards of the home screen: money, family, challenges.
import './cards.css'
import type { Act } from '../kit/actions'
import { Button } from '../kit/button'
import { Card } from '../kit/card'
import { AppIcon } from '../kit/pictures/app-icon'
import { ProgressBar } from '../kit/progress-bar'
import { ReceiptRow } from '../kit/receipt/receipt'
import { StaticArt } from '../kit/static-art'
import type { DailyCard, DeliveryHome, GarageModel } from './models/garage-model'

interface Props {
  snapshot: GarageModel
  onAction: Act
}

/** What the career has to show beside its money. */
function standing({ busRoute, delivery, deliveryHome, freight, freightHome, level, score }: GarageModel) {
  // The order of these tests decides what is shown: delivery home, then freight home, then a bus
  // route, and the service score with its level when none applies. Freight needs its data as well
  // as its flag, because the text reads from it.
  if (deliveryHome) return [`送达 ${delivery.delivered} 单`, `配送净收入 ${delivery.net}`]
  if (freightHome && freight) return [`交付 ${freight.delivered} 单`, `${freight.growth.title} · ${freight.city}`]
  if (busRoute) {
    const { name, stars, passes, members, duration } = busRoute
    // With no passes sold (0 or nothing) the second part falls back to the duration, so the line
    // still has two parts.
    return [`${name} ${stars}`, passes ? `本期月卡 ${members} 人` : duration]
  }
  // The level is an element inside an array and so carries a key of its own. Wallet wraps each
  // part in a span keyed by position, which works because the parts hold no state.
  return [
    `服务分 ${score}`,
    <span key="level" class="home-level">
      <StaticArt markup={level.svg} />
      {level.name}
    </span>,
  ]
}

/** An amount that would not fit in its card is written smaller. */
const figure = (text: string) => (text.length > 9 ? <span class="long-figure">{text}</span> : text)

export function Wallet({ snapshot, onAction }: Props) {
  // cash is text that is already formatted, and figure measures it by characters, separators
  // included: 9 characters keep the normal size, 10 get the smaller one. An empty or missing
  // shareCash removes the share button altogether, while shareBusy only disables it and changes
  // its spoken label.
  const { cash, navigation, shareBusy, shareCash, shareIcon } = snapshot
  return (
    <div class="home-wallet">
      <Card
        label="存款明细"
        caption="存款"
        aside={<small>明细 ›</small>}
        figure={figure(cash)}
        line={standing(snapshot).map((part, i) => <span key={i}>{part}</span>)}
        action="app:ledger"
        onAction={onAction}
      />
      {shareCash && (
        <button
          type="button"
          class="home-share"
          data-act="share-cash"
          aria-label={shareBusy ? '正在打开发布页' : '分享我的账本'}
          disabled={navigation.pending || shareBusy}
          onClick={event => onAction('share-cash', event)}
        >
          <StaticArt markup={shareIcon} />
        </button>
      )}
    </div>
  )
}

export function FamilyWidget({ snapshot, onAction }: Props) {
  // percent is text. parseFloat reads the number at its start, so "45%" gives the bar 45; text
  // that does not begin with a number would give NaN.
  const { week, got, goal, percent, note } = snapshot.family
  return (
    <Card
      class="home-family"
      caption="本周小目标"
      aside={
        <small>
          <i>· </i>
          {`第 ${week} 周`}
        </small>
      }
      figure={got}
      unit={` / ${goal}`}
      line={note}
      action="home"
      disabled={snapshot.navigation.pending}
      onAction={onAction}
    >
      <ProgressBar value={Number.parseFloat(percent)} />
    </Card>
  )
}

/** A friend's result to beat. */
export function Challenge({ snapshot, onAction }: Props) {
  const { challenge } = snapshot
  if (!challenge) return null
  // daily picks the wording and also decides on the button: only a daily challenge with an action
  // can be started from here. Any other challenge is just text, and the player begins an ordinary
  // shift to beat it.
  const { action, daily, date, name, net, score, trips } = challenge
  return (
    <section class="card home-challenge">
      <h2>评论区的挑战</h2>
      <p>
        {daily ? `对方跑 ${date}的今日挑战带回家 ` : '对方一班净赚 '}
        <b>{`¥${net}`}</b>
        {`，${trips} 单，平均 ★${score}。${daily ? '同一班、同样的订单，跑赢他！' : '出一班车，跑赢他！'}`}
      </p>
      {daily && action && (
        <Button class="primary" action={action} onAction={onAction}>
          {`跑同一班 · ${date}${name}`}
        </Button>
      )}
    </section>
  )
}

export function DailyChallenge({ daily, goIcon, onAction }: { daily: DailyCard; goIcon: string; onAction: Act }) {
  // Without a best result the second line tells the player that everyone drives the same shift
  // today. The length of four hours is fixed in the text, and only the starting clock comes from
  // the model.
  const { best, clock, date, icon, name } = daily
  return (
    <button type="button" class="card home-daily" data-act="daily" onClick={event => onAction('daily', event)}>
      <AppIcon app="daily" icon={icon} />
      <span>
        <b>{`今日挑战 · ${date} ${name}`}</b>
        <small>
          <span>{`${date} · ${clock} 起 4 小时`}</span>
          <span>{best ? `我的最佳 ${best}` : '今天大家跑的都是这一班'}</span>
        </small>
      </span>
      <span class="home-go">
        <StaticArt markup={goIcon} />
      </span>
    </button>
  )
}

/**
 * Holds two independent parts: the hint while delivery is locked, and the bill of the last run
 * when the caller wants it and there is one. Both can show together.
 */
export function DeliveryHomeStatus({ model, showReceipt }: { model: DeliveryHome; showReceipt: boolean }) {
  const { hint, lastRun, unlocked } = model
  // Returns before the card is drawn when neither part applies, so no empty frame stays behind.
  // Unlocked with no last run gives nothing; locked with no last run still gives the hint.
  if (unlocked && !(showReceipt && lastRun)) return null
  return (
    <div class="card home-rider">
      {!unlocked && <p>{hint}</p>}
      {showReceipt && lastRun && (
        <section aria-label="上一班外卖收工账单">
          <h2>{`上一班送达 ${lastRun.delivered} 单`}</h2>
          <ReceiptRow label="配送收入" value={lastRun.income} />
          <ReceiptRow label="配送支出" value={lastRun.cost} />
          {lastRun.blessed && <ReceiptRow label="加护" value={lastRun.blessed} />}
          <ReceiptRow label="本班净收入" value={lastRun.net} />
        </section>
      )}
    </div>
  )
}
