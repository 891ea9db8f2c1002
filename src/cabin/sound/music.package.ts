/*
 * Bundles the music inline, each piece under its bare file name.
 */
import { byName } from './file-names'

export default byName(
  import.meta.glob<string>('../../../assets/music/*.mp3', { eager: true, query: '?inline', import: 'default' }),
)
