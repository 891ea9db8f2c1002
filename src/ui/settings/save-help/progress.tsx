import type { SummaryRow } from '../../../shell/save/summary'

/** One copy of the progress in a few lines. */
export const Progress = ({ name, rows, inUse }: { name?: string; rows: readonly SummaryRow[]; inUse?: boolean }) => (
  <>
    {name && <h3 class={inUse ? 'in-use' : ''}>{name}</h3>}
    <dl>
      {rows.map(([label, text]) => (
        <div key={label}>
          <dt>{label}</dt>
          <dd>{text}</dd>
        </div>
      ))}
    </dl>
  </>
)
