/*
 * Tests the parts of the driving screen on a stage, without a simulation behind them. `openScreen`
 * puts the page on a clock that the tests move themselves, so notices age by exact steps and
 * `messages` reads them between the steps. The other tests call the view, the money rain or the
 * phone's scrolling directly and compare what the document then shows. The last test needs no
 * clock and reads the colours of a painted windscreen.
 */
import type { GamePage } from './page'
import { expect, test } from './test'

/** The driving screen without a drive; its timers run only when the test says so. */
async function openScreen(game: GamePage) {
  // Has to come before the page opens, so that its timers are made on this clock.
  await game.page.clock.install()
  await game.open('tools/stage.html?driving-screen')
  await game.page.waitForSelector('[data-ready]', { state: 'attached' })
  // Until it is stopped, the clock goes on by itself.
  await game.page.clock.pauseAt(Date.now() + 3_600_000)
  // Notices that are already up when the stage is ready would otherwise count in the tests.
  await game.read(({ view }) => view.clearToasts())
  // Gives the text of each notice that is not hidden, with "fading" after it once it is on its way
  // out, as in "d fading".
  const messages = () =>
    game.read(() =>
      Array.from(document.querySelectorAll<HTMLElement>('#toast > :not(.hidden)'), message =>
        [message.textContent, message.classList.contains('out') && 'fading'].filter(Boolean).join(' '),
      ),
    )
  return { messages, pass: (ms: number) => game.page.clock.runFor(ms) }
}

test('notices make room for newer ones, fade and go', async ({ game }) => {
  const { messages, pass } = await openScreen(game)
  await game.read(({ view }) => {
    // Three have room, so the fourth pushes out the oldest, "a".
    for (const text of ['a', 'b', 'c', 'd']) view.toast(text, 'info')
  })
  expect(await messages()).toEqual(['b', 'c', 'd'])
  await pass(1000)
  // With the 2 as its last argument two notices are left in all: "b" and "c" go although they are
  // no older than "d".
  await game.read(({ view }) => view.toast('e', 'good', 2))
  expect(await messages()).toEqual(['d', 'e'])
  // Now "d" is 2250 ms old and fades, while "e" is 1250 ms old. Another 500 ms later "d" is gone.
  await pass(1250)
  expect(await messages()).toEqual(['d fading', 'e'])
  await pass(500)
  expect(await messages()).toEqual(['e'])
})

test('a passenger who speaks comes before the talk on the bus, and the talk comes back', async ({ game }) => {
  const { messages, pass } = await openScreen(game)
  await game.read(({ view }) => {
    // Both come in the same moment, and what the passenger says hides the talk without discarding
    // it.
    view.passengerChat({ id: '1', text: '乘客：今天真热' })
    view.say('请停车', '王先生')
  })
  expect(await messages()).toEqual(['王先生请停车'])
  // The second line gets its own time. 2000 ms after it was said it still stands, though the first
  // was said 4000 ms ago; at 3500 ms it has gone, and the talk is back.
  await pass(2000)
  await game.read(({ view }) => view.say('谢谢', '王先生'))
  await pass(2000)
  expect(await messages()).toEqual(['王先生谢谢'])
  await pass(1500)
  expect(await messages()).toEqual(['乘客今天真热'])
})

test('coins fly in a layer of their own, and only those of the top mode end with it', async ({ game }) => {
  const { pass } = await openScreen(game)
  const counts = await game.read(({ view }) => {
    const app = document.querySelector('#app')!
    const before = app.childElementCount
    view.coin(10, 10, 'translate(5px,5px)', 30, 900)
    // The last argument marks a coin of the top mode, the kind that `clearKingCoins` takes away.
    // The other coin stays and ends by itself after its 900 ms.
    view.coin(20, 10, 'translate(5px,5px)', 30, 900, true)
    const flying = document.querySelectorAll('.coin').length
    view.clearKingCoins()
    // The difference of 0 shows that coins are not added as direct children of `#app`.
    return [flying, document.querySelectorAll('.coin').length, app.childElementCount - before]
  })
  expect(counts).toEqual([2, 1, 0])
  await pass(1000)
  expect(await game.read(() => document.querySelectorAll('.coin').length)).toBe(0)
})

test('money falls on a canvas that has pixels only while it falls', async ({ game }) => {
  await openScreen(game)
  const widths = await game.read(({ createMoneyRain, layout }) => {
    const canvas = document.createElement('canvas')
    canvas.width = 0
    const money = createMoneyRain(
      canvas,
      () => 0,
      Math.random,
      () => 1.2,
    )
    // Measures the canvas after an update before, during and after the call to `pour`. It gets its
    // width, 1.2 times that of the layout, with the first update after pouring and keeps it in the
    // next.
    const seen = [() => {}, () => money.pour(40, true), () => {}].map(work => {
      work()
      money.update(0.05)
      return canvas.width
    })
    // 60 steps of 0.08 make 4.8 seconds, after which everything has fallen and the width is back
    // at 0.
    for (let i = 0; i < 60; i++) money.update(0.08)
    return [...seen.map(width => width / layout.W), canvas.width]
  })
  expect(widths).toEqual([0, 1.2, 1.2, 0])
})

test('the status line says less until it fits', async ({ game }) => {
  await openScreen(game)
  const lines = await game.read(({ view }) =>
    [400, 285, 250, 215, 195].map(right => {
      // The last argument is the right edge that the line may not cross, so going from 400 to 195
      // leaves it less and less room.
      view.setHud('23:42', '夜间 ×1.3', '今日净 ¥1186.4', 'storm', 1.8, right)
      const bar = document.querySelector<HTMLElement>('#hud')!
      return { text: bar.textContent, fits: bar.offsetLeft + bar.offsetWidth <= right }
    }),
  )
  const texts = lines.map(({ text }) => text)
  // At 195 the line need not fit; it is there to show the shortest form, which drops the label but
  // keeps the amount and the weather.
  expect(lines.slice(0, 4).every(({ fits }) => fits)).toBe(true)
  expect(texts[0]).toContain('暴雨 ×1.8')
  expect(texts.at(-1)).not.toContain('今日净')
  for (const text of texts) {
    expect(text).toContain('¥1186.4')
    expect(text).toContain('暴雨')
  }
})

