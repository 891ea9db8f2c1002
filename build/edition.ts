// Which page is built: for which host (CHANNEL=pimbo), and with which profile (PROFILE=file.json).
import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'
import type { BuildProfile } from '../src/core/build-profile.ts'

/**
 * The order matters to the test, which expects them joined like this in the error.
 */
const CHANNELS = ['oxa', 'nembla', 'pimbo', 'sorvik']
/** What the sources name, and the build replaces. */
const USUAL = 'oxa'

type Check = (value: unknown) => boolean
const isText: Check = value => typeof value === 'string'
/**
 * Zero passes; a number written as text, such as '300', does not.
 */
const isAmount: Check = value => typeof value === 'number' && value >= 0
const isFlag: Check = value => typeof value === 'boolean'

/**
 * Typed by the keys of the profile, so a new field there does not compile until it has a check
 * here.
 */
const FIELDS: Record<keyof BuildProfile, Check> = {
  storageNamespace: value => isText(value) && value !== '',
  edition: isText,
  // Null becomes an empty object and fails for want of a date; only `dirty` may be left out.
  build(value) {
    const { date, commit, dirty = false } = (value ?? {}) as Record<string, unknown>
    return isText(date) && isText(commit) && isFlag(dirty)
  },
  initialCash: isAmount,
  freightUnlocked: isFlag,
  vehiclePrice: isAmount,
  modeUnlockPrice: isAmount,
  share: isFlag,
  rank: isFlag,
  cloudSave: isFlag,
}

/**
 * Checks the fields that are there and asks for none, so an empty object passes. The first wrong
 * one throws.
 */
export function checkProfile(profile: unknown): BuildProfile {
  if (typeof profile !== 'object' || !profile || Array.isArray(profile)) throw new Error('A profile is a JSON object.')
  for (const [field, value] of Object.entries(profile)) {
    // Own keys only: a field called "toString" would else be found on the prototype.
    if (!Object.hasOwn(FIELDS, field)) throw new Error(`A profile has no field "${field}".`)
    if (!FIELDS[field as keyof BuildProfile](value)) throw new Error(`The profile's "${field}" has a wrong value.`)
  }
  return profile
}

export function edition({ CHANNEL, PROFILE }: Record<string, string | undefined> = process.env): Plugin {
  // An empty CHANNEL counts as none.
  const channel = CHANNEL || USUAL
  if (!CHANNELS.includes(channel)) throw new Error(`There is no channel "${channel}", only ${CHANNELS.join(', ')}.`)
  // Read when the plugin is made, so a bad profile fails before anything is bundled.
  const profile = PROFILE && JSON.stringify(checkProfile(JSON.parse(readFileSync(PROFILE, 'utf8'))))
  return {
    name: 'edition',
    enforce: 'pre',
    config: () => ({ define: { __BUILD_PROFILE__: profile || '{}' } }),
    resolveId(id, importer) {
      // Only imports written in that one module are redirected. With CHANNEL=pimbo, './oxa' there
      // resolves as './pimbo'.
      if (channel === USUAL || !importer?.endsWith('/channels/current.ts')) return null
      return this.resolve(id.replace(USUAL, channel), importer)
    },
    transformIndexHtml(html) {
      // The guard names the edition on its card, before any module runs.
      const told = profile ? `; window.VQ = { buildProfile: ${profile.replace(/</g, '\\u003c')} }` : ''
      // Each replacement takes the first match only. The second is a function because a `$` in the
      // profile would otherwise be read as a pattern.
      return html.replace(`"${USUAL}"`, `"${channel}"`).replace(`'${USUAL}'`, () => `'${channel}'${told}`)
    },
  }
}
