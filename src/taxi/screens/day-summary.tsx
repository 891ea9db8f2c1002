// The receipt of a taxi driver's day: what he did, what it paid, and what he takes home to his family.
import './day-summary.css'
import type { SpokenLine } from '../../family/text'
import type { Act, Snapshot } from '../../ui/kit/actions'
import { Button } from '../../ui/kit/button'
import type { PointY } from '../../ui/kit/gestures/drag-scroll'
import { Phrase } from '../../ui/kit/phrase'
import { type AdTrial, AdTrialPrompt } from '../../ui/kit/receipt/ad-trial'
import { FollowAuthor, type FollowState } from '../../ui/kit/receipt/follow-author'
import { CityKingLine, type RankLine } from '../../ui/kit/receipt/rank-line'
import {
  type ReceiptDetail,
  ReceiptDetails,
  ReceiptResult,
  ReceiptRow,
  SummaryLayout,
} from '../../ui/kit/receipt/receipt'
import { ShareButton } from '../../ui/kit/receipt/share-button'
import { createSheetMount } from '../../ui/kit/sheet'
import { StaticArt } from '../../ui/kit/static-art'
import { SaveConfirmation } from '../../ui/settings/save-confirmation'
import { FamilySummary } from './family-summary'

/** All texts arrive ready to be shown; an empty one is left out. */
export interface DaySummarySnapshot extends Snapshot {
  subtitle: string
  /**
   * The name and description of the title earned; `isNew` adds the badge for a first time.
   */
  title: { name: string; desc: string; isNew: boolean } | null
  /**
   * Drawn in the order given, keyed by `id`, so ids must be unique within the list.
   */
  serviceRows: readonly ServiceRow[]
  moneyRows: readonly MoneyRow[]
  /**
   * Already formatted and possibly below zero: a loss is shown as the day's result too.
   */
  net: string
  quip: string
  /** how today's challenge went */
  daily: string
  /**
   * Set only when the tier itself rises. A smaller step inside a tier, such as growth from 0 to 1,
   * is told by the level row of `serviceRows` and leaves this null.
   */
  levelUp: { medal: string; heading: string; perks: string } | null
  cityKing: RankLine | null
  /**
   * With null the whole family block is left out.
   */
  family: FamilySnapshot | null
  /** how the friend's challenge went */
  challenge: string
  /** the receipt's save, while it is not confirmed */
  transaction: { label: string; busy: boolean; error: string } | null
  /**
   * Offers the note button. It is false while the save is unconfirmed and after a shift without a
   * finished trip.
   */
  canNote: boolean
  shareBusy: boolean
  /** notes are really posted here; else they open as a preview */
  realNote: boolean
  /**
   * Null while the save is unconfirmed, like `adTrial` and `cityKing`, so that nothing competes
   * with the retry.
   */
  follow: FollowState | null
  adTrial: AdTrial | null
}

/**
 * A plain row has `value`; a level row has a medal between two texts. The optional `medal?:
 * undefined` of the first form lets a test of `row.medal` tell them apart and narrow the type.
 */
export type ServiceRow = { id: string; label: string } & (
  | { value: string; medal?: undefined }
  | { prefix: string; medal: string; levelName: string; suffix: string }
)

export interface MoneyRow {
  id: string
  label: string
  value: string
  /**
   * Decided from the amount, not from the text: a commission of 0.04 reads '¥0.0' and isn't
   * negative, while 0.05 is.
   */
  negative: boolean
  /**
   * Smaller lines under the row; undefined when the amount needs no explanation.
   */
  details?: readonly ReceiptDetail[]
}

/**
 * The home side of the receipt. The text fields may be empty, and an empty `mortgage`, `done`,
 * `weekEnd`, `left` or `goalHint` has no line at all.
 */
export interface FamilySnapshot {
  heading: string
  /** brought home this week, of the goal */
  value: string
  /** the same as a share, 0 to 1 */
  progress: number
  /**
   * What the shift adds to the savings, before any instalment is taken: with 300 earned and 220
   * paid it still reads '¥300.0'.
   */
  toCash: string
  /**
   * True when `toCash`, rounded to tenths, is below zero.
   */
  negative: boolean
  /** what the savings lost at once to the home's instalment; empty when none was paid */
  mortgage: string
  /**
   * Filled only by the shift that reaches the goal, not by later ones of the same week.
   */
  done: string
  weekEnd: string
  messages: readonly SpokenLine[]
  /**
   * How much and how many shifts remain. Empty once the goal is reached or the week is over.
   */
  left: string
  goalHint: string
}

/**
 * `onAction` gets the name of the pressed action; the screen itself changes no state.
 */
interface Props {
  snapshot: DaySummarySnapshot
  pointY?: PointY
  onAction: Act
}

