/** The word on a delivery box, into a field of `w` by `h` pixels whose top lies at `y`. */
export function paintBoxLabel(g: CanvasRenderingContext2D, w: number, h: number, y: number): void {
  g.save()
  g.translate(0, y)
  g.scale(w / 256, h / 128)
  Object.assign(g, { font: '700 92px sans-serif', fillStyle: '#f4f5ef', textAlign: 'center', textBaseline: 'middle' })
  g.fillText('外卖', 128, 66)
  g.restore()
}
