/** Shows one piece of the game by itself in an empty page. */
export type Stage = (host: HTMLElement) => unknown

const files = import.meta.glob<{ default: Stage }>('../src/**/*.stage.{ts,tsx}')

/** Every NAME.stage.ts(x) under src by its name; the default export is the stage. */
export const stages = Object.fromEntries(
  Object.entries(files).map(([path, load]) => [path.replace(/.*\/(.+)\.stage\.tsx?$/, '$1'), load]),
)
