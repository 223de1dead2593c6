export interface Size {
  width: number
  height: number
}

interface Part extends Size {
  left: number
  top: number
}

/** `size` is the size of the new photo, by default that of the part. */
export function drawPart(picture: CanvasImageSource, part: Part, size: Size = part): Promise<File> {
  const canvas = document.createElement('canvas')
  const width = Math.round(size.width)
  const height = Math.round(size.height)
  canvas.width = width
  canvas.height = height
  const pen = canvas.getContext('2d')!
  // JPEG has no transparency: without a white ground, transparent places would turn black.
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, width, height)
  pen.drawImage(picture, part.left, part.top, part.width, part.height, 0, 0, width, height)
  return new Promise((done, fail) => {
    const onEncoded = (blob: Blob | null) => {
      if (blob) done(new File([blob], 'photo.jpg', { type: blob.type }))
      else fail(new Error('No picture'))
    }
    canvas.toBlob(onEncoded, 'image/jpeg', 0.9)
  })
}

/**
 * Copies a photo, with at most `maxPixels` pixels. A limit for its longer side would make the text of a long screenshot
 * unreadable. `createImageBitmap` turns the photo upright, and rejects if the file is no picture.
 */
async function shrink(file: Blob, maxPixels: number): Promise<File> {
  const picture = await createImageBitmap(file)
  const { width, height } = picture
  const scale = Math.min(1, Math.sqrt(maxPixels / (width * height)))
  const photo = await drawPart(
    picture,
    { left: 0, top: 0, width, height },
    { width: width * scale, height: height * scale },
  )
  picture.close()
  return photo
}

/** A photo as it is sent: large enough to read a label in it, small enough for a slow network. */
export const shrinkForSending = (file: Blob) => shrink(file, 2400 * 1800)

/** A photo for a tile of a grid. In the size in which it is sent, each would take some 17 MB of memory. */
export const shrinkForTile = (file: Blob) => shrink(file, 400 * 300)
