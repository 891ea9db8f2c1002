// The cover of a magazine, for what is shared from the home screen: the photo under a masthead, the figures below.
import { APPS } from '../../names'
import { ROADS_SHOWN } from '../../notes/collections'
import type { PosterModel } from '../../notes/note'
import type { TurfStats } from '../../road-collection'
import {
  columnsFor,
  drawPhoto,
  headingLines,
  loanOf,
  NEGATIVE,
  type Photo,
  PLAY_TOO,
  themeOf,
  USUAL_TAG,
} from './common'
import { black, Pen, WIDTH, white } from './pen'

type Front = Pick<PosterModel, 'app' | 'tag' | 'heading' | 'coverHeading' | 'subtitle' | 'caption'>

const ISSUE = { top: '新一期', label: '10月号' }
const CAPTION_WIDTH = 420
/** No line begins with one. */
const MARKS = '，。、；：！？'
/** px: the least height, and what stays under the last line */
const LEAST = 960
/**
 * coverFooter's strip takes 84 of it, which leaves 40 px between the last baseline and the strip.
 */
const FOOT = 124

const shade = (opacity: number): string => `rgba(8,10,14,${opacity})`

/**
 * The 24 points lie 15° apart and alternate between 66 and 58 px from the centre, which gives a
 * star with 12 tips. They are relative to the origin that turned sets, so the star and both texts
 * tilt together.
 */
function sticker(pen: Pen, { app }: Front): void {
  const { main, onMain } = themeOf(app)
  const points = Array.from({ length: 24 }, (_, i) => {
    const [radius, angle] = [i % 2 ? 58 : 66, (i * Math.PI) / 12]
    return [radius * Math.cos(angle), radius * Math.sin(angle)]
  })
  pen.turned(626, 92, 0.14, () => {
    pen.shape(points.flat(), main)
    pen.text(ISSUE.top, 0, -8, 96, onMain, { size: 20, weight: 800, align: 'center' })
    pen.text(ISSUE.label, 0, 24, 100, onMain, { size: 28, weight: 900, align: 'center' })
  })
}

/** A long caption gets smaller, and then a second line. */
function wrap(pen: Pen, caption: string): { size: number; first: string; last: string } {
  const fits = (text: string, size: number, width = CAPTION_WIDTH) => pen.measure(text, { size, weight: 800 }) <= width
  // 30 px if one line holds the caption, else the larger of 26 and 24 at which its whole length
  // stays within 820, else 22. 820 is a little less than two lines of 420, as a break rarely fills
  // the first one to its end. A caption 900 px wide at 30 is about 780 at 26, so it takes 26 and
  // two lines.
  const size = fits(caption, 30) ? 30 : ([26, 24].find(size => fits(caption, size, 820)) ?? 22)
  // The smaller size alone may do: 440 px at 30 become about 381 at 26. An empty first draws
  // nothing, as Pen.text returns at once for it.
  if (fits(caption, size)) return { size, first: '', last: caption }
  // Spreading goes by code point, so a break cannot fall inside a surrogate pair.
  const letters = [...caption]
  let split = letters.length - 1
  // Starts with all but the last letter and walks back until the first line fits and the second
  // does not open with a mark. It stops at 1, so the first line keeps a letter. The remainder may
  // still be too wide; Pen.text then shrinks and cuts it.
  while (split > 1 && (MARKS.includes(letters[split]) || !fits(letters.slice(0, split).join(''), size))) split--
  return { size, first: letters.slice(0, split).join(''), last: letters.slice(split).join('') }
}

function caption(pen: Pen, text: string, bottom: number, color: string): void {
  // "A · B · C" gives the kicker A and the line "B · C". With a kicker the rest is not wrapped: it
  // starts at 30 px and Pen.text fits it into one line.
  const [kicker, ...rest] = text.split(' · ')
  const hasKicker = rest.length > 0
  const { size, first, last } = hasKicker ? { size: 30, first: '', last: rest.join(' · ') } : wrap(pen, text)
  const type = { size, weight: 800, align: 'right' } as const
  // It may lie over a bright sky.
  pen.shadowed(0.6, 6, 0, () => {
    if (hasKicker) pen.text(kicker, 684, bottom - 230, 300, white(0.85), { size: 20, align: 'right' })
    pen.text(first, 684, bottom - 204 - size, CAPTION_WIDTH, white(), type)
    pen.text(last, 684, bottom - 196, CAPTION_WIDTH, white(), type)
  })
  // Both bars end 8 px below the last baseline; the one for two lines begins 28 px higher.
  pen.rect(hasKicker || first ? [690, bottom - 250, 6, 62] : [690, bottom - 222, 6, 34], color)
}

