/*
 * Runs busError over a refusal, an engine error, an error without words and undefined, checking
 * both the text and the log.
 */
import { expect, test, vi } from 'vitest'
import { BusRefusal } from '../bus/refusal'
import { BUS_FAILED, busError } from './error-text'

test.each([
  [new BusRefusal('bus-funds', '存款不足'), '存款不足'],
  [new TypeError("Cannot read properties of undefined (reading 'runs')"), BUS_FAILED],
  [new Error(''), BUS_FAILED],
  [undefined, BUS_FAILED],
])('%s reaches the player as %s', (error, text) => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  expect(busError(error)).toBe(text)
  // A refusal's own sentence must leave the console silent.
  expect(logged).toHaveBeenCalledTimes(text === BUS_FAILED ? 1 : 0)
  logged.mockRestore()
})
