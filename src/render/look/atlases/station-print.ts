// What is printed on the panel of a bus stop. Pixels from the top left of the panel, or of a stop's label.
import { roundRect } from '../../../cabin/round-rect'

type Pen = CanvasRenderingContext2D

/**
 * setRoute in the station panels repaints only when the id or a stop's name changes, so any
 * further field printed from here has to join its key.
 */
export interface PanelRoute {
  id: string
  stops: readonly { name: string }[]
}

/**
 * The height must stay a multiple of the atlas's 64 px rows, here eight, and two widths fill it
 * from 2048 to its edge at 2560.
 */
export const PANEL = { w: 256, h: 512 }
/** The upper part of a label carries the stop's name. */
export const LABEL = { h: 128, name: 80 }

const PAPER = '#f4efe1'
const HEADER = '#20594d'
const ON_HEADER = '#f7f3e8'
const LINE = '#729682'
const CAPTION = '#496657'
/** stops in a row of the diagram, which has two */
const ROW = 5

/** The diagram winds back in its second row. */
export function stopPosition(count: number, index: number): [x: number, y: number] {
  // With 8 stops, index 6 falls in row 1 at column 5 - 1 - 1 = 3, so it stands at x 174, y 350.
  const row = Math.floor(index / ROW)
  const column = row % 2 ? ROW - 1 - (index % ROW) : index % ROW
  return [36 + 46 * column, count > ROW ? 219 + 131 * row : 219]
}

/**
 * Text wider than `widest` is squeezed, not wrapped. Alignment and baseline are the caller's to
 * set.
 */
function write(g: Pen, word: string, x: number, y: number, font: string, color: string, widest?: number): void {
  g.font = `${font} sans-serif`
  g.fillStyle = color
  g.fillText(word, x, y, widest ?? PANEL.w)
}

function fill(g: Pen, color: string, x: number, y: number, w: number, h: number): void {
  g.fillStyle = color
  g.fillRect(x, y, w, h)
}

function circle(g: Pen, x: number, y: number, r: number): void {
  g.beginPath()
  g.arc(x, y, r, 0, 2 * Math.PI)
}

function stationTitle(g: Pen, name: string): void {
  g.textAlign = 'center'
  // Up to five characters keep 43 px, and six shrink to 216 / 6 = 36. Longer names break after the
  // fourth.
  if (name.length <= 6) write(g, name, 128, 40, `bold ${Math.min(43, Math.floor(216 / name.length))}px`, ON_HEADER)
  else {
    write(g, name.slice(0, 4), 128, 25, 'bold 29px', ON_HEADER)
    write(g, name.slice(4), 128, 55, 'bold 29px', ON_HEADER)
  }
}

export function printPanel(g: Pen, route: PanelRoute | undefined, background?: CanvasImageSource): void {
  roundRect(g, 0, 0, PANEL.w, PANEL.h, 12)
  // The clip holds for everything printed after it, until `repaint` restores the pen.
  g.clip()
  fill(g, PAPER, 0, 0, PANEL.w, PANEL.h)
  fill(g, HEADER, 0, 0, PANEL.w, 88)
  fill(g, HEADER, 0, 496, PANEL.w, 16)
  fill(g, '#9ab98f', 0, 88, PANEL.w, 4)
  // Goes over the flat colours, which serve until the image has loaded, and under all lettering.
  if (background) g.drawImage(background, 0, 0, PANEL.w, PANEL.h)
  g.textAlign = 'center'
  g.textBaseline = 'middle'
  // A route's panel leaves the title out, because `draw` lays the stop's own label there.
  if (!route) stationTitle(g, '公交站')
  g.strokeStyle = ON_HEADER
  g.lineWidth = 1.6
  g.stroke(new Path2D('M81 66h13v12h-13zM84 68h7v5h-7zM84 78v3M91 78v3'))
  write(g, '公交站', 133, 75, '17px', ON_HEADER)
  lineAndTerminus(g, route)
  g.strokeStyle = LINE
  if (route) diagram(g, route)
  else pictogram(g)
}

function lineAndTerminus(g: Pen, route: PanelRoute | undefined): void {
  roundRect(g, 18, 112, 104, 54, 6)
  g.fillStyle = '#275a48'
  g.fill()
  const badge = route ? `${route.id}路` : '公交'
  g.font = 'bold 30px sans-serif'
  const { actualBoundingBoxAscent: up, actualBoundingBoxDescent: down } = g.measureText(badge)
  // Centres the ink, not the line box, on the badge's middle at 139: with 14 px above and 10
  // below, the text goes to 141 and covers 127 to 151. Without usable metrics it moves down by 2.
  write(g, badge, 70, 139 + (up + down > 0 ? (up - down) / 2 : 2), 'bold 30px', '#fff8e9', 80)
  g.textAlign = 'left'
  write(g, route ? `开往${route.stops.at(-1)?.name ?? ''}` : '候车站点', 134, 129, '18px', '#2e5245', 104)
  write(g, route ? `共 ${route.stops.length} 站` : '公共交通', 134, 154, '16px', '#697c6e')
  g.textAlign = 'center'
  fill(g, '#d2d6c8', 18, 181, 220, 1)
}

/** A bus from the front. */
function pictogram(g: Pen): void {
  g.lineWidth = 3
  roundRect(g, 80, 253, 96, 106, 12)
  g.stroke()
  roundRect(g, 91, 267, 74, 47, 5)
  g.moveTo(128, 267)
  g.lineTo(128, 314)
  g.stroke()
  for (const x of [98, 158]) {
    circle(g, x, 340, 5)
    g.stroke()
    fill(g, LINE, x - 4, 360, 8, 10)
  }
  write(g, '候车区', 128, 412, '22px', CAPTION)
}

function diagram(g: Pen, route: PanelRoute): void {
  const stops = route.stops.slice(0, 2 * ROW)
  const n = stops.length
  write(g, '线路站点', 128, 203, '18px', CAPTION)
  const [end] = stopPosition(n, n - 1)
  g.lineWidth = 2.5
  // Eight stops run right to 232, bend down at 240 and come back along y 350 to the last stop at x
  // 128.
  g.stroke(new Path2D(`M36 219${n > ROW ? 'H232Q240 219 240 227V342Q240 350 232 350' : ''}H${end}`))
  g.fillStyle = LINE
  if (n > 2) g.fill(new Path2D('M149 214L155 219L149 224z'))
  // Lies between the sixth stop at 220 and the seventh at 174, pointing left as the second row
  // runs.
  if (n > 6) g.fill(new Path2D('M199 345L193 350L199 355z'))
  stops.forEach(({ name }, i) => {
    const [x, y] = stopPosition(n, i)
    circle(g, x, y, 3.8)
    // The paper colour hides the line inside the ring, so the line has to be drawn first.
    g.fillStyle = PAPER
    g.fill()
    g.stroke()
    for (const [j, letter] of [...name].entries()) write(g, letter, x, y + 20 + 19 * j, '18px', '#3c594b')
  })
}

/** What only stop `i` of a route says: its name, and the next one's. */
export function printLabel(g: Pen, { stops }: PanelRoute, i: number): void {
  // Set again for each label, since `repaint` restores the pen after the panel.
  g.textBaseline = 'middle'
  stationTitle(g, stops[i].name)
  write(g, '本站', 36, 104, 'bold 17px', '#ae372d')
  g.textAlign = 'left'
  // `draw` moves the part below 80 px to 446 on the panel, so this line appears at 470.
  write(g, stops[i + 1] ? `下一站 ${stops[i + 1].name}` : '终点站', 85, 104, '16px', '#5e7364', 153)
}
