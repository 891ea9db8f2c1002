// The one reader of stored saves: it judges every copy before it is played and every text before it is written. Damage
// that could cost the player his progress refuses the copy; everything optional is repaired. Nothing outside the result
// changes, and nothing depends on what was read before.

import { normalizeVolumes } from '../../cabin/volumes'
import { fixLedger } from '../../career/ledger'
import type { Career, Regular, Save, Shift, TaxiShift } from '../../career/record'
import { isCount, isNumber, isRecord } from '../../core/checks'
import { validKey } from '../../core/dates'
import { saveVersion } from '../../core/save-version'
import { mendProfile, migrateCareer as migrateEnergy } from '../../energy/records'
import { inspect as inspectEstate, migrateCareer as migrateEstate } from '../../family/home/estate'
import { fix } from '../../family/repair'
import { sharePrompt } from '../../family/wishes/milestones'
import { check as checkAssists } from '../../sim/assists/assist-records'
import { ensure as repairBuffs, shiftState as repairShiftBuffs } from '../../social/ad-buffs'
import { soundChallenge } from '../../social/challenge'
import { isTaxiCity } from '../../taxi/cities'
import { lvGifts } from '../../taxi/driver/tier-perks'
import { growOf, level } from '../../taxi/driver/tiers'
import { CARS } from '../../taxi/garage/cars'
import { playlistSongs } from '../../taxi/talk/playlist'
import { newCareer } from './defaults'
import { checkVersions } from './known-versions'
import { repairLayouts } from './layouts'
import { type Fields, isSum, oneOf, refusal, repaired } from './repair'
import { hostRules, type Inspection, saveRules } from './rules'
import { repairTaxiShift } from './taxi-shift'

interface StoredSave extends Fields {
  career: Fields
}

/**
 * Damage in one of these refuses the save instead of being repaired. An absent one is fine, as is
 * a negative grow, which readCareer replaces.
 */
const COUNTERS = ['cash', 'score', 'trips', 'net', 'days', 'grow'] as const

/**
 * Settles what may refuse a copy before anything is repaired. Text that isn't JSON throws from
 * JSON.parse itself, without a code. The object returned is the freshly parsed one, so later steps
 * may change it in place.
 */
function readStored(raw: string): StoredSave {
  const stored: unknown = JSON.parse(raw)
  if (!isRecord(stored) || !isRecord(stored.career)) throw refusal('invalid career')
  const { v, career } = stored
  // The version is judged before the fields, so a copy from a newer game is reported as
  // "save-newer" and not as damaged.
  if (!saveVersion.readable(v)) {
    throw saveVersion.newer(v)
      ? refusal('save from newer version', 'save-newer')
      : refusal('unsupported save version', 'save-version')
  }
  for (const field of COUNTERS) {
    if (career[field] !== undefined && !isSum(career[field])) throw refusal(`invalid ${field}`)
  }
  checkVersions(stored as unknown as Save)
  checkAssists(stored)
  if (career.titleGuideUnlocked !== undefined && typeof career.titleGuideUnlocked !== 'boolean') {
    throw refusal('invalid title guide')
  }
  return stored as StoredSave
}

/** Settings with the values that they may have. The first one replaces any other. */
const CHOICES = {
  kingSfx: ['normal', 'mute'],
  quality: ['auto', 'smooth', 'high'],
  chatFrequency: ['normal', 'less'],
  chatBubbleSize: ['normal', 'small'],
  uiSize: ['', 'std', 'mid', 'big', 'xl'],
} as const

const choices = (stored: Fields) =>
  Object.fromEntries(
    Object.entries(CHOICES).map(([field, values]) => [
      field,
      oneOf<string>(...values)(stored[field]) ? stored[field] : values[0],
    ]),
  ) as Pick<Career, keyof typeof CHOICES>

/** Orders "far" away were once a choice of their own; drivers of the first tier never had it. */
function listenOf(listen: unknown, career: Career): Career['listen'] {
  // Depends on the tier, so career.grow must be sound by now: grow 3 gives "all", grow 4 gives
  // "big".
  if (listen === 'far') return level(growOf(career)).t >= 1 ? 'big' : 'all'
  return oneOf<Career['listen']>('all', 'big', 'near')(listen) ? listen : 'all'
}

/**
 * Reads from stored, not from career, where defaults have already filled the gaps. A test against
 * false leaves a setting on when it is absent or odd; the one against true leaves autoBlink off.
 * Without a music setting of its own, an old save follows its sound switch.
 */
