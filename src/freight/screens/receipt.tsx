/*
 * Draws the receipt sheet of a run from one ReceiptSnapshot, which goes down unchanged to the
 * sections for the total, the fees, the title and the growth. The snapshot's pending flag steers
 * them: until the save is confirmed, the sheet offers a retry, locks the ways onward and holds
 * back the verdict on the run. Presses go up through onAction as action names, and nothing here
 * changes the save. The one piece of local state is the switch for zero amounts in the fee list.
 */
import './receipt.css'
import { Fragment } from 'preact'
import { useState } from 'preact/hooks'
import { formatBuffLines, formatYuan } from '../../core/figures'
import type { Act } from '../../ui/kit/actions'
import { Button } from '../../ui/kit/button'
import { PendingNotice } from '../../ui/kit/pending-notice'
import { Phrase } from '../../ui/kit/phrase'
import { AdTrialPrompt } from '../../ui/kit/receipt/ad-trial'
import { FollowAuthor } from '../../ui/kit/receipt/follow-author'
import { CityKingLine } from '../../ui/kit/receipt/rank-line'
import { ReceiptDetails, ReceiptRow } from '../../ui/kit/receipt/receipt'
import { ShareButton } from '../../ui/kit/receipt/share-button'
import { createSheetMount } from '../../ui/kit/sheet'
import { Fold, FreightSheet, KingIcon, SHEET_RULES, signed, Way } from './parts'
import { feeGroups, highlights, review } from './receipt-texts'
import type { ReceiptSnapshot } from './snapshots'

/**
 * The sections share this one prop and pick their own fields from it.
 */
type Of = { receipt: ReceiptSnapshot }

/**
 * Lays out the total beside the column of actions and details. While pending, the next and back
 * buttons are disabled, so the player can't leave before the settlement is stored; the retry
 * button is itself disabled while a save is busy.
 */
export function FreightReceipt({ snapshot: receipt, onAction }: { snapshot: ReceiptSnapshot; onAction: Act }) {
  const { pending, busy, error, complete, king, cityKing, follow } = receipt
  return (
    <FreightSheet title="货运交付单" sub={pending ? '结算确认' : ''} pending={pending} onAction={onAction}>
      <div class="freight-receipt">
        <Overview receipt={receipt} />
        <div class="aside">
          {pending && (
            <PendingNotice
              message={error || '正在保存结算，确认后到账。'}
              retryLabel={busy ? '正在保存…' : '重试同一笔结算'}
              retryDisabled={busy}
              onRetry={() => onAction('retry')}
            />
          )}
          {cityKing && <CityKingLine line={cityKing} onAction={onAction} />}
          {receipt.canShare && (
            <ShareButton
              label={complete && king ? '分享王者战绩' : '分享这一趟'}
              busy={receipt.shareBusy}
              onAction={onAction}
            />
          )}
          <div class="onwards">
            <Button class="primary" action="next" disabled={pending} onAction={onAction}>
              {`在${receipt.cityName}接下一单 →`}
            </Button>
            <Button action="back" disabled={pending} onAction={onAction}>
              今天收工
            </Button>
          </div>
          <AdTrialPrompt trial={receipt.adTrial} paper onAction={onAction} />
          {follow && <FollowAuthor follow={follow} receipt onAction={onAction} />}
          <Fees receipt={receipt} />
          <Title receipt={receipt} />
          <Growth receipt={receipt} />
          {receipt.goalHint && <p class="quiet-line">{receipt.goalHint}</p>}
        </div>
      </div>
    </FreightSheet>
  )
}

/**
 * The headline slip: state, total, route and, once the save is confirmed, the verdict from
 * highlights() and review().
 */
