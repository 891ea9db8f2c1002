// Runs a tool written in TypeScript: node tools/run.mjs tools/shot.ts ARGUMENT …
import { runnerImport } from 'vite'

const [tool, ...args] = process.argv.slice(2)
process.argv.splice(1, process.argv.length, tool, ...args)
await runnerImport(`/${tool}`)
