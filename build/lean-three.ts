// The 3D library brings the shaders of all its materials as texts, which no bundler can leave out. The game draws with a few
// of them: the others, and the pieces that only they need, stay out of the first load.
import type { Plugin } from 'vite'

/** The library's names for the materials in use. Any other fails when it is first drawn, and names this file. */
const IN_USE = ['meshbasic', 'meshlambert', 'points', 'sprite', 'background']
/** The library takes this piece by itself; that for tone mapping too, which is off. */
const ALWAYS = ['colorspace_pars_fragment']
/** Every lit material includes these, and they are empty without shadow maps. */
const SHADOWS = /^shadowmap_/
/** Calls that only reflections of a surrounding picture and physical materials reach, with kilobytes behind them. */
const NEVER_CALLED = [/new PMREMGenerator\( renderer \)/g, /(?<== )getDFGLUT\(\)/g]

const LEFT_OUT = '\n#error left out by build/lean-three.ts\n'
const NO_SHADOWS = `\n#if defined( USE_SHADOWMAP ) || NUM_SPOT_LIGHT_COORDS > 0${LEFT_OUT}#endif\n`

function lean(code: string): string {
  const table = /^const ShaderChunk = \{([^}]+)\}/m.exec(code)?.[1]
  if (!table || !NEVER_CALLED.every(call => code.match(call))) throw new Error('three is not built as it was')
  const variables = new Map([...table.matchAll(/(\w+): ([\w$]+)/g)].map(([, piece, variable]) => [piece, variable]))
  const definition = /^((?:var|const) ([\w$]+) = )(".*");$/gm
  const texts = new Map([...code.matchAll(definition)].map(([, , variable, text]) => [variable, text]))

  const needed = new Set([...ALWAYS, ...IN_USE.flatMap(material => [`${material}_vert`, `${material}_frag`])])
  for (const piece of needed) {
    for (const [, included] of texts.get(variables.get(piece)!)!.matchAll(/#include <(\w+)>/g)) needed.add(included)
  }
  const standIns = new Map<string, string>()
  for (const [piece, variable] of variables) {
    if (!needed.has(piece)) standIns.set(variable, LEFT_OUT)
    else if (SHADOWS.test(piece)) standIns.set(variable, NO_SHADOWS)
  }
  const slim = code.replace(definition, (line, start, variable) =>
    standIns.has(variable) ? `${start}${JSON.stringify(standIns.get(variable))};` : line,
  )
  return NEVER_CALLED.reduce((rest, call) => rest.replace(call, 'null'), slim)
}

export const leanThree = (): Plugin => ({
  name: 'lean-three',
  apply: 'build',
  transform: (code, id) => (id.endsWith('three/build/three.module.js') ? { code: lean(code), map: null } : null),
})
