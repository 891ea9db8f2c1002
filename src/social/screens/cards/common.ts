// What the layouts share: each career's colours, the photo, and a few rules of their texts.
import type { ShareApp } from '../../names'
import type { Box, Pen } from './pen'

export type Photo = HTMLCanvasElement | null

export const NEGATIVE = '#b23a2a'

const TAXI = {
  ...{ main: '#f4cf66', onMain: '#26372d', deep: '#26372d', paper: '#fbf6ea', muted: '#5f675b', lit: '#f4cf66' },
  ...{ doc: '行程单', docEn: 'TRIP RECEIPT', ride: '一起上车开玩' },
}
export type Theme = typeof TAXI

const THEMES: Partial<Record<ShareApp, Theme>> = {
  bus: {
    ...{ main: '#2f6fd6', onMain: '#ffffff', deep: '#0f2547', paper: '#eef3fa', muted: '#54617a', lit: '#8cc8ff' },
    ...{ doc: '公交车票', docEn: 'BUS TICKET', ride: '一起上车开玩' },
  },
  freight: {
    ...{ main: '#e98c55', onMain: '#2b2019', deep: '#2b2019', paper: '#f7efe5', muted: '#6b5c4f', lit: '#ffb27e' },
    ...{ doc: '货运运单', docEn: 'WAYBILL', ride: '一起出车开玩' },
  },
  trip: {
    ...{ main: '#7fb8a6', onMain: '#1d3530', deep: '#1d3530', paper: '#f1f6f2', muted: '#4f625b', lit: '#a8dccb' },
    ...{ doc: '路书', docEn: 'ROAD TRIP', ride: '一起开车去兜风' },
  },
}

export const themeOf = (app: ShareApp): Theme => THEMES[app] ?? TAXI

export const USUAL_TAG = '城市生活记录'
export const PLAY_TOO = '点笔记下方的小工具，一起开玩'

/** The line about the mortgage and the px that it takes: none without one. */
export const loanOf = ({ mortgageRemainingTerms: terms }: { mortgageRemainingTerms: number }): [string, number] =>
  terms > 0 ? [`游戏内房贷还剩 ${terms} 期`, 64] : ['', 0]

/** The first comma ends the first line. */
export function headingLines(heading: string): [string, string] {
  const end = heading.indexOf('，') + 1 || heading.length
  return [heading.slice(0, end), heading.slice(end)]
}

export const columnsFor = (cells: number): number => (cells > 4 ? 3 : Math.max(1, cells))

/** For a card that has no photo. */
function drawStreet(pen: Pen, w: number, h: number): void {
  const horizon = Math.round(0.55 * h)
  pen.fade([0, 0, w, horizon], [0, '#3f6fb8'], [1, '#f2b38a'])
  for (let i = 0; i < 12; i++) {
    const [x, tall] = [62 * i - 10, 70 + ((53 * i) % 150)]
    if (x < 0.36 * w || x > 0.58 * w) pen.rect([x, horizon - tall, 44 + ((37 * i) % 40), tall], '#39404e')
  }
  pen.rect([0, horizon, w, h - horizon], '#4a4e57')
  pen.shape([w / 2 - 10, horizon, w / 2 + 10, horizon, 1.1 * w, h, -0.1 * w, h], '#5c616b')
}

/** Fills the box. @param focus which part of a photo that is too tall stays: 0 its top, 1 its bottom */
export function drawPhoto(pen: Pen, photo: Photo, box: Box, focus: number): void {
  const [x, y, w, h] = box
  try {
    if (photo?.width && photo.height) {
      const scale = Math.max(w / photo.width, h / photo.height)
      const [wide, tall] = [w / scale, h / scale]
      pen.g.drawImage(photo, (photo.width - wide) / 2, (photo.height - tall) * focus, wide, tall, ...box)
      return
    }
  } catch (error) {
    console.warn('[share]', error)
  }
  pen.inside(box, 0, () => pen.turned(x, y, 0, () => drawStreet(pen, w, h)))
}
