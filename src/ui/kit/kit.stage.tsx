/*
 * Shows the kit's parts side by side with made-up data, each group under a name in the object
 * given to `gallery`. Parts that only need props are written straight into that object; those that
 * need a ref, state or a controller have a small component here: `Sheet`, `Verdict` and `Slide`.
 * Most actions end in `say`, which logs them, so nothing is bought or saved by these handlers.
 * `Verdict` and `Slide` answer their actions with state instead, so that they can be played again
 * and again.
 */
import type { ComponentChildren } from 'preact'
import { useLayoutEffect, useRef, useState } from 'preact/hooks'
import { Frame, gallery } from '../gallery/gallery.fixture'
import { hic } from '../icons/draw'
import { HICON } from '../icons/table'
import { Button } from './button'
import { Card } from './card'
import { VirtualJoystick } from './driving/joystick'
import { DeliveryReverseChip } from './driving/reverse-chip'
import { DriveStatusHUD } from './driving/status-hud'
import { AccidentVerdict } from './driving/verdict-card'
import { EnergyKindIcon } from './energy/energy-icon'
import { EnergyVehicleLine } from './energy/energy-line'
import { projectEnergyVehicle } from './energy/energy-texts'
import { ItemCard } from './garage/item-card'
import { type AssistRow, VehicleAssist } from './garage/vehicle-assist'
import { CurrentVehicleBar } from './garage/vehicle-bar'
import { AdjustmentPanel } from './gestures/adjustment-panel'
import { AdjustmentHandles, PhoneToggleButton } from './gestures/handles'
import { elementPoint } from './gestures/rotation'
import { createPhoneSlideController, SLIDE_AT_REST } from './gestures/slide'
import { SlideBar } from './gestures/slide-bar'
import { AppSheetFrame } from './modals/app-sheet'
import { ConfirmDialog, confirm } from './modals/confirm'
import { PendingNotice } from './pending-notice'
import { AppIcon } from './pictures/app-icon'
import { AtlasImage } from './pictures/atlas-image'
import { DeliveryActionIcon } from './pictures/rider-icons'
import { atlasSprite, vehicleSprite } from './pictures/sprites'
import { ProgressBar } from './progress-bar'
import { AdTrialPrompt } from './receipt/ad-trial'
import { FollowAuthor } from './receipt/follow-author'
import { CityKingLine } from './receipt/rank-line'
import { ReceiptDetails, ReceiptRow, SummaryLayout } from './receipt/receipt'
import { ShareButton } from './receipt/share-button'
import { RingGauge } from './ring-gauge'

/**
 * Takes the action's name as a string; an answer of another type has to be converted first, as the
 * question below does with `String(yes)`.
 */
const say = (action: string) => console.info(action)

/**
 * Wraps when the width runs out, so a group may grow by another example without a change to its
 * layout.
 */
const Row = ({ children }: { children: ComponentChildren }) => (
  <div style="display: flex; flex-wrap: wrap; align-items: center; gap: var(--s-3)">{children}</div>
)

/**
 * One row for each side of the choice: bought and switched on, and not bought with a reason why it
 * can't be. Both actions name `c2`, and `Sheet` puts the rows under that card only; move them and
 * the names must move too.
 */
const assists: AssistRow[] = [
  {
    action: 'assist:taxi:c2:aeb',
    name: '自动刹车',
    note: '快撞上时帮你踩一脚',
    label: '关闭',
    bought: true,
    enabled: true,
  },
  {
    action: 'assist:taxi:c2:cruise',
    name: '定速巡航',
    note: '跟着前车走，脚可以歇歇',
    label: '¥420 购买',
    bought: false,
    enabled: false,
    disabled: true,
    why: '存款还差 ¥30.0',
  },
]

/**
 * Lives outside the component, so each replay gets the same object. The casts keep the literal and
 * tuple types: without them TypeScript would widen `side` to `string` and `seal` to `string[]`.
 */
