/*
 * Keeps texts in one IndexedDB object store and answers in the terms of Store. Reads, writes and
 * the probe all go through request, which takes the shared connection from connect, opened on
 * first need, and runs one transaction on it. A connection that stands in another page's way, that
 * the browser ends or that renew drops is forgotten, and the next request opens a new one.
 */
import { type IDBPDatabase, type IDBPObjectStore, type IDBPTransaction, openDB } from 'idb'
import type { Clock } from '../clock'
import { type Answer, type Probe, type Store, settle, TIMEOUT } from './store'

const TABLE = 'kv'

interface Schema {
  [TABLE]: { key: string; value: string }
}
type Connection = IDBPDatabase<Schema>
type Mode = 'readonly' | 'readwrite'
type Table<M extends Mode> = IDBPObjectStore<Schema, [typeof TABLE], typeof TABLE, M>

/**
 * The browser's transactional database, as a table of texts.
 * @param factory asked anew each time: some browsers throw on the mere access
 */
export function createDatabase(
  factory: () => IDBFactory | undefined,
  name: string,
  clock: Clock,
  open: typeof openDB<Schema> = openDB,
): Store {
  const probeKey = `${name}/probe`
  // Set while opening and reported by probe, which therefore connects first. It stays true when
  // the factory throws: such a database counts as there, but not writable.
  let present = false
  let connection: Connection | null = null
  let opening: Promise<Connection | null> | null = null

  // Compares first, so that an old connection closing late can't drop a newer one that has taken
  // its place.
  function forget(database: Connection): void {
    if (connection === database) connection = null
  }

  async function openInTime(): Promise<Connection | null> {
    let late = false
    let database: Connection | undefined
    const close = (): void => {
      if (!database) return
      forget(database)
      database.close()
    }
    try {
      present = true
      if (!factory()) {
        present = false
        return null
      }
      const request = open(name, 1, {
        upgrade(upgraded, _from, _to, transaction) {
          transaction.done.catch(() => {})
          // An aborted upgrade is rolled back, version included, so the next open runs it again
          // and still gets its table.
          if (late) transaction.abort()
          else if (!upgraded.objectStoreNames.contains(TABLE)) upgraded.createObjectStore(TABLE)
        },
        // Another page wants to change the database.
        blocking: close,
        terminated: () => database && forget(database),
      })
      request.then(
        opened => {
          database = opened
          // Nobody will use a connection that comes after the time limit, and left open it could
          // block another page's upgrade.
          if (late) opened.close()
        },
        () => {},
      )
      const answer = await settle(request, TIMEOUT, clock)
      if (answer.ok) connection = answer.v
      else late = true
      return connection
    } catch {
      return null
    }
  }

  function connect(): Promise<Connection | null> {
    if (connection) return Promise.resolve(connection)
    // Callers that come while an open is running share it. A failed one is not remembered, so the
    // next call tries again.
    opening ??= openInTime().finally(() => {
      opening = null
    })
    return opening
  }

  /** Answers when the transaction has really ended: a rollback may still be running after the error. */
  async function request<M extends Mode, Value>(
    mode: M,
    work: (table: Table<M>) => Promise<Value>,
    mayReopen = true,
  ): Promise<Answer<Value>> {
    const database = await connect()
    if (!database) return { ok: false }
    let transaction: IDBPTransaction<Schema, [typeof TABLE], M>
    try {
      transaction = database.transaction(TABLE, mode)
    } catch (error) {
      // The browser closed the connection without a word. Nothing has started, so it can start again.
      if (!mayReopen || (error as Error).name !== 'InvalidStateError') return { ok: false }
      forget(database)
      database.close()
      return request(mode, work, false)
    }
    transaction.done.catch(() => {})
    // A put can succeed and its transaction still abort at the commit, so only the complete event
    // counts as success.
    const ended = new Promise<boolean>(resolve => {
      transaction.addEventListener('complete', () => resolve(true))
      transaction.addEventListener('abort', () => resolve(false))
    })
    try {
      const v = await work(transaction.store)
      return (await ended) ? { ok: true, v } : { ok: false }
    } catch {
      try {
        transaction.abort()
      } catch {
        // it has aborted by itself
      }
      await ended
      return { ok: false }
    }
  }

  async function read(key: string, timeout: number): Promise<Answer<string | null>> {
    const answer = await settle(
      request('readonly', table => table.get(key)),
      timeout,
      clock,
    )
    if (!answer.ok) return answer
    // Two answers are nested here: the outer one comes from the time limit, the inner one from the
    // transaction. A missing key is undefined to the database and null to callers.
    return answer.v.ok ? { ok: true, v: answer.v.v ?? null } : answer.v
  }

  const write = (key: string, text: string) => request('readwrite', table => table.put(text, key))

  // False doesn't prove that nothing was written: the write may have been committed and only the
  // reading back have timed out.
  async function put(key: string, text: string): Promise<boolean> {
    if (!(await write(key, text)).ok) return false
    const answer = await read(key, TIMEOUT)
    return answer.ok && answer.v === text
  }

  async function probe(): Promise<Probe> {
    if (!(await connect())) return { present, writable: false }
    const value = `p${clock.now()}`
    const written = await settle(write(probeKey, value), TIMEOUT, clock)
    if (!written.ok || !written.v.ok) return { present, writable: false }
    const answer = await read(probeKey, TIMEOUT)
    void request('readwrite', table => table.delete(probeKey))
    return { present, writable: answer.ok && answer.v === value }
  }

  /** The browser carries out a table's writes in the order of their transactions, over all connections. */
  function renew(): void {
    const database = connection
    if (!database) return
    forget(database)
    // Transactions that have begun still run to their end after close(); the next request gets a
    // new connection.
    database.close()
  }

  return { name: 'idb', label: 'IndexedDB（备用通道）', probe, read, put, renew }
}
