/*
 * Draws the wall of titles for one career, with what may stand around it: the hint purchase, a
 * rule, the road book and the driving records. GarageTitles decides which of these appear, and
 * Wall keeps track of the title whose hint is open. A press on a badge either sends the title's
 * action or opens its hint, never both.
 */
import './titles.css'
import { useState } from 'preact/hooks'
import { ICON } from '../../icons/lines'
import type { Act } from '../../kit/actions'
import { Button, SaveHelpButton } from '../../kit/button'
import { ProgressBar } from '../../kit/progress-bar'
import { StaticArt } from '../../kit/static-art'
import type { BookTitles, GuideOffer, TitleWall, WallTitle } from '../models/titles'
import { keptWhileOpen, type PageProps, Section } from '../pieces'

const SPOKEN = { taxi: 'Tessaline称号', bus: '公交称号', freight: '货运称号', delivery: '外卖称号' }
const RULES: Partial<Record<TitleWall['career'], string>> = {
  taxi: '每班收车时按当天表现发一个称号，有好的也有丢人的。标「真实」的只有真实驾驶模式能拿（设置里切换）。',
  delivery: '每送达一单，按这一单的表现发一个称号；「Ferrow赞助人」是限定称号。',
}
const REAL = '真实专属：本班真实驾驶超过 1 分钟，娱乐驾驶不足 30 秒。'

const selection = keptWhileOpen(() => ({ id: '' }))

/** A shield with the title's first character. */
const Emblem = ({ name }: { name: string }) => (
  <span class="emblem" aria-hidden="true">
    <StaticArt markup={ICON.shield} />
    <i>{name.startsWith('？') ? '?' : name[0]}</i>
  </span>
)

/**
 * The buy button goes away while a save is pending. Retry and help come with an error, and both
 * are shut while busy.
 */
function Guide({ guide, onAction }: { guide: GuideOffer; onAction: Act }) {
  const { price, canBuy, reason, pending, busy, error } = guide
  // A change with an error still counts as pending, so the error must be tested first or the
  // failure would read as a save in progress.
  const status = error ? '保存未确认，请重试。' : pending ? '正在保存…' : reason
  return (
    <div class="app-panel-card title-guide">
      <p>
        看清每个称号怎么拿
        <small role="status">{status}</small>
      </p>
      {!pending && (
        <Button
          class="primary"
          action="title-guide-buy"
          disabled={!canBuy}
          why={reason || '现在还不能购买'}
          onAction={onAction}
        >
          {`¥${price} 购买天眼`}
        </Button>
      )}
      {error && (
        <>
          <Button class="primary" action="title-guide-retry" disabled={busy} onAction={onAction}>
            {busy ? '正在保存…' : '重试保存'}
          </Button>
          <SaveHelpButton disabled={busy} onAction={onAction} />
        </>
      )}
    </div>
  )
}

interface BadgeProps {
  title: WallTitle
  wall: TitleWall
  selected: boolean
  onPress(): void
}

function Badge({ title, wall, selected, onPress }: BadgeProps) {
  const { name, count, real, action, hint } = title
  const look = `badge ${count ? 'earned' : ''}`
  const face = (
    <>
      <Emblem name={name} />
      {name}
      {count > 1 && <b>{`×${count}`}</b>}
      {real && <em>真实</em>}
    </>
  )
  // With neither an action nor a hint a press would do nothing, so the badge is plain text and not
  // a button.
  if (!action && !hint) return <span class={look}>{face}</span>
  // A running share holds up just the badges that would share; those that open a hint stay usable.
  // A pending guide purchase shuts both kinds.
  const busy = !!action && wall.shareBusy
  return (
    <button
      type="button"
      class={look}
      data-act={action || undefined}
      disabled={busy || wall.guide?.pending}
      aria-busy={busy || undefined}
      aria-pressed={action ? undefined : selected}
      aria-controls={action ? undefined : 'title-hint'}
      onClick={onPress}
    >
      {face}
    </button>
  )
}

/**
 * progress, not value, decides whether the bar appears, so a title with progress text but no value
 * still shows its bar at 0.
 */