const verdict = {
  id: 1,
  who: '出租车师傅',
  sub: '出租车 · 碰撞 32 km/h',
  events: [
    { side: 't' as const, text: '你怎么开的车？我直行！', p: 62, gap: 900 },
    { side: 'y' as const, text: '我也是直行，你从左边并过来的', p: 44, gap: 900 },
    { side: 'y' as const, text: '记录仪：对方压实线变道', p: 20, gap: 700, key: true, hold: true },
  ],
  p: 0,
  c: '实线变道，对方全责',
  verdict: 'them' as const,
  seal: ['对方', '全责'] as [string, string],
  amount: { minor: 235, before: '对方保险赔你 ¥', tone: 'pos' as const },
  lines: [['车修好了，继续接单', 'mut'] as [string, '' | 'mut' | 'neg']],
  sound: true,
}

/**
 * Four cards, each in another state. The names, products and energy levels are read by the card's
 * index, so a new id needs an entry in each of those lists, and a sprite, as the `!` lets a
 * missing one through. Index 0 is in use and has no price; index 1 costs 1 * 4800 and can be
 * bought; 2 and 3, at 9600 and 14400, are disabled with a reason. Index 1 is also the one electric
 * car, with a level of 0.22.
 */
function Sheet({ land }: { land?: boolean }) {
  // Made anew for each mounted sheet: the gallery holds an upright and a landscape one, and each
  // has its own body.
  const body = useRef<HTMLDivElement>(null)
  return (
    <Frame land={land}>
      <AppSheetFrame
        app="garage"
        title="车库"
        sub="换一辆，换一种脾气"
        icon={hic('garage')}
        body={body}
        onClose={() => say('close')}
      >
        <div style="display: grid; gap: var(--s-3)">
          {['c1', 'c2', 'c3', 'c4'].map((id, i) => (
            <ItemCard
              key={id}
              name={['老伙计', '晨风 EV', '行政款', '轻跑'][i]}
              product={['燃油轿车', '纯电轿车', '商务轿车', '运动轿车'][i]}
              heading={
                <>
                  <AtlasImage sprite={vehicleSprite(id)!} width={60} height={40} />
                  <b>{['老伙计', '晨风 EV', '行政款', '轻跑'][i]}</b>
                  <small>{['燃油轿车', '纯电轿车', '商务轿车', '运动轿车'][i]}</small>
                </>
              }
              button={
                i
                  ? {
                      label: `¥${i * 4800} 购买`,
                      className: 'buy',
                      action: `buy:${id}`,
                      disabled: i > 1,
                      why: '存款还差 ¥2,300',
                    }
                  : { label: '驾驶中', className: 'using', disabled: true }
              }
              footer={i === 1 && <VehicleAssist rows={assists} onAction={say} />}
              onAction={say}
            >
              <p>城里极速 {80 + i * 10} km/h</p>
              <EnergyVehicleLine
                energy={projectEnergyVehicle({
                  kind: i === 1 ? 'ev' : 'fuel',
                  level: [0.72, 0.22, 0.05, 1][i],
                  rangeKm: 88,
                  fullRangeKm: 420,
                })}
              />
            </ItemCard>
          ))}
        </div>
      </AppSheetFrame>
    </Frame>
  )
}

/**
 * The button that closes the verdict starts it over. A new `key` makes Preact throw the old card
 * away and mount a fresh one, state and all; with the same key the card would keep the state in
 * which it ended.
 */
function Verdict() {
  // Goes 0, 1, 2 and so on. It serves as the key and nothing else, and other actions than
  // `verdict-ok` leave it alone.
  const [round, again] = useState(0)
  return (
    <div style="width: 260px; height: 420px">
      <AccidentVerdict key={round} v={verdict} onAction={action => action === 'verdict-ok' && again(round + 1)} />
    </div>
  )
}

/**
 * A bar that really slides, above one that is blocked. The controller sends parts of the look
 * through `setSlide`, they are merged into `state`, and `SlideBar` draws it. A full slide acts
 * after 90 ms, raises the count, and 800 ms later the knob goes home for the next try.
 */
