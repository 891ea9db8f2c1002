/*
 * Inlines the skyline picture, handed over as the default export's `picture`.
 */
import picture from '../../../../assets/sky/skyline.webp?inline'

export default { picture }
