export interface Size {
  width: number
  height: number
}

interface Part extends Size {
  left: number
  top: number
}

/** A part of a picture as a photo of its own, of that size; as large as it was, unless said otherwise. */
export function drawPart(picture: CanvasImageSource, part: Part, size: Size = part): Promise<File> {
  const canvas = document.createElement('canvas')
  const [width, height] = [Math.round(size.width), Math.round(size.height)]
  Object.assign(canvas, { width, height })
  const pen = canvas.getContext('2d')!
  // A photo knows no transparency and would turn it black.
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, width, height)
  pen.drawImage(picture, part.left, part.top, part.width, part.height, 0, 0, width, height)
  return new Promise((done, fail) =>
    canvas.toBlob(
      (blob) =>
        blob ? done(new File([blob], 'photo.jpg', { type: blob.type })) : fail(new Error('No picture')),
      'image/jpeg',
      0.9,
    ),
  )
}

/** Upright, and no longer than that. Rejects for what is no picture. */
async function within(longest: number, file: Blob): Promise<File> {
  const picture = await createImageBitmap(file)
  const { width, height } = picture
  const scale = Math.min(1, longest / Math.max(width, height))
  const sent = await drawPart(
    picture,
    { left: 0, top: 0, width, height },
    { width: width * scale, height: height * scale },
  )
  picture.close()
  return sent
}

/** A photo as it is sent: enough to read a label in it, and quickly gone. */
export const shrinkForSending = (file: Blob) => within(2400, file)

/** For a tile of a grid: a whole photo takes 17 MB of memory wherever it is drawn. */
export const shrinkForTile = (file: Blob) => within(400, file)
