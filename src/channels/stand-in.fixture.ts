import type { Shelf } from './stand-in'

/** A host's shelf that lives as long as the test. */
export function memoryShelf(texts = new Map<string, string>()): Shelf {
  return {
    get: async key => texts.get(key),
    set: async (key, text) => texts.set(key, text),
    remove: async key => texts.delete(key),
    keys: async () => [...texts.keys()],
  }
}

export const forgetControls = (): void => void Reflect.deleteProperty(globalThis, 'standIn')