/** @param bottom of the photo */
function coverFrame(pen: Pen, front: Front, photo: Photo, bottom: number): void {
  const { main, lit } = themeOf(front.app)
  drawPhoto(pen, photo, [0, 0, WIDTH, bottom], 0.62)
  pen.fade([0, 0, WIDTH, 260], [0, shade(0.72)], [0.6, shade(0.38)], [1, shade(0)])
  pen.fade([0, bottom - 300, WIDTH, 300], [0, shade(0)], [1, shade(0.86)])
  pen.shadowed(0.35, 12, 0, () => pen.text('Velmora', 30, 118, 470, white(), { size: 108, weight: 900 }))
  pen.rect([34, 140, 40, 6], main)
  const edition = `${APPS[front.app].edition}  ·  ${front.tag ?? USUAL_TAG}`
  pen.shadowed(0.6, 6, 0, () => pen.text(edition, 86, 150, 360, white(), { size: 22, weight: 700 }))
  sticker(pen, front)
  if (front.caption) caption(pen, front.caption, bottom, main)

  // An empty coverHeading falls back to heading as well. Without a second line the first drops
  // from 92 to 28 px above the photo's edge, and the subtitle from 160 to 92.
  const [first, second] = headingLines(front.coverHeading || front.heading)
  pen.text(front.subtitle, 34, bottom - (second ? 160 : 92), 640, white(0.88), { size: 22 })
  pen.text(first, 30, bottom - (second ? 92 : 28), 660, white(), { size: 64, weight: 900 })
  pen.text(second, 30, bottom - 26, 660, lit, { size: 64, weight: 900 })
  pen.rect([0, bottom, WIDTH, 8], main)
}

function coverFooter(pen: Pen, { app }: Pick<Front, 'app'>, height: number, text: string): void {
  const { deep, main, onMain } = themeOf(app)
  pen.rect([0, height - 84, WIDTH, 84], deep)
  pen.text(text, 36, height - 32, 560, white(), { size: 28, weight: 800 })
  pen.disc(650, height - 42, 26, main)
  pen.arrow(650, height - 42, onMain)
}

export function drawCover(model: PosterModel, photo: Photo): string {
  const { label, value, valueSize = 84, negative, stats, note } = model
  const { paper, muted, deep } = themeOf(model.app)
  const [loan, loanHeight] = loanOf(model)
  const top = 520
  const columns = columnsFor(stats.length)
  const cell = 648 / columns
  const statsY = top + 200 + loanHeight
  // The lowest baseline of the figures. Four stats in two columns without a loan: statsY is 720
  // and end is 720 + 72 + 36 = 828. With a note the height is 828 + 44 + 124 = 996; without one,
  // 952 is raised to 960.
  const end = stats.length ? statsY + 72 * (Math.ceil(stats.length / columns) - 1) + 36 : top + 156 + loanHeight
  const height = Math.max(LEAST + loanHeight, end + (note ? 44 : 0) + FOOT)
  // The canvas gets its size here, so the height must be settled before anything is drawn.
  const pen = new Pen(height, paper)

  coverFrame(pen, model, photo, top)
  pen.text(label, 36, top + 56, 640, muted, { size: 22, weight: 700 })
  pen.text(value, 30, top + 136, 650, negative ? NEGATIVE : deep, { size: valueSize, weight: 900 })
  pen.text(loan, 36, top + 192, 648, muted, { size: 32, weight: 700 })
  if (stats.length) pen.rect([36, statsY - 30, 648, 1], black(0.12))
  stats.forEach(([name, figure], i) => {
    const [x, y] = [36 + (i % columns) * cell, statsY + 72 * Math.floor(i / columns)]
    if (i % columns) pen.rect([x - 12, y - 18, 1, 60], black(0.12))
    pen.text(name, x, y, cell - 28, muted, { size: 19 })
    pen.text(figure, x, y + 36, cell - 28, deep, { size: 30, weight: 800 })
  })
  pen.text(note, 36, end + 44, 648, muted, { size: 21 })
  coverFooter(pen, model, height, PLAY_TOO)
  return pen.picture()
}

