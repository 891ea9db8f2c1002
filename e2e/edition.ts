import { onTestFinished } from 'vitest'
import { servePage } from './built-page'

/** The address of another host's page, or of one with a profile, for the running test. */
export async function pageOf(edition: Record<string, string>): Promise<string> {
  const built = await servePage(['index.html'], edition)
  onTestFinished(built.close)
  return `${built.url}?debug`
}
