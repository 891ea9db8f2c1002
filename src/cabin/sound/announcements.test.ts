/*
 * Checks spoken announcements against a fake audio context whose time the tests move on by hand.
 * Each test enters a career through `inCareer`, makes its requests, and compares what `hear`
 * returns some seconds later. The fixture's clips last 2 s, and the expected lists follow from
 * that together with the pauses and waiting times of the announcements, so a change to either
 * shifts what is heard at a given moment.
 */
import { expect, test } from 'vitest'
import { fakeSound, recording } from './fake-audio.fixture'

const PROMPTS = ['nav_left', 'nav_dest', 'nav_reroute', 'nav_speed', 'nav_ramp', 'nav_into_highway']
const STOPS = ['bus_dingdong', 'bus_stop_park', 'bus_stop_rail', 'bus_voice_alight']
const sfx = Object.fromEntries([...PROMPTS, ...STOPS].map(name => [name, recording(name, 2)]))

async function inCareer(app: string) {
  const game = fakeSound({ sfx })
  game.sound.unlock()
  game.sound.setMusicContext({ app, runId: 'one' })
  await game.settled()
  const hear = async (seconds: number) => {
    await game.pass(seconds)
    return game.context.heard()
  }
  return { ...game, hear, bed: () => game.desk.graph!.bed.gain.value }
}

test('a turn interrupts a reminder, and the road grows quiet under both', async () => {
  const { sound, hear, bed } = await inCareer('taxi')
  sound.navAnnouncement('nav_speed', 1)
  expect(await hear(0.5)).toEqual(['nav_speed'])
  expect(bed()).toBe(0.45)
  sound.navAnnouncement('nav_left', 3)
  expect(await hear(0.5)).toEqual(['nav_left'])
  expect(await hear(2)).toEqual([])
  expect(bed()).toBe(1)
})

// `nav_reroute` replaces `nav_dest`, its equal in priority, and `nav_speed` is dropped as less
// urgent than what waits. The ramp sentence ends after 0.03 + 2 + 0.1 + 2 = 4.13 s, past the 4 s
// that `nav_reroute` waits.
test('what is less urgent waits its turn, the newest of its kind only, and not for long', async () => {
  const { sound, hear } = await inCareer('freight')
  sound.navAnnouncement('nav_ramp_on', 3)
  sound.navAnnouncement('nav_dest', 2)
  sound.navAnnouncement('nav_reroute', 2)
  sound.navAnnouncement('nav_speed', 1)
  expect(await hear(1)).toEqual(['nav_ramp'])
  expect(await hear(2)).toEqual(['nav_into_highway'])
  // Two clips took longer than it waits.
  expect(await hear(1.5)).toEqual([])

  sound.navAnnouncement('nav_left', 3)
  sound.navAnnouncement('nav_dest', 2)
  expect(await hear(2.5)).toEqual(['nav_dest'])
})

test('prompts without a recording or in another career are left out', async () => {
  const taxi = await inCareer('taxi')
  taxi.sound.navAnnouncement('nav_exit_far', 3)
  const bus = await inCareer('bus')
  bus.sound.navAnnouncement('nav_left', 3)
  expect([await taxi.hear(0.5), await bus.hear(0.5)]).toEqual([[], []])
})

test('a stop is announced once in a run', async () => {
  const { sound, hear } = await inCareer('bus')
  const stop = { runId: 'one', index: 1, clips: ['bus_dingdong', 'bus_stop_park', 'bus_voice_alight'] }
  sound.busAnnouncement(stop)
  // The chime starts at 0.04 s, so the stop's name begins at 0.04 + 2 + 0.12 = 2.16 s and is still
  // heard at 3 s.
  expect(await hear(3)).toEqual(['bus_stop_park'])
  expect(await hear(4)).toEqual([])
  sound.busAnnouncement(stop)
  expect(await hear(0.5)).toEqual([])
  sound.setMusicContext({ app: 'bus', runId: 'two' })
  sound.busAnnouncement({ ...stop, runId: 'two' })
  expect(await hear(0.5)).toEqual(['bus_dingdong'])
})

// Each row breaks one condition. The refusal comes before the index is remembered, so the intact
// announcement of stop 0 is still heard afterwards.
test.each([
  ['too short', { clips: ['bus_dingdong'] }],
  ['too long', { clips: Array(9).fill('bus_dingdong') }],
  ['without a chime', { clips: ['bus_stop_park', 'bus_stop_rail'] }],
  ['with an odd name', { clips: ['bus_dingdong', 'bus_stop_Park'] }],
  ['of another run', { runId: 'two' }],
  ['of no stop', { index: -1 }],
])('an announcement %s is ignored, and may come again', async (_, odd) => {
  const { sound, hear } = await inCareer('bus')
  const stop = { runId: 'one', index: 0, clips: ['bus_dingdong', 'bus_stop_park'] }
  sound.busAnnouncement({ ...stop, ...odd })
  expect(await hear(0.5)).toEqual([])
  sound.busAnnouncement(stop)
  expect(await hear(0.5)).toEqual(['bus_dingdong'])
})