const roadY = (row: number): number => 568 + 60 * row

function roadList(pen: Pen, { roads, total }: TurfStats): void {
  const { main, onMain, deep, muted } = themeOf('taxi')
  pen.text(`${roads.length} / ${total}`, 684, 516, 140, muted, { size: 24, weight: 700, mono: true, align: 'right' })
  roads.slice(0, ROADS_SHOWN).forEach(({ name, count }, i) => {
    const y = roadY(i)
    if (i) pen.rect([90, y - 38, 594, 1], black(0.08))
    pen.disc(56, y - 9, 18, main)
    pen.text(`${i + 1}`, 56, y - 2, 36, onMain, { size: 20, weight: 900, align: 'center' })
    pen.text(name, 90, y, 400, deep, { size: 30, weight: 800 })
    pen.text(`纪录 ${count} 连`, 684, y - 2, 170, muted, { size: 22, weight: 700, align: 'right' })
  })
}

function noRoads(pen: Pen): void {
  const { main, deep, muted } = themeOf('taxi')
  pen.outline([36, 530, 648, 72], 10, 2, black(0.28), [8, 7])
  pen.ring(70, 566, 12, 3, main)
  pen.text('你的第一条道路收藏', 98, 577, 560, deep, { size: 30, weight: 800 })
  pen.text('下一班，去跑熟一条路', 36, 654, 648, muted, { size: 24, weight: 700 })
  pen.text('亲手开出的纪录，会收藏在这里', 36, 692, 648, muted, { size: 22 })
}

/** A cover whose lower half lists the roads that a driver has collected. */
export function drawRoads(stats: TurfStats, photo: Photo): string {
  const { paper, deep, muted } = themeOf('taxi')
  const owned = stats.roads.length
  const more = Math.max(0, owned - ROADS_SHOWN)
  // Just the text is taken; its line has a height of its own here, 52 px.
  const [loan] = loanOf(stats)
  const loanHeight = loan ? 52 : 0
  // owned - more is the number of rows drawn. Three roads, if all are shown, end at roadY(2) =
  // 688, and 688 + 48 + 124 = 860 is raised to 960. 700 lies just below the last line of noRoads,
  // at 692.
  const end = owned ? roadY(owned - more - 1) + (more ? 52 : 0) : 700
  const height = Math.max(LEAST, end + 48 + loanHeight + FOOT)
  const pen = new Pen(height, paper)
  const [heading, subtitle, section, closing] = owned
    ? ['这些路，我跑熟了', `已收藏 ${owned} 条道路`, '我的道路收藏', '每一条路，都有亲手开出的纪录']
    : ['第一条路，等我来', '下一班，开启道路收藏', '你的道路收藏，从这里开始', '整座城，还有很多路等我出发']

  coverFrame(pen, { app: 'taxi', tag: '跑车足迹', heading, subtitle }, photo, 460)
  pen.text(section, 36, 516, 500, deep, { size: 26, weight: 800 })
  if (owned) roadList(pen, stats)
  else noRoads(pen)
  if (more) pen.text(`还有 ${more} 条道路收藏`, 90, end, 594, muted, { size: 22 })
  const last = owned === stats.total ? '这座城的路，我都跑熟了' : closing
  // Placed from the foot up: the loan's baseline is at height - FOOT, and the closing line moves
  // up 52 px when there is a loan.
  pen.text(last, 36, height - FOOT - loanHeight, 648, muted, { size: 22 })
  pen.text(loan, 36, height - FOOT, 648, muted, { size: 26, weight: 700 })
  coverFooter(pen, stats, height, '点笔记下方的小工具，记录你的跑车足迹')
  return pen.picture()
}
