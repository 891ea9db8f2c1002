import type { GamePage } from './page'

/** The device has no room for a save any more; the result makes some. */
export async function refuseWrites({ page }: GamePage) {
  await page.evaluate(() => {
    const { setItem } = Storage.prototype
    const { put } = IDBObjectStore.prototype
    const refuse = () => {
      throw new DOMException('full', 'QuotaExceededError')
    }
    Object.assign(Storage.prototype, { setItem: refuse })
    Object.assign(IDBObjectStore.prototype, { put: refuse })
    Object.assign(window, {
      makeRoom() {
        Object.assign(Storage.prototype, { setItem })
        Object.assign(IDBObjectStore.prototype, { put })
      },
    })
  })
  return () => page.evaluate('makeRoom()')
}
