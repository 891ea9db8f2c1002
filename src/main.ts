// Starts the page: builds everything the game is made of, enters it in one record and lets it run.
import musicAddress from '../assets/music?recordings'
import soundsAddress from '../assets/sounds?recordings'
import { createMainParts, MAIN_PARTS } from './shell/packages/main-parts'
import './shell/start/ahead'
import './ui/base.css'
import './ui/page.css'
import { drawCabin } from './cabin/frame'
import type { Windscreen } from './cabin/glass'
import { medal } from './cabin/medal'
import { createSound } from './cabin/sound/engine'
import { browserAudio } from './cabin/sound/platform'
import { createWindscreen } from './cabin/windscreen'
import { createChannel } from './channels/current'
import { mockAds } from './channels/mock-ads'
import { once } from './core/memo'
import { mountEnergyRescue, mountEnergySheet } from './energy/screens/mount'
import familyLinesAddress from './family/messages/taxi-lines.package?package'
import roadbookAddress from './render/map-pictures/road-book.package?package'
import { Renderer } from './render/renderer'
import type { ChannelAdapter } from './shell/channel'
import { deviceClock } from './shell/clock'
import { createDriveEntry } from './shell/drive/drive-entry'
import { createLeaving } from './shell/drive/leaving'
import { createPausing } from './shell/drive/pause'
import { createPreparation } from './shell/drive/preparation'
import { createShifts } from './shell/drive/shifts'
import { createSummary } from './shell/drive/summary'
import { createVeil } from './shell/drive/veil'
import { watchPage } from './shell/frame/lifecycle'
import { createLoop } from './shell/frame/loop'
import { setUpPicture } from './shell/frame/picture'
import { createQuality } from './shell/frame/quality'
import type { Game } from './shell/game'
import { createMapPackage } from './shell/packages/map-package'
import { mapParts } from './shell/packages/map-parts'
import { createPackages, type Packages, packageFile, packageModule } from './shell/packages/packages'
import { SKY_PICTURES } from './shell/packages/sky-pictures'
import { browserPage } from './shell/page'
import { newGame } from './shell/save/defaults'
import { saveRules } from './shell/save/rules'
import { saveControllers } from './shell/saving/save-controllers'
import { createScreens } from './shell/screens'
import { boot } from './shell/start/boot'
import type { PickView } from './shell/start/first-screen'
import { deviceStores, SAVE_KEY } from './shell/storage/storage'
import { NAMESPACE } from './shell/storage/store'
import { createTitleGuide } from './shell/title-guide'
import { KING_NEED } from './sim/account'
import { styleItem } from './taxi/garage/cabin-items'
import { mountSummary } from './taxi/screens/day-summary'
import { createAdBuffs } from './ui/adverts/ad-buffs'
import { mountAdBuffSheet, renderAdBuffHud } from './ui/adverts/views'
import { createCockpit } from './ui/cockpit/cockpit'
import { createEnergyPanels } from './ui/cockpit/energy/energy'
import { type DrivingView, mountDrivingUI } from './ui/cockpit/overlay/overlay'
import { createOrderSettings } from './ui/cockpit/phone/order-settings'
import { createFirstRules } from './ui/dialogs/first-rules'
import { mountOrderSettings } from './ui/dialogs/order-settings'
import { mountOrientationPick } from './ui/dialogs/orientation-pick'
import { mountDrivingModeWarning, mountUiSizePick } from './ui/dialogs/question'
import { mountTutorial } from './ui/dialogs/tutorial'
import { createUiSizeQuestion } from './ui/dialogs/ui-size'
import { createDriveHud } from './ui/drive-hud'
import { createFamily } from './ui/family/family'
import { guardGestures } from './ui/gestures'
import { createHome } from './ui/home/home'
import { mountGarage } from './ui/home/mount'
import { element } from './ui/kit/element'
import { dragScroll } from './ui/kit/gestures/drag-scroll'
import { appPoint, pagePointY } from './ui/kit/gestures/rotation'
import { listenerScope } from './ui/kit/listeners'
import { confirm } from './ui/kit/modals/confirm'
import { explainRefusedButtons } from './ui/kit/refused-buttons'
import { mountPhone } from './ui/phone/mount'
import { createPhoneModels } from './ui/phone/phone-models'
import { mountSettings } from './ui/settings/mount'
import { mountSaveHelp } from './ui/settings/save-help/save-help-mount'
import { createSettings } from './ui/settings/settings'
import { createGlassLayer } from './ui/windscreen'
import { showOutside } from './vq'