function repairSettings(career: Career, stored: Fields): void {
  Object.assign(career, choices(stored), {
    soundVolumes: normalizeVolumes(stored.soundVolumes),
    music: typeof stored.music === 'boolean' ? stored.music : stored.sound !== false,
    vibration: stored.vibration !== false,
    rainFx: stored.rainFx !== false,
    kingFx: stored.kingFx !== false,
    autoBlink: stored.autoBlink === true,
    playlist: playlistSongs(stored.playlist),
    listen: listenOf(stored.listen, career),
  })
}

/** What the player owns, with the thing that everyone has. */
const owned = (list: unknown, basic: string): string[] =>
  !Array.isArray(list) ? [basic] : list.includes(basic) ? list : [basic, ...list]

function repairBelongings(career: Career, stored: Fields): void {
  // The basic car goes to the end, where owned would put it first: ["c3"] becomes ["c3", "c1"].
  career.cars = !Array.isArray(stored.cars) ? ['c1'] : stored.cars.includes('c1') ? stored.cars : [...stored.cars, 'c1']
  // Needs the finished list: a chosen car that isn't owned gives way to the basic one.
  if (!career.cars.includes(career.car)) career.car = 'c1'
  career.charms = owned(stored.charms, 'ping')
  for (const field of ['titles', 'roads'] as const) if (!isRecord(career[field])) career[field] = {}
  // Unlike titles and roads, these two are removed when they are no records, so readers must
  // expect them to be absent. In a sound one only bad entries go: { a: 3, b: -1 } keeps a.
  for (const field of ['places', 'book'] as const) {
    if (isRecord(stored[field])) career[field] = repaired(stored[field], day => (isCount(day) ? day : undefined))
    else delete career[field]
  }
}

const TRUE_OR_ABSENT = ['taxiLegacy', 'adBuffSeen', 'adTrialOff'] as const

/**
 * Each number must be greater than the one before, so duplicates fail too. Below 3, [1, 2] passes
 * and [2, 1] doesn't; an empty list passes.
 */
const isRising = (list: unknown, below: number): list is number[] =>
  Array.isArray(list) && list.every((n, i) => isCount(n) && n < below && (i === 0 || n > list[i - 1]))

/** Some passengers have a story; a damaged detail of it must not end it. */
function repairRegular(entry: unknown, shifts: number): Regular | undefined {
  // Without a numeric ep nothing of the entry can be kept, and repaired drops it.
  if (!isRecord(entry) || !isNumber(entry.ep)) return undefined
  // These five are taken out so that they return only when they prove sound; what else the entry
  // holds passes through in rest.
  const { car, visit, from, left, miss, ...rest } = entry
  // The three fields of a visit stand or fall together. With visit 2, from 5 and left 3 the visit
  // would end before it began, so none of them is kept.
  const visits =
    isCount(visit) &&
    visit >= 1 &&
    isCount(from) &&
    from <= shifts &&
    (left === undefined || (isCount(left) && left >= from))
  return {
    ...rest,
    ep: entry.ep,
    f: isRecord(entry.f) ? entry.f : {},
    last: isNumber(entry.last) ? entry.last : -1,
    reunions: isCount(entry.reunions) ? entry.reunions : 0,
    ...(CARS.some(({ id }) => id === car) && { car: car as string }),
    ...(visits && { visit, from, ...(left !== undefined && { left }) }),
    ...(isRising(miss, entry.ep) && { miss }),
  }
}

function repairHistory(career: Career): void {
  // A save without this list gets the keys that sharePrompt finds in it now. In a stored list only
  // the last 64 strings are kept.
  const seen: unknown = career.famShareSeen
  if (Array.isArray(seen)) career.famShareSeen = seen.filter(key => typeof key === 'string').slice(-64)
  else career.famShareSeen = sharePrompt(career).keys
  fixLedger(career)
  // Must come before the passengers, whose visits are measured against it: a damaged count becomes
  // 0, and a visit from shift 5 is then dropped.
  if (!isCount(career.taxiShifts)) career.taxiShifts = 0
  career.regs = repaired(career.regs, entry => repairRegular(entry, career.taxiShifts))
  career.hwDone = Array.isArray(career.hwDone) ? career.hwDone.filter(id => typeof id === 'string').slice(-16) : []
  const { daily } = career
  // A key must be a real day: 20260132 makes the whole record null.
  if (!isRecord(daily) || !validKey(daily.key) || !isNumber(daily.best)) career.daily = null
}

