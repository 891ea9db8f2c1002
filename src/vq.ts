// The page global VQ: the game as the start's guard, the console and page tests know it. Nothing inside reads it.

import { atlas } from './atlas/atlas'
import * as cabinDash from './cabin/dashboard'
import * as cabinFrame from './cabin/frame'
import * as medal from './cabin/medal'
import * as mirrors from './cabin/mirrors'
import * as roundRect from './cabin/round-rect'
import { engineProfiles, engineRate } from './cabin/sound/engine-profiles'
import { normalizeVolumes, VOLUME_KEYS } from './cabin/volumes'
import * as careerNav from './career/careers'
import { dateKey } from './core/dates'
import * as figures from './core/figures'
import * as math from './core/math'
import * as money from './core/money'
import * as random from './core/random'
import { saveVersion } from './core/save-version'
import { checkShift } from './energy/check-record'
import * as consumption from './energy/consumption'
import { addMeterCost } from './energy/meter-cost'
import * as receipts from './energy/receipts'
import * as energyRecords from './energy/records'
import * as refuelling from './energy/refuelling'
import * as rescue from './energy/rescue'
import * as energyGauge from './energy/screens/models/gauge'
import * as energyPhone from './energy/screens/models/phone'
import * as energyRescue from './energy/screens/models/rescue'
import * as energySheet from './energy/screens/models/sheet'
import * as energyScreens from './energy/screens/mount'
import { TYPE } from './energy/stations'
import * as vehicles from './energy/vehicles'
import * as family from './family/outside'
import { createWalkerInstances } from './render/actors/people/walker-instances'
import { createStreetWalkers3d } from './render/actors/walkers'
import { createRageMarker3d } from './render/guides/rage-badge'
import * as boost from './shell/console/boost'
import { debugHooks, testEndShift } from './shell/console/debug'
import type { Game } from './shell/game'
import type { Archived, Parse } from './shell/storage/copies'
import type { SaveStorage } from './shell/storage/storage'
import { settle } from './shell/storage/store'
import { CAR_C, CAR_TALK, carVerdict } from './sim/accident/car-judge'
import { TIER } from './sim/accident/card'
import { lateralCut, turnFacts } from './sim/accident/encounter'
import { create } from './sim/accident/judge'
import { verdictState } from './sim/accident/saved-verdicts'
import * as account from './sim/account'
import * as driverAssist from './sim/assists/assist-records'
import * as handling from './sim/car/handling'
import * as topSpeed from './sim/car/top-speed'
import { boxCorners, boxOverlap, taxiBox } from './sim/contact/boxes'
import { tollBarriers } from './sim/highway/toll'
import { MapSim } from './sim/map-drive'
import * as moment from './sim/moment'
import { npcRecord } from './sim/play/turf'
import { Sim } from './sim/sim'
import { passengerText } from './sim/voice'
import { geo } from './sim/walkers/bands'
import { foot, stubCover, walkable } from './sim/walkers/roadside'
import { createStreetWalkers } from './sim/walkers/set'
import * as weather from './sim/weather-plan'
import * as adBuff from './social/ad-buffs'
import * as tiers from './taxi/driver/tiers'
import * as bill from './taxi/fare/bill'
import * as comments from './taxi/fare/comments'
import * as fare from './taxi/fare/fare'
import * as cabinItems from './taxi/garage/cabin-items'
import * as cars from './taxi/garage/cars'
import * as homeStage from './taxi/home-stage'
import * as rides from './taxi/orders/destinations'
import * as offers from './taxi/orders/offers'
import * as appearance from './taxi/passengers/appearance'
import * as passengerKinds from './taxi/passengers/passenger-kinds'
import * as regulars from './taxi/regulars/regulars'
import * as daySummary from './taxi/screens/day-summary'
import { line } from './taxi/talk/line-picker'
import * as lines from './taxi/talk/lines'
import * as playlist from './taxi/talk/playlist'
import * as quizQuestions from './taxi/talk/quiz-questions'
import { chooseSong } from './taxi/talk/songs'
import * as tasks from './taxi/tasks'
import * as adverts from './ui/adverts/views'
import * as overlay from './ui/cockpit/overlay/overlay'
import * as orderSettings from './ui/dialogs/order-settings'
import * as orientationPick from './ui/dialogs/orientation-pick'
import * as questions from './ui/dialogs/question'
import * as tutorial from './ui/dialogs/tutorial'
import * as deliveryHome from './ui/home/models/delivery-home'
import * as navigation from './ui/home/models/navigation'
import * as home from './ui/home/mount'
import * as actions from './ui/kit/actions'
import * as energyTexts from './ui/kit/energy/energy-texts'
import * as adjust from './ui/kit/gestures/adjust'
import * as freePlace from './ui/kit/gestures/free-place'
import * as pointer from './ui/kit/gestures/pointer'
import * as slide from './ui/kit/gestures/slide'
import { confirm } from './ui/kit/modals/confirm'
import * as sprites from './ui/kit/pictures/sprites'
import { phoneMapPose } from './ui/phone/models/map-shapes'
import * as miniMap from './ui/phone/models/mini-map'
import * as roadTrip from './ui/phone/models/road-trip'
import * as phoneSnapshot from './ui/phone/models/snapshot'
import * as phone from './ui/phone/mount'
import * as settings from './ui/settings/mount'
import * as saveHelp from './ui/settings/save-help/save-help-mount'
import * as constants from './world/constants'
import * as highway from './world/highway/constants'
import * as destinations from './world/highway/destinations'
import * as plaza from './world/highway/toll-plaza'
import * as junction from './world/junction'
import * as junctionPath from './world/junction-path'
import * as junctionShape from './world/junction-shape'
import * as lanes from './world/lanes'
import * as names from './world/names'
import { markParking } from './world/segments'
import * as signals from './world/signals'
import { streetGeometry } from './world/street/footprint'
import { Model, rule } from './world/street/solver'
import * as venueKinds from './world/venues/kinds'
import { World } from './world/world'

