import './joystick.css'
import type { ComponentChildren, RefObject } from 'preact'

interface JoystickProps {
  area?: RefObject<HTMLDivElement | null>
  knob?: RefObject<HTMLDivElement | null>
  children?: ComponentChildren
}

/** The stick that steers rider and walker; its controller moves the knob. */
export const VirtualJoystick = ({ area, knob, children }: JoystickProps) => (
  // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be drawn as a round stick
  <div class="delivery-stick" ref={area} role="group" aria-label="拖动摇杆控制骑行和步行">
    <svg viewBox="0 0 100 100" aria-hidden="true">
      <circle cx="50" cy="50" r="47" />
      <path d="m44 12 6-5 6 5M44 88l6 5 6-5M12 44l-5 6 5 6M88 44l5 6-5 6" />
    </svg>
    <div class="knob" ref={knob} />
    {children}
  </div>
)