test('whatever the cockpit hides is gone, but for the signal, which keeps its place', async ({ game }) => {
  await openScreen(game)
  const shown = await game.read(({ view }) => {
    for (const id of ['spd-k', 'sig', 'king', 'combo', 'race', 'busdoor', 'cruise-controls', 'drain-status']) {
      view.controlClass(id, 'hidden', true)
    }
    const hidden = Array.from(document.querySelectorAll('.drive-controls .hidden'))
    // Asks for the computed style, since the class alone does not tell whether a part still takes
    // up space.
    return hidden.filter(part => getComputedStyle(part).display !== 'none').map(({ id }) => id)
  })
  expect(shown).toEqual(['sig'])
})

test('measuring the read-outs leaves them as they were', async ({ game }) => {
  await openScreen(game)
  const [before, sizes, after] = await game.read(({ view }) => {
    // Takes down class, text and box of the read-outs, so a measurement that changes them for a
    // moment and does not restore them is noticed.
    const screen = () =>
      ['#speedo', '#spd', '#gear', '#king', '#king-t', '#combo'].map(selector => {
        const element = document.querySelector<HTMLElement>(selector)!
        const { x, y, width, height } = element.getBoundingClientRect()
        return [element.className, element.textContent, x, y, width, height].join(' ')
      })
    view.setSpeed(12, 'open', 0, true)
    return [screen(), view.measureKing({ profile: 'bus' }), screen()]
  })
  expect(after).toEqual(before)
  expect(sizes.spHE).toBeGreaterThan(sizes.spH)
})

test('a card that fits acts on the press, one that scrolls when the finger leaves it in place', async ({ game }) => {
  await openScreen(game)
  const acted = await game.read(({ createPhoneScroll, listenerScope }) => {
    const phone = document.querySelector<HTMLElement>('#phone')!
    const heard: string[] = []
    // Records an answer as text, such as "does go" or "says later", in the same list as the marks
    // of the gesture. The order in that list is what the test compares.
    const told = (kind: string) => (text: string) => heard.push(`${kind} ${text}`)
    const answers = { act: told('does'), explain: told('says'), contentScale: () => 1 }
    const scroll = createPhoneScroll(phone, { setScroll() {} }, answers)
    scroll.bind(listenerScope())

    const show = (height: number) => {
      // The box is 100 pixels high. With a spacer of 0 the buttons fit into it, with 400 they
      // overflow and the card can scroll.
      phone.innerHTML =
        `<div id="ph-card"><div style="height:100px;overflow:hidden"><button data-act="go">1</button>` +
        `<button aria-disabled="true" data-why="later">2</button><div style="height:${height}px"></div></div></div>`
      // Has to follow each change of the content, as whether the card fits depends on its size.
      scroll.phFit()
    }
    // The numbers of `travel` are distances from the point of the press, not steps: -10, -30 ends
    // 30 pixels above it. The finger leaves where it moved last, or where it began.
    const gesture = (selector: string, ...travel: number[]) => {
      const button = phone.querySelector(selector)!
      const { left, top } = button.getBoundingClientRect()
      const send = (type: string, y: number) => {
        const place = { clientX: left + 2, clientY: top + 2 + y }
        button.dispatchEvent(new PointerEvent(type, { bubbles: true, pointerId: 7, pointerType: 'touch', ...place }))
      }
      send('pointerdown', 0)
      // Marks the end of the press: "does go" before "down" acted on the press, after it on the
      // lift.
      heard.push('down')
      for (const y of travel) send('pointermove', y)
      send('pointerup', travel.at(-1) ?? 0)
    }

    show(0)
    gesture('[data-act]')
    gesture('[data-why]')
    show(400)
    // 4 pixels still count as staying in place, so the button acts when the finger leaves.
    gesture('[data-act]', -4)
    gesture('[data-act]', -10, -30)
    // The finger travelled 30 pixels and the content 23, so the first 7 do not move it; the button
    // does not act.
    heard.push(`scrolled ${phone.querySelector('#ph-card > div')!.scrollTop}`)
    return heard
  })
  expect(acted).toEqual(['does go', 'down', 'says later', 'down', 'down', 'does go', 'down', 'scrolled 23'])
})

test('by night the water that no wiper takes away is grey', async ({ game }) => {
  await game.open('tools/stage.html?windscreen#night')
  await game.page.waitForSelector('[data-ready]', { state: 'attached' })
  const color = await game.read(() => {
    // The second scene is half a minute of rain. Between its drops lies the film, and so the middle one of all colours.
    const glass = document.querySelectorAll('canvas')[2]
    const { data } = glass.getContext('2d')!.getImageData(0, 0, glass.width, glass.height / 2)
    // Splits the upper half of the picture into red, green and blue and takes the median of each.
    // One channel holds a quarter of the bytes, so its middle lies at an eighth: of 32 bytes 8 are
    // red, and the one at index 4 is taken. The array is typed and so sorts by number.
    return [0, 1, 2].map(channel => data.filter((_, i) => i % 4 === channel).sort()[data.length / 8])
  })
  const given = [50, 56, 68]
  // Each channel may be off by less than 4; the measured colour is the message if it is not.
  expect(Math.max(...color.map((value, i) => Math.abs(value - given[i]))), color.join()).toBeLessThan(4)
})
