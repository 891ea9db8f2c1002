// All that can be set, row by row; what a row looks like follows from what it has.
import './settings-card.css'
import type { Act } from '../kit/actions'
import { Button } from '../kit/button'
import type { SettingsModel, SettingsRow } from './models/settings-model'
import { PhonePreview } from './phone-preview'

interface Props {
  snapshot: SettingsModel
  onAction: Act
  /**
   * Opens the volumes directly; no action string goes through `onAction` for it.
   */
  onSoundOpen(): void
}

interface RowProps {
  row: SettingsRow
  snapshot: SettingsModel
  onAction: Act
}

/**
 * The last fallback for a plain row's button, used when the row has neither a `why` nor a `sub`.
 */
const NOT_NOW = '现在不能切换'

/** What is on or off is drawn as a switch. */
const switchLook = (value: unknown): string => `small ${value === '开' ? 'switch on' : value === '关' ? 'switch' : ''}`

const Label = ({ label, sub }: { label?: string; sub?: string }) => (
  <span class="row-label">
    {label}
    {sub && <small>{sub}</small>}
  </span>
)

/**
 * Draws both sides as cards and marks the one in use. A press on the marked card is sent as well,
 * which does no harm: `wheelL` and `wheelR` each name a side, so repeating one doesn't toggle the
 * wheel.
 */
function WheelRow({ snapshot: { land, left }, onAction }: RowProps) {
  // `onLeft` is compared with `left` of the snapshot: with `left` true, `wheelL` is marked and
  // `wheelR` is not.
  const sides = [
    { action: 'wheelL', onLeft: true, label: '左舵车' },
    { action: 'wheelR', onLeft: false, label: '右舵车' },
  ]
  return (
    <div class="setting stacked">
      <Label label="方向盘" />
      <div class="setting-cards">
        {sides.map(({ action, onLeft, label }) => (
          <button
            type="button"
            key={action}
            class={onLeft === left ? 'on' : ''}
            data-act={action}
            aria-pressed={onLeft === left}
            onClick={event => onAction(action, event)}
          >
            <i class="check">✓</i>
            <PhonePreview land={land} left={onLeft} />
            {label}
          </button>
        ))}
      </div>
    </div>
  )
}

/**
 * The number of cards is handed to the style sheet as `--cards`. An aria-label replaces a button's
 * content for a screen reader, so the note and the dot of a moved control have to be repeated in
 * it: a moved 方向盘 without a note is read as 调整方向盘，已调整过.
 */
const CardsRow = ({ row: { label, cards = [] }, snapshot: { land, left }, onAction }: RowProps) => (
  <div class="setting stacked">
    <Label label={label} />
    <div class="setting-cards" style={{ '--cards': cards.length }}>
      {cards.map(({ action, focus, moved, note, label: control }) => (
        <button
          type="button"
          key={action}
          data-act={action}
          aria-label={`调整${control}${note ? `：${note}` : ''}${moved ? '，已调整过' : ''}`}
          onClick={event => onAction(action, event)}
        >
          {moved && <i class="moved" />}
          <PhonePreview land={land} left={left} focus={focus} />
          {control}
          {note && <small>{note}</small>}
        </button>
      ))}
    </div>
  </div>
)

/**
 * The fields of the row choose its control: `options` win over `action`, an `action` alone gives a
 * button, and with neither the value is plain text. `disabled` and `why` reach only the button, so
 * they have no effect on a row with options.
 */
