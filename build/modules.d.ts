declare module '*?package' {
  /** where the module can be fetched, see package-address.ts */
  const address: string
  export default address
}
