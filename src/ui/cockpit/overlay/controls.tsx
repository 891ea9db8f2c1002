// Everything fixed on the driving screen. Drawn once: from then on the read-outs write to the elements, the layout places
// them and the gestures find them, all by id.
import './controls.css'
import './instruments.css'
import './speedometer.css'
import './wheel.css'
import './pedals.css'
import '../edit/modes.css'
import { DriveStatusHUD } from '../../kit/driving/status-hud'
import { AdjustmentPanel } from '../../kit/gestures/adjustment-panel'
import { AdjustmentHandles } from '../../kit/gestures/handles'
import { CrownIcon, DoorIcon, HandIcon, LampIcon, ParcelIcon, TicketIcon } from './control-icons'
import { ColumnShroud, SteeringWheel } from './steering-wheel'

/** What tells the driver how he stands: orders, phone, and the meter of the top mode. */
const Status = ({ kingNeed }: { kingNeed: number }) => (
  <>
    <span id="turn-label" class="hidden" aria-hidden="true" />
    <div id="keeps" />
    <DriveStatusHUD />
    <button type="button" id="btn-orders" class="round-button" aria-label="接单设置">
      <HandIcon />
    </button>
    <div class="phone-slot" />
    <button type="button" id="btn-ticket" class="hidden">
      <TicketIcon />
      <b>24:00</b>
    </button>
    <div id="king" class="hidden" data-profile="taxi" aria-hidden="true">
      <div class="king-row">
        <CrownIcon />
        <ParcelIcon />
        <b class="king-title">王者</b>
        <span id="king-t">0/{kingNeed}</span>
      </div>
      <span class="king-cargo" />
      <div class="king-rings" />
      <div class="king-track">
        <i id="king-b" />
      </div>
      <div id="combo" class="hidden">
        <b>连击</b>
        <span id="combo-n">2</span>
      </div>
    </div>
    <div id="race" class="hidden" />
  </>
)

const Speedometer = () => (
  <div id="speedo">
    <svg id="ind-l" viewBox="0 0 24 24" aria-hidden="true">
      <path d="M11 4 3 12l8 8v-5h10V9H11z" />
    </svg>
    <b id="gear">R</b>
    <LampIcon id="ind-hl" />
    <svg id="ind-r" viewBox="0 0 24 24" aria-hidden="true">
      <path d="m13 4 8 8-8 8v-5H3V9h10z" />
    </svg>
    <div class="speed-row">
      <div id="sig" class="hidden">
        <i />
        <i />
        <i />
        <b id="sig-n" />
      </div>
      <b id="spd" class="spd-num">
        0
      </b>
      <div class="speed-side">
        <span class="limit" role="img" aria-label="限速 60">
          60
        </span>
        <small>km/h</small>
      </div>
    </div>
    <div id="spd-k" class="idle">
      <div class="boost-track">
        <i class="boost" />
      </div>
      <span />
    </div>
    <div id="energy-gauge" />
    <div class="speed-notes">
      <div id="assist-status" aria-live="polite">
        <span id="aeb-status" class="hidden">
          AEB 制动
        </span>
        <span id="regen-status" class="hidden">
          动能回收
        </span>
      </div>
      <div id="drain-status" class="hidden" />
    </div>
  </div>
)

const Stalks = () => (
  <>
    {/* The wiper stalk comes first: its root lies under the column cover of the other one. */}
    {/* biome-ignore lint/a11y/useSemanticElements: a lever is pushed and pulled, a button is not */}
    <div id="wstalk" role="group" aria-label="雨刮拨杆：点一下喷水，往下拨开雨刮，往上拨刮一下">
      <div id="wstk-arm" />
    </div>
    {/* biome-ignore lint/a11y/useSemanticElements: a lever is pushed and pulled, a button is not */}
    <div id="blinker" role="group" aria-label="转向灯拨杆：往上拨右转，往下拨左转">
      <div id="stk-arm" />
      <ColumnShroud />
    </div>
    <div id="lamps">
      <button type="button" aria-label="远光灯：点一下闪一下，连闪两下前车让道，长按开关远光">
        <LampIcon />
        <span>远光</span>
      </button>
    </div>
  </>
)

