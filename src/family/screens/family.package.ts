import type { MainPart } from '../../shell/main-parts'
import * as estate from '../estate'
import * as commands from '../home-commands'
import * as mortgage from '../mortgage'
import { createGift } from './gift'
import { createHomePage } from './page'
import { createFamilyHome } from './part'

export default {
  install(game) {
    const host = document.getElementById('home') as HTMLElement
    Object.assign(
      game.family!,
      createFamilyHome(game, act => createHomePage(host, act)),
      createGift(game),
    )
  },
  outside: { homeGrowth: { ...estate, ...mortgage, ...commands } },
} satisfies MainPart
