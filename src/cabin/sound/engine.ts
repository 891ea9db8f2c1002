// All sound of the game. It begins with the player's first touch, outlives phone calls and locked screens, and never
// stops the game: whatever fails in it is silent.
import type { Clock } from '../../shell/clock'
import type { Packages } from '../../shell/packages/packages'
import type { MusicContext, Sound } from '../sound'
import { normalizeVolumes } from '../volumes'
import { createAnnouncements } from './announcements'
import { createEffects, type Effects } from './effects'
import { buildGraph, type Desk } from './graph'
import { createKing } from './king'
import { createMusic } from './music'
import type { AudioPlatform } from './platform'
import { createRecordings } from './recordings'
import { createRecovery, stateOf } from './recovery'
import { createRider, type Rider } from './rider'
import { createVehicles, ENGINE, type Vehicles } from './vehicles'
import { createWeather, makeRoll, type Weather } from './weather'

/** What sounds in one context, and is gone with it. */
interface Voices {
  effects: Effects
  vehicles: Vehicles
  rider: Rider
  weather: Weather
}

// biome-ignore lint/suspicious/noExplicitAny: operations of any kind
type Operations = Record<string, (...values: any[]) => unknown>

/** Lets every operation fail without harm. Only its first failure is told: some are called in each frame. */
function carefully<Table extends Operations>(operations: Table): Table {
  // A failed operation answers undefined. Only what it throws at once is caught, not a promise
  // that it returns and that fails later.
  const careful = Object.entries(operations).map(([name, operation]) => {
    let told = false
    // Named one by one: a list of them would be made in every frame.
    const call = (a?: unknown, b?: unknown, c?: unknown, d?: unknown) => {
      try {
        return operation(a, b, c, d)
      } catch (error) {
        if (!told) console.warn(`[sound] ${name}`, error)
        told = true
      }
    }
    return [name, call]
  })
  return Object.fromEntries(careful)
}

/** Browsers answer such a request late, never, or not at all; nobody waits for it. */
function ask(context: AudioContext, request: 'suspend' | 'resume' | 'close'): void {
  // Calling inside then turns even an immediate throw into a rejection, which is swallowed. The
  // request therefore goes out a microtask later, and the state is unchanged when this returns.
  Promise.resolve()
    .then(() => context[request]())
    .catch(() => {})
}

