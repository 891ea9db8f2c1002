// Page listeners that go away together: with the gesture that bound them, or when a screen fails half-way.

type PageEvents = WindowEventMap & DocumentEventMap

export interface ListenerScope {
  listen<K extends keyof PageEvents>(
    target: EventTarget | null | undefined,
    type: K,
    handler: (event: PageEvents[K]) => void,
    options?: boolean | AddEventListenerOptions,
  ): void
  /** Removes what was bound through this scope; it can be used again. */
  dispose(): void
}

/** The scopes made while `withListenerScope` builds something. */
let collected: ListenerScope[] | undefined

export function listenerScope(): ListenerScope {
  let bound: Parameters<EventTarget['addEventListener']>[] = []
  let targets: EventTarget[] = []
  const scope: ListenerScope = {
    listen(target, type, handler, options) {
      if (!target) return
      target.addEventListener(type, handler as EventListener, options)
      targets.push(target)
      bound.push([type, handler as EventListener, options])
    },
    dispose() {
      const [was, on] = [bound, targets]
      bound = []
      targets = []
      was.forEach((listener, i) => {
        on[i].removeEventListener(...listener)
      })
    },
  }
  collected?.push(scope)
  return scope
}

/** Runs `build`; when it throws, every listener bound through the scopes it made is taken off again. */
export function withListenerScope<T>(build: () => T): T {
  const outer = collected
  const mine: ListenerScope[] = []
  collected = mine
  try {
    return build()
  } catch (error) {
    for (const scope of mine) scope.dispose()
    throw error
  } finally {
    collected = outer
  }
}
