// What a run has brought, while its settlement is being saved and after.
import './receipt.css'
import { Fragment } from 'preact'
import { formatMoney, formatStars } from '../../core/figures'
import { minorOf } from '../../core/money'
import type { Invitations } from '../../ui/career-sheets'
import { Button } from '../../ui/kit/button'
import { PendingNotice } from '../../ui/kit/pending-notice'
import { AdTrialPrompt } from '../../ui/kit/receipt/ad-trial'
import { FollowAuthor } from '../../ui/kit/receipt/follow-author'
import { CityKingLine } from '../../ui/kit/receipt/rank-line'
import { ReceiptDetails, ReceiptResult, ReceiptRow, SummaryLayout } from '../../ui/kit/receipt/receipt'
import { ShareButton } from '../../ui/kit/receipt/share-button'
import { type BusHighlightsModel, projectBusHighlights } from '../highlights'
import type { BusReceiptModel } from '../receipt'
import type { ExperienceSummary } from '../service/experience'
import {
  BusMenuSheet,
  type BusSheetProps,
  createBusMount,
  may,
  RouteBadge,
  type SheetModel,
  STAR_NAMES,
} from './menu-sheet'
import * as lines from './receipt-rows'

/**
 * What renderReceipt hands to this sheet: the envelope of the save, the invitations and the
 * receipt, which decides between a full report and a short confirmation.
 */
export interface ReceiptSheet extends SheetModel, Invitations {
  /** null where a change without money is confirmed */
  receipt: BusReceiptModel | null
  /**
   * Empty as long as a transaction is open.
   */
  goalHint: string
}

type Props = BusSheetProps<ReceiptSheet>
type Report = { receipt: BusReceiptModel }

/**
 * Accepts false and empty text and then draws nothing, which lets callers write a condition and
 * its text in one expression.
 */
const Note = ({ text }: { text?: string | false }) => (text ? <p class="note">{text}</p> : null)

/**
 * Labels serve as keys, so they must differ within one list. The details are split off because
 * they are drawn below the row and are no property of it.
 */
const Rows = ({ rows }: { rows: readonly lines.Row[] }) => (
  <>
    {rows.map(({ details, ...row }) => (
      <Fragment key={row.label}>
        <ReceiptRow {...row} />
        <ReceiptDetails details={details} />
      </Fragment>
    ))}
  </>
)

function NewStar({ receipt }: Report) {
  const { starAfter, starBefore, starBenefit, largeBusUnlocked } = receipt
  // Written as a negated comparison so that a missing star count also ends here: comparing with
  // undefined is false, and nothing is drawn.
  if (!(starAfter > starBefore)) return null
  return (
    <section class="honour new-star">
      <i aria-hidden="true">{formatStars(starAfter)}</i>
      <h3>{lines.isRated(receipt) ? `升到${STAR_NAMES[starAfter - 1]}！` : '星级提升'}</h3>
      <Note text={starBenefit} />
      {largeBusUnlocked && <p>已可在车场购买大容量公交</p>}
    </section>
  )
}

/**
 * The figures and challenges come ready for display from projectBusHighlights. Its confirmed flag
 * decides whether the closing note still says that the results wait for the save.
 */
const BusHighlights = ({ model }: { model: BusHighlightsModel }) => (
  <section class="honour">
    <Note text="本班高光" />
    <h3>{model.headline}</h3>
    {model.serviceLabel && <em>{model.serviceLabel}</em>}
    <div class="figures">
      {model.metrics.map(({ id, label, value, unit }) => (
        <p key={id}>
          <b>{value}</b>
          {unit}
          <span>{label}</span>
        </p>
      ))}
    </div>
    {model.challengeResults.map(({ id, label, status, done, progressText }) => (
      <ReceiptRow key={id} label={`${label} · ${status}`} value={progressText} tone={done ? 'good' : ''} />
    ))}
    <Note text={!model.confirmed && '保存确认后记入本班成果。'} />
  </section>
)

