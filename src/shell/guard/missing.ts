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
  toReversed(this: Any[]): Any[] {
    return this.slice().reverse()
  },
}

const onTexts = {
  replaceAll(this: string, part: string, other: string): string {
    return this.split(part).join(other)
  },
}

const onElements = {
  replaceChildren(this: Element, ...children: Node[]): void {
    this.textContent = ''
    this.append(...children)
  },
}

/**
 * three.js remembers in these what it has drawn, and asks for it only when a whole renderer is freed: the game's lives as long
 * as the page. So they hold nothing, and what the game lets go of is free.
 */
const references = {
  WeakRef: class {
    deref(): void {}
  },
  FinalizationRegistry: class {
    register(): void {}
    unregister(): void {}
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
  add(String.prototype, onTexts)
  add(Element.prototype, onElements)
  add(window, references)
  add(Object, { hasOwn: (record: object, key: PropertyKey) => !!Object.getOwnPropertyDescriptor(record, key) })
}
