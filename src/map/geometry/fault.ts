/** Stops the build of the map at a table that contradicts itself. */
export function fault(reason: string): never {
  throw new Error(`真地图：${reason}`)
}
