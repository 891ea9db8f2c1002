// A uniform switches the fine detail off at once, but a weak graphics card still pays for code that it skips. So a page that
// begins at the lowest quality compiles its shaders without it. One that comes down to it keeps the shaders that it has:
// compiling would stop a drive that stutters already.
import type { Material } from 'three'

const defines: { PLAIN?: true } = {}
const materials = new Set<Material>()

/** Declares a uniform that is always 0 in plain shaders. */
export const switchOf = (name: string): string =>
  `#ifdef PLAIN\nconst float ${name} = 0.0;\n#else\nuniform float ${name};\n#endif`

export function mayBePlain<M extends Material>(material: M): M {
  materials.add(material)
  material.addEventListener('dispose', () => materials.delete(material))
  return Object.assign(material, { defines })
}

/** Before anything is compiled. */
export function compilePlain(): void {
  defines.PLAIN = true
}

export function compileFine(): void {
  if (!defines.PLAIN) return
  delete defines.PLAIN
  for (const material of materials) material.needsUpdate = true
}
