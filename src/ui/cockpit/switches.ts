// Switches of the player that concern the whole driving screen. Each one saves, shows itself at once and says what it did.
import type { Game } from '../../shell/game'

export interface Switches {
  toggleWheel(): void
  toggleRainFx(): void
  toggleTheme(): void
  /** @param landscape how drives lie from now on; left out, the other way than so far */
  toggleOrient(landscape?: boolean): void
  applyTheme(): void
}

interface Switch {
  /** changes the career; the answer is the new position */
  flip(): boolean
  apply?(): void
  texts: { on: string; off: string }
}

/** @param portraitOnly the channel knows no landscape */
export function createSwitches(game: Game, portraitOnly: boolean): Switches {
  const career = () => game.data.career

  function use({ flip, apply, texts }: Switch): void {
    const on = flip()
    void game.saves.save()
    apply?.()
    game.cockpit.toast(on ? texts.on : texts.off, 'info')
  }
  const unlessBusy = (work: () => void) => (): void => {
    if (!game.transactions.open) work()
  }

  const applyTheme = (): void => void document.documentElement.classList.toggle('t-color', career().theme === 'color')

  const wheel: Switch = {
    flip() {
      career().wheelL = career().wheelL === false
      career().wheelSet = true
      return career().wheelL
    },
    apply: () => game.cockpit.layout(),
    texts: { on: '方向盘换到左边了', off: '方向盘换到右边了' },
  }
  const rainFx: Switch = {
    flip() {
      career().rainFx = career().rainFx === false
      return career().rainFx
    },
    texts: {
      on: '天气效果开了：显示雨丝和雪花，暴雨有闪电',
      off: '天气效果关了：减少雨雪画面，天气和驾驶规则照常',
    },
  }
  const theme: Switch = {
    flip() {
      career().theme = career().theme === 'color' ? 'gold' : 'color'
      return career().theme === 'color'
    },
    apply: applyTheme,
    texts: { on: '配色换成多彩了', off: '配色换回暗金了' },
  }
  const lay = (landscape: boolean): Switch => ({
    flip() {
      Object.assign(career(), { land: landscape, orientSet: true })
      return landscape
    },
    apply: () => game.cockpit.layAsChosen(),
    texts: { on: '已切到横屏：把手机横过来', off: '已切回竖屏' },
  })

  return {
    applyTheme,
    toggleWheel: unlessBusy(() => {
      game.cockpit.clearInput()
      use(wheel)
    }),
    toggleRainFx: unlessBusy(() => use(rainFx)),
    toggleTheme: unlessBusy(() => use(theme)),
    toggleOrient(landscape = !career().land) {
      if (!portraitOnly && !game.transactions.open) use(lay(landscape))
    },
  }
}
