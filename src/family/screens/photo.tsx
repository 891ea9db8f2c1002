import './photo.css'
import { useState } from 'preact/hooks'
import { AtlasImage } from '../../ui/kit/pictures/atlas-image'
import { atlasSprite } from '../../ui/kit/pictures/sprites'
import { homePicture, type PictureKey } from './pictures'

interface PictureProps {
  of: PictureKey
  alt: string
  class?: string
  style?: Record<string, string>
}

/** The pictures of one view: what fails to load is drawn no more, and the view can say so. */
export function usePictures() {
  const [lost, setLost] = useState<readonly PictureKey[]>([])
  const picture = ({ of, alt, ...look }: PictureProps) =>
    lost.includes(of) ? null : (
      <img
        {...look}
        key={of}
        src={homePicture(of)}
        alt={alt}
        title={alt}
        draggable={false}
        onError={() => setLost(before => [...before, of])}
      />
    )
  return { picture, anyLost: lost.length > 0 }
}

/** A photo of the family's album, by its cell in the atlas. */
export function HomePhoto({ id, label = '' }: { id: string; label?: string }) {
  const [lost, setLost] = useState('')
  const sprite = atlasSprite('home-photos', id)
  return (
    sprite && (
      <figure class="home-photo">
        {lost === id ? (
          <span>照片暂未加载</span>
        ) : (
          <AtlasImage sprite={sprite} label={label} onError={() => setLost(id)} />
        )}
      </figure>
    )
  )
}