function Slide() {
  // `SlideBar` hands this on to its button, which is the controller's host and holds the knob.
  const bar = useRef<HTMLButtonElement>(null)
  const [state, setState] = useState(SLIDE_AT_REST)
  const [accepted, accept] = useState(0)
  // Refs are set by the time a layout effect runs, so `bar.current` is there. The empty list keeps
  // one controller for the life of the component; a new one at each render would drop the drag,
  // since every move of the knob renders again.
  useLayoutEffect(() => {
    // The callbacks below belong to the first render and would see its `state` and `accepted` for
    // good. That is why both setters are given a function of the newest value.
    const slide = createPhoneSlideController({
      host: bar.current!,
      view: { setSlide: part => setState(now => ({ ...now, ...part })) },
      // Called for the bar's corners at a press and for the finger at each move, so both are
      // measured in the same pixels. On a page turned by a quarter, `elementPoint` swaps the axes
      // and x still runs along the bar.
      point(pointer) {
        // The page must have an element with the id `app`, since its box is read at once.
        const [x, y] = elementPoint(pointer, document.querySelector('#app')!)
        return { x, y }
      },
      // The task never changes and is always allowed, so here a slide fails only by the finger:
      // too short, cancelled or lost.
      action: () => 'accept',
      allowed: () => true,
      onAction() {
        // The label tells the count from the first slide on; at 0 it still asks for the slide.
        accept(count => count + 1)
        // The controller leaves the knob at the end with `done` set until someone calls `reset`.
        // If the component goes before the 800 ms are over, `reset` finds the controller destroyed
        // and leaves the view alone.
        setTimeout(slide.reset, 800)
      },
    })
    // Takes the listeners off the window as well as the bar, and calls off an action still
    // waiting. It needs no `this`, so it can be handed over bare.
    return slide.destroy
  }, [])
  // The second bar has no controller and stays at rest. As it is disabled, `why` stands where its
  // label would.
  return (
    <div style="display: grid; gap: var(--s-2)">
      <SlideBar bar={bar} state={state} label={accepted ? `接了 ${accepted} 单` : '滑动接单'} />
      <SlideBar state={SLIDE_AT_REST} label="滑动取餐" disabled why="先停稳，再滑动取餐" />
    </div>
  )
}

/**
 * The elements are made when the module loads, but their components run only once they are drawn.
 * The icons come from the keys of `HICON`, so a new one shows up by itself; `go` is left out. The
 * rings go past both ends on purpose of show: one has 135, one no value at all. The adjustment
 * panel gets a style of its own that sets it to `display: block`, bound to `.adjusting` so that it
 * reaches no panel outside that box.
 */
