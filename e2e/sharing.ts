// The ways to a receipt that is worth sharing, and what a stand-in has been handed.
import type { GamePage } from './page'

/** Ends the running taxi shift with this net. */
export async function bringHome(game: GamePage, net: number) {
  await game.read(({ dbg }, gross) => {
    Object.assign(dbg.data().shift.today, { gross, energy: 0, trips: 2, stars: [5, 5] })
    return dbg.end()
  }, net)
  await game.page.waitForSelector('#summary:visible')
}

/** Waits for the note with this number. `colours` are counted where a ticket has its photo. */
export const lastNote = (game: GamePage, count: number) =>
  game.until(async (_, count) => {
    const { calls } = Reflect.get(globalThis, 'standIn') as { calls: [string, Record<string, string>][] }
    const { title, text, image } = calls.filter(([name]) => name === 'postNote')[count - 1][1]
    const card = await createImageBitmap(await (await fetch(image)).blob())
    const g = new OffscreenCanvas(400, 160).getContext('2d')!
    g.drawImage(card, -110, -220)
    const pixels = new Uint32Array(g.getImageData(0, 0, 400, 160).data.buffer)
    const colours = new Set(pixels.map(pixel => pixel & 0xf0f0f0)).size
    return { title, text, image, colours, size: [card.width, card.height] }
  }, count)
