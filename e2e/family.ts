// The ways into the family's home that page tests and pictures take.
import { goHome } from './drive'
import type { GamePage } from './page'

export const pressAtHome = (game: GamePage, action: string) => game.press(`#home [data-act="${action}"]`)

export async function openFamilyHome(game: GamePage) {
  await game.press('#garage [data-act="home"]')
  await game.page.waitForSelector('.family-home')
}

/** A new visitor with some savings stands before the choice of a household. */
export async function firstVisit(game: GamePage, cash = 0) {
  await goHome(game)
  await game.read(({ dbg }, cash) => void Object.assign(dbg.data().career, { cash }), cash)
  await openFamilyHome(game)
}

export async function moveIn(game: GamePage, household: string, cash = 0) {
  await firstVisit(game, cash)
  await pressAtHome(game, `pick:${household}`)
  await pressAtHome(game, 'born')
}

/** Many shifts later: every story is read, every wish has come true, and every room is furnished. */
export const liveLong = (game: GamePage) =>
  game.read(({ dbg, fam, homeGrowth }) => {
    const save = dbg.data()
    const { hh, who } = save.career.fam
    const context = { app: 'taxi', hh, who, paused: true }
    save.career.cash = 56000
    homeGrowth.buyHousingWish(save, homeGrowth.housingWish(hh), context)
    for (const { id } of homeGrowth.view(save.career, context).items) {
      const { revision, catalogVersion } = homeGrowth.quote(save.career, id)
      const order = { kind: 'buy', itemId: id, expectedRevision: revision, expectedCatalogVersion: catalogVersion }
      const answer = homeGrowth.apply(save, order, context)
      if (!answer.ok) throw new Error(`${id}: ${answer.code}`)
    }
    const family = save.career.fam
    for (const { id } of fam.wishes(family).slice(1)) fam.grant(family, id, 1)
    for (const { id } of fam.bigUnread(family).slice(1)) fam.readBig(family, id)
    for (let day = 0; day < 10; day++) {
      fam.readDog(family, day)
      fam.readDad(family, day)
      fam.readStory(family, fam.storyView(family).id, day)
      fam.settle(family, 320)
    }
    dbg.garage()
  })