export default gallery({
  buttons: (
    <Row>
      <Button class="primary" action="go" onAction={say}>
        就这样，出发
      </Button>
      <Button action="later" onAction={say}>
        等一下
      </Button>
      <Button class="quiet" action="more" onAction={say}>
        明细 ›
      </Button>
      <Button class="small" action="small" onAction={say}>
        换这辆
      </Button>
      <Button action="no" disabled onAction={say}>
        不能按
      </Button>
      <Button action="no" disabled why="存款还差 ¥30" onAction={say}>
        说得出原因
      </Button>
      <Button action="ask" onAction={() => confirm('提前收车？\n今天的单就到这里。').then(console.info)}>
        问一句
      </Button>
      <ShareButton onAction={say} />
      <ShareButton busy onAction={say} />
    </Row>
  ),
  cards: (
    <div style="display: grid; grid-template-columns: 1fr 1fr; gap: var(--s-3)">
      <Card
        caption="存款"
        aside="明细 ›"
        figure="¥2,846.5"
        line="服务分 4.87 · 银牌 II"
        action="ledger"
        onAction={say}
      />
      <Card caption="本周小目标" aside="第 2 周" figure="¥930" unit="/ ¥1,500" line="妈：晚上炖了排骨">
        <ProgressBar value={930} max={1500} label="本周小目标" />
      </Card>
    </div>
  ),
  'slide bars': <Slide />,
  'icons on their plates': (
    <Row>
      {Object.keys(HICON)
        .filter(id => id !== 'go')
        .map(id => (
          <AppIcon key={id} app={id} icon={hic(id)} lively />
        ))}
    </Row>
  ),
  rings: (
    <Row>
      <RingGauge value={72} />
      <RingGauge value={38} tone="warn" />
      <RingGauge value={8} tone="bad" pulse />
      <RingGauge value={55} tone="load" />
      <RingGauge value={135} />
      <RingGauge tone="off" />
      <RingGauge value={64} size="hud">
        <EnergyKindIcon kind="ev" />
      </RingGauge>
      <RingGauge value={20} tone="warn" size="hud">
        <EnergyKindIcon kind="fuel" />
      </RingGauge>
    </Row>
  ),
  question: (
    <Frame>
      <ConfirmDialog message={'买下「晨风 EV」？\n¥4,800 从存款里付。'} onAnswer={yes => say(String(yes))} />
    </Frame>
  ),
  sheet: <Sheet />,
  'sheet, landscape': <Sheet land />,
  verdict: <Verdict />,
  receipt: (
    <Frame>
      <SummaryLayout
        actions={
          <>
            <Button class="primary" action="home" onAction={say}>
              回家
            </Button>
            <ShareButton onAction={say} />
            <AdTrialPrompt
              paper
              trial={{ title: '接受广告之神的试炼', note: '看一段，下一班多一份加护', hide: '不再显示' }}
              onAction={say}
            />
          </>
        }
      >
        <ReceiptRow label="车费" value="¥318" />
        <ReceiptDetails
          details={[{ label: '早高峰奖', amount: '+¥24' }, { label: '闲聊', amount: 0 }, { label: '今天没有罚单' }]}
        />
        <ReceiptRow label="油费" value="-¥42.5" negative />
        <ReceiptRow label="到手" value="¥275.5" tone="pos" />
        <CityKingLine
          line={{ title: '养家周榜', tag: '刷新周纪录', sub: '离前一名还差 ¥18', rank: 3, rise: 4 }}
          onAction={say}
        />
        <FollowAuthor receipt follow={{ status: 0 }} onAction={say} />
      </SummaryLayout>
    </Frame>
  ),
  'leaderboard lines': (
    <div style="display: grid; gap: var(--s-2)">
      <CityKingLine line={{ pending: true, text: '正在查名次…' }} onAction={say} />
      <CityKingLine line={{ title: '养家周榜', over: true }} onAction={say} />
      <CityKingLine line={{ title: '养家周榜', rank: 1, note: '守住了！' }} onAction={say} />
    </div>
  ),
  notices: (
    <div style="display: grid; gap: var(--s-3)">
      <PendingNotice title="保存待确认" message="存储空间不够，腾一点再试。" retryLabel="重试保存" />
      <CurrentVehicleBar name="晨风 EV" spec="载重 800 kg" onAction={say} />
      <FollowAuthor follow={{ status: 1 }} onAction={say} />
    </div>
  ),
  'over the street': (
    <div style="display: grid; gap: var(--s-3); padding: var(--s-4); border-radius: var(--r-2); background: linear-gradient(#7db3de, #d8c9ae 60%, #77736a)">
      <DriveStatusHUD prefix="demo-" model={{ clock: '09:42', money: '今日 ¥186.4' }} onAction={say} />
      <Row>
        <VirtualJoystick />
        <div>
          {(['back', 'gas', 'hold', 'idle'] as const).map((kind, i) => (
            <p key={kind} style="margin: 0 0 var(--s-1)">
              <DeliveryReverseChip
                r={{ kind, text: ['正在倒车', '先松开油门', '按住倒车', '往下拉倒车'][i], p: 0.6 }}
              />
            </p>
          ))}
        </div>
      </Row>
      <Row>
        <AdjustmentHandles prefix="demo" label="方向盘" compact />
        <PhoneToggleButton collapsed />
        <PhoneToggleButton />
      </Row>
      <Row>
        {['bell', 'brake', 'run', 'bike', 'walk', 'bag', 'box', 'door', 'lift', 'phone'].map(name => (
          <DeliveryActionIcon key={name} name={name} />
        ))}
      </Row>
    </div>
  ),
  'adjusting a control': (
    <div class="adjusting">
      <style>{'.adjusting .adjust-panel { display: block }'}</style>
      <AdjustmentPanel
        id="demo-edit"
        title="调整方向盘"
        help="拖动移动，拉角放大缩小。"
        firstHelp="第一次调，慢慢来。"
        resetAction="reset"
        doneAction="done"
      />
    </div>
  ),
  'shop pictures': (
    <Row>
      {['bread', 'coffee', 'noodles', 'snack', 'water'].map(id => (
        <AtlasImage key={id} sprite={atlasSprite('sa-store', id)!} width={56} height={56} />
      ))}
    </Row>
  ),
})
