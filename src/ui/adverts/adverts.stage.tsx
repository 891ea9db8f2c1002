/*
 * Sets up sample scenes of the sheet, the list and the badge from one made-up career and taxi
 * shift. The facts pass through the same projections that the running game uses, so a change in
 * those shows here too, and presses are merely logged to the console.
 */
import type { TaxiShift } from '../../career/record'
import { newGame } from '../../shell/save/defaults'
import { Frame, gallery } from '../gallery/gallery.fixture'
import '../kit/driving/status-hud.css'
import { AdBuffHud } from './badge'
import { AdBuffList } from './list'
import { type BuffFacts, projectBadge, projectBuffs } from './models/buffs'
import { AdBuffSheet } from './views'

const say = (action: string) => console.info(action)

const career = newGame().career
// With the invitation hidden, the list outside a pause offers the button that brings it back; over
// a pause it does not.
career.adTrialOff = true
career.adBuff = { day: 0, views: {}, stored: { income: 3, tip: 1 } }
/**
 * Just the kind and the blessings are filled in; the cast hides that other fields are undefined.
 */
const shift = {
  kind: 'day',
  adBuff: { active: { income: { snap: 0 }, energy: { snap: 0 }, rescue: { snap: 0 } } },
} as TaxiShift

const facts: BuffFacts = {
  career,
  careerId: 'taxi',
  shift,
  paused: true,
  locked: false,
  claim: null,
  note: '招财已加身，本班生效',
  fresh: null,
}

const badge = (blessed: TaxiShift) => (
  <div class="drive-status-hud">
    <AdBuffHud model={projectBadge(career, 'taxi', blessed)} onAction={say} />
  </div>
)

export default gallery({
  'over the pause': (
    <Frame>
      <AdBuffSheet model={projectBuffs(facts)} onAction={say} />
    </Frame>
  ),
  'a save that failed, on the home screen': (
    <Frame>
      <AdBuffList
        snapshot={projectBuffs({
          ...facts,
          paused: false,
          note: '',
          claim: { id: 'tip', phase: 'error', paused: false, career: 'taxi' },
        })}
        onAction={say}
      />
    </Frame>
  ),
  'over the pause, on its side': (
    <Frame land>
      <AdBuffSheet model={projectBuffs(facts)} onAction={say} />
    </Frame>
  ),
  'three blessings, and none': (
    <div>
      {badge(shift)}
      {badge({ ...shift, adBuff: undefined })}
    </div>
  ),
})