/**
 * RunReport leaves this section out for a line without passes, so the counts need no check for
 * that here.
 */
function Passes({ receipt }: Report) {
  const { rows, note } = lines.passBusiness(receipt)
  return (
    <section class="cut">
      <h3>月卡经营</h3>
      <Rows rows={rows} />
      <Note text={note} />
    </section>
  )
}

/**
 * The heading depends on the profile of the line, the driving remark on the smooth flag. Cards are
 * shown even for a run that ended early, with a note that they join the collection only after a
 * complete one.
 */
const Memories = ({ profile, landmarks, smooth, cards, receipt }: ExperienceSummary & Report) => (
  <section class="cut">
    <h3>{profile === 'scenic' || profile === 'tour' ? '本趟旅行回顾' : '这条线的日常'}</h3>
    <Note text={landmarks.length > 0 && `途经 ${landmarks.join(' · ')}`} />
    <Note text={`${smooth ? '本班驾驶平稳' : '下次提前减速，让旅途更舒服'} · 服务分 ${lines.score(receipt.Q)}`} />
    {cards.map(({ id, name, text }) => (
      <p key={id} class="memory">
        <b>{name}</b>
        {text}
      </p>
    ))}
    <Note text={!receipt.complete && '完整收班后，旅途纪念才会加入线路收藏。'} />
  </section>
)

/**
 * The function stationRow goes straight to map, so its second parameter receives the index of the
 * stop. Changing its parameters changes what is passed here without any edit in this place.
 * Unnamed stops get numbered names, which also gives each of them a key of its own.
 */
const Stations = ({ receipt }: Report) => (
  <section class="cut">
    <h3>逐站服务明细</h3>
    <ol class="stations">
      {lines
        .stationsOf(receipt)
        .map(lines.stationRow)
        .map(({ name, state, look, counts, review, score }) => (
          <li key={name} class={look}>
            <ReceiptRow label={name} value={state} />
            <p class="counts">
              {counts.map(({ label, people, marked }) => (
                <span key={label} class={marked ? 'warn' : people ? 'some' : ''}>{`${label} ${people}`}</span>
              ))}
            </p>
            {review && <p class="warn">{review}</p>}
            {score && <p>{score}</p>}
          </li>
        ))}
    </ol>
  </section>
)

/**
 * Lays out one receipt from top to bottom, leaving out sections that have no data. While the save
 * is pending, the highlights and titles are worded as not yet recorded. The pass section is
 * dropped only when passes is exactly false, so a receipt that lacks the field still shows it.
 */
function RunReport({ receipt, model, onAction }: Report & Props) {
  const { routeId = '101', routeName, starAfter, fun, newTitleNames, experience, review, family } = receipt
  // Computed once, since the empty string is also the sign that no savings line is drawn.
  const savings = lines.savings(receipt)
  // Income counts towards the weekly goal in both cases; the wording differs on whether the day of
  // driving counts for the family.
  const counted = receipt.complete ? '本班计入家庭的出车天数。' : '本班正收益可计入目标，家庭出车天数不推进。'
  return (
    <div>
      <header>
        <h3>Velmora · 公交收班</h3>
        <Note text={lines.runLine(receipt)} />
        <RouteBadge routeId={routeId} routeName={routeName} star={starAfter} />
      </header>
      <NewStar receipt={receipt} />
      {fun && <BusHighlights model={projectBusHighlights(fun, !model.pending)} />}
      {newTitleNames.length > 0 && (
        <section class="honour">
          <Note text="新获得公交称号" />
          <p class="titles">
            {newTitleNames.map(name => (
              <em key={name}>{name}</em>
            ))}
          </p>
          <Note text={model.pending ? '保存确认后记入公交称号。' : '已记入公交称号，在首页「称号」里查看。'} />
        </section>
      )}
      <Rows rows={lines.scoreRows(receipt)} />
      <Note text={lines.mistakesLine(receipt)} />
      <ReceiptRow label="线路口碑" value={lines.reputation(receipt)} />
      <Note text={lines.goodRunHint(receipt)} />
      <section class="cut">
        <Rows rows={lines.moneyRows(receipt)} />
      </section>
      <ReceiptResult label="本班带回家" amount={lines.broughtHome(receipt)} />
      {savings && <p class="note savings">{savings}</p>}
      {receipt.passes !== false && <Passes receipt={receipt} />}
      {experience && <Memories {...experience} receipt={receipt} />}
      <Stations receipt={receipt} />
      {review && (
        <section class="cut">
          <h3>下一班可以这样改进</h3>
          <Note text={review} />
        </section>
      )}
      {model.cityKing && <CityKingLine line={model.cityKing} onAction={onAction} />}
      {family && (
        <section class="cut">
          <h3>本周小目标</h3>
          <ReceiptRow label="本周已带回家" value={formatMoney(minorOf(family.got))} />
          <Note text={counted + (family.done ? ' 小目标达成了。' : '')} />
        </section>
      )}
    </div>
  )
}

