import { minifySync } from 'vite'
import { expect, test } from 'vitest'
import { keepFunctions } from './lasting-functions'

const minified = (code: string) => minifySync('game.js', code, { module: true, compress: true }).code

/** Both call `far` once for each call of `drive`. */
test.each([
  [
    'a function of the file',
    'function far(v) { let m = 0; while (v > 1) m += v--; return m }\nexport const drive = v => far(v) + 1',
  ],
  [
    'a function of a closure',
    `const create = () => {\nreturn { far: 1, drive: v => far(v) + 1 }
      function far(v) { let m = 0; while (v > 1) m += v--; return m }\n}\nexport const { drive } = create()`,
  ],
])('%s is not made anew by each call', async (_, code) => {
  const isMadeAnew = /}\)?\(\w+\)/
  // If this fails one day, the minifier has learned better, and the plugin can go.
  expect(minified(code)).toMatch(isMadeAnew)
  const kept = minified(keepFunctions(code))
  expect(kept).not.toMatch(isMadeAnew)
  const { drive } = await import(/* @vite-ignore */ `data:text/javascript,${encodeURIComponent(kept)}`)
  expect(drive(4)).toBe(10)
})