/**
 * Turns an inspector's verdict into the error that refuses the copy, with its code where it has
 * one.
 */
function insist({ ok, reason, code }: Inspection): void {
  if (!ok) throw refusal(reason ?? 'invalid save', code)
}

/**
 * Lays the stored fields over the defaults and repairs the result step by step. The order matters,
 * since later steps read what earlier ones have mended, and an estate that its inspector rejects
 * refuses the copy.
 */
function readCareer(stored: Fields): Career {
  // The default would hide that an old save has no home record yet, which its wishes then decide.
  const { homeEstate: _, ...defaults } = newCareer()
  // Stored values win even when they are null or of the wrong type, so a default alone protects no
  // field.
  const career = { ...defaults, ...stored } as Career
  // Comes before the settings, because listenOf reads the tier from it. A save without a usable
  // grow starts from its trips: -1 with 7 trips becomes 7.
  if (!isNumber(stored.grow) || stored.grow < 0) career.grow = career.trips || 0
  repairSettings(career, stored)
  repairBelongings(career, stored)
  for (const field of TRUE_OR_ABSENT) if (stored[field] !== true) delete career[field]
  if (!isTaxiCity(career.taxiCity)) delete career.taxiCity

  fix(career)
  migrateEstate(career)
  migrateEnergy(career)
  if (career.adBuff !== undefined) repairBuffs(career)
  // Asked only after the migrations, so an older estate is judged in its present form.
  insist(inspectEstate(career))

  repairHistory(career)
  Object.assign(career, repairLayouts(stored))
  // repairLayouts has already turned the flag into whScale, so it isn't carried on.
  delete (career as { wheelSmall?: unknown }).wheelSmall
  hostRules.normalize?.(career)
  // Has to be asked before owned runs, which makes a list of whatever it gets; afterwards the test
  // would hold for every save.
  if (Array.isArray(career.glows)) lvGifts(career)
  career.horns = owned(career.horns, 'std')
  // The lists are complete by now, so the basic horn that replaces an unowned one is sure to be
  // among them.
  if (!career.horns.includes(career.horn)) career.horn = 'std'
  career.glows = owned(career.glows, 'none')
  if (!career.glows.includes(career.glow)) career.glow = 'none'
  return career
}

/** Other careers judge their shifts themselves, and offer a way out of a damaged one. */
const isTaxiShift = (shift: Fields): boolean =>
  shift.service !== 'freight' &&
  shift.service !== 'bus' &&
  shift.kind !== 'delivery' &&
  !shift.delivery &&
  shift.kind !== 'trip'

/**
 * A missing shift, or a taxi shift without today or a clock, becomes null and the career still
 * loads. A taxi shift that has both can still refuse the whole save through repairTaxiShift.
 */
function readShift(stored: unknown): Shift | null {
  if (!isRecord(stored)) return null
  const isTaxi = isTaxiShift(stored)
  if (isTaxi && !(stored.today && isNumber(stored.clock))) return null
  const shift = stored as unknown as Shift
  if (stored.adBuff !== undefined) repairShiftBuffs(shift)
  // An absent daily stays absent; a damaged one becomes null. This holds for the shifts of the
  // other careers as well.
  if (stored.daily !== undefined && !(isRecord(stored.daily) && validKey(stored.daily.key))) stored.daily = null
  if (isTaxi) repairTaxiShift(shift as TaxiShift)
  return shift
}

/** Throws for a text that may not be played. The codes "save-newer", "save-version" and "home-save" say why. */
export function parseSave(raw: string): Save {
  const stored = readStored(raw)
  // A version that can't be written is replaced by the first one that can: 1, 2 or none becomes 3,
  // while 7 stays.
  const save: Save = {
    v: saveVersion.writable(stored.v) ? stored.v : saveVersion.first,
    career: readCareer(stored.career),
    shift: readShift(stored.shift),
    challenge: soundChallenge(stored.challenge),
  }
  // These steps take the whole save, so they wait until career and shift are both read. Delivery
  // is migrated before it is inspected, and its verdict can still refuse the copy.
  saveRules.bus.mendRun(save)
  saveRules.freight.mendRun(save)
  mendProfile(save.shift)
  saveRules.delivery.migrate(save)
  insist(saveRules.delivery.inspect(save))
  saveRules.bus.syncTitles(save)
  return save
}
