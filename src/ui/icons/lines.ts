// One-stroke icons in the text colour of their place, 20 pixels large unless the place says otherwise.
import { hsvg } from './shapes'

const line = (inner: string, width: number): string =>
  hsvg(inner, width).replace('<svg', '<svg width="20" height="20" aria-hidden="true"')

export const ROTATE = line(
  '<rect x="8.2" y="6.2" width="7.6" height="11.6" rx="1.8"/>' +
    '<path d="M4.6 14.5A8.6 8.6 0 0 1 11 3.6M8.8 1.8 11.2 3.6 9.6 6M19.4 9.5A8.6 8.6 0 0 1 13 20.4M15.2 22.2 12.8 20.4 14.4 18"/>',
  1.7,
)

export const SHARE = line('<path d="M12 15V4M7.5 8.5 12 4l4.5 4.5M5 14v4a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2v-4"/>', 2)
