/*
 * Finds how long one move of a drag takes for the slowest of six grabs: move and size of wheel,
 * pedals and phone. Each grab returns a function that follows the finger, and its mean time is
 * compared with the others.
 */
import { arranged } from '../../src/ui/cockpit/geometry/arranged.fixture'
import { pedalMoves } from '../../src/ui/cockpit/geometry/pedal-moves'
import { phoneMoves } from '../../src/ui/cockpit/geometry/phone-moves'
import { wheelMoves } from '../../src/ui/cockpit/geometry/wheel-moves'
import type { Figure } from '../figures'

const MOVES = 500

export const layoutFigures: Figure[] = [
  {
    name: 'one move of a drag, the slowest control',
    unit: 'ms',
    measure() {
      const grabs = [wheelMoves, pedalMoves, phoneMoves].flatMap(({ move, size }) => [move, size])
      const times = grabs.map(grab => {
        // The finger starts at 195, 600 and then swings over x from 5 to 385 and y from 360 to
        // 840, which stays within the 390 by 844 given to arranged.
        const follow = grab(arranged(390, 844, { cruiseWidth: 150 }), { x: 195, y: 600 }, [[10, 7, 46, 43]])
        const start = performance.now()
        // Round and round, so that it meets everything.
        for (let i = 0; i < MOVES; i++) follow({ x: 195 + 190 * Math.sin(i / 9), y: 600 - 240 * Math.sin(i / 14) })
        return (performance.now() - start) / MOVES
      })
      return Math.max(...times)
    },
  },
]
