/** The operations of one table, as members of the class that lists it. */
export type Operations<Table> = Table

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
