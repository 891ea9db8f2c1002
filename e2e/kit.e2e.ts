/*
 * Tries the building blocks of the screens on a stage page, without a running game: mounts that
 * draw snapshots, the question that blocks the page, the dialog sheet, and the slide and list of a
 * turned page. Most tests open the lab, whose functions reach the callbacks as their first
 * argument, and collect what was heard in one list. Comparing that whole list proves the silent
 * presses too, since an extra entry would break it.
 */
import type { GamePage } from './page'
import { expect, test } from './test'

async function openLab(game: GamePage) {
  await game.open('tools/stage.html?lab')
  await game.page.waitForSelector('[data-ready]', { state: 'attached' })
}

const KINDS = ['sheet', 'keptSheet', 'modal']

test('a screen is heard only through its latest drawing, and only what it may say', async ({ game }) => {
  await openLab(game)
  for (const kind of KINDS) {
    const heard = await game.read((lab, kind) => {
      const host = document.querySelector<HTMLElement>('#screen')!
      const heard: string[] = []
      const hear = (name: string) => ({ onAction: (action: string) => heard.push(`${name} ${action}`) })
      const press = (button: HTMLElement | null) => button?.click()
      const button = (id: string) => host.querySelector<HTMLElement>(`#${id}`)
      const snapshot = { actions: ['go'], text: '1', assists: [] }

      const mount = lab[kind](host, hear('first'))
      mount.show(snapshot)
      press(button('go'))
      press(button('secret'))
      // Mounting again on the same host hands back the same mount. The new handlers wait for the
      // next drawing, so the press that follows is still heard by the first.
      heard.push(mount === lab[kind](host, hear('second')) ? 'the same mount' : 'another mount')
      press(button('go'))
      const old = button('go')
      mount.show({ ...snapshot, text: '2' })
      // If the redraw replaced the button, the old one must be dead. If it was kept, it is the
      // live button, and pressing it here would add a second entry.
      if (old !== button('go')) press(old)
      press(button('go'))
      const last = button('go')
      mount.hide()
      // The button has left the page with hide(), but a held reference can still be clicked;
      // nothing may be heard.
      press(last)
      heard.push(host.childNodes.length ? 'still there' : 'gone')
      mount.destroy()
      // A destroyed mount stays empty even when told to show. Only a fresh mount on the same host,
      // made below, draws again.
      mount.show(snapshot)
      heard.push(host.childNodes.length ? 'back' : 'gone')
      const next = lab[kind](host, hear('next'))
      next.show(snapshot)
      press(button('go'))
      next.destroy()
      return heard
    }, kind)
    // The two sheets take over the handlers of the second mounting when they redraw, while the
    // modal stays with those it was first given.
    const newer = kind === 'modal' ? 'first go' : 'second go'
    expect(heard, kind).toEqual(['first go', 'the same mount', 'first go', newer, 'gone', 'gone', 'next go'])
  }
})

