declare module '*?package' {
  /** where the module can be fetched, see package-address.ts */
  const address: string
  export default address
}

declare module '*?recordings' {
  /** where they can be fetched, see recordings.ts */
  const address: string
  export default address
}
