/*
 * Shows the home's rooms one at a time, with the housing text above the tabs and the list of
 * pieces below the scene. Choosing a tab only sends `home-space:` with the room's id; the room
 * changes when the model returns with another `selectedSpace`. The scene and the list must both
 * belong to that space.
 */
import './rooms-tab.css'
import type { Act } from '../../../ui/kit/actions'
import { Button } from '../../../ui/kit/button'
import { Tabs } from '../tabs'
import { HomeBuildList } from './build-list'
import { HomeSpaceScene } from './room-scene'
import type { RoomsModel } from './rooms'

export function RoomsTab({ rooms, onAction }: { rooms: RoomsModel; onAction: Act }) {
  // The housing button appears under the same condition that puts `home-housing` into the model's
  // `actions`; change the two together.
  const { selectedSpace, spaces, items, pending, hasHousing, readOnlyReason } = rooms
  // The `!` relies on `spaces` holding an entry for the selected space, as it is built from
  // `SPACES`.
  const room = spaces.find(({ id }) => id === selectedSpace)!
  return (
    <div class="rooms-tab">
      <div class="rooms-intro">
        <div>
          <h2>{rooms.housingText}</h2>
          <p class="note">{rooms.housingHint}</p>
        </div>
        {!hasHousing && !pending && (
          <Button class="small quiet" action="home-housing" onAction={onAction}>
            查看住房心愿 ›
          </Button>
        )}
      </div>
      <Tabs
        label="家的空间"
        verb="home-space"
        tabs={spaces.map(({ id, title }) => ({ id, label: title }))}
        selected={selectedSpace}
        onAction={onAction}
      />
      {readOnlyReason && !pending && <p class="note">{readOnlyReason}</p>}
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: a tab's panel is the keyboard's next stop */}
      <div class="room-panel" role="tabpanel" tabIndex={0} aria-labelledby={`home-space-${selectedSpace}`}>
        <HomeSpaceScene room={room} pending={pending} bought={rooms.justBought} />
        <HomeBuildList items={items} pending={pending} onAction={onAction} />
      </div>
      {rooms.complete && (
        <p class="rooms-complete">
          这个家，慢慢有了你的样子。
          <br />
          四个空间已全部布置完成。
        </p>
      )}
    </div>
  )
}
