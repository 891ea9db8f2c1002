// Software WebGL takes a core and more for a few frames a second, and nobody looks at nearly all of them. So the frames of
// the game's loop do all their work but the drawing itself, until a picture is wanted. What is drawn outside the loop, a
// photo for a card or a frame that a test asks for, is always drawn.
import type { Page } from 'playwright-core'

declare global {
  var pictureWanted: boolean | undefined
}

/** Runs in a page before the game. */
export function spareDrawing(): void {
  let inFrame = false
  const askFrame = window.requestAnimationFrame
  window.requestAnimationFrame = frame =>
    askFrame(now => {
      inFrame = true
      try {
        frame(now)
      } finally {
        inFrame = false
      }
    })
  const gl = WebGL2RenderingContext.prototype
  for (const name of ['clear', 'drawArrays', 'drawElements', 'drawArraysInstanced', 'drawElementsInstanced']) {
    const draw = Reflect.get(gl, name)
    Reflect.set(gl, name, function (this: WebGL2RenderingContext, ...values: number[]) {
      if (!inFrame || globalThis.pictureWanted) draw.apply(this, values)
    })
  }
}

/** The mirrors take turns, and may wait some frames for theirs. */
const FRAMES_TO_A_WHOLE_PICTURE = 9

/** From now on every frame is drawn; waits until all that is to be seen has been. */
export const drawAgain = (page: Page): Promise<void> =>
  page.evaluate(async frames => {
    globalThis.pictureWanted = true
    // Where frames are slow, the mirrors wait by the clock.
    const end = performance.now() + 1000
    for (let frame = 0; frame < frames && (frame < 4 || performance.now() < end); frame++)
      await new Promise(requestAnimationFrame)
  }, FRAMES_TO_A_WHOLE_PICTURE)
