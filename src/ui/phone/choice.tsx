import type { ButtonHTMLAttributes } from 'preact'

interface ChoiceProps extends Omit<ButtonHTMLAttributes<HTMLButtonElement>, 'action' | 'label'> {
  action?: string | null
  /** why it may not act now: a press tells it */
  why?: string | null
  label?: string
}

/** A button of the phone. The cockpit reads off its element what a press does: it takes no click itself. */
export const Choice = ({ action, why, label, ...rest }: ChoiceProps) => (
  <button
    type="button"
    {...rest}
    data-act={(!why && action) || undefined}
    aria-disabled={why ? true : undefined}
    data-why={why || undefined}
    aria-label={label}
  />
)
