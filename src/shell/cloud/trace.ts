// What happened in the last look at the cloud, call by call.

export interface HostFailure {
  errno?: unknown
  errMsg?: unknown
}

export interface ArchiveTrace {
  uuid?: string
  fileId?: string
  /** it had not changed, and was not fetched again */
  cached?: boolean
  download?: HostFailure & { status: 'ok' | 'failed' }
  filePath?: string
  read?: HostFailure & { status: 'ok' | 'failed'; bytes?: number }
  check?: 'ok' | 'newer' | 'invalid' | 'metadata'
  savedAt?: number
}

export type CloudOutcome =
  | 'unavailable'
  | 'list-failed'
  | 'empty'
  | 'download-failed'
  | 'invalid'
  | 'restored'
  | 'same'
  | 'local-newer'
  | 'conflict'
  | 'differs'
  | 'waiting-local'
  | 'hold'

/** Times are ms since 1970. */
export interface CloudTrace {
  at: number
  trigger: 'start' | 'auto' | 'manual' | 'sync'
  capabilities: { host: boolean; cloud: boolean; files: boolean; directory: boolean }
  list?: HostFailure & { status: 'ok' | 'failed'; total?: number; ours?: number }
  /** the first few, and how many more were checked */
  archives?: ArchiveTrace[]
  more?: number
  upload?: HostFailure & { method: string; status: 'ok' | 'failed' | 'pending'; at: number }
  outcome?: CloudOutcome
  lastFailure?: HostFailure & { at: number; method: string }
}