/**
 * The buttons under the receipt. Whether retry and back can be pressed is asked of may, so the
 * action list that renderReceipt sets governs both.
 */
function Actions({ model, onAction }: Props) {
  const { receipt, pending, busy, error, follow } = model
  // An error keeps the notice up even when nothing is pending. Its text then replaces the waiting
  // message, and the back button loses its primary look so that the retry stands out.
  const isUnsure = pending || !!error
  // Shown only when there is no error text to show instead.
  const waiting = pending ? '请留在此页重试保存。确认成功后，才能继续运营或离开。' : '正在保存本次进度，请稍候。'
  return (
    <>
      {model.canShare && (
        <ShareButton label="分享这一班" busy={model.shareBusy} disabled={pending} onAction={onAction} />
      )}
      {isUnsure && (
        <PendingNotice
          title={busy ? '正在确认保存…' : pending ? '保存尚未确认' : '保存状态'}
          message={error || waiting}
          retryLabel={busy ? '正在保存…' : '重试保存'}
          retryDisabled={!may(model, 'retry')}
          onRetry={() => onAction('retry')}
        />
      )}
      <Button class={isUnsure ? '' : 'primary'} action="back" disabled={!may(model, 'back')} onAction={onAction}>
        {receipt ? '回车库' : '继续'}
      </Button>
      {receipt && <AdTrialPrompt trial={model.adTrial} onAction={onAction} />}
      {follow && <FollowAuthor follow={follow} receipt onAction={onAction} />}
    </>
  )
}

/**
 * Used when there is no receipt, that is, for a change without a run's result. Pending is tested
 * first, so that nothing is called confirmed before the save has gone through.
 */
function confirmation({ pending, transactionKind }: ReceiptSheet): string {
  if (pending) return '本次操作尚未确认保存。请重试保存，成功后再继续。'
  return transactionKind === 'start' ? '出车信息已经确认，可以继续本班。' : '本次操作已经确认保存。'
}

/**
 * A null receipt switches the title, the subtitle and the body together; the actions stay and
 * adapt on their own.
 */
function BusReceipt(props: Props) {
  const { model, pointY } = props
  const { receipt } = model
  // An empty label falls through to the general title just as a missing one does.
  const title = receipt ? '公交收车单' : model.transactionLabel || '确认本次进度'
  return (
    <BusMenuSheet {...props} app="bus-receipt" title={title} sub={receipt ? '' : '公交运营'}>
      <SummaryLayout pointY={pointY} actions={<Actions {...props} />}>
        {receipt ? <RunReport {...props} receipt={receipt} /> : <p>{confirmation(model)}</p>}
      </SummaryLayout>
    </BusMenuSheet>
  )
}

export const mountBusReceipt = createBusMount(BusReceipt)
