import './meter.css'

/** How full the vehicle is, in front of how full it will be. */
export const Meter = ({ percent, target }: { percent: number; target?: number }) => (
  <span class="en-meter" aria-hidden="true">
    {target !== undefined && <i class="target" style={{ width: `${target}%` }} />}
    <i style={{ width: `${percent}%` }} />
  </span>
)
