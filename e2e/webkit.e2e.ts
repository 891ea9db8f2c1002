import { hasWebKit } from '../tools/webkit.mjs'
import { CARDS, faultsOf } from './phone-cards'
import { expect, test } from './test'
import { openWebKit } from './webkit'

// Drives the phone's cards through a real WebKit window, and is skipped where `hasWebKit` finds
// none.
test.skipIf(!hasWebKit())('every card of the phone can be read and pressed in WebKit, too', async () => {
  const browser = await openWebKit()
  // Soft, so one faulty card does not hide the others.
  for (const card of CARDS) expect.soft(await faultsOf(browser, card), card.size).toEqual([])
})
