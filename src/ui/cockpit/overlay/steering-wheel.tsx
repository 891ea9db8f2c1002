const SPOKES = 'M22 95C44 91 58 80 76 77h48c18 3 32 14 54 18l-1 23c-22-2-36 6-42 20l-7 42H72l-7-42c-6-14-20-22-42-20z'

/** The wheel, drawn in a box of 200 × 200 around its hub; whoever turns it turns the whole element. */
export const SteeringWheel = () => (
  <div id="wheel">
    <svg viewBox="0 0 200 200" aria-hidden="true">
      <defs>
        {/* Light on a thick ring: it looks the same at every angle. */}
        <radialGradient id="wheel-rim" gradientUnits="userSpaceOnUse" cx="100" cy="100" r="99">
          <stop class="shade" offset=".73" />
          <stop class="edge" offset=".77" />
          <stop class="lit" offset=".86" />
          <stop class="edge" offset=".94" />
          <stop class="shade" offset="1" />
        </radialGradient>
        <radialGradient id="wheel-hub" cy=".35" r=".75">
          <stop class="edge" />
          <stop class="shade" offset="1" />
        </radialGradient>
        <linearGradient id="wheel-spokes" x2="0" y2="1">
          <stop class="lit" />
          <stop class="edge" offset=".35" />
          <stop class="shade" offset="1" />
        </linearGradient>
      </defs>
      <path d={SPOKES} fill="url(#wheel-spokes)" />
      <path class="spoke-light" d="M24 96.5C45 92.5 59 81.5 76.5 78.5h47c17.5 3 31.5 14 52.5 18" />
      <circle class="rim" cx="100" cy="100" r="86" stroke="url(#wheel-rim)" />
      <circle class="seam" cx="100" cy="100" r="77" />
      <path class="top-mark" d="M94.5 14.2a86 86 0 0 1 11 0" />
      <circle cx="100" cy="100" r="30" fill="url(#wheel-hub)" />
      <circle class="hub-ring" cx="100" cy="100" r="29.5" />
      <text x="100" y="104.5">
        喇叭
      </text>
    </svg>
  </div>
)

/** The cover of the column: from the stalks down to the hub at 100, and on behind the spokes towards the dashboard. */
export const ColumnShroud = () => (
  <div id="stk-col">
    <svg viewBox="0 0 120 100" preserveAspectRatio="none" aria-hidden="true">
      <linearGradient id="shroud" x2="1" y2="0">
        <stop class="shade" />
        <stop class="edge" offset=".36" />
        <stop class="edge" offset=".56" />
        <stop class="shade" offset="1" />
      </linearGradient>
      <path d="M45-3h30c9 0 14 3 15.5 9L114 100l-9 34H15l-9-34L29.5 6C31 0 36-3 45-3z" fill="url(#shroud)" />
      <path class="shroud-light" d="M33 6C34.5 1 38.5-1.5 45-1.5h30c6.5 0 10.5 2.5 12 7.5" />
      <path class="shroud-seam" d="M27 18q33-5 66 0" />
    </svg>
  </div>
)
