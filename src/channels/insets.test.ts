/*
 * Checks both ways of finding the insets: `hostInsets`, which judges what a host tells, and
 * `deviceInsets`, which goes by screen, page and user agent. Each row changes one sound starting
 * value, so that a failure points to the rule it breaks.
 */
import { expect, test } from 'vitest'
import { type Device, deviceInsets, hostInsets, type WindowInfo } from './insets'

const UPRIGHT = { width: 390, height: 844 }
/**
 * Edges and size must agree: 390 - 0 is the width, 810 - 44 = 766 the height.
 */
const SAFE = { top: 44, left: 0, right: 390, bottom: 810, width: 390, height: 766 }

// Insets are in the order top, right, bottom, left. With `screenTop` 44 the top is 44 - 44 = 0 and
// the bottom 44 + 844 - 810 = 78. A height of 841 is 3 px off the page's 844, one more than is
// tolerated.
test.each<[string, WindowInfo | undefined, number[] | null]>([
  ['a sound answer', { safeArea: SAFE, screenTop: 0 }, [44, 0, 34, 0]],
  ['a page below the status bar', { safeArea: SAFE, screenTop: 44 }, [0, 0, 78, 0]],
  ['nothing to keep clear of', { safeArea: { ...SAFE, top: 0, bottom: 844, height: 844 } }, [0, 0, 0, 0]],
  ['too much of it', { safeArea: { ...SAFE, top: 200, height: 610 } }, [120, 0, 34, 0]],
  ['the window before a turn', { safeArea: SAFE, windowHeight: 841 }, null],
  ['a size that contradicts the edges', { safeArea: { ...SAFE, width: 300 } }, null],
  ['a window that is cut at one side', { safeArea: SAFE, screenWidth: 400 }, null],
  ['an edge that is no number', { safeArea: { ...SAFE, top: Number.NaN } }, null],
  ['no answer', undefined, null],
])('a host that tells of %s', (_, info, insets) => {
  const found = hostInsets(info, UPRIGHT)
  expect(found && [found.top, found.right, found.bottom, found.left]).toEqual(insets)
})

const PHONE: Device = { screen: UPRIGHT, page: UPRIGHT, userAgent: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_4)' }
const TYPING = { ...UPRIGHT, height: 500 }

test.each<[string, Partial<Device>, number, number]>([
  ['a known phone', {}, 47, 0],
  ['an unknown one', { screen: { width: 400, height: 900 }, page: { width: 400, height: 900 } }, 62, 0],
  ['a phone on its side', { page: { width: 844, height: 390 } }, 0, 47],
  ['a page below the bars of its host', { page: { width: 390, height: 797 } }, 0, 0],
  ['a phone with a frame', { screen: { width: 375, height: 667 }, page: { width: 375, height: 667 } }, 0, 0],
  ['another make', { userAgent: 'Mozilla/5.0 (Linux; Android 14)' }, 0, 0],
])('the size tells the notch of %s', (_, device, top, left) => {
  expect(deviceInsets({ ...PHONE, ...device }, null)).toMatchObject({ top, left })
})

// 500 is below 844 - 120 = 724 while the width still fits, so the last answer stays; without one
// the result would be no insets.
test('a keyboard moves no notch', () => {
  const before = deviceInsets(PHONE, null)
  expect(deviceInsets({ ...PHONE, page: TYPING }, before)).toEqual(before)
})
