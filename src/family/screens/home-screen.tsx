/*
 * Draws the home from one snapshot and keeps no state of its own; presses go back through onAction
 * as action strings. HomeScreen chooses the body: the setup while no household is picked, else the
 * settings or the tabs. TabView takes the panel of the selected tab from PANELS, and that panel
 * hands its share of the snapshot down to the cards.
 */
import './home-screen.css'
import { useEffect } from 'preact/hooks'
import { hic } from '../../ui/icons/draw'
import { hsvg } from '../../ui/icons/shapes'
import type { Act } from '../../ui/kit/actions'
import { Button } from '../../ui/kit/button'
import { AppIcon } from '../../ui/kit/pictures/app-icon'
import { preloadAtlas } from '../../ui/kit/pictures/preload-atlas'
import { StaticArt } from '../../ui/kit/static-art'
import type { HomeSnapshot, LivedIn } from './home-snapshot'
import { HomeFamilyChat } from './people/chat'
import { HomeDadStory, HomeDogStory, HomeStory } from './people/stories'
import { RoomsTab } from './rooms/rooms-tab'
import { HomeSettings, SaveNotice } from './settings'
import { FamilySetup } from './setup'
import { Tabs } from './tabs'
import { HomeAlbum, HomeBigMoment, HomeKeepsakes } from './wishes/memories'
import { HomeWeeklyGoal, HomeWishList } from './wishes/wish-list'

const CROSS = hsvg('<path d="M6 6l12 12M18 6 6 18"/>', 2)
const GIFT = hsvg('<path d="M4 8h16v4H4zM6 12v8h12v-8M12 8v12M12 8C6 8 8 1 12 8c4-7 6 0 0 0"/>')

interface ViewProps {
  snapshot: LivedIn
  onAction: Act
}

/**
 * The snapshot may hold no story, hence the guard; the dog and the dad come as objects in every
 * lived-in snapshot and need none.
 */
const FamilyTab = ({ snapshot: { story, dog, dad, chat }, onAction }: ViewProps) => (
  <div class="home-columns">
    <div>
      {story && <HomeStory model={story} onAction={onAction} />}
      <HomeDogStory model={dog} onAction={onAction} />
      <HomeDadStory model={dad} onAction={onAction} />
    </div>
    <HomeFamilyChat chat={chat} onAction={onAction} />
  </div>
)

/**
 * The big cards are the unread ones, so a card leaves this list once its day has been read.
 */
const WishTab = ({ snapshot, onAction }: ViewProps) => (
  <>
    {snapshot.big.map(card => (
      <HomeBigMoment key={card.id} card={card} onAction={onAction} />
    ))}
    <div class="home-columns">
      <div>
        <HomeWeeklyGoal goal={snapshot.goal} />
        <HomeWishList groups={snapshot.wishGroups} heading={snapshot.wishesHeading} onAction={onAction} />
      </div>
      <div>
        <HomeKeepsakes keeps={snapshot.keeps} />
        <HomeAlbum items={snapshot.album} dogPhoto={snapshot.dog.photoKey} />
      </div>
    </div>
  </>
)

/**
 * Needs an entry for each HomeTab, because TabView looks its panel up by the selected tab. The
 * rooms get growth alone instead of the whole snapshot, hence the small wrapper.
 */
const PANELS = {
  home: ({ snapshot, onAction }: ViewProps) => <RoomsTab rooms={snapshot.growth} onAction={onAction} />,
  family: FamilyTab,
  wish: WishTab,
}

/**
 * While growth.pending holds, sharing, closing and the settings are disabled here, just as the
 * snapshot stops offering their actions. The tabs stay usable, since looking around changes
 * nothing in the save.
 */
function TabView({ snapshot, onAction }: ViewProps) {
  const { tab, tabs, share, growth, returnLabel } = snapshot
  const Panel = PANELS[tab]
  return (
    <>
      {share && (
        <Button
          class={`home-share ${share.prominent ? 'prominent' : ''}`}
          action="famshare"
          disabled={growth.pending || share.busy}
          onAction={onAction}
        >
          <StaticArt markup={GIFT} />
          <span>
            <b>{share.busy ? '正在打开…' : share.title}</b>
            <small class="note">{share.label}</small>
          </span>
          ›
        </Button>
      )}
      <Tabs label="我的家" verb="home-tab" tabs={tabs} selected={tab} onAction={onAction} />
      <div class="home-panel" role="tabpanel" aria-labelledby={`home-tab-${tab}`}>
        <Panel snapshot={snapshot} onAction={onAction} />
      </div>
      <div class="home-buttons home-foot">
        <Button class="primary" action="close" disabled={growth.pending} onAction={onAction}>
          {returnLabel}
        </Button>
        <Button action="home-settings" disabled={growth.pending} onAction={onAction}>
          其他设置
        </Button>
      </div>
      <SaveNotice change={growth} writing="正在保存…" unconfirmed="保存尚未确认" onAction={onAction} />
    </>
  )
}

export function HomeScreen({ snapshot, onAction }: { snapshot: HomeSnapshot; onAction: Act }) {
  // The empty dependency list runs the preload once on mount and not again for each new snapshot.
  useEffect(() => preloadAtlas('home-photos'), [])
  // Growth and settingsOpen exist only in the picked half of the union, so picked is tested first.
  // Before a household is picked both values are false, and the close button stays enabled.
  const pending = snapshot.picked && snapshot.growth.pending
  const atSettings = snapshot.picked && snapshot.settingsOpen
  // Both views take the same props, so one element below serves either. Changing the component
  // type unmounts the old subtree, and local state inside it is lost.
  const View = atSettings ? HomeSettings : TabView
  return (
    <div class="family-home">
      <header class="home-head">
        <AppIcon app="home" icon={hic('home')} />
        <h1>
          我的家 <small>{snapshot.subtitle}</small>
        </h1>
        {atSettings && (
          <Button class="small" action="home-settings-back" disabled={pending} onAction={onAction}>
            返回家
          </Button>
        )}
        <Button class="small" action="close" disabled={pending} onAction={onAction}>
          <StaticArt markup={CROSS} />
          关闭
        </Button>
      </header>
      {snapshot.picked ? (
        <View snapshot={snapshot} onAction={onAction} />
      ) : (
        <FamilySetup setup={snapshot.setup} onAction={onAction} />
      )}
    </div>
  )
}
