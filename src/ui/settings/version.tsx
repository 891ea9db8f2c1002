/*
 * Shows the game's version and, when the profile holds build facts, a second line with edition,
 * day, shortened commit and a mark for uncommitted changes.
 */
import './version.css'
import { buildProfile } from '../../core/build-profile'

const VERSION = '1.128'

function buildLine(): string | undefined {
  const { edition, build } = buildProfile
  const facts = build && [edition, build.date.slice(0, 10), build.commit.slice(0, 8)].filter(Boolean).join(' · ')
  return build?.dirty ? `${facts}（未提交改动）` : facts
}

export const SettingsVersion = () => (
  <p class="game-version">
    {`版本 ${VERSION}`}
    {buildProfile.build && <br />}
    {buildLine()}
  </p>
)