const Pedals = () => (
  <>
    <div id="brake" class="pedal">
      <span>刹车</span>
    </div>
    <div id="gas" class="pedal">
      <span>油门</span>
    </div>
    {/* biome-ignore lint/a11y/useSemanticElements: a fieldset can't be placed freely in every browser */}
    <div id="cruise-controls" class="hidden" role="group" aria-label="定速巡航">
      <button type="button" id="cruise-minus" class="hidden" aria-label="巡航减速 5 公里每小时">
        −
      </button>
      <button type="button" id="cruise-toggle" aria-pressed="false">
        定速
      </button>
      <button type="button" id="cruise-plus" class="hidden" aria-label="巡航加速 5 公里每小时">
        ＋
      </button>
    </div>
    {/* biome-ignore lint/a11y/useSemanticElements: a fieldset can't be placed freely in every browser */}
    <div id="gearbox" class="g-D" role="group" aria-label="挡位">
      <span data-g="R">R</span>
      <span data-g="D">D</span>
    </div>
    <button type="button" id="busdoor" data-act="bus:door" aria-label="车门已关闭，开门" aria-disabled="true">
      <DoorIcon />
      <span>开门</span>
    </button>
  </>
)

/** Frames, handles and panels by which the controls are moved and resized. */
const Adjustments = () => (
  <>
    <AdjustmentHandles prefix="wh" label="方向盘" />
    <AdjustmentPanel
      id="wedit"
      title="调整方向盘"
      help="按住方向盘拖动挪位置，拖斜箭头钮改大小；两根拨杆和车灯钮跟着一起动"
      firstHelp="第一次出车，先把方向盘摆到顺手的地方；以后在设置里「调整方向盘」还能改"
      resetAction="wreset"
      doneAction="wdone"
    />
    <AdjustmentHandles prefix="ped" label="踏板和档位" />
    <AdjustmentPanel
      id="pedit"
      title="调整踏板和档位"
      help="拖动踏板或档位挪位置，拖斜箭头改大小"
      resetAction="preset"
      doneAction="pdone"
    />
    <AdjustmentHandles prefix="sp" label="仪表盘" />
    <AdjustmentPanel
      id="spedit"
      title="调整时速、限速和红绿灯"
      help="拖动仪表盘或移动按钮挪位置，拖斜箭头钮改大小，可与其他控件重叠"
      resetAction="spreset"
      doneAction="spdone"
    />
    <AdjustmentHandles prefix="sml" label="左后视镜" />
    <AdjustmentHandles prefix="smr" label="右后视镜" />
    <AdjustmentPanel
      id="medit"
      title="调整左右后视镜"
      help="按住镜子拖动挪位置，拖斜箭头钮改大小；左右镜分开记，横竖屏各记一份"
      resetAction="mreset"
      doneAction="mdone"
    />
  </>
)

/** @param kingNeed points that the top mode takes */
export const DriveControls = ({ kingNeed }: { kingNeed: number }) => (
  <div class="drive-controls">
    <Status kingNeed={kingNeed} />
    <Speedometer />
    <div id="phone" />
    <section id="energy-sheet" class="hidden" aria-label="补能面板" />
    <div id="energy-rescue" class="hidden" />
    <AdjustmentHandles prefix="ph" label="手机" compact />
    <Stalks />
    <SteeringWheel />
    <button type="button" id="roof-button" aria-label="关闭敞篷车顶" aria-pressed="true">
      <img src="assets/roof-switch-v1.webp" alt="" />
      <span>关篷</span>
      <i />
    </button>
    <Pedals />
    <Adjustments />
  </div>
)
