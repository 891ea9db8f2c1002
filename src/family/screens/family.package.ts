import type { MainPart } from '../../shell/packages/main-parts'
import * as commands from '../home/commands'
import { homeGrowthConfig } from '../home/config'
import * as estate from '../home/estate'
import * as mortgage from '../home/mortgage'
import * as retiredGoal from '../home/retired-goal'
import { createGift } from './gift'
import { createHomePage } from './page'
import { createFamilyHome } from './part'

export default {
  install(game) {
    const host = document.getElementById('home') as HTMLElement
    Object.assign(
      game.family,
      createFamilyHome(game, act => createHomePage(host, act)),
      createGift(game),
    )
  },
  outside: { homeGrowth: { ...estate, ...mortgage, ...commands, ...retiredGoal }, homeGrowthConfig },
} satisfies MainPart
