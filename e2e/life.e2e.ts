/*
 * Follows one life through all careers and keeps its own books from the receipts. At each receipt
 * the change in savings is compared with the result shown; at the end the sums are compared with
 * the ledger and the garage.
 */
import type { Way } from './careers'
import { live } from './life'
import { expect, test } from './test'

/** yuan */
const INSTALMENT = 220

/**
 * '−¥1,234.5' becomes '-1234.5': the typographic minus must be replaced first, or it would be
 * stripped.
 */
const yuanOf = (text: string): number => Number(text.replace('−', '-').replace(/[^\d.-]/g, ''))

/** Where each receipt says what the shift came to. */
const RESULTS: Record<Way, string> = {
  taxi: '#summary .receipt-result b',
  bus: '#bus-receipt .receipt-result b',
  freight: '.freight-receipt strong',
  delivery: '.rider-receipt .receipt-result b',
  trip: '.slip-total > :last-child',
}

test('one life through all careers: savings, receipts and ledger agree', async ({ game }) => {
  const receipts = { broughtHome: 0, travelled: 0, instalments: 0 }
  await live(game, {
    see: async () => {},
    async settled(way, gained) {
      const result = yuanOf(await game.text(RESULTS[way]))
      const pays = way !== 'trip' && (await game.read(vq => !!vq.dbg.data().career.homeEstate.mortgage))
      // With a mortgage, a result of 300 raises the savings by only 80.
      expect(gained, way).toBeCloseTo(result - (pays ? INSTALMENT : 0))
      receipts[way === 'trip' ? 'travelled' : 'broughtHome'] += result
      receipts.instalments += Number(pays)
    },
  })

  const line = async (name: string) => yuanOf(await game.text(`.ledger li:text-matches("^${name}") >> span`))
  // One each for the challenge, bus, freight, delivery and the last taxi shift. The first shift
  // precedes the home, and the trip pays none.
  expect(receipts.instalments).toBe(5)
  expect(await line('房贷还款')).toBe(-5 * INSTALMENT)
  expect(await line('合计带回家')).toBeCloseTo(receipts.broughtHome)
  expect(await line('在路上')).toBeCloseTo(receipts.travelled)
  const savings = (await line('开始记账时的存款')) + receipts.broughtHome + (await line('花出去'))
  expect(await line('现在存款')).toBeCloseTo(savings)
  expect(yuanOf(await game.text('#garage .card-figure b'))).toBeCloseTo(savings)
})
