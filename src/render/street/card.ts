// A street takes tens of megabytes. It goes from the arrays that it was drawn into straight to the graphics card, and
// nobody else keeps it: so it has to be built anew for a graphics context that comes back.
import { BufferAttribute, type BufferGeometry, GLBufferAttribute } from 'three'

const FLOAT_BYTES = 4

let card: WebGL2RenderingContext | null = null

/** The page's one context. Without one, as for a drawing that is shown alone, a geometry keeps a copy of its numbers. */
export function buildOn(context: WebGL2RenderingContext): void {
  card = context
}

/** @param values may be written over afterwards */
export function giveAttribute(geometry: BufferGeometry, name: string, values: Float32Array, size: number): void {
  const gl = card
  if (!gl) {
    geometry.setAttribute(name, new BufferAttribute(values.slice(), size))
    return
  }
  const buffer = gl.createBuffer()
  gl.bindBuffer(gl.ARRAY_BUFFER, buffer)
  gl.bufferData(gl.ARRAY_BUFFER, values, gl.STATIC_DRAW)
  const attribute = new GLBufferAttribute(buffer, gl.FLOAT, size, FLOAT_BYTES, values.length / size)
  geometry.setAttribute(name, attribute as never)
  freeWith(geometry, gl, buffer)
}

/** The library frees only what it has drawn. */
function freeWith(geometry: BufferGeometry, gl: WebGL2RenderingContext, buffer: WebGLBuffer): void {
  geometry.addEventListener('dispose', () => gl.deleteBuffer(buffer))
}
