import { spawnSync } from 'node:child_process'

/** Whether WebKit's driver is installed, and the display server for its window. */
export const hasWebKit = () => ['WebKitWebDriver', 'Xvfb'].every(program => !spawnSync(program, ['--help']).error)
