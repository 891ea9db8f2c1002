// What a press does. An id is a verb, or a verb, a colon and a value; one that makes no sense now is passed over.

import { deliveryConfig as C } from '../../constants'
import { canSwap } from '../../money/battery'
import { look } from '../../shop/gear'
import type { ContextAction } from './records'
import type { RiderShift } from './shift'

/**
 * What a handler returns is ignored, which is why many are written as `condition && call`.
 */
type Table = Readonly<Record<string, (shift: RiderShift, value: string) => unknown>>

/**
 * The name comes from the pressed id, so a name outside this list plays nothing.
 */
const VERDICT_SOUNDS = ['msg', 'blink_on', 'tick', 'coin', 'fine']

/**
 * While a save is under way these verbs alone are answered; any other press does nothing.
 */
const WHILE_SAVING: Table = {
  retry: ({ stage }) => stage.act('retry'),
  'save-help': ({ stage }) => stage.act('save-help'),
  // A save that fails must not keep him from the pause, where it is explained.
  'adjust-done': shift => shift.adjustMode(false),
}

const WHILE_ADJUSTING: Table = {
  'adjust-done': shift => shift.adjustMode(false),
  'adjust-reset': shift => shift.saveLayout('ctrlLayouts'),
  'phone-reset': shift => shift.phoneReset(),
}

/**
 * Takes the shift alone, so that the value of an id never reaches exit() as its argument.
 */
const leave = (shift: RiderShift) => shift.exit()

/** Also under the first choice. */
const ANY_TIME: Table = {
  garage: leave,
  close: leave,
  'phone-reset': shift => shift.phoneReset(),
  'verdict-ok'(shift) {
    // This frees the view, and verdictTick can then bring up a card that waits.
    shift.verdictView = null
  },
  'verdict-sfx': (shift, name) => VERDICT_SOUNDS.includes(name) && shift.sound(name),
}

/**
 * Controls are released on resuming as well as on pausing.
 */
function setPaused(shift: RiderShift, paused: boolean): void {
  shift.release()
  shift.paused = paused
}

/**
 * These are answered on the receipt as well as at work, so entries that need a receipt or a pause
 * check for it themselves.
 */
const MENUS: Table = {
  pause: shift => setPaused(shift, !shift.paused),
  resume: shift => setPaused(shift, false),
  end: shift => shift.closeShift(),
  'receipt-done': leave,
  'adtrial-open': shift => shift.receipt && shift.exit('adbuff'),
  'adtrial-hide': ({ receipt, stage }) => receipt && stage.act('adtrial-hide'),
  share(shift) {
    shift.shareNote = ''
    if (shift.receipt) shift.stage.share(shift.receipt)
  },

  sound: shift => shift.toggleSound(),
  'sound-reset': ({ paused, stage }) => paused && stage.act('sound-reset'),
  'save-help': ({ stage }) => stage.act('save-help'),
  'adbuff-open': ({ paused, stage }) => paused && stage.act('adbuff-open'),
  // Once this is on, action() answers only the WHILE_ADJUSTING verbs, until 'adjust-done' turns it
  // off.
  adjust: shift => shift.paused && shift.adjustMode(true),
  rotate(shift) {
    if (shift.stage.portraitOnly) return
    // On this ride alone: what he has chosen for all careers stays.
    shift.land = !shift.land
    shift.stage.screen.resize()
  },
  camera: shift => shift.nextCamera(),
  control: (shift, value) => shift.prefer('control', value),
  view: (shift, value) => shift.prefer('view', value),
  steer: (shift, value) => shift.prefer('steer', value),
  hand: (shift, value) => shift.prefer('hand', value),
}

const PHONE: Table = {
  'phone-collapse': shift => shift.fold(true),
  'phone-expand': shift => shift.fold(false),
  page: (shift, page) => shift.setPage(page),
  'fam-open': shift => shift.setPage('family'),
  'fam-reply': shift => shift.famReply(),
  offers: shift => shift.browseOffers(),
  'browse-close': shift => shift.mainPage(),
  'offer-next': shift => shift.nextOffer(),
  'offer-skip': (shift, id) => shift.skipOffer(id),
  'cust-yes': shift => shift.custAnswer(true),
  'cust-no': shift => shift.custAnswer(false),
  accept: (shift, id) => shift.accept(id),
  transfer: (shift, id) => shift.transfer(id),
  report: shift => shift.report(),
  floor: (shift, floor) => !shift.paused && shift.pickFloor(floor),
  target: (shift, id) => shift.chooseTarget(id),
  spare: shift => shift.fitSpare(),
}

