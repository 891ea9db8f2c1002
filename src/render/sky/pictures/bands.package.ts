/*
 * Inlines the band picture into the module, exported under `picture`.
 */
import picture from '../../../../assets/sky/bands.webp?inline'

export default { picture }
