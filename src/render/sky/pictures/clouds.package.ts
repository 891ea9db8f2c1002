/*
 * Inlines the cloud picture, so loading this module brings its pixels.
 */
import picture from '../../../../assets/sky/clouds.webp?inline'

export default { picture }
