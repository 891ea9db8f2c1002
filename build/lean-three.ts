// The 3D library brings the shaders of all its materials as texts, which no bundler can leave out. The game draws with a few
// of them: the others, and the pieces that only they need, stay out of the first load. So do whole parts of the library.
import type { Plugin } from 'vite'

/** The library's names for the materials in use. Any other fails when it is first drawn, and names this file. */
const IN_USE = ['meshbasic', 'meshlambert', 'points', 'sprite', 'background']
/** The library takes this piece by itself; that for tone mapping too, which is off. */
const ALWAYS = ['colorspace_pars_fragment']
/** Every lit material includes these, and they are empty without shadow maps. */
const SHADOWS = /^shadowmap_/
/** What the game has no use for, with kilobytes behind it, and what the library finds in its place. */
const UNUSED: Record<string, string> = {
  // Pictures that surround the scene: reflections, and a blurred background
  'new PMREMGenerator( renderer )': 'null',
  '= getDFGLUT()': '= null',
  'new BackgroundBlurGenerator( renderer )': 'null',
  'new WebGLMorphtargets( _gl, capabilities, textures )': 'null',
  'new WebGLUniformsGroups( _gl, info, capabilities, state )': 'null',
  'new WebGLOutput( _outputBufferType, canvas.width, canvas.height, antialias, depth, stencil )': 'null',
  'new WebGLShadowMap( _this, objects, capabilities )': '{ enabled: false, render() {} }',
  'new WebGLEnvironments( _this )': '{ get: () => null, dispose() {} }',
  // Headsets
  'new WebXRManager( _this, _gl )':
    '{ enabled: false, isPresenting: false, addEventListener() {}, getEnvironmentBlendMode() {} }',
}
/**
 * Before a value is sent, it is compared with the last one. What may be a number or nothing at all is an object to the
 * browser, and there were hundreds of them in a frame: a list that begins empty, and members that only some values have.
 */
const COMPARED: [RegExp, string][] = [
  [
    /(?<=class SingleUniform \{[^}]+this\.cache = )\[\]/g,
    '( { 5126: [ NaN ], 35664: [ NaN, NaN ], 35665: [ NaN, NaN, NaN ], 35666: [ NaN, NaN, NaN, NaN ] } )[ activeInfo.type ] || []',
  ],
  [/v\.([xr]) !== undefined/g, "'$1' in v"],
  // So is a fraction that tells a sort which of two comes first.
  [/return ([ab])\.z - ([ab])\.z/g, 'return $1.z < $2.z ? - 1 : 1'],
]

const LEFT_OUT = '\n#error left out by build/lean-three.ts\n'
const NO_SHADOWS = `\n#if defined( USE_SHADOWMAP ) || NUM_SPOT_LIGHT_COORDS > 0${LEFT_OUT}#endif\n`

function lean(code: string): string {
  const table = /^const ShaderChunk = \{([^}]+)\}/m.exec(code)?.[1]
  const edits = [...Object.entries(UNUSED), ...COMPARED]
  if (!table || edits.some(([text]) => code.split(text).length < 2)) throw new Error('three is not built as it was')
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
  return edits.reduce((rest, [text, other]) => rest.replaceAll(text, other), slim)
}

/** No scene is written to a file, and nothing in one is asked what a ray hits; but a bundler keeps every method of a class. */
const UNCALLED = /^\t(?:toJSON|raycast)\(.*\) \{\n[\s\S]*?^\t\}\n/gm

export const leanThree = (): Plugin => ({
  name: 'lean-three',
  apply: 'build',
  transform(code, id) {
    if (id.endsWith('three/build/three.module.js')) return { code: lean(code), map: null }
    if (!id.endsWith('three/build/three.core.js')) return null
    // Its lines stay, for profiles find their places by them.
    return { code: code.replace(UNCALLED, method => method.replace(/.+/g, '')), map: null }
  },
})
