import { expect, test } from './test'

test('the page comes alive', async ({ game }) => {
  await game.open()
  expect(await game.text('#app')).not.toBe('')
})
