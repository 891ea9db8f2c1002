import type { Sprite } from './sprites'

interface AtlasImageProps {
  sprite: Sprite
  /** Spoken name; without it the picture is decoration. */
  label?: string
  width?: number
  height?: number
  class?: string
  onError?(): void
}

/** One cell of an atlas, fitted into its box. */
export function AtlasImage({ sprite, label, onError, ...box }: AtlasImageProps) {
  const { src, width, height, cellWidth, cellHeight, viewBox } = sprite
  return (
    <svg
      {...box}
      role={label ? 'img' : undefined}
      aria-label={label || undefined}
      aria-hidden={!label}
      viewBox={`0 0 ${cellWidth} ${cellHeight}`}
      preserveAspectRatio="xMidYMid meet"
    >
      <svg width={cellWidth} height={cellHeight} viewBox={viewBox} overflow="hidden" aria-hidden="true">
        <image href={src} width={width} height={height} onError={onError} />
      </svg>
    </svg>
  )
}
