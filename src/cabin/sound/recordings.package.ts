// All recordings by name, each an MP3 in a data address; tools/sounds makes them.
import { byName } from './file-names'

export default byName(
  import.meta.glob<string>('../../../assets/sounds/*.mp3', { eager: true, query: '?inline', import: 'default' }),
)
