// Names of destinations. They are many and grow with the regulars' stories, but the road ahead shows one or two, so
// they share eight slots that are reused in order of last use.
import type { CanvasTexture } from 'three'
import { type Cell, canvas, tex } from '../../geometry'

const WIDTH = 1024
const HEIGHT = 512
const SLOTS = 8
const SLOT_W = 512
const SLOT_H = 128

interface Slot {
  x: number
  y: number
  key: string
  /** rises with every use */
  stamp: number
  cell: Cell
}

export interface NameAtlas {
  tex: CanvasTexture
  /** The cell of a name. An upright one runs along its slot; turn the cell back a quarter turn to read it downwards. */
  cell(text: string, vertical?: boolean): Cell
}

export function createNameAtlas(): NameAtlas {
  const picture = canvas(WIDTH, HEIGHT)
  const g = picture.getContext('2d')!
  const texture = tex(picture)
  const slots: Slot[] = []
  let used = 0

  function claim(): Slot {
    const k = slots.length
    if (k === SLOTS) return slots.reduce((oldest, slot) => (slot.stamp < oldest.stamp ? slot : oldest))
    const x = (k % 2) * SLOT_W
    const y = Math.floor(k / 2) * SLOT_H
    const cell: Cell = [x / WIDTH, 1 - (y + SLOT_H) / HEIGHT, SLOT_W / WIDTH, SLOT_H / HEIGHT]
    slots.push({ x, y, key: '', stamp: 0, cell })
    return slots[k]
  }

  return {
    tex: texture,
    cell(text, vertical = false) {
      const key = vertical ? `${text}|vertical` : text
      let slot = slots.find(s => s.key === key)
      if (!slot) {
        slot = claim()
        slot.key = key
        g.clearRect(slot.x, slot.y, SLOT_W, SLOT_H)
        g.fillStyle = '#fff'
        g.textAlign = 'center'
        g.textBaseline = 'middle'
        if (vertical) drawUpright(g, text, slot.x + SLOT_W / 2, slot.y + SLOT_H / 2)
        else drawFitted(g, text, slot.x + SLOT_W / 2, slot.y + 68, 92, 480)
        texture.needsUpdate = true
      }
      slot.stamp = ++used
      return slot.cell
    },
  }
}

/** Draws a text centred at (x, y) in bold, smaller than `size` where it would be wider than `width`. */
export function drawFitted(
  g: CanvasRenderingContext2D,
  text: string,
  x: number,
  y: number,
  size: number,
  width: number,
): void {
  g.font = `bold ${size}px sans-serif`
  const measured = g.measureText(text).width
  if (measured > width) g.font = `bold ${Math.floor((size * width) / measured)}px sans-serif`
  g.fillText(text, x, y)
}

function drawUpright(g: CanvasRenderingContext2D, text: string, x: number, y: number): void {
  const letters = [...text.replace(/\s/g, '')]
  const step = Math.min(76, 464 / letters.length)
  g.save()
  g.translate(x, y)
  g.rotate(Math.PI / 2)
  g.font = `bold ${Math.min(64, 0.85 * step)}px sans-serif`
  letters.forEach((letter, j) => {
    g.fillText(letter, 0, (j - (letters.length - 1) / 2) * step)
  })
  g.restore()
}