/**
 * Returns null when the renderer cannot be built. The failure has then already been reported
 * through boot.fatal, so the caller only has to stop.
 */
function createRenderer(game: Game, packages: Packages): Renderer | null {
  try {
    // Reads game.loop when called, not now: the loop is added to the record only after the
    // renderer exists. The renderer can therefore halt the game only once start has filled the
    // record.
    const haltGame = (error: Error, where: string, text: string) => game.loop.halt(error, where, text)
    const renderer = new Renderer(element<HTMLCanvasElement>('scene'), {
      notice: boot.notice,
      haltGame,
      fetchPicture: packages.load,
    })
    // A phone would wait for every shader to be asked for its errors; tests ask.
    renderer.gl.debug.checkShaderErrors = navigator.webdriver
    return renderer
  } catch (error) {
    boot.fatal(error, '3D 初始化')
    return null
  }
}

/**
 * A function rather than a value, so that each question sees the present state of the page and of
 * the player's motion setting.
 */
const withoutFades = (): boolean => document.hidden || matchMedia('(prefers-reduced-motion: reduce)').matches

/**
 * With null only the class is cleared. The kind stays on the element, so styles that depend on it
 * do not change while the veil goes away.
 */
function showVeil(key: string | null): void {
  const veil = element('veil')
  veil.className = key ? 'out' : ''
  if (key) veil.dataset.kind = key
}

/**
 * The elements are looked up inside a function, so loading this module touches no document; the
 * guard at the end relies on that.
 */
const drivingHosts = () => ({
  drive: element('drive'),
  kingfx: element('kingfx'),
  money: element('money'),
  kingban: element('kingban'),
  citytitle: element('citytitle'),
  charm: element('charm'),
  flash: element('flash'),
  toast: element('toast'),
})

/** The choice of the first visit. */
function createPick(game: Game): PickView {
  // The handler asks for game.firstScreen at the press, because that member does not exist yet
  // while the pick is being created.
  const view = mountOrientationPick(element('pick'), action => game.firstScreen.pickAct(action))
  return {
    // Showing the pick puts it in place of the other screens; hiding it only takes the pick away
    // and leaves it to the caller to show something else.
    show(snapshot) {
      game.screens.showOnly('pick')
      view.show(snapshot)
    },
    hide() {
      game.screens.show('pick', false)
      view.hide()
    },
  }
}

/** A press by keyboard has no place: then it is the middle of the screen. */
function pressedPlace(press: unknown): string {
  // A click made with the keyboard is still a MouseEvent, but its detail is 0, so the type alone
  // does not tell the two apart.
  if (!(press instanceof MouseEvent) || !press.detail) return '50% 50%'
  // The point is converted into the app's own coordinates, since the app may be turned against the
  // page. The result is a CSS position such as '120px 48px'.
  const { x, y } = appPoint(press)
  return `${Math.round(x)}px ${Math.round(y)}px`
}

/** Screens are dragged with a mouse; a finger on a turned page needs help on the home screen. */
function bindScreens(game: Game): void {
  // Binds the screens that are in the document at this moment; one added later would not be
  // draggable.
  for (const screen of document.querySelectorAll<HTMLElement>('.screen')) {
    const isHome = screen.id === 'garage'
    // Both options are functions, because the page can turn and a sheet can open long after the
    // binding. For screens other than home both answer false.
    dragScroll(screen, {
      touch: () => isHome && game.cockpit.pageTurn().rotation !== 0,
      covered: () => isHome && game.home.sheetOpen(),
    })
  }
}

/** Large data that is fetched when it is asked for. */
const PACKAGES = {
  ...SKY_PICTURES,
  roadbook: packageModule(roadbookAddress),
  sfx: packageFile(soundsAddress),
  bgm: packageFile(musicAddress),
  familyLines: packageModule(familyLinesAddress),
}

/**
 * Only an explicit true counts; a channel that does not state the capability is treated as free to
 * turn.
 */
const isPortraitOnly = ({ runtime }: ChannelAdapter): boolean => runtime.capabilities.portraitOnly === true

