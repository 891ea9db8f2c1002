// What a channel's cloud save offers. No channel of this build has one.

export interface CloudSave {
  /** may add a field of its own to what is written */
  decorate?(save: object): void
  /** told about each newly confirmed save */
  saved?(raw: string): void
}
