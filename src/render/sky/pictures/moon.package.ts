/*
 * Inlines the moon picture; `wishFor` reads it from the key `picture`.
 */
import picture from '../../../../assets/sky/moon.webp?inline'

export default { picture }
