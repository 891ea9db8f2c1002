/*
 * Pins how looks are settled: a saved look outranks the name, certain kinds outrank both, and
 * equal data gives an equal look. The cases pass partial records, down to an empty one.
 */
import { expect, test } from 'vitest'
import type { TaxiPassenger } from '../types'
import { assignPassengerAppearance, passengerAppearance } from './appearance'

const passenger = (name: string, kind = 'normal', more: object = {}): Partial<TaxiPassenger> => ({
  name,
  tail: '4711',
  tag: { id: kind, label: '', mul: 1 },
  ...more,
})

test.each([
  ['a woman by her name', passenger('王女士'), { sex: 'female' }],
  ['a man by his name', passenger('李大爷', 'elder'), { sex: 'male', ageGroup: 'elder' }],
  ['what was saved before the name', passenger('张阿姨', 'normal', { sex: 'male' }), { sex: 'male' }],
  [
    'a bride whatever was saved',
    passenger('x', 'bride', { sex: 'male', ageGroup: 'young' }),
    { sex: 'female', ageGroup: 'adult' },
  ],
  ['a child in the back', passenger('王先生', 'kid', { child: { sex: 'female' } }), { child: { sex: 'female' } }],
  ['someone without anything', {}, { child: null }],
])('the look shows %s', (_, pax, look) => {
  const seen = passengerAppearance(pax)
  expect(seen).toMatchObject(look)
  // A copy must give the same look, because only the record's content may count.
  expect(passengerAppearance({ ...pax })).toEqual(seen)
  expect([0, 1]).toContain(seen.look)
})

test('a child leaves with its parent', () => {
  const pax = assignPassengerAppearance(passenger('王先生', 'kid') as TaxiPassenger)
  expect(pax.child).toBeDefined()
  // The first call has written child into pax itself, so the second must delete the key; setting
  // it to null would still count as having the property.
  pax.tag = { id: 'normal', label: '', mul: 1 }
  expect(assignPassengerAppearance(pax)).not.toHaveProperty('child')
})