export function createSound(platform: AudioPlatform, packages: Packages, clock: Clock): Sound {
  // This very object is returned as the sound at the end, so a hornKind set from outside is seen
  // by everything that holds the desk.
  const desk: Desk = { graph: null, on: true, musicOn: true, hornKind: 'std', volumes: normalizeVolumes() }
  // The king and the announcements hold this object, so it is changed in place and never replaced.
  const current: MusicContext = { app: 'taxi', runId: null }
  let voices: Voices | null = null
  /** kept for the life of the page */
  let roll: AudioBuffer | undefined
  // While it is true, unlock and resume do nothing.
  let held = false
  const rebuilds = { count: 0, reason: '' }

  const recovery = createRecovery(desk, platform.hidden, clock)
  const { heard } = carefully({
    heard(key?: string) {
      // King and announcements are made further down because they need the recordings, so this
      // must not be called before both exist.
      if (key === ENGINE) voices?.vehicles.useLoop(ENGINE)
      king.arrived()
      announcements.retry()
    },
  })
  const recordings = createRecordings(desk, packages, heard)
  const announcements = createAnnouncements(desk, recordings, current, clock)
  const king = createKing(desk, recordings, current)
  const music = createMusic(desk, packages, clock, platform.openDecoder)

  function open(): void {
    const context = platform.openContext()
    // The desk stays without a graph, so the next unlock tries again.
    if (!context) return
    try {
      context.onstatechange = () => stateChanged(context)
      const graph = buildGraph(context, desk)
      desk.graph = graph
      const vehicles = createVehicles(graph, recordings)
      const thunder = (): AudioBuffer => {
        // An AudioBuffer isn't bound to its context, so one roll serves all later contexts, too.
        roll ??= makeRoll(context)
        return roll
      }
      voices = {
        effects: createEffects(desk, graph, recordings),
        vehicles,
        rider: createRider(desk, graph, vehicles),
        weather: createWeather(desk, graph, recordings, thunder),
      }
      vehicles.useLoop(ENGINE)
    } catch (error) {
      // Graph and voices come and go together: a half-built context is dropped and closed. The
      // error goes on to the wrapper of the operation, which tells it once.
      desk.graph = voices = null
      ask(context, 'close')
      throw error
    }
  }

  function stateChanged(context: AudioContext): void {
    if (stateOf(context) === 'interrupted') recovery.noteInterruption(context)
    recovery.sample(context)
    // Only the present context may wake a waiting announcement, not one that has been replaced.
    if (desk.graph?.context === context && stateOf(context) === 'running') announcements.retry()
  }

  function whyRebuilt(context: AudioContext): string {
    // The order decides: closed comes before a wanted rebuild, and a context that says 'running'
    // but is replaced all the same must have a clock that stands still.
    const state = stateOf(context)
    if (state === 'closed') return state
    if (recovery.isWanted(context)) return 'toggle'
    return state === 'running' ? 'stalled' : state
  }

  /** Builds everything anew in another context. What was playing goes on there. */
  function rebuild(reason?: string): void {
    const { graph } = desk
    if (!graph) return
    rebuilds.count++
    // Asked before recovery hears of the rebuild, while its notes are still about the old context.
    rebuilds.reason = reason ?? whyRebuilt(graph.context)
    recovery.rebuilt()
    // This needs the old graph: the king reads its clock to keep his position, and without a graph
    // he would keep none.
    const goOn = [king.interrupt(), announcements.interrupt()]
    music.interrupt()
    graph.release()
    // Taken off before the close, so that the end of the old context isn't handled as a change of
    // state.
    graph.context.onstatechange = null
    ask(graph.context, 'close')
    // With no graph, unlock opens a context instead of coming back here. The sound must not be
    // held at this point, or unlock would return and leave none; all callers check that.
    desk.graph = voices = null
    unlock()
    for (const start of goOn) start()
  }

  // Brings the sound to life from whatever state it is in: it opens a first context, replaces a
  // broken one or wakes a sleeping one. It may be called again at any time.
  function unlock(): void {
    if (held) return
    const context = desk.graph?.context
    if (!context) {
      open()
      recordings.decodeAgain()
    } else if (recovery.needsRebuild(context)) {
      rebuild()
      // The rebuild has already gone through unlock with the new context.
      return
    } else if (stateOf(context) === 'suspended' && platform.inGesture()) recovery.noteGesture(context)
    resume()
    recordings.prepare()
    music.play()
  }

  function resume(): void {
    if (held || platform.hidden()) return
    recovery.setSuspended(false)
    if (!desk.graph) return
    const { context } = desk.graph
    // A closed context can't be resumed, by the rules of Web Audio; only a new one helps.
    if (stateOf(context) === 'closed') {
      rebuild()
      return
    }
    if (stateOf(context) !== 'running') {
      ask(context, 'resume')
      recovery.noteResume(context)
    }
    recovery.isStalled(context)
  }

  function suspend(): void {
    recovery.setSuspended(true)
    announcements.cancel()
    // A horn whose recording comes during the pause must not blow then. One that is playing isn't
    // stopped: the clock of a suspended context stands still, so it goes on later.
    king.stopWaiting()
    if (desk.graph) ask(desk.graph.context, 'suspend')
  }

  const operations = {
    unlock,
    resume,
    suspend,
    // Only mends what has been opened before; the first context is left to unlock. When the
    // context runs well, a touch changes nothing.
    touched() {
      if (!desk.graph || (!desk.on && !desk.musicOn) || platform.hidden()) return
      const { context } = desk.graph
      if (stateOf(context) !== 'running' || recovery.isWanted(context) || recovery.isStalled(context)) unlock()
    },
    hold(on) {
      if (on === held) return
      // Set before resume, which refuses while the sound is held. A repeated value has returned
      // above, so two holds need only one release.
      held = on
      if (on) suspend()
      else resume()
    },

    setOn(on) {
      const isNew = on && !desk.on
      // Set before a rebuild, because the new graph takes its switches from the desk.
      desk.on = on
      if (!on) {
        recovery.forget()
        announcements.cancel()
        king.stopWaiting()
      }
      if (isNew && desk.graph) {
        // A context that is made outside a gesture would not start.
        if (platform.inGesture() && !held) rebuild('toggle')
        else recovery.wantRebuild(desk.graph.context)
      }
      desk.graph?.applySwitches(desk)
      if (isNew && desk.graph) recovery.sample(desk.graph.context)
    },
    setMusicOn(on) {
      const isNew = on && !desk.musicOn
      desk.musicOn = on
      desk.graph?.applySwitches(desk)
      if (!isNew || !desk.graph) return
      recovery.sample(desk.graph.context)
      music.switchedOn()
    },
    setVolumes(volumes) {
      // Kept on the desk even without a graph: a volume set before the first touch is used when
      // the channels are built.
      desk.volumes = normalizeVolumes(volumes)
      desk.graph?.applyVolumes(desk.volumes)
    },

    // Without voices a sound is dropped, not kept for later.
    play: (name, n) => voices?.effects.play(name, n),
    engine(speed, throttle, active, cabin) {
      if (!desk.graph) return
      recovery.follow(desk.graph.context)
      voices?.vehicles.engine(speed, throttle, active, cabin)
    },
    deliveryRide: (speed, active) => voices?.rider.ride(speed, active),
    deliveryAmbience: (around, dispose) => voices?.rider.surround(around, dispose),
    siren: level => voices?.weather.siren(level),
    rain: level => voices?.weather.rain(level),
    thunder: (near, delay) => voices?.weather.thunder(near, delay),

    busAnnouncement: announcements.announceStop,
    navAnnouncement: announcements.prompt,
    cancelAnnouncement: announcements.cancel,

    setMusicContext({ app, runId }) {
      const isOther = app !== current.app
      // The token changes with career or run: from taxi without a run to bus 'one' it goes from 0
      // to 1, the same call again answers 1, and bus 'two' answers 2. Only another career tunes
      // the recordings anew.
      if (isOther || runId !== current.runId) {
        announcements.cancel()
        announcements.restart()
        king.restart()
        Object.assign(current, { app, runId })
        if (isOther) recordings.tune(app)
      }
      return king.token
    },
    kingMusic: king.play,
    busKingSound: king.begin,
    playMusic: king.playTrack,
    pauseMusic: king.pause,
    resumeMusic: king.resume,
    stopMusic: king.stop,
    bgmScene: music.setScene,

    diagnostics() {
      const context = desk.graph?.context
      const outputs = context?.destination.maxChannelCount
      return {
        context: context ? stateOf(context) : 'none',
        rate: context?.sampleRate ?? 0,
        time: context?.currentTime ?? 0,
        clock: recovery.clockState(context),
        on: desk.on,
        musicOn: desk.musicOn,
        recordings: recordings.status(),
        engine: voices ? (voices.vehicles.recorded ? 'recording' : 'synth') : 'none',
        rebuilds: rebuilds.count,
        rebuildReason: rebuilds.reason,
        page: platform.hidden() ? 'hidden' : 'visible',
        suspended: recovery.suspended,
        held,
        outputs: typeof outputs === 'number' ? outputs : null,
        session: platform.session(),
        music: music.status(),
      }
    },
  } satisfies Omit<Sound, keyof Desk>

  // Only calls from outside are wrapped. Inside, the functions call each other directly, so an
  // error ends the whole operation and is told under its name.
  return Object.assign(desk, carefully(operations))
}
