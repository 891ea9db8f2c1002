/** The operations of all listed tables, as members of the class that is composed of them. */
export type Operations<Tables extends readonly object[], Sum = unknown> = Tables extends readonly [
  infer First,
  ...infer Rest extends readonly object[],
]
  ? Operations<Rest, Sum & First>
  : Sum

/**
 * Puts tables of operations onto a class, as if they had been written inside it: variants can override them and call
 * `super`, and getters stay getters. Two tables may not claim one name.
 */
export function compose(target: { prototype: object; name: string }, ...tables: object[]): void {
  for (const table of tables) {
    for (const [name, descriptor] of Object.entries(Object.getOwnPropertyDescriptors(table))) {
      if (Object.hasOwn(target.prototype, name)) throw new Error(`${target.name} has two operations named ${name}`)
      Object.defineProperty(target.prototype, name, { ...descriptor, enumerable: false })
    }
  }
}