const Hint = ({ title, realHint }: { title: WallTitle; realHint?: string }) => (
  <div id="title-hint" class="app-panel-card" aria-live="polite">
    <h3>
      {title.name}
      <small>{title.count ? '已获得' : '未获得'}</small>
    </h3>
    <p>{title.hint}</p>
    {title.progress && <ProgressBar value={title.value ?? 0} max={title.target} label={title.name} />}
    {title.progress && <small>{title.progress}</small>}
    {title.real && <small>{realHint || REAL}</small>}
  </div>
)

function Wall({ snapshot, refresh, onAction }: PageProps<TitleWall>) {
  const { titles, realHint } = snapshot
  // The initialiser runs once for each mount, so kept stays the same object from draw to draw and
  // can be written to in press.
  const [kept] = useState(() => selection(refresh))
  const [chosen, choose] = useState(kept.id)
  const hinted = titles.filter(({ hint }) => hint)
  // The choice counts as long as that title still has a hint. Failing that, the first hinted title
  // not yet earned is opened, then the first hinted one. With no hints at all, shown is undefined
  // and the panel is left out.
  const shown = hinted.find(({ id }) => id === chosen) ?? hinted.find(({ count }) => !count) ?? hinted[0]

  function press({ id, action }: WallTitle): void {
    if (action) onAction(action)
    else {
      // Both writes are needed: choose redraws the wall now, while kept.id is what a mount reads
      // as its first choice.
      kept.id = id
      choose(id)
    }
  }

  return (
    <div class="wall">
      <div class="badges">
        {titles.map(title => (
          <Badge key={title.id} title={title} wall={snapshot} selected={title === shown} onPress={() => press(title)} />
        ))}
      </div>
      {shown && <Hint title={shown} realHint={realHint} />}
    </div>
  )
}

/**
 * Inside a group the inner id and name are the title's and hide those of the group.
 */
const Book = ({ got, total, groups }: BookTitles) => (
  <Section title="路书 " aside={`${got} / ${total}`} class="book">
    <p class="app-help">一片的地点都送到过，就得这片的称号。</p>
    <div class="app-grid">
      {groups.map(({ id, name, note, titles }) => (
        <Section key={id} title={name} aside={note} class="app-panel-card">
          {titles.map(({ id, name, got, percent, status }) => (
            <div key={id} class={`page-title ${got ? 'earned' : ''}`}>
              <Emblem name={name} />
              <b>{name}</b>
              <small class="status">{status}</small>
              <ProgressBar value={percent} label={name} />
            </div>
          ))}
        </Section>
      ))}
    </div>
  </Section>
)

const Records = ({ kingUses, rows }: NonNullable<TitleWall['drivingRecords']>) => (
  <details class="app-panel-card records">
    <summary>线路驾驶纪录</summary>
    <p>{`累计王者鸣笛 ${kingUses} 次`}</p>
    {rows.map(({ key, label, excellentStops, bestCombo, delivered }) => (
      <p key={key}>
        <b>{label}</b>
        <small>{`优秀 ${excellentStops} 站 · 连续 ${bestCombo} 站 · 正常送达 ${delivered} 人`}</small>
      </p>
    ))}
  </details>
)

export function GarageTitles(props: PageProps<TitleWall>) {
  // ok is optional and compared with false itself: a wall without it is shown, and an explicit
  // false puts the reason in place of all the rest.
  const { career, ok, reason, got, canShare, guide, book, drivingRecords } = props.snapshot
  const rule = RULES[career]
  // For bus the tip waits for a first title; the other careers show it even with none earned, as
  // long as sharing is allowed.
  const tip = canShare && (career !== 'bus' || got > 0)
  return (
    <section class="app-page titles" aria-label={SPOKEN[career]}>
      {ok === false ? (
        <p class="app-notice" role="status">
          {reason}
        </p>
      ) : (
        <>
          {guide && <Guide guide={guide} onAction={props.onAction} />}
          <Wall {...props} />
          {rule && <p class="app-help">{rule}</p>}
          {tip && <b class="app-help">点击已获得的称号，发布笔记分享。</b>}
          {book && <Book {...book} />}
          {drivingRecords && <Records {...drivingRecords} />}
        </>
      )}
    </section>
  )
}