/** What the player sees and presses, at home and while he drives. */
function screenControllers(game: Game, view: DrivingView, glass: Windscreen, channel: ChannelAdapter) {
  // One controller serves two places: at home the settings are mounted in the garage's own
  // element, anywhere else in the pause screen.
  const settings = createSettings(game, (place, options) =>
    mountSettings(element(place === 'home' ? 'garage-settings' : 'pause'), options),
  )
  // Not itself part of the returned record. The home screen gets its `ask` and `isOpen`, which is
  // why it is created first.
  const uiSize = createUiSizeQuestion(game, mountUiSizePick, element('ui-size'))
  // The factories run before any of these members is on the game. What they need from one another
  // must be read from `game` later, inside callbacks, as fetchApps does with mapPackage and
  // mainParts. `satisfies` checks the members against Game and still keeps their exact types.
  return {
    cockpit: createCockpit(game, {
      view,
      glass,
      portraitOnly: isPortraitOnly(channel),
      mountPhone,
      phoneModels: createPhoneModels({ medal }),
      medal: tier => medal(tier, { stand: true }),
      moodLight: id => styleItem('glow', id).col,
      paintCabin: drawCabin,
    }),
    settings,
    pausePanel: settings.pausePanel,
    home: createHome(game, {
      rules: saveRules,
      view: mountGarage(element('garage'), {}),
      fetchApps: once(() => game.mapPackage.idle().then(() => ['passengers', 'garage'].map(game.mainParts.load))),
      askSize: uiSize.ask,
      asking: uiSize.isOpen,
      medal: (tier, sub) => medal(tier, { sub }),
      scrollToTop: () => element('garage').scrollTo(0, 0),
      setTitle(title) {
        document.title = title
      },
      place: pressedPlace,
    }),
    firstRules: createFirstRules(game, mountTutorial, element('tut')),
    steerWarning: mountDrivingModeWarning(element('steer-warning'), answer => game.cockpit.steerWarningAct(answer)),
    family: createFamily(game),
    adBuffs: createAdBuffs(game, {
      ads: mockAds(location.search, channel) ?? channel.ads,
      mountSheet: act => mountAdBuffSheet(element('adbuff-sheet'), { onAction: act }),
      showBadge(model, act) {
        // While a delivery is open the badge belongs to the delivery's display. The cockpit's
        // status bar is refitted only in the other case, when the badge has just changed what
        // stands in it.
        const isRider = game.delivery?.open
        renderAdBuffHud(element(isRider ? 'delivery-hud-adbuff' : 'hud-adbuff'), model, act)
        if (!isRider) game.cockpit.fitStatusBar()
      },
    }),
    energy: createEnergyPanels(game, view, {
      mountSheet: options => mountEnergySheet(element('energy-sheet'), options),
      mountRescue: options => mountEnergyRescue(element('energy-rescue'), options),
    }),
    orderSettings: createOrderSettings(game, mountOrderSettings, element('osheet'), element('btn-orders')),
  } satisfies Partial<Game>
}

/** From the home screen into a shift's drive, and out of it to its receipt. */
const shiftControllers = (game: Game) =>
  ({
    screens: createScreens(game, element, () => document.querySelectorAll('.screen, #drive')),
    veil: createVeil(deviceClock, showVeil, withoutFades, navigator.webdriver),
    preparation: createPreparation(game, browserPage),
    shifts: createShifts(game),
    driveEntry: createDriveEntry(game),
    pausing: createPausing(game),
    leaving: createLeaving(game),
    summary: createSummary(
      game,
      onAction => mountSummary(element('summary'), { onAction, pointY: pagePointY }),
      () => element('summary').scrollTo(0, 0),
    ),
  }) satisfies Partial<Game>

/**
 * Builds from the ground up: channel, stores and packages, then the picture, then the controllers.
 * All of them receive the same, still nearly empty game object and keep it. Only when the members
 * have been merged into it are the controls bound, the save loaded and the first frame asked for.
 * A step moved forward may meet members that are still undefined.
 */
