// Searches the bends of every street of the map and writes them down, so that the game need not: `npm run fit-streets`.
import { writeFileSync } from 'node:fs'
import { buildNetwork } from '../src/map/network/build'
import { CONTENT } from '../src/map/tables/content'

const { fitLog } = buildNetwork({ ...CONTENT, FIT: {} })
const fits = new Map(fitLog.map(({ key, fit }) => [key, fit]))
const rows = [...fits].map(([key, [form, ...numbers]]) => {
  const name = /^\d/.test(key) ? `'${key}'` : key
  return `  ${name}: [${[`'${form}'`, ...numbers].join(', ')}],\n`
})

writeFileSync(
  'src/map/tables/fit.ts',
  `// Written by \`npm run fit-streets\`; run it again after moving a junction.
import type { StreetFit } from '../geometry/street-fit'

export const FIT: Readonly<Record<string, StreetFit>> = {
${rows.join('')}}
`,
)
console.log(`${fits.size} streets fitted`)
