// The cards of the rider's phone. Each has a body that scrolls when it must, and buttons that stay in sight.
import './cards.css'
import type { ComponentChildren } from 'preact'
import { formatDistance } from '../../../core/figures'
import type { Act } from '../../../ui/kit/actions'
import { Phrase } from '../../../ui/kit/phrase'
import { DeliveryActionIcon } from '../../../ui/kit/pictures/rider-icons'
import { ProgressBar } from '../../../ui/kit/progress-bar'
import { RingGauge } from '../../../ui/kit/ring-gauge'
import type * as Cards from '../../drive/shift/models/cards'
import type { OrderChip } from '../../drive/shift/models/chips'

type Props<Card> = { card: Card; act: Act }
/**
 * A card may write a condition in place of a key: `offers && [...]` gives 0 and `no && [...]`
 * gives an empty string when there is nothing to press. `Frame` drops such entries, so the falsy
 * types belong here.
 */
type Key = [action: string, label: string, main?: 'main'] | false | null | '' | 0

/**
 * A tag that is not listed gets no class and is drawn plain, as 雨天 is.
 */
const TAG_LOOKS: Record<string, string> = {
  顺路: 'good',
  高价: 'good',
  加急: 'hot',
  汤品: 'hot',
  远单: 'hot',
  门禁: 'ban',
}
/**
 * For the idle and inside cards. A task card has only the family key, because its top block
 * already opens `page:shift`.
 */
const PAGES: Key[] = [
  ['page:shift', '本班'],
  ['page:family', '家人群'],
]

/**
 * Joins figure and unit for running text. The navigation strip calls `formatDistance` itself for
 * the next turn, since it draws the unit smaller there.
 */
export function distanceText(metres: number): string {
  const { value, unit } = formatDistance(metres)
  return value + unit
}

/**
 * Both limits are exclusive and must be on the scale of the value: an offer's share of 0.25 with
 * limits 0.25 and 0.5 is 'warn', a steadiness of 60 with limits 30 and 60 is 'ok'.
 */
const gaugeTone = (value: number, bad: number, warn: number) => (value < bad ? 'bad' : value < warn ? 'warn' : 'ok')

export const Stage = ({ stage }: Pick<OrderChip, 'stage'>) => (
  <i class={`rp-stage ${stage}`}>{stage === 'pickup' ? '取' : '送'}</i>
)

/**
 * What else a caller passes, such as `aria-label`, reaches the button through the spread.
 * TypeScript doesn't check hyphenated attributes against the props below. `data-act` and `onClick`
 * stand after the spread, so no caller can replace them.
 */
export const Press = ({
  action,
  act,
  class: look = '',
  ...button
}: {
  action: string
  act: Act
  class?: string
  children: ComponentChildren
}) => <button type="button" class={`rp-press ${look}`} {...button} data-act={action} onClick={() => act(action)} />

interface FrameProps {
  kind: string
  keys?: Key[]
  /**
   * Without it no key is drawn, whatever `keys` holds; drop, busy and paid cards leave it out.
   */
  act?: Act
  children: ComponentChildren
}

function Frame({ kind, keys = [], act, children }: FrameProps) {
  // When nothing is left the whole row goes, not just its buttons: a shop with `report` false
  // passes `[false]` and gets no empty bar.
  const shown = keys.filter(key => !!key)
  return (
    <div class={`rp-card ${kind}`}>
      <div class="rp-scroll">{children}</div>
      {act && shown.length > 0 && (
        <div class="rp-keys">
          {shown.map(([action, label, main]) => (
            <Press key={action} class={main} action={action} act={act}>
              {label}
            </Press>
          ))}
        </div>
      )}
    </div>
  )
}

/**
 * Draws nothing for an empty string, false, 0 or undefined, so that cards can pass a condition
 * straight in. An offer with `carrying` 0 passes 0 here, which Preact would otherwise print as a
 * figure.
 */
const Line = ({ look = '', children }: { look?: string; children?: string | false | 0 }) =>
  children ? (
    <p class={`rp-line ${look}`}>
      <Phrase>{children}</Phrase>
    </p>
  ) : null

const Heading = ({ icon, children }: { icon: string; children: string }) => (
  <h3>
    <DeliveryActionIcon name={icon} />
    {children}
  </h3>
)