function Overview({ receipt }: Of) {
  // The defaults keep the distance and time readable on a receipt without them. Minutes and
  // seconds are both rounded down: 125.7 seconds read as 2 分 5 秒.
  const { pending, complete, king, adBuff, mortgage, cityChain, km = 0, seconds = 0 } = receipt
  // Ad buffs are paid apart from the run's own money, so netMinor doesn't hold them and they are
  // added here. A net of -500 with a buff of 800 gives 300, shown with a plus. The mortgage
  // instalment is not taken off; it has its own line below.
  const total = receipt.money.netMinor + (adBuff?.totalMinor ?? 0)
  // The sign is written by hand and the amount formatted from its absolute value, so a loss
  // doesn't get two minus signs. A king run shows its whole chain of cities, a plain run just the
  // first and second.
  return (
    <section class={`note ${complete && !pending ? 'delivered' : ''} ${king ? 'king' : ''}`}>
      {king && (
        <p class="badge">
          <KingIcon size={32} />
          王者订单
        </p>
      )}
      <p class="state">{pending ? '等待保存确认' : complete ? '交付完成 / 已入存款' : '本趟中止 / 费用结算'}</p>
      <strong class={total < 0 ? 'loss' : ''}>{(total < 0 ? '−' : '+') + formatYuan(Math.abs(total))}</strong>
      {adBuff && <p class="state">{`加护：${formatBuffLines(adBuff.lines)}`}</p>}
      <div class="slip">
        {king ? <h3 class="chain">{cityChain.join(' → ')}</h3> : <Way from={cityChain[0]} to={cityChain[1]} />}
        <p class="quiet-line">
          <Phrase>{`${receipt.cargo} · ${receipt.weight} kg · ${receipt.vehicle}`}</Phrase>
        </p>
        <p class="quiet-line">
          <Phrase>{`${receipt.routeName} · 行驶 ${Number(km).toFixed(1)} km · ${Math.floor(seconds / 60)} 分 ${Math.floor(seconds % 60)} 秒`}</Phrase>
        </p>
      </div>
      {!pending && (
        <div class="slip">
          <p class="tags">
            {highlights(receipt).map(text => (
              <em key={text} class="tag">
                {text}
              </em>
            ))}
          </p>
          <b>{complete ? receipt.shipper : '本趟中止'}</b>
          <p>{review(receipt)}</p>
          <p class="quiet-line">{`完整度 ${receipt.health}% · 货运口碑 ${receipt.points}`}</p>
          {!!mortgage?.paidMinor && <p class="quiet-line">{`房贷还款 ${signed(-mortgage.paidMinor)}`}</p>}
          {receipt.family?.done && <p class="good">本周家庭小目标达成了。</p>}
        </div>
      )}
    </section>
  )
}

/**
 * Lists the rows that feeGroups() returns, with any details right below their amount. Labels and
 * headings serve as keys, so they must stay distinct within their list.
 */
function Fees({ receipt }: Of) {
  // Kept in the component and not in the save, so a newly mounted receipt starts with zeros
  // hidden.
  const [showZero, setShowZero] = useState(false)
  return (
    <section class="block folds">
      <Fold title="费用明细">
        <label>
          <input type="checkbox" checked={showZero} onChange={() => setShowZero(!showZero)} />
          显示零金额项目
        </label>
        {feeGroups(receipt, showZero).map(({ heading, rows }) => (
          <div key={heading} class="fees">
            <h4>{heading}</h4>
            {rows.map(({ label, amount, details }) => (
              <Fragment key={label}>
                <ReceiptRow label={label} value={amount} />
                <ReceiptDetails details={details} />
              </Fragment>
            ))}
          </div>
        ))}
      </Fold>
    </section>
  )
}

/**
 * Draws nothing without a title. projectReceipt() also sets earnedTitle to null while the save is
 * pending, so a title isn't announced before it is stored. The count appears from the second time
 * on, as ×2.
 */
const Title = ({ receipt: { earnedTitle: title } }: Of) =>
  title && (
    <section class="block" aria-label="本趟称号">
      <p class="apart quiet-line">
        本趟称号
        {title.first && <em class="tag">新解锁</em>}
      </p>
      <p class="apart">
        <b class="title">{title.name}</b>
        <small>
          {title.real && <em class="tag">真实</em>}
          {title.count > 1 && ` ×${title.count}`}
        </small>
      </p>
      <p class="quiet-line">{title.desc}</p>
    </section>
  )

/**
 * What the run did for the driver's standing, taken from the before-and-after comparison stored on
 * the receipt.
 */
function Growth({ receipt: { complete, growth, pending } }: Of) {
  // Runs that were ended early earn no points, and a receipt may lack a growth record; neither
  // gets the section.
  if (!complete || !growth) return null
  // Conditions that fail leave a falsy value, which the filter removes. The same filter empties
  // the whole list while the save is pending.
  const news = [
    growth.promotion && `获得新称号：${growth.title}`,
    growth.exclusiveUnlocked && '专属委托已解锁，货单板会多一张加价委托。',
    growth.expertUnlocked && '专属委托加价升级为 8%。',
    ...growth.badges.map(badge => `✓ ${badge}`),
  ].filter(line => !!line && !pending)
  // While pending, the section stays in place with neutral words instead of the title and points.
  // The line on the next title is left out when growth.next is empty.
  return (
    <section class="block" aria-label="本趟成长">
      <p class="apart">
        <b>{pending ? '成长进度待确认' : growth.title}</b>
        <b class="good">{pending ? '待确认' : `口碑 +${growth.gained}`}</b>
      </p>
      {news.map(line => (
        <p key={line} class="quiet-line good">
          {line}
        </p>
      ))}
      {!pending && growth.next && <p class="quiet-line">{`距「${growth.next.name}」还差 ${growth.remaining} 口碑`}</p>}
    </section>
  )
}

/**
 * Binds the component to a sheet with the freight sheet rules, for use as the receipt view.
 */
export const mountFreightReceipt = createSheetMount(FreightReceipt, SHEET_RULES)
