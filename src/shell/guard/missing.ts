// What the game uses and browsers from 2020 lack.

// biome-ignore lint/suspicious/noExplicitAny: stands in for functions of any type
type Any = any

const onLists = {
  at(this: Any[], index: number): Any {
    return this[index < 0 ? this.length + index : index]
  },
  findLastIndex(this: Any[], fits: (value: Any, index: number, list: Any[]) => unknown): number {
    let i = this.length - 1
    while (i >= 0 && !fits(this[i], i, this)) i--
    return i
  },
  findLast(this: Any[], fits: (value: Any, index: number, list: Any[]) => unknown): Any {
    return this[onLists.findLastIndex.call(this, fits)]
  },
}

function add(target: object, functions: Record<string, Any>): void {
  for (const name of Object.keys(functions)) {
    if (!(name in target)) {
      Object.defineProperty(target, name, { value: functions[name], writable: true, configurable: true })
    }
  }
}

export function addMissing(): void {
  add(Array.prototype, onLists)
  add(Object, { hasOwn: (record: object, key: PropertyKey) => !!Object.getOwnPropertyDescriptor(record, key) })
}
