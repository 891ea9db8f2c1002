/** Why the company won't do something, in the player's words. The transaction drops the candidate that it came from. */
export class BusRefusal extends Error {
  constructor(
    readonly code: `bus-${string}`,
    message: string,
  ) {
    super(message)
  }
}

/** The save is damaged. */
export const invalid = (text: string): BusRefusal =>
  new BusRefusal('bus-invalid-save', `公交进度无法继续：${text}。请保留存档。`)

export const unknownVersion = (): BusRefusal => new BusRefusal('bus-version', '无法识别公交数据版本，请保留存档')
