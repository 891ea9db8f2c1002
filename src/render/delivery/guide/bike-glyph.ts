/** Frame, handlebar, seat post and saddle, as x and y in turn. */
const STROKES = [
  [-0.58, 0.3, -0.1, 0.3, 0.3, -0.42, 0.58, 0.3],
  [0.3, -0.42, 0.55, -0.42],
  [-0.1, 0.3, -0.32, -0.2],
  [-0.55, -0.2, -0.12, -0.2],
]
const WHEEL = { x: 0.58, y: 0.3, radius: 0.32 }

/** The e-bike as a sign, around the origin; `size` is half its width. */
export function deliveryBikeGlyph(g: CanvasRenderingContext2D, size: number, colour: string): void {
  g.save()
  g.scale(size, size)
  g.strokeStyle = colour
  g.lineWidth = 0.2
  g.lineCap = g.lineJoin = 'round'
  g.beginPath()
  for (let side = -1; side <= 1; side += 2) {
    g.moveTo(side * WHEEL.x + WHEEL.radius, WHEEL.y)
    g.arc(side * WHEEL.x, WHEEL.y, WHEEL.radius, 0, 2 * Math.PI)
  }
  for (const stroke of STROKES) {
    g.moveTo(stroke[0], stroke[1])
    for (let i = 2; i < stroke.length; i += 2) g.lineTo(stroke[i], stroke[i + 1])
  }
  g.stroke()
  g.restore()
}
