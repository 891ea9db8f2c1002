import { openApp } from './apps'
import { goHome } from './drive'
import { restingBox } from './fingers'
import { expect, test } from './test'

test('settings open, change something and close, also on a page turned by a quarter turn', async ({ game }) => {
  await goHome(game)
  const music = () => game.read(vq => vq.dbg.data().career.music)
  for (const turned of [true, false]) {
    const before = await music()
    await game.press('[data-act="app:settings"]')
    await game.press('#garage-settings [data-act=music]')
    expect(await music()).toBe(!before)
    await game.press('#garage-settings >> text=完成')
    expect(await game.page.locator('#garage-settings').isVisible()).toBe(false)
    // Two presses for one tap would turn it back.
    await game.press('#garage [data-act=rotate]')
    await game.until((_, turned) => document.documentElement.classList.contains('rot') === turned, turned)
  }
})

test('a press counts once, and not at all on a screen that was drawn anew', async ({ game }) => {
  await goHome(game)
  const days = () => game.read(({ dbg }) => [dbg.data().career.days, dbg.data().shift?.kind])
  await game.read(({ dbg }) => {
    const old = document.querySelector<HTMLElement>('#garage [data-act=day]')!
    dbg.garage()
    old.click()
  })
  expect(await days()).toEqual([0, undefined])
  await game.press('#garage [data-act=night]')
  await game.page.waitForSelector('.tutorial')
  expect(await days()).toEqual([1, 'night'])
})

test('the second half of a double press that led to the home screen touches nothing there', async ({ game }) => {
  await game.open('?debug')
  await game.page.waitForSelector('text=就这样，出发')
  const touched = await game.page.evaluate(async () => {
    const home = document.getElementById('garage')!
    const shown = new Promise(resolve => new MutationObserver(resolve).observe(home, { attributeFilter: ['class'] }))
    for (const button of document.querySelectorAll<HTMLElement>('#pick button')) {
      if (button.textContent === '就这样，出发') button.click()
    }
    await shown
    const { left, top, width, height } = home.querySelector('[data-act=day]')!.getBoundingClientRect()
    return document.elementFromPoint(left + width / 2, top + height / 2)?.closest('#garage')?.id
  })
  expect(touched).toBeUndefined()
  await game.press('#garage [data-act=day]')
  await game.page.waitForSelector('.tutorial')
})

test('the second half of a double press answers no question, and touches nothing below a sheet that it closed', async ({
  game,
}) => {
  await goHome(game)
  await openApp(game, 'app:settings')
  const touched = await game.page.evaluate(async () => {
    const find = (selector: string) => document.querySelector<HTMLElement>(selector)
    const under = (button: HTMLElement) => {
      const { left, top, width, height } = button.getBoundingClientRect()
      return document.elementFromPoint(left + width / 2, top + height / 2)!
    }
    const turn = () => new Promise(next => setTimeout(next))
    find('#garage-settings [data-act=steer]')!.click()
    while (!find('[data-act=confirm]')) await turn()
    // A press beside the panel would close it.
    const onPanel = under(find('[data-act=confirm]')!).matches('.logm-c')
    find('[data-act=cancel]')!.click()
    find('#garage-settings [data-act=app-close]')!.click()
    do await turn()
    while (find('#garage-settings .hs-panel'))
    return [onPanel, under(find('#garage [data-act=rotate]')!).closest('#garage')]
  })
  expect(touched).toEqual([true, null])
  await game.press('#garage [data-act=rotate]')
})

test('the question before the realistic way to steer keeps the keyboard and gives the focus back', async ({ game }) => {
  await goHome(game)
  const { keyboard } = game.page
  const focused = () => game.read(() => (document.activeElement as HTMLElement).dataset.act)
  const real = () => game.read(vq => vq.dbg.data().career.steerReal)
  await game.press('[data-act="app:settings"]')
  await game.page.locator('#garage-settings [data-act=steer]').focus()
  await keyboard.press('Enter')
  const seen = [await focused()]
  for (const key of ['Tab', 'Tab', 'Shift+Tab']) {
    await keyboard.press(key)
    seen.push(await focused())
  }
  expect(seen).toEqual(['cancel', 'confirm', 'cancel', 'confirm'])
  await keyboard.press('Escape')
  expect([await focused(), await real()]).toEqual(['steer', false])
  await keyboard.press('Enter')
  await keyboard.press('Tab')
  await keyboard.press('Enter')
  expect(await real()).toBe(true)
  expect(await game.page.locator('#garage-settings').isVisible()).toBe(true)
})

test('a finger moves the sliders of a turned page', async ({ game }) => {
  await goHome(game)
  await game.press('#garage [data-act=rotate]')
  await game.press('[data-act="app:settings"]')
  await game.press('text=调节音量')
  const slider = game.page.getByLabel('背景音乐')
  const box = await restingBox(game, '[aria-label="背景音乐"]')
  expect(box.height).toBeGreaterThan(box.width)
  const finger = async (type: string, down: number) => {
    const at = { clientX: box.x + box.width / 2, clientY: box.y + box.height * down }
    await slider.dispatchEvent(type, { pointerId: 5, pointerType: 'touch', isPrimary: true, ...at })
  }
  await finger('pointerdown', 0.2)
  await finger('pointermove', 0.75)
  await finger('pointerup', 0.75)
  expect(await game.read(vq => vq.dbg.data().career.soundVolumes.music)).toBe(75)
})
