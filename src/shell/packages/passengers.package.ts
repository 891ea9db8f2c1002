// Most of what passengers say. An ordinary shift doesn't wait for it; the daily challenge does, for it draws its questions.

import { installTexts } from '../../taxi/passengers/texts/install'
import { regTourNote } from '../../taxi/passengers/visitors'
import type { MainPart } from './main-parts'

export default {
  install(game) {
    installTexts()
    game.passengers = { regTourNote }
  },
} satisfies MainPart
