import { normalizeVolumes } from '../../cabin/volumes'
import { fixLedger } from '../../career/ledger'
import type { Career, Save } from '../../career/record'
import { buildProfile } from '../../core/build-profile'
import { saveVersion } from '../../core/save-version'
import { newEstate } from '../../family/home/estate'
import { newFam } from '../../family/record'
import { saveRules } from './rules'

/** What a stored career lacks is taken from here. */
export const newCareer = (): Career => ({
  cash: 0,
  score: 4.8,
  trips: 0,
  net: 0,
  days: 0,
  grow: 0,
  best: null,

  cars: ['c1'],
  car: 'c1',
  charms: ['ping'],
  charm: 'ping',
  horns: ['std'],
  horn: 'std',
  glows: ['none'],
  glow: 'none',
  titles: {},
  titleGuideUnlocked: false,
  roads: {},

  sound: true,
  music: true,
  vibration: true,
  soundVolumes: normalizeVolumes(),

  tut: false,
  land: true,
  orientSet: false,
  wheelL: true,
  wheelSet: false,
  whSet: false,
  seenVer: '',
  steerReal: false,
  autoBlink: false,
  rainFx: true,
  kingFx: true,
  kingSfx: 'normal',
  quality: 'auto',
  chatFrequency: 'normal',
  chatBubbleSize: 'normal',
  uiSize: '',
  listen: 'all',
  playlist: [],
  lvNew: 0,

  taxiShifts: 0,
  hwDone: [],
  daily: null,
  regs: {},

  homeEstate: newEstate(),
  fam: newFam(),
})

/** The save of someone who plays for the first time. */
export function newGame(): Save {
  const career = { ...newCareer(), cash: buildProfile.initialCash ?? 0 }
  if (buildProfile.freightUnlocked) {
    career.freightAppInstalled = true
    saveRules.freight.app.ensure(career)
  }
  // Before any money moves, or that would count as the opening sum and once more as what it is.
  fixLedger(career)
  return { v: saveVersion.first, career, shift: null, challenge: null }
}
