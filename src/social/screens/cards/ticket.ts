// A receipt as a paper ticket: a taped photo, a stamp, a perforation, and a bar code. A king run's is black and gold.
import { twoDigits } from '../../../core/figures'
import { APPS } from '../../names'
import type { Cell, PosterModel } from '../../notes/note'
import { drawPhoto, loanOf, NEGATIVE, type Photo, themeOf } from './common'
import { black, Pen, WIDTH, white } from './pen'
import { barcode, serial } from './serial'

/** px: the paper's edges, and those of its texts */
const PAPER = { left: 44, right: 676 }
/**
 * Texts keep 32 px from the paper's edges.
 */
const LEFT = 76
const RIGHT = 644
const INNER = RIGHT - LEFT
const ROW = 36

function usualLook({ app }: PosterModel) {
  const { main, onMain, deep, muted, doc, docEn, ride } = themeOf(app)
  return {
    ...{ ground: main, stripe: white(0.14), paper: '#fffdf6', ink: deep, muted, accent: deep, loss: NEGATIVE },
    ...{ stamp: '#c23f2c', frame: white(), caption: '#4a4a46', tape: 'rgba(255,240,180,.78)' },
    ...{ box: black(0.18), dots: black(0.3), ctaText: white(), ctaSub: white(0.78), dot: main, arrow: onMain },
    ...{ doc, docEn, ride },
  }
}
/**
 * Taken from what usualLook returns, so the type check demands each of its entries from KING too.
 */
type Look = ReturnType<typeof usualLook>

const gold = (opacity = 1): string => `rgba(242,208,139,${opacity})`

const KING: Look = {
  ...{ ground: '#14120f', stripe: gold(0.07), paper: '#221f19', ink: '#faf5e9', muted: '#c2b8a6', accent: gold() },
  ...{ loss: '#ffa090', stamp: gold(), frame: '#2f2b23', caption: '#c2b8a6', tape: gold(0.4) },
  ...{
    box: gold(0.35),
    dots: gold(0.4),
    ctaText: '#1c1a16',
    ctaSub: 'rgba(28,26,22,.78)',
    dot: '#1c1a16',
    arrow: gold(),
  },
  ...{ doc: '王者运单', docEn: 'KING WAYBILL', ride: '来挑战王者订单' },
}

/** @param tear where it is perforated */
function paper(pen: Pen, look: Look, height: number, tear: number): void {
  const { left, right } = PAPER
  // Each stripe leans right by the full height. The first must therefore start at -height to reach
  // the bottom left corner.
  for (let x = -height; x < WIDTH + height; x += 46) pen.line([x, 0, x + height, height], 14, look.stripe)
  pen.shadowed(0.28, 24, 8, () => pen.rect([left, 32, right - left, height - 68], look.paper, 14))
  // The holes are discs in the ground's colour, so they must come after the paper. Those at the
  // sides mark the tear; the small ones, 28 px apart, sit along the lower edge, at height - 36,
  // and make it scalloped.
  for (const x of [left, right]) pen.disc(x, tear, 20, look.ground)
  for (let x = 58; x < right; x += 28) pen.disc(x, height - 35, 7, look.ground)
  pen.line([left + 30, tear, right - 30, tear], 2, look.dots, [8, 8])
}

function header(pen: Pen, look: Look, { app, king, subtitle }: PosterModel, number: string): void {
  // The king's icon is 86 px wide and ends at RIGHT; 12 more keep the texts off it.
  const right = king ? RIGHT - 98 : RIGHT
  const doc = pen.text(look.doc, LEFT, 100, 300, look.accent, { size: 50, weight: 900 })
  // Pen.text returns the width it drew, and the texts on the right get what the title leaves, up
  // to 230. A title of 300 px on a king's ticket leaves 546 - 76 - 300 - 8 = 162.
  const room = Math.min(230, right - LEFT - doc - 8)
  pen.text(APPS[app].name, right, 72, room, look.ink, { size: 22, weight: 800, align: 'right' })
  pen.text(look.docEn, right, 100, room, look.muted, { size: 18, weight: 700, mono: true, align: 'right' })
  pen.rect([LEFT, 122, INNER, 4], look.accent)
  pen.text(king ? `NO.${number}` : `NO.${number}   ${subtitle}`, LEFT, 158, INNER, look.muted, { size: 20, mono: true })
}

function kingRoute(pen: Pen, cities: readonly string[]): void {
  pen.line([110, 194, 610, 194], 2, KING.accent)
  cities.forEach((city, i) => {
    // Spread evenly from 110 to 610: three cities stand at 110, 360 and 610. It takes two or more,
    // as the divisor is their count less one.
    const x = 110 + (i * 500) / (cities.length - 1)
    pen.disc(x, 194, 6, KING.accent)
    pen.text(city, x, 232, 116, KING.ink, { size: 24, weight: 700, align: 'center' })
  })
}

function tapedPhoto(pen: Pen, look: Look, photo: Photo, top: number, caption?: string): void {
  // The origin is the photo's centre, 114 being half its height, so frame, caption and tape tilt
  // about it together.
  pen.turned(360, top + 114, -0.025, () => {
    pen.shadowed(0.22, 14, 5, () => pen.rect([-272, -126, 544, 286], look.frame))
    drawPhoto(pen, photo, [-260, -114, 520, 228], 0.6)
    // It ends before the stamp.
    pen.text(caption, -260, 148, 392, look.caption, { size: 20 })
    for (const side of [-1, 1]) pen.turned(250 * side, -122, 0.6 * side, () => pen.rect([-40, -12, 80, 24], look.tape))
  })
}

