// How a screen comes onto the page: one mount for each host element, one snapshot at a time, answers by action id.
import { type ComponentChild, type ComponentType, Fragment, render } from 'preact'
import { type Act, reportAction, type Snapshot } from './actions'
import { showsNew } from './gestures/second-press'

export interface MountOptions<S> {
  onAction?(action: string, payload: unknown, snapshot: S): void
}

export interface Mount<S, O = MountOptions<S>> {
  /** Merges new options in; they hold from the next `show` on. */
  configure(options: Partial<O>): void
  show(snapshot: S): void
  update(snapshot: S): void
  hide(): void
  isOpen(): boolean
  /** What is shown now. */
  snapshot(): S | undefined
  /** After it, every operation does nothing, and the next mount on the host is a new one. */
  destroy(): void
}

/** One drawing of a snapshot, as the code that makes the components sees it. */
export interface Drawing<O> {
  host: HTMLElement
  /** The options as they stood when the drawing began. */
  options: O
  act: Act
  /** Whether what this drawing says still counts; for events beside the actions. */
  live(): boolean
}

export interface MountRules<S, O> {
  draw(snapshot: S, drawing: Drawing<O>): ComponentChild
  /** A second call on the same host merges its options in; else the first ones stay. */
  merge?: boolean
  /** The components and their own state live as long as the view is open; else each `show` makes them anew. */
  keep?: boolean
  /** Callbacks live as long as the view is open; else only until the next `show`. */
  keepCallbacks?: boolean
  /** Actions that are dropped without a word. */
  ignores?(snapshot: S, action: string): boolean
  /** Decides in place of the snapshot's list. */
  allows?(action: string, options: O): boolean | undefined
  /** The name under which refused actions are reported; without it nothing is. */
  scope?(host: HTMLElement): string
  /** Carries over from one drawing to the next what the player would miss; must call `redraw`. */
  preserve?(host: HTMLElement): (redraw: () => void) => void
}

/** Makes the mount function of one kind of screen. */
export function createMount<S extends Snapshot, O extends MountOptions<S> = MountOptions<S>>(rules: MountRules<S, O>) {
  const mounts = new WeakMap<HTMLElement, Mount<S, O>>()
  return (host: HTMLElement, options: O): Mount<S, O> => {
    const known = mounts.get(host)
    if (known && rules.merge) known.configure(options)
    if (known) return known
    const mount = mountOn(host, options, rules, () => mounts.delete(host))
    mounts.set(host, mount)
    return mount
  }
}

function mountOn<S extends Snapshot, O extends MountOptions<S>>(
  host: HTMLElement,
  first: O,
  rules: MountRules<S, O>,
  forget: () => void,
): Mount<S, O> {
  let options = first
  let shown: S | undefined
  let destroyed = false
  /** Names the latest drawing; callbacks of an earlier one are dead. */
  let generation = 0
  /** Names the component instance. */
  let instance = 0
  const preserve = rules.preserve?.(host) ?? (redraw => redraw())

  const forward = (taken: O, action: string, payload: unknown) => {
    const snapshot = shown as S
    if (rules.ignores?.(snapshot, action)) return
    const allowed = rules.allows?.(action, taken) ?? snapshot.actions?.includes(action)
    if (allowed && taken.onAction) taken.onAction(action, payload, snapshot)
    else if (rules.scope) reportAction(rules.scope(host), action, allowed ? 'missing-handler' : 'not-allowed')
  }

  const mount: Mount<S, O> = {
    configure(more) {
      if (!destroyed) options = { ...options, ...more }
    },
    show(snapshot) {
      if (destroyed) return
      const opening = shown === undefined
      if (opening || !rules.keepCallbacks) generation++
      if (opening || !rules.keep) instance = generation
      shown = snapshot
      const mine = generation
      const taken = options
      const live = () => mine === generation && shown !== undefined && !host.classList.contains('hidden')
      const act: Act = (action, payload) => {
        if (live()) forward(taken, action, payload)
      }
      preserve(() => {
        const view = rules.draw(snapshot, { host, options: taken, act, live })
        render(<Fragment key={instance}>{view}</Fragment>, host)
      })
      if (opening) showsNew()
    },
    update: snapshot => mount.show(snapshot),
    hide() {
      if (shown === undefined) return
      generation++
      shown = undefined
      render(null, host)
    },
    isOpen: () => shown !== undefined,
    snapshot: () => shown,
    destroy() {
      if (destroyed) return
      mount.hide()
      destroyed = true
      forget()
    },
  }
  return mount
}

interface ModalOptions extends MountOptions<Snapshot> {
  component: ComponentType<{ snapshot: never; onAction: Act }>
  allows?(action: string): boolean
}

const mountModal = createMount<Snapshot, ModalOptions>({
  keep: true,
  keepCallbacks: true,
  scope: host => host.id || 'secondary',
  allows: (action, options) => options.allows?.(action),
  draw(snapshot, { options, act }) {
    const View = options.component as ComponentType<{ snapshot: Snapshot; onAction: Act }>
    return <View snapshot={snapshot} onAction={act} />
  },
})

/** The mount of dialogs and single-purpose pages. All of them share one register: a host has one dialog for good. */
export const createModalMount = <S extends Snapshot>(
  host: HTMLElement,
  component: ComponentType<{ snapshot: S; onAction: Act }>,
  onAction: (action: string) => void,
  allows?: (action: string) => boolean,
): Mount<S, unknown> =>
  mountModal(host, {
    component: component as ComponentType<{ snapshot: never; onAction: Act }>,
    onAction: action => onAction(action),
    allows,
  }) as unknown as Mount<S, unknown>
