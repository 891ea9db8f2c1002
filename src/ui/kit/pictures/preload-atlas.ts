import { type AtlasName, spriteAtlases } from './sprites'

const fetched = new Set<AtlasName>()

/** Fetches an atlas when the page has nothing better to do; the result calls it off. */
export function preloadAtlas(name: AtlasName): () => void {
  if (fetched.has(name)) return () => {}
  const load = () => {
    fetched.add(name)
    new Image().src = spriteAtlases[name].src
  }
  if (typeof requestIdleCallback === 'function') {
    const idle = requestIdleCallback(load, { timeout: 3000 })
    return () => cancelIdleCallback(idle)
  }
  const timer = setTimeout(load)
  return () => clearTimeout(timer)
}
