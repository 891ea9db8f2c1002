/** What passengers write, by the stars that they give. */
export const COMMENTS: Record<number, readonly string[]> = {}
