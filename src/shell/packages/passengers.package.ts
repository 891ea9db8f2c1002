// Most of what passengers say. An ordinary shift doesn't wait for it; the daily challenge does, for it draws its questions.

import * as reunions from '../../taxi/passengers/reunions'
import { installTexts } from '../../taxi/passengers/texts/install'
import * as visitors from '../../taxi/passengers/visitors'
import type { MainPart } from './main-parts'

export default {
  install(game) {
    installTexts()
    game.passengers = { regTourNote: visitors.regTourNote }
  },
  outside: { ...visitors, ...reunions },
} satisfies MainPart
