import './avatar.css'

/** The round picture of somebody in the family's chat; `--avatar` sets its size. */
export const Avatar = ({ who, avatar }: { who: string; avatar: string }) => (
  <i class={`family-avatar ${who}`} aria-hidden="true">
    {avatar}
  </i>
)
