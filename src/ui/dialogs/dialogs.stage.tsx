/*
 * Shows the dialogs of this folder in a gallery, each in a frame and in one fixed state. The
 * snapshots are written by hand and no game runs behind them: a press only prints its action, and
 * the picture stays as it was.
 */
import { Frame, gallery } from '../gallery/gallery.fixture'
import { helpItems } from '../home/help-texts'
import { OrientationPick } from './orientation-pick'
import { BusChallengeHelp, DrivingModeWarning, UiSizePick } from './question'
import { Tutorial } from './tutorial'

const say = (action: string) => console.info(action)
/**
 * The widest case, with both questions asked and the phone on its side; entries override only what
 * differs.
 */
const first = { portraitOnly: false, orient: true, land: true, left: true, actions: [] }
/**
 * An empty note leaves out the small line under a label, so only the second size carries one.
 */
const sizes = [
  ['std', '标准', ''],
  ['mid', '适中', '推荐'],
  ['big', '大', ''],
  ['xl', '特大', ''],
].map(([value, label, note]) => ({ value: value!, label: label!, note: note!, action: `size:${value}` }))

export default gallery({
  'the first visit': (
    <Frame>
      <OrientationPick snapshot={{ ...first, land: false }} onAction={say} />
    </Frame>
  ),
  'the first visit, on its side': (
    <Frame land>
      <OrientationPick snapshot={first} onAction={say} />
    </Frame>
  ),
  'the wheel has a new side': (
    <Frame>
      <OrientationPick snapshot={{ ...first, orient: false, land: false }} onAction={say} />
    </Frame>
  ),
  'before the first drive': (
    <Frame>
      <Tutorial snapshot={{ items: helpItems(), actions: ['ok'] }} onAction={say} />
    </Frame>
  ),
  'a harder way to steer': (
    <Frame>
      <DrivingModeWarning snapshot={{}} onAction={say} />
    </Frame>
  ),
  'excellent stops': (
    <Frame>
      <BusChallengeHelp snapshot={{}} onAction={say} />
    </Frame>
  ),
  'the size on a tablet': (
    <Frame>
      <UiSizePick snapshot={{ value: 'mid', options: sizes, actions: [] }} onAction={say} />
    </Frame>
  ),
})
