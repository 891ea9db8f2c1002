// Stands in for the map's pictures of signs, shops and plants: every picture says its name.
import { CanvasTexture, MeshLambertMaterial, SRGBColorSpace } from 'three'
import { rng } from '../../core/random'
import { type Cell, canvas } from '../geometry'
import { type BoardArt, type FloraArt, mapArt } from '../look/map-art'
import { flora } from '../look/plants'

/**
 * Fills `mapArt` with made-up pictures, so that drawing code can run without the real ones.
 * `hangArt` is the way in: it sets up boards for signs and for stores and, if painting is asked
 * for, a sheet of plants that it then loads. Without painting no canvas is made, yet every key
 * still gets its cell, which is enough for code that only builds vertices.
 */
const COLUMNS = 8

/** Every key has a cell, painted when it is first asked for. */
function boards(paint?: (g: CanvasRenderingContext2D, key: string) => void): BoardArt {
  const keys: string[] = []
  const picture = paint && canvas(COLUMNS * 256, COLUMNS * 128)
  const map = picture && new CanvasTexture(picture)
  if (map) map.colorSpace = SRGBColorSpace
  return {
    cell(key): Cell {
      // A key keeps the place at which it was first asked for, so its cell never moves. There is
      // room for 8 * 8 = 64 keys.
      if (!keys.includes(key)) keys.push(key)
      const i = keys.indexOf(key)
      // The eleventh key, i = 10, gets column 2, row 1. It is painted from pixel (512, 128) and
      // returned as [0.25, 0.75, 0.125, 0.125], since v counts from the bottom.
      const [x, y] = [i % COLUMNS, Math.floor(i / COLUMNS)]
      const g = picture?.getContext('2d')
      // Sets the origin outright instead of adding to the last one, so a painter can draw from (0,
      // 0) in its own 256 by 128 pixels.
      g?.setTransform(1, 0, 0, 1, x * 256, y * 128)
      if (g) paint!(g, key)
      return [x / COLUMNS, 1 - (y + 1) / COLUMNS, 1 / COLUMNS, 1 / COLUMNS]
    },
    material: new MeshLambertMaterial({ vertexColors: true, map }),
  }
}

function paintBoard(g: CanvasRenderingContext2D, key: string): void {
  // The colour depends on the key alone: 'A' gives 65 * 7 = 455, so hue 95.
  const hue = [...key].reduce((sum, letter) => sum + letter.charCodeAt(0) * 7, 0) % 360
  g.fillStyle = `hsl(${hue} 45% 42%)`
  g.fillRect(0, 0, 256, 128)
  g.fillStyle = '#fff'
  g.font = '32px sans-serif'
  g.fillText(key, 12, 76, 232)
}

function paintInterior(g: CanvasRenderingContext2D, key: string): void {
  g.fillStyle = '#e8d9bd'
  g.fillRect(0, 0, 256, 128)
  g.fillStyle = '#8a6a48'
  g.fillRect(0, 104, 256, 24)
  for (let x = 10; x < 250; x += 48) {
    g.fillStyle = '#6f4f35'
    g.fillRect(x, 30, 40, 74)
    g.fillStyle = `hsl(${x * 3} 50% 60%)`
    for (const y of [36, 58, 80]) g.fillRect(x + 4, y, 32, 16)
  }
  g.fillStyle = '#333'
  g.font = '16px sans-serif'
  g.fillText(key, 12, 20)
}

const PLANTS = ['grass', 'flowers-yellow', 'flowers-white', 'flowers-purple', 'reeds', 'rapeseed']
const TREES = ['leaf-clump', 'tree-broadleaf', 'tree-conifer']
const WOODS = ['woods-broadleaf', 'woods-conifer']

/** Three rows of three plants over two bands of wood: leaves as dots, on a picture and on its opacity. */
function paintPlants(): FloraArt {
  const size = 512
  const [color, alpha] = [canvas(size, size), canvas(size, size)]
  const [g, a] = [color, alpha].map(picture => picture.getContext('2d')!)
  // The opacity starts out all black, which is clear; white dots then make the leaves solid.
  a.fillRect(0, 0, size, size)
  a.fillStyle = '#fff'
  const random = rng(5)
  const dots = (x: number, y: number, w: number, h: number, count: number, hue: number) => {
    for (let i = 0; i < count; i++) {
      // The root spreads the dots evenly over the disc; without it they would crowd in the middle.
      // 0.45 keeps them inside their cell: 0.45 * 128 + 5 = 62.6 pixels, of 64.
      const [angle, r] = [random() * 2 * Math.PI, Math.sqrt(random()) * 0.45]
      const [cx, cy] = [x + w * (0.5 + r * Math.cos(angle)), y + h * (0.5 + r * Math.sin(angle))]
      g.fillStyle = `hsl(${hue + 20 * random()} 40% ${28 + 18 * random()}%)`
      for (const pen of [g, a]) pen.fillRect(cx - 5, cy - 4, 10, 8)
    }
  }
  const cell = size / 4
  const tiles = [...PLANTS, ...TREES].map((name, i): Cell => {
    const [x, y] = [(i % 3) * cell, Math.floor(i / 3) * cell]
    dots(x, y, cell, cell, name.startsWith('tree') ? 400 : 160, name.startsWith('flowers') ? 50 : 100)
    return [x / size, 1 - (y + cell) / size, 0.25, 0.25]
  })
  WOODS.forEach((_, i) => {
    const y = size * (0.75 + i / 8)
    // Patches 56 pixels wide, every 32, overlap into an unbroken band.
    for (let x = 0; x < size; x += 32) dots(x - 8, y, 56, 64, 120, 110)
    tiles.push([0, 1 - (y + 64) / size, 1, 1 / 8])
  })
  // The same order as the tiles above; names, tiles and aspects are matched by index.
  const names = [...PLANTS, ...TREES, ...WOODS]
  const aspect = names.map(name => (WOODS.includes(name) ? 8 : 1))
  return { names, tiles, aspect, color: color.toDataURL(), alpha: alpha.toDataURL() }
}

/** `painted` needs a page, and takes a moment. */
export async function hangArt(painted: boolean): Promise<void> {
  mapArt.signs = boards(painted ? paintBoard : undefined)
  mapArt.stores = boards(painted ? (g, key) => (key.startsWith('in-') ? paintInterior : paintBoard)(g, key) : undefined)
  mapArt.shop = () => ({ in: 'cafe', board: 'walnut', ink: '#e7c98a', en: 'COFFEE' })
  mapArt.lightBoxes = { ktv: '咖啡', foot: '理发', tea: '理发', gym: '理发' }
  // Stops before the plants, whose pictures need a canvas.
  if (!painted) return
  mapArt.flora = paintPlants()
  await flora.load()
}
