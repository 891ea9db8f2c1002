// The minifier moves a function that is called in one place only into its caller, out of the module or closure that it was
// written in. The caller then makes it anew at every call: garbage in each frame. It leaves alone what is assigned
// somewhere, so such a function is assigned to itself.
import { type ESTree, type Plugin, parseSync, Visitor } from 'vite'

interface Scope {
  /** where its code begins */
  at: number
  /** how often the functions that are written right in it are named */
  named: Map<string, number>
}

const scopeOf = (lines: readonly ESTree.Node[], at: number): Scope => {
  const named = new Map<string, number>()
  for (const line of lines) if (line.type === 'FunctionDeclaration' && line.id) named.set(line.id.name, 0)
  return { at, named }
}

export function keepFunctions(code: string): string {
  const { program } = parseSync('chunk.js', code)
  const scopes = [scopeOf(program.body, code.length)]
  const members = new Set<ESTree.Node>()
  const marks: { at: number; text: string }[] = []

  const enter = ({ body }: ESTree.Function | ESTree.ArrowFunctionExpression) => {
    const lines = body?.type === 'BlockStatement' ? body.body : []
    scopes.push(scopeOf(lines, (body?.start ?? 0) + 1))
  }
  const leave = () => {
    const { at, named } = scopes.pop()!
    // Once where it is written, and once where it is called.
    const moved = [...named].filter(([, times]) => times === 2).map(([name]) => name)
    if (moved.length) marks.push({ at, text: `;${moved.map(name => `${name}=${name}`).join()};` })
  }
  new Visitor({
    FunctionDeclaration: enter,
    FunctionExpression: enter,
    ArrowFunctionExpression: enter,
    'FunctionDeclaration:exit': leave,
    'FunctionExpression:exit': leave,
    'ArrowFunctionExpression:exit': leave,
    MemberExpression: ({ computed, property }) => void (computed || members.add(property)),
    Property: ({ computed, shorthand, key }) => void (computed || shorthand || members.add(key)),
    MethodDefinition: ({ computed, key }) => void (computed || members.add(key)),
    PropertyDefinition: ({ computed, key }) => void (computed || members.add(key)),
    Identifier(node) {
      if (members.has(node)) return
      const scope = scopes.findLast(({ named }) => named.has(node.name))
      if (!scope) return
      // In the scope itself it is called as often as it is made.
      const times = scope === scopes.at(-1) ? 2 : 1
      scope.named.set(node.name, scope.named.get(node.name)! + times)
    },
  }).visit(program)
  leave()

  let kept = ''
  let from = 0
  for (const { at, text } of marks.sort((a, b) => a.at - b.at)) {
    kept += code.slice(from, at) + text
    from = at
  }
  return kept + code.slice(from)
}

/** @param files the names of those that run in every frame; for the others it would only cost time and size */
export const lastingFunctions = (files: RegExp): Plugin => ({
  name: 'lasting-functions',
  apply: 'build',
  // The marks stand at the ends of lines: no place of the source moves.
  renderChunk: (code, { name }) => (files.test(name) ? { code: keepFunctions(code), map: null } : null),
})
