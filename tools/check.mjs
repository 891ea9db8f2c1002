/*
 * Runs the project's checks; the exit code tells whether any failed.
 */
import { checks, runSteps } from './steps.mjs'

const failed = await runSteps(checks)
process.exitCode = failed.length > 0 ? 1 : 0