/**
 * Shown whenever `realNote` is false, whether or not the note button is there. The projection sets
 * `realNote` to true where notes don't exist, which keeps the hint away there.
 */
const PREVIEW_ONLY = '在当前平台打开，才能真的发笔记（这里点了先看预览）。'

const Title = ({ name, desc, isNew }: NonNullable<DaySummarySnapshot['title']>) => (
  <div class="day-title">
    <small>
      今日称号
      {isNew && <em>新解锁</em>}
    </small>
    <b>{name}</b>
    <p>{desc}</p>
  </div>
)

/**
 * The comparison with undefined picks the form of the row. In the level form the prefix is empty
 * when the driver gained growth without a new level, so the row then begins with the medal.
 */
const Service = (row: ServiceRow) => (
  <ReceiptRow label={row.label}>
    {row.medal === undefined ? (
      row.value
    ) : (
      <>
        {row.prefix}
        <span class="mdx">
          <StaticArt markup={row.medal} />
          {row.levelName}
        </span>
        <Phrase>{row.suffix}</Phrase>
      </>
    )}
  </ReceiptRow>
)

/**
 * Undefined details are passed on as they are; the row itself is drawn either way.
 */
const Money = ({ label, value, negative, details }: MoneyRow) => (
  <>
    <ReceiptRow label={label} value={value} negative={negative} />
    <ReceiptDetails details={details} />
  </>
)

/**
 * The buttons below the receipt. The way back to the garage stays visible but disabled while
 * `transaction` is set, so the driver can't leave before the save is confirmed. The other offers
 * rely on the projection, which has already nulled or cleared them by then.
 */
function Actions({ snapshot, onAction }: Pick<Props, 'snapshot' | 'onAction'>) {
  const { canNote, shareBusy, realNote, transaction, adTrial, follow } = snapshot
  return (
    <>
      {canNote && <ShareButton action="note" label="发笔记晒今日流水" busy={shareBusy} onAction={onAction} />}
      {!realNote && <p class="hint">{PREVIEW_ONLY}</p>}
      <Button class="primary" action="garage" disabled={!!transaction} onAction={onAction}>
        回车库
      </Button>
      <AdTrialPrompt trial={adTrial} onAction={onAction} />
      {follow && <FollowAuthor follow={follow} receipt onAction={onAction} />}
    </>
  )
}

/**
 * Draws the snapshot from top to bottom: an unconfirmed save, the work, the money, then what
 * follows from it. Retrying goes through `onAction('retry')`; the help button appears only once
 * there is an error text, so a save that is merely busy shows no help.
 */
export function SummaryScreen({ snapshot, pointY, onAction }: Props) {
  // These are the optional parts. Null and the empty string both render as nothing in `value &&
  // <…/>`, so one form of check serves objects and texts alike.
  const { challenge, cityKing, daily, family, levelUp, title, transaction } = snapshot
  return (
    <SummaryLayout pointY={pointY} actions={<Actions snapshot={snapshot} onAction={onAction} />}>
      <div class="day-summary">
        {transaction && (
          <div class="day-save">
            <SaveConfirmation snapshot={transaction} action="retry" onRetry={() => onAction('retry')} />
            {transaction.error && (
              <Button action="save-help" onAction={onAction}>
                存档帮助
              </Button>
            )}
          </div>
        )}
        <section class="day-work">
          <header>
            <h1>顺路出行 · 司机日结</h1>
            <p>{snapshot.subtitle}</p>
          </header>
          {title && <Title {...title} />}
          {snapshot.serviceRows.map(row => (
            <Service key={row.id} {...row} />
          ))}
        </section>
        <section class="day-money">
          {snapshot.moneyRows.map(row => (
            <Money key={row.id} {...row} />
          ))}
          <ReceiptResult label="今天带回家" amount={snapshot.net} />
          <p class="day-quip">{snapshot.quip}</p>
        </section>
        <section class="day-after">
          {daily && <p class="day-line">{daily}</p>}
          {levelUp && (
            <div class="day-level">
              <StaticArt markup={levelUp.medal} />
              <p>
                <b>{levelUp.heading}</b>
                <small>{levelUp.perks}</small>
              </p>
            </div>
          )}
          {cityKing && <CityKingLine line={cityKing} onAction={onAction} />}
          {family && <FamilySummary snapshot={family} />}
          {challenge && <p class="day-line">{challenge}</p>}
        </section>
      </div>
    </SummaryLayout>
  )
}

/** Stays as it is while its save is confirmed: only what changes is drawn. */
export const mountSummary = createSheetMount(SummaryScreen, {
  scrollSelectors: ['.summary-report', '.summary-actions'],
  preserveState: true,
})
