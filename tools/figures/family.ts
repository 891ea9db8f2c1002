/*
 * Measures what the family home costs to load. packageSize catches a package as the page requests
 * it and compresses the body itself, so the figure doesn't depend on how the server sent it.
 * heaviestRoom needs no page and adds up the sizes of picture files on disk.
 */
import { statSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import { driveOff, goHome } from '../../e2e/drive'
import { openFamilyHome } from '../../e2e/family'
import type { GamePage } from '../../e2e/page'
import { HOME_ITEMS, SPACES, visualOf } from '../../src/family/home/catalogue'
import { HH_ORDER } from '../../src/family/households'
import { homePicture, type PictureKey } from '../../src/family/screens/pictures'
import type { Figure } from '../figures'

export const packageSize = (name: string, file: RegExp, ask?: (game: GamePage) => Promise<unknown>): Figure => ({
  name,
  unit: 'kB',
  exact: true,
  async measure(newGame) {
    const game = await newGame()
    // The wait is set up before the page is opened; the other way round, a package that came early
    // would be missed.
    const [response] = await Promise.all([game.page.waitForResponse(file), goHome(game).then(() => ask?.(game))])
    return gzipSync(await response.body()).length / 1000
  },
})

function heaviestRoom(): number {
  const weight = (keys: PictureKey[]) => keys.reduce((sum, key) => sum + statSync(`public/${homePicture(key)}`).size, 0)
  // A room counts its own picture and all items of its space at once, worked out for each
  // household because the household decides which picture an item has. The living room gets both
  // beds on top.
  const rooms = SPACES.flatMap(space =>
    HH_ORDER.map((household): PictureKey[] => [
      space,
      ...HOME_ITEMS.filter(item => item.space === space).map(item => visualOf(item, household).key),
      ...(space === 'living' ? (['pup-bed', 'dog-bed'] as const) : []),
    ]),
  )
  return Math.max(...rooms.map(weight)) / 1000
}

export const familyFigures: Figure[] = [
  packageSize('family home: its package', /family\.package/, openFamilyHome),
  packageSize('family home: lines for the taxi', /taxi-lines\.package/, driveOff),
  { name: 'family home: pictures of a furnished room', unit: 'kB', exact: true, measure: heaviestRoom },
]
