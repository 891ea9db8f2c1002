// What money buys at home: pieces for the rooms, and wishes, with the dog and the home itself among them.
import { homeCareer } from '../../../career/careers'
import type { Save } from '../../../career/record'
import { apply, buyHousingWish, type HomeContext, housingWish, quote, refused } from '../../home/commands'
import { errorText, isHousingWish } from '../../home/estate'
import { remarkOn } from '../../home/remarks'
import { format, spoken } from '../../text'
import { fulfil, payable } from '../../wishes/fulfil'
import { DOG } from '../../wishes/wish-table'
import type { Handlers, HomeDesk } from './desk'

const MORTGAGE_TERMS = '另有房贷 ¥33,000，每次收班还 ¥220，共 150 期。'

const adopt = ({ career }: Save) =>
  fulfil(career, DOG.id) ? { ok: true, changed: true } : refused('INSUFFICIENT_FUNDS')

export function purchaseActs(desk: HomeDesk): Handlers {
  const { game, page, celebrate, driving, family, tell, transact } = desk

  function contextOf({ career }: Save): HomeContext {
    return { app: homeCareer(career), who: career.fam.who, hh: career.fam.hh, paused: game.mode === 'garage' }
  }

  /** The row that was pressed is gone: the player is taken to what became of it. */
  function leadToOutcome(id: string): void {
    if (desk.state.tab !== 'wish') return
    if (page.lead(`[data-act="home-big-read:${id}"]`)) page.reveal(`[aria-labelledby="home-big-${id}"]`, 'start')
    else page.lead(isHousingWish(id) ? '[data-group="house"] button' : '[data-act="home-wish-done-toggle"]')
  }

  function adoptDog() {
    if (driving()) return tell('返回首页后再领养年糕')
    return transact('dog-adopt', '保存领养进度', adopt, () => {
      desk.state.unfolded.dog = true
      celebrate('年糕到家了，来看看第一次见面的故事')
    })
  }

  const buyHousing = (id: string) =>
    transact(
      'housing',
      '住房购买正在保存',
      candidate => buyHousingWish(candidate, id, contextOf(candidate)),
      () => {
        celebrate('住房条件已具备，可以布置我的家了')
        leadToOutcome(id)
      },
    )

  function comeTrue(id: string, confirmed: boolean): unknown {
    const { career } = game.data
    const wished = payable(career, id)
    if (!wished) return
    const name = format(wished.name, family())
    if (!confirmed) {
      const question = `花 ¥${wished.price}：${name}？${id === 'home' ? `\n${MORTGAGE_TERMS}` : ''}`
      return game.askConfirm(question, () => comeTrue(id, true))
    }
    if (id === DOG.id) return adoptDog()
    if (isHousingWish(id)) return buyHousing(id)
    fulfil(career, id)
    desk.save()
    celebrate(`心愿实现：${name}`)
    leadToOutcome(id)
  }

  return {
    'home-buy'(id, _, snapshot) {
      if (driving()) return tell(errorText(refused('ACTIVE_SHIFT')))
      if (!snapshot.picked) return
      const seen = snapshot.growth
      const now = quote(game.data.career, id)
      if (!now || (['revision', 'catalogVersion', 'balanceMinor'] as const).some(term => now[term] !== seen[term])) {
        tell('余额或价格已更新，请重新购买')
        return desk.render()
      }
      if (now.status !== 'available')
        return tell(errorText(refused(now.missing.length ? 'LOCKED' : 'INSUFFICIENT_FUNDS')))
      const command = {
        kind: 'buy',
        itemId: id,
        expectedRevision: seen.revision,
        expectedCatalogVersion: seen.catalogVersion,
      } as const
      return transact(
        'buy',
        '购买正在保存',
        candidate => apply(candidate, command, contextOf(candidate)),
        () => {
          desk.remark({ id: now.id, ...spoken(...remarkOn(now.id, family().hh), family()) })
          celebrate('家里添好了新布置')
          page.reveal('.room-scene')
        },
      )
    },

    'home-housing'() {
      desk.change({ tab: 'wish' })
      page.lead(`[data-act="wish:${housingWish(family().hh)}"]`, 'center')
    },
    wish: id => comeTrue(id, false),
  }
}
