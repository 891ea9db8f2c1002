// Sets up what a fresh clone lacks, with nothing but Node: the packages; with --browser a Chromium for page tests, and with
// --webkit the engine of iPhones.
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { findChromium } from './chromium.mjs'
import { hasWebKit } from './webkit.mjs'

const root = fileURLToPath(new URL('..', import.meta.url))
const readJson = path => JSON.parse(readFileSync(root + path, 'utf8'))

function stop(sentence) {
  console.error(sentence)
  process.exit(1)
}

function checkNode() {
  const wanted = readJson('package.json').engines.node.replace('>=', '')
  const [major, minor] = wanted.split('.').map(Number)
  const [ownMajor, ownMinor] = process.versions.node.split('.').map(Number)
  if (ownMajor < major || (ownMajor === major && ownMinor < minor)) {
    stop(`The game needs Node ${wanted} or newer; this is ${process.versions.node}. Get it from https://nodejs.org.`)
  }
}

/** Packages for other systems are optional and rightly missing, so versions are compared, not lists. */
function packagesAreCurrent() {
  if (!existsSync(`${root}node_modules/.package-lock.json`)) return false
  const installed = readJson('node_modules/.package-lock.json').packages
  return Object.entries(readJson('package-lock.json').packages).every(([path, wanted]) => {
    const own = installed[path]
    return path === '' || (own ? own.version === wanted.version : wanted.optional)
  })
}

function installPackages() {
  console.log('Installing packages …')
  const npm = process.env.npm_execpath ? [process.execPath, process.env.npm_execpath] : ['npm']
  // npm's own waits between tries add up to more than a minute.
  const args = ['ci', '--no-progress', '--fetch-retry-mintimeout=1000', '--fetch-retry-maxtimeout=5000']
  const run = spawnSync(npm[0], [...npm.slice(1), ...args], { cwd: root, encoding: 'utf8' })
  if (run.status === 0) return
  const output = `${run.stdout}${run.stderr}${run.error || ''}`
  if (/ENOTFOUND|ECONNREFUSED|ECONNRESET|ETIMEDOUT|EAI_AGAIN|ENETUNREACH|ERR_SOCKET_TIMEOUT/.test(output)) {
    stop('No npm registry answers, and the packages are not installed yet: connect to the network and try again.')
  }
  stop(`The packages could not be installed:\n${output}`)
}

function hasChineseFont() {
  return (spawnSync('fc-list', [':lang=zh', 'family'], { encoding: 'utf8' }).stdout || '').trim() !== ''
}

/** Debian's root may install; everyone else is told what is missing. */
const mayInstall = () => existsSync('/etc/debian_version') && process.getuid && process.getuid() === 0

function install(...packages) {
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
  const apt = (...args) => spawnSync('apt-get', ['-qq', ...args], { env, stdio: ['ignore', 'ignore', 'inherit'] })
  apt('update')
  apt('install', '-y', ...packages)
}

function installBrowser() {
  if (mayInstall() && !process.env.CHROMIUM && !(findChromium() && hasChineseFont())) {
    console.log('Installing Chromium and a Chinese font …')
    install('chromium', 'fonts-noto-cjk')
  }
  if (!findChromium()) {
    stop('The page tests need Chromium: install it, or set CHROMIUM to the path of a Chromium or Chrome.')
  }
}

/** One page test needs it, and is skipped elsewhere. */
function installWebKit() {
  if (mayInstall() && !hasWebKit()) {
    console.log('Installing WebKit …')
    install('--no-install-recommends', 'webkit2gtk-driver', 'xvfb')
  }
  if (!hasWebKit()) console.log('The page test in WebKit is skipped: it needs WebKitWebDriver and Xvfb.')
}

checkNode()
if (!packagesAreCurrent()) installPackages()
if (process.argv.includes('--browser')) installBrowser()
if (process.argv.includes('--webkit')) installWebKit()
