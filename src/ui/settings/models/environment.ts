/** What a browser calls itself, and the engines that hide behind its name. */
const ENGINES: readonly [name: string, token: string][] = [
  ['ArkWeb', 'ArkWeb'],
  ['X5', 'TBS'],
  ['XWEB', 'XWEB'],
  ['Pimbo', 'Pimbo'],
]

/** The system and the browser, for whoever looks for a fault: "Android 14 · Chrome 126". */
export function environment(userAgent: string): string {
  const find = (pattern: RegExp) => pattern.exec(userAgent)
  const android = find(/Android (\d+(?:\.\d+)?)/)
  const harmony = find(/OpenHarmony (\d+(?:\.\d+)?)/)
  const apple = find(/(?:iPhone|iPad|iPod).* OS (\d+)_(\d+)/)
  const chrome = find(/Chrome\/(\d+)/)
  const isWebKit = apple || / Safari\//.test(userAgent)
  const system = [
    android && `Android ${android[1]}`,
    harmony && `HarmonyOS ${harmony[1]}`,
    apple && `iOS ${apple[1]}.${apple[2]}`,
  ].find(Boolean)
  const engines = ENGINES.map(([name, token]) => {
    const version = find(new RegExp(`${token}/(\\d+(?:\\.\\d+)*)`, 'i'))
    return version && `${name} ${version[1]}`
  })
  return [system, chrome ? `Chrome ${chrome[1]}` : isWebKit && 'WebKit', ...engines].filter(Boolean).join(' · ')
}
