/*
 * Puts the family's home and its gift booking onto the one game.family object, and hands the plain
 * family functions out under outside.
 */
import type { MainPart } from '../../shell/packages/main-parts'
import { element } from '../../ui/kit/element'
import * as homeGrowth from '../home/commands'
import { settle } from '../settle'
import * as progress from '../stories/progress'
import * as stories from '../stories/stories'
import { format } from '../text'
import * as bigWishes from '../wishes/big-wishes'
import * as wishes from '../wishes/wishes'
import { createGift } from './gift'
import { createHomePage } from './page'
import { createFamilyHome } from './part'

/**
 * Object.assign fills the existing game.family, so code that already holds that object finds the
 * new methods on it.
 */
export default {
  install(game) {
    Object.assign(
      game.family,
      createFamilyHome(game, act => createHomePage(element('home'), act)),
      createGift(game),
    )
  },
  outside: { fam: { ...progress, ...stories, ...wishes, ...bigWishes, settle, format }, homeGrowth },
} satisfies MainPart
