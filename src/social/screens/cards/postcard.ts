// Every card of a rider.
import { APPS } from '../../names'
import type { PosterModel } from '../../notes/note'
import { columnsFor, drawPhoto, headingLines, loanOf, type Photo, PLAY_TOO, USUAL_TAG } from './common'
import { type Box, Pen, WIDTH, white } from './pen'

const COLOR = {
  ...{ paper: '#edf6f3', header: '#85cdd9', ink: '#193d4c', headline: '#943d23', value: '#a34524' },
  ...{
    accent: '#efad59',
    secondary: '#244e59',
    label: '#58634f',
    loss: '#ab4434',
    muted: '#637068',
    figure: '#27382e',
  },
}

function header(pen: Pen, { app, tag, heading, coverHeading, subtitle }: PosterModel): void {
  const [first, second] = headingLines(coverHeading || heading)
  pen.rect([0, 0, WIDTH, 364], COLOR.header)
  pen.rect([0, 0, WIDTH, 8], COLOR.accent)
  pen.rect([36, 34, 6, 24], COLOR.ink)
  pen.text(APPS[app].name, 54, 55, 430, COLOR.ink, { size: 24, weight: 800 })
  pen.text(tag ?? USUAL_TAG, 684, 55, 190, COLOR.secondary, { size: 19, align: 'right' })
  // A single line sits at 174, between the 137 and 223 that two lines take.
  pen.text(first, 34, second ? 137 : 174, 652, COLOR.ink, { size: 76, weight: 900 })
  pen.text(second, 34, 223, 652, COLOR.headline, { size: 76, weight: 900 })
  pen.text(subtitle, 38, 258, 644, COLOR.secondary, { size: 22 })
}

function framedPhoto(pen: Pen, photo: Photo, caption?: string): void {
  const window: Box = [36, 282, 648, 306]
  // A white mat, 10 px wider than the window on each side.
  pen.rect([26, 272, 668, 326], white(), 20)
  // Photo and fade are both clipped to the rounded window, or they would fill its corners. The
  // caption is drawn after the clip has ended, over the dark end of the fade.
  pen.inside(window, 12, () => {
    drawPhoto(pen, photo, window, 0.58)
    if (caption) pen.fade([36, 504, 648, 84], [0, 'rgba(11,24,22,0)'], [1, 'rgba(11,24,22,.88)'])
  })
  pen.text(caption, 54, 569, 612, white(), { size: 21 })
}

export function drawPostcard(model: PosterModel, photo: Photo): string {
  const { label, value, valueSize = 80, negative, stats, note } = model
  const [loan, loanHeight] = loanOf(model)
  // Grows with the loan alone, not with the stats.
  const height = 960 + loanHeight
  const pen = new Pen(height, COLOR.paper)
  header(pen, model)
  framedPhoto(pen, photo, model.caption)

  pen.rect([38, 616, 5, 19], COLOR.accent)
  pen.text(label, 53, 632, 624, COLOR.label, { size: 21 })
  pen.text(value, 32, 701, 652, negative ? COLOR.loss : COLOR.value, { size: valueSize, weight: 900 })
  pen.text(loan, 38, 754, 644, COLOR.muted, { size: 32, weight: 700 })
  const columns = columnsFor(stats.length)
  const cell = 644 / columns
  stats.forEach(([name, figure], i) => {
    // Without a loan the figures of two rows stand at 772 and 837, above the note at 863. There is
    // no room for a third row: its figure, at 902, would lie in the footer, which begins at 888.
    const [x, y] = [38 + (i % columns) * cell, 741 + loanHeight + 65 * Math.floor(i / columns)]
    pen.text(name, x, y, cell - 16, COLOR.muted, { size: 19 })
    pen.text(figure, x, y + 31, cell - 16, COLOR.figure, { size: 29, weight: 800 })
  })
  pen.text(note, 38, height - 97, 644, COLOR.muted, { size: 20 })

  // Measured from the bottom edge, like the note, so that a loan's extra height moves both down.
  pen.rect([26, height - 72, 668, 58], COLOR.header, 12)
  pen.text(PLAY_TOO, 38, height - 32, 580, COLOR.ink, { size: 25, weight: 700 })
  pen.rect([636, height - 58, 48, 40], COLOR.value, 8)
  pen.arrow(660, height - 38, white(), 11, 2.5)
  return pen.picture()
}
