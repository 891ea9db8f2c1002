/** The wheel, drawn in a box of 200 × 200 around its hub; whoever turns it turns the whole element. */
export const SteeringWheel = () => (
  <div id="wheel">
    <svg viewBox="0 0 200 200" aria-hidden="true">
      <circle class="rim" cx="100" cy="100" r="86" />
      <path class="spokes" d="M18 100h164M100 100v82" />
      <circle class="hub" cx="100" cy="100" r="30" />
      <text x="100" y="105">
        喇叭
      </text>
      <path class="top-mark" d="M94 14h12" />
    </svg>
  </div>
)
