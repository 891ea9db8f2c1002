/** Work that pauses now and then, after about a millisecond. */
export type Sliced<Result = void> = Generator<void, Result>

/** All of it at once. */
export function whole<Result>(work: Sliced<Result>): Result {
  let slice = work.next()
  while (!slice.done) slice = work.next()
  return slice.value
}
