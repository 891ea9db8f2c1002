/*
 * Checks that a failed build removes the listeners of its own scopes, while a finished nested
 * build and a later scope keep theirs.
 */
import { expect, test } from 'vitest'
import { listenerScope, withListenerScope } from './listeners'

test('a construction that fails leaves no listener behind', () => {
  const page = new EventTarget()
  const heard: string[] = []
  const scope = (name: string) => {
    const made = listenerScope()
    made.listen(page, 'blur', () => heard.push(name))
    // An absent target is skipped, so 'nowhere' is never heard.
    made.listen(undefined, 'blur', () => heard.push('nowhere'))
    return made
  }
  const build = () => {
    scope('first')
    withListenerScope(() => scope('inner, finished'))
    scope('second')
    throw new Error('half-way')
  }
  expect(() => withListenerScope(build)).toThrow('half-way')
  const later = scope('later')
  page.dispatchEvent(new Event('blur'))
  expect(heard).toEqual(['inner, finished', 'later'])

  later.dispose()
  // The first call emptied the lists, so repeating it removes nothing more.
  later.dispose()
  page.dispatchEvent(new Event('blur'))
  expect(heard).toEqual(['inner, finished', 'later', 'inner, finished'])
})
