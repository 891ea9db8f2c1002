/*
 * Weighs the packages that the phone's apps load and times the drawing of the taxi garage, which
 * needs a rich save and the opened app first.
 */
import { goHomeRich, openApp } from '../../e2e/apps'
import type { Figure } from '../figures'
import { packageSize } from './family'

export const appFigures: Figure[] = [
  packageSize('apps: the package of garage and shop', /garage\.package/),
  packageSize('apps: the package of the update log', /log\.package/, game => openApp(game, 'log')),
  {
    name: 'apps: projecting and drawing the taxi garage',
    unit: 'ms',
    async measure(newGame) {
      const game = await newGame()
      await goHomeRich(game)
      await openApp(game, 'app:garage')
      return game.read(({ dbg }) => {
        // Nine drawings, sorted: index 4 is the median, so a single slow one doesn't count.
        const times = Array.from({ length: 9 }, () => {
          const start = performance.now()
          dbg.garage()
          return performance.now() - start
        })
        return times.sort((a, b) => a - b)[4]
      })
    },
  },
]