function PlainRow({ row, onAction }: RowProps) {
  const { action, disabled, label, options, sub, value, why } = row
  return (
    <div class={`setting ${action || options ? '' : 'info'} ${options ? 'with-options' : ''}`}>
      <Label label={label} sub={sub} />
      {options ? (
        // biome-ignore lint/a11y/useSemanticElements: old browsers can't lay out a fieldset as a row
        <div class="setting-options" role="group" aria-label={label}>
          {options.map(option => {
            // An option's own `on` decides when it is given, even if it is false; otherwise its
            // value is compared with the row's. With the row at `auto` and no `on`, 自动 is marked
            // and 流畅 is not.
            const on = option.on ?? option.value === value
            return (
              <button
                type="button"
                key={option.value}
                class={on ? 'on' : ''}
                data-act={option.action}
                aria-pressed={on}
                onClick={event => onAction(option.action, event)}
              >
                {option.label}
              </button>
            )
          })}
        </div>
      ) : action ? (
        <Button
          class={switchLook(value)}
          action={action}
          disabled={disabled}
          why={why || sub || NOT_NOW}
          onAction={onAction}
        >
          {value}
        </Button>
      ) : (
        <b>{value}</b>
      )}
    </div>
  )
}

/**
 * Two controls share this row: one opens the volumes, the other switches the sound. The switch
 * sends the fixed action `sound`, so the row's own `action` is not read here.
 */
const SoundRow = ({ row, onAction, onSoundOpen }: RowProps & { onSoundOpen(): void }) => (
  <div class="setting">
    <Label label={row.label} />
    <button type="button" class="btn small sound-open" onClick={onSoundOpen}>
      调节音量 ›
    </button>
    <Button class={switchLook(row.value)} action="sound" onAction={onAction}>
      {row.value}
    </Button>
  </div>
)

/**
 * `onSoundOpen` is taken out of the props so that only the sound row receives it.
 */
function Row({ onSoundOpen, ...props }: RowProps & { onSoundOpen(): void }) {
  const { id, cards } = props.row
  // The id alone selects this row, so it needs no label, value or cards in the model.
  if (id === 'wheel') return <WheelRow {...props} />
  // Presence is what counts: an empty array is truthy and would still draw a row of cards, with
  // none in it.
  if (cards) return <CardsRow {...props} />
  return id === 'sound' ? <SoundRow {...props} onSoundOpen={onSoundOpen} /> : <PlainRow {...props} />
}

/**
 * A press sends `save-help`, as the button at the foot of the card does; the different `data-act`
 * keeps the two apart in the page.
 */
function CloudRow({ snapshot, onAction }: Omit<Props, 'onSoundOpen'>) {
  const { cloudEntry, cloudPending } = snapshot
  if (!cloudEntry) return null
  const { title, message, ok } = cloudEntry
  return (
    <button
      type="button"
      class="setting cloud"
      data-act="cloud-save"
      aria-label={`${title}：${message}${cloudPending ? '，待选择进度' : ''}`}
      onClick={event => onAction('save-help', event)}
    >
      <span class="row-label">
        {title}
        <small class={ok ? 'ok' : ''}>{message}</small>
      </span>
      {cloudPending && <i class="moved" />}
      <b>{cloudPending ? '去选择 ›' : '查看 ›'}</b>
    </button>
  )
}

export function SettingsCard({ snapshot, onAction, onSoundOpen }: Props) {
  // Any `transaction` locks the whole card, whatever it holds. The settings also refuse changes by
  // themselves while one is open, so the lock is not the only guard.
  const { cloudPending, inDrive, rows, saveStatus, transaction } = snapshot
  return (
    // A fieldset that is disabled disables all that is in it.
    <fieldset class="settings-card" disabled={!!transaction}>
      {inDrive && <h2>设置</h2>}
      <CloudRow snapshot={snapshot} onAction={onAction} />
      {rows.map(row => (
        <Row key={row.id} row={row} snapshot={snapshot} onAction={onAction} onSoundOpen={onSoundOpen} />
      ))}
      <div class="setting">
        <span class="row-label">
          存档
          <small class="save-state">{saveStatus}</small>
        </span>
        <Button
          class="small"
          action="save-help"
          aria-label={cloudPending ? '存档帮助，云存档待选择进度' : undefined}
          onAction={onAction}
        >
          {cloudPending && <i class="moved" />}
          存档帮助
        </Button>
      </div>
    </fieldset>
  )
}
