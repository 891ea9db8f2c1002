import type { Act } from '../../ui/kit/actions'

interface TabsProps {
  label: string
  /** A tab sends this verb with its id; the panel is named by the same. */
  verb: string
  tabs: readonly { id: string; label: string; dot?: boolean }[]
  selected: string
  onAction: Act
}

/** A row of tabs that the arrow keys go round. */
export function Tabs({ label, verb, tabs, selected, onAction }: TabsProps) {
  function key(event: KeyboardEvent, from: number): void {
    const to = { ArrowRight: from + 1, ArrowLeft: from - 1, Home: 0, End: -1 }[event.key]
    if (to === undefined) return
    event.preventDefault()
    const { id } = tabs[(to + tabs.length) % tabs.length]
    onAction(`${verb}:${id}`)
    document.getElementById(`${verb}-${id}`)?.focus()
  }
  return (
    <div class={`${verb}s`} role="tablist" aria-label={label}>
      {tabs.map(({ id, label, dot }, i) => (
        <button
          type="button"
          role="tab"
          key={id}
          id={`${verb}-${id}`}
          data-act={`${verb}:${id}`}
          aria-selected={id === selected}
          tabIndex={id === selected ? 0 : -1}
          onClick={() => onAction(`${verb}:${id}`)}
          onKeyDown={event => key(event, i)}
        >
          {label}
          {dot && <i class="red-dot" role="img" aria-label="有新故事" />}
        </button>
      ))}
    </div>
  )
}
