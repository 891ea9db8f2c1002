/*
 * Shows the refuelling sheet and the rescue dialog in fixed states, without a drive behind them.
 * An entry may lay changed fields over a base; the view is then projected to a model and rendered
 * with the real component. Actions only reach the console, so pressing a button moves nothing on.
 */
import '../../ui/cockpit/overlay/controls.css'
import { Frame, gallery } from '../../ui/gallery/gallery.fixture'
import { energyView } from '../../ui/phone/models/phone-drive.fixture'
import { options } from '../refuelling'
import { profile } from '../vehicles'
import type { EnergyView, RefuelSessionView } from '../view'
import { projectEnergyRescue } from './models/rescue'
import { projectEnergySheet } from './models/sheet'
import { EnergyRescue } from './rescue'
import { EnergySheet } from './sheet'

const say = (action: string) => console.info(action)

/**
 * The numbers agree by hand: 22% to 80% takes 2 minutes of preparing and 58 × 0.3 of charging,
 * 19.4 in all. Only the options are calculated, so a new level means new figures here too.
 */
const session: RefuelSessionView = {
  phase: 'choose',
  stationName: '顺路能源 · 文化路站',
  typeLabel: '充电站',
  vehicleLabel: '云雀 · 电',
  isEv: true,
  fromLevel: 0.22,
  targetLevel: 0.8,
  level: 0.22,
  paidMinor: 0,
  minutesDone: 0,
  minutesTotal: 19.4,
  option: 'p80',
  options: options(profile('taxi:c2')!, 0.22, { carrying: true, needKm: 60 }),
  warning: '',
  rangeFromKm: 88,
  rangeToKm: 320,
  receipt: null,
}

function Sheet({ more, compact }: { more?: Partial<RefuelSessionView>; compact?: boolean }) {
  const model = projectEnergySheet(energyView({ session: { ...session, ...more } }))!
  return (
    <div class="drive-controls">
      <section id="energy-sheet">
        <EnergySheet model={model} initialCompact={compact} onAction={say} />
      </section>
    </div>
  )
}

/**
 * The 22 minutes are a battery's 21.5, rounded: 15 of waiting, 2 of preparing, and 15% at 0.3
 * each.
 */
function Rescue({ more }: { more?: Partial<EnergyView['stranded']> }) {
  const stranded = { isEv: true, priceMinor: 450, minutes: 22, carrying: true, waiting: false, progress: 0, ...more }
  return (
    <div class="drive-controls">
      <div id="energy-rescue">
        <EnergyRescue model={projectEnergyRescue(energyView({ stranded }))!} onAction={say} />
      </div>
    </div>
  )
}

/**
 * 'full already' leaves no option to choose, which shows the disabled start button. 'charging' is
 * at 47% after 9.6 minutes: 7.6 of them flow, at 0.3 a percent.
 */
export default gallery({
  'what to choose': (
    <Frame>
      <Sheet more={{ warning: '乘客在车上：补能期间不计费，乘客感受会下降' }} />
    </Frame>
  ),
  'full already': (
    <Frame>
      <Sheet more={{ fromLevel: 1, options: options(profile('taxi:c2')!, 1), rangeFromKm: 400, rangeToKm: 400 }} />
    </Frame>
  ),
  charging: (
    <Frame>
      <Sheet more={{ phase: 'running', level: 0.47, paidMinor: 130, minutesDone: 9.6 }} />
    </Frame>
  ),
  paid: (
    <Frame>
      <Sheet more={{ phase: 'done', level: 0.8, paidMinor: 310, minutesDone: 19.4, rangeToKm: 320 }} />
    </Frame>
  ),
  'run dry': (
    <Frame>
      <Rescue />
    </Frame>
  ),
  'help comes': (
    <Frame>
      <Rescue more={{ waiting: true, progress: 0.4 }} />
    </Frame>
  ),
  'on its side': (
    <Frame land>
      <Sheet />
    </Frame>
  ),
})