function start(): void {
  // A failure during the early start has already been noted by boot; building on would only add
  // errors to it.
  if (boot.failed()) return
  // The cast hides that just these five fields exist. Every other member of Game is undefined
  // until Object.assign below, and the compiler will not warn about reading one too early.
  const game = { data: newGame(), sim: null, demo: null, mode: 'garage', paused: false } as unknown as Game
  // Comes first because the stores, the adverts, the parts and the portrait rule all take
  // something from the channel.
  const channel = createChannel()
  const stores = deviceStores(deviceClock, channel.saveStore)
  // Has to exist before the question about a stored save below, which may start its fetch at once.
  const mapPackage = createMapPackage(game, mapParts, deviceClock)
  // A newcomer drives on the map, and the line is free while the game is being built.
  if (!stores.some(store => store.peek?.(`${NAMESPACE}/${SAVE_KEY}`))) mapPackage.fetch()
  const view = mountDrivingUI(drivingHosts(), { kingNeed: KING_NEED })
  // The sound is created later, so it is looked up at each wipe and not handed over here.
  const glass = createWindscreen({ wipe: () => game.sound.play('wipe') })
  const packages = createPackages(PACKAGES, deviceClock)
  // The tones play meanwhile.
  const afterTheMap: Packages = {
    ...packages,
    // Used for the sound alone: its recordings wait until the map package is idle, so that the two
    // do not share the line. The renderer gets the plain `packages` and does not wait.
    load: name => mapPackage.idle().then(() => packages.load(name)),
  }
  const renderer = createRenderer(game, packages)
  // Nothing has been bound and no frame has been asked for yet, so leaving here keeps the failure
  // message on the page with no half-built game running behind it.
  if (!renderer) return

  glass.init(element<HTMLCanvasElement>('glass'))
  // This and showGlass are made once and then called from showReadings with the time step.
  const showHud = createDriveHud(game, view, glass)
  const showGlass = createGlassLayer(game, glass, element<HTMLCanvasElement>('glass'))
  // What the save controllers need from outside the game: storage, time, the page and the dialogs.
  // Handing it in keeps them from reaching for the browser themselves.
  const surroundings = {
    stores,
    cloudSave: channel.cloudSave,
    clock: deviceClock,
    page: browserPage,
    confirm,
    pick: createPick(game),
    mountSaveHelp: (answer: (action: string) => unknown) => mountSaveHelp(element('save-help'), answer),
    portraitOnly: isPortraitOnly(channel),
  }
  // The whole argument list is evaluated before anything is copied, so while these factories run
  // the game still has only its first five fields. Assigning into the same object, instead of
  // making a new one, is what lets every controller that kept `game` see the others afterwards. In
  // both spreads the later entry wins: channel.parts replaces a main part of the same name.
  Object.assign(game, saveControllers(game, surroundings), {
    clock: deviceClock,
    channel,
    packages,
    mainParts: createMainParts(game, deviceClock, { ...MAIN_PARTS, ...channel.parts }),
    mapPackage,
    renderer,
    boot,
    ...screenControllers(game, view, glass, channel),
    sound: createSound(browserAudio, afterTheMap, deviceClock),
    ...shiftControllers(game),
    quality: createQuality(game, navigator.webdriver),
    titleGuide: createTitleGuide(game),
    loop: createLoop(game, {
      hidden: browserPage.hidden,
      // The number of the request is dropped, so the loop has no means of cancelling a frame it
      // has asked for.
      askFrame: frame => void requestAnimationFrame(frame),
      showFailure: boot.showFailure,
      setUpPicture: () => setUpPicture(game, glass),
      // Glass, driving display and advert badge all receive the same dt, so their times cannot
      // drift apart.
      showReadings(dt) {
        showGlass(dt)
        showHud(dt)
        game.adBuffs.tick(dt)
      },
    }),
  } satisfies Partial<Game>)

  // Runs on the complete record, but before the controls are bound and the save is loaded, so what
  // a channel adds or replaces is already there for both.
  channel.extend?.(game)
  watchPage(game, listenerScope())
  // The phone in the car acts on the press, and explains itself.
  explainRefusedButtons(why => game.cockpit.toast(why, 'info'), '#phone')
  bindScreens(game)
  // `sheetOpen` is handed over as it is, so game.home must exist by now, and a later replacement
  // of it would not be noticed. The rotation is read afresh at each question.
  guardGestures(element('app'), {
    rotation: () => game.cockpit.pageTurn().rotation,
    sheetOpen: game.home.sheetOpen,
  })
  showOutside(game)
  game.cockpit.bindControls()
  game.cockpit.applyOrient()
  // Not awaited: the lines below go on while the save is still loading, so they and the first
  // frame cannot count on the player's data.
  void game.loading.load()
  game.adBuffs.probe()
  // The browser calls the function without its object, so `frame` must not rely on `this`.
  requestAnimationFrame(game.loop.frame)
  // Set last: whoever waits for it finds the controls bound and the first frame requested. It does
  // not say that the save has been loaded.
  globalThis.VQ.ready = true
}

// Lets the module be imported where there is no document without building the game.
if (typeof document !== 'undefined') start()