function stamp(pen: Pen, { stamp: color }: Look, y: number, today: Date, word = '已收车'): void {
  const date = [today.getFullYear(), twoDigits(today.getMonth() + 1), twoDigits(today.getDate())].join('.')
  pen.turned(574, y, -0.24, () => {
    // Holds for this stamp alone, as turned restores the state afterwards.
    pen.g.globalAlpha = 0.88
    pen.ring(0, 0, 74, 5, color)
    pen.ring(0, 0, 62, 2, color)
    pen.text('Velmora', 0, -24, 96, color, { size: 16, weight: 800, align: 'center' })
    pen.text(word, 0, 14, 104, color, { size: 34, weight: 900, align: 'center' })
    pen.text(date, 0, 42, 96, color, { size: 15, weight: 700, mono: true, align: 'center' })
  })
}

/** @param y of the heading */
function result(pen: Pen, look: Look, { heading, label, value, negative, stats }: PosterModel, y: number): void {
  pen.text(heading, LEFT, y, 400, look.ink, { size: 40, weight: 900 })
  pen.rect([LEFT, y + 22, INNER, 2], look.accent)
  pen.text(label, LEFT, y + 70, 200, look.muted, { size: 22, weight: 700 })
  pen.text(value, RIGHT, y + 84, 360, negative ? look.loss : look.accent, { size: 76, weight: 900, align: 'right' })
  // The boxes fill INNER with 8 px between them: three are 576 / 3 - 8 = 184 wide, and 3 * 184 + 2
  // * 8 = 568. Without stats the width goes unused.
  const [top, width] = [y + 108, (INNER + 8) / stats.length - 8]
  stats.forEach(([name, figure], i) => {
    const x = LEFT + i * (width + 8)
    pen.outline([x, top, width, 74], 6, 1.5, look.box)
    pen.text(name, x + 14, top + 28, width - 28, look.muted, { size: 17 })
    pen.text(figure, x + 14, top + 60, width - 28, look.ink, { size: 26, weight: 800 })
  })
}

function row(pen: Pen, look: Look, [label, value]: Cell, y: number): void {
  // Both ends of the dots come from the widths as drawn, after any shrinking. A label of 100 px
  // and a value of 80 leave the dots the stretch from 186 to 554.
  const from = LEFT + 10 + pen.text(label, LEFT, y, 230, look.muted, { size: 20, mono: true })
  const to =
    RIGHT - 10 - pen.text(value, RIGHT, y, 220, look.accent, { size: 21, weight: 700, mono: true, align: 'right' })
  for (let x = from; x < to; x += 9) pen.rect([x, y - 5, 3, 3], look.dots)
}

function foot(pen: Pen, look: Look, number: string, value: string, y: number): void {
  // The seed is made of what the ticket shows, so the same number and value give the same bars.
  for (const [x, width] of barcode(number + value, 250)) pen.rect([LEFT + x, y, width, 56], look.ink)
  pen.text(number, LEFT, y + 78, 250, look.muted, { size: 16, mono: true })
  pen.rect([348, y - 4, 296, 66], look.accent, 33)
  pen.text('点笔记下方的小工具', 374, y + 28, 206, look.ctaText, { size: 22, weight: 800 })
  pen.text(look.ride, 374, y + 54, 206, look.ctaSub, { size: 18 })
  pen.disc(610, y + 29, 22, look.dot)
  pen.arrow(610, y + 29, look.arrow)
}

export function drawTicket(model: PosterModel, photo: Photo, kingIcon: HTMLImageElement | null): string {
  const { king } = model
  // An image that has not loaded, or has failed to, has a naturalWidth of 0. Throwing here stops
  // the card before anything is drawn.
  if (king && !kingIcon?.naturalWidth) throw new Error('王者海报需要先载入图标')
  const look = king ? KING : usualLook(model)
  // One moment for both the serial and the stamp, so they cannot fall on two sides of midnight.
  const today = new Date()
  const number = serial(model, today)
  const [loan, loanHeight] = loanOf(model)
  const rows: readonly Cell[] = king ? [['王者交付奖', king.award]] : (model.rows ?? [])
  const note = king ? '已计入本趟净收入' : model.note

  // A king's route lies above the photo, at 194 to 232, and pushes all below it down by 92 px.
  const photoY = king ? 290 : 198
  const tear = photoY + 544
  const rowsY = tear + 52 + loanHeight
  // A usual ticket with three rows, a note and no loan: tear is 742, rowsY 794, footY 794 + 36 * 4
  // + 14 = 952 and the height 1106.
  const footY = rowsY + ROW * (rows.length + (note ? 1 : 0)) + 14
  const height = footY + 154
  const pen = new Pen(height, look.ground)

  paper(pen, look, height, tear)
  tapedPhoto(pen, look, photo, photoY, model.caption)
  // After the photo: its tape reaches up to a long subtitle.
  header(pen, look, model, number)
  if (king) {
    pen.g.drawImage(kingIcon!, 558, 30, 86, 86)
    kingRoute(pen, king.cities)
  }
  // Goes after the photo, which it overlaps.
  stamp(pen, look, photoY + 258, today, model.stamp)
  result(pen, look, model, photoY + 324)
  pen.text(loan, LEFT, tear + 52, INNER, look.muted, { size: 32, weight: 700 })
  rows.forEach((cell, i) => void row(pen, look, cell, rowsY + ROW * i))
  pen.text(note, LEFT, rowsY + ROW * rows.length, INNER, look.muted, { size: 20 })
  foot(pen, look, number, model.value, footY)
  return pen.picture()
}