/**
 * Shared by the swap that a place offers and by 'swap-alt', which does its own checks first.
 */
const swap = (shift: RiderShift) => shift.handle({ action: 'swap', icon: 'bike', label: '换电中' }, C.swapSeconds)

/** Only while he has his hands free. */
const HANDS: Table = {
  'look-reset': ({ stage }) => stage.picture.resetLook(),
  bell(shift) {
    const { mode, x, z, yaw } = shift.ride
    if (mode !== 'riding') return
    // verdictFacts compares this time with C.bell, so a ring shortly before a collision counts in
    // its facts.
    shift.rules.bellAt = shift.time
    shift.sound(look(shift.profile).bell.value)
    shift.walkers.ring(x, z, yaw, C.bellReach)
  },
  'drop-door'(shift) {
    // The context is asked afresh at the press, so a button left over from another place does
    // nothing.
    const here = shift.context()
    if (here.alt?.action === 'drop-door') shift.atTheFlat(here, 'door')
  },
  'swap-alt': shift => shift.ride.stable() && canSwap(shift.data, shift.ride).ok && swap(shift),
}

const runErrand = (shift: RiderShift, here: ContextAction) => shift.errandStart(here)

/** Only when the place offers it. */
const HERE: Readonly<Record<string, (shift: RiderShift, here: ContextAction) => unknown>> = {
  enter: runErrand,
  pickup: runErrand,
  deliver: runErrand,
  water: runErrand,
  swap,
  'lift-call': shift => shift.openLift(),
  stairs: shift => shift.climb(),
  knock: (shift, here) => shift.atTheFlat(here, 'knock'),
  leave: (shift, { label }) => shift.goDown(label),
  dismount(shift) {
    shift.release()
    shift.ride.dismount()
  },
  mount(shift) {
    shift.release()
    // The bag is changed only if mounting succeeded.
    if (shift.ride.mount()) shift.stage.picture.holdBag(false)
  },
}

/**
 * Merged into one table, where a later one would win if two had the same verb.
 */
const AT_WORK = { ...ANY_TIME, ...MENUS, ...PHONE }

export const actions = {
  action(id: string): void {
    if (this.disposed) return
    // The id of an order has colons of its own.
    const [verb = '', ...rest] = id.split(':')
    // 'accept:a:1' gives the verb 'accept' and the value 'a:1'; 'pause' gives an empty value.
    const value = rest.join(':')
    const answers = (table: Table): boolean => {
      // An own-property check, so that an id such as 'constructor' does not find what objects
      // inherit.
      const isKnown = Object.hasOwn(table, verb)
      if (isKnown) table[verb](this, value)
      // Tells whether the verb is known, not whether it did anything. A known verb whose condition
      // fails therefore stops here and is not tried in the next table.
      return isKnown
    }
    // The first state that applies decides: saving, then adjusting, a pending pick, the receipt,
    // and at last work. There, menus and phone answer even when inputAllowed() is false, while
    // HANDS and the offers of a place need it.
    if (this.saving) answers(WHILE_SAVING)
    else if (this.adjusting) answers(WHILE_ADJUSTING)
    else if (this.pick) answers(ANY_TIME) || this.pickAction(verb, value)
    else if (this.receipt) answers(MENUS) || answers(ANY_TIME)
    else if (!answers(AT_WORK) && this.inputAllowed()) answers(HANDS) || this.actHere(id)
    this.paint()
  },

  actHere(id: string): void {
    // Mounting has a control of its own, so it works even where the context offers something else.
    const here = id === 'mount' || id === 'dismount' ? this.mountControl() : this.context()
    // The whole id is compared with what is offered now. One that no longer fits is dropped
    // without a word, while one that fits but is not allowed flashes its reason, if it has one.
    if (here?.action !== id) return
    if (here.allowed) HERE[id]?.(this, here)
    else if (here.why) this.flash(here.why, 'warn', 3)
  },

  adjustMode(on: boolean): void {
    // Runs both on entering and on leaving, so no control held in one mode carries over into the
    // other.
    this.release()
    this.adjusting = on
  },
} satisfies ThisType<RiderShift>
