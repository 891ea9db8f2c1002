// Most of what passengers say. An ordinary shift doesn't wait for it; the daily challenge does, for it draws its questions.
import { installTexts } from '../taxi/passengers/texts/install'
import type { MainPart } from './main-parts'

export default { install: installTexts } satisfies MainPart