test.extend({ expectedErrors: [/VQ_ACTION/] })('a refused action is told only to who asks', async ({ game }) => {
  await openLab(game)
  await game.read(lab => {
    const host = document.querySelector<HTMLElement>('#screen')!
    const mount = lab.sheet(host, {})
    // Both values are truthy, and each pass makes two refused presses. Only two messages are
    // expected from the four, so the string and the boolean may not both switch the reports on.
    for (const diagnostics of ['true', true]) {
      Object.assign(globalThis, { __VQ_ACTION_DIAGNOSTICS__: diagnostics })
      mount.show({ actions: ['go'], text: '', assists: [] })
      // This action is not in the snapshot's list, whereas the next one is listed but has no
      // handler, as the mount was given none. Hence the two different reasons.
      host.querySelector<HTMLElement>('#secret')!.click()
      host.querySelector<HTMLElement>('#go')!.click()
    }
  })
  expect(game.errors.map(error => error.replace(/ \(.*/, ''))).toEqual([
    '[VQ_ACTION] {"scope":"screen","action":"secret","reason":"not-allowed"}',
    '[VQ_ACTION] {"scope":"screen","action":"go","reason":"missing-handler"}',
  ])
})

test('a redrawn sheet keeps its scroll place, its open panels and, where wanted, the focus', async ({ game }) => {
  await openLab(game)
  const state = (kind: string) =>
    game.read((lab, kind) => {
      const host = document.querySelector<HTMLElement>('#screen')!
      const panels = () => [...host.querySelectorAll('details')]
      const mount = lab[kind](host, {})
      mount.show({ actions: [], text: '1', assists: ['a', 'b'] })
      // Opens the panel of 'b', the second of two. After the redraw with 'c' in front it is the
      // third, so the expected [false, false, true] shows that openness follows the assist and not
      // the position.
      panels()[1].open = true
      host.querySelector<HTMLElement>('#go')!.focus()
      host.querySelector('.hs-body')!.scrollTop = 300
      mount.show({ actions: [], text: '2', assists: ['c', 'a', 'b'] })
      const open = panels().map(panel => panel.open)
      const kept = [host.querySelector('.hs-body')!.scrollTop, open, document.activeElement?.id]
      mount.destroy()
      return kept
    }, kind)
  expect(await state('sheet')).toEqual([300, [false, false, true], ''])
  // Only this kind puts the focus back on the button; scroll place and panels are kept by both.
  expect(await state('keptSheet')).toEqual([300, [false, false, true], 'go'])
})

test('a question owns the page until it is answered, and leaves everything as it was', async ({ game }) => {
  await openLab(game)
  const { keyboard } = game.page
  // Gives the focused id, then for each child of the app other than the question's own root
  // whether it is inert and what its aria-hidden says, null meaning that the attribute is absent.
  const behind = () =>
    game.read(() => {
      const app = [...document.querySelector('#app')!.children].filter(it => it.id !== 'game-confirm-root')
      return [
        document.activeElement?.id,
        ...app.map(it => `${it.hasAttribute('inert')} ${it.getAttribute('aria-hidden')}`),
      ]
    })
  await game.press('#before')
  const before = await behind()
  // The four neighbours start in three different states. Closing a question must therefore restore
  // each one's own attributes; simply removing them would lose 'false false' and 'true null'.
  expect(before).toEqual(['before', 'false null', 'false null', 'false false', 'true null'])

  // The focus starts on the refusing button, so Enter alone means no. Tab goes round in a ring of
  // two: one step either way reaches yes, two steps come back to no, and Escape refuses even from
  // yes.
  const answers: [keys: string[], answer: boolean][] = [
    [['Enter'], false],
    [['Tab', 'Enter'], true],
    [['Tab', 'Tab', 'Space'], false],
    [['Shift+Tab', 'Space'], true],
    [['Tab', 'Escape'], false],
  ]
  for (const [keys, answer] of answers) {
    await game.read(lab => {
      Object.assign(lab, { answers: [] })
      lab.confirm('买吗？\n¥300').then((yes: boolean) => lab.answers.push(yes))
      // A question asked while another is open is refused at once, which is why 'second false'
      // comes before the answer to the first.
      lab.confirm('还有').then((yes: boolean) => lab.answers.push(`second ${yes}`))
    })
    expect(await game.read(lab => lab.confirm.isOpen())).toBe(true)
    expect((await behind()).slice(1)).toEqual(Array(4).fill('true true'))
    for (const key of keys) await keyboard.press(key)
    expect(await game.read(lab => lab.answers)).toEqual(['second false', answer])
    expect(await behind()).toEqual(before)
  }
  const left = game.read(lab => {
    const answer = lab.confirm('走了？')
    // The event alone has to settle the promise with no; otherwise this read would never return.
    window.dispatchEvent(new Event('pagehide'))
    return answer
  })
  expect(await left).toBe(false)
})

test('a sheet that is a dialog keeps the keyboard, closes once for each Escape and gives the focus back', async ({
  game,
}) => {
  await openLab(game)
  const { keyboard } = game.page
  const focused = () => game.read(() => document.activeElement?.id || document.activeElement?.className)
  const show = (saving: boolean) => game.read((lab, saving) => lab.open.show({ actions: ['close'], saving }), saving)
  await game.press('#before')
  await game.read(lab => {
    const host = document.querySelector('#screen')!
    Object.assign(lab, { heard: [] })
    lab.open = lab.dialog(host, (action: string) => lab.heard.push(action))
    // Reasons for refused buttons go into the same list as the actions, so their order is checked
    // as well.
    lab.explainRefusedButtons((why: string) => lab.heard.push(why))
  })

  await show(true)
  expect(await focused()).toContain('hs-panel')
  // Escape while saving must do nothing: the list compared below holds a single 'close', which
  // comes from the later press.
  await keyboard.press('Escape')
  await show(false)
  expect(await focused()).toBe('save')

  await keyboard.press('Tab')
  expect(await focused()).toBe('buy')
  // The button can be focused but refuses, and its reason is the first entry of the list.
  await keyboard.press('Enter')
  await keyboard.press('Tab')
  await keyboard.press('Tab')
  expect(await focused()).toContain('btn small')
  await keyboard.press('Shift+Tab')
  expect(await focused()).toBe('hs-bar')

  await keyboard.down('Escape')
  // A second down without an up is what a held key sends, a repeat, and may not close twice.
  await keyboard.down('Escape')
  await keyboard.up('Escape')
  // The dialog only reports 'close' and stays in the page. Its owner has to call hide(), which
  // also returns the focus to where it was before the opening.
  expect(await game.read(lab => [lab.heard, !!document.querySelector('.hs')])).toEqual([['还差 ¥30', 'close'], true])
  await game.read(lab => lab.open.hide())
  expect([await focused(), await game.read(() => !!document.querySelector('.hs'))]).toEqual(['before', false])
})

test('on a turned page the slide follows the finger, and a dragged list scrolls the right way', async ({ game }) => {
  await game.page.setViewportSize({ width: 390, height: 844 })
  await game.open('tools/stage.html?kit#turned')
  const { mouse } = game.page
  const bar = game.page.locator('.psl').first()
  await bar.scrollIntoViewIfNeeded()
  const { x, y, width, height } = (await bar.boundingBox())!
  // On the turned page the bar runs down the screen, so the finger starts near its top and moves
  // in y only.
  await mouse.move(x + width / 2, y + 20)
  await mouse.down()
  await mouse.move(x + width / 2, y + height / 2, { steps: 4 })
  const offMiddle = async () => {
    const knob = (await bar.locator('.slide-knob').boundingBox())!
    return Math.abs(knob.y + knob.height / 2 - (y + height / 2))
  }
  await expect.poll(offMiddle).toBeLessThan(25)
  await mouse.move(x + width / 2, y + height, { steps: 4 })
  await mouse.up()
  await game.page.waitForSelector('text=接了 1 单')

  const list = game.page.locator('.hs-body').first()
  await list.scrollIntoViewIfNeeded()
  const box = (await list.boundingBox())!
  // The player's "up" is the screen's right; the list is longer than the screen is wide.
  const start = Math.max(0, box.x) + 40
  // A list that begins at x = -60 is taken hold of at 40, where the mouse can reach it.
  await mouse.move(start, box.y + 30)
  await mouse.down()
  await mouse.move(start + 100, box.y + 30, { steps: 5 })
  await mouse.up()
  // 100 px to the right must scroll by exactly 100, which checks both direction and scale.
  expect(await list.evaluate(element => element.scrollTop)).toBe(100)
})
