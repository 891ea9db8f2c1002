// Who the player is and whom he lives with: chosen at the first visit and in the home's settings, where he can begin anew.
import { reborn } from '../../home/commands'
import { HH, type HouseholdId, type Who } from '../../households'
import type { TaxiLines } from '../../messages/taxi-messages'
import { forgetOthers, pick } from '../../new-home'
import { format } from '../../text'
import type { Handlers, HomeDesk } from './desk'

export const REBIRTH =
  '重生会清空住房、装修、家的成长进度、剩余房贷、家庭故事、心愿、车内纪念和四种职业的家人群记录；存款和本周小目标保留。'

export function backgroundActs(desk: HomeDesk): Handlers {
  const { game, page, change, family, save, tell } = desk
  let scrolledBefore = 0

  const beginAnew = () =>
    desk.transact(
      'reborn',
      '保存重生进度',
      ({ career }) => reborn(career),
      () => {
        change({ settingsOpen: false, unfolded: {}, selected: null, tab: 'home' })
        game.cockpit.renderKeeps()
        page.scrollTo(0)
      },
    )

  /** The lines of a drive know their homes, but come as a package of their own. Without them the names must do. */
  const clearChat = () =>
    game.packages.load('familyLines').then(
      ({ MSGS }) => {
        forgetOthers(family(), MSGS as TaxiLines)
        save()
        if (page.isOpen()) desk.render()
      },
      () => {},
    )

  return {
    'home-settings'() {
      scrolledBefore = page.scrolled()
      change({ settingsOpen: true })
      page.lead('[data-act^="who:"][aria-pressed="true"]')
      page.scrollTo(0)
    },
    'home-settings-back'() {
      change({ settingsOpen: false })
      page.lead('[data-act="home-settings"]')
      page.scrollTo(scrolledBefore)
    },
    who(who) {
      if (who === family().who) return tell(`已经选了「${who === 'ma' ? '女' : '男'}」`)
      family().who = who as Who
      save()
      desk.render()
      game.cockpit.renderKeeps()
    },
    pick(id) {
      if (id === desk.state.selected) return tell('已经选了这个家庭背景，点下面的按钮开局')
      change({ selected: id as HouseholdId })
      page.reveal('[data-act="born"]')
    },
    born(_, payload) {
      const { selected } = desk.state
      if (!selected) return
      pick(family(), selected, game.data.career.homeApp, (payload as { petName?: string } | undefined)?.petName)
      desk.state.settingsOpen = false
      save()
      desk.celebrate(`重生成功：${format(HH[selected].name, family())}。家人群来消息了`)
      page.scrollTo(0)
      void clearChat()
    },
    reborn: () => game.askConfirm(`${REBIRTH}确定重生吗？`, beginAnew),
  }
}
