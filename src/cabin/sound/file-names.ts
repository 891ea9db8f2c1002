/** Files under their names, without folder and ending. */
export const byName = <File>(files: Record<string, File>): Record<string, File> =>
  Object.fromEntries(Object.entries(files).map(([path, file]) => [/([^/]+)\.\w+$/.exec(path)![1]!, file]))
