// Stands in for the map's pictures of signs, shops and plants: every picture says its name.
import { CanvasTexture, type Material, MeshLambertMaterial, SRGBColorSpace } from 'three'
import { type Cell, canvas } from '../geometry'
import { type BoardArt, mapArt } from '../look/map-art'

const COLUMNS = 8

/** Every key has a cell, painted when it is first asked for. */
function boards(paint?: (g: CanvasRenderingContext2D, key: string) => void): BoardArt {
  const keys: string[] = []
  const picture = paint && canvas(COLUMNS * 256, COLUMNS * 128)
  const map = picture && new CanvasTexture(picture)
  if (map) map.colorSpace = SRGBColorSpace
  const materials = new Map<boolean, Material>()
  return {
    cell(key): Cell {
      if (!keys.includes(key)) keys.push(key)
      const i = keys.indexOf(key)
      const [x, y] = [i % COLUMNS, Math.floor(i / COLUMNS)]
      const g = picture?.getContext('2d')
      g?.setTransform(1, 0, 0, 1, x * 256, y * 128)
      if (g) paint!(g, key)
      return [x / COLUMNS, 1 - (y + 1) / COLUMNS, 1 / COLUMNS, 1 / COLUMNS]
    },
    material(lit) {
      const glow = lit ? { emissive: '#fff', emissiveMap: map, emissiveIntensity: 0.25 } : {}
      if (!materials.has(lit)) materials.set(lit, new MeshLambertMaterial({ vertexColors: true, map, ...glow }))
      return materials.get(lit)!
    },
  }
}

function paintBoard(g: CanvasRenderingContext2D, key: string): void {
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

/** `painted` needs a page. */
export function hangArt(painted: boolean): void {
  mapArt.signs = boards(painted ? paintBoard : undefined)
  mapArt.stores = boards(painted ? (g, key) => (key.startsWith('in-') ? paintInterior : paintBoard)(g, key) : undefined)
  mapArt.shop = () => ({ in: 'cafe', board: 'walnut', ink: '#e7c98a', en: 'COFFEE' })
  mapArt.lightBox = kind => ({ name: kind === 'ktv' ? '咖啡' : '理发' })
}
