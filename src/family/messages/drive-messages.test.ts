/*
 * Checks which lines fit a moment, how one is drawn, and that the texts stay distinct and short.
 * The fitting is tested through `candidates`, which changes nothing, and the drawing through the
 * pick functions, which note each line in `used` and in the family's `seen`. The random source is
 * a plain function here, so every draw is known beforehand.
 */
import { expect, test } from 'vitest'
import { HOME_ITEMS } from '../home/catalogue'
import { remarkOn } from '../home/remarks'
import { HH_ORDER, type HouseholdId } from '../households'
import { type FamilyRecord, newFam } from '../record'
import { format } from '../text'
import { candidates, pickMsg } from './drive-messages'
import { DELIVERY_MSGS, pickDeliveryMsg } from './rider-lines'
import { MSGS, type TaxiMoment } from './taxi-lines'

const familyOf = (hh: HouseholdId, more: Partial<FamilyRecord> = {}): FamilyRecord => ({ ...newFam(), hh, ...more })
/**
 * At hour 4 the morning lines that start at midnight already fit, but those of the evening and the
 * night do not.
 */
const QUIET: TaxiMoment = { h: 4, kind: 'night', king: false, trips: 0, net: 0, lvNew: 0, rain: false, storm: false }
const ids = (family: FamilyRecord, now: Partial<TaxiMoment> = {}) =>
  candidates(MSGS, family, { ...QUIET, ...now }, {}).map(([id]) => id)
const dog = (chapter: number) => ({ wishes: { dog: 1 }, dogStory: { chapter, days: 9, lastReadDay: 0, rough: false } })

test.each<[HouseholdId, Partial<TaxiMoment>, Partial<FamilyRecord>, string]>([
  ['couple', { lvNew: 2 }, {}, 'lv2b'],
  ['folks', { storm: true }, {}, 't1 t5'],
  ['pup', { rain: true }, {}, 'r1 r5 r7 r8 pdr1'],
  ['couple', { h: 21 }, {}, 'p4 p22 p28 c17 dn2'],
  ['couple', { h: 3 }, {}, ''],
  ['kid', { h: 14 }, { wishes: { phone: 3 } }, 'p5b p7 p8 p21 n2 k7'],
  ['kid', { net: -21, trips: 2 }, {}, 'c8 c13 k10'],
  ['solo', { net: -21, trips: 1 }, {}, ''],
  ['solo', {}, dog(3), 'dog-home'],
  ['folks', {}, dog(4), 'dog-home dog-wait'],
  ['solo', {}, { stories: { meow: { chapter: 4, days: 4, lastReadDay: 4 } } }, 'hs1'],
])('%s in the taxi, with %j and %j, may also say: %s', (household, now, more, added) => {
  const anyway = ids(familyOf(household))
  // Compares with the quiet moment and keeps what was added. Lines that drop out, such as p3 at
  // hour 14, go unnoticed.
  const said = ids(familyOf(household, more), now).filter(id => !anyway.includes(id))
  expect(said.join(' ')).toBe(added)
})

test('a rider hears each line that fits once, and none that was just said', () => {
  const family = familyOf('kid', { seen: ['dv12'] })
  const used = {}
  // A random 0 takes the first row that fits. At 15 no mealtime line does, so dv2 and dv13 are all
  // there is.
  const ask = () => pickDeliveryMsg(family, { h: 15, rain: false, delivered: 4, late: 0 }, used, () => 0)?.id
  expect([ask(), ask(), ask()]).toEqual(['dv2', 'dv13', undefined])
  expect(family.seen).toEqual(['dv12', 'dv2', 'dv13'])
})

test('a line comes again after fourteen others, and weights decide how often', () => {
  const family = familyOf('solo')
  // `used` is new at each draw, so only `seen` holds lines back.
  const said = Array.from({ length: 16 }, () => pickMsg(MSGS, family, QUIET, {}, () => 0)!.id)
  expect([new Set(said).size, said[15]]).toEqual([15, said[0]])

  // Sweeps the random range in even steps: lv1b weighs 30 against fifteen rows of weight 1, about
  // two draws in three.
  const draws = Array.from({ length: 100 }, (_, i) =>
    pickMsg(MSGS, familyOf('couple'), { ...QUIET, lvNew: 1 }, {}, () => i / 100),
  )
  expect(draws.filter(message => message?.id === 'lv1b').length).toBeGreaterThan(60)
})

test('no two lines are equal, for the chat would drop the second; and those of the road are read at a glance', () => {
  const rows = [...MSGS, ...DELIVERY_MSGS]
  const remarks = HH_ORDER.flatMap(household => HOME_ITEMS.map(({ id }) => remarkOn(id, household)[1]))
  expect([MSGS.length, new Set(rows.map(([id]) => id)).size]).toEqual([198, 213])
  // 198 taxi lines, 15 for riders and 60 remarks make 273.
  expect(new Set([...rows.map(([, , text]) => text), ...remarks]).size).toBe(273)
  // A pet's name of four characters stretches the {pup} lines; a "{" left over would be an
  // unfilled marker.
  const longName = familyOf('pup', { pet: '四个字呀' })
  expect(
    rows.map(([, , text]) => format(text, longName)).filter(text => text.length > 28 || text.includes('{')),
  ).toEqual([])
})
