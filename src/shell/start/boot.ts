// The way to the guard of the start, which runs before everything else in a script of its own.

/** What the guard puts on the page global. */
export interface Guard {
  /** the start failed: the game must not run, nor touch the save */
  bootFailed: boolean
  /** the game runs */
  ready?: boolean
  bootStage(text: string): void
  bootAction(label?: string | null, press?: () => void): void
  bootDone(): void
  bootPending(): boolean
  fatal(error: unknown, where?: string): void
  runtimeFailure(error: unknown, where?: string, text?: string): void
  notice(text?: string | null): void
}

/** Absent in a test. */
const guard = (): Partial<Guard> => (globalThis as { VQ?: Partial<Guard> }).VQ ?? {}

export const boot = {
  failed: (): boolean => guard().bootFailed === true,
  stage: (text: string): void => guard().bootStage?.(text),
  action: (label: string | null, press?: () => void): void => guard().bootAction?.(label, press),
  done: (): void => guard().bootDone?.(),
  /** the splash still covers the page */
  pending: (): boolean => guard().bootPending?.() ?? false,
  covered: (): boolean => document.readyState !== 'complete' || !!document.getElementById('boot-splash'),
  fatal: (error: unknown, where: string): void => guard().fatal?.(error, where),
  showFailure: (error: unknown, where: string, text?: string): void => guard().runtimeFailure?.(error, where, text),
  notice: (text?: string): void => guard().notice?.(text),
}