/** One that rings is told in brief: the map above it has to show the detour. */
function Offer({ card, act }: Props<Cards.OfferCard>) {
  const { carrying, count, eta, left, ring, share, tags } = card
  // Taking the offer is not among the keys; the phone's slide stands below the card for that.
  // Skipping names the offer by its id, while the other two actions carry none.
  const keys: Key[] = [
    card.browse && ['browse-close', '回到手上的单'],
    count > 1 && ['offer-next', '换一单'],
    [`offer-skip:${card.id}`, '忽略'],
  ]
  // The gauge wants percent and `share` is a fraction: 0.48 fills 48 and is 'warn', being under
  // 0.5. While the offer rings, `how` moves up beside the tags, and preparation time, time limit
  // and load are left out. The `eta` line stays in both forms.
  return (
    <Frame kind="offer" keys={keys} act={act}>
      <header>
        <b class="rp-pay">{card.pay}</b>
        <small>准时 +{card.bonus}</small>
        <RingGauge value={share * 100} tone={gaugeTone(share, 0.25, 0.5)} label={`${left} 秒后被别人抢走`}>
          <b>{left}</b>
        </RingGauge>
      </header>
      <p class="rp-tags">
        {count > 1 && <span>{`${card.index}/${count}`}</span>}
        {tags.map(tag => (
          <span key={tag} class={TAG_LOOKS[tag]}>
            {tag}
          </span>
        ))}
        {ring && card.how}
      </p>
      <p class="rp-stop">
        <Stage stage="pickup" />
        <b>{card.merchant}</b>
        <small>{distanceText(card.toShop)}</small>
      </p>
      <p class="rp-stop">
        <Stage stage="deliver" />
        <b>{card.address}</b>
        <small>{distanceText(card.distance)}</small>
      </p>
      {!ring && (
        <p class="rp-line">
          <Phrase>{card.how} · </Phrase>
          <span class={card.slow ? 'warn' : ''}>
            <Phrase>{card.prep}</Phrase>
          </span>
          <Phrase> · 限时 {card.limit} 分钟</Phrase>
        </p>
      )}
      <Line look={eta?.tone}>{eta?.text}</Line>
      <Line>{!ring && carrying && `手上 ${carrying}/${card.capacity} 单`}</Line>
    </Frame>
  )
}

/**
 * An empty `net` hides all three figures, the delivered and on-time counts too.
 */
const Idle = ({ card, act }: Props<Cards.IdleCard>) => (
  <Frame kind="idle" keys={PAGES} act={act}>
    <header>
      <i class={`rp-radar ${card.over ? 'off' : ''}`} />
      <h3>{card.title}</h3>
    </header>
    <Line>{card.sub}</Line>
    {card.net && (
      <p class="rp-figures">
        {[
          [card.net, '本班净收入'],
          [card.delivered, '已送'],
          [card.onTime, '准时'],
        ].map(([figure, name]) => (
          <small key={name}>
            <b>{figure}</b>
            {name}
          </small>
        ))}
      </p>
    )}
    <Line look="warn">{card.rush}</Line>
    <Line>{`${card.rank} · 服务分 ${card.service}`}</Line>
  </Frame>
)

function Task({ card, act }: Props<Cards.TaskCard>) {
  const { combo, next, offers, transfer } = card
  // Offers nearby push this text out, even the one for the end of the mealtime, as the main key
  // then tells of them. With 3 offers and no combo the last line is empty and vanishes; with none,
  // 1 of 4 carried and a combo of 3 it reads 手上 1/4 单 · 连击 ×3.
  const load = !offers && (card.over ? '饭点结束，送完收工' : `手上 ${card.carrying}/${card.capacity} 单`)
  const keys: Key[] = [
    offers && ['offers', `附近 ${offers} 单`, 'main'],
    transfer && [`transfer:${transfer.id}`, '转单'],
    ['page:family', '家人群'],
  ]
  // The ring takes 'bad' where the model says 'late', so that one tone is translated. `steady` is
  // compared with null because 0 is a real reading and must show its gauge. Events and remaining
  // stops are keyed by text and by id, so neither may repeat within a card.
  return (
    <Frame kind="task" keys={keys} act={act}>
      <Press class="rp-gauged" action="page:shift" act={act}>
        <RingGauge value={next.share * 100} tone={next.tone === 'late' ? 'bad' : next.tone} label={next.due}>
          <b>{next.mins}</b>
        </RingGauge>
        <span>
          <small class="rp-tags">
            {next.stage === 'pickup' ? '去取餐' : '去送餐'}
            {next.type && <span class="hot">{next.type}</span>}
          </small>
          <b>{next.name}</b>
          <small>{next.sub}</small>
        </span>
      </Press>
      {next.steady !== null && (
        <div class="rp-gauged">
          <RingGauge value={next.steady} tone={gaugeTone(next.steady, 30, 60)} label="端稳" />
          <small>
            <b>端稳</b> 别急刹、别急转、慢慢上路沿
          </small>
        </div>
      )}
      {next.events.map(event => (
        <Line key={event} look={event.startsWith('门禁') ? 'late' : 'note'}>
          {event}
        </Line>
      ))}
      {card.rest.map(({ id, name, short, stage, tone }) => (
        <Press key={id} class="rp-stop" action={`target:${id}`} act={act}>
          <Stage stage={stage} />
          <b>{name}</b>
          <small class={tone}>{short}</small>
        </Press>
      ))}
      <Line>{[load, combo && `连击 ×${combo}`].filter(Boolean).join(' · ')}</Line>
    </Frame>
  )
}

/**
 * `ready` counts the meals handed out: at 0 the wait in seconds is shown, at 1 the call to slide,
 * and from 2 also how many are picked up together.
 */
