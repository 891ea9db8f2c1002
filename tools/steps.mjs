import { spawn } from 'node:child_process'

/** Format, lint and types: what `npm run check` runs and `npm test` begins with. */
export const checks = {
  'format and lint': 'biome check --error-on-warnings',
  types: 'tsc',
  'types of the rules, without a page': 'tsc -p tsconfig.rules.json',
}

/** Runs shell commands side by side and prints each one's output whole when it ends. Returns the names of the failed. */
export async function runSteps(steps) {
  const env = process.stdout.isTTY ? { ...process.env, FORCE_COLOR: '1' } : process.env
  const failed = []
  const run = ([name, command]) =>
    new Promise(done => {
      const start = Date.now()
      const child = spawn(command, { shell: true, env, stdio: ['ignore', 'pipe', 'pipe'] })
      let output = ''
      for (const stream of [child.stdout, child.stderr]) stream.setEncoding('utf8').on('data', text => (output += text))
      child.on('close', code => {
        if (code !== 0) failed.push(name)
        const seconds = ((Date.now() - start) / 1000).toFixed(1)
        console.log(`${code === 0 ? '✓' : '✗'} ${name} (${seconds} s)${code === 0 ? '' : `\n${output}`}`)
        done()
      })
    })
  await Promise.all(Object.entries(steps).map(run))
  return failed
}
