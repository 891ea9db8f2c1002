// A street takes tens of megabytes. It goes from the arrays that it was drawn into straight to the graphics card, and
// nobody else keeps it: so it has to be built anew for a graphics context that comes back.
import { BufferAttribute, BufferGeometry, GLBufferAttribute, type WebGLRenderer } from 'three'
import { Shelf } from './shelf'

const FLOAT_BYTES = 4

/** vertices for which a shelf has room, by what only they carry: tiles of an atlas, other pictures, or colours alone */
const ROOM = { arect: 1 << 15, uv: 3 << 15, ecol: 1 << 17 }

let card: WebGL2RenderingContext | null = null
let info: WebGLRenderer['info']
let shelves: Shelf[] = []

/**
 * The page's one context, and again each time that it comes back. Without one, as for a drawing that is shown alone, a
 * geometry keeps a copy of its numbers.
 */
export function buildOn(renderer: WebGLRenderer): void {
  card = renderer.getContext() as WebGL2RenderingContext
  info = renderer.info
  shelves = []
}

/** @param values may be written over afterwards */
export function giveAttribute(geometry: BufferGeometry, name: string, values: Float32Array, size: number): void {
  if (card) addBuffer(card, geometry, name, size, values.length / size, values)
  else geometry.setAttribute(name, new BufferAttribute(values.slice(), size))
}

function addBuffer(
  gl: WebGL2RenderingContext,
  geometry: BufferGeometry,
  name: string,
  size: number,
  count: number,
  values: Float32Array | null,
): void {
  const buffer = gl.createBuffer()
  gl.bindBuffer(gl.ARRAY_BUFFER, buffer)
  if (values) gl.bufferData(gl.ARRAY_BUFFER, values, gl.STATIC_DRAW)
  else gl.bufferData(gl.ARRAY_BUFFER, FLOAT_BYTES * size * count, gl.STATIC_DRAW)
  geometry.setAttribute(name, new GLBufferAttribute(buffer, gl.FLOAT, size, FLOAT_BYTES, count) as never)
  // The library frees only what it has drawn.
  geometry.addEventListener('dispose', () => gl.deleteBuffer(buffer))
}

/** Where the vertices of a finished piece of street lie. */
export interface Place {
  geometry: BufferGeometry
  /** index of the first, and how many they are */
  first: number
  count: number
  /** none for a piece that lies alone */
  shelf?: Shelf
  free(): void
}

/** Moves a finished piece to others that carry the same, so that one call can draw them all. */
export function shelve(piece: BufferGeometry): Place {
  const { count } = piece.attributes.position
  const [, room] = Object.entries(ROOM).find(([name]) => piece.hasAttribute(name)) ?? []
  if (!card || !room || count > room / 2) return { geometry: piece, first: 0, count, free: () => piece.dispose() }
  const kind = Object.keys(piece.attributes).join()
  const alike = shelves.filter(shelf => shelf.kind === kind)
  const shelf = alike.find(shelf => shelf.hasRoom(count)) ?? newShelf(card, kind, room, piece)
  const first = shelf.take(count)
  copy(card, piece, shelf.geometry, first)
  piece.dispose()
  let isFree = false
  return {
    geometry: shelf.geometry,
    first,
    count,
    shelf,
    free() {
      if (isFree) return
      isFree = true
      shelf.give(first, count)
      if (!shelf.isEmpty) return
      shelf.geometry.dispose()
      shelves = shelves.filter(other => other !== shelf)
    },
  }
}

function newShelf(gl: WebGL2RenderingContext, kind: string, room: number, { attributes }: BufferGeometry): Shelf {
  const geometry = new BufferGeometry()
  for (const [name, { itemSize }] of Object.entries(attributes)) addBuffer(gl, geometry, name, itemSize, room, null)
  const shelf = new Shelf(kind, geometry, room, () => info.render.frame)
  shelves.push(shelf)
  return shelf
}

/** The card does it by itself: the piece was sent in steps, each in a frame of its own. */
function copy(gl: WebGL2RenderingContext, from: BufferGeometry, to: BufferGeometry, first: number): void {
  for (const [name, source] of Object.entries(from.attributes)) {
    const { buffer, itemSize, count } = source as unknown as GLBufferAttribute
    gl.bindBuffer(gl.COPY_READ_BUFFER, buffer)
    gl.bindBuffer(gl.COPY_WRITE_BUFFER, (to.attributes[name] as unknown as GLBufferAttribute).buffer)
    const vertex = FLOAT_BYTES * itemSize
    gl.copyBufferSubData(gl.COPY_READ_BUFFER, gl.COPY_WRITE_BUFFER, 0, first * vertex, count * vertex)
  }
}
