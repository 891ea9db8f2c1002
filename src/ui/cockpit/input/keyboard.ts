// Driving by keyboard: what is held steers and moves the car, everything else is a single command.
import type { Game, Sheet } from '../../../shell/game'
import type { ListenerScope } from '../../kit/listeners'
import { driven } from '../drive-commands'
import { PRESS_KEYS } from './pointer'

type Action = 'gas' | 'brake' | 'left' | 'right'

const KEYMAP: Readonly<Record<string, Action>> = {
  ArrowUp: 'gas',
  KeyW: 'gas',
  ArrowDown: 'brake',
  KeyS: 'brake',
  Space: 'brake',
  ArrowLeft: 'left',
  KeyA: 'left',
  ArrowRight: 'right',
  KeyD: 'right',
}

/** Where the focus is on one of these, the keys that press belong to it. */
const PRESSED = '#energy-sheet, #energy-rescue, #ph-card, #ph-foot'

export interface Keyboard {
  isHeld(action: Action): boolean
  /** Nothing is held any more; a key that is still down has to be pressed anew. */
  clear(): void
  bind(page: ListenerScope): void
}

export function createKeyboard(game: Game): Keyboard {
  const held = new Set<Action>()

  /** Closes what lies on top; on the road it pauses, and goes on. */
  function back(): void {
    const close = (sheets: (Sheet | undefined)[]): boolean => {
      const open = sheets.find(sheet => sheet?.isOpen())
      open?.close()
      return !!open
    }
    const { cockpit, pausing, busHelp, mapSheet, roadbook, orderSettings, shop } = game
    if (close([busHelp, mapSheet, roadbook])) return
    if (cockpit.steerWarningOpen()) cockpit.steerWarningAct('cancel')
    else if (close([orderSettings, shop]) || game.mode !== 'drive' || document.hidden) return
    else if (cockpit.editMode()) cockpit.leaveEdit()
    else if (game.paused) pausing.resume()
    else pausing.pause()
  }

  /** Single commands; the first press only, but for those that answer the key's repeats. */
  const commands: Record<string, () => void> = {
    KeyQ: () => game.sim?.stalkKey(-1),
    KeyE: () => game.sim?.stalkKey(1),
    KeyX: () => game.cockpit.wiperWash(),
    KeyC: () => game.cockpit.nextWiperMode(),
    KeyR: () => game.cockpit.shiftGear(),
    KeyK: () => game.cockpit.hiDown('k'),
  }

  const phone = (work: () => void) => (): void => {
    work()
    game.cockpit.updatePhone()
  }
  const accept = phone(() => game.sim?.primary())
  const answer = (choice: number) => phone(() => game.sim?.chatAnswer(choice))
  const repeating: Record<string, () => void> = {
    Enter: accept,
    NumpadEnter: accept,
    Backspace: phone(() => game.sim?.offer && game.sim?.reject()),
  }
  for (const choice of [0, 1, 2]) {
    repeating[`Digit${choice + 1}`] = repeating[`Numpad${choice + 1}`] = answer(choice)
  }

  function keydown(event: KeyboardEvent): void {
    const { code, repeat, target } = event
    if (game.loop.halted()) return
    if (code === 'Escape') {
      if (!repeat) back()
      return
    }
    if (PRESS_KEYS.includes(code) && target instanceof Element && target.closest(PRESSED)) return
    if (!game.cockpit.drivingInput()) return

    game.sound.unlock()
    const action = KEYMAP[code]
    if (action) {
      event.preventDefault()
      if (!repeat || held.has(action)) held.add(action)
    } else if (code === 'KeyH') {
      if (!repeat || !driven(game)?.requestBusHorn) game.cockpit.manualHorn('keyboard-h')
    } else {
      repeating[code]?.()
      if (!repeat) commands[code]?.()
    }
  }

  return {
    isHeld: action => held.has(action),
    clear: () => held.clear(),
    bind({ listen }) {
      listen(window, 'keydown', keydown)
      listen(window, 'keyup', ({ code }) => {
        const action = KEYMAP[code]
        if (action) held.delete(action)
        if (code === 'KeyK') game.cockpit.hiUp('k')
      })
    },
  }
}
