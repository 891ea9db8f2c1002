// The stickers for the lid of the box: a white cut edge and a dark outline set them off from its orange.

const STAR = Array.from({ length: 10 }, (_, i) => {
  const [angle, radius] = [(Math.PI * i) / 5 - Math.PI / 2, i % 2 ? 10 : 24]
  return `${Math.cos(angle) * radius} ${Math.sin(angle) * radius}`
})
const SHAPES = new Map([
  ['bolt', 'M4 -26 -14 4 -1 4 -6 26 14 -6 1 -6Z'],
  ['heart', 'M0 22C-26 4 -22 -22 0 -10C22 -22 26 4 0 22Z'],
])
// biome-ignore format: as on a die
const DOTS = [[-60, -60], [60, -60], [0, 0], [-60, 60], [60, 60]]
/** px of a picture 256 wide, for each unit of a shape */
const SIZE = 3.6

/** An unknown kind is the star. */
export function deliveryBoxSticker(canvas: HTMLCanvasElement, kind: string, color: string): void {
  const g = canvas.getContext('2d')!
  g.clearRect(0, 0, canvas.width, canvas.height)
  if (!kind || kind === 'none') return
  function ink(outline: string, scale: number): void {
    const path = new Path2D(outline)
    Object.assign(g, { strokeStyle: '#fff', lineWidth: 22 / scale }).stroke(path)
    Object.assign(g, { strokeStyle: '#1d232b', lineWidth: 6 / scale }).stroke(path)
    g.fill(path)
  }
  g.save()
  Object.assign(g, { lineJoin: 'round', fillStyle: color })
  g.translate(canvas.width / 2, canvas.height / 2)
  g.scale(canvas.width / 256, canvas.width / 256)
  if (kind === 'dots') {
    for (const [x, y] of DOTS) ink(`M${x - 26} ${y}a26 26 0 0 0 52 0a26 26 0 0 0 -52 0Z`, 1)
  } else {
    g.rotate(-0.12)
    g.scale(SIZE, SIZE)
    ink(SHAPES.get(kind) ?? `M${STAR.join(' ')}Z`, SIZE)
  }
  g.restore()
}
