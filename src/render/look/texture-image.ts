/** Loads and decodes a picture. */
export function textureImage(source: string): Promise<HTMLImageElement> {
  return new Promise((resolve, reject) => {
    const picture = new Image()
    const settle = (how: () => void) => () => {
      picture.onload = picture.onerror = null
      how()
    }
    const loaded = settle(() => resolve(picture))
    picture.onerror = settle(() => reject(new Error('Texture image failed to load')))
    if (!picture.decode) picture.onload = loaded
    picture.src = source
    picture.decode?.().then(loaded, error => settle(() => reject(error))())
  })
}
