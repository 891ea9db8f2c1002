// npm test: every check there is. What fits side by side runs so; the page tests have the machine for themselves.
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { checks, runSteps } from './steps.mjs'

const reports = mkdtempSync(join(tmpdir(), 'tests-'))
const vitest = (report, options = '') =>
  `vitest run ${options} --reporter=default --reporter=json --outputFile.json="${join(reports, report)}"`

const failed = [
  ...(await runSteps({ ...checks, 'tests in Node': vitest('node') })),
  ...(await runSteps({ 'build and tests of the page': vitest('page', '--config e2e/vitest.config.ts') })),
]

const total = { passed: 0, failed: 0, skipped: 0 }
for (const report of ['node', 'page']) {
  try {
    const result = JSON.parse(readFileSync(join(reports, report), 'utf8'))
    total.passed += result.numPassedTests
    total.failed += result.numFailedTests
    total.skipped += result.numPendingTests + result.numTodoTests
  } catch {
    // A run that ended before its first test wrote no report; it stands among the failed steps.
  }
}
rmSync(reports, { recursive: true })

if (failed.length > 0) {
  console.log(`Failed: ${failed.join(', ')}`)
  process.exitCode = 1
}
// A step can fail without a failing test, by a lint error for one: the sum must not look clean then.
const failures = Math.max(total.failed, failed.length)
console.log(`${total.passed} passed, ${failures} failed${total.skipped ? `, ${total.skipped} skipped` : ''}`)