const Shop = ({ card: { name, drops, ready, wait, report }, act }: Props<Cards.ShopCard>) => (
  <Frame kind="spot" keys={[report && ['report', '报备出餐慢', 'main']]} act={act}>
    <Heading icon="bag">{name}</Heading>
    <Line>{`到店取餐 · 送 ${drops.join('、')}`}</Line>
    {ready > 0 ? (
      <Line look="ok">{`出餐了，停稳后滑动取餐${ready > 1 ? `（${ready} 份一起取）` : ''}`}</Line>
    ) : (
      <div class="rp-gauged">
        <RingGauge tone="off" label="出餐中">
          <b>{wait}</b>
        </RingGauge>
        <span>
          <b>出餐中</b>
          <small>{`还要约 ${wait} 秒，可以先下车等`}</small>
        </span>
      </div>
    )}
  </Frame>
)

/**
 * It takes no `act`, so it has no keys. With `buy` the bag replaces the door and the words about
 * being downstairs go. An empty note or hint leaves no gap, as `Line` skips it.
 */
const Drop = ({ card: { name, how, buy, water, note, hint } }: Props<Cards.DropCard>) => (
  <Frame kind="spot">
    <Heading icon={buy ? 'bag' : 'door'}>{name}</Heading>
    <Line>{`${buy ? '' : '到楼下了 · '}${how}${water ? ' · 带着顾客要的水' : ''}`}</Line>
    <Line look="note">{note && `备注：${note}`}</Line>
    <Line look="ok">{hint}</Line>
  </Frame>
)

/** What the customer wishes stands in the strip above. */
const Inside = ({ card: { done, lift, name, room }, act }: Props<Cards.InsideCard>) => (
  <Frame kind="inside" keys={PAGES} act={act}>
    <i class="rp-emblem">
      <DeliveryActionIcon name={done ? 'bike' : lift ? 'lift' : 'walk'} />
    </i>
    <h3>{done ? <Phrase>送到了，下楼回到车旁</Phrase> : room}</h3>
    <Line>{done ? name : `送上楼 · ${name}`}</Line>
  </Frame>
)

const Busy = ({ card: { label, progress } }: Props<Cards.BusyCard>) => (
  <Frame kind="busy">
    <Heading icon="run">{label}</Heading>
    <ProgressBar value={progress} max={1} label={label} />
  </Frame>
)

/**
 * `late` is in minutes, and 0 means on time. `stars` must be whole and from 0 to 5: `repeat`
 * throws on a negative count, so 6 would break the card, and 4.6 would draw only four signs. The
 * chips are keyed by label, so two may not share one.
 */
const Paid = ({ card: { late, total, chips, stars, comment, name } }: Props<Cards.PaidCard>) => (
  <Frame kind="paid">
    <Line look={late ? 'late' : 'ok'}>{`${late ? `超时 ${late} 分钟送达` : '准时送达'} · 本单到手`}</Line>
    <b class="rp-pay">{total}</b>
    <div class="rp-bill">
      {chips.map(({ label, amount, cut }) => (
        <p key={label} class={cut ? 'late' : ''}>
          {label} <b>{amount}</b>
        </p>
      ))}
    </div>
    <p class="rp-stars" role="img" aria-label={`${stars} 星`}>
      {'★'.repeat(stars) + '☆'.repeat(5 - stars)}
    </p>
    <p class="rp-quote">「{comment}」</p>
    <Line>{name && `${name}的顾客`}</Line>
  </Frame>
)

/**
 * Serves calls and messages alike; `kind` picks the icon and adds a class. An empty `no` leaves
 * the customer's wish with one answer. `progress` runs from 0 to 1.
 */
const Customer = ({ card: { kind, label, name, text, progress, yes, no }, act }: Props<Cards.CustomerCard>) => (
  <Frame kind={`customer ${kind}`} keys={[no && ['cust-no', no], ['cust-yes', yes, 'main']]} act={act}>
    <i class="rp-emblem">
      <DeliveryActionIcon name={kind === 'call' ? 'phone' : 'bag'} />
    </i>
    <Line>{label}</Line>
    <h3>{name}</h3>
    <p class="rp-quote">「{text}」</p>
    <ProgressBar value={progress} max={1} label={label} />
  </Frame>
)

/**
 * Keyed by the card's `kind`. As call and water share a component, going from one to the other
 * updates it in place, while other changes of kind build a new card.
 */
const VIEWS = {
  ...{ offer: Offer, idle: Idle, task: Task, shop: Shop, drop: Drop },
  ...{ inside: Inside, busy: Busy, paid: Paid, call: Customer, water: Customer },
}

export function DeliveryPhoneCard({ card, act }: Props<Cards.Card>) {
  // Each view accepts its own card only, and TypeScript can't see that the lookup pairs them
  // rightly, hence the cast. It also silences the check: a kind with no entry above would give
  // undefined here instead of a component.
  const View = VIEWS[card.kind] as (props: Props<Cards.Card>) => ComponentChildren
  return <View card={card} act={act} />
}
