// The pole of a traffic signal with the housings on its arm. The lamps and the countdown change every second: the renderer
// puts them in front of the housings, so nothing may stand out there.
import type { RoadsideKinds } from '../../../world/roadside-objects'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { BOT, box, cyl, TOP, textQ, ZP } from '../../shapes'
import type { Chunk } from '../chunk'
import { signalHead, signalLayout } from './signal-head'

const { black, board, pole, pole2, white } = colors

export function drawSignal(chunk: Chunk, { z, u, it }: RoadsideKinds['light']): void {
  const { B, T } = chunk
  const { hw, y0, y1, ly, r, gap, cw } = signalHead
  const { armX, headX, cdX, nameX0, nameX1 } = signalLayout(u)
  const F = chunk.frameAt(z, u)
  box(B, F, -0.26, 0.26, 0.15, 0.75, -0.26, 0.26, pole2)
  cyl(B, F, 0, 0.75, 0, 0.16, 0.11, 5.8, 6, pole)
  box(B, F, armX, 0, 6.2, 6.42, -0.1, 0.1, pole)

  box(B, F, headX - hw, headX + hw, y0, y1, -0.25, 0.25, black)
  for (const k of [-1, 0, 1]) {
    const x = headX + k * gap
    const visor = ly + r + 0.02
    box(B, F, x - r - 0.06, x + r + 0.06, visor, visor + 0.06, 0.25, 0.58, black, null, TOP | BOT | ZP)
  }
  box(B, F, cdX - cw, cdX + cw, y0, y1, -0.22, 0.22, black)

  box(B, F, nameX0, nameX1, 5.35, 5.95, -0.05, 0.05, board)
  const half = (nameX1 - nameX0 - 0.2) / 8
  textQ(T, F, text.cell(it.name), nameX0 + 0.1, nameX1 - 0.1, 5.65 - half, 5.65 + half, 0.055, white)
}