declare global {
  // biome-ignore lint/suspicious/noExplicitAny: whoever looks in from outside knows the names
  var VQ: any
}

/** Known outside by the names that they have inside. Modules of the first load; a package brings its own in `outside`. */
const RULES = [
  ...[math, money, random, constants, names, signals, lanes, junction, junctionShape, junctionPath, highway],
  ...[destinations, plaza, account, handling, moment, topSpeed, weather, cars, fare, lines, playlist, tasks, tiers],
  ...[appearance, bill, cabinItems, comments, rides, homeStage, offers, passengerKinds, quizQuestions, regulars],
  venueKinds,
  { atlas, MapSim },
  ...[medal, cabinDash, cabinFrame, mirrors, roundRect],
]
const SCREENS = [
  actions,
  adjust,
  adverts,
  daySummary,
  ...[energyGauge, energyPhone, energyRescue, energySheet, energyScreens, energyTexts],
  figures,
  freePlace,
  { phoneMapPose },
  miniMap,
  orderSettings,
  overlay,
  ...[deliveryHome, home, navigation, orientationPick, questions, settings, tutorial],
  phone,
  phoneSnapshot,
  pointer,
  roadTrip,
  saveHelp,
  slide,
  sprites,
]

const energy = Object.freeze({
  ...consumption,
  ...refuelling,
  ...rescue,
  ...receipts,
  ...energyRecords,
  ...vehicles,
  addMeterCost,
  checkShift,
})

/** The family's rules, in the words of the family that lives in the save. */
function familyOutside(game: Game) {
  const names = () => game.data.career.fam
  return {
    ...family,
    fx: (text: string) => family.format(text, names()),
    person: (id: string) => family.person(id, names()),
    treat: () => family.treat(names()),
  }
}

/** The storage as it is asked from outside, where every call begins with the key of the save. */
const storageOutside = (storage: SaveStorage) =>
  Object.assign(Object.create(storage), {
    readSave: (_: string, parse: Parse, options?: { timeout?: number }) => storage.readSave(parse, options?.timeout),
    recheck: (_: string, options?: { timeout?: number }) => storage.recheck(options?.timeout),
    set: (_: string, text: string, reset?: boolean) => storage.set(text, reset),
    restore: (_: string, id: string, current: string) => storage.restore(id, current),
    setRetaining: (_: string, text: string, original: string, id: string) => storage.setRetaining(text, original, id),
    importSave: (_: string, text: string, originals: Archived[], keepLocked?: boolean) =>
      storage.importSave(text, originals, keepLocked),
  })

export function showOutside(game: Game): void {
  const debug = new URLSearchParams(location.search).has('debug')
  const vq = Object.assign(globalThis.VQ ?? {}, ...RULES, {
    Sim,
    ...{ createStreetWalkers, createStreetWalkers3d, createWalkerInstances, createRageMarker3d },
    streetWalkers: { walkable, stubCover, geo, foot },
    World: Object.assign(World, { markParking, noEntryToll: plaza.noEntryToll, intersection: junction.intersection }),
    WFC: { Model, rule },
    streetGeometry,
    careerNav,
    accidentVerdict: { create, TIER, CAR_C, CAR_TALK, turnFacts, lateralCut },
    carVerdict,
    tollBarriers,
    verdictState,
    music: { choose: chooseSong, remember: playlist.rememberSong, label: playlist.songLabel },
    driverAssist,
    manualGeometry: { box: taxiBox, corners: boxCorners, overlap: boxOverlap },
    npcRecord,
    line,
    passengerText,
    adBuff: { ...adBuff, dayKey: (date = new Date()) => dateKey(date) },
    fam: familyOutside(game),
    energy,
    energySim: { TYPE },
    saveVersion,
    settle,
    getBuildVersion: async () => (await game.channel.buildVersion?.()) ?? 0,
    confirm,
    uiScale: () => game.cockpit.pageTurn().scale,
    ui: Object.assign({}, ...SCREENS),
    storage: storageOutside(game.storage),
    channels: game.channel,
    resources: game.packages,
    audio: Object.assign(game.sound, { engineProfiles, engineRate, normalizeVolumes, volumeKeys: VOLUME_KEYS }),
    haltGame: game.loop.halt,
    testEndShift: () => testEndShift(game),
    ...(debug && { dbg: debugHooks(game) }),
  })
  // Browsers that a tool drives see no fades, unless it is the fades that are tested.
  Object.defineProperty(vq, 'sceneFadeTest', {
    get: () => game.veil.tested,
    set(on: boolean) {
      game.veil.tested = on
    },
  })
  Object.assign(globalThis, { VQ: vq, vqBoost: () => boost.boost(game), vqBusKing: () => boost.busKing(game) })
}
