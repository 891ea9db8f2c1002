import './version.css'

const VERSION = '1.128'

export const SettingsVersion = () => <p class="game-version">{`版本 ${VERSION}`}</p>
