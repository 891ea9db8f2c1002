/*
 * Draws materials and atlases on the look stage and judges them by the numbers its lab hands back,
 * not by stored pictures. Each test opens that stage anew and waits with `until` for what it needs
 * of the lab, then reads. The weather test sets surfaces against one another, mostly by margins;
 * the atlas test sets what the lab answers before growing against what it answers after.
 */
import { expect, test } from './test'

const STAGE = 'tools/stage.html?look'

test('every shared material draws, with and without fine detail, and compiles once', async ({ game }) => {
  await game.open(STAGE)
  // Polled, since an error or a 0 counts as not ready yet. The second pass must then give exactly
  // the same number.
  const full = await game.until(lab => lab.drawAll(1))
  expect(await game.read(lab => lab.drawAll(0))).toBe(full)
})

test('rain and snow find the road, and leave lamps, lines and tunnels alone', async ({ game }) => {
  await game.open(STAGE)
  await game.until(lab => !!lab.street)
  const street = (surface: object) => game.read<number[], object>((lab, it) => lab.street(it), surface)
  // There is no start value, so an empty answer throws here instead of passing for darkness.
  const light = async (surface: object) => (await street(surface)).reduce((sum, part) => sum + part)
  const rain = { wet: 1, visualQuality: 0 }
  const snow = { snow: 1, visualQuality: 0 }
  const plain = { visualQuality: 0 }

  expect(await light({ color: 'road', levels: rain })).toBeLessThan(
    (await light({ color: 'road', levels: plain })) - 20,
  )
  expect(await street({ color: 'roof', levels: rain })).toEqual(await street({ color: 'roof', levels: plain }))

  const roof = await light({ color: 'roof', levels: snow })
  expect(roof).toBeGreaterThan(680)
  // The margin shows that snow whitens the road less than the roof: a roof of 700 needs a road
  // below 600.
  expect(await light({ color: 'road', levels: snow })).toBeLessThan(roof - 100)
  for (const clear of [{ color: 'yellow' }, { color: 'roof', emissive: 'lightN' }, { color: 'road', cover: 0.1 }]) {
    expect(await street({ ...clear, levels: snow }), clear.color).toEqual(await street({ ...clear, levels: plain }))
  }
  // A lamp in a tunnel burns at any hour, one outside only at night.
  const lamp = { color: 'dark', emissive: 'lightN' }
  const off = await light({ ...lamp, levels: plain })
  expect(await light({ ...lamp, levels: { ...plain, glow: 1 } })).toBeGreaterThan(off + 300)
  expect(await light({ ...lamp, cover: 1, levels: plain })).toBeGreaterThan(off + 300)
})

test('the atlases grow without losing what they show', async ({ game }) => {
  await game.open(STAGE)
  await game.until(lab => !!lab.text)
  const seen = await game.read(lab => {
    const early = lab.facadePixels(512)
    const rect = lab.facade.rect('resi')
    const before = [lab.facade.has('walk'), lab.facade.has('nothing')]
    // Growing happens once: the second call finds nothing left to do. What is read above must stay
    // above, as it is the state before.
    const grew = [lab.facade.ensure(), lab.facade.ensure()]
    const texts = ['人民路', '80', '城区收费站', '科技路']
    const missing = () => texts.filter(name => !lab.text.cell(name))
    const first = missing()
    // Known names lay nothing, a new one does, and the same one again does not.
    const laid = [lab.text.ensure(texts), lab.text.ensure(['新的路名', '']), lab.text.ensure(['新的路名'])]
    // `missing` looks at this same array, so its second call asks for these two as well.
    texts.push('新的路名', '@limit:80')
    const names = Array.from({ length: 9 }, (_, i) => lab.venueCell(`目的地${i}`).join())
    return {
      sameTiles: early === lab.facadePixels(512),
      rect,
      grownRect: lab.facade.rect('resi'),
      before,
      after: lab.facade.has('walk'),
      grew,
      laid,
      missing: [...first, ...missing()],
      /** eight slots: the ninth name takes the first one's, and asking again draws nothing new */
      slots: [new Set(names).size, names[8] === names[0], lab.venueCell('目的地8').join() === names[8]],
      upright: lab.venueCell('目的地8', true).join() === names[1],
    }
  })
  expect(seen).toEqual({
    sameTiles: true,
    rect: [0, 0.5, 0.25, 0.5],
    grownRect: [0, 0.75, 0.25, 0.25],
    before: [false, false],
    after: true,
    grew: [true, false],
    laid: [false, true, false],
    missing: [],
    slots: [8, true, true],
    upright: true,
  })
})
